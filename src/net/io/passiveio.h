#pragma once

#include "engine/web/socket.h"
#include "net/io/pollio.h"

#include <atomic>

namespace YELK::IO
{

class GManager;

/// Accepts connections and makes a session of the manager for each.
class PassiveIO : public PollIO
{
public:
    PassiveIO(engine::Socket listening, GManager& manager) : mSocket(std::move(listening)), mManager(manager) {}

    /// Ends the listening with the next pass.
    void Stop() { mClosing = true; }

protected:
    PollEvent UpdateEvent() override { return {.in = true, .close = mClosing}; }
    void PollIn() override;
    void Shutdown() override { mSocket.Shutdown(); }
    const engine::Socket& channel() const override { return mSocket; }

private:
    engine::Socket mSocket;
    GManager& mManager;
    std::atomic<bool> mClosing = false;
};

} // namespace YELK::IO
