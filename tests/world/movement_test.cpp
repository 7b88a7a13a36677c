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

/// A character on a floor at height 0, and what else stands there.
class Movement : public testing::Test
{
protected:
    Movement()
    {
        ZoCollision::CollisionMap(map);
        Put(BoxHull({-50, -1, -50}, {50, 0, 50}));
        character.Extents = {0.4f, 0.9f, 0.4f};
        character.TimeSec = 0.033f;
        character.Center = {0.3f, 0.9f, 0};
        character.TPNormal = {0, 1, 0};
        character.VelDirH = {1, 0, 0};
        character.Speed = 5;
    }

    void Put(const engine::Ref<ConvexData>& hull)
    {
        auto collide = engine::Make<ZoCollide>();
        collide->AddConvexHullData(hull);
        collide->Transform();
        collide->ID = static_cast<std::uint32_t>(data[0].size());
        data[0][collide->ID] = collide;
        map.ResetCollisionMap();
    }
    /// A ramp up along +x that starts near x = 2.
    void PutRamp(float degrees)
    {
        auto ramp = BoxHull({0, -1, -5}, {20, 0, 5});
        ramp->Transform(engine::Matrix({2, 0, 0}, engine::FromEuler({0, 0, degrees}), vec3(1)));
        Put(ramp);
    }
    void Walk(int steps)
    {
        for (int i = 0; i < steps; ++i)
            ZoCollision::HostGroundMove(character);
    }

    ZoTerrDataDicts data;
    ZoCollisioinMan map{data};
    HostMoveCD character;
};

TEST_F(Movement, FallsAndComesToRest)
{
    character.Center = {0, 3, 0};
    character.TPNormal = vec3(0);
    character.Speed = 0;
    Walk(1);
    EXPECT_NEAR(character.Center.y, 2.99466f, 1e-4f);
    EXPECT_NEAR(character.ClipVel.y, -0.32373f, 1e-4f);
    EXPECT_FALSE(character.OnSurface);
    Walk(60);
    EXPECT_NEAR(character.Center.y, 0.9f, 0.002f);
    EXPECT_EQ(character.TPNormal, vec3(0, 1, 0));
    EXPECT_TRUE(character.CanStay);
    EXPECT_TRUE(character.Blocked);
}

TEST_F(Movement, GathersSpeedOnTheGround)
{
    for (float x : {0.35445f, 0.46335f, 0.6267f, 0.7917f})
    {
        Walk(1);
        EXPECT_NEAR(character.Center.x, x, 0.002f);
        EXPECT_NEAR(character.Center.y, 0.9f, 0.002f);
    }
    EXPECT_NEAR(character.MoveDist, 0.165f, 0.002f);
}

TEST_F(Movement, ClimbsLowSteps)
{
    Put(BoxHull({2, 0, -5}, {20, 0.49f, 5}));
    Walk(30);
    EXPECT_NEAR(character.Center.y, 1.39f, 0.002f);
    EXPECT_GT(character.Center.x, 3);
}

TEST_F(Movement, StopsAtHighSteps)
{
    Put(BoxHull({2, 0, -5}, {20, 0.51f, 5}));
    Walk(30);
    EXPECT_NEAR(character.Center.x, 1.6f, 0.002f);
    EXPECT_NEAR(character.Center.y, 0.9f, 0.002f);
    EXPECT_TRUE(character.Blocked);
}

TEST_F(Movement, ClimbsGentleRampsOnly)
{
    PutRamp(44);
    Walk(60);
    EXPECT_GT(character.Center.y, 3);

    data[0].erase(1);
    character.Center = {0.3f, 0.9f, 0};
    PutRamp(46);
    Walk(60);
    EXPECT_LT(character.Center.y, 1.5f);
}

TEST_F(Movement, SlidesAlongWalls)
{
    Put(BoxHull({1, 0, -20}, {2, 5, 20}));
    character.VelDirH = glm::normalize(vec3(1, 0, 1));
    Walk(30);
    EXPECT_NEAR(character.Center.x, 0.6f, 0.01f);
    EXPECT_GT(character.Center.z, 2);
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
    EXPECT_TRUE(log.starts_with("mv.Start = (0.46335f, ")) << log;
    EXPECT_NE(log.find("\nDo WalkMove ----"), std::string::npos) << log;
    EXPECT_NE(log.find("\nRetrieveSupportPlane Can Support\n"), std::string::npos) << log;
}

/// The same character on a height map.
class GroundMovement : public Movement
{
protected:
    GroundMovement()
    {
        data[0].clear();
        map.ResetCollisionMap();
        ZoCollision::Terrain(terrain);
    }

    void Lay(float (*height)(float x))
    {
        ground::Map hills{40, 40, 8, 1, {}};
        for (int i = 0; i < 41 * 41; ++i)
            hills.heights.push_back(height(static_cast<float>(i % 41) - 20));
        ASSERT_TRUE(ground::Load(terrain, hills));
    }

    ZoTerrain terrain;
};

TEST_F(GroundMovement, FallsRestsAndWalksOnLevelGround)
{
    Lay([](float) { return 0.0f; });
    character.Center = {0.3f, 3, 0};
    character.TPNormal = vec3(0);
    character.Speed = 0;
    Walk(60);
    EXPECT_NEAR(character.Center.y, 0.901f, 1e-4f);
    EXPECT_EQ(character.TPNormal, vec3(0, 1, 0));
    character.Speed = 5;
    for (float x : {0.35445f, 0.46335f, 0.6267f, 0.7917f})
    {
        Walk(1);
        EXPECT_NEAR(character.Center.x, x, 0.002f);
        EXPECT_NEAR(character.Center.y, 0.901f, 0.001f);
    }
}

TEST_F(GroundMovement, ClimbsWhatIsNotTooSteep)
{
    character.Center = {-2, 0.901f, 0};
    Lay([](float x) { return x > 0 ? x * std::tan(glm::radians(44.0f)) : 0; });
    Walk(60);
    EXPECT_GT(character.Center.x, 3);
    EXPECT_GT(character.Center.y, 3);

    character.Center = {-2, 0.901f, 0};
    character.TPNormal = {0, 1, 0};
    Lay([](float x) { return x > 0 ? x * std::tan(glm::radians(46.0f)) : 0; });
    Walk(60);
    EXPECT_LT(character.Center.x, 0.01f);
    EXPECT_TRUE(character.Blocked);
}

TEST_F(GroundMovement, KeepsCamerasOffTheGround)
{
    Lay([](float) { return 0.0f; });
    vec3 camera(0), end, normal;
    float fraction = 0;
    EXPECT_TRUE(ZoCollision::CameraTrace({0, 5, 0}, {0, -10, 0}, camera.x, camera.y, camera.z, fraction));
    EXPECT_NEAR(fraction, 0.4599f, 1e-4f);
    EXPECT_NEAR(camera.y, 0.401f, 1e-3f);
    // Far over a long way, on a map that is larger than the last one.
    EXPECT_TRUE(ZoCollision::AABBTrace({-19, 2, 0}, vec3(1), {38, -1.1f, 0}, end, fraction));
    EXPECT_NEAR(end.x, 15.5f, 0.1f);

    Lay([](float) { return 3.0f; });
    EXPECT_TRUE(ZoCollision::VertAABBTrace({1, 9, 2}, vec3(0.5f), end, normal));
    EXPECT_NEAR(end.y, 3.501f, 1e-3f);
    // Below the ground a sweep ends where it starts.
    EXPECT_TRUE(ZoCollision::AABBTrace({0, 1, 0}, vec3(1), {0, 9, 0}, end, fraction));
    EXPECT_EQ(fraction, 0);
}

TEST_F(Movement, IsDrivenByScripts)
{
    script::State& state = script::State::Create();
    state.Run(R"(
        move = HostMoveCD()
        move.Center, move.Extents, move.TPNormal = vec3(0.3, 0.9, 0), vec3(0.4, 0.9, 0.4), vec3(0, 1, 0)
        move.VelDirH, move.Speed, move.TimeSec = vec3(1, 0, 0), 5, 0.033
        ZoCollision.HostGroundMove(move)
        local x, y, z = move:GetCenter()

        local start, down = vec3(0, 5, 0), vec3(0, -10, 0)
        local hit, stop, fraction = ZoCollision.AABBTrace(start, vec3(1, 1, 1), down)
        local camera, cx, cy, cz, cf = ZoCollision.CameraTrace(start, down, 7, 8, 9, 1)
        found = string.format("%.2f %.2f, %s %.2f %.2f, %s %.2f %.2f", x, y, hit, stop.y, fraction, camera, cy, cf)
    )");
    EXPECT_EQ(state.Globals().Get<std::string>(std::string("found")), "0.35 0.90, true 1.00 0.40, true 0.20 0.48");
    script::State::Close();
}

TEST_F(Movement, TracesBoxesAndCameras)
{
    vec3 end, normal;
    float fraction = 0;
    EXPECT_TRUE(ZoCollision::AABBTrace({0, 5, 0}, vec3(1), {0, -10, 0}, end, fraction));
    EXPECT_NEAR(fraction, 0.4f, 1e-4f);
    EXPECT_FALSE(ZoCollision::AABBTrace({0, 5, 0}, vec3(1), {10, 0, 0}, end, fraction));
    EXPECT_EQ(end, vec3(10, 5, 0));
    EXPECT_TRUE(ZoCollision::AABBTrace({0, 0, 0}, vec3(1), {10, 0, 0}, end, fraction)); // from inside
    EXPECT_EQ(end, vec3(0));

    vec3 camera(0);
    EXPECT_TRUE(ZoCollision::CameraTrace({0, 5, 0}, {0, -10, 0}, camera.x, camera.y, camera.z, fraction));
    EXPECT_NEAR(camera.y, 0.2f, 1e-3f);
    Put(BoxHull({-1, 0, -1}, {1, 1, 1}));
    EXPECT_FALSE(ZoCollision::AnimCameraTrace({0, 0.5f, 0}, {0, 3, 0}, end));
    EXPECT_NEAR(end.y, 3.5f, 1e-3f);
    EXPECT_TRUE(ZoCollision::VertAABBTrace({0, 8, 0}, vec3(0.5f), end, normal));
    EXPECT_NEAR(end.y, 1.5f, 1e-3f);
    EXPECT_EQ(normal, vec3(0, 1, 0));
}

} // namespace
