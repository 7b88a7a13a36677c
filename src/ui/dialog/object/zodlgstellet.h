#pragma once

#include "ui/dialog/object/zowivelobject.h"

/// The wrapper of a bare node; its component is the transform.
class ZoDlgStellet : public ZoWivelObject, public ZoDlgIState
{
public:
    static engine::Ref<ZoDlgStellet> Of(ZoDlgObjectBase* parent, Node* node);
    /// Wraps the transform's node, and logs a misuse: layouts should refer to the node itself.
    static engine::Ref<ZoDlgStellet> OfTransform(ZoDlgObjectBase* parent, Transform* transform);

    // These change the widgets that were on and below the node at the first change.
    void SetHighlight(bool isHighlight) override;
    bool IsHighlight() const override;
    void SetGray(bool isGray) override;
    bool IsGray() const override;

    void OnRelease() override;

private:
    void ChangeWidgets(void (engine::UIWidget::*change)(bool), bool on);

    bool mIsGray = false, mIsHighlight = false;
    std::optional<std::vector<engine::Ref<engine::UIWidget>>> mWidgets;
};
