/*
 * Calls the engine root, mostly from scripts, and checks the order and units of its ticks, its
 * clean-up, its end, and what scene listeners and volumes give back. The fixture starts a packed
 * game, then defines a script helper that hooks named operations and logs each call. A test sets
 * its hooks first, acts, and compares the joined log, so one string proves both order and
 * arguments.
 */
#include "engine/core/node.h"
#include "engine/core/scene.h"
#include "frame/brascutil.h"
#include "resources/assethold.h"
#include "resources/packedgame.h"
#include "script/fixture.h"
#include "update/downloads/zohttpasyncdownloadman.h"
#include "update/downloads/zohttpdownloadman.h"

namespace
{

class EngineRootInScripts : public ScriptTest
{
protected:
    EngineRootInScripts()
    {
        game.Start({{"game.bundle", {{{"look.asset", R"({"type": "VolumeProfile"})"}}}}});
        // Each hook logs the part of the name before the dot, and the first argument with three
        // decimals if it is a number: an update with 0.016 gives "ZoScene 0.016", one without a
        // time just "ZoScene".
        state.Run(R"(
            Root, Util, calls = ZoEngine.ZoEngineRoot, ZoEngine.ZoEngineUtil, {}
            function Watch(...)
                for _, operation in ipairs({...}) do
                    hotfix(operation, 2, function(_, time)
                        calls[#calls + 1] = operation:match("%w+") .. (type(time) == "number" and (" %.3f"):format(time) or "")
                    end)
                end
            end)");
    }
    std::string Calls() { return Give<std::string>("table.concat(calls, ', ')"); }

    PackedGame game;
};

TEST_F(EngineRootInScripts, TicksItsManagersInOrderEachInItsUnit)
{
    // A frame of 50 ms, unlike the 16 ms passed below, shows which time a manager gets:
    // ZoReelixMan logs 0.050, the frame's own.
    engine::Frame::Run(0.05);
    ZoHttpAsyncDownLoadMan::GetGlobalAsyncDownLoadMan(game.log.Folder());
    state.Run(R"(
        Watch("ZoEffectPool.LateUpdate", "ZoActorEntityPool.LateUpdate", "ZoScene.LateUpdate",
              "ZoRuntimeCheckUpdateMan.Update", "ZoHttpAsyncDownLoadMan.Tick",
              "ZoRecordBundle.Update", "ZoMovie.Update", "ZoReelixMan.Tick", "ZoShadowManager.Update", "ZoFlockMan.Tick",
              "ZoActorEntityPool.Update", "ZoAimMan.Update", "ZoAudioMan.Update", "ZoAttackActionMan.Update",
              "ZoEffectPool.Update", "ZoCamera.Update", "ZoScene.Update", "ZoResourceMan.Tick")
        assert(Root.ZoAimMan and Root.ZoAttackActionMan)
        Root.PauseUpdate = true
        Root.Root:Update(16)
        Root.PauseUpdate = false
        Root.Root:Update(16)
        Root.Root:LateUpdate())");
    // The update under PauseUpdate adds nothing, so each Update or Tick stands here once. Of the
    // 16 ms, audio and aim get 16.000 and the others with a time get seconds; the last three
    // entries are the late updates.
    EXPECT_EQ(Calls(), "ZoResourceMan, ZoScene 0.016, ZoCamera 0.016, ZoEffectPool 0.016, ZoAttackActionMan 0.016, "
                       "ZoAudioMan 16.000, ZoAimMan 16.000, ZoActorEntityPool 0.016, ZoFlockMan 0.016, "
                       "ZoShadowManager, ZoReelixMan 0.050, ZoMovie, ZoRecordBundle, ZoHttpAsyncDownLoadMan, "
                       "ZoRuntimeCheckUpdateMan 0.016, ZoScene, ZoEffectPool, ZoActorEntityPool");
}

TEST_F(EngineRootInScripts, ClearsTheDialogsCachesBeforeThePools)
{
    state.Run(R"(
        Watch("ZoEngineRoot.CleaningUpMemory", "UIManager.ReleaseAllCachePanel")
        BrascUtil.ClearMemory())");
    EXPECT_EQ(Calls(), "UIManager, ZoEngineRoot");
}

TEST_F(EngineRootInScripts, DoesNothingOnceItEnds)
{
    // The local keeps the root reachable after DestroyRoot. CallAll runs once in the middle of the
    // destruction, from the hook, and once after it; the test passes if no call raises an error.
    state.Run(R"(
        local root = Root.Root
        local function CallAll()
            root:Update(16) root:LateUpdate() root:OnLevelWasLoaded() root:CleaningUpMemory(true) root:BuildCameraStack()
        end
        hotfix("ZoFlockMan.Destroy", 2, CallAll)
        Root.DestroyRoot()
        CallAll()
        BrascUtil.RecoverDiffuseParamFromUI()
        BrascUtil.SetOnEnterSceneAction(print, true))");
}

TEST_F(EngineRootInScripts, WhatHearsOfScenesGoesWithTheScripts)
{
    const std::size_t before = engine::Scenes::loaded.Count();
    // The three functions of the loop stay, while print is added and taken off again, hence before
    // + 3.
    state.Run("for i = 1, 3 do BrascUtil.AddSceneLoadedAction(function() end, true) end"
              "  BrascUtil.AddSceneLoadedAction(print, true)  BrascUtil.AddSceneLoadedAction(print, false)");
    EXPECT_EQ(engine::Scenes::loaded.Count(), before + 3);
    BrascUtil::ReleaseEvents();
    EXPECT_EQ(engine::Scenes::loaded.Count(), before);
}

TEST_F(EngineRootInScripts, AVolumeGivesBackOnlyTheProfileThatItTook)
{
    const std::string path = PackedGame::Path("look.asset");
    // Cleans up and lets time pass before it looks, so a profile that nobody holds is gone by then
    // and the reference reads as empty.
    const auto isLoaded = [&](const engine::Ref<engine::Object>& profile)
    {
        PackedGame::Step();
        ZoEngineRoot::Root()->CleaningUpMemory(true);
        PackedGame::Step(5, 100);
        return static_cast<bool>(profile);
    };
    const std::string open = "volume = Util.RegisterVolumeByPath('" + path + "', 5)";
    state.Run(open);
    // The temporary hold ends with this statement, which leaves the volume as the one holder.
    const engine::Ref<engine::Object> profile = AssetHold().Load(path);
    EXPECT_TRUE(isLoaded(profile));
    engine::Destroy(engine::Node::FindInWorld("TempVolume")); // as with its scene
    EXPECT_FALSE(isLoaded(profile));

    state.Run(open);
    // The volume now outlives the root it was registered with. Releasing it must not take away the
    // hold that another user has since got on the same path.
    ZoEngineRoot::Reset();
    ASSERT_TRUE(PackedGame::Man().InitResourceMan());
    ASSERT_TRUE(PackedGame::RunUntil([] { return PackedGame::Man().IsGameDataInit(); }));
    AssetHold other;
    other.Load(path);
    state.Run("Util.ReleaseVolume(volume, 5)");
    EXPECT_TRUE(isLoaded(other.Get()));
}

} // namespace
