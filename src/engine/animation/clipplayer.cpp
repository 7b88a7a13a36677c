/*
 * Runs one of several named clips and writes its values to the nodes. Each way to play ends in
 * PlayEntry, which lets Choose make the entry the current one and find its targets; Advance then
 * moves the entry's time on and Sample writes the pose. mLast outlives a stop, so that Sample and
 * Rewind can still show that clip, while mIsPlaying tells whether it runs. The targets belong to
 * the tracks of the entry at mLast, so the two have to change together.
 */
#include "engine/animation/clipplayer.h"

#include "engine/core/fields.h"
#include "engine/core/node.h"

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

const auto clipPlayerClass = Register<ClipPlayer>("ClipPlayer").Base<Component>();

} // namespace

int ClipPlayer::IndexOf(std::string_view name) const
{
    const auto found = std::ranges::find(mEntries, name, &Entry::name);
    // An entry whose clip is gone counts as unknown. Entry::Loops reads the clip even when a mode
    // is set, since the argument of value_or is worked out first, so such an entry must not reach
    // it.
    return found != mEntries.end() && found->clip ? static_cast<int>(found - mEntries.begin()) : NONE;
}

void ClipPlayer::Add(Clip* clip, std::string_view name)
{
    if (!clip || IsDestroyed())
        return;
    // The search goes by name alone, not through IndexOf, so that an entry that lost its clip is
    // filled again instead of getting a double.
    const auto found = std::ranges::find(mEntries, name, &Entry::name);
    if (found == mEntries.end())
        return mEntries.push_back({clip, std::string(name)});
    // The same clip again keeps its time and its wrap mode.
    if (found->clip.Identity() == clip)
        return;
    *found = {clip, std::string(name)};
    // The targets were made for the old clip's tracks, and Sample would index them by those of the
    // new one. With NONE nothing is sampled until Choose has built new targets.
    if (found - mEntries.begin() == mLast)
    {
        mLast = NONE;
        mIsPlaying = false;
    }
}

Clip* ClipPlayer::Find(std::string_view name) const
{
    const int index = IndexOf(name);
    return index == NONE ? nullptr : mEntries[index].clip.Get();
}

std::vector<std::string> ClipPlayer::Names() const
{
    std::vector<std::string> names;
    for (const Entry& entry : mEntries)
        if (entry.clip)
            names.push_back(entry.name);
    return names;
}

void ClipPlayer::DefaultClip(Clip* clip)
{
    mDefault = clip;
    if (clip && DefaultIndex() == NONE)
        Add(clip, clip->Name());
}

int ClipPlayer::DefaultIndex() const
{
    // Without a default, the search would hit an entry whose clip is gone, as both are null; the
    // test of mDefault below rules this out.
    const auto found = std::ranges::find(mEntries, mDefault.Get(), [](const Entry& entry) { return entry.clip.Get(); });
    return mDefault && found != mEntries.end() ? static_cast<int>(found - mEntries.begin()) : NONE;
}

bool ClipPlayer::Play(std::string_view name)
{
    return PlayEntry(IndexOf(name));
}

bool ClipPlayer::Play()
{
    return PlayEntry(DefaultIndex());
}

bool ClipPlayer::PlayEntry(int index)
{
    if (index == NONE || !IsActiveAndEnabled())
        return false;
    if (index == mLast && mIsPlaying)
        return true;
    if (mIsPlaying)
        Stop();
    Entry& entry = mEntries[index];
    // A time set beforehand is kept, so 0.5 starts in the middle. Only a clip that has run to its
    // end, where Advance leaves it at 1, starts over.
    if (entry.time >= 1 && !entry.Loops())
        entry.time = 0;
    Choose(index);
    mIsPlaying = true;
    return true;
}

void ClipPlayer::Choose(int index)
{
    mLast = index;
    // One target for each track in the same order, because Sample uses the track's index to find
    // its target.
    mTargets.clear();
    for (const Track& track : mEntries[index].clip->Tracks())
        mTargets.emplace_back(*GetNode(), track);
}

void ClipPlayer::Rewind()
{
    Stop();
    if (const int index = playsAutomatically ? DefaultIndex() : mLast; index != NONE && mEntries[index].clip)
    {
        // Stop cleared the time of the clip played last, which needn't be the default one, so the
        // time is set once more. Sample works on mLast, so Choose has to come before it.
        Choose(index);
        mEntries[index].time = 0;
        Sample();
    }
}

void ClipPlayer::Stop(std::string_view name)
{
    if (const int index = IndexOf(name); index == mLast)
        Stop();
    else if (index != NONE)
        mEntries[index].time = 0;
}

void ClipPlayer::Stop()
{
    mIsPlaying = false;
    if (mLast != NONE)
        mEntries[mLast].time = 0;
}

bool ClipPlayer::IsPlaying() const
{
    // While the flag is set, mLast is a valid index: whatever sets it to NONE clears the flag too.
    return mIsPlaying && mEntries[mLast].clip;
}

std::string ClipPlayer::Playing() const
{
    return IsPlaying() ? mEntries[mLast].name : "";
}

bool ClipPlayer::IsPlaying(std::string_view name) const
{
    return IsPlaying() && mEntries[mLast].name == name;
}

float ClipPlayer::Length(std::string_view name) const
{
    const Clip* clip = Find(name);
    return clip ? clip->Length() : 0;
}

float ClipPlayer::NormalisedTime(std::string_view name) const
{
    const int index = IndexOf(name);
    return index == NONE ? 0 : static_cast<float>(mEntries[index].time);
}

void ClipPlayer::NormalisedTime(std::string_view name, float time)
{
    // Values outside 0 to 1 are fine, as SecondsAt wraps or clamps them, but NaN or infinity would
    // stay in the time for good.
    if (const int index = IndexOf(name); index != NONE && std::isfinite(time))
        mEntries[index].time = time;
}

WrapMode ClipPlayer::WrapMode(std::string_view name) const
{
    const int index = IndexOf(name);
    return index != NONE && mEntries[index].Loops() ? engine::WrapMode::Loop : engine::WrapMode::Once;
}

void ClipPlayer::WrapMode(std::string_view name, engine::WrapMode mode)
{
    if (const int index = IndexOf(name); index != NONE)
        mEntries[index].wrapMode = mode;
}

void ClipPlayer::Sample()
{
    if (mLast == NONE || !mEntries[mLast].clip)
        return;
    const Entry& entry = mEntries[mLast];
    entry.clip->Sample(entry.clip->SecondsAt(entry.time, entry.Loops()),
                       [this](std::size_t track, const vec4& value) { mTargets[track].Write(value); });
}

void ClipPlayer::Advance(float seconds)
{
    if (!IsPlaying())
        return;
    Entry& entry = mEntries[mLast];
    // With a length of 2, half a second adds 0.25. A clip of length 0 gets a whole round at once,
    // so it shows its pose and ends unless it loops.
    entry.time += entry.clip->Length() > 0 ? seconds / entry.clip->Length() : 1;
    if (entry.time >= 1 && !entry.Loops())
    {
        // Exactly 1 is the last pose, which Sample still writes below although the flag is
        // cleared. A loop counts on past 1.
        entry.time = 1;
        mIsPlaying = false;
    }
    Sample();
}

void ClipPlayer::Enabled()
{
    JoinPass();
    if (const int index = DefaultIndex(); playsAutomatically && index != NONE)
    {
        mEntries[index].time = 0;
        PlayEntry(index);
    }
}

void ClipPlayer::Disabled()
{
    LeavePass();
    Stop();
}

void ClipPlayer::Entry::Describe(Fields& f)
{
    f("clip", clip);
    f("name", name);
    if (name.empty() && clip)
        name = clip->Name();
}

void ClipPlayer::Describe(Fields& f)
{
    f("clips", mEntries);
    f("clip", mDefault);
    f("playsAutomatically", playsAutomatically);
    // This comes after the entries are read, so that a default clip listed among them is found and
    // not added twice.
    if (f.IsReading())
        DefaultClip(mDefault);
}

void ClipPlayer::Dead()
{
    Animated::Dead();
    mLast = NONE;
    mIsPlaying = false;
    mTargets.clear();
}

} // namespace engine
