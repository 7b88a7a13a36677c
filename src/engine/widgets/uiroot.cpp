/*
 * Scales each root's node so that activeHeight UI units take up 2 units of the space above it.
 * UpdateUIRoots steps the roots in the static list; UpdateScale derives the factor from the screen
 * and the design size and, only if it changed, sends UpdateAnchors to everything below. Roots join
 * the list when enabled and leave it when disabled or dead.
 */
#include "engine/widgets/uiroot.h"

#include "engine/core/fields.h"
#include "engine/core/node.h"
#include "engine/widgets/area.h"
#include "engine/widgets/pass.h"
#include "engine/widgets/wiveltools.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto registeredRoot = Register<UIRoot>("UIRoot").Base<Component>();
const auto scalings = Enumeration::Enter<UIRoot::Scaling>({{"ConstrainedOnMobiles", 2}});

} // namespace

int UIRoot::activeHeight() const
{
    HOOK(this);
    const vec2 screen = WivelTools::screenSize();
    // The height at which the design's width just fills the screen: 1920 units on 1000 by 2000
    // pixels give 3840.
    const int byWidth = Rounded(static_cast<float>(manualWidth) * screen.y / screen.x);
    if (fitWidth != fitHeight)
        return std::max(fitWidth ? byWidth : manualHeight, 1);
    // On 2000 by 1000 pixels byWidth is 960, so a 1920 by 1080 design gets 1080 with both and 960
    // with neither. The lower bound of 1 keeps UpdateScale from dividing by zero.
    return std::max(fitWidth ? std::max(byWidth, manualHeight) : std::min(byWidth, manualHeight), 1);
}

float UIRoot::GetPixelSizeAdjustment(int screenHeight) const
{
    HOOK(this, screenHeight);
    return static_cast<float>(activeHeight()) / static_cast<float>(std::max(screenHeight, 1));
}

float UIRoot::pixelSizeAdjustment() const
{
    return GetPixelSizeAdjustment(Rounded(WivelTools::screenSize().y));
}

void UIRoot::Broadcast(const std::string& operation)
{
    HOOK_VOID(operation);
    StepAll(list, [&](UIRoot& root) { root.GetNode()->SendBelow(operation); });
}

void UIRoot::UpdateScale()
{
    HOOK_VOID(this);
    const vec3 scale(2.0f / static_cast<float>(activeHeight()));
    // The same screen gives exactly the same float, so an exact comparison is enough to spare the
    // whole tree below.
    if (scale == GetTransform().LocalScale())
        return;
    GetTransform().LocalScale(scale);
    GetNode()->SendBelow("UpdateAnchors");
}

void UIRoot::UpdateUIRoots()
{
    HOOK_VOID();
    StepAll(list, &UIRoot::_Update);
}

void UIRoot::_Update()
{
    HOOK_VOID(this);
    UpdateScale();
}

void UIRoot::Enabled()
{
    HOOK_VOID(this);
    list.push_back(this);
}

void UIRoot::Disabled()
{
    HOOK_VOID(this);
    std::erase(list, this);
}

void UIRoot::Dead()
{
    std::erase(list, this);
    Component::Dead();
}

void UIRoot::Describe(Fields& f)
{
    f("scalingStyle", scalingStyle);
    f("manualWidth", manualWidth);
    f("manualHeight", manualHeight);
    f("minimumHeight", minimumHeight);
    f("maximumHeight", maximumHeight);
    f("fitWidth", fitWidth);
    f("fitHeight", fitHeight);
}

} // namespace engine
