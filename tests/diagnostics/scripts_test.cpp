/*
 * Runs one script through the bound log and node functions; the script asserts what it can see
 * itself, and the captured log shows afterwards which messages came through.
 */
#include "engine/core/node.h"
#include "recordedlog.h"
#include "script/class.h"
#include "script/state.h"

namespace
{

TEST(DiagnosticsInScripts, LogAndNodesAreThere)
{
    const RecordedLog log;
    script::State& state = script::State::Create();
    state.Run(R"(
        local function problem() ZoLogMan.LogError("from a script") end
        problem()
        ZoLogMan.ControlType = ZoControlLogType.EFFECT_PLAY
        ZoLogMan.LogMsg("dropped")
        ZoLogMan.LogProgress("Loading ", 4, 10, ZoControlLogType.ALL)
        ZoLogMan.LogMsg("effect", false, ZoControlLogType.EFFECT_PLAY)
        ZoLogMan.ControlType = ZoControlLogType.ALL
        assert(ZoLogMan.LogType == ZoEngine.LOG_TYPE.LOG_FILE_AND_CONSOLE and not ZoLogMan.IsNoLog())

        local root = ZoDraxTools.NewStellet("FromScript")
        ZoDraxTools.SetChildIdentity(root, ZoEngine.ZoStelletUtil.NewStellet("Child"))
        assert(ZoEngine.ZoStelletUtil.FindChildByPath("FromScript/Child"))
        ZoDraxTools.Destroy(root, true)
    )");
    script::State::Close();
    // The error and the message marked EFFECT_PLAY remain. While ControlType is EFFECT_PLAY, the
    // plain message and the progress marked ALL are held back, so marking a message ALL does not
    // carry it past the narrower filter.
    EXPECT_EQ(log.Lines().size(), 2u);
    EXPECT_EQ(log.Count("from a script\nstack traceback:"), 1);
    EXPECT_EQ(log.Count("in function 'problem'"), 1);
    EXPECT_EQ(log.Count("effect"), 1);
}

} // namespace
