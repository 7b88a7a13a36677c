/*
 * Makes the client, its login answer and the session states usable from scripts. Most members are
 * bound directly to the C++ methods, but Attach goes through AttachScript, which moves a script's
 * callback from the worker to the main thread. The Describe overloads list the members, and the
 * static objects at the end connect each list with its script name.
 */
#include "net/glinkclient.h"
#include "engine/services/posttomain.h"
#include "script/class.h"

using namespace YELK;

namespace
{

using Common::Octets;

/// Attaches a function of a script in place of the game's session, whose OnNetworkEvent hears nothing more. Scripts
/// only run on the main thread, so they are told of the worker's events in the next frame.
void AttachScript(GLinkClient& link, GLinkClient::IOCallback callback)
{
    // A callback that does not come from a script needs no change of thread and is attached as it
    // is.
    if (!dynamic_cast<script::Reference*>(callback.Target()))
        return link.Attach(std::move(callback));
    link.Attach(
        [callback](const engine::Ref<IO::Session>& session, int event)
        {
            // On the main thread the script runs at once, and its result goes back to the caller.
            if (script::Machine::isMainThread)
                return callback(session, event);
            // The copies keep the session and the callback alive until the main thread gets to
            // them. The worker gets 0 without waiting for the script.
            engine::PostToMain(
                [=]
                {
                    // Asked when the posted call runs, not when it is posted. If Connect has begun
                    // again in between, mTold has changed, and the old session's event is dropped
                    // instead of being taken for the new one's.
                    if (GLinkClient::GetInstance().IsLatest(session))
                        callback(session, event);
                });
            return 0;
        });
}

void Describe(script::Members<GLinkClient>& c)
{
    // Scripts get the client from here, as no constructor is offered for it.
    c.Operation("GetInstance", &GLinkClient::GetInstance);
    c.Operation("Attach", &AttachScript);
    c.Operation("Detach", &GLinkClient::Detach);
    c.Operation("Identification", &GLinkClient::Identification);
    c.Operation("Update", &GLinkClient::Update);
    c.Operation("Connect", &GLinkClient::Connect);
    c.Operation("ConnectTo", &GLinkClient::ConnectTo);
    c.Operation("Disconnect", &GLinkClient::Disconnect);
    c.Operation("GetCurState", &GLinkClient::GetCurState);
    c.Operation("ChangeState", &GLinkClient::ChangeState);
    c.Operation("CloseSession", &GLinkClient::CloseSession);
    // Both overloads of Send share one script name; pick selects each by its parameter types.
    c.Operation("Send", script::pick<IO::Session*, Protocol&>(&GLinkClient::Send));
    c.Operation("Send", script::pick<IO::Session*, const engine::Ref<Common::OctetsStream>&>(&GLinkClient::Send));
    c.Operation("SendProtocol", &GLinkClient::SendProtocol);
    c.Operation("SendProtocolData", &GLinkClient::SendProtocolData);
    c.Operation("CleanUnHandledProtocol", &GLinkClient::CleanUnHandledProtocol);
    c.Operation("OnRecvProtocol", &GLinkClient::OnRecvProtocol);

    c.Operation("GenResponseParam", &GLinkClient::GenResponseParam);
    c.Operation("GenKeyExchangeNonce", &GLinkClient::GenKeyExchangeNonce);
    c.Operation("SetOutKeyExchange", &GLinkClient::SetOutKeyExchange);
    c.Operation("SetInKeyExchange", &GLinkClient::SetInKeyExchange);

    // Writing this goes through the setter, which wakes a Disconnect that is waiting for the state
    // to become 0.
    c.Property("LinkState", &GLinkClient::LinkState, &GLinkClient::LinkState);
    c.Property("OutKeyUpdated", &GLinkClient::OutKeyUpdated, &GLinkClient::OutKeyUpdated);
    c.Property("idZone", &GLinkClient::idZone, &GLinkClient::idZone);
    c.Property("osKey", &GLinkClient::osKey, &GLinkClient::osKey);
    c.Property("isKey", &GLinkClient::isKey, &GLinkClient::isKey);
    // Without a setter, scripts can read the session but not replace it.
    c.Property("session", &GLinkClient::session);
    c.Property("HostName", &GLinkClient::HostName, &GLinkClient::HostName);
    c.Property("Port", &GLinkClient::Port, &GLinkClient::Port);

    c.Constant("EVENT_ADDSESSION", GLinkClient::EVENT_ADDSESSION);
    c.Constant("EVENT_DELSESSION", GLinkClient::EVENT_DELSESSION);
    c.Constant("EVENT_ABORTSESSION", GLinkClient::EVENT_ABORTSESSION);
    c.Constant("EVENT_PINGRETURN", GLinkClient::EVENT_PINGRETURN);
    c.Constant("EVENT_DISCONNECT", GLinkClient::EVENT_DISCONNECT);
}

void Describe(script::Members<ResponseParam>& c)
{
    c.Field("response", &ResponseParam::response);
    c.Field("accountname", &ResponseParam::accountname);
}

void Describe(script::Members<IO::State>& c)
{
    c.Constructor<std::int64_t, const std::vector<int>&>();
    c.Constructor<const IO::State&>();
    c.Field("InitState", &IO::State::InitState);
}

const script::Class<GLinkClient> client("YELK.GLinkClient", Describe);
const script::CallbackName callback("YELK.GLinkClient.IOCallback");
const script::Class<ResponseParam> response("YELK.ResponseParam", Describe);
const script::Class<IO::State> state("YELK.IO.State", Describe);

} // namespace
