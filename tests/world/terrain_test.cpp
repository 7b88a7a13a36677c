/*
 * Checks ZoTerrain and its height map against maps small enough to work out by hand, and against a
 * plain search through every triangle. A Map is loaded through ground, after which heights,
 * normals, rays, saving and face lists are compared. Heights lie row by row from north to south,
 * and each cell is split from its north-west to its south-east corner; the expected numbers rest
 * on both. A refused load has to leave the earlier ground in place.
 */
#include "ground.h"
#include "shapes.h"
#include "world/collision/zocollisionutil.h"
#include "world/collision/zoraytrace.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

using engine::vec3;
using ground::Map;

namespace
{

/// Heights 0 to 8 on two by two cells of size 2.
Map Example()
{
    // Rows, columns, side of a block, side of a cell. The vertices lie at -2, 0 and 2 on both
    // axes, with heights 0 1 2 in the north at z 2, then 3 4 5, then 6 7 8 at z -2.
    Map map{2, 2, 4, 2, {}};
    for (int i = 0; i < 9; ++i)
        map.heights.push_back(static_cast<float>(i));
    return map;
}

TEST(Terrain, KnowsTheGroundBelowAPlace)
{
    ZoTerrain terrain;
    ASSERT_TRUE(ground::Load(terrain, Example()));
    struct
    {
        // At x -1.5 and z 0.5 the cell has the corners 0, 1, 3 and 4. A quarter to the east and
        // three quarters to the south give 0.25 * 1 + 0.75 * 3 = 2.5. The height rises by 0.5 per
        // unit of x and falls by 1.5 per unit of z, so the normal points along (-0.5, 1, 1.5),
        // which is (-2, 4, 6) before scaling.
        float x, z, height;
        vec3 normal;
    } cases[] = {
        {-1, 1, 2, vec3(-2, 4, 6) / std::sqrt(56.0f)}, // on the line between two triangles
        {-1.5f, 0.5f, 2.5f, vec3(-2, 4, 6) / std::sqrt(56.0f)},
        {0, 0, 4, vec3(-2, 4, 6) / std::sqrt(56.0f)}, // a vertex
        {2, 0, 0, {0, 1, 0}},                         // the east edge lies outside
        {0, -2, 0, {0, 1, 0}},                        // the south edge too
        {-2.1f, 1, 0, {0, 1, 0}},
        {std::numeric_limits<float>::infinity(), 1, 0, {0, 1, 0}},
        {1e30f, -1e30f, 0, {0, 1, 0}},
    };
    for (const auto& [x, z, height, normal] : cases)
    {
        vec3 found;
        EXPECT_NEAR(terrain.GetPosHeight({x, 77, z}, found), height, 1e-5f) << x << " " << z;
        EXPECT_TRUE(engine::Near(found, normal)) << engine::ToText(found);
    }
    terrain.UnLoad();
    vec3 normal;
    EXPECT_EQ(terrain.GetPosHeight({-1, 0, 1}, normal), 0);
    EXPECT_EQ(normal, vec3(0, 1, 0));
}

TEST(Terrain, HasNoCracksAlongItsGridLines)
{
    // These sizes have no exact float, so size * line may come out a little to either side of the
    // grid line, where a ray could slip between two cells. Lines up to 250 stay inside the map,
    // whose edge is at 256.
    for (const float size : {1.3f, 0.7f, 3.1f})
    {
        ZoTerrain terrain;
        ASSERT_TRUE(ground::Load(terrain, Map{512, 512, 32 * size, size, std::vector<float>(513 * 513, 1)}));
        float fraction = 0;
        vec3 normal;
        for (int line = -250; line <= 250; ++line)
            for (const vec3 at : {vec3(size * line, 2, 0.4f), vec3(0.4f, 2, size * line), vec3(size * line, 2, size)})
                ASSERT_TRUE(terrain.CollideHMap().Trace(at, {0, -3, 0}, fraction, normal)) << engine::ToText(at);
        EXPECT_FALSE(terrain.CollideHMap().Trace({1, 20, 2}, {0, -100, std::nanf("")}, fraction, normal));
    }
}

TEST(Terrain, RefusesDamagedMapsAndKeepsItsGround)
{
    constexpr float INFINITE = std::numeric_limits<float>::infinity();
    ZoTerrain terrain;
    ASSERT_TRUE(ground::Load(terrain, Example()));
    const Map damaged[] = {
        {-1, 2, 4, 2, {1}},       {2, -1, 4, 2, {1}},
        {2, 2, 4, 0, {1}},        {2, 2, 0, 2, {1}},
        {2, 2, 4, -2, {1}},       {2, 2, 1, 2, {1}}, // blocks smaller than a cell
        {2, 2, INFINITE, 2, {1}}, {2, 2, 4, std::nanf(""), {1}},
        {2, 2, 4, 2, {INFINITE}}, {2000000000, 2000000000, 4, 2, {1}},
        {30000, 30000, 4, 2, {}}, {1022, 1022, 1, 1, {}}, // a million blocks from 24 bytes
    };
    for (const Map& map : damaged)
        EXPECT_FALSE(ground::Load(terrain, map));
    // 24 bytes come before the heights: the first four lengths end within them, and 40 ends among
    // the heights.
    for (std::size_t length : {0, 3, 10, 23, 40})
        EXPECT_FALSE(ground::LoadBytes(terrain, Example().Bytes().substr(0, length))) << length;
    std::string negative = Example().Bytes();
    // The top byte of the last number before the heights, which thereby becomes negative.
    negative[23] = '\xff';
    EXPECT_FALSE(ground::LoadBytes(terrain, negative));
    vec3 normal;
    EXPECT_EQ(terrain.GetPosHeight({-1, 0, 1}, normal), 2);

    Map part = Example();
    // Vertices 7 and 8 are gone. The cell around (-1, 1) uses 0, 1, 3 and 4 and still gives 2,
    // while the one around (-1, -1) needs 7 and answers 0 instead of 5.
    part.heights.resize(7); // some missing at the end: the rest answers
    ASSERT_TRUE(ground::Load(terrain, part));
    EXPECT_EQ(terrain.GetPosHeight({-1, 0, 1}, normal), 2);
    EXPECT_EQ(terrain.GetPosHeight({-1, 0, -1}, normal), 0);
}

TEST(Terrain, SavesWhatItsBlocksHold)
{
    // Blocks of two cells leave the last column out of one block, but not its heights.
    Map map{3, 3, 4, 2, {}};
    for (int i = 0; i < 16; ++i)
        map.heights.push_back(static_cast<float>(i) * 0.5f);
    ZoTerrain terrain;
    ASSERT_TRUE(ground::Load(terrain, map));
    // Vertex 4 is the middle of a block of three by three vertices, so row 1 and column 1. The
    // whole map has four vertices in a row, which makes it 1 * 4 + 1 = 5 there, at x 2 * (1 - 1.5)
    // = -1 and z 1.
    terrain.GetBlockData(0)->SetVertPos(4, {-1, 70, 1});
    terrain.GetBlockData(0)->SetHeight(0, {-3, 80, 3});
    map.heights[5] = 70;
    map.heights[0] = 80;

    std::string bytes(map.Bytes().size(), '\0');
    ZoBinaryFile file;
    ASSERT_TRUE(file.OpenWriter(std::as_writable_bytes(std::span(bytes))));
    EXPECT_TRUE(terrain.CollideHMap().Save(&file));
    EXPECT_EQ(bytes, map.Bytes());
}

TEST(Terrain, ListsTheFacesOfAnArea)
{
    ZoTerrain terrain;
    ASSERT_TRUE(ground::Load(terrain, Example()));
    std::vector<vec3> vertices(9);
    std::vector<std::int32_t> triangles;
    ASSERT_TRUE(terrain.CollideHMap().GetFacesOfArea({-1, 0, 1}, 1, 1, vertices, triangles));
    // Vertices count row by row within the area: 0 north-west, 1 north-east, 2 south-west, 3
    // south-east.
    EXPECT_EQ(triangles, (std::vector<std::int32_t>{0, 1, 3, 0, 3, 2}));
    EXPECT_EQ(vertices[3], vec3(0, 4, 0));

    // Nine cells are asked for, but the map has four. The list still has 9 * 6 = 54 indices, of
    // which the first 24 describe cells. Room for only two vertices is no failure.
    ASSERT_TRUE(terrain.CollideHMap().GetFacesOfArea({1, 0, -1}, 3, 3, std::span(vertices).first(2), triangles));
    EXPECT_EQ(triangles.size(), 54u);
    EXPECT_EQ(triangles[23], 7); // the last of four cells
    EXPECT_EQ(triangles[24], 0);
    EXPECT_FALSE(terrain.CollideHMap().GetFacesOfArea({9, 0, -9}, 1, 1, vertices, triangles));
}

/// The nearest triangle that the ray meets from above, each asked in turn and perhaps made larger.
bool TraceAll(const ZoCollideHMap& map, const vec3& start, const vec3& delta, float more, float& fraction)
{
    const int columns = map.NumTotalGridCol(), rows = map.NumTotalGridRow();
    const auto vertex = [&](int row, int column)
    {
        const float size = map.GridSize();
        return vec3(size * (static_cast<float>(column) - static_cast<float>(columns) * 0.5f),
                    map.HeightMap()[row * (columns + 1) + column],
                    size * (static_cast<float>(rows) * 0.5f - static_cast<float>(row)));
    };
    // Above the 1 that a hit can have at most, so it still stands at 2 when nothing was met.
    fraction = 2;
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
        {
            const vec3 nw = vertex(row, column), ne = vertex(row, column + 1), se = vertex(row + 1, column + 1),
                       sw = vertex(row + 1, column);
            for (const auto& [b, c] : {std::pair(ne, se), std::pair(se, sw)})
            {
                vec3 point;
                // The first corner moves back against both edges and the other two move on along
                // theirs, each by the share more; 0 leaves the triangle as it is.
                float reached = 0;
                if (ZoCollisionUtil::RayToTriangle(start, delta, nw - (b + c - nw * 2.0f) * more, b + (b - nw) * more,
                                                   c + (c - nw) * more, point, false, reached))
                    fraction = std::min(fraction, reached);
            }
        }
    return fraction <= 1;
}

class TerrainRays : public testing::TestWithParam<float>
{
};

TEST_P(TerrainRays, HitWhatEveryTriangleAskedInTurnHits)
{
    ZoTerrain terrain;
    const Map map = ground::Hills(24, 20, 4, GetParam());
    ASSERT_TRUE(ground::Load(terrain, map));
    shapes::Dice dice(5);
    const float reach = 14 * GetParam();
    int hits = 0;
    for (int i = 0; i < 5000; ++i)
    {
        const vec3 start = dice.Vector({-reach, -2, -reach}, {reach, 12, reach});
        vec3 delta = dice.Vector({-2 * reach, -8, -2 * reach}, {2 * reach, 4, 2 * reach});
        // Beside slanting rays, one in four runs level, one in four straight up or down, and one
        // in eight is only a fiftieth as long.
        if (i % 4 == 1)
            delta.y = 0;
        if (i % 4 == 2)
            delta.x = delta.z = 0;
        if (i % 8 == 3)
            delta *= 0.02f;

        float expected = 0, ignored = 0;
        const bool hit = TraceAll(terrain.CollideHMap(), start, delta, 0, expected);
        // An edge as long as a cell of size s grows by s * 0.002 / s = 0.002 at its end, whatever
        // the size. When that alone changes the answer, rounding may decide, and the ray proves
        // nothing.
        if (hit != TraceAll(terrain.CollideHMap(), start, delta, 0.002f / GetParam(), ignored))
            continue; // along the rim
        hits += hit;
        ZoRayTrace trace;
        ASSERT_EQ(terrain.RayTraceTerrain(start, delta, 1, trace), hit)
            << engine::ToText(start) << " " << engine::ToText(delta) << " " << expected;
        float fraction = 0;
        vec3 normal;
        ASSERT_EQ(terrain.CollideHMap().Trace(start, delta, fraction, normal), hit)
            << engine::ToText(start) << " " << engine::ToText(delta) << " " << expected;
        if (hit)
        {
            // HitDist is a length, while the fraction counts in units of delta.
            ASSERT_NEAR(trace.HitDist(), expected * glm::length(delta), 0.01f);
            ASSERT_NEAR(fraction, expected, 1e-3f);
        }
    }
    // Without enough hits the comparison could pass on rays that merely miss.
    EXPECT_GT(hits, 700);
}
INSTANTIATE_TEST_SUITE_P(, TerrainRays, testing::Values(1.0f, 2.0f, 0.3f));

TEST(Terrain, KeepsANearerHit)
{
    ZoTerrain terrain;
    ASSERT_TRUE(ground::Load(terrain, ground::Hills(8, 8, 4, 1)));
    ZoRayTrace trace;
    // A hit noted at distance 1 is nearer than the ground. The trace still returns true, but must
    // not overwrite it.
    trace.traceRt->hitDist = 1;
    EXPECT_TRUE(terrain.RayTraceTerrain({0, 50, 0}, {0, -100, 0}, 1, trace));
    EXPECT_EQ(trace.HitDist(), 1);
    EXPECT_FALSE(terrain.RayTraceTerrain({0, 50, 0}, {0, -100, 0}, 0.1f, trace));
    terrain.UnLoad();
    EXPECT_FALSE(terrain.RayTraceTerrain({0, 50, 0}, {0, -100, 0}, 1, trace));
}

} // namespace
