/*
 * Drives the network classes from Lua, as scripts would, and checks that both sides see the same
 * objects. Each test gets a script state from the fixture, runs chunks whose own asserts decide
 * the result, and closes the state at the end. Globals set by one chunk stay for the next in the
 * same test, which is how values such as the port are handed over.
 */
#include "net/glinkclient.h"
#include "script/class.h"
#include "script/hotfix.h"
#include "script/state.h"

#include <gtest/gtest.h>

namespace
{

class NetScripts : public testing::Test
{
protected:
    ~NetScripts() override { script::State::Close(); }

    /// Runs it; what it asserts is what is tested.
    void Run(const std::string& text) { EXPECT_NO_THROW(state.Run(text)) << text; }
    // Gives an empty text when nothing was thrown, so a search for a message in it fails as it
    // should.
    std::string ErrorOf(const std::string& text)
    {
        try
        {
            state.Run(text);
        }
        catch (const std::exception& exception)
        {
            return exception.what();
        }
        return "";
    }

    script::State& state = script::State::Create();
};

TEST_F(NetScripts, BuildAndReadFrames)
{
    // The frame holds 2 bytes for type 500, 1 for the payload's length, and 4 + 5 + 8 + 1 for the
    // values. The string takes 5 because its accented letter, two bytes in Lua, is written as one
    // after the length byte. Later lines show that the little-endian stream writes a length of
    // four bytes where the other needs one, and that wrap takes the content away from its source.
    Run(R"(
        local Common = YELK.Common
        local payload = Common.OctetsStream()
        payload:marshal_int(-2):marshal_string_single("caf\195\169"):marshal_long(2^53):marshal_boolean(true)
        local frame = Common.OctetsStreamPool.Get(500, payload:get_size())
        frame:compact_uint32(500):marshal(payload)
        assert(frame:get_size() == 2 + 1 + 4 + 5 + 8 + 1)
        assert(frame:uncompact_uint32() == 500)
        local read = frame:unmarshal_OctetsStream()
        assert(read:unmarshal_int() == -2)
        assert(read:unmarshal_string_single() == "caf\195\169")
        assert(read:unmarshal_long() == 2^53)
        assert(read:unmarshal_boolean() and read:eos())
        Common.OctetsStreamPool.Release(frame)

        local bytes = Common.Octets("abc\0d", 1, 3)
        assert(bytes:get_bytes() == "bc\0" and bytes:push_back(7):get_size() == 4)
        assert(Common.OctetsStreamLE():marshal("x\255"):get_bytes() == "\2\0\0\0x\255")
        assert(Common.OctetsStream():marshal("x"):get_bytes() == "\1x")
        assert(Common.OctetsStreamLE.wrap(bytes):get_size() == 4 and bytes:get_size() == 0)
    )");
    EXPECT_NE(ErrorOf("YELK.Common.OctetsStream():unmarshal_int()").find("MarshalException"), std::string::npos);
    EXPECT_NE(ErrorOf("YELK.Common.Octets():erase(3, 2)").find("outside"), std::string::npos);
}

TEST_F(NetScripts, MayFixThePoolsClassToAnyNumber)
{
    // The function reads the global anew at each call, so the loop below can change the result
    // without setting the fix again.
    Run("function capacityClass() return class end");
    script::HotFix::Set("YELK.Common.OctetsStreamPool.GetOctetsStreamLength", 3,
                        state.Globals().GetFunction("capacityClass"));
    // Zero, negative and huge numbers match no class, and Get must still hand out an empty stream.
    Run(R"(
        for _, wild in ipairs {0, -2^31, -1, 2^31 - 1} do
            class = wild
            assert(YELK.Common.OctetsStreamPool.Get(5, 1):get_size() == 0)
        end
    )");
}

TEST_F(NetScripts, DriveTheLink)
{
    // Without a connection there is no session, so sending reports false. Setting osKey to nil
    // makes it read back as empty octets and not as nil.
    Run(R"(
        YELK.IO.State.InitState = YELK.IO.State(60, {97, 116})
        local client = YELK.GLinkClient.GetInstance()
        client:Attach(YELK.GLinkClient.IOCallback(function() return 0 end))
        local nonce = YELK.Common.Octets("\0\1\2\3\4\5\6\7\8\9\10\11\12\13\14\15", 0, 16)
        local answer = client:GenResponseParam("player1", "secret", nonce)
        assert(answer.accountname == "player1")
        assert(answer.response:get_byte(0) == 0x67 and answer.response:get_size() == 16)
        assert(client.LinkState == 0 and client.session == nil)
        client.osKey, client.idZone = nil, 3
        assert(client.osKey:get_size() == 0 and client.idZone == 3)
        assert(not client:SendProtocolData(YELK.Common.OctetsStream()))
        client:Detach()
    )");
    // The state that the script assigned is the one C++ reads.
    EXPECT_TRUE(YELK::IO::State::InitState->TypePolicy(97));

    // Nothing accepts the connection here; the system completes the handshake for a listening
    // socket, which is enough for the client to connect and send.
    engine::Socket listening = engine::Socket::Listen({engine::Socket::Resolve("127.0.0.1").front(), 0});
    Run("port = " + std::to_string(listening.Local().port));
    // The new state allows type 97 before a frame of that type is sent: its number, then a payload
    // of one zero byte. Disconnect must also work after the session was closed.
    Run(R"(
        local client = YELK.GLinkClient.GetInstance()
        assert(client:Connect("127.0.0.1", port) and client.LinkState == 1)
        assert(client:ChangeState(client.session, YELK.IO.State(5, {97})))
        assert(client:SendProtocolData(YELK.Common.OctetsStream():compact_uint32(97):marshal("\0")))
        assert(client:CloseSession(client.session))
        client:Disconnect()
        assert(client.LinkState == 0 and client.session == nil)
    )");
}

} // namespace
