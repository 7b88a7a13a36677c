/*
 * Turns a click into a link address: OnClick takes the last world position of the UI camera,
 * LinkAt searches the labels from Target downwards, and the callback gets the result.
 */
#include "ui/input/uilinklabelclick.h"

#include "engine/core/fields.h"
#include "engine/widgets/events/uicamera.h"
#include "engine/widgets/text/uilabel.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"

namespace
{
const auto linkClickType = engine::Register<UILinkLabelClick>("UILinkLabelClick").Base<engine::Component>();
} // namespace

void UILinkLabelClick::SetOnClickCallback(LinkLabelClickDelegate callback)
{
    HOOK_VOID(this, callback);
    mCallback = std::move(callback);
}

void UILinkLabelClick::ReleaseCallback()
{
    HOOK_VOID(this);
    mCallback = nullptr;
}

void UILinkLabelClick::OnClick()
{
    HOOK_VOID(this);
    mCallback(LinkAt(engine::UICamera::lastWorldPosition));
}

std::optional<std::string> UILinkLabelClick::LinkAt(const engine::vec3& worldPoint) const
{
    // The first enabled label with a character and a link under the point wins, so the order of
    // the labels decides where they overlap.
    for (const engine::UILabel* label : ZoDraxTools::GetComponentsInChildren<engine::UILabel>(Target))
        if (label->IsEnabled() && label->GetCharacterIndexAtPosition(worldPoint, true) >= 0)
            if (std::string url = label->GetUrlAtPosition(worldPoint); !url.empty())
                return url;
    // An empty address counts as no link.
    return std::nullopt;
}

void UILinkLabelClick::Dead()
{
    ReleaseCallback();
    Component::Dead();
}

void UILinkLabelClick::Describe(engine::Fields& f)
{
    f("Target", Target);
}
