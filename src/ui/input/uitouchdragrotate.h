#pragma once

#include "engine/core/transform.h"
#include "engine/widgets/events/touchhandler.h"

/// Turns a target about the vertical while a finger drags over this node's collider.
class UITouchDragRotate : public engine::Component, public engine::TouchHandler
{
public:
    engine::Ref<engine::Transform> target; // null: the own node
    float speed = 1;                       // half a degree a pixel
    bool enable = true;
    float maxAngle = 180; // degrees from `defaultRotate`
    engine::quat defaultRotate = engine::IDENTITY;

    /// Runs after each turn.
    void SetOnDragCallback(engine::Callback<void()> callback);
    void OnDrag(const engine::vec2& delta) override;

    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    engine::Callback<void()> mOndragCallback;
};
