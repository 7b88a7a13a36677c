/*
 * Checks the debug drawings of lines, boxes, hulls and terrain by looking for the nodes they leave
 * in the world, and the bounds and storage of collision walls. Drawing mostly takes two steps: a
 * call sets up the line, and Update brings it its points. Removed nodes go away only at the end of
 * a frame, so Frame::Run stands before the checks that something has disappeared.
 */
#include "engine/core/frame.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/rendering/renderers/ribbonrenderer.h"
#include "foundation/files/zobinaryfile.h"
#include "foundation/nodes/zostelletutil.h"
#include "ground.h"
#include "shapes.h"
#include "world/collision/zocollide.h"
#include "world/collision/zoterrdatacollidewall.h"
#include "world/debug/zodebugaabb.h"

#include <gtest/gtest.h>

#include <limits>

using engine::vec2;
using engine::vec3;

namespace
{

// Searches the world anew on each call, so no pointer is kept to a line that a frame may have
// destroyed.
std::vector<engine::LineRenderer*> Lines()
{
    return engine::Node::FindAllInWorld<engine::LineRenderer>();
}

TEST(Drawing, ShowsLinesAndBoxes)
{
    ZoDebugRender line("wall");
    line.Param = engine::Make<ZoTerrainDebugParam>();
    line.Param->Width = 0.5f;
    // Two points remain of these four calls: -1 is ignored, and the point given for index 5 isn't
    // in the finished line.
    line.SetPoint(5, {1, 2, 3});
    line.SetPoint(-1, {9, 9, 9});
    line.SetPoint(1, {4, 5, 6});
    line.SetPoint(0, {0, 0, 0});
    line.Update(); // nothing yet
    line.CreateLineRender();
    line.Update();
    ASSERT_EQ(Lines().size(), 1u);
    EXPECT_EQ(Lines()[0]->GetNode()->Name(), "wall");
    EXPECT_EQ(Lines()[0]->startWidth, 0.5f);
    EXPECT_EQ(Lines()[0]->Points(), (std::vector<vec3>{{0, 0, 0}, {4, 5, 6}}));
    line.ChangeColor(engine::WHITE);
    EXPECT_EQ(Lines()[0]->endColor, engine::WHITE);
    line.Destroy();
    engine::Frame::Run();
    EXPECT_TRUE(Lines().empty());

    AABB bound({0, 0, 0}, {2, 4, 6});
    ZoDebugAABB box;
    // The box follows the variable itself: bound is changed below, and Update alone shows the new
    // corner. It therefore has to live as long as the drawing does.
    box.BeginDebug(bound);
    ASSERT_EQ(box.PosList.size(), 18u);
    EXPECT_EQ(box.PosList[2], vec3(2, 0, 6));
    bound = AABB({1, 0, 0}, {2, 4, 6});
    box.Update();
    EXPECT_EQ(Lines()[0]->Points()[0], vec3(1, 0, 0));
    box.SetAABB(AABB({1, 1, 1}, {1, 1, 1})); // empty: the old one stays
    EXPECT_EQ(box.PosList.size(), 18u);
    box.Destroy();

    EXPECT_TRUE(ZoDebugRender::IsDebug(6, DEBUG_FLAG::CONVEX_DATA));
    EXPECT_FALSE(ZoDebugRender::IsDebug(1, DEBUG_FLAG::AREA_DATA));
}

TEST(Drawing, ShowsHullsUntilTheyGo)
{
    auto collide = engine::Make<ZoCollide>();
    collide->AddConvexHullData(shapes::BoxHull({-1, -1, -1}, {1, 1, 1}));
    collide->DebugRender(true);
    collide->DebugRender(true); // once is enough
    collide->Update();
    engine::Frame::Run();
    const auto shapes = engine::Node::FindAllInWorld<engine::MeshFilter>();
    ASSERT_EQ(shapes.size(), 1u);
    // Six faces of two triangles with three corners each make 36.
    EXPECT_EQ(shapes[0]->Mesh()->Triangles().size(), 36u);
    EXPECT_EQ(shapes[0]->Mesh()->Normals()[0], collide->GetConvexData(0)->GetFace(0).Normal());
    ASSERT_EQ(Lines().size(), 1u);
    EXPECT_EQ(Lines()[0]->PointCount(), 36);
    const auto parent = ZoStelletUtil::NewStellet("shapes");
    collide->SetDebugParent(&parent->GetTransform());
    EXPECT_EQ(parent->ChildCount(), 1);

    // A clone copies the shape but not the switch for drawing, so it adds nothing to the world.
    const auto copy = collide->GetConvexData(0)->Clone();
    EXPECT_FALSE(copy->GetDebugRender());
    collide->UnLoad();
    engine::Frame::Run();
    EXPECT_TRUE(Lines().empty());
    EXPECT_EQ(parent->ChildCount(), 0);
    ZoStelletUtil::Destroy(parent, true);
}

TEST(Drawing, FollowsTheGround)
{
    ZoTerrain terrain;
    // 25 heights form 5 x 5 vertices, 2 units apart from -4 to 4. The height grows by 1 per
    // column, so it is x / 2 + 2 everywhere.
    ground::Map map{4, 4, 4, 2, {}};
    for (int i = 0; i < 25; ++i)
        map.heights.push_back(static_cast<float>(i % 5)); // rises to the east
    ASSERT_TRUE(ground::Load(terrain, map));

    terrain.DebugParam()->Size = 2;
    terrain.DebugColliderLine(true, {1, 0, 0});
    EXPECT_EQ(Lines().size(), 3u + 3u);
    terrain.Update();
    // The centre x = 1 isn't on a vertex; the lines are laid around the vertex at 0 and run from
    // -2 to 2.
    EXPECT_EQ(Lines()[0]->Points(), (std::vector<vec3>{{-2, 1, -2}, {0, 2, -2}, {2, 3, -2}}));
    terrain.DebugDrawColliderLine({1, 0, 1}, 0.25f); // narrower than a cell
    engine::Frame::Run();
    terrain.Update();
    ASSERT_EQ(Lines().size(), 2u);
    EXPECT_EQ(Lines()[1]->Points(), (std::vector<vec3>{{0, 2, 0}}));
    terrain.DebugColliderLine(false, {});
    engine::Frame::Run();
    EXPECT_TRUE(Lines().empty());

    const auto outline = terrain.GetRectPointLstOnTerrain({0, 0, 0}, 1, 1);
    // The first point comes again at the end to close the outline. Between vertices the height is
    // interpolated: x = -1 gives 1.5.
    EXPECT_EQ(outline, (std::vector<vec3>{{-1, 1.5f, 1},
                                          {0, 2, 1},
                                          {1, 2.5f, 1},
                                          {1, 2.5f, 0},
                                          {1, 2.5f, -1},
                                          {0, 2, -1},
                                          {-1, 1.5f, -1},
                                          {-1, 1.5f, 0},
                                          {-1, 1.5f, 1}}));

    std::vector<vec3> vertices;
    std::vector<std::uint32_t> triangles;
    std::vector<vec2> coordinates;
    // The square reaches x = 5, but the ground ends at 4, and the height there, 4, is used. It has
    // 3 x 3 vertices and 4 cells of 6 indices each.
    EXPECT_TRUE(terrain.GetTerrainMesh({3, 0, 0}, 2, vertices, triangles, coordinates)); // beyond the east edge
    EXPECT_EQ(vertices.size(), 9u);
    EXPECT_NEAR(vertices[2].y, 4, 1e-3f);
    EXPECT_EQ(triangles.size(), 24u);
    EXPECT_FALSE(terrain.GetTerrainMesh({30, 0, 0}, 2, vertices, triangles, coordinates));
    terrain.CreateFilterMesh({0, 0, 0}, 2);
    EXPECT_EQ(engine::Node::FindAllInWorld<engine::MeshFilter>().size(), 1u);

    // A radius of 2.1 reaches the neighbours 2 units away but not the diagonal ones at 2.83. Entry
    // 0 holds those with x up to 0 and z from 0 on.
    const auto chosen = terrain.GetSelectVertexDic({0, 0, 0}, 2.1f);
    ASSERT_EQ(chosen.size(), 4u);
    EXPECT_EQ(chosen.at(0), (std::vector<vec2>{{0, 2}, {-2, 0}, {0, 0}}));
    EXPECT_EQ(terrain.GetSelectVertexDic({4, 0, 2}, 0.1f).size(), 1u);
    terrain.UnLoad();
    engine::Frame::Run();
    EXPECT_TRUE(engine::Node::FindAllInWorld<engine::MeshFilter>().empty());
}

TEST(CollideWall, BoundsAndStoresItsShape)
{
    auto wall = engine::Make<ZoTerrDataCollideWall>();
    wall->ID = 5;
    wall->Height(4);
    wall->LstPoints({{1, 0, 0}, {1, 1, 6}});
    EXPECT_EQ(wall->GetAABB().Minimum(), vec3(1, 0, 0));
    // The top is the highest point plus the height, 1 + 4 = 5.
    EXPECT_EQ(wall->GetAABB().Maximum(), vec3(1, 5, 6));
    // Setting the same points again changes nothing and is reported as false.
    EXPECT_FALSE(wall->UpdatePointLst({{1, 0, 0}, {1, 1, 6}}));
    ASSERT_EQ(wall->CreateMeshList().size(), 1u);
    // The mesh has a thickness: this corner lies half a unit beside the line at x = 1.
    EXPECT_EQ(wall->CreateMeshList()[0]->Vertices()[4], vec3(0.5f, 1, 6));

    // Exactly 16 values of four bytes, the last six being two points of three coordinates.
    std::string bytes(4 * (1 + 1 + 3 + 4 + 1 + 6), '\0');
    ZoBinaryFile out, in, old;
    ASSERT_TRUE(out.OpenWriter(std::as_writable_bytes(std::span(bytes))));
    ASSERT_TRUE(wall->Save(&out));
    auto loaded = engine::Make<ZoTerrDataCollideWall>();
    in.OpenCopy(bytes);
    ASSERT_TRUE(loaded->Load(&in, 2));
    EXPECT_EQ(loaded->ID, 5u);
    EXPECT_EQ(loaded->GetAABB(), wall->GetAABB());
    old.OpenCopy(bytes);
    // The same bytes are refused when they are read as form 3 instead of 2.
    EXPECT_FALSE(loaded->Load(&old, 3));

    wall->CollideShape(COLLIDE_SHAPE::COLLIDE_BOX);
    wall->SetScaleValue({2, 3, 4});
    // As a box the wall takes its size from the scale and no longer from its points.
    EXPECT_EQ(wall->GetAABB().Size(), vec3(2, 3, 4));
}

} // namespace
