/*
 * Carries one connection's bytes between protocols and the raw buffers. Send marshals a protocol
 * into a pooled frame and queues it; OnSend later moves frames from the front of the queue through
 * the output security into obuffer. In the other direction OnRecv runs ibuffer through the input
 * security, collects the result in mReceived and dispatches each whole frame as a task. Closing is
 * only a flag that a later pass acts on, so errors here mark the session and return.
 */
#include "net/session.h"

#include "diagnostics/zologman.h"
#include "net/io/pollio.h"
#include "net/io/task.h"
#include "net/octets/octetsstreampool.h"

namespace YELK::IO
{

using Common::Octets;
using Common::OctetsStream;
using Common::OctetsStreamPool;

NetSession::NetSession() : NetSession(DEFAULTIOBUF, DEFAULTIOBUF, *Security::Create(""), *Security::Create("")) {}

NetSession::NetSession(int inputSize, int outputSize, const Security& input, const Security& output)
    : ibuffer(inputSize), obuffer(outputSize), mISecurity(input.Clone()), mOSecurity(output.Clone())
{
}

void NetSession::InitSession()
{
    ibuffer.reserve(INPUT_BUFFER_MAX);
    obuffer.reserve(OUTPUT_BUFFER_MAX);
    SetISecurity("", {});
    SetOSecurity("", {});
}

void NetSession::SetISecurity(const std::string& name, const Octets& key)
{
    const engine::Ref<Security> security = Security::Create(name);
    security->SetParameter(key);
    // The security gets its key before the lock is taken, so no byte can meet a cipher without its
    // key, and the lock is held only for the exchange.
    const std::lock_guard lock(ilock);
    mISecurity = security;
}

void NetSession::SetOSecurity(const std::string& name, const Octets& key)
{
    const engine::Ref<Security> security = Security::Create(name);
    security->SetParameter(key);
    const std::lock_guard lock(ilock);
    // Frames still waiting in mToSend are affected too, since they are enciphered only when Output
    // moves them to obuffer.
    mOSecurity = security;
}

bool NetSession::Output(Octets& frame)
{
    // Room is tested before Update, because Update changes the frame in place and moves the
    // cipher's state on. A refused frame must stay plain, as OnSend offers it again. With a
    // capacity of 65535 and 60000 bytes waiting, a frame of 6000 is refused.
    if (obuffer.get_capacity() - obuffer.get_size() < frame.get_size())
        return false;
    obuffer.insert(obuffer.get_size(), mOSecurity->Update(frame));
    return true;
}

Octets& NetSession::Input()
{
    return mISecurity->Update(ibuffer);
}

void NetSession::CloseManually()
{
    // Set before closing, so that a pass that sees closing also sees that the owner wants no
    // event.
    isCloseManually = true;
    closing = true;
    PollIO::Wake();
}

engine::EndPoint NetSession::getPeerAddress() const
{
    const std::lock_guard lock(ilock);
    return mPeerAddress;
}

void NetSession::setPeerAddress(const engine::EndPoint& address)
{
    const std::lock_guard lock(ilock);
    mPeerAddress = address;
}

Session::Session(GManager& manager)
    : Session(manager, INPUT_BUFFER_MAX, OUTPUT_BUFFER_MAX, *Security::Create(""), *Security::Create(""))
{
}

Session::Session(GManager& manager, int inputSize, int outputSize, const Security& input, const Security& output)
    : NetSession(inputSize, outputSize, input, output), mManager(manager)
{
    // The copy below needs a state. When this throws during Session::Clone, that method logs the
    // error and returns null.
    if (!State::InitState)
        throw std::runtime_error("State.InitState is not set");
    mState = engine::Make<State>(*State::InitState);
}

engine::Ref<NetSession> Session::Clone() const
try
{
    const std::lock_guard lock(ilock);
    // Only the capacities are taken over, not the contents. The constructor gives the clone a copy
    // of InitState, which is then replaced by a copy of this session's current state.
    const auto clone =
        engine::Make<Session>(mManager, ibuffer.get_capacity(), obuffer.get_capacity(), *mISecurity, *mOSecurity);
    clone->mState = engine::Make<State>(*mState);
    return clone;
}
catch (const std::exception& exception)
{
    ZoLogMan::LogError(exception.what(), true);
    return nullptr;
}

bool Session::Send(Protocol& protocol)
{
    // Queue takes this lock again while it is held here, which is why it has to be recursive.
    const std::lock_guard lock(ilock);
    const int size = protocol.MarshalSelf().get_size();
    const auto frame = OctetsStreamPool::Get(static_cast<std::uint32_t>(protocol.getProtocolType()), size);
    protocol.EncodeSelf(*frame);
    // The limit applies to the encoded frame, header included. Once queued, the frame belongs to
    // the queue and OnSend returns it to the pool; a refused one is returned here.
    if (protocol.SizePolicy(frame->get_size()) && Queue(frame))
        return true;
    OctetsStreamPool::Release(frame);
    return false;
}

bool Session::Send(const engine::Ref<OctetsStream>& frame)
{
    if (!frame)
        return false;
    const auto copy = OctetsStreamPool::Get(0, frame->get_size());
    copy->replace(*frame);
    if (Queue(copy))
        return true;
    OctetsStreamPool::Release(copy);
    return false;
}

bool Session::Queue(const engine::Ref<OctetsStream>& frame)
{
    {
        const std::lock_guard lock(ilock);
        // A frame larger than the whole buffer would never fit: Output would refuse it at each
        // pass, and it would block all frames behind it.
        if (frame->get_size() > obuffer.get_capacity())
        {
            ZoLogMan::LogError({"Session Send Error, frame size:", frame->get_size()}, true);
            return false;
        }
        mToSend.push_back(frame);
        ++mFrameTotal;
    }
    PollIO::Wake();
    return true;
}

bool Session::NoMoreData() const
{
    const std::lock_guard lock(ilock);
    return obuffer.get_size() == 0 && mToSend.empty();
}

engine::Ref<State> Session::GetCurState() const
{
    const std::lock_guard lock(ilock);
    return mState;
}

void Session::ChangeState(engine::Ref<State> state)
{
    const std::lock_guard lock(ilock);
    mState = std::move(state);
}

void Session::OnOpen()
{
    mIdle.Reset();
    mManager.AddSession(*this);
}

void Session::OnRecv()
{
    mTimestamp = Common::WatchDog::GetTime();
    mIdle.Reset();
    // Input deciphers ibuffer in place, so the bytes are copied out and cleared at once; a second
    // pass over them would garble them and put the cipher out of step.
    mReceived.insert(mReceived.get_size(), Input());
    ibuffer.clear();
    try
    {
        int count = 0;
        while (const auto frame = mReceived.Next(*mState))
        {
            if (++count > INPUT_BUFFER_MAX) // a few compressed bytes can hold millions
                throw ProtocolException("too many protocols at once");
            mAnswersPings |= frame->type == ProtocolType::PROTOCOL_PINGCOUNTER;
            // The payload is only a view into mReceived, which the next call of Next may change,
            // so the task gets its own pooled copy.
            const auto stream = OctetsStreamPool::Get(frame->type, static_cast<int>(frame->payload.size()));
            stream->compact_uint32(frame->type).marshal(frame->payload);
            Task::Dispatch(mManager, *this, frame->type, stream);
        }
        // Tested after the loop, so whole frames that came before the damage are still dispatched.
        if (IsInputBad())
            throw ProtocolException("the compressed stream is damaged");
    }
    catch (const ProtocolException& exception)
    {
        ZoLogMan::LogError("Session OnRecv Exception!", true);
        ZoLogMan::LogError(exception.what(), true);
        Close();
    }
}

void Session::OnSend()
{
    const std::int64_t idle = mIdle.Elapse();
    // Tested even when nothing is to be sent, so that a silent connection is noticed. With a limit
    // of 60 seconds, 59 pass and 60 close the session.
    if (!mState->TimePolicy(idle))
    {
        ZoLogMan::LogError({"Session OnSend Error, elapse_sec:", idle}, true);
        Close();
        return;
    }
    if (mToSend.empty())
        return;
    // Stops at the first frame that doesn't fit. It stays at the front for a later pass, which
    // keeps the order of sending.
    while (!mToSend.empty() && Output(*mToSend.front()))
    {
        OctetsStreamPool::Release(std::move(mToSend.front()));
        mToSend.pop_front();
    }
    if (!mAnswersPings) // else our own pings would hide that the peer is silent
        mIdle.Reset();
}

} // namespace YELK::IO
