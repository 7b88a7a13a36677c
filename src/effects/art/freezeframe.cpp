/*
 * Halts the game for freezeDuration while the particles and clips below its own node play on.
 * Enabled freezes and starts playing, EachFrame moves the effects by real time and lifts the
 * freeze when it is over, and Disabled ends both. sFreezes is shared by all instances, so the
 * first freeze stops the game and the last one to end lets it go on. PutOnCameraToLockFrame
 * separately sets the target frame rate.
 */
#include "effects/art/freezeframe.h"

#include "diagnostics/zologman.h"
#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "frame/zoengineutil.h"
#include "frame/zomainframe.h"
#include "script/hook.h"

#include <algorithm>
#include <utility>

namespace
{

const auto registeredFreezeFrameStillPlay = engine::Register<FreezeFrameStillPlay>("FreezeFrameStillPlay");
const auto registeredPutOnCameraToLockFrame = engine::Register<PutOnCameraToLockFrame>("PutOnCameraToLockFrame");

} // namespace

// The player is addressed by clip name, so this looks up the name of its default clip; the first
// match counts. The pointer must not be null here, though later methods check it.
FreezeFrameStillPlay::AnimationWrap::AnimationWrap(engine::ClipPlayer* animation) : mAnimation(animation)
{
    for (const std::string& name : animation->Names())
        if (mClipName.empty() && animation->Find(name) == animation->DefaultClip())
            mClipName = name;
}

void FreezeFrameStillPlay::AnimationWrap::PlayAnimation(bool isPlay)
{
    HOOK_VOID(this, isPlay);
    mIsPlaying = isPlay;
    mProgressTime = 0;
    if (isPlay && mAnimation)
        mAnimation->Play(mClipName);
}

void FreezeFrameStillPlay::AnimationWrap::TickAnimation(float dt)
{
    HOOK_VOID(this, dt);
    if (!mIsPlaying || !mAnimation)
        return;
    mProgressTime += dt;
    const float length = mAnimation->Length(mClipName);
    // The position is a fraction of the clip: 0.5 s into 2 s gives 0.25. A length of 0 would
    // divide by zero, so it goes straight to the end.
    mAnimation->NormalisedTime(mClipName, length > 0 ? mProgressTime / length : 1);
    // Applies the pose at the time just set, without waiting for the player to advance by itself.
    mAnimation->Sample();
    if (mProgressTime < length)
        return;
    // A loop begins again at 0 and drops the overshoot: at 1.02 s of a 1 s clip, the 0.02 s are
    // lost. Other wrap modes stop here.
    mProgressTime = 0;
    mIsPlaying = mAnimation && mAnimation->WrapMode(mClipName) == engine::WrapMode::Loop;
}

void FreezeFrameStillPlay::Created()
{
    HOOK_VOID(this);
    // Keeps only the topmost system of each branch. This depends on GetAllBelow listing a parent
    // before its children.
    for (engine::ParticleSystem* const system : GetNode()->GetAllBelow<engine::ParticleSystem>())
        if (std::ranges::none_of(mParticleSystems,
                                 [&](const auto& above) { return system->GetNode()->IsBelow(above->GetNode()); }))
            mParticleSystems.emplace_back(system);
    for (engine::ClipPlayer* const player : GetNode()->GetAllBelow<engine::ClipPlayer>())
        mAnimationWraps.emplace_back(player);
}

void FreezeFrameStillPlay::Enabled()
{
    HOOK_VOID(this);
    FreezeFrame(true);
    Play(true);
}

void FreezeFrameStillPlay::Disabled()
{
    HOOK_VOID(this);
    FreezeFrame(false);
    Play(false);
}

void FreezeFrameStillPlay::EachFrame()
{
    HOOK_VOID(this);
    const double now = engine::Time::Real();
    // Read before the freeze can end below: the time since the last frame passed while the game
    // stood, so the particles still need it simulated.
    const bool isGameStanding = sFreezes > 0; // else the particles move by themselves
    // Real time is used because the freeze sets the time scale to 0. After the end this runs every
    // frame, and FreezeFrame ignores the repeats.
    if (!(now - mBeginPlayTimeStamp < freezeDuration))
        FreezeFrame(false);
    if (!mIsPlaying)
        return;
    // Returns the old stamp and stores the new one: from 10.00 to 10.03 gives a step of about 0.03
    // s.
    const auto dt = static_cast<float>(now - std::exchange(mLastTickTimeStamp, now));
    if (isGameStanding)
        TickParticleSystem(dt);
    // Clips are moved by hand after the freeze as well, until they end or the component is
    // disabled.
    TickAnimation(dt);
}

void FreezeFrameStillPlay::FreezeFrame(bool isFreeze)
{
    HOOK_VOID(this, isFreeze);
    // Each instance counts at most once in sFreezes, so Disabled after an elapsed freeze does not
    // count down twice.
    if (std::exchange(mIsFreezing, isFreeze) == isFreeze)
        return;
    ZoMainFrame* const frame = ZoMainFrame::Get();
    // If A freezes and then B, the count goes 0, 1, 2 and only A saves the time scale; B would
    // save 0. When A ends, the count drops to 1 and the game still stands; when B ends, it reaches
    // 0 and the scale is restored.
    if (isFreeze && sFreezes++ == 0)
    {
        sSavedTimeScale = ZoEngineUtil::GetTimeScale();
        ZoEngineUtil::SetTimeScale(0);
        if (frame)
            frame->Pause();
    }
    else if (!isFreeze && --sFreezes == 0)
    {
        if (ZoEngineUtil::GetTimeScale() == 0) // else a script has begun or ended its slow motion meanwhile
            ZoEngineUtil::SetTimeScale(sSavedTimeScale);
        if (frame)
            frame->Resume();
    }
}

void FreezeFrameStillPlay::Play(bool isPlay)
{
    HOOK_VOID(this, isPlay);
    mIsPlaying = isPlay;
    // Both stamps start equal, so the first step covers just the time since enabling, not the time
    // spent disabled.
    if (isPlay)
        mLastTickTimeStamp = mBeginPlayTimeStamp = engine::Time::Real();
    PlayAnimation(isPlay);
    PlayParticleSystem(isPlay);
}

void FreezeFrameStillPlay::TickParticleSystem(float dt)
{
    HOOK_VOID(this, dt);
    // A system may be gone by now, so each reference is checked.
    for (const auto& system : mParticleSystems)
        if (system)
            system->Simulate(dt);
}

void FreezeFrameStillPlay::TickAnimation(float dt)
{
    HOOK_VOID(this, dt);
    for (AnimationWrap& wrap : mAnimationWraps)
        wrap.TickAnimation(dt);
}

void FreezeFrameStillPlay::PlayAnimation(bool isPlay)
{
    HOOK_VOID(this, isPlay);
    for (AnimationWrap& wrap : mAnimationWraps)
        wrap.PlayAnimation(isPlay);
}

void FreezeFrameStillPlay::PlayParticleSystem(bool isPlay)
{
    HOOK_VOID(this, isPlay);
}

void FreezeFrameStillPlay::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("freezeDuration", freezeDuration);
}

void PutOnCameraToLockFrame::Created()
{
    HOOK_VOID(this);
    // Applied once at creation; enabling the component again only logs.
    ZoEngineUtil::Internal_SetTargetFrameRate(frameCount);
}

void PutOnCameraToLockFrame::Enabled()
{
    HOOK_VOID(this);
    ZoLogMan::LogError("PutOnCameraToLockFrame______________OnEnable");
}

void PutOnCameraToLockFrame::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("frameCount", frameCount);
}
