/*
 * Sizes a background widget to enclose the widgets below a target node, plus padding. Fits start
 * in two ways: the component's own updates go through the base class to _UpdateView, and a list's
 * message calls UpdateAnchors. Both check the layout with Mistake before Fit measures and sets the
 * rectangle. A count of running fits keeps the messages sent along the way from starting another
 * fit on this node.
 */
#include "ui/controls/text/dlgbgcontent.h"

#include "engine/core/console.h"
#include "engine/core/fields.h"
#include "engine/widgets/wivelmath.h"
#include "engine/widgets/wiveltools.h"
#include "foundation/scopedcount.h"
#include "script/hook.h"

namespace
{
// The operation must be registered under this name, as SendBelow finds it by the string.
const auto registeredBgContent = engine::Register<DlgBgContent>("DlgBgContent")
                                     .Base<DlgViewBaseSetting>()
                                     .Operation("UpdateAnchors", &DlgBgContent::UpdateAnchors);
} // namespace

void DlgBgContent::UpdateBgContent()
{
    HOOK_VOID(this);
    _TryUpdateView();
}

void DlgBgContent::SetPadLeft(int pad)
{
    HOOK_VOID(this, pad);
    padLeft = pad;
}

void DlgBgContent::SetPadRight(int pad)
{
    HOOK_VOID(this, pad);
    padRight = pad;
}

void DlgBgContent::SetPadBottom(int pad)
{
    HOOK_VOID(this, pad);
    padBottom = pad;
}

void DlgBgContent::SetPadTop(int pad)
{
    HOOK_VOID(this, pad);
    padTop = pad;
}

engine::vec2 DlgBgContent::GetBgContentSize() const
{
    HOOK(this);
    return bg ? bg->localSize() + engine::vec2(padLeft, padBottom) + engine::vec2(padRight, padTop) : engine::vec2(0);
}

// Returns the first problem found. The null checks come first because the later ones use both
// nodes. It also has a side effect: before the start it may fill in bg.
const char* DlgBgContent::Mistake()
{
    if (!bg && !mStarted) // asked for before its start
        bg = Get<engine::UIWidget>();
    if (!targetRoot)
        return "targetRoot == null";
    if (!bg)
        return "bg == null";
    if (targetRoot->GetNode() == bg->GetNode())
        return "Target Root object cannot be the same object that has Envelop Content. Make it a sibling instead.";
    // A background below the target would be measured as part of the content. With a right padding
    // of 10 it would then grow by 10 at each fit.
    if (bg->GetNode()->IsBelow(targetRoot->GetNode()))
        return "Target Root object should not be a parent of Envelop Content. Make it a sibling instead.";
    return nullptr;
}

void DlgBgContent::_UpdateView()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::_UpdateView(), this);
    DlgViewBaseSetting::_UpdateView();
    if (const char* const mistake = Mistake())
    {
        // The name goes first, so that the message after it can be traced to a node.
        engine::Console::Error(Name());
        return engine::Console::Error(mistake);
    }
    Fit();
    // The message below also reaches this component, whose UpdateAnchors returns at once while the
    // count is above 0.
    const ScopedCount fitting(mFits);
    const engine::Ref<engine::Node> node = bg->GetNode();
    node->SendBelow("UpdateAnchors");
    // Comes last, so that the collider is computed from the widgets' new places.
    engine::WivelTools::UpdateWidgetCollider(node);
}

// Unlike _UpdateView, this stays silent about a wrong layout and does not touch the collider.
void DlgBgContent::UpdateAnchors()
{
    // A list that is shown again measures its cells before their components are enabled.
    if (!autoUpdate || mFits > 0 || !IsEnabled() || !GetNode()->IsActive() || !targetRoot)
        return;
    const ScopedCount fitting(mFits);
    // The content settles first, since Fit would otherwise measure old sizes.
    targetRoot->GetNode()->SendBelow("UpdateAnchors"); // texts below one another, or with backgrounds of their own
    if (!Mistake())
        Fit();
}

// Needs bg and targetRoot, so callers must have had null from Mistake.
void DlgBgContent::Fit()
{
    // Measured in the space of the background's parent, where SetRect places it.
    const engine::Box bounds =
        engine::WivelMath::CalculateRelativeWidgetBounds(bg->GetTransform().Parent(), targetRoot, !ignoreDisabled);
    // Content from (0, 0) to (200, 40) with paddings of -10 left, 10 right, -5 bottom and 5 top
    // gives a rectangle at (-10, -5), 220 wide and 50 high.
    const engine::vec2 low = engine::vec2(bounds.Minimum()) + engine::vec2(padLeft, padBottom);
    const engine::vec2 high = engine::vec2(bounds.Maximum()) + engine::vec2(padRight, padTop);
    bg->SetRect(low.x, low.y, high.x - low.x, high.y - low.y);
}

void DlgBgContent::First()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::First(), this);
    DlgViewBaseSetting::First();
    if (!bg)
        bg = Get<engine::UIWidget>();
    // From here on Mistake no longer looks for a background, and Enabled may start fits.
    mStarted = true;
    Init();
    if (autoUpdate)
        UpdateBgContent();
}

void DlgBgContent::Enabled()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::Enabled(), this);
    DlgViewBaseSetting::Enabled();
    // Before the start this is skipped, as First does the first fit itself.
    if (autoUpdate && mStarted)
        UpdateBgContent();
}

void DlgBgContent::Tick()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::Tick(), this);
    DlgViewBaseSetting::Tick();
    if (autoUpdate)
        UpdateBgContent();
}

void DlgBgContent::Describe(engine::Fields& f)
{
    DlgViewBaseSetting::Describe(f);
    f("bg", bg);
    f("targetRoot", targetRoot);
    f("padLeft", padLeft);
    f("padRight", padRight);
    f("padBottom", padBottom);
    f("padTop", padTop);
    f("ignoreDisabled", ignoreDisabled);
    f("autoUpdate", autoUpdate);
}
