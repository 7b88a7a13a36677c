/*
 * Keeps the clock and the index of a frame animation, while the derived classes show the frames.
 * They must call Init with their number of frames before the first step. While the state is
 * Playing, EachFrame leads to UpdateAnim, which waits for _ainmDeltaTime, lets UpdateFrameIndex
 * choose by style and hands the index to UpdateFrame.
 */
#include "ui/anim/frames/uiframeanimationbase.h"

#include "diagnostics/zologman.h"
#include "engine/core/console.h"
#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "foundation/config/commonutility.h"
#include "script/hook.h"

namespace
{

const auto frameAnimationType =
    engine::Register<UIFrameAnimationBase>("UIFrameAnimationBase").Base<engine::Component>();
const bool frameStylesAreNamed =
    engine::Enumeration::Enter<UIFrameAnimationBase::Style>({{"Once", 0}, {"Loop", 1}, {"PingPong", 2}});

} // namespace

void UIFrameAnimationBase::Init(int animFrameCount)
{
    HOOK_VOID(this, animFrameCount);
    mAnimFrameCount = animFrameCount;
    mState = playAutomatically ? State::Playing : State::Stoped;
}

void UIFrameAnimationBase::Play(bool isReset)
{
    HOOK_VOID(this, isReset);
    if (isReset)
    {
        // One before the first frame, since a step moves the index before it shows anything.
        mAnimIndex = -1;
        mIsPlayingForward = true;
    }
    mState = State::Playing;
}

void UIFrameAnimationBase::Stop()
{
    HOOK_VOID(this);
    mState = State::Stoped;
}

void UIFrameAnimationBase::Release()
{
    HOOK_VOID(this);
}

void UIFrameAnimationBase::UpdateAnim()
{
    HOOK_VOID(this);
    // The state is Playing from the start, so a kind that has not called Init gets here with a
    // count of -1.
    if (mAnimFrameCount < 0)
        return engine::Console::Error("Method Init() hasn't called !");
    mPassTime += engine::Time::Frame();
    if (!(mPassTime > _ainmDeltaTime))
        return;
    // What exceeds the frame's time is dropped, so a long game frame moves the animation by one
    // step and does not make it catch up.
    mPassTime = 0;
    if (UpdateFrameIndex() && mAnimIndex >= 0 && mAnimIndex < mAnimFrameCount)
        UpdateFrame(mAnimIndex);
}

bool UIFrameAnimationBase::UpdateFrameIndex()
{
    HOOK(this);
    // Also keeps the remainder below from dividing by 0 when the list is empty.
    if (mAnimFrameCount <= 0)
        return false;
    // Past the last frame this gives false, and the last one stays on show.
    if (_style == Style::Once)
        return ++mAnimIndex < mAnimFrameCount;
    if (_style == Style::Loop)
        mAnimIndex = (mAnimIndex + 1) % mAnimFrameCount;
    else if (_style == Style::PingPong)
        mAnimIndex = Bounce();
    return true;
}

// Turns round at either end without showing the end frame twice: three frames run 0, 1, 2, 1, 0,
// 1. From -1 it comes to 0 in either direction, and the clamp keeps a single frame at 0.
int UIFrameAnimationBase::Bounce()
{
    const int last = mAnimFrameCount - 1;
    const int next = mAnimIndex + (mIsPlayingForward ? 1 : -1);
    if (next >= 0 && next <= last)
        return next;
    mIsPlayingForward = next < 0;
    return std::clamp(mIsPlayingForward ? mAnimIndex + 1 : last - 1, 0, last);
}

bool UIFrameAnimationBase::HasFrame(const std::vector<std::string>& frames, int ainmIndex)
{
    if (ainmIndex >= 0 && ainmIndex < std::ssize(frames))
        return true;
    ZoLogMan::LogError({"ainmIndex == ", ainmIndex, ",", CommonUtility::ConvertListToString(frames)});
    return false;
}

void UIFrameAnimationBase::Enabled()
{
    HOOK_VOID(this);
    // The index goes back to -1, so the next step comes to frame 0 again. Showing it here is
    // needed only if a later frame was left on show.
    if (std::exchange(mAnimIndex, -1) > 0 && mAnimFrameCount > 0)
        UpdateFrame(0); // the first frame shows at once
}

void UIFrameAnimationBase::EachFrame()
{
    HOOK_VOID(this);
    if (mState == State::Playing)
        UpdateAnim();
}

void UIFrameAnimationBase::Destroyed()
{
    HOOK_VOID(this);
    Release();
}

void UIFrameAnimationBase::Describe(engine::Fields& f)
{
    f("_style", _style);
    f("playAutomatically", playAutomatically);
    f("_ainmDeltaTime", _ainmDeltaTime);
}
