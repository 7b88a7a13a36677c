/*
 * Strips a dialog layout of its pictures, effects, physics parts and button previews, then
 * renumbers its panels and moves its widgets to whole coordinates. RemoveAttachRes runs these
 * steps in order and joins their results into one answer: whether the layout was changed. The
 * steps that change components hand MendInLayout a test and a change, and it applies the change
 * where the test holds. Beside that stand a switch for the debug display and a listing of the
 * root's textures.
 */
#include "ui/tools/zouitools.h"

#include "engine/physics/collider.h"
#include "engine/physics/rigidbody.h"
#include "engine/services/text.h"
#include "engine/widgets/drawing/uidrawcall.h"
#include "engine/widgets/events/uicamera.h"
#include "engine/widgets/uipanel.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"
#include "ui/controls/buttons/dlgbutton.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/effects/uieffectsetting.h"
#include "ui/toolkit/uishadertexture.h"

namespace
{

/// Mends each component of a class on a layout that needs it; true when there was one.
template <class T, class Needs, class Mend>
bool MendInLayout(engine::Node& layout, Needs needs, Mend mend)
{
    // The found components are copied into Refs before the first one is mended. Mending can
    // destroy a node with other found components on or below it; their Refs then turn null and are
    // skipped, where plain pointers would dangle.
    const std::vector<T*> found = layout.GetAllBelow<T>(true);
    bool isChanged = false;
    for (const engine::Ref<T>& component : std::vector<engine::Ref<T>>(found.begin(), found.end()))
        if (component && needs(*component))
        {
            mend(*component);
            isChanged = true;
        }
    return isChanged;
}

bool TakeTexturesOff(engine::Node& layout)
{
    const auto hasTexture = [](engine::UIWidget& widget) { return widget.mainTexture() != nullptr; };
    const auto takeOff = [](engine::UIWidget& widget) { widget.mainTexture(nullptr); };
    const auto endPreview = [takeOff](UIShaderTexture& widget)
    {
        widget.Test(false);
        takeOff(widget);
    };
    const bool hadPlain = MendInLayout<engine::UITexture>(layout, hasTexture, takeOff);
    // The call stands left of the || so that the UIShaderTexture pass runs even when the first
    // pass has already changed something.
    return MendInLayout<UIShaderTexture>(layout, hasTexture, endPreview) || hadPlain;
}

bool TakeEffectsOff(engine::Node& layout)
{
    // The whole node of an effect goes, with whatever hangs below it, not just the component. If
    // the effect sits on the layout's own node, the layout is gone afterwards, and the caller must
    // test for that.
    return MendInLayout<UIEffectSetting>(
        layout, [](engine::Component&) { return true; },
        [](engine::Component& effect) { engine::DestroyNow(effect.GetNode()); });
}

bool TakePhysicsOff(engine::Node& layout)
{
    const auto always = [](engine::Component&) { return true; };
    const auto destroy = [](engine::Component& component) { engine::DestroyNow(&component); };
    bool isChanged = MendInLayout<engine::MeshCollider>(layout, always, destroy);
    isChanged |= MendInLayout<engine::RigidBody>(layout, always, destroy);
    isChanged |= MendInLayout<engine::BoxCollider>(
        layout, [](engine::Collider& box) { return box.isTrigger; },
        [](engine::Collider& box) { box.isTrigger = false; });
    return isChanged;
}

bool EndButtonPreviews(engine::Node& layout)
{
    return MendInLayout<DlgButton>(
        layout, [](DlgButton& button) { return button.CustomChanges.test; },
        [](DlgButton& button) { button.CustomChanges.test = false; });
}

/// Numbers the panels: the layout's own gets the depth 0, and those below it count on in their order.
bool NumberPanels(engine::Node& layout)
{
    auto panels = ZoDraxTools::GetComponentsInChildren<engine::UIPanel>(&layout, true, false);
    engine::UIPanel* const own = layout.Get<engine::UIPanel>();
    if (!own || panels.empty())
        return false;
    // The sort is stable, so panels of equal depth keep the order in which they were found. With
    // the own panel at 5 and those below at 7, 3 and 3, the own one gets 0, the two at 3 get 1 and
    // 2, and the one at 7 gets 3.
    std::ranges::stable_sort(panels, {}, [](const engine::UIPanel* panel) { return panel->depth(); });
    panels.insert(panels.begin(), own);
    bool isChanged = false;
    for (int depth = 0; engine::UIPanel * panel : panels)
    {
        isChanged |= panel->depth() != depth;
        panel->depth(depth++);
    }
    return isChanged;
}

} // namespace

void ZoUITools::ShowUIDebug(bool isShow)
{
    HOOK_VOID(isShow);
    if (!engine::UICamera::list.empty())
        engine::UICamera::list.front()->debug = isShow;
    engine::UIDrawCall::SHOW_HIDDEN_OBJECTS = isShow;
}

void ZoUITools::ShowUIDebug()
{
    HOOK_VOID();
    ShowUIDebug(!engine::UIDrawCall::SHOW_HIDDEN_OBJECTS);
}

std::string ZoUITools::GetUITextureHierarchy(int toggleIndex)
{
    HOOK(toggleIndex);
    Node* const root = DlgRoot::Instance().GetNode();
    std::string lines;
    // The number also counts textures without a picture, though they get no line: if the second of
    // three has none, the lines are numbered 0 and 2. A toggleIndex that meets no number, such as
    // -1, gives the bare list.
    for (int number = 0; engine::UITexture * widget : ZoDraxTools::GetComponentsInChildren<engine::UITexture>(root))
    {
        if (widget->mainTexture())
        {
            lines += engine::Text(number) + " : " + GetHierarchy(widget->GetNode(), false) + "\n";
            if (number == toggleIndex)
                widget->Enable(!widget->IsEnabled());
        }
        ++number;
    }
    return lines;
}

bool ZoUITools::IsInUpdateFolder(Node* obj)
{
    HOOK(obj);
    return obj && (obj->Name() == "DlgUpdate" || obj->Name() == "DlgHealthyGameNotice");
}

bool ZoUITools::RemoveAttachRes(Node* obj)
{
    HOOK(obj);
    if (!obj || IsInUpdateFolder(obj))
        return false;
    const engine::Ref<Node> layout = obj;
    bool isChanged = TakeTexturesOff(*layout);
    isChanged |= TakeEffectsOff(*layout);
    if (!layout) // it was an effect itself
        return true;
    isChanged |= TakePhysicsOff(*layout);
    isChanged |= EndButtonPreviews(*layout);
    isChanged |= NumberPanels(*layout);
    isChanged |= ModifyWidgetPosition(layout);
    RemoveMissingComponent(layout);
    return isChanged;
}

bool ZoUITools::ModifyWidgetPosition(Node* obj)
{
    HOOK(obj);
    const auto snapped = [](engine::UIWidget& widget) { return glm::roundEven(widget.GetTransform().LocalPosition()); };
    // The tolerance leaves tiny deviations alone: 10.0005 stays, 10.3 becomes 10. A half goes to
    // the even neighbour, 2.5 to 2 and 3.5 to 4.
    const auto isOff = [&](engine::UIWidget& widget) {
        return glm::any(
            glm::greaterThan(glm::abs(snapped(widget) - widget.GetTransform().LocalPosition()), vec3(0.001f)));
    };
    const auto snap = [&](engine::UIWidget& widget)
    { TransformExtensions::SetLocalPosition(widget.GetTransform(), snapped(widget)); };
    return obj && MendInLayout<engine::UIWidget>(*obj, isOff, snap);
}

bool ZoUITools::RemoveMissingComponent(Node* node)
{
    HOOK(node);
    return node && (std::ranges::any_of(node->Components(), [](const auto& component) { return !component; }) ||
                    std::ranges::any_of(node->Children(), &RemoveMissingComponent));
}
