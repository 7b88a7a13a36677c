/*
 * Lays the clip of a state over a pose, mixed with what came before while a fade runs. Cut and
 * Fade set up the playbacks, Bind gives their tracks slots in the rig, and LayOver samples and
 * writes; a playback without slots is skipped, so Bind has to run between the two. A fade that
 * begins during another one starts from the mix shown last, frozen, so that at most two sources
 * are blended.
 */
#include "engine/animation/crossfader.h"

#include <algorithm>

namespace engine
{

namespace
{

vec4 BlendKeys(const vec4& from, const vec4& to, float share, bool isRotation)
{
    if (share <= 0)
        return from;
    if (share >= 1)
        return to;
    if (!isRotation)
        return from + (to - from) * share;
    // Negating a rotation takes the short way. Halfway from (0, 0, 0, 1) to (0, 0, 0, -1) the sum
    // is (0, 0, 0, 1); without the sign it would be 0 and have no direction.
    return glm::normalize(from * (1 - share) + to * (glm::dot(from, to) < 0 ? -share : share));
}

/// Calls `take(slot, value)` for what a playback moves.
template <class F>
void SampleSlots(const CrossFader::Playback& playback, F&& take)
{
    const Clip* clip = playback.clip;
    if (!clip || playback.slots.empty())
        return;
    clip->Sample(clip->SecondsAt(playback.time, clip->isLooping),
                 [&take, slots = playback.slots.data()](std::size_t track, const vec4& value)
                 {
                     if (slots[track] != Rig::NO_SLOT)
                         take(static_cast<std::size_t>(slots[track]), value);
                 });
}

void BindPlayback(CrossFader::Playback& playback, Rig& rig, const Node& root, const std::vector<std::string>* mask)
{
    if (!playback.clip || !playback.slots.empty())
        return;
    for (const Track& track : playback.clip->Tracks())
    {
        // The mask must be sorted. It holds exact paths, so a node in it doesn't bring in those
        // below. Shut out tracks still get an entry, since SampleSlots finds slots by the index of
        // the track.
        const bool isAllowed = !mask || std::ranges::binary_search(*mask, track.node);
        playback.slots.push_back(isAllowed ? rig.SlotOf(root, track) : Rig::NO_SLOT);
    }
}

} // namespace

void CrossFader::Playback::Use(Clip* other)
{
    if (clip.Identity() == other)
        return;
    clip = other;
    slots.clear();
}

void CrossFader::Cut(int state, Clip* clip, double time)
{
    EndFade();
    entered.state = state;
    entered.time = time;
    entered.clip = clip;
    entered.slots.clear(); // nodes may have come since the last time
}

void CrossFader::Fade(int state, Clip* clip, double time, float seconds, const Rig& rig)
{
    const bool cutsIn = IsFading();
    if (cutsIn)
        mFrozen = mShown;
    else
        Show(entered, rig); // for a further fade before this one is first shown
    // The old playback waits in a local, because Cut calls EndFade, which empties `left` and sets
    // the fade length to 0. Both are therefore filled in only after Cut.
    Playback leaving = std::exchange(entered, std::move(left));
    Cut(state, clip, time);
    left = std::move(leaving);
    mIsFrozen = cutsIn;
    mFadeLength = seconds;
}

bool CrossFader::AdvanceFade(float seconds)
{
    mFaded += seconds;
    // This only reports that the time is up; the fade lasts until EndFade or Cut.
    return mFaded >= mFadeLength;
}

void CrossFader::EndFade()
{
    mFadeLength = mFaded = 0;
    left.Use(nullptr);
}

void CrossFader::Bind(Rig& rig, const Node& root, const std::vector<std::string>* mask)
{
    BindPlayback(entered, rig, root, mask);
    if (IsFading() && !mIsFrozen)
        BindPlayback(left, rig, root, mask);
}

void CrossFader::Show(const Playback& playback, const Rig& rig)
{
    mShown.assign(rig.Size(), {});
    SampleSlots(playback, [this](std::size_t slot, const vec4& value) { mShown[slot] = {value, 1}; });
}

void CrossFader::LayOver(std::span<vec4> pose, const Rig& rig)
{
    if (!IsFading())
        return SampleSlots(entered, [pose](std::size_t slot, const vec4& value) { pose[slot] = value; });

    if (mIsFrozen)
    {
        mShown = mFrozen;
        // The rig may have got more slots since the mix was frozen.
        mShown.resize(rig.Size());
    }
    else
        Show(left, rig);
    const float progress = std::clamp(mFaded / mFadeLength, 0.0f, 1.0f);
    // At progress 0.25 a slot that only the old clip moves keeps a share of 0.75. One that both
    // move gets 0.75 + 0.25 = 1 and is blended by 0.25. One that only the new clip moves has the
    // share 0.25 and is blended by 0.25 / 0.25 = 1, so it takes the new value whole.
    for (Cover& cover : mShown)
        cover.share *= 1 - progress;
    // At 0 a slot that only the new clip moves would divide 0 by 0.
    if (progress > 0)
        SampleSlots(entered,
                    [&](std::size_t slot, const vec4& value)
                    {
                        Cover& cover = mShown[slot];
                        cover.share += progress;
                        cover.value = BlendKeys(cover.value, value, progress / cover.share, rig.IsRotation(slot));
                    });
    // The share decides how much of the pose below shows through, so a slot with share 0 stays as
    // it was. The pose needs a place for each slot of the rig.
    for (std::size_t slot = 0; slot < mShown.size(); ++slot)
        pose[slot] = BlendKeys(pose[slot], mShown[slot].value, mShown[slot].share, rig.IsRotation(slot));
}

} // namespace engine
