/*
 * Takes one copy of an effect through delay, playing and finished. Begin sets the times, Tick
 * creates the copy after the delay and calls back when the time is over, and Release destroys the
 * copy and returns to the initial state. One timer of game time runs through both the delay and
 * the playing, so Tick must be called once per frame.
 */
#include "devtools/profiler/zoeffectprofileraction.h"

#include "effects/art/delayplay.h"
#include "effects/zoeffectsetting.h"
#include "engine/core/time.h"
#include "engine/rendering/renderers/particlesystem.h"
#include "foundation/nodes/zostelletutil.h"
#include "script/hook.h"
#include "ui/dialog/effects/uieffectsetting.h"

namespace
{

// The first source found decides: ZoEffectSetting, then UIEffectSetting, then a DelayPlayEffect,
// and otherwise 3 seconds.
float ProfiledLifeTime(const engine::Node& effect)
{
    if (const auto* const setting = effect.Get<ZoEffectSetting>())
        return setting->LifeTime;
    if (const auto* const setting = effect.Get<UIEffectSetting>())
        return setting->Time;
    const auto* const delayed = effect.GetBelow<DelayPlayEffect>();
    return delayed ? delayed->time : 3;
}

/// Some effects of dialogs are drawn far from their own origin.
engine::vec3 ProfiledPosition(const engine::Node& effect)
{
    const std::string& name = effect.Name();
    if (name == "UI_Result_Star")
        return {0, -10, -30};
    if (name == "UI_Login_Petals")
        return {671, -345, 229};
    if (name == "UI_Result_Sweep")
        return {240, 0, 0};
    // This one effect stays where it is; others without an entry above go to the origin.
    return name == "2_Gai_NEW" ? effect.GetTransform().Position() : engine::vec3(0);
}

} // namespace

ZoEffectProfilerAction::ZoEffectProfilerAction(engine::Node* effect, OnFinish onFinish)
    : mOnFinish(std::move(onFinish)), mOriEffect(effect)
{
    if (!effect)
        return;
    FrameData.Path = effect->Name();
    SetParticalCount();
}

void ZoEffectProfilerAction::SetOriEffect(engine::Node* effect)
{
    HOOK_VOID(this, effect);
    // FrameData keeps the path and the particle count of the former effect; SetParticalCount
    // renews the count.
    mOriEffect = effect;
}

bool ZoEffectProfilerAction::IsProfilerAction(const std::string& name) const
{
    HOOK(this, name);
    return FrameData.Path == name;
}

bool ZoEffectProfilerAction::Begin()
{
    HOOK(this);
    if (!mOriEffect)
        return false;
    mTimer = 0;
    // The timer is not reset when the copy appears, so the delay is added: a life of 2 s ends at
    // 2.5 s.
    mLifeTime = ProfiledLifeTime(*mOriEffect) + DELATE_TIME;
    mLastData.Clear();
    mFlag = Play_State::Delay;
    return true;
}

void ZoEffectProfilerAction::Tick()
{
    HOOK_VOID(this);
    if (mFlag == Play_State::Init || mFlag == Play_State::Finished)
        return;
    mTimer += engine::Time::Frame();
    if (mFlag == Play_State::Delay && mTimer >= DELATE_TIME)
    {
        mEffect = ZoStelletUtil::Instantiate(mOriEffect);
        // When no copy could be made the time still runs, so the callback comes and a queue can go
        // on.
        if (mEffect)
            mEffect->Activate(true);
        mFlag = Play_State::Playing;
        SetLastFrameData();
    }
    // Tested in the same tick that creates the copy, so one very long frame can go from the delay
    // straight to the end.
    if (mFlag != Play_State::Playing || mTimer < mLifeTime)
        return;
    // The callback may drop the last other reference to this action, which has to live until the
    // method returns.
    const engine::Ref<ZoEffectProfilerAction> keep = this;
    mFlag = Play_State::Finished; // first, since whoever hears of it may begin it again
    mOnFinish();
}

void ZoEffectProfilerAction::Release()
{
    HOOK_VOID(this);
    ZoStelletUtil::Destroy(std::exchange(mEffect, nullptr));
    mTimer = 0;
    mFlag = Play_State::Init;
}

void ZoEffectProfilerAction::SetLastFrameData()
{
    HOOK_VOID(this);
    mLastData.Clear();
    if (mEffect)
        mEffect->GetTransform().Position(ProfiledPosition(*mEffect));
}

void ZoEffectProfilerAction::SetParticalCount()
{
    HOOK_VOID(this);
    if (mOriEffect)
        FrameData.ParticalCount = static_cast<float>(mOriEffect->GetAllBelow<engine::ParticleSystem>(true).size());
}

void ZoEffectProfilerAction::CalcFrameData()
{
    HOOK_VOID(this);
}
