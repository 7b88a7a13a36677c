/*
 * Plays the mini-game through real input: taps and swipes are sent as finger events at pixels
 * worked out from the layout's camera, and time advances in chosen steps. The fixture packs six
 * small levels, a layout with buttons and a pause menu, and two tones as music. A test opens a
 * level by number, waits until the board rests, acts, and then looks at score, limit, status,
 * leftover nodes or sound. The waiting matters, since swipes are ignored while toys fall.
 */
#include "audio/hearing.h"
#include "audio/zoaudiochannel.h"
#include "engine/core/preferences.h"
#include "engine/core/random.h"
#include "engine/input/inputfeed.h"
#include "engine/input/screen.h"
#include "engine/rendering/camera.h"
#include "engine/services/match3/match3puzzle.h"
#include "engine/services/match3/match3tray.h"
#include "frame/minigame/zomatch3level.h"
#include "frame/zoengineutil.h"

namespace
{

using engine::InputFeed;
using engine::Match3Board;
using engine::vec2;
using Status = engine::Match3Level::Status;

/// The mini-game as players have it, with a layout that shows nothing.
class MiniGameBoard : public testing::Test, public Hearing
{
protected:
    // Two pure tones, so the loudness at each frequency tells which music is playing.
    static constexpr int TOWN = 300, TOYS = 700; // hertz

    MiniGameBoard()
    {
        const std::string KIT = "Assets/Candor/Resources/";
        const auto level = [](const std::string& rest)
        { return R"({"type": "Match3Puzzle", "colors": 4, )" + rest + "}"; };
        // Five rows of five with a hole in the second row from the top. Squares count from the
        // bottom left, row by row, so the hole is 17: three full rows of five, plus 2.
        const std::string BOARD = R"("board": ["ooooo", "oo.oo", "ooooo", "ooooo", "ooooo"], )";
        // Levels are numbered from 1 in the order of the layout's list: moves, seconds, hard,
        // first, long, quick. Star limits of 100000 and more are out of reach, which makes a level
        // end in defeat or keeps it at the stars below.
        Start({{"game.bundle",
                {{{"Town.ogg", Tone(TOWN, 1)},
                  {KIT + "Sounds/Music.ogg", Tone(TOYS, 1)},
                  {KIT + "Boosts/area_explosion.prefab",
                   R"({"name": "Blast", "components": [{"type": "Match3Boost", "reach": 1}]})"},
                  {"moves.asset", level(BOARD + R"("moves": 6, "stars": [300, 600, 100000])")},
                  {"seconds.asset", level(BOARD + R"("seconds": 20, "stars": [100000, 200000, 300000])")},
                  {"hard.asset", level(BOARD + R"("moves": 3, "stars": [100000, 200000, 300000], "ingredients": 2)")},
                  {"first.asset", level(BOARD + R"("moves": 9, "stars": [1, 2, 3], "isTutorial": true)")},
                  {"long.asset", level(BOARD + R"("moves": 50, "stars": [100000, 200000, 300000])")},
                  {"quick.asset", level(BOARD + R"("seconds": 9, "stars": [20, 200000, 300000])")},
                  {"game.prefab", R"({"name": "Layout", "position": [0, 0, -50], "children": [
                      {"name": "Level", "layer": 7, "components": [
                          {"type": "ZoMatch3Level", "camera": {"node": "Camera"}, "view": [18, 10],
                           "tray": {"node": "Tray"}, "pauseMenu": {"node": "CanvasGlobal/MenuPause"}, "levels": [
                           {"asset": "Assets/Resources/moves.asset"}, {"asset": "Assets/Resources/seconds.asset"},
                           {"asset": "Assets/Resources/hard.asset"}, {"asset": "Assets/Resources/first.asset"},
                           {"asset": "Assets/Resources/long.asset"}, {"asset": "Assets/Resources/quick.asset"}]}]},
                      {"name": "Camera", "position": [0, 0, -10], "components": [{"type": "Camera", "orthographic": true}]},
                      {"name": "Tray", "layer": 7, "components": [
                          {"type": "Match3Tray", "tiles": [{"asset": "Assets/Resources/tile.prefab"}]}]},
                      {"name": "CanvasGlobal", "children": [
                          {"name": "Pause", "layer": 7, "position": [8, 4, 0], "components": [
                              {"type": "BoxCollider"}, {"type": "Match3Button"}]},
                          {"name": "Bomb", "layer": 7, "position": [8, 0, 0], "components": [
                              {"type": "BoxCollider"}, {"type": "Match3Button", "action": "ExplodeArea"}]},
                          {"name": "MenuPause", "active": false, "children": [
                              {"name": "GoOn", "layer": 7, "position": [-8, 2, 0], "components": [
                                  {"type": "BoxCollider"}, {"type": "Match3Button", "action": "GoOn"}]},
                              {"name": "Restart", "layer": 7, "position": [-8, 0, 0], "components": [
                                  {"type": "BoxCollider"}, {"type": "Match3Button", "action": "Restart"}]},
                              {"name": "Leave", "layer": 7, "position": [-8, -2, 0], "components": [
                                  {"type": "BoxCollider"}, {"type": "Match3Button", "action": "Leave"}]}]}]}]})"},
                  {"tile.prefab", R"({"name": "Tile"})"}}}}});
        // Both tones are cached before the town's music starts; the three seconds of listening let
        // it come up to full loudness.
        Cache("Town.ogg");
        Cache(KIT + "Sounds/Music.ogg");
        Sounds().PlayChannelBackGroundMusic(Path("Town.ogg"), ZO_SOUND_CHANNEL_TYPE::BACKGROUND);
        Listen(3);
    }
    // Fingers and screen size are global, and tests here change both.
    ~MiniGameBoard() override
    {
        InputFeed::Reset();
        engine::Screen::Resize(1920, 1080);
    }

    // The list is emptied first, so it holds only what this game reports. A level that cannot
    // start reports within this call or its step.
    void Open(int level)
    {
        heard.clear();
        ASSERT_TRUE(ZoEngineUtil::OpenMatch3Game(
            level, Path("game.prefab"), [this](std::int32_t score) { heard.push_back(score); }, false, true));
        Step();
    }
    static ZoMatch3Level& Level() { return dynamic_cast<ZoMatch3Level&>(*engine::Match3Level::Current()); }
    static const Match3Board& Board() { return *Level().Board(); }
    /// False when the board does not come to rest within a minute.
    static bool Rests(double seconds = 0.05)
    {
        for (int i = 0; i < 60 / seconds; ++i, Step(1, seconds))
            if (!engine::Match3Level::Current() || !Level().isDragBlocked)
                return true;
        return false;
    }
    // One string of all node names, compared before and after a game to find anything left behind.
    static std::string Nodes()
    {
        std::string names;
        for (const engine::Node* node : engine::Node::FindAllInWorld())
            names += node->Name() + " ";
        return names;
    }
    /// Of a node of the layout.
    static vec2 PixelOf(const engine::Node& node)
    {
        return vec2(Level().camera->WorldToScreen(node.GetTransform().Position()));
    }
    // Press and release each get two steps of their own, so that the button sees both. An inactive
    // or missing button fails here by name, but the calling test goes on.
    static void Tap(const std::string& button)
    {
        const engine::Node* const node = engine::Node::FindInWorld(button);
        ASSERT_TRUE(node) << button;
        InputFeed::FingerDown(0, PixelOf(*node)), Step(2);
        InputFeed::FingerUp(0), Step(2);
    }
    static void Swipe(const Match3Board::Move& move, double seconds = 0.05)
    {
        // Both pixels are taken before any input is sent, as the tiles' places are needed at one
        // and the same moment.
        const vec2 from = PixelOf(*Level().tray->Tile(move.from)), to = PixelOf(*Level().tray->Tile(move.to));
        InputFeed::FingerDown(0, from), InputFeed::FingerMove(0, to), InputFeed::FingerUp(0); // as quickly as it can be
        Step(3, seconds);
    }
    // Draws from the moves that the board itself lists. It needs at least one, as at() throws on
    // an empty list.
    static Match3Board::Move AnyMove()
    {
        const std::vector<Match3Board::Move> moves = Board().Moves();
        return moves.at(static_cast<std::size_t>(engine::Random::Int(0, static_cast<int>(moves.size()))));
    }
    // Empty squares are left out, so two lists are equal only if the same number of toys stand in
    // the same places.
    static std::vector<engine::vec3> Places()
    {
        std::vector<engine::vec3> places;
        for (int square = 0; square < Board().Count(); ++square)
            if (const engine::Match3Item* const item = Level().tray->At(square))
                places.push_back(item->GetTransform().Position());
        return places;
    }
    /// What the town's and the mini-game's music are heard like.
    static vec2 Music()
    {
        const Wave wave = Listen(0.1);
        return {Loudness(wave, TOWN), Loudness(wave, TOYS)};
    }

    std::vector<std::int32_t> heard;
};

TEST_F(MiniGameBoard, EveryGameEndsWithItsScoreAtAnyFrameRate)
{
    // From 144 frames a second down to about three: neither the end of a game nor its clean-up may
    // depend on the step.
    for (const double seconds : {1 / 144.0, 0.033, 0.1, 0.3})
        for (int level = 1; level <= 3; ++level)
        {
            SCOPED_TRACE("level " + std::to_string(level) + " at " + std::to_string(seconds));
            const std::string before = Nodes();
            Open(level);
            for (int move = 0; move < 40 && Level().status == Status::Playing; ++move)
            {
                ASSERT_TRUE(Rests(seconds));
                // The game can end while the board comes to rest, for example when the time runs
                // out, and then there is no move left to make.
                if (Level().status == Status::Playing)
                    Swipe(AnyMove(), seconds);
            }
            // After a win the leftover play runs by itself; the bound only keeps a stuck game from
            // hanging the test.
            for (int i = 0; i < 4000 && Level().status == Status::PreWinAnimations; ++i)
                Step(1, seconds);
            EXPECT_EQ(Level().status, level == 1 ? Status::Win : Status::GameOver);
            EXPECT_EQ(Level().limit, 0);
            const std::int32_t score = engine::Match3Level::score;
            EXPECT_GT(score, 0);
            // Level 1 gives a star at 300 and one at 600, so a won game with 450 has one and with
            // 700 two. The other levels start at 100000 and end with none.
            EXPECT_EQ(Level().stars, level == 1 ? score < 600 ? 1 : 2 : 0);

            // The end screen gets 2.5 s before the input that closes it: a touch after a win,
            // Escape after a defeat.
            Step(25, 0.1);
            if (level == 1)
                InputFeed::FingerDown(0, {5, 5}), Step(2), InputFeed::FingerUp(0), Step(2);
            else
                InputFeed::KeyDown(engine::Key::Escape), Step(2), InputFeed::KeyUp(engine::Key::Escape), Step(2);
            EXPECT_EQ(heard, std::vector{score});
            EXPECT_FALSE(engine::Match3Level::Current());
            // Two more seconds for whatever still fades or waits to be destroyed, before the nodes
            // are compared.
            Step(20, 0.1);
            EXPECT_EQ(Nodes(), before);
        }
}

TEST_F(MiniGameBoard, ClosedInTheMiddleOfAFallItLeavesAllAsItWas)
{
    // Not the usual 1, so a game that sets the scale back to a fixed value instead of the one it
    // found is noticed.
    engine::Time::Scale(0.5f);
    const std::string before = Nodes();
    const vec2 town = Music();
    EXPECT_GT(town.x, 0.9f);
    // By script, by the player through the menu, and by destroying the layout from outside. Only
    // the player's way reports a score, which is -1.
    const std::pair<const char*, std::function<void()>> WAYS[] = {
        {"closed", [] { ZoEngineUtil::CloseMatch3Game(); }},
        {"left", [] { Tap("Pause"), Tap("Leave"); }},
        {"gone with its map", [] { engine::Destroy(engine::Node::FindInWorld("Layout")); }}};
    for (const auto& [name, close] : WAYS)
    {
        SCOPED_TRACE(name);
        Open(1);
        ASSERT_TRUE(Rests());
        // Gives the change from one music to the other time to finish before the loudness is
        // measured.
        Listen(4);
        const vec2 toys = Music();
        EXPECT_TRUE(toys.x < 0.05f && toys.y > 0.9f) << toys.x << " " << toys.y;
        Swipe(AnyMove());
        Step(8, 0.05);
        // Makes sure that the toys are still falling; otherwise the close would not hit the case
        // under test.
        ASSERT_TRUE(Level().isDragBlocked);
        close();
        Step(2);
        EXPECT_FALSE(engine::Match3Level::Current());
        EXPECT_EQ(heard, name == std::string("left") ? std::vector{-1} : std::vector<std::int32_t>());
        EXPECT_EQ(engine::Time::Scale(), 0.5f);
        Listen(4);
        const vec2 after = Music();
        EXPECT_TRUE(after.x > 0.9f && after.y < 0.05f) << after.x << " " << after.y;
        EXPECT_EQ(Nodes(), before);
    }
    engine::Time::Scale(1);
}

TEST_F(MiniGameBoard, OneFingerPlaysAndTheOthersDisturbNothing)
{
    Open(5);
    ASSERT_TRUE(Rests());
    const Match3Board::Move first = AnyMove();
    // The move was chosen before the resize, but its pixels are worked out in Swipe, after the
    // step that follows.
    engine::Screen::Resize(1280, 720);
    Step();
    InputFeed::FingerDown(3, {2, 2}), Step(); // it came first, and holds nothing
    Swipe(first);
    EXPECT_EQ(Level().limit, 50) << "a second finger plays";
    InputFeed::FingerUp(3), Step(2);

    // The very same swipe counts once finger 3 is up, so before it was that finger and not the
    // move that prevented it.
    Swipe(first);
    EXPECT_EQ(Level().limit, 49);
    ASSERT_TRUE(Level().isDragBlocked);
    engine::Screen::Resize(2400, 1080);
    Swipe({first.to, first.from}); // while all falls
    EXPECT_EQ(Level().limit, 49);
    ASSERT_TRUE(Rests());

    // Dragging a toy out over the edge of the board finds no neighbour and costs no move.
    const vec2 outside = PixelOf(*Level().tray->Tile(0)), beyond = outside - vec2(500, 0);
    InputFeed::FingerDown(0, outside), Step(), InputFeed::FingerMove(0, beyond), Step(), InputFeed::FingerUp(0), Step();
    // Square 22 is two rows above 12, so the swipe points at the hole, 17.
    Swipe({12, 22}); // where there is no square
    EXPECT_EQ(Level().limit, 49);
    Swipe(AnyMove());
    EXPECT_EQ(Level().limit, 48);
}

TEST_F(MiniGameBoard, OnePlaysOnForMoreStars)
{
    // Nine seconds, with the first star at 20 points, which a single move reaches; the second
    // needs 200000.
    Open(6);
    ASSERT_TRUE(Rests());
    Swipe(AnyMove());
    ASSERT_TRUE(Rests());
    Step();
    EXPECT_EQ(Level().stars, 1);
    EXPECT_EQ(Level().status, Status::Playing);
    // 20 s are well past the nine of the level, so it ends by time, as a win with the star it had.
    Step(200, 0.1);
    EXPECT_EQ(Level().status, Status::Win);
    EXPECT_EQ(Level().stars, 1);
}

TEST_F(MiniGameBoard, WhoTouchesItAfterTheLastSecondStillScoresTheFireworks)
{
    Open(6);
    ASSERT_TRUE(Rests());
    // The fireworks need a trail node, which the layout does not bring along.
    Level().winTrail = engine::Node::New("Trail");
    Swipe(AnyMove());
    for (int i = 0; i < 200 && Level().status == Status::Playing; ++i)
        Step(1, 0.1);
    ASSERT_EQ(Level().status, Status::PreWinAnimations);
    const std::int32_t before = engine::Match3Level::score;
    InputFeed::FingerDown(0, {5, 5}), Step(10, 0.1);
    EXPECT_EQ(Level().status, Status::Win);
    // The touch cuts the show short but not its points: at least five toys at 20 each, that is
    // 100, are added.
    EXPECT_GE(engine::Match3Level::score, before + 5 * 20);
}

TEST_F(MiniGameBoard, AToyThatIsLetGoDuringAPauseStays)
{
    Open(5);
    ASSERT_TRUE(Rests());
    const Match3Board::Move move = AnyMove();
    InputFeed::FingerDown(0, PixelOf(*Level().tray->Tile(move.from))), Step(2);
    // The finger goes up while the menu is open, where the level could miss it. If the toy were
    // still held afterwards, the pointer on the neighbouring tile would make a move and the limit
    // would drop to 49.
    Level().pauseMenu->Activate(true), Step(2);
    InputFeed::FingerUp(0), Step(2);
    InputFeed::PointerMove(PixelOf(*Level().tray->Tile(move.to))), Step(2);
    Level().pauseMenu->Activate(false), Step(3);
    EXPECT_EQ(Level().limit, 50);
}

TEST_F(MiniGameBoard, ItPausesAndStartsAgain)
{
    Open(2);
    ASSERT_TRUE(Rests());
    Swipe(AnyMove());
    // A quarter of a second after the swipe the toys are still on their way, so equal places later
    // on prove that the fall stands still too.
    Step(5, 0.05);
    Tap("Pause");
    const std::int32_t score = engine::Match3Level::score, seconds = Level().limit;
    ASSERT_GT(score, 0);
    const std::vector<engine::vec3> places = Places();
    // Ten seconds pass, half of what the level allows, and neither clock nor toys may move.
    Step(100, 0.1);
    Swipe({0, 1});
    EXPECT_EQ(Level().limit, seconds);
    EXPECT_EQ(Places(), places);
    Tap("GoOn");
    ASSERT_TRUE(Rests());
    Tap("Pause"), Tap("Restart");
    EXPECT_EQ(engine::Match3Level::score, 0);
    EXPECT_EQ(Level().limit, 20);

    // The scale is 0 from outside here, not through the pause menu, and the buttons must still
    // answer.
    engine::Time::Scale(0); // all stands still, and the menu works
    Step(50, 0.1);
    EXPECT_EQ(Level().limit, 20);
    engine::Screen::Resize(800, 600); // all of it still shows
    Step();
    // A 4:3 screen is narrower than the layout was made for, yet the button at the right edge has
    // to lie within its 800 columns.
    EXPECT_LT(PixelOf(*engine::Node::FindInWorld("Pause")).x, 800);
    Tap("Pause"), Tap("Leave");
    EXPECT_EQ(heard, std::vector{-1});
    engine::Time::Scale(1);
}

TEST_F(MiniGameBoard, ABombStrikesWhatIsAround)
{
    Open(5);
    ASSERT_TRUE(Rests());
    Tap("Bomb");
    EXPECT_EQ(Level().activeBoost, engine::Match3Level::Boost::ExplodeArea);
    Tap("Bomb"); // taken back
    EXPECT_EQ(Level().activeBoost, engine::Match3Level::Boost::None);

    // The button is drawn smaller while its bomb is chosen and waits for a target.
    const auto waits = [] { return engine::Node::FindInWorld("Bomb")->GetTransform().LocalScale().x < 1; };
    Tap("Bomb");
    EXPECT_TRUE(waits());
    // A restart drops a chosen bomb as well, so the button has its full size again.
    Tap("Pause"), Tap("Restart");
    ASSERT_TRUE(Rests());
    EXPECT_FALSE(waits());
    Tap("Bomb");
    InputFeed::FingerDown(0, PixelOf(*Level().tray->Tile(6))), Step(2);
    InputFeed::FingerUp(0), Step();
    EXPECT_TRUE(Level().isDragBlocked);
    Step(10);
    // Around square 6 with a reach of 1 lie 0 to 2, 5 to 7 and 10 to 12: nine toys at 20 points
    // make 180. The limit stays at 50, as a bomb costs no move.
    EXPECT_EQ(engine::Match3Level::score, 9 * 20);
    EXPECT_EQ(Level().limit, 50);
    ASSERT_TRUE(Rests());
    EXPECT_FALSE(engine::Node::FindInWorld("Bomb")) << "there is one in a game";
}

TEST_F(MiniGameBoard, ATutorialShowsTheFirstMoveAndLaterWaitsForIdlePlayers)
{
    Open(4);
    ASSERT_TRUE(Rests());
    Step(2);
    Tap("Pause"), Tap("Restart"); // it shows a move of the new board
    ASSERT_TRUE(Rests());
    Step(2);
    EXPECT_EQ(Level().status, Status::Tutorial);
    // The hinted squares are collected in rising order, the lower one as from and the higher one
    // as to. Only hinted toys may be usable during the tutorial.
    Match3Board::Move shown{-1, -1};
    for (int square = 0; square < Board().Count(); ++square)
        if (const engine::Match3Item* const item = Level().tray->At(square))
        {
            EXPECT_EQ(item->isHint, item->isUsableNow);
            if (item->isHint)
                (shown.from < 0 ? shown.from : shown.to) = square;
        }
    // A hint that starts in the bottom row is answered in the top row, and any other in the bottom
    // row, so the wrong swipe never touches the hinted toys.
    Swipe(shown.from < 5 ? Match3Board::Move{24, 23} : Match3Board::Move{0, 1}); // another one
    EXPECT_EQ(Level().status, Status::Tutorial);
    Swipe(shown);
    EXPECT_EQ(Level().limit, 8);
    EXPECT_NE(Level().status, Status::Tutorial);
}

TEST_F(MiniGameBoard, ALevelThatIsMissingSaysSo)
{
    // The layout has six levels. Opening still succeeds; the game then reports -1 and closes
    // itself.
    Open(7);
    EXPECT_EQ(heard, std::vector{-1});
    EXPECT_EQ(log.Count("the match-3 game has no level 7"), 1);
    Step();
    EXPECT_FALSE(engine::Match3Level::Current());
}

/// The packer refuses such a level, so one only comes with content that something else has made.
TEST(MiniGameLevels, ADamagedOneIsNamedAndTheOthersPlay)
{
    engine::BundleWriter writer("game.bundle");
    const std::string text =
        R"({"type": "Match3Puzzle", "board": ["ooo", "ooo", "ooo"], "stars": [1, 2, 3], "moves": 77})";
    writer.Add(engine::PackAsset("Assets/good.asset", text));
    engine::BundleWriter::Asset bad = engine::PackAsset("Assets/bad.asset", text);
    // The 77 moves are stored as four bytes, lowest first, and 77 is the letter M. Setting the
    // highest byte to 0xff turns the number into -16777139. The length of 4 is needed because the
    // text contains zero bytes.
    bad.content.at(bad.content.find(std::string("M\0\0\0", 4)) + 3) = '\xff'; // the moves are below 0
    writer.Add(bad);
    writer.Add(engine::PackAsset("Assets/game.prefab", R"({"components": [{"type": "ZoMatch3Level",
        "levels": [{"asset": "Assets/bad.asset"}, {"asset": "Assets/good.asset"}]}]})"));
    const Content content;
    // Has to exist before the bundle is loaded, since the message comes during the load.
    const engine::Console::Recording console;
    const auto bundle = engine::Bundle::Open(content.Write("game.bundle", writer.Finish()));
    const auto layout = engine::Cast<engine::Node>(bundle->Load("Assets/game.prefab"));
    const auto& levels = layout->Get<ZoMatch3Level>()->levels;
    // The damaged level keeps its slot as an empty reference, so the good one is still the second
    // and level numbers do not shift.
    EXPECT_FALSE(levels.at(0));
    EXPECT_TRUE(levels.at(1));
    EXPECT_EQ(console.Count("the asset Assets/bad.asset could not be loaded: moves: a level needs"), 1);
}

} // namespace
