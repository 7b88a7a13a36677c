/*
 * Moves a node to a target position frame by frame with a spring component on that node. Begin
 * adds or reuses the component, and EachFrame takes a step, hands the position to
 * UIScrollView::MovePanelTo and, on arrival, disables the component before it calls onFinished.
 */
#include "engine/widgets/controls/springpanel.h"

#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto springPanelType = Register<SpringPanel>("SpringPanel").Base<Component>();

} // namespace

SpringPanel* SpringPanel::Begin(Node& node, const vec3& target, float strength)
{
    HOOK(node, target, strength);
    SpringPanel* spring = node.Get<SpringPanel>();
    if (!spring)
        spring = node.Add<SpringPanel>();
    spring->target = target;
    spring->strength = strength;
    // A caller has to set onFinished after Begin, not before.
    spring->onFinished = nullptr;
    spring->mWay = {};
    ++spring->mBegun;
    spring->Enable(true);
    if (UIScrollView* view = node.Get<UIScrollView>())
        view->currentMomentum = vec3(0);
    return spring;
}

void SpringPanel::Stop(Node& node)
{
    HOOK_VOID(node);
    if (SpringPanel* spring = node.Get<SpringPanel>())
        spring->Enable(false);
}

void SpringPanel::EachFrame()
{
    HOOK_VOID(this);
    const Ref<SpringPanel> keep = this;
    const int begun = mBegun;
    vec3 position = GetTransform().LocalPosition();
    const bool hasArrived = mWay.Step(position, target, strength, Time::UnscaledFrame());
    if (hasArrived)
        Enable(false);
    UIScrollView::MovePanelTo(*GetNode(), position);
    // If Begin has run on this spring since the count was taken, the move that arrived is no
    // longer the current one, and its end is not reported.
    if (hasArrived && begun == mBegun)
        onFinished();
}

void SpringPanel::Dead()
{
    onFinished = nullptr;
    Component::Dead();
}

void SpringPanel::Describe(Fields& f)
{
    f("target", target);
    f("strength", strength);
}

} // namespace engine
