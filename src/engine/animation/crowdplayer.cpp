/*
 * Plays clips by name on a rig, with a fade between two of them. CrossFade hands the clip to the
 * fader; from then on Advance moves the clips on, binds their tracks and writes the blended pose
 * to the nodes. Stop keeps the clip, while End drops it, so that the next one starts without a
 * fade.
 */
#include "engine/animation/crowdplayer.h"

#include "engine/core/fields.h"
#include "engine/rendering/renderers/renderer.h"

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

const auto crowdPlayerClass = Register<CrowdPlayer>("CrowdPlayer").Base<Component>();

} // namespace

CrowdPlayer::CrowdPlayer() = default;

CrowdPlayer::~CrowdPlayer() = default;

void CrowdPlayer::ShowMesh(bool on)
{
    mShowsMesh = on;
    if (mRenderer)
        mRenderer->Enable(on);
}

void CrowdPlayer::Speed(float speed)
{
    if (std::isfinite(speed))
        mSpeed = speed;
}

void CrowdPlayer::CrossFade(std::string_view name, float seconds)
{
    const auto found = std::ranges::find_if(clips, [&](const Ref<Clip>& clip) { return clip && clip->Name() == name; });
    if (name.empty() || found == clips.end())
        return;
    Clip* clip = *found;
    // A clip that still runs is not started again, but one without a loop that has reached time 1
    // is.
    if (mIsPlaying && clip == CurrentClip() && (clip->isLooping || mFader.entered.time < 1))
        return;
    if (CurrentClip() && std::isfinite(seconds) && seconds > 0)
        mFader.Fade(0, clip, 0, seconds, mRig);
    else
        mFader.Cut(0, clip, 0);
    mIsPlaying = true;
}

void CrowdPlayer::End()
{
    Stop();
    mFader = {};
    mRig.Write(mRig.BeginPose());
}

void CrowdPlayer::Advance(float seconds)
{
    if (!mIsPlaying)
        return;
    mFader.entered.Advance(static_cast<double>(seconds) * mSpeed);
    if (mFader.IsFading())
    {
        // The speed counts for the clips, not for the fade: at speed 2, 0.1 s moves them by 0.2 s.
        mFader.left.Advance(static_cast<double>(seconds) * mSpeed);
        if (mFader.AdvanceFade(seconds))
            mFader.EndFade();
    }
    mFader.Bind(mRig, *GetNode(), nullptr);
    const std::span<vec4> pose = mRig.BeginPose();
    mFader.LayOver(pose, mRig);
    mRig.Write(pose);
}

void CrowdPlayer::Describe(Fields& f)
{
    f("clips", clips);
    f("renderer", mRenderer);
    mRig.Describe(f);
}

void CrowdPlayer::Dead()
{
    Animated::Dead();
    mRig = {};
    mFader = {};
}

} // namespace engine
