#pragma once

#include "net/glinkclient.h"
#include "net/octets/octetsstreampool.h"
#include "net/spinlock.h"
#include "script/table.h"

#include <deque>

/// Carries what the game server sends from the network's worker to the scripts on the main thread: protocols to
/// "ProcessProtocol" and events of the connection to "OnNetworkEvent" of the session table.
class ZoSession : public YELK::ProtocolReceiver
{
public:
    using ProtocolData = YELK::Common::ProtocolData;

    /// What "ProcessProtocol" answers.
    struct PrtclRet
    {
        static constexpr int DONE = 0;
        static constexpr int IGNORED = 1;
        static constexpr int POSTPONED = 2; // offered again in the next frame, before newer ones
        static constexpr int RPCDONE = 3;
    };

    /// From now on the link's protocols and events come here.
    explicit ZoSession(script::Table tableSession);

    // On the network's worker.
    void AddNewProtocol(std::uint32_t id, engine::Ref<YELK::Common::OctetsStream> data) override;
    int NetworkCallback(const engine::Ref<YELK::GLinkClient::Session>& session, int evt);

    /// Hands over what has come; what comes meanwhile waits for the next frame.
    void Tick(std::uint32_t reldeltime);
    /// Queued events stay.
    void CleanUnHandledProtocols() override;
    /// Queued events go too.
    void ForgetConnection() override;
    /// Nothing reaches the scripts any more.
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

    std::deque<engine::Ref<ProtocolData>> mQueDelayProtocol; // the main thread's: postponed ones, then this frame's
    std::size_t mNotYetOffered = 0;                          // of these, in this frame
    int mConnection = 0;                                     // changes when the next one begins
};
