#include "ui/dialog/object/zodlgstellet.h"

#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/tools/zouitools.h"

namespace
{

const auto stelletClass = WrapperClass<ZoDlgStellet, ZoWivelObject>("ZoDialog.ZoDlgStellet")
                              .OfComponent<engine::Node>(false)
                              .OfComponent<engine::Transform>();

} // namespace

engine::Ref<ZoDlgStellet> ZoDlgStellet::Of(ZoDlgObjectBase* parent, Node* node)
{
    return MakeWrapper<ZoDlgStellet>(parent, node ? &node->GetTransform() : nullptr);
}

engine::Ref<ZoDlgStellet> ZoDlgStellet::OfTransform(ZoDlgObjectBase* parent, Transform* transform)
{
    engine::Ref<ZoDlgStellet> wrapper = MakeWrapper<ZoDlgStellet>(parent, transform);
    ZoUITools::LogException("Do not use 'Transform' in setting , please use 'Stellet' instead");
    return wrapper;
}

void ZoDlgStellet::ChangeWidgets(void (engine::UIWidget::*change)(bool), bool on)
{
    if (!mWidgets)
        mWidgets = GetComponentsInChildren<engine::UIWidget>(true, true);
    for (const engine::Ref<engine::UIWidget>& widget : *mWidgets)
        if (widget)
            (widget.Get()->*change)(on);
}

void ZoDlgStellet::SetHighlight(bool isHighlight)
{
    HOOK_VOID(this, isHighlight);
    if (std::exchange(mIsHighlight, isHighlight) != isHighlight)
        ChangeWidgets(&engine::UIWidget::SetHighlight, isHighlight);
}

bool ZoDlgStellet::IsHighlight() const
{
    HOOK(this);
    return mIsHighlight;
}

void ZoDlgStellet::SetGray(bool isGray)
{
    HOOK_VOID(this, isGray);
    if (std::exchange(mIsGray, isGray) != isGray)
        ChangeWidgets(&engine::UIWidget::SetGray, isGray);
}

bool ZoDlgStellet::IsGray() const
{
    HOOK(this);
    return mIsGray;
}

void ZoDlgStellet::OnRelease()
{
    HOOK_OVER_VOID(ZoWivelObject::OnRelease(), this);
    ZoWivelObject::OnRelease();
    if (!IsShowInHierarchy()) // the node's next wrapper would take its widgets for normal ones
    {
        SetGray(false);
        SetHighlight(false);
    }
    mWidgets.reset();
}
