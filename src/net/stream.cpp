#include "net/stream.h"

#include "diagnostics/zologman.h"

namespace YELK::IO
{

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
try
{
    Commit();
    Begin();
    if (eos())
        return std::nullopt;
    const std::uint32_t type = uncompact_uint32();
    const std::uint32_t length = uncompact_uint32();
    if (!mIsChecked)
    {
        if (!state.TypePolicy(static_cast<int>(type)))
        {
            ZoLogMan::LogError({"Protocol Receive State Check Error: type=", type}, true);
            throw ProtocolException("a protocol of type " + std::to_string(type) + " is not accepted");
        }
        if (length > LARGEST_PAYLOAD)
            throw ProtocolException("a protocol of " + std::to_string(length) + " bytes is too large");
        mIsChecked = true;
    }
    const Frame frame{type, Take(length)};
    mIsChecked = false;
    return frame;
}
catch (const Common::MarshalException&)
{
    Rollback();
    return std::nullopt;
}

} // namespace YELK::IO
