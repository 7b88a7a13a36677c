/*
 * Builds navigation meshes from terrain and box hulls, loads their bytes into ZoDetourMan and
 * checks paths, rays, heights and closed ground against the known shapes. The fixture prepares one
 * mesh but leaves loading to the test, so a test can damage the bytes first or ask without any
 * mesh. One larger test walks a colliding character along the paths found. The last tests
 * overwrite bytes of the file and expect either a refusal or queries that still come to an end.
 */
#include "engine/core/console.h"
#include "ground.h"
#include "shapes.h"
#include "tools/pack/navmesh.h"
#include "world/collision/hostmovecd.h"
#include "world/collision/zocollide.h"
#include "world/navigation/idetoursender.h"
#include "world/navigation/zodetourman.h"
#include "world/zocollisioinman.h"
#include "world/zocollision.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <limits>

using engine::vec3;

namespace
{

// A sender whose flags a test may change between queries. With 0 no ground counts as near, so even
// a start in the open is refused.
struct Walker : IDetourSender
{
    int flags = 15;
    int GetMotionAilityFlags() override { return flags; }
};

/// Level ground of 32 by 24 with a house in the middle and a high platform in the north-east.
class Navigation : public testing::Test
{
protected:
    Navigation()
    {
        // The house spans x -4 to 4 and z -6 to 6, the platform x 10 to 15 and z 6 to 11 with its
        // top at y 3.
        hulls = {shapes::BoxHull({-4, -1, -6}, {4, 3, 6}), shapes::BoxHull({10, -1, 6}, {15, 3, 11})};
        // The ASSERT macros do not compile in a constructor, hence EXPECT.
        EXPECT_TRUE(ground::Load(terrain, {24, 32, 8, 1, std::vector<float>(25 * 33)}));
        mesh = BuildNavMesh(terrain, hulls);
    }

    bool Load(const std::string& bytes) { return paths.LoadNavMesh(std::as_bytes(std::span(bytes))); }
    int Find(const vec3& from, const vec3& to) { return paths.FindStraightPath(&walker, from, to, corners); }

    ZoTerrain terrain;
    std::vector<engine::Ref<ConvexData>> hulls;
    std::string mesh;
    // The order matters, as members are constructed in it: brushes takes data, and paths takes
    // brushes. What a test puts into data later reaches brushes through ResetCollisionMap.
    ZoTerrDataDicts data;
    ZoCollisioinMan brushes{data};
    ZoDetourMan paths{brushes};
    Walker walker;
    std::vector<vec3> corners;
};

TEST_F(Navigation, LeadsAroundTheHouse)
{
    ASSERT_TRUE(Load(mesh));
    EXPECT_EQ(Find({-10, 0, -2}, {10, 0, -2}), ZoDetourMan::DT_SUCCESS);
    ASSERT_GE(corners.size(), 3u);
    // The start is not listed, so the first corner is already the turn at the house. The mesh
    // keeps about 0.6 away from walls: -4 - 0.6 = -4.6 in x, and -6 - 0.6 = -6.6 in z.
    EXPECT_NEAR(corners[0].x, -4.6f, 0.1f);
    for (std::size_t i = 0; i + 1 < corners.size(); ++i)
        EXPECT_NEAR(corners[i].z, -6.6f, 0.1f); // along the south side
    // The height is compared with itself, so that only x and z have to be met.
    EXPECT_EQ(corners.back(), vec3(10, corners.back().y, -2));
    EXPECT_TRUE(paths.CheckPass(&walker, {-10, 0, -2}, {10, 0, -2}));

    EXPECT_EQ(Find({-10, 0, 2}, {-9.5f, 0, 2.5f}), ZoDetourMan::DT_SUCCESS);
    ASSERT_EQ(corners.size(), 1u);
    EXPECT_NEAR(corners[0].x, -9.5f, 1e-5f);

    // Up on the platform no way leads.
    EXPECT_EQ(Find({6, 0, 8}, {12.5f, 3, 8.5f}), ZoDetourMan::DT_SUCCESS);
    // Success does not mean arrival: the path ends short of the platform, which begins at x 10.
    // CheckPass tells the two apart.
    EXPECT_LT(corners.back().x, 10);
    EXPECT_FALSE(paths.CheckPass(nullptr, {6, 0, 8}, {12.5f, 3, 8.5f}));

    EXPECT_EQ(Find({30, 0, 0}, {0, 0, 8}), ZoDetourMan::DT_ERR_NO_NEAR_START);
    EXPECT_EQ(Find({8, 0, 0}, {0, 30, 8}), ZoDetourMan::DT_ERR_NO_NEAR_END);
    walker.flags = 0;
    EXPECT_EQ(Find({8, 0, 0}, {9, 0, 0}), ZoDetourMan::DT_ERR_NO_NEAR_START);
}

TEST_F(Navigation, LeadsThroughADoor)
{
    // The door is 1.6 wide, and with 0.6 kept free on both sides only 0.4 is left to pass. So
    // narrow a strip has to survive at each of these positions.
    for (const float middle : {0.0f, 0.05f, 0.1f})
    {
        hulls = {shapes::BoxHull({-0.2f, -1, middle + 0.8f}, {0.2f, 3, 12}),
                 shapes::BoxHull({-0.2f, -1, -12}, {0.2f, 3, middle - 0.8f})};
        ASSERT_TRUE(Load(BuildNavMesh(terrain, hulls)));
        EXPECT_TRUE(paths.CheckPass(&walker, {-10, 0, -5}, {10, 0, 5})) << middle;
    }
}

/// On a map of many tiles: houses at every angle stand half a kilometre out and at its end.
TEST(NavigationFarOut, LeadsTheCharacterPastHouses)
{
    ZoTerrain terrain;
    // 16 by 1040 cells of size 4 reach from z -32 to 32 and from x -2080 to 2080. A grid has one
    // more vertex than cells each way, hence 17 * 1041.
    ASSERT_TRUE(ground::Load(terrain, {16, 1040, 8, 4, std::vector<float>(17 * 1041)}));
    std::vector<engine::Ref<ConvexData>> hulls;
    const auto collide = engine::Make<ZoCollide>();
    shapes::Dice dice(1);
    for (float middle : {500.0f, 1990.0f})
        for (int i = 0; i < 60; ++i)
        {
            // A house reaches at most sqrt(5), about 2.24, from its centre, so with centres within
            // z 26 a strip along both edges stays free.
            const vec3 place = dice.Vector({middle - 70, 0, -26}, {middle + 70, 0, 26});
            const auto& hull = hulls.emplace_back(shapes::BoxHull({-2, -1, -1}, {2, 5, 1}));
            hull->Transform(engine::Matrix(place, engine::FromEuler({0, dice.Number(0, 180), 0}), vec3(1)));
            collide->AddConvexHullData(hull);
        }
    collide->Transform();
    ZoTerrDataDicts data;
    data[0][1] = collide;
    ZoCollisioinMan brushes(data);
    brushes.ResetCollisionMap();
    // HostGroundMove below is given only the character, so the ground and the brushes have to be
    // set here first.
    ZoCollision::Terrain(terrain);
    ZoCollision::CollisionMap(brushes);
    ZoDetourMan paths(brushes);
    const std::string mesh = BuildNavMesh(terrain, hulls);
    ASSERT_TRUE(paths.LoadNavMesh(std::as_bytes(std::span(mesh))));
    EXPECT_TRUE(paths.CheckPass(nullptr, {-2070, 0, 0}, {2075, 0, 0}));

    for (float middle : {500.0f, 1990.0f})
        for (float z = -28; z <= 28; z += 4)
        {
            HostMoveCD character;
            character.Extents = {0.4f, 0.9f, 0.4f};
            // Half the height plus 0.001 puts the feet just above the ground.
            character.Center = {middle - 80, 0.901f, z};
            character.Speed = 5;
            character.TimeSec = 0.033f;
            std::vector<vec3> corners;
            ASSERT_EQ(paths.FindStraightPath(nullptr, character.Center, {middle + 80, 0, -z}, corners), 0);
            float length = 0;
            int steps = 0;
            for (const vec3& corner : corners)
            {
                // Worked out anew at each call, and without the height, since the centre is 0.9
                // above the ground.
                const auto way = [&] { return vec3(corner.x - character.Center.x, 0, corner.z - character.Center.z); };
                // A step covers 5 * 0.033 = 0.165, less than the 0.2 that counts as arrival, so
                // the character does not keep jumping over a corner. The length grows once for
                // each corner, while steps counts over the whole path and stops a stuck character
                // at 3000.
                for (length += glm::length(way()); glm::length(way()) > 0.2f && steps < 3000; ++steps)
                {
                    character.VelDirH = glm::normalize(way());
                    ZoCollision::HostGroundMove(character);
                }
            }
            // A path of 160 allows 169 of walking, about 1024 steps. A character stuck at a wall
            // goes on to 3000 steps, which count as 495.
            EXPECT_LT(static_cast<float>(steps) * 0.033f * 5, length * 1.05f + 1) << middle << ' ' << z;
        }
}

TEST_F(Navigation, LooksAlongTheGround)
{
    ASSERT_TRUE(Load(mesh));
    vec3 hit;
    // Raycast returns 0 when something stops the ray and 1 when it gets to the end; hit receives
    // the place in both cases.
    EXPECT_EQ(paths.Raycast(&walker, {-10, 0, 0}, {0, 0, 0}, hit), 0);
    EXPECT_NEAR(hit.x, -4.6f, 0.1f);
    EXPECT_EQ(paths.Raycast(&walker, {-10, 0, 0}, {-10, 0, 5}, hit), 1);
    EXPECT_EQ(hit, vec3(-10, 0, 5));
    EXPECT_NEAR(paths.RaycastDistance(&walker, {-8, 0, 0}, {0, 0, 1}), 10, 1e-4f);
    EXPECT_NEAR(paths.GetHeight(&walker, {-10, 1, 0}), 0, 0.15f);
    EXPECT_TRUE(paths.IsPositionWalkable(&walker, {-10, 0, 0}));
    EXPECT_FALSE(paths.IsPositionWalkable(&walker, {-40, 0, 0}));
}

TEST_F(Navigation, FindsNothingNearWhereTilesCannotBeCounted)
{
    ASSERT_TRUE(Load(mesh));
    const vec3 home(-10, 0, 0), everywhere(1e9f);
    // A float beyond the range of int, or NaN, has no defined conversion to int in C++, so such
    // places need an answer of their own.
    for (const float far : {1e11f, -1e11f, std::numeric_limits<float>::infinity(), NAN})
        for (const vec3& place : {vec3(far, 0, 0), vec3(0, 0, far)})
        {
            EXPECT_EQ(Find(place, home), ZoDetourMan::DT_ERR_NO_NEAR_START) << far;
            EXPECT_EQ(Find(home, place), ZoDetourMan::DT_ERR_NO_NEAR_END) << far;
            EXPECT_EQ(paths.RaycastDistance(nullptr, place, {1, 0, 0}), 0) << far;
        }
    EXPECT_FALSE(paths.CheckPass(nullptr, home, home, &everywhere));

    // The four bytes at 12 belong to the origin of the mesh. Such a file still loads, but home is
    // no longer found on it.
    for (const float origin : {1e30f, NAN})
    {
        std::string damaged = mesh;
        std::memcpy(&damaged[12], &origin, 4);
        EXPECT_TRUE(Load(damaged));
        EXPECT_FALSE(paths.IsPositionWalkable(nullptr, home));
    }
}

TEST_F(Navigation, ClosesWhatBrushesCover)
{
    ASSERT_TRUE(Load(mesh));
    std::vector<std::vector<vec3>> outlines;
    paths.GetNavPoints(outlines, true);
    const std::size_t all = outlines.size();
    EXPECT_GT(all, 4u);

    auto collide = engine::Make<ZoCollide>();
    collide->AddConvexHullData(shapes::BoxHull({5, -1, -12}, {16, 5, 12}));
    collide->Transform();
    data[0][1] = collide;
    // Closing needs the brushes in place: the collide is transformed, entered in data and taken in
    // here before ProcessPolysByBrush asks for it. Afterwards no open polygon may have a corner at
    // x 5 or beyond, where the box begins.
    brushes.ResetCollisionMap();
    paths.ProcessPolysByBrush(0.1f);
    paths.GetNavPoints(outlines, true);
    EXPECT_LT(outlines.size(), all);
    EXPECT_FALSE(outlines.empty());
    for (const auto& outline : outlines)
        for (const vec3& corner : outline)
            EXPECT_LT(corner.x, 5);
    // With false the closed polygons are listed as well, so closing must not have removed them.
    paths.GetNavPoints(outlines, false);
    EXPECT_EQ(outlines.size(), all);
    EXPECT_EQ(Find({10, 0, 0}, {-10, 0, 0}), ZoDetourMan::DT_ERR_NO_NEAR_START);
}

TEST_F(Navigation, AnswersWithoutAMesh)
{
    std::vector<std::vector<vec3>> outlines(2);
    vec3 hit;
    const auto isEmpty = [&]
    {
        // Filled first, so that an empty list proves that Find cleared it. Find also has to stand
        // before corners.empty() in the chain below, as && goes from left to right.
        corners.resize(3);
        paths.GetNavPoints(outlines, false);
        paths.ProcessPolysByBrush(1);
        return Find({-10, 0, 0}, {9, 0, 0}) == ZoDetourMan::DT_ERR_NO_MESH && corners.empty() && outlines.empty() &&
               !paths.CheckPass(&walker, {-10, 0, 0}, {9, 0, 0}) && paths.GetHeight(nullptr, {}) == 0 &&
               paths.Raycast(nullptr, {}, {1, 0, 0}, hit) == -1;
    };
    EXPECT_TRUE(isEmpty());
    for (int place : {0, 4, 32, 36}) // mark, version, sizes
    {
        std::string damaged = mesh;
        // The top byte of a little-endian number, which makes the field at least 0x70000000.
        damaged[place + 3] = '\x70';
        // Loading the intact mesh before each damaged one shows that a refused file also drops the
        // mesh that was there.
        ASSERT_TRUE(Load(mesh));
        EXPECT_FALSE(Load(damaged)) << place;
        EXPECT_TRUE(isEmpty());
    }
    // Nothing, part of the header, a header without its last four bytes, and a tile that lacks one
    // byte.
    for (std::size_t length : {std::size_t{0}, std::size_t{20}, std::size_t{44}, mesh.size() - 1})
        EXPECT_FALSE(Load(mesh.substr(0, length))) << length;
}

/// Whatever a file holds, every query ends and nothing outside of it is touched; the sanitizers watch.
TEST_F(Navigation, RefusesSizesThatNoQueryWouldSurvive)
{
    engine::Console::Recording console;
    const auto with = [&](std::size_t place, auto first, auto second)
    {
        std::string damaged = mesh;
        std::memcpy(&damaged[place], &first, 4);
        std::memcpy(&damaged[place + 4], &second, 4);
        return damaged;
    };
    // The pairs at 32 multiply to 2^16 * 2^24 = 2^40 and 2^10 * 2^23 = 2^33, both past 32 bits.
    for (const std::string& damaged :
         {with(24, 1e-7f, 1e-7f), with(24, 0.5f, 0.5f), with(24, 1e20f, 1e20f), with(32, 65536, 1 << 24),
          with(32, 1024, 1 << 23)})
        EXPECT_FALSE(Load(damaged));
}

TEST_F(Navigation, SurvivesDamagedTiles)
{
    engine::Console::Recording console;
    shapes::Dice dice(3);
    constexpr std::size_t TILE = 48;
    std::string cut = mesh.substr(0, mesh.size() - 400), jump = mesh + std::string(36, '\0');
    jump[TILE + 52] = 1; // one way off the mesh, which calls a piece of ground its own
    for (std::string* damaged : {&cut, &jump})
    {
        // The four bytes before the tile hold its length. They are made to agree with the new
        // size, so that the damage has to be noticed in the tile itself. Load then accepts the
        // file but leaves the tile out, which gives no near start instead of no mesh.
        const auto size = static_cast<std::int32_t>(damaged->size() - TILE);
        std::memcpy(damaged->data() + TILE - 4, &size, 4);
        EXPECT_TRUE(Load(*damaged));
        EXPECT_EQ(Find({-10, 0, 0}, {9, 0, 0}), ZoDetourMan::DT_ERR_NO_NEAR_START); // without its only tile
    }
    for (int i = 0; i < 8000; ++i)
    {
        std::string damaged = mesh;
        // Odd rounds aim at the first 100 bytes of the tile, even ones at the whole tile.
        const auto place = static_cast<std::size_t>(dice.Number(TILE, i % 2 ? TILE + 100.0f : damaged.size()));
        damaged[place] = static_cast<char>(dice.Number(0, 256) - 128);
        // What Load accepts has to survive a path, 132 rays and the closing; the answers
        // themselves do not matter.
        if (Load(damaged))
        {
            Find({-10, 0, -2}, {10, 0, -2});
            vec3 hit;
            for (float x = -11; x < 12; x += 2)
                for (float z = -15; z < 16; z += 3)
                    paths.Raycast(nullptr, {x, 0, z}, {-x + 1, 0, -z}, hit);
            paths.ProcessPolysByBrush(0);
        }
    }
}

} // namespace
