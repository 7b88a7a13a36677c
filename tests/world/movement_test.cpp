/*
 * Drives a character through HostGroundMove, over hulls and then over height maps, and checks
 * where it ends up. The fixture registers its collision map with ZoCollision, Put adds obstacles,
 * Stand places the character and Walk repeats the move. HostMoveCD carries the state between
 * steps: position, velocity and ground normal go in and come out changed, next to results such as
 * OnSurface, CanStay and Blocked. Many tests repeat a walk with several frame times, because the
 * outcome should hardly depend on them. The rest checks the box and camera traces, also as scripts
 * call them.
 */
#include "engine/core/console.h"
#include "ground.h"
#include "script/state.h"
#include "shapes.h"
#include "world/collision/hostmovecd.h"
#include "world/collision/zocollide.h"
#include "world/zocollisioinman.h"
#include "world/zocollision.h"

#include <gtest/gtest.h>

using engine::vec3;
using namespace shapes;

namespace
{

/// A character on a floor at height 0, and what else stands there. All places are counted from one that lies so far
/// from the middle of the world that its floats are coarse.
class Movement : public testing::Test
{
protected:
    // Near 500 neighbouring floats lie about 0.00003 apart, a thousand times as far as near 0.3.
    static constexpr vec3 AWAY{500, 0, 0};

    Movement()
    {
        // The moves and traces are called without a map, so the one they work on is set here for
        // each test.
        ZoCollision::CollisionMap(map);
        Put(BoxHull({-50, -1, -50}, {50, 0, 50}));
        character.Extents = {0.4f, 0.9f, 0.4f};
        character.TimeSec = 0.033f;
        Stand({0.3f, 0.9f, 0});
        character.TPNormal = {0, 1, 0};
        character.VelDirH = {1, 0, 0};
        character.Speed = 5;
    }

    // Moves the hull itself by AWAY, so the caller must not put the same one twice. The ID is the
    // number of entries so far: the floor gets 0 and the next hull 1. Tests that erase 1 and put
    // another hull rely on that, and on the reset at the end. Erasing an earlier entry would make
    // the next ID meet one in use and replace it.
    void Put(const engine::Ref<ConvexData>& hull)
    {
        hull->Transform(engine::Matrix(AWAY, engine::IDENTITY, vec3(1)));
        auto collide = engine::Make<ZoCollide>();
        collide->AddConvexHullData(hull);
        collide->Transform();
        collide->ID = static_cast<std::uint32_t>(data[0].size());
        data[0][collide->ID] = collide;
        map.ResetCollisionMap();
    }
    /// A ramp up along +x that starts near x = 2.
    void PutRamp(float degrees, float halfWidth = 5)
    {
        // The upper edge of the box lies on the axis it is turned about, so the ramp leaves the
        // floor at x = 2 whatever its angle.
        auto ramp = BoxHull({0, -1, -halfWidth}, {20, 0, halfWidth});
        ramp->Transform(engine::Matrix({2, 0, 0}, engine::FromEuler({0, 0, degrees}), vec3(1)));
        Put(ramp);
    }
    // Direction, speed and frame time stay as they were. The normal says that there is ground
    // below, so a test that starts with a fall clears it afterwards.
    void Stand(const vec3& place)
    {
        character.Center = AWAY + place;
        character.ClipVel = vec3(0);
        character.TPNormal = {0, 1, 0};
    }
    vec3 Place() const { return character.Center - AWAY; }
    void Walk(int steps)
    {
        for (int i = 0; i < steps; ++i)
            ZoCollision::HostGroundMove(character);
    }
    /// Pushes into a bank that rises along +x from near x = 2 on.
    void WalkAlongBank()
    {
        engine::Console::Recording console;
        // Angles away from the bank's own direction: 2 runs almost along it, 90 straight at it.
        for (float degrees : {2.0f, 20.0f, 45.0f, 90.0f})
        {
            Stand({0, 0.901f, -4});
            character.VelDirH = engine::FromEuler({0, degrees, 0}) * vec3(0, 0, 1);
            Walk(120); // up to 20 m
            // Demands about half of what a free slide would cover: at 20 degrees z must reach
            // -4.01 + 9.4 = 5.39, and at 90 he need only not drift back.
            EXPECT_GE(Place().z, -4.01f + 10 * std::cos(glm::radians(degrees))) << degrees;
            EXPECT_LT(Place().y, 1.5f);
        }
        EXPECT_LE(console.Lines().size(), 1u);
    }

    // Members are built in the order they stand in, and `map` takes `data`, so this one has to
    // come first.
    ZoTerrDataDicts data;
    ZoCollisioinMan map{data};
    HostMoveCD character;
};

TEST_F(Movement, FallsAndComesToRest)
{
    Stand({0, 3, 0});
    character.TPNormal = vec3(0);
    character.Speed = 0;
    Walk(1);
    // Half of 9.81 * 0.033 * 0.033 is 0.00534, and the speed after the frame is 9.81 * 0.033 =
    // 0.32373.
    EXPECT_NEAR(character.Center.y, 2.99466f, 1e-4f);
    EXPECT_NEAR(character.ClipVel.y, -0.32373f, 1e-4f);
    EXPECT_FALSE(character.OnSurface);
    // The fall of 2.1 m takes about 0.65 s, and 60 frames are nearly 2 s, so he has long landed.
    Walk(60);
    EXPECT_NEAR(character.Center.y, 0.9f, 0.002f);
    EXPECT_EQ(character.TPNormal, vec3(0, 1, 0));
    EXPECT_TRUE(character.CanStay);
    EXPECT_TRUE(character.Blocked);
}

TEST_F(Movement, GathersSpeedOnTheGround)
{
    // The speed grows by 1.65 a frame, which is 50 * 0.033, until it reaches 5. The steps are
    // therefore 0.05445, 0.1089, 0.16335 and then 5 * 0.033 = 0.165.
    for (float x : {0.35445f, 0.46335f, 0.6267f, 0.7917f})
    {
        Walk(1);
        EXPECT_NEAR(Place().x, x, 0.002f);
        EXPECT_NEAR(character.Center.y, 0.9f, 0.002f);
    }
    EXPECT_NEAR(character.MoveDist, 0.165f, 0.002f);
}

TEST_F(Movement, ClimbsLowSteps)
{
    // Together with the step of 0.51 in StopsAtHighSteps this pins the greatest height he climbs
    // to about 0.5.
    Put(BoxHull({2, 0, -5}, {20, 0.49f, 5}));
    Walk(30);
    EXPECT_NEAR(character.Center.y, 1.39f, 0.002f);
    EXPECT_GT(Place().x, 3);
}

TEST_F(Movement, FallsOffALedgeHoweverLongTheFrames)
{
    Put(BoxHull({-50, 0, -50}, {2, 0.5f, 50}));
    character.Speed = 10;
    for (const float seconds : {0.1f, 0.016f})
    {
        character.TimeSec = seconds;
        Stand({0, 1.4f, 0});
        // He leaves the ledge when his rear edge passes x = 2, which puts his centre at 2.4. The
        // count ends the loop if he gets stuck.
        for (int i = 0; i < 50 && Place().x < 2.4f; ++i)
            Walk(1);
        EXPECT_FALSE(character.OnSurface) << "in frames of " << seconds;
        // Falling 0.5 m takes 0.32 s, so half a second is enough.
        Walk(static_cast<int>(0.5f / seconds));
        EXPECT_NEAR(Place().y, 0.9f, 0.002f);
    }
}

TEST_F(Movement, StopsAtHighSteps)
{
    Put(BoxHull({2, 0, -5}, {20, 0.51f, 5}));
    Walk(30);
    // The step begins at x = 2 and he is 0.4 wide to each side.
    EXPECT_NEAR(Place().x, 1.6f, 0.002f);
    EXPECT_NEAR(character.Center.y, 0.9f, 0.002f);
    EXPECT_TRUE(character.Blocked);
}

TEST_F(Movement, ClimbsGentleRampsOnly)
{
    // 44 and 46 degrees enclose the steepest slope he can walk up.
    PutRamp(44);
    Walk(60);
    EXPECT_GT(character.Center.y, 3);

    data[0].erase(1);
    Stand({0.3f, 0.9f, 0});
    PutRamp(46);
    Walk(60);
    EXPECT_LT(character.Center.y, 1.5f);
}

TEST_F(Movement, SlidesAlongWalls)
{
    Put(BoxHull({1, 0, -20}, {2, 5, 20}));
    character.VelDirH = glm::normalize(vec3(1, 0, 1));
    // Of the speed of 5 the wall leaves the part along z, about 3.5, so more than 2 m in a second
    // is a modest demand.
    Walk(30);
    EXPECT_NEAR(Place().x, 0.6f, 0.01f);
    EXPECT_GT(Place().z, 2);
}

/// Walls that turn by 4 degrees, each pushed at from four sides: at 0 the character slides along one or stops in front.
TEST_F(Movement, GoesOnAlongWallsAtEveryAngle)
{
    for (float degrees = 1; degrees < 180; degrees += 4)
    {
        data[0].erase(1);
        const engine::quat turn = engine::FromEuler({0, degrees, 0});
        auto wall = BoxHull({-20, 0, -0.5f}, {20, 5, 0.5f});
        wall->Transform(engine::Matrix(vec3(0), turn, vec3(1)));
        Put(wall);
        for (float side : {-1.0f, 1.0f})
            for (float along : {-1.0f, 1.0f})
            {
                // Starts 3 m from the middle of the wall, on either side, and heads towards it at
                // 45 degrees.
                Stand(turn * vec3(0, 0, 3 * side) + vec3(0, 0.9f, 0));
                character.VelDirH = turn * glm::normalize(vec3(along, 0, -side));
                Walk(90);
                // Turned back into the wall's own directions, x runs along it and z away from it.
                const vec3 reached = glm::inverse(turn) * Place();
                // An unhindered slide would cover about 10.5 m, so 5 leaves room for the way the
                // wall is met.
                EXPECT_GT(reached.x * along, 5) << degrees;
                // Half the wall's thickness and half his width make 0.9. Less than 0.8 would mean
                // that he got into the wall or through it.
                EXPECT_GT(reached.z * side, 0.8f) << degrees;
            }
    }
}

TEST_F(Movement, GoesOnAlongTheFootOfABank)
{
    for (float degrees : {46.0f, 60.0f, 80.0f})
    {
        data[0].erase(1);
        // A half width of 40 keeps the walk of 20 m from running past the end of the bank.
        PutRamp(degrees, 40);
        WalkAlongBank();
    }
}

/// In short frames a slide leads away from its wall by less than floats round.
TEST_F(Movement, NeverSticksAtSixtyFramesASecond)
{
    character.TimeSec = 1.0f / 60;
    for (float slope : {90.0f, 47.0f})
        for (float turned = 3; turned < 360; turned += 37)
        {
            data[0].erase(1);
            const engine::quat turn = engine::FromEuler({0, turned, 0});
            auto bank = BoxHull({0, -1, -40}, {20, 0, 40});
            bank->Transform(engine::Matrix(turn * vec3(2, 0, 0), turn * engine::FromEuler({0, 0, slope}), vec3(1)));
            Put(bank);
            for (float into : {15.0f, 30.0f, 45.0f, 60.0f})
            {
                Stand(turn * vec3(0.5f, 0, 0) + vec3(0, 0.901f, 0));
                character.VelDirH = turn * (engine::FromEuler({0, into, 0}) * vec3(0, 0, 1));
                // Four seconds bring him to the bank and let the slide settle. The fifth is
                // measured: even at 60 degrees into the bank 2.5 m of it would be left, and 0.5 is
                // asked for.
                Walk(240);
                const vec3 before = character.Center;
                Walk(60);
                EXPECT_GT(glm::distance(before, character.Center), 0.5f) << slope << ' ' << turned << ' ' << into;
            }
        }
}

TEST_F(Movement, GetsOutFromBetweenABankAndARock)
{
    PutRamp(52);
    Put(BoxHull({1.5f, 0, -0.5f}, {2.5f, 4, 0.5f}));
    for (float seconds : {0.1f, 0.033f, 0.016f})
    {
        character.TimeSec = seconds;
        for (float way : {0.0f, 45.0f, 135.0f, 180.0f})
        {
            // Drops him into the gap behind the rock: its far side is at 2.5, and his half width
            // with a little air makes 2.91.
            Stand({2.91f, 3.5f, 0});
            character.VelDirH = vec3(0);
            Walk(static_cast<int>(2 / seconds));
            EXPECT_NEAR(Place().z, 0, 0.01f);
            // With 0 and 180 he runs out to either side, with 45 and 135 he also presses against
            // the bank.
            character.VelDirH = engine::FromEuler({0, way, 0}) * vec3(0, 0, 1);
            Walk(static_cast<int>(2 / seconds));
            EXPECT_GT(std::abs(Place().z), 1) << way << " in frames of " << seconds;

            Stand({5.5f, 6.2f, 3}); // where only the bank is
            Walk(static_cast<int>(4 / seconds));
            // His front edge is at x = 5.9, where the bank is 4.99 high, so he first touches it
            // with his centre near 5.89. Below 5.8 he must have slid down, though for some
            // directions he pushes against the bank.
            EXPECT_LT(Place().y, 5.8f) << way << " in frames of " << seconds;
        }
    }
}

TEST_F(Movement, FallsNoFasterAlongALeaningWall)
{
    auto wall = BoxHull({0, -20, -5}, {2, 20, 5});
    // The face leans back by half a degree, so he touches it while he falls and pushes.
    wall->Transform(engine::Matrix({1, 0, 0}, engine::FromEuler({0, 0, -0.5f}), vec3(1)));
    Put(wall);
    for (float seconds : {0.033f, 0.007f})
    {
        character.TimeSec = seconds;
        Stand({0.5f, 10, 0});
        character.TPNormal = vec3(0);
        Walk(static_cast<int>(0.8f / seconds));
        // A free fall of 0.8 s covers 3.14 m, which ends at 6.86. Pushing against the wall must
        // not add to it.
        EXPECT_NEAR(Place().y, 10 - 9.81f / 2 * 0.8f * 0.8f, 0.2f) << "in frames of " << seconds;
    }
}

TEST_F(Movement, FallsNoFasterWhenHeRunsOffABank)
{
    PutRamp(70);
    character.VelDirH = {-1, 0, 0};
    for (float seconds : {0.033f, 0.007f})
    {
        character.TimeSec = seconds;
        // Just clear of the bank: at his front edge, x = 5.63, it is 9.97 high, and 0.9 more makes
        // 10.87.
        Stand({5.23f, 10.9f, 0});
        character.TPNormal = vec3(0);
        Walk(static_cast<int>(0.8f / seconds));
        EXPECT_NEAR(Place().y, 10.9f - 9.81f / 2 * 0.8f * 0.8f, 0.2f) << "in frames of " << seconds;
    }
}

TEST_F(Movement, FallsAndStartsToRunHoweverShortTheFrames)
{
    // In the first such frame he gains 50 * 0.0005 = 0.025 of speed and should move 0.0000125,
    // less than half the gap between floats at 500. Added to the position alone, such steps would
    // be lost.
    character.TimeSec = 0.0005f;
    Walk(1000);
    // Reaching full speed takes about 0.1 s and costs 0.25 m, which the margin allows for.
    EXPECT_NEAR(Place().x, 0.3f + 0.5f * 5, 0.4f);
    Stand({0, 3, 0});
    character.TPNormal = vec3(0);
    Walk(1000);
    EXPECT_NEAR(Place().y, 3 - 9.81f / 2 * 0.25f, 0.05f);

    character.TimeSec = 0; // as in a pause
    const vec3 velocity = character.ClipVel;
    Walk(1);
    // A division by the frame time would leave values that are not numbers. These equal nothing,
    // so the check would catch them too.
    EXPECT_EQ(character.ClipVel, velocity);
}

TEST_F(Movement, StaysWhereItIsInsideSomething)
{
    Put(BoxHull({0, 0, -1}, {1, 5, 1}));
    const vec3 before = character.Center;
    Walk(3);
    EXPECT_EQ(character.Center, before);
}

TEST_F(Movement, TellsItsStepsWhenAsked)
{
    Walk(1);
    EXPECT_EQ(ZoCollision::GetMoveLogMsg(), "");
    ZoCollision::MoveLog(true);
    Walk(2);
    ZoCollision::MoveLog(false);
    const std::string log = ZoCollision::GetMoveLogMsg();
    ZoCollision::ClearMoveLogMsg();
    // He stands at 500.354 when logging begins and at 500.463 one step later. The text starts with
    // the second, so it holds the last step and not both.
    EXPECT_TRUE(log.starts_with("mv.Start = (500.46")) << log;
    EXPECT_NE(log.find("\nDo WalkMove ----"), std::string::npos) << log;
    EXPECT_NE(log.find("\nRetrieveSupportPlane Can Support\n"), std::string::npos) << log;
}

/// The same character on a height map.
class GroundMovement : public Movement
{
protected:
    GroundMovement()
    {
        // The base class has already put down its floor, which must go or it would hide the
        // terrain. The terrain is still empty here, so a test has to call Lay before it walks.
        data[0].clear();
        map.ResetCollisionMap();
        ZoCollision::Terrain(terrain);
    }

    /// Ground that is as high at z = -4, and rises along +z, with humps as high as `humps`.
    void Lay(float (*height)(float x), float rise = 0, float humps = 0)
    {
        // 1040 cells of 1 m reach from x = -520 to 520, which leaves 20 m beyond AWAY.
        constexpr int COLUMNS = 1040;
        ground::Map hills{40, COLUMNS, 8, 1, {}};
        // 41 rows of corners, each with one corner more than there are columns. `height` is asked
        // with x counted from AWAY. Row 24 lies at z = 20 - 24 = -4, where `rise` adds nothing.
        for (int i = 0; i < 41 * (COLUMNS + 1); ++i)
            hills.heights.push_back(height(static_cast<float>(i % (COLUMNS + 1) - COLUMNS / 2) - AWAY.x) +
                                    rise * static_cast<float>(24 - i / (COLUMNS + 1)) +
                                    humps * std::sin(0.4f * static_cast<float>(i / (COLUMNS + 1))));
        ASSERT_TRUE(ground::Load(terrain, hills));
    }

    ZoTerrain terrain;
};

TEST_F(GroundMovement, FallsRestsAndWalksOnLevelGround)
{
    Lay([](float) { return 0.0f; });
    Stand({0.3f, 3, 0});
    character.TPNormal = vec3(0);
    character.Speed = 0;
    Walk(60);
    // On a height map he rests 0.001 above the ground.
    EXPECT_NEAR(character.Center.y, 0.901f, 1e-4f);
    EXPECT_EQ(character.TPNormal, vec3(0, 1, 0));
    character.Speed = 5;
    for (float x : {0.35445f, 0.46335f, 0.6267f, 0.7917f})
    {
        Walk(1);
        EXPECT_NEAR(Place().x, x, 0.002f);
        EXPECT_NEAR(character.Center.y, 0.901f, 0.001f);
    }
}

TEST_F(GroundMovement, ClimbsWhatIsNotTooSteep)
{
    Stand({-2, 0.901f, 0});
    Lay([](float x) { return x > 0 ? x * std::tan(glm::radians(44.0f)) : 0; });
    Walk(60);
    EXPECT_GT(Place().x, 3);
    EXPECT_GT(character.Center.y, 3);

    Stand({-2, 0.901f, 0});
    Lay([](float x) { return x > 0 ? x * std::tan(glm::radians(46.0f)) : 0; });
    Walk(60);
    EXPECT_LT(Place().x, 0.01f);
    EXPECT_TRUE(character.Blocked);
}

TEST_F(GroundMovement, GoesOnAlongTheFootOfABank)
{
    for (const float rise : {0.0f, -0.25f})
    {
        // Whatever the rise, the ground at z = -4 has height 0, where WalkAlongBank places him.
        Lay([](float x) { return x > 2 ? (x - 2) * std::tan(glm::radians(46.0f)) : 0; }, rise);
        WalkAlongBank();
    }
    Lay([](float x) { return x > 2 ? (x - 2) * 3 : 0; });
    WalkAlongBank();
}

TEST_F(GroundMovement, RunsAlongABankOverHumpsHoweverLongTheFrames)
{
    Lay([](float x) { return x > 2 ? (x - 2) * 1.5f : 0; }, 0, 1);
    // Runs mostly towards -z and partly into the bank, whose slope of 1.5 is about 56 degrees.
    character.VelDirH = engine::FromEuler({0, 145, 0}) * vec3(0, 0, 1);
    for (const float seconds : {0.1f, 0.033f, 0.016f, 0.007f})
    {
        character.TimeSec = seconds;
        // The hump at z = 16 is almost 1 high, so with 0.9 for his half height he starts 0.05
        // above it.
        Stand({1.5f, 1.95f, 16});
        for (float time = 0; time < 6; time += seconds)
        {
            Walk(1);
            if (character.CanStay)
                character.ClipVel = character.ActualVel; // as scripts do
        }
        // About 0.8 of his speed of 5 points along the bank. Over 5.5 of the 6 seconds that makes
        // 22 m, from 16 to -6, so he may lose half a second at most.
        EXPECT_LT(Place().z, 16 - 5 * 0.8f * 5.5f) << "in frames of " << seconds;
    }
}

TEST_F(GroundMovement, RunsOverACrestWhoseOtherSideIsSteep)
{
    // Up at 27 degrees, then down at 46, which is more than he can stand on.
    Lay([](float x) { return x > 0 ? -1.05f * x : 0.5f * x; });
    character.VelDirH = engine::FromEuler({0, 20, 0}) * vec3(0, 0, 1);
    // He nears the crest by about 0.056 a frame. Starts 0.01 apart therefore let the crest fall at
    // different points within a frame.
    for (float x = -1; x < -0.8f; x += 0.01f)
    {
        Stand({x, 0.92f + 0.5f * x, -2});
        Walk(90);
        EXPECT_GT(Place().x, 0.5f) << x;
    }
}

TEST_F(GroundMovement, RunsDownASlopeHoweverLongTheFrames)
{
    Lay([](float x) { return -0.8f * x; });
    Stand({0, 0.901f, 0});
    // A frame of 0.1 s at a speed of 10 takes him far down the slope, while gravity alone would
    // lower him by 0.05. He must be kept on the ground in each frame all the same.
    character.TimeSec = 0.1f;
    character.Speed = 10;
    for (int i = 0; i < 20; ++i)
    {
        Walk(1);
        EXPECT_TRUE(character.CanStay);
    }
    EXPECT_GT(Place().x, 8);
}

TEST_F(GroundMovement, StandsBeforeABankHoweverFastHeRunsAtIt)
{
    Lay([](float x) { return x > 2 ? (x - 2) * 1.2f : 0; });
    character.Speed = 10;
    // A frame covers up to 0.33 m, so these starts leave different gaps before the foot of the
    // bank.
    for (float x = -1; x < 0; x += 0.1f)
    {
        Stand({x, 0.901f, 0});
        Walk(60);
        EXPECT_TRUE(character.CanStay) << x;
        EXPECT_LT(Place().y, 0.91f) << x;
    }
}

TEST_F(GroundMovement, SlidesDownABankAndLandsUphillHoweverLongTheFrames)
{
    for (const float seconds : {0.1f, 0.033f, 0.007f})
    {
        character.TimeSec = seconds;
        Lay([](float x) { return x > 2 ? (x - 2) * 1.2f : 0; });
        // The bank is 4 * 1.2 = 4.8 high here, and 0.901 more puts him right on it.
        Stand({6, 5.701f, 0});
        character.TPNormal = vec3(0);
        character.Speed = 0;
        Walk(static_cast<int>(1 / seconds));
        // A free fall would have brought him down to about 0.8.
        EXPECT_NEAR(Place().y, 4.9f, 0.6f) << "in frames of " << seconds; // the bank brakes him

        Lay([](float x) { return 0.36f * x; });
        Stand({0, 0.901f, 0});
        character.TPNormal = vec3(0);
        // Running at 10 up this slope needs a climb of 3.6 a second. Rising at 5 takes him off the
        // ground for about 0.29 s, so he is in the air after two frames and down again within the
        // next half second.
        character.ClipVel = {10, 5, 0};
        character.Speed = 10;
        Walk(2);
        EXPECT_FALSE(character.OnSurface);
        Walk(static_cast<int>(0.5f / seconds));
        EXPECT_TRUE(character.CanStay) << "in frames of " << seconds;
    }
}

TEST_F(GroundMovement, KeepsCamerasOffTheGround)
{
    Lay([](float) { return 0.0f; });
    vec3 camera(0), end, normal;
    float fraction = 0;
    EXPECT_TRUE(ZoCollision::CameraTrace(AWAY + vec3(0, 5, 0), {0, -10, 0}, camera.x, camera.y, camera.z, fraction));
    // The camera stops at 5 - 4.599 = 0.401, farther from a height map than the 0.2 it keeps from
    // hulls.
    EXPECT_NEAR(fraction, 0.4599f, 1e-4f);
    EXPECT_NEAR(camera.y, 0.401f, 1e-3f);
    // Far over a long way, on a map that is larger than the last one.
    EXPECT_TRUE(ZoCollision::AABBTrace(AWAY + vec3(-19, 2, 0), vec3(1), {38, -1.1f, 0}, end, fraction));
    // The underside of the box starts 1 above the ground and sinks by 1.1 over the whole way. It
    // touches after 1 / 1.1 = 0.909 of it, at -19 + 34.5 = 15.5.
    EXPECT_NEAR(end.x - AWAY.x, 15.5f, 0.1f);

    Lay([](float) { return 3.0f; });
    EXPECT_TRUE(ZoCollision::VertAABBTrace(AWAY + vec3(1, 9, 2), vec3(0.5f), end, normal));
    EXPECT_NEAR(end.y, 3.501f, 1e-3f);
    // Below the ground a sweep ends where it starts.
    EXPECT_TRUE(ZoCollision::AABBTrace(AWAY + vec3(0, 1, 0), vec3(1), {0, 9, 0}, end, fraction));
    // The sweep leads upwards and would leave the ground, yet it is held at its start.
    EXPECT_EQ(fraction, 0);
}

TEST_F(Movement, IsDrivenByScripts)
{
    script::State& state = script::State::Create();
    // Scripts get as extra results what C++ callers receive through references, so the numbers
    // passed to CameraTrace come back replaced. The first step matches GathersSpeedOnTheGround,
    // and the traces match those of TracesBoxesAndCameras.
    state.Run(R"(
        move = HostMoveCD()
        move.Center, move.Extents, move.TPNormal = vec3(500.3, 0.9, 0), vec3(0.4, 0.9, 0.4), vec3(0, 1, 0)
        move.VelDirH, move.Speed, move.TimeSec = vec3(1, 0, 0), 5, 0.033
        ZoCollision.HostGroundMove(move)
        local x, y, z = move:GetCenter()

        local start, down = vec3(500, 5, 0), vec3(0, -10, 0)
        local hit, stop, fraction = ZoCollision.AABBTrace(start, vec3(1, 1, 1), down)
        local camera, cx, cy, cz, cf = ZoCollision.CameraTrace(start, down, 7, 8, 9, 1)
        found = string.format("%.2f %.2f, %s %.2f %.2f, %s %.2f %.2f", x, y, hit, stop.y, fraction, camera, cy, cf)
    )");
    EXPECT_EQ(state.Globals().Get<std::string>(std::string("found")), "500.35 0.90, true 1.00 0.40, true 0.20 0.48");
    script::State::Close();
}

TEST_F(Movement, TracesBoxesAndCameras)
{
    vec3 end, normal;
    float fraction = 0;
    EXPECT_TRUE(ZoCollision::AABBTrace(AWAY + vec3(0, 5, 0), vec3(1), {0, -10, 0}, end, fraction));
    EXPECT_NEAR(fraction, 0.4f, 1e-4f);
    EXPECT_FALSE(ZoCollision::AABBTrace(AWAY + vec3(0, 5, 0), vec3(1), {10, 0, 0}, end, fraction));
    // Without a hit the end is that of the full way.
    EXPECT_EQ(end, AWAY + vec3(10, 5, 0));
    // Centred at height 0 the box reaches into the floor, so it is stopped before it moves.
    EXPECT_TRUE(ZoCollision::AABBTrace(AWAY, vec3(1), {10, 0, 0}, end, fraction)); // from inside
    EXPECT_EQ(end, AWAY);

    vec3 camera(0);
    EXPECT_TRUE(ZoCollision::CameraTrace(AWAY + vec3(0, 5, 0), {0, -10, 0}, camera.x, camera.y, camera.z, fraction));
    EXPECT_NEAR(camera.y, 0.2f, 1e-3f);
    Put(BoxHull({-1, 0, -1}, {1, 1, 1}));
    // Starts inside the box just put there and still gets its whole way, 0.5 + 3, where AABBTrace
    // would be held.
    EXPECT_FALSE(ZoCollision::AnimCameraTrace(AWAY + vec3(0, 0.5f, 0), {0, 3, 0}, end));
    EXPECT_NEAR(end.y, 3.5f, 1e-3f);
    EXPECT_TRUE(ZoCollision::VertAABBTrace(AWAY + vec3(0, 8, 0), vec3(0.5f), end, normal));
    // The box rests on the new hull, whose top is at 1, and not on the floor below it.
    EXPECT_NEAR(end.y, 1.5f, 1e-3f);
    EXPECT_EQ(normal, vec3(0, 1, 0));
}

} // namespace
