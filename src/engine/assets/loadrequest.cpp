/*
 * Moves background loads on, step by step, from one shared list of those still running. Start
 * appends a load, and AdvanceAll goes through them by priority and removes the finished ones. The
 * switches for tests live in the same state, and nothing here locks it.
 */
#include "engine/assets/loadrequest.h"

#include "engine/core/application.h"

#include <algorithm>
#include <chrono>
#include <set>

namespace engine
{

namespace
{

struct State
{
    std::vector<Ref<LoadRequest>> running;
    bool isHeld = false;
    std::set<std::string> released, failing;
};

State& Get()
{
    static State* state = new State;
    return *state;
}

constexpr std::chrono::milliseconds LOW_PRIORITY_TIME{4};

} // namespace

const std::vector<Ref<LoadRequest>>& LoadRequest::Running()
{
    return Get().running;
}

void LoadRequest::Start()
{
    Get().running.push_back(this);
}

void LoadRequest::AdvanceAll()
{
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + LOW_PRIORITY_TIME;
    const bool isLimited = Application::backgroundLoadingPriority <= 0;
    State& state = Get();

    // Loops over a copy, so a load that starts another one can't invalidate the iteration; with
    // equal priorities the earlier one goes first.
    std::vector<Ref<LoadRequest>> requests = state.running;
    std::stable_sort(requests.begin(), requests.end(),
                     [](const auto& a, const auto& b) { return a->Priority() > b->Priority(); });
    bool isFirst = true;
    for (const Ref<LoadRequest>& request : requests)
    {
        if (state.isHeld && !state.released.contains(request->Path()))
            continue;
        // Until one Advance has succeeded the time limit doesn't count, so a call can make
        // progress even when the time is already up.
        while (!request->IsDone() && (isFirst || !isLimited || Clock::now() < end) && request->Advance())
            isFirst = false;
    }
    std::erase_if(state.running, [](const auto& request) { return request->IsDone(); });
}

void LoadRequest::HoldBack(bool on)
{
    Get().isHeld = on;
    Get().released.clear();
}

void LoadRequest::Release(const std::string& path)
{
    Get().released.insert(path);
}

void LoadRequest::Fail(const std::string& path, bool on)
{
    if (on)
        Get().failing.insert(path);
    else
        Get().failing.erase(path);
}

bool LoadRequest::MustFail(const std::string& path)
{
    return !Get().failing.empty() && Get().failing.contains(path);
}

} // namespace engine
