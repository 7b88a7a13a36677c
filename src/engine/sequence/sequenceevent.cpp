/*
 * Takes each event through the stages waiting, running and ended. The sequence calls Reach in
 * every step, which fires, runs and ends the event as its time demands, and Rewind brings it back
 * to waiting. Cuts act once when they fire, while clips bind their tracks then and sample them in
 * each run.
 */
#include "engine/sequence/sequenceevent.h"

#include "engine/animation/clip.h"
#include "engine/animation/rig.h"
#include "engine/core/fields.h"
#include "engine/rendering/camera.h"
#include "engine/sequence/sequence.h"

#include <cmath>

namespace engine
{

namespace
{

const auto registeredSequenceEvent = Register<SequenceEvent>("SequenceEvent");
const auto registeredSequenceCut = Register<SequenceCut>("SequenceCut").Base<SequenceEvent>();
const auto registeredSequenceClip = Register<SequenceClip>("SequenceClip").Base<SequenceEvent>();

} // namespace

void SequenceEvent::Reach(Sequence& sequence, float now, bool isLast)
{
    if (mStage == Stage::Waiting && now >= time)
    {
        mStage = Stage::Running;
        Fire(sequence);
    }
    if (mStage != Stage::Running)
        return;
    // With time 2 and duration 3, a step to 6 is 4 seconds in, so Run gets 3 and the event ends.
    const bool isOver = duration >= 0 && now - time >= duration;
    Run(isOver ? duration : now - time);
    // Run may have rewound the event, in which case Rewind has called End already.
    if (mStage != Stage::Running || !(isOver || isLast))
        return;
    mStage = Stage::Ended;
    End();
}

void SequenceEvent::Rewind()
{
    // The stage changes first, so a Rewind from within End or Undo finds a waiting event and does
    // nothing.
    const Stage stage = std::exchange(mStage, Stage::Waiting);
    if (stage == Stage::Running)
        End();
    if (stage != Stage::Waiting)
        Undo();
}

void SequenceEvent::Skip()
{
    if (mStage == Stage::Waiting)
        Skipped();
}

void SequenceEvent::Describe(Fields& f)
{
    Component::Describe(f);
    f("time", time);
    f("duration", duration);
    f("affected", mAffected);
    // A time that is not a number would fail every comparison, so the event would never fire and
    // sorting by time would break.
    if (!std::isfinite(time))
        time = 0;
}

void SequenceCut::Fire(Sequence& sequence)
{
    if (Camera* const camera = Affected() ? Affected()->Get<Camera>() : nullptr)
        sequence.SwitchTo(camera);
}

SequenceClip::SequenceClip() = default;
SequenceClip::~SequenceClip() = default;

void SequenceClip::Fire(Sequence&)
{
    mTargets.clear();
    if (clip && Affected())
        for (const Track& track : clip->Tracks())
            mTargets.emplace_back(*Affected(), track);
}

void SequenceClip::Run(float seconds)
{
    if (clip && clip->wrapMode == WrapMode::Loop)
        seconds = std::fmod(seconds, clip->Length());
    // Targets belong to tracks by index, so nothing is sampled when their numbers differ, as after
    // a change of clip.
    if (clip && clip->Tracks().size() == mTargets.size())
        clip->Sample(seconds, [this](std::size_t track, const vec4& value) { mTargets[track].Write(value); });
}

void SequenceClip::Describe(Fields& f)
{
    SequenceEvent::Describe(f);
    f("clip", clip);
}

} // namespace engine
