#pragma once

#include "engine/web/socket.h"
#include "net/io/pollio.h"

#include <atomic>

namespace YELK::IO
{

class GManager;

/// Accepts connections, and makes a session of the manager for each. The client itself only connects, with ActiveIO.
class PassiveIO : public PollIO
{
public:
    enum class Type
    {
        STREAM = 0,
        DGRAM = 1
    };

    /// Gives null: the client itself never listens.
    static engine::Ref<PassiveIO> Open(GManager&) { return nullptr; }
    PassiveIO(engine::Socket listening, GManager& manager, Type type = Type::STREAM)
        : mSocket(std::move(listening)), mManager(manager), mType(type)
    {
    }

    /// Stops listening in the next pass.
    void Stop() { mClosing = true; }

protected:
    PollEvent UpdateEvent() override { return {mClosing ? PollEvent::POLLCLOSE : PollEvent::POLLIN}; }
    void PollIn() override;
    void Shutdown() override { mSocket.Shutdown(); }
    const engine::Socket& channel() const override { return mSocket; }

private:
    engine::Socket mSocket;
    GManager& mManager;
    Type mType;
    std::atomic<bool> mClosing = false;
};

} // namespace YELK::IO
