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
    std::vector<Component*> components;
    bool isWalked = false;
    bool hasHoles = false;
};

std::array<CallList, 3> lists;
std::vector<Ref<Sequence>> sequences;
std::array<Event<>, static_cast<std::size_t>(Frame::Phase::Count)> phases;
double lastReal = 0;
float fixedTime = 0;

void RunPhase(Frame::Phase phase)
{
    phases[static_cast<std::size_t>(phase)].Raise();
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

void Frame::Enter(List list, Component& component)
{
    component.mPlaces[list] = static_cast<std::int32_t>(lists[list].components.size());
    lists[list].components.push_back(&component);
}

void Frame::Leave(List list, Component& component)
{
    const std::int32_t place = std::exchange(component.mPlaces[list], -1);
    if (place < 0)
        return;
    lists[list].components[static_cast<std::size_t>(place)] = nullptr;
    lists[list].hasHoles = true;
}

void Frame::RunList(List which)
{
    CallList& list = lists[which];
    if (list.isWalked)
        return;
    if (std::exchange(list.hasHoles, false))
    {
        std::erase(list.components, nullptr);
        for (std::size_t i = 0; i < list.components.size(); ++i)
            list.components[i]->mPlaces[which] = static_cast<std::int32_t>(i);
    }

    static constexpr ComponentCalls::Call ComponentCalls::*CALLS[] = {
        &ComponentCalls::first, &ComponentCalls::eachFrame, &ComponentCalls::late};
    list.isWalked = true;
    // Whoever is enabled meanwhile joins from the next frame on, but a first-frame callback comes before any other.
    for (std::size_t i = 0, end = list.components.size(); i < (which == FIRST ? list.components.size() : end); ++i)
    {
        Component* component = list.components[i];
        if (!component)
            continue;
        if (which == FIRST)
        {
            component->mStarted = true;
            Leave(FIRST, *component);
        }
        component->Run(component->mCalls->*CALLS[which]);
    }
    list.isWalked = false;
}

void Frame::Start(Sequence& sequence)
{
    const Ref<Sequence> keep = &sequence;
    sequence.Advance();
    if (!sequence.IsDone())
        sequences.push_back(keep);
}

void Frame::RunSequences(bool fixed)
{
    for (std::size_t i = 0, end = sequences.size(); i < end; ++i)
    {
        const Ref<Sequence> sequence = sequences[i];
        if (!sequence->IsDone() && sequence->mSteps->WaitsForFixedStep() == fixed)
            sequence->Advance();
    }
    std::erase_if(sequences,
                  [](const Ref<Sequence>& sequence)
                  {
                      if (!sequence->IsDone())
                          return false;
                      if (Component* owner = sequence->mOwner; owner && !sequence->mStopped)
                          std::erase_if(owner->mSequences,
                                        [&](const auto& own) { return own.Identity() == sequence.Identity(); });
                      return true;
                  });
}

void Frame::Run(std::optional<double> seconds)
{
    if (seconds)
        Time::Advance(*seconds);
    const double real = Time::Real();
    Time::Begin(seconds ? *seconds : real - lastReal);
    lastReal = real;

    RunPhase(Phase::System);
    RunPhase(Phase::Background);
    Scenes::Advance();
    RunList(FIRST);

    for (fixedTime += Time::Frame(); fixedTime >= Time::FixedStep() && Time::FixedStep() > 0;
         fixedTime -= Time::FixedStep())
    {
        RunPhase(Phase::Physics);
        RunSequences(true);
    }

    RunList(EACH_FRAME);
    RunSequences(false);
    RunPhase(Phase::Animation);
    RunList(FIRST);
    RunList(LATE);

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
            RunPhase(Phase::System);
        else
        {
            Run();
            frames -= frames > 0;
        }
        const int rate = Application::IsPaused() ? 5 : std::max(Application::targetFrameRate, 1);
        next = std::max(next + std::chrono::microseconds(1000000 / rate), Clock::now());
        std::this_thread::sleep_until(next);
    }
    End();
}

void Frame::End()
{
    Application::sEnding = true;
    Application::quitting.Raise();
    Broadcast(&ComponentCalls::quitting);
    Scenes::Close();
    SweepMarked();
    Preferences::Save();
    Application::sEnding = false;
    Application::sQuitAsked = false;
}

} // namespace engine
