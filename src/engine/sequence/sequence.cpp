/*
 * Runs a timeline over the events found in its node tree. Created gathers and sorts them, then
 * Step moves the time and lets each event decide what is due. Stop rewinds the events and resets
 * the time, while the active camera stays as it is. Handlers and events may call back into the
 * sequence, so Step checks after each event whether it may go on.
 */
#include "engine/sequence/sequence.h"

#include "engine/core/fields.h"
#include "engine/rendering/camera.h"
#include "engine/sequence/sequenceevent.h"
#include "engine/sound/audiolistener.h"

#include <cmath>
#include <ranges>

namespace engine
{

namespace
{

const auto registeredSequence = Register<Sequence>("Sequence");

} // namespace

Sequence::Sequence() = default;
Sequence::~Sequence() = default;

void Sequence::Created()
{
    for (SequenceEvent* const event : GetNode()->GetAllBelow<SequenceEvent>(true))
        mEvents.emplace_back(event);
    // Stable, so that events with the same time keep the order in which the tree gave them.
    std::ranges::stable_sort(mEvents, {}, [](const auto& event) { return event->time; });
    for (Camera* const camera : GetNode()->GetAllBelow<Camera>(true))
        camera->Enable(false);
    mIsInitialised = true;
    initialised(this);
}

void Sequence::Play()
{
    if (mIsOver)
        Stop();
    mIsPlaying = true;
    if (mTime == 0 && startCamera)
        SwitchTo(startCamera);
}

void Sequence::Stop()
{
    ++mStops;
    mIsPlaying = mIsOver = false;
    mTime = 0;
    // Backwards, so that when two events changed the same thing, the earlier one restores its
    // state last.
    for (const Ref<SequenceEvent>& event : std::views::reverse(mEvents))
        if (event)
            event->Rewind();
}

void Sequence::Skip()
{
    for (const Ref<SequenceEvent>& event : mEvents)
        if (event)
            event->Skip();
}

void Sequence::Step(float seconds)
{
    // Written as a negation so that a step that is not a number is turned away too, along with
    // negative ones.
    if (!mIsPlaying || !(seconds >= 0))
        return;
    const Ref<Sequence> self = this;
    const std::uint32_t stops = mStops;
    // At time 5 of 6, a step of 2 gives 6, not 7, and is the last one.
    mTime = std::min(mTime + seconds, length);
    const bool isLast = !(mTime < length);
    for (const Ref<SequenceEvent>& event : mEvents)
    {
        if (event)
            event->Reach(*this, mTime, isLast);
        // Comparing the count also notices a Stop that was followed by Play at once, which the
        // playing flag would hide.
        if (!self || mStops != stops)
            return;
    }
    if (!isLast)
        return;
    // Set before the handler is called, so that a Play from inside it sees the end and starts
    // anew.
    mIsPlaying = false;
    mIsOver = true;
    finished(this);
}

Camera* Sequence::ActiveCamera() const
{
    return mActiveCamera;
}

void Sequence::SwitchTo(Camera* camera)
{
    if (camera == mActiveCamera.Get())
        return;
    if (mActiveCamera)
        mActiveCamera->Enable(false);
    mActiveCamera = camera;
    if (camera)
        camera->Enable(true);
    if (AudioListener* const ear = camera ? camera->Get<AudioListener>() : nullptr; ear && ear->IsEnabled())
    {
        ear->Enable(false); // the one enabled last counts
        ear->Enable(true);
    }
    cameraChanged(camera);
}

void Sequence::IgnoreLayer(int layer)
{
    if (!GetNode() || layer < 0 || layer >= Camera::LAYERS)
        return;
    for (Camera* const camera : GetNode()->GetAllBelow<Camera>(true))
        camera->cullingMask &= ~(1u << layer);
}

void Sequence::PreloadEffects()
{
    for (const Ref<SequenceEvent>& event : mEvents)
        if (event)
            event->Preload();
}

void Sequence::Describe(Fields& f)
{
    Component::Describe(f);
    f("length", length);
    f("startCamera", startCamera);
    f("observer", observer);
    f("canSkip", canSkip);
    f("skipDelay", skipDelay);
    f("showData", showData);
    if (!std::isfinite(length) || length < 0)
        f.Refuse("length", "a sequence must end");
}

} // namespace engine
