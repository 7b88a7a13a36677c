#pragma once

#include "net/octets/octetsstream.h"
#include "net/state.h"

#include <optional>

namespace YELK::IO
{

class Session;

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

    Stream() = default;
    explicit Stream(Session* owner, int size = 0) { SetStream(owner, size); }

    void reset(bool clearBuffer) override;
    /// Empty, with room for so many bytes.
    void SetStream(Session* owner, int size);
    void SetSession(Session* owner) { session = owner; }

    Session* session = nullptr; // whose it is

    struct Frame
    {
        std::uint32_t type;
        View payload; // until the stream changes
    };
    /// None until a whole frame is there. A frame's type is checked against the state once, as soon as its header has
    /// come.
    std::optional<Frame> Next(const State& state);

private:
    std::optional<Frame> Read(const State& state);
    /// Whether a whole compact integer stands at the position.
    bool HasCompact() const;

    bool mIsChecked = false; // the header of the frame that is still on its way
};

} // namespace YELK::IO
