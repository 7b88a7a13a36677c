#pragma once

#include "net/glinkclient.h"
#include "net/octets/octetsstreampool.h"
#include "net/spinlock.h"
#include "script/table.h"

#include <deque>

/// Passes what the game server sends from the network's worker to the scripts on the main thread. The session table
/// gets protocols in "ProcessProtocol" and events of the connection in "OnNetworkEvent".
class ZoSession : public YELK::ProtocolReceiver
{
public:
    using ProtocolData = YELK::Common::ProtocolData;

    /// The answers of "ProcessProtocol".
    struct PrtclRet
    {
        static constexpr int DONE = 0;
        static constexpr int IGNORED = 1;
        static constexpr int POSTPONED = 2; // the protocol comes again in the next frame, before newer ones
        static constexpr int RPCDONE = 3;
    };

    /// Takes over the link's protocols and events.
    explicit ZoSession(script::Table tableSession);

    // The network's worker calls these.
    void AddNewProtocol(std::uint32_t id, engine::Ref<YELK::Common::OctetsStream> data) override;
    int NetworkCallback(const engine::Ref<YELK::GLinkClient::Session>& session, int evt);

    /// Passes on what has arrived. What arrives meanwhile waits for the next frame.
    void Tick(std::uint32_t reldeltime);
    /// Drops the queued protocols. Queued events stay.
    void CleanUnHandledProtocols() override;
    /// Drops the queued protocols and events, since a new connection begins.
    void ForgetConnection() override;
    /// Ends the session: nothing reaches the scripts any more.
    void Release();
    void ReleaseLuaFunction();

private:
    void OnNetEvents();
    void OnNetEvent(int evt);
    void TakeNewProtocols();
    void ProcessProtocols();
    int ProcessProtocol(ProtocolData& data);

    script::Table mTableSession;
    script::Function mLuaFuncProcess, mLuaFuncNetEvent;
    YELK::GLinkClient& mNetManager = YELK::GLinkClient::GetInstance();

    YELK::Common::SpinLock mQueueLocker; // never held while a script runs
    std::deque<engine::Ref<ProtocolData>> mQueNewProtocol;
    std::deque<int> mQueNetworkEvent;

    std::deque<engine::Ref<ProtocolData>> mQueDelayProtocol; // only for the main thread: postponed ones first
    std::size_t mNotYetOffered = 0;                          // how many of these are still to be offered in this frame
    int mConnection = 0;                                     // changes when a new connection begins
};
