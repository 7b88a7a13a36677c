/*
 * Runs a timed change on a target and leaves it to the derived classes what is changed. EachFrame
 * counts the time, and ShowProgress turns the share that has passed into the `t` of ChangeTarget,
 * which shows nothing by itself here. At the end StopToEnd shows the final value, switches
 * canUpdate off and sends the callback. After that the change runs again only once canUpdate is
 * set, as Reset does and StartToChange does not.
 */
#include "ui/anim/changers/uichangebase.h"

#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "engine/widgets/area.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"

namespace
{

const auto changeType = engine::Register<UIChangeBase>("UIChangeBase").Base<engine::Component>();
const bool changeDirectionsAreNamed =
    engine::Enumeration::Enter<UIChangeBase::ChangeDirection>({{"Forward", 0}, {"Reverse", 1}});

} // namespace

UIChangeBase* UIChangeBase::CreateUIChange(const engine::Type& kind, engine::Node* obj, engine::Node* target,
                                           float duration, float delay, bool forward, const Action& callback)
{
    if (!obj || !target)
        return nullptr;
    const engine::Ref<engine::Transform> wanted = &target->GetTransform();
    const engine::Ref<UIChangeBase> change = static_cast<UIChangeBase*>(ZoDraxTools::GetOrAddComponent(obj, &kind));
    if (!change)
        return nullptr;
    // A changer that is reused may have ended or be half way, so it is switched on and its clock
    // is told to start anew.
    change->canUpdate = change->isReStart = change->isByScript = true;
    change->SetTarget(wanted);
    change->callWhenFinished = callback;
    change->totalTime = duration;
    change->delay = delay;
    change->changeDirection = forward ? ChangeDirection::Forward : ChangeDirection::Reverse;
    return change;
}

void UIChangeBase::StartToChange()
{
    HOOK_VOID(this);
    isReStart = true;
    if (canUpdate)
        ShowProgress(0); // its start shows at once, also during the delay
}

void UIChangeBase::Reset()
{
    HOOK_VOID(this);
    canUpdate = isReStart = true;
    ShowProgress(0);
}

void UIChangeBase::StopToEnd(bool isSendCallback)
{
    HOOK_VOID(this, isSendCallback);
    ShowProgress(1);
    // Off before the callback, so that a callback which calls Reset keeps the change running.
    canUpdate = false;
    if (isSendCallback)
        SendCallback();
}

void UIChangeBase::SendCallback()
{
    HOOK_VOID(this);
    callWhenFinished();
}

void UIChangeBase::SetTarget(engine::Transform* transform)
{
    HOOK_VOID(this, transform);
    if (transform)
        target = transform;
}

void UIChangeBase::ChangeTarget(float t)
{
    HOOK_VOID(this, t);
}

void UIChangeBase::ShowProgress(float progress)
{
    // In reverse a progress of 0.25 becomes a `t` of 0.75.
    ChangeTarget(changeDirection == ChangeDirection::Forward ? progress : 1 - progress);
}

void UIChangeBase::Created()
{
    HOOK_VOID(this);
    if (!target)
        target = &GetTransform();
}

void UIChangeBase::EachFrame()
{
    HOOK_VOID(this);
    if (!canUpdate)
        return;
    // The first frame after a restart counts as 0, however long it took.
    mPassTime = std::exchange(isReStart, false) ? 0 : mPassTime + engine::Time::Frame();
    if (mPassTime <= delay)
        return;
    // With a delay of 0.5 and a total of 2, a clock at 1 gives 0.5 / 2 = 0.25. A total of 0 goes
    // to the end at once and is never a divisor.
    if (const float elapsed = mPassTime - delay; elapsed < totalTime)
        ShowProgress(engine::Fraction(elapsed / totalTime));
    else
        StopToEnd(true);
}

void UIChangeBase::Dead()
{
    callWhenFinished = nullptr;
    Component::Dead();
}

void UIChangeBase::Describe(engine::Fields& f)
{
    f("target", target);
    f("totalTime", totalTime);
    f("delay", delay);
    f("changeDirection", changeDirection);
    f("canUpdate", canUpdate);
}
