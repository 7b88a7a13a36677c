/*
 * Keeps the order of work inside a frame and the lists of components that take part in it. Enter
 * appends an enabled component to a list for each callback it has and notes its place there; Leave
 * uses that place to blank the entry, so a component may leave in the middle of a walk. Run goes
 * through phases, lists and step sequences in a fixed order, and Loop repeats it at the target
 * rate, then calls End. They share the static lists below, which no lock guards, so the calls
 * belong on one thread.
 */
#include "engine/core/frame.h"

#include "engine/core/application.h"
#include "engine/core/broadcast.h"
#include "engine/core/preferences.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <thread>

namespace engine
{

namespace
{

/// Components that have a callback and are enabled, in the order in which they were. Those that left are holes until
/// the list is next walked from its start.
struct CallList
{
    struct Entry
    {
        Component* component; // null: a hole
        ComponentCalls::Call call;
    };
    std::vector<Entry> entries;
    bool isWalked = false;
    bool hasHoles = false;
};

// These values index lists, CALLS and a component's mPlaces alike, so their order must match that
// of CALLS.
enum
{
    FIRST,
    EACH_FRAME,
    LATE,
    AFTER_LATE
};
constexpr ComponentCalls::Call ComponentCalls::*CALLS[] = {&ComponentCalls::first, &ComponentCalls::eachFrame,
                                                           &ComponentCalls::late, &ComponentCalls::afterLate};
std::array<CallList, std::size(CALLS)> lists;
std::vector<Component*> guiComponents, drawListeners;
std::vector<Ref<RunningSteps>> sequences;
std::array<Event<>, static_cast<std::size_t>(Frame::Phase::Count)> phases;
double lastReal = 0;
// Time that has passed but is not yet used up by fixed steps; the rest carries over to the next
// frame.
float fixedTime = 0;

void RunPhase(Frame::Phase phase)
{
    if (const Event<>& work = phases[static_cast<std::size_t>(phase)]; !work.IsEmpty())
        work.Raise();
}

void RunSystemPhases()
{
    RunPhase(Frame::Phase::Screen);
    RunPhase(Frame::Phase::Input);
    RunPhase(Frame::Phase::HostMessages);
}

} // namespace

void Frame::Add(Phase phase, Callback<void()> work)
{
    phases[static_cast<std::size_t>(phase)].Add(std::move(work));
}

void Frame::Remove(Phase phase, const Callback<void()>& work)
{
    phases[static_cast<std::size_t>(phase)].Remove(work);
}

const std::vector<Component*>& Frame::GuiComponents()
{
    return guiComponents;
}

const std::vector<Component*>& Frame::DrawListeners()
{
    return drawListeners;
}

void Frame::Enter(Component& component)
{
    if (component.mCalls->gui)
        guiComponents.push_back(&component);
    if (component.mCalls->aboutToBeDrawn)
        drawListeners.push_back(&component);
    // A component that has started does not join FIRST again, so enabling it a second time skips
    // that callback.
    for (std::size_t i = 0; i < lists.size(); ++i)
        if (const ComponentCalls::Call call = component.mCalls->*CALLS[i]; call && !(i == FIRST && component.mStarted))
        {
            component.mPlaces[i] = static_cast<std::int32_t>(lists[i].entries.size());
            lists[i].entries.push_back({&component, call});
        }
}

void Frame::Leave(Component& component)
{
    if (component.mCalls->gui)
        std::erase(guiComponents, &component);
    if (component.mCalls->aboutToBeDrawn)
        std::erase(drawListeners, &component);
    for (std::size_t i = 0; i < lists.size(); ++i)
        if (const std::int32_t place = std::exchange(component.mPlaces[i], -1); place >= 0)
        {
            // The entry stays as a hole, because erasing it would shift the others and spoil both
            // a running walk and the places that later components remember.
            lists[i].entries[static_cast<std::size_t>(place)].component = nullptr;
            lists[i].hasHoles = true;
        }
}

void Frame::RunFirst()
{
    CallList& list = lists[FIRST];
    // A callback that leads back here returns at once; the outer loop reaches newcomers itself,
    // since it reads the size anew each time.
    if (list.entries.empty() || std::exchange(list.isWalked, true))
        return;
    for (std::size_t i = 0; i < list.entries.size(); ++i) // those enabled meanwhile too
        if (const auto [component, call] = list.entries[i]; component)
        {
            component->mStarted = true;
            // The place is given up before the callback runs, so that a later Leave does not reach
            // into a list that has been cleared.
            component->mPlaces[FIRST] = -1;
            component->Run(call);
        }
    list.entries.clear();
    list.isWalked = false;
}

void Frame::RunList(std::size_t which)
{
    CallList& list = lists[which];
    if (std::exchange(list.isWalked, true))
        return;
    // Holes are closed only before a walk. With A, a hole and C, C moves from place 2 to 1 and
    // must learn it, or its Leave would miss its entry.
    if (std::exchange(list.hasHoles, false))
    {
        std::erase_if(list.entries, [](const auto& entry) { return !entry.component; });
        for (std::size_t i = 0; i < list.entries.size(); ++i)
            list.entries[i].component->mPlaces[which] = static_cast<std::int32_t>(i);
    }
    // Whoever is enabled meanwhile joins from the next frame on.
    for (std::size_t i = 0, end = list.entries.size(); i < end; ++i)
        if (const auto [component, call] = list.entries[i]; component)
            component->Run(call);
    list.isWalked = false;
}

void Frame::Start(RunningSteps& sequence)
{
    // Holds the sequence while its first stretch runs at once; one that finishes there never
    // enters the list.
    const Ref<RunningSteps> keep = &sequence;
    sequence.Advance();
    if (!sequence.IsDone())
        sequences.push_back(keep);
}

void Frame::AdvanceSteps(bool fixed)
{
    for (std::size_t i = 0, end = sequences.size(); i < end; ++i)
    {
        // A copy, since a step may start further sequences and make the vector move its items.
        // Those newcomers lie beyond end and wait for the next call.
        const Ref<RunningSteps> sequence = sequences[i];
        if (!sequence->IsDone() && sequence->mSteps->WaitsForFixedStep() == fixed)
            sequence->Advance();
    }
    std::erase_if(sequences, [](const Ref<RunningSteps>& sequence) { return sequence->IsDone(); });
}

void Frame::Run(std::optional<double> seconds)
{
    if (seconds)
        Time::Advance(*seconds);
    const double real = Time::Real();
    Time::Begin(seconds ? *seconds : real - lastReal);
    lastReal = real;

    RunSystemPhases();
    RunPhase(Phase::Loads);
    Scenes::Advance();
    RunPhase(Phase::Sound);
    RunPhase(Phase::Video);
    RunFirst();

    constexpr float MOST_FIXED_STEPS = 100; // in a frame; the rest of its time is lost to them
    // With a step of 0.02, a rest of 0.005 and a frame of 0.03, the 0.035 gives one step and
    // leaves 0.015. At that step the cap is 2 seconds.
    fixedTime = std::min(fixedTime + Time::Frame(), MOST_FIXED_STEPS * Time::FixedStep());
    // A step of 0 would never use the time up, hence the second test.
    for (; fixedTime >= Time::FixedStep() && Time::FixedStep() > 0; fixedTime -= Time::FixedStep())
    {
        RunPhase(Phase::Physics);
        AdvanceSteps(true);
    }

    RunFirst();
    RunList(EACH_FRAME);
    AdvanceSteps(false);
    RunPhase(Phase::Animation);
    // Components enabled during the walk above get their first callback here, before the late walk
    // reaches them.
    RunFirst();
    RunList(LATE);
    RunList(AFTER_LATE);
    RunPhase(Phase::AfterLate);

    SweepMarked();
    RunPhase(Phase::Draw);
    RunPhase(Phase::Gui);
    RunPhase(Phase::Show);
    SweepMarked();
}

void Frame::Loop(int frames)
{
    using Clock = std::chrono::steady_clock;
    auto next = Clock::now();
    while (frames != 0 && !Application::IsQuitAsked())
    {
        if (Application::IsPaused())
            RunSystemPhases();
        else
        {
            Run();
            // A negative count never changes, so the loop goes on until somebody quits. Paused
            // rounds are not counted.
            frames -= frames > 0;
        }
        const int rate = Application::IsPaused() ? 5 : std::max(Application::targetFrameRate, 1);
        // At a rate of 60 the interval is 16666 microseconds. After a late frame the plan restarts
        // from now, so no burst of short frames follows.
        next = std::max(next + std::chrono::microseconds(1000000 / rate), Clock::now());
        std::this_thread::sleep_until(next);
    }
    End();
}

void Frame::End()
{
    Application::quitting.Raise();
    Broadcast(&ComponentCalls::quitting);
    Scenes::Close();
    SweepMarked();
    // Saved after the nodes are gone, so that preferences set by their last callbacks are written
    // too.
    Preferences::Save();
    Application::sQuitAsked = false;
}

} // namespace engine
