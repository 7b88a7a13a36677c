/*
 * Cuts received bytes into frames, each a compact type, a compact length and a payload. Next
 * begins a transaction and lets Read try for one frame; if bytes are missing it rolls back, so the
 * next call reads the same header again.
 */
#include "net/stream.h"

#include "diagnostics/zologman.h"

namespace YELK::IO
{

namespace
{

void CheckHeader(const State& state, std::uint32_t type, std::uint32_t length)
{
    if (!state.TypePolicy(static_cast<int>(type)))
    {
        ZoLogMan::LogError({"Protocol Receive State Check Error: type=", type}, true);
        throw ProtocolException("a protocol of type " + std::to_string(type) + " is not accepted");
    }
    // Judged from the header alone, so the stream never waits for a payload of more than 16777216
    // bytes.
    if (length > Stream::LARGEST_PAYLOAD)
        throw ProtocolException("a protocol of " + std::to_string(length) + " bytes is too large");
}

} // namespace

void Stream::reset(bool clearBuffer)
{
    OctetsStream::reset(clearBuffer);
    session = nullptr;
    mIsChecked = false;
}

void Stream::SetStream(Session* owner, int size)
{
    reset(false);
    reserve(size);
    SetSession(owner);
}

std::optional<Stream::Frame> Stream::Next(const State& state)
{
    Begin();
    std::optional<Frame> frame = Read(state);
    if (!frame)
        Rollback().Commit(); // only now, when little is left to be moved
    return frame;
}

std::optional<Stream::Frame> Stream::Read(const State& state)
{
    if (!HasCompact())
        return std::nullopt;
    const std::uint32_t type = uncompact_uint32();
    if (!HasCompact())
        return std::nullopt;
    const std::uint32_t length = uncompact_uint32();
    if (!mIsChecked)
        CheckHeader(state, type, length);
    const bool isWhole = length <= static_cast<std::uint32_t>(get_remain_size());
    // True only while a frame is incomplete. With a length of 1000 and 400 bytes present, later
    // calls skip the check, even if the state has changed meanwhile.
    mIsChecked = !isWhole;
    if (!isWhole)
        return std::nullopt;
    return Frame{type, Take(length)};
}

bool Stream::HasCompact() const
{
    const View left = Valid().subspan(static_cast<std::size_t>(position()));
    return !left.empty() && left.size() >= script::CompactSize(left.front());
}

} // namespace YELK::IO
