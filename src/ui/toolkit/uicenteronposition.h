#pragma once

#include "engine/core/node.h"

namespace engine
{
class UIScrollView;
}

/// Stands on the node that holds a scroll view's cells, and brings one of them to rest at a place in the world.
class UICenterOnPosition : public engine::Component
{
public:
    float springStrength = 8;
    float nextPageThreshold = 0;
    engine::Callback<void()> onFinished;

    /// The cell that was centred last.
    engine::Node* centeredObject() const { return mCenteredObject; }
    void CenterOn(engine::Transform* target, const engine::vec3& worldPosition);
    /// The index of the child that the view's momentum would bring nearest to that place; the momentum is stopped. -1
    /// without a scroll view.
    int GetClosestToPos(const engine::vec3& panelCenter);

    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    /// The scroll view above the node; null unless it has its panel.
    engine::UIScrollView* FindScrollView() const;

    engine::Ref<engine::Node> mCenteredObject;
};
