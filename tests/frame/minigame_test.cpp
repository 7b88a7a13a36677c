/*
 * Tests the match-3 mini-game as scripts open and close it, and single steps of its level without
 * a real board. The first tests go through the script function Open, which collects scores in a
 * list, and then check that nodes, clock and held assets are as before. The later ones build a
 * level whose items are laid out by hand, so that input, effects and leftover moves have a known
 * result.
 */
#include "engine/core/preferences.h"
#include "engine/core/scene.h"
#include "engine/input/input.h"
#include "engine/input/inputfeed.h"
#include "engine/services/match3/match3boost.h"
#include "frame/minigame/zomatch3level.h"
#include "resources/assethold.h"
#include "resources/packedgame.h"
#include "script/fixture.h"

namespace
{

using engine::Match3Item;
using Status = engine::Match3Level::Status;

/// A board with items that the test lays out.
struct LaidOutLevel : ZoMatch3Level
{
    // The point is ignored, so a press anywhere hits the first item. There must be at least one.
    engine::Ref<Match3Item> ItemAt(const engine::vec2&) override { return items.at(0); }
    // Takes the first ones in order instead of drawing them, so the outcome is fixed. The count
    // must not exceed the number of items.
    Items RandomItems(std::int32_t count) override { return {items.begin(), items.begin() + count}; }
    // A destroyed item leaves an empty reference in the list, which has to be skipped before its
    // kind is read.
    Items ExtraItems() override
    {
        Items extra;
        std::ranges::copy_if(items, std::back_inserter(extra),
                             [](const auto& item) { return item && item->kind != Match3Item::Kind::NONE; });
        return extra;
    }
    // Destroys at once, so that a test can count the emptied references right afterwards.
    void DestroyItem(Match3Item& item) override { engine::DestroyNow(item.GetNode()); }

    Items items;
};

class MiniGame : public ScriptTest
{
protected:
    MiniGame()
    {
        // Puts the level one node below the root of its prefab; flat and deep below cover the
        // other positions.
        const auto layout = [](const std::string& component)
        { return R"({"name": "Layout", "children": [{"name": "Level", "components": [)" + component + "]}]}"; };
        const std::string KIT = "Assets/Candor/Resources/";
        // The kit's settings show up in the tests: the time scale of 2 while a game is open, the
        // reward of 7, and Space as the key that wins.
        game.Start(
            {{"game.bundle",
              {{{"game.prefab", layout(R"({"type": "ZoMatch3Level"})")},
                {"flat.prefab", R"({"name": "Level", "components": [{"type": "ZoMatch3Level"}]})"},
                {"deep.prefab", R"({"name": "Level", "children": [)" + layout(R"({"type": "ZoMatch3Level"})") + "]}"},
                {"empty.prefab", layout("")},
                {"text.txt", "x"},
                {"stripes.prefab", R"({"name": "Stripes"})"},
                {KIT + "Boosts/simple_explosion.prefab",
                 R"({"name": "Bomb", "components": [{"type": "Match3Boost"}]})"},
                {KIT + "Scriptable/WinReward.asset", R"({"type": "Match3WinReward", "amount": 7})"},
                {KIT + "Scriptable/DebugSettings.asset",
                 R"({"type": "Match3DebugSettings", "TimeScaleUI": 2, "enableHotkeys": true, "Win": "Space"})"},
                {KIT + "Scriptable/SystemEffectSetting.asset",
                 R"({"type": "SystemEffectSetting", "stripedEffect": ["Assets&Resources&stripes.prefab"],
                     "wintrailEffect": ["Assets&Resources&stripes.prefab"]})"}}}}});
        // The score is noted before onScore runs, so it is in the list even when that callback
        // raises an error.
        state.Run(R"(
            Util, heard = ZoEngine.ZoEngineUtil, {}
            function Open(name, onScore)
                return Util.OpenMatch3Game(3, "Assets&Resources&" .. name, function(score)
                    heard[#heard + 1] = score
                    if onScore then onScore() end
                end, true, false)
            end)");
    }
    // Needs an open game, and throws if the current level is of another type.
    static ZoMatch3Level& Level() { return dynamic_cast<ZoMatch3Level&>(*engine::Match3Level::Current()); }
    static long Count(const std::string& name)
    {
        return std::ranges::count(engine::Node::FindAllInWorld(), name, [](auto* node) { return node->Name(); });
    }
    // Makes a level directly, without prefab or callback, and runs one step before handing it out.
    // The items are there before that step.
    static LaidOutLevel& LayOut(int items)
    {
        auto* level = engine::Node::New("Level")->Add<LaidOutLevel>();
        for (int i = 0; i < items; ++i)
            level->items.push_back(engine::Node::New("Item")->Add<Match3Item>());
        PackedGame::Step();
        return *level;
    }
    std::string Heard() { return Give<std::string>("table.concat(heard, ' ')"); }

    PackedGame game;
};

TEST_F(MiniGame, TellsItsScoreOnceAndLeavesTheClockAsItWas)
{
    ASSERT_TRUE(Give<bool>("Open('game.prefab')"));
    PackedGame::Step(2);
    EXPECT_EQ(Level().status, Status::PrepareGame);
    EXPECT_EQ(Level().winReward, 7);
    EXPECT_EQ(engine::Preferences::GetInt("OpenLevel"), 3);
    EXPECT_EQ(Level().musicMixer["MusicVolume"], -80);
    EXPECT_EQ(Level().soundMixer["SoundVolume"], 1);
    EXPECT_EQ(engine::Time::Scale(), 2);

    // The first call decides: a game closed with false reports -1 instead of its 500, and the
    // second call is ignored.
    Level().Close(false, 500);
    Level().Close(true, 600);
    PackedGame::Step();
    EXPECT_EQ(Heard(), "-1");
    EXPECT_EQ(Count("Level"), 0);
    EXPECT_EQ(engine::Time::Scale(), 1);
}

TEST_F(MiniGame, OnlyOneIsOpenAndItsLayoutIsGivenBackOnce)
{
    // A second holder of the same prefab. If the mini-game gave its layout back more often than it
    // took it, this hold would be lost in the clean-up at the end.
    AssetHold other;
    other.Load(PackedGame::Path("game.prefab"));
    state.Run("Util.CloseMatch3Game() Open('game.prefab')");
    PackedGame::Step(2);
    // Opening over a running game replaces it without a score. With the two script closes silent
    // as well, only the 40 is heard.
    state.Run("Open('game.prefab', function() Open('game.prefab') end)");
    PackedGame::Step(2);
    EXPECT_EQ(Count("Level"), 1);
    Level().Close(true, 40); // whose callback opens the next
    PackedGame::Step(2);
    EXPECT_EQ(Count("Level"), 1);
    state.Run("Util.CloseMatch3Game() Util.CloseMatch3Game()");

    // A prefab without a level, an asset that is no prefab, and a path with nothing behind it:
    // each is refused, and neither a node nor a changed clock stays behind.
    for (const char* name : {"empty.prefab", "text.txt", "missing.prefab"})
        EXPECT_FALSE(Give<bool>(std::string("Open('") + name + "')")) << name;
    PackedGame::Step(2);
    EXPECT_EQ(Count("Level"), 0);
    EXPECT_EQ(Heard(), "40");
    EXPECT_EQ(engine::Time::Scale(), 1);
    ZoEngineRoot::Root()->CleaningUpMemory(true);
    PackedGame::Step(5, 100);
    EXPECT_TRUE(other.Get());
}

TEST_F(MiniGame, ALayoutGoesWholeWhereverItsLevelStands)
{
    // The deep layout has an outer node that is also called Level, so a count of 0 shows that the
    // whole tree went and not just the part with the component.
    for (const std::string name : {"flat.prefab", "deep.prefab"})
    {
        ASSERT_TRUE(Give<bool>("Open('" + name + "')"));
        PackedGame::Step(2);
        state.Run("Util.CloseMatch3Game()");
        PackedGame::Step();
        EXPECT_EQ(Count("Level"), 0) << name;
        EXPECT_EQ(engine::Time::Scale(), 1) << name;
    }
}

TEST_F(MiniGame, AScriptEndsItWhateverItsCallbackDoes)
{
    // Each deed runs inside the score callback, while the game is already closing: an error,
    // closing again in three ways, clearing memory, and resetting the root. The score must still
    // come once, and the game must be gone.
    for (const std::string deed :
         {"error('broken')", "Util.CloseMatch3Game()", "level:Close(true, 9)", "level:ZoCloseGameCallback(false)",
          "BrascUtil.ClearMemory()", "ZoEngine.ZoEngineRoot.Reset()"})
    {
        state.Run("heard = {} assert(Open('game.prefab', function() " + deed + " end))");
        PackedGame::Step(2);
        state.Run(R"(
            assert(Util.lastMatch3PrefabPath == "Assets&Resources&game.prefab")
            level = ZoMatch3Level.Current
            level:Close(true, 8))");
        PackedGame::Step(2);
        EXPECT_EQ(Heard(), "8") << deed;
        EXPECT_EQ(Count("Level"), 0) << deed;
        EXPECT_EQ(engine::Time::Scale(), 1) << deed;
        EXPECT_TRUE(Give<bool>("ZoMatch3Level.Current == nil")) << deed;
    }
}

TEST_F(MiniGame, StripesShowForASecond)
{
    LaidOutLevel& level = LayOut(1);
    // The settings would double the clock. Without them and at scale 1, the 0.8 s after the first
    // four steps are below the one second and the 1.4 s after seven are above it.
    level.debugSettings.reset();
    engine::Time::Scale(1);
    level.StripedShow(level.items[0]->GetNode(), false);
    // The effect was made last, so it is the last root of the scene.
    const engine::Ref<engine::Node> stripes = engine::Scenes::Active().Roots().back();
    EXPECT_TRUE(engine::Near(stripes->GetTransform().Right(), engine::vec3(0, -1, 0)));
    PackedGame::Step(4, 0.2);
    EXPECT_TRUE(stripes);
    PackedGame::Step(3, 0.2);
    EXPECT_FALSE(stripes);

    // The setting lists a single striped effect, so icon set 1 finds none, and the call has to
    // cope with that.
    level.stripesEffect = nullptr;
    level.iconSet = 1;
    level.StripedShow(level.items[0]->GetNode(), true);
    EXPECT_FALSE(level.stripesEffect);
}

TEST_F(MiniGame, APressDragsOrSetsOffTheBoost)
{
    LaidOutLevel& level = LayOut(1);
    level.status = Status::Playing;
    const auto press = [](bool down)
    {
        engine::InputFeed::Button(engine::Input::PRIMARY, down);
        PackedGame::Step();
    };
    press(true);
    EXPECT_TRUE(level.items[0]->isDragged);
    press(false);
    EXPECT_FALSE(level.items[0]->isDragged);

    level.activeBoost = engine::Match3Level::Boost::ExplodeArea; // its explosion is missing
    press(true);
    press(false);
    EXPECT_FALSE(level.isDragBlocked);

    // The boost takes over the square of the item that was pressed, so the item needs one before
    // the press.
    level.items[0]->square = engine::Node::New("Square");
    level.activeBoost = engine::Match3Level::Boost::Bomb;
    press(true);
    EXPECT_TRUE(level.isDragBlocked);
    EXPECT_EQ(engine::Node::FindInWorld<engine::Match3Boost>()->square, level.items[0]->square);
}

TEST_F(MiniGame, MovesThatAreLeftGoOffUnlessThePlayerSkips)
{
    // Skipping comes second because its button stays down to the end of the test.
    for (const bool skips : {false, true})
    {
        LaidOutLevel& level = LayOut(4);
        level.limit = 3;
        // Space is the winning key of the debug settings and brings the level into the state that
        // PreWin expects.
        engine::InputFeed::KeyDown(engine::Key::Space);
        PackedGame::Step();
        engine::InputFeed::KeyUp(engine::Key::Space);
        ASSERT_EQ(level.status, Status::PreWinAnimations);
        const auto routine = level.Start(level.PreWin(3));
        engine::InputFeed::Button(engine::Input::PRIMARY, skips);
        PackedGame::Step(100);
        EXPECT_TRUE(routine->IsDone());
        // Untouched, the three moves are used up and destroy three of the four items. With the
        // button held from the start, one move is left and no item is destroyed.
        EXPECT_EQ(level.limit, skips ? 1 : 0);
        EXPECT_EQ(std::ranges::count_if(level.items, [](const auto& item) { return !item; }), skips ? 0 : 3);
        // Removes the level at once, so the next round starts without it.
        engine::DestroyNow(level.GetNode());
    }
}

} // namespace
