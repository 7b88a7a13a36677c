#pragma once

#include "net/octets/octetsstream.h"
#include "net/state.h"

#include <optional>

namespace YELK::IO
{

class Session;

/// Thrown when the other side sends something that the session does not accept.
struct ProtocolException : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// The bytes that a session has received, which are cut into frames here.
class Stream : public Common::OctetsStream
{
public:
    static constexpr std::uint32_t LARGEST_PAYLOAD = 16 << 20;

    Stream() = default;
    explicit Stream(Session* owner, int size = 0) { SetStream(owner, size); }

    void reset(bool clearBuffer) override;
    /// Empties the stream and makes room for so many bytes.
    void SetStream(Session* owner, int size);
    void SetSession(Session* owner) { session = owner; }

    Session* session = nullptr; // the session to which the bytes belong

    struct Frame
    {
        std::uint32_t type;
        View payload; // valid until the stream changes
    };
    /// The next frame; nothing until it has arrived as a whole. Its type is checked against the state once, as soon as
    /// its header is there.
    std::optional<Frame> Next(const State& state);

private:
    std::optional<Frame> Read(const State& state);
    /// Whether a whole compact integer stands at the read position.
    bool HasCompact() const;

    bool mIsChecked = false; // whether the header of the frame that is still arriving was checked
};

} // namespace YELK::IO
