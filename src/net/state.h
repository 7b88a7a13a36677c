#pragma once

#include "engine/core/counted.h"

#include <unordered_set>
#include <vector>

namespace YELK::IO
{

/// What a session accepts: the types of protocols that may arrive, and how long it may be idle.
class State : public engine::Counted
{
public:
    State(std::int64_t timeoutSeconds, const std::vector<int>& types)
        : timeoutSeconds(timeoutSeconds), prtclSet(types.begin(), types.end())
    {
    }

    /// Every session starts with a copy of this state. Scripts set it before they connect.
    static inline engine::Ref<State> InitState;

    const std::int64_t timeoutSeconds; // below 0 there is no limit
    const std::unordered_set<int> prtclSet;

    bool TypePolicy(int type) const { return prtclSet.contains(type); }
    bool TimePolicy(std::int64_t elapsed) const { return timeoutSeconds < 0 || elapsed < timeoutSeconds; }
};

} // namespace YELK::IO
