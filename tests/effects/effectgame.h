#pragma once

#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "entity/pool/zoactorentitypool.h"
#include "entity/zoactorentity.h"
#include "resources/packedgame.h"
#include "script/state.h"

/// The file of a white texture of one pixel.
inline std::string OnePixel()
{
    return {"\0\0\2\0\0\0\0\0\0\0\0\0\1\0\1\0\x20\x28\xff\xff\xff\xff", 22};
}

/// A packed game with a doll to play effects on. The doll has a node "Hand".
class EffectGame : public testing::Test, public PackedGame
{
protected:
    ~EffectGame() override { script::State::Close(); }

    void Start(Content::Files files)
    {
        files["Doll.prefab"] = R"({"name": "Doll", "children": [{"name": "Hand", "position": [1, 2, 0]}]})";
        PackedGame::Start({{"all.bundle", {files}}});
        Step(1, 0); // the first frame of a run takes no time
    }

    static engine::Ref<ZoActorEntity> LoadDoll(LOAD_ASYNC mode = LOAD_ASYNC::SYNC)
    {
        ZoEntityParam param(Path("Doll.prefab"));
        param.AsyncType = mode;
        param.LoadType = ZoENTITY_LOAD_TYPE::NO_WAITING;
        const auto doll = ZoEngineRoot::ActorEntityPool()->LoadActorEntity(param);
        doll->Parent(nullptr);
        doll->Position({0, 0, 0});
        return doll;
    }
    static void GiveBack(ZoActorEntity* doll) { ZoEngineRoot::ActorEntityPool()->ReleaseActorEntity(doll); }

    static int References(const std::string& path)
    {
        const ZoAsset* asset = Assets().GetLoadedAsset(path);
        return asset ? asset->GetReference() : 0;
    }
    /// Loads it and leaves no reference, so that the next request is answered in the next frame.
    static engine::Ref<engine::Object> Preload(const std::string& path)
    {
        const auto asset = Man().GetAsset(path);
        Man().ReleaseAsset(path);
        return asset;
    }

    /// The script finds the doll as `doll`.
    static void RunScript(ZoActorEntity* doll, const std::string& text)
    {
        script::State& state = script::State::Create();
        state.Start();
        state.Run("function Play(doll) " + text + " end");
        state.Globals().GetFunction("Play").Call(doll);
    }
};
