#pragma once

#include "net/octetsstream.h"

#include <optional>
#include <unordered_set>

namespace YELK::IO
{

/// What a session accepts: the types that may arrive, and how long it may be idle.
class State : public engine::Counted
{
public:
    State(std::int64_t timeoutSeconds, const std::vector<int>& types)
        : timeoutSeconds(timeoutSeconds), prtclSet(types.begin(), types.end())
    {
    }

    /// Every session starts with a copy of it. Scripts set it before they connect.
    static inline engine::Ref<State> InitState;

    const std::int64_t timeoutSeconds; // below 0: for ever
    const std::unordered_set<int> prtclSet;

    bool TypePolicy(int type) const { return prtclSet.contains(type); }
    bool TimePolicy(std::int64_t elapsed) const { return timeoutSeconds < 0 || elapsed < timeoutSeconds; }
};

/// The peer sent what the session does not accept.
struct ProtocolException : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// The bytes received by a session, to be cut into frames.
class Stream : public Common::OctetsStream
{
public:
    static constexpr std::uint32_t LARGEST_PAYLOAD = 16 << 20;

    struct Frame
    {
        std::uint32_t type;
        View payload; // until the stream changes
    };
    /// None until a whole frame is there. A frame's type is checked against the state once, as soon as its header has
    /// come.
    std::optional<Frame> Next(const State& state);

private:
    bool mIsChecked = false;
};

} // namespace YELK::IO
