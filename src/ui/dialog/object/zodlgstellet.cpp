/*
 * Wraps a bare node and turns the gray and highlighted looks of its widgets on and off. Each look
 * is noted twice, in the wrapper and in a StelletLook component on the node, so a new wrapper can
 * undo what an earlier one left. The setters compare both notes with the wanted value and touch
 * the widgets only if one differs. On release, a hidden node gets its normal look back.
 */
#include "ui/dialog/object/zodlgstellet.h"

#include "ui/controls/buttons/dlgbutton.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/tools/zouitools.h"

namespace
{

const auto stelletClass = WrapperClass<ZoDlgStellet, ZoWivelObject>("ZoDialog.ZoDlgStellet")
                              .OfComponent<engine::Node>(false)
                              .OfComponent<engine::Transform>();

/// What scripts have made of a node. A list's row gets a new wrapper for each item, which has to know.
struct StelletLook : engine::Component
{
    void Describe(engine::Fields& f) override // for copies
    {
        f("isGray", isGray);
        f("isHighlight", isHighlight);
    }

    bool isGray = false, isHighlight = false;
};
const auto stelletLookType = engine::Register<StelletLook>("StelletLook").Base<engine::Component>();

/// Notes a change for the next wrapper, and gives what was before.
bool Exchange(ZoDlgStellet& part, bool StelletLook::*look, bool on)
{
    // Only turning a look on adds the component. Turning it off on a node without one has nothing
    // to note and gives false.
    StelletLook* const shown = on ? part.GetOrAddComponent<StelletLook>() : part.GetComponent<StelletLook>();
    return shown && std::exchange(shown->*look, on);
}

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
    // Gathered once, so entries may be null by now.
    if (!mWidgets)
        mWidgets = GetComponentsInChildren<engine::UIWidget>(true, true);
    for (const engine::Ref<engine::UIWidget>& widget : *mWidgets)
        if (widget)
            (widget.Get()->*change)(on);
}

void ZoDlgStellet::SetHighlight(bool isHighlight)
{
    HOOK_VOID(this, isHighlight);
    const bool wasHighlight = Exchange(*this, &StelletLook::isHighlight, isHighlight);
    // A new wrapper starts with false. If the node was left highlighted, SetHighlight(false)
    // matches the wrapper's note but not the node's, so the widgets are still reset.
    if (std::exchange(mIsHighlight, isHighlight) != isHighlight || wasHighlight != isHighlight)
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
    const bool wasGray = Exchange(*this, &StelletLook::isGray, isGray);
    if (std::exchange(mIsGray, isGray) == isGray && wasGray == isGray)
        return;
    ChangeWidgets(&engine::UIWidget::SetGray, isGray);
    // Runs after the widgets have changed, as ungraying also reaches those below buttons.
    if (!isGray)
        DlgButton::SettleGrays(GetStellet(false));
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
    const bool isHidden = !IsShowInHierarchy(); // what stays in sight is not its dialog's
    if (isHidden && mIsGray)
        SetGray(false);
    if (isHidden && mIsHighlight)
        SetHighlight(false);
    // Comes last, because the resets above use the list or fill it again.
    mWidgets.reset();
}
