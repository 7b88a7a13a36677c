/*
 * Checks that an AssetHold keeps the manager's reference counts right through repeated requests,
 * moves, failed loads, a restart of the engine and callbacks that use the holds again. The fixture
 * starts a packed game; the tests then compare what the holds say of themselves with the counts in
 * Assets().
 */
#include "resources/assethold.h"

#include "resources/packedgame.h"
#include "script/hotfix.h"
#include "script/state.h"

#include <gtest/gtest.h>

#include <array>
#include <random>

namespace
{

struct AssetHolds : testing::Test, PackedGame
{
    AssetHolds()
    {
        Start({{"good.bundle", {{{"a.txt", "a"}, {"b.txt", "b"}, {"c.txt", "c"}}}},
               {"gone.bundle", {{{"x.txt", "x"}, {"y.txt", "y"}}}}});
        // Deleted only after Start, so x.txt and y.txt belong to a bundle the game was started
        // with but cannot load.
        std::filesystem::remove(content.Path("data/StreamingAssets/gone.bundle"));
    }

    // Gives 0 both for an asset that is not loaded and for one that is loaded but held by nobody.
    static int References(const std::string& path)
    {
        const ZoAsset* asset = Assets().GetLoadedAsset(path);
        return asset ? asset->GetReference() : 0;
    }

    const std::string a = Path("a.txt"), b = Path("b.txt");
};

TEST_F(AssetHolds, OnlyTheLastRequestIsAnswered)
{
    std::string heard;
    const AssetCallback hear = [&](const std::string& path, const engine::Ref<engine::Object>&) { heard += path; };
    for (int round = 0; round < 2; ++round) // on their way, then loaded already
    {
        heard.clear();
        AssetHold hold;
        hold.Request(a, hear);
        hold.Request(b, hear);
        // Moved while the request may still be open: the answer has to reach the new place.
        AssetHold moved = std::move(hold);
        // Also waits for the asset nobody wants any more, since only then does its count of 0
        // prove anything.
        ASSERT_TRUE(RunUntil([&] { return moved.IsHeld() && Assets().GetLoadedAsset(a); }));
        EXPECT_EQ(heard, b);
        EXPECT_EQ(References(a), 0);
        EXPECT_EQ(References(b), 1);
    }
    EXPECT_EQ(References(b), 0);
}

TEST_F(AssetHolds, ABundleThatAFixKeptFromLoadingLoadsLater)
{
    script::State& state = script::State::Create();
    state.Run("function Refuse() end");
    // The script function does nothing in place of the method, so the bundle is never queued.
    // Closing the state ends that, and the same hold can load.
    script::HotFix::Set("ZoAssetMan.AddLoadingBundle", 3, state.Globals().GetFunction("Refuse"));
    AssetHold hold;
    EXPECT_FALSE(hold.Load(a));
    script::State::Close();
    EXPECT_TRUE(hold.Load(a));
}

TEST_F(AssetHolds, OwesNothingToTheManagerAfterARestart)
{
    AssetHold held, waiting;
    held.Load(a);
    waiting.Request(b);
    ZoEngineRoot::DestroyRoot();
    EXPECT_FALSE(waiting.IsWaiting());

    Start({{"good.bundle", {{{"a.txt", "a"}}}}});
    AssetHold later;
    ASSERT_TRUE(later.Load(a));
    // This reference belonged to the destroyed manager. Were it given back to the new one, the
    // count would fall to 0 although later still holds the asset.
    held.Release();
    EXPECT_EQ(References(a), 1);
}

TEST_F(AssetHolds, CountsStayExactWhateverCallbacksDo)
{
    const std::string paths[] = {a, b, Path("c.txt"), Path("x.txt"), Path("y.txt"), Path("unknown.txt")};
    // A fixed seed, so a failing round can be repeated.
    std::mt19937 random(3);
    std::array<AssetHold, 12> holds;
    std::array<int, 12> requests{};
    std::function<void()> act = [&]
    {
        const std::size_t who = random() % holds.size();
        // Load and Release count as well, so whatever is done to a hold makes its earlier
        // callbacks outdated.
        const int request = ++requests[who];
        const std::string& path = paths[random() % std::size(paths)];
        // The callback outlives this call, so who and request are copied; the rest lives as long
        // as the test.
        const AssetCallback arrived = [&, who, request](const std::string&, const engine::Ref<engine::Object>&)
        {
            EXPECT_EQ(request, requests[who]);
            // On average two thirds of a further action follow each answer (0.4 / 0.6), so the
            // chain dies out.
            while (random() % 5 < 2)
                act();
        };
        // Of ten numbers 0 requests synchronously, 1 to 5 asynchronously, 6 loads and 7 to 9
        // release.
        if (const unsigned what = random() % 10; what < 6)
            holds[who].Request(path, arrived, LOADPRIORITY::NORMAL, ASSET_STAY_TYPE::USE_LIFE,
                               what == 0 ? LOAD_ASYNC::SYNC : LOAD_ASYNC::ASYNC);
        else if (what == 6)
            holds[who].Load(path);
        else
            holds[who].Release(true);
    };
    for (int round = 0; round < 150; ++round)
    {
        for (int i = 0; i < 12; ++i)
            act();
        ASSERT_TRUE(RunUntil([&] { return std::ranges::none_of(holds, &AssetHold::IsWaiting); }));
        // For paths that cannot load the count is 0, so a hold whose request failed must not go on
        // naming its path.
        for (const std::string& path : paths)
            ASSERT_EQ(References(path), std::ranges::count(holds, path, &AssetHold::Path)) << path << " in " << round;
        for (std::size_t i = 0; i < holds.size(); ++i)
        {
            ASSERT_EQ(holds[i].IsHeld(), holds[i].Get() != nullptr) << "it was destroyed under its holder";
            // Every second round lets go of everything; the others carry their holds over into the
            // next.
            if (round % 2)
                holds[i].Release(true);
        }
    }
}

} // namespace
