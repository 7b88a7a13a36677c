/*
 * Checks half spaces, convex hulls, the bevels of brushes, and the collision maths for rays,
 * spheres, boxes and hulls. Most expected values come from shapes simple enough to work out by
 * hand. Where hulls are random, turned or unevenly scaled, ExpectSound tests the geometry itself
 * instead: faces, edges and neighbours have to agree with one another. Each test makes its own
 * shapes.
 */
#include "shapes.h"
#include "world/collision/zocollisionutil.h"

#include <gtest/gtest.h>

using engine::vec3;
using namespace shapes;

namespace
{

void ExpectPlane(const HalfSpace& plane, const vec3& normal, float dist)
{
    EXPECT_TRUE(engine::Near(plane.Normal(), normal)) << engine::ToText(plane.Normal());
    EXPECT_NEAR(plane.Dist(), dist, 1e-4f);
}

/// Every face looks outwards, its vertices run around it, and its edge planes hold them.
void ExpectSound(const ConvexData& hull)
{
    for (const CovFace& face : hull.Faces())
    {
        for (const vec3& vertex : hull.Vertices())
            EXPECT_LT(face.Dist2Plane(vertex), 1e-3f);
        for (int i = 0; i < face.GetVNum(); ++i)
        {
            // The remainder closes the ring, so that the last vertex is paired with the first.
            const vec3 &a = hull.GetVertex(face.GetVID(i)), &b = hull.GetVertex(face.GetVID((i + 1) % face.GetVNum()));
            EXPECT_NEAR(face.Dist2Plane(a), 0, 1e-3f);
            EXPECT_TRUE(hull.GetNeighborFace(face, face.GetVID(i), face.GetVID((i + 1) % face.GetVNum())));
            EXPECT_NEAR(face.GetEdgeHalfSpace(i).Dist2Plane(a), 0, 1e-3f);
            EXPECT_NEAR(face.GetEdgeHalfSpace(i).Dist2Plane(b), 0, 1e-3f);
            for (const CovFace::Element& element : face.Elements())
                EXPECT_LT(face.GetEdgeHalfSpace(i).Dist2Plane(hull.GetVertex(element.VID)), 1e-3f);
        }
    }
}

TEST(HalfSpace, Moves)
{
    // Scaling comes before moving: the plane y = 1 goes to 2 * 1 + 3 = 5.
    const engine::mat4 twice = engine::Matrix({0, 3, 0}, engine::IDENTITY, vec3(2));
    HalfSpace plane({0, 1, 0}, 1);
    plane.Transform(twice);
    ExpectPlane(plane, {0, 1, 0}, 5);

    HalfSpace upright({1, 0, 0}, 2);
    // The plane x = 2 lands on x = -2. The normal turns round with it, so the distance stays
    // positive.
    upright.MirrorTransform(MIRROR_TYPE::MIRROR_AXIS_X);
    ExpectPlane(upright, {-1, 0, 0}, 2);

    // Points of the plane stay on it whatever the scales.
    HalfSpace slant({1, 0, 0}, {0, 1, 0}, {0, 0, 1});
    // One scale is negative and mirrors space, so a normal may come out pointing the wrong way.
    // The point (1, 1, 1) is followed through the same matrix to show that its side is kept.
    const engine::mat4 uneven = engine::Matrix({1, 2, 3}, engine::FromEuler({10, 20, 30}), {0.01f, -2, 5});
    const bool above = slant.Outside({1, 1, 1});
    slant.Transform(uneven);
    for (const vec3& point : {vec3(1, 0, 0), vec3(0, 1, 0), vec3(0, 0, 1)})
        EXPECT_NEAR(slant.Dist2Plane(engine::TransformPoint(uneven, point)), 0, 1e-5f);
    EXPECT_EQ(slant.Outside(engine::TransformPoint(uneven, vec3(1))), above);
}

TEST(HalfSpace, CutsLines)
{
    const HalfSpace ground;
    vec3 crossing;
    // The result tells how the segment lies: 4 crosses between its ends, 1 starts on the plane, 2
    // ends on it, 3 has both ends on it and 0 misses it.
    EXPECT_EQ(ground.IntersectLineSeg({0, 1, 0}, {2, -1, 0}, crossing), 4);
    EXPECT_EQ(crossing, vec3(1, 0, 0));
    EXPECT_EQ(ground.IntersectLineSeg({0, 0, 0}, {0, 9, 0}, crossing), 1);
    EXPECT_EQ(ground.IntersectLineSeg({0, 9, 0}, {0, 0, 0}, crossing), 2);
    // The ends lie on different sides, but so near that both count as on the plane.
    EXPECT_EQ(ground.IntersectLineSeg({0, 5e-6f, 0}, {0, -5e-6f, 0}, crossing), 3);
    EXPECT_EQ(ground.IntersectLineSeg({0, 1, 0}, {0, 2, 0}, crossing), 0);
    // Three points in one line span no plane, which shows as a zero normal.
    EXPECT_EQ(HalfSpace({0, 0, 0}, {1, 1, 1}, {2, 2, 2}).Normal(), vec3(0));
}

TEST(Hull, IsMadeOfBoxesPrismsAndWedges)
{
    Dice dice(5);
    for (const auto& hull : RandomHulls(50, 10, dice))
        ExpectSound(*hull);

    ConvexData wedge;
    // A triangle pushed out to a depth of 2 has two ends and three sides, hence five faces.
    ASSERT_TRUE(wedge.Import(std::array{vec3(0), vec3(1, 0, 0), vec3(0, 0, 2)}, -2));
    ExpectSound(wedge);
    EXPECT_EQ(wedge.GetFaceNum(), 5);
    // Two equal corners leave no triangle. A failed import must keep the hull that was there
    // before.
    EXPECT_FALSE(wedge.Import(std::array{vec3(0), vec3(0), vec3(0, 0, 2)}, 1));
    EXPECT_EQ(wedge.GetFaceNum(), 5);

    wedge.ComputeFaceExtraHS();
    EXPECT_EQ(wedge.GetFace(4).GetExtraHSNum(), 2); // the two acute corners
    EXPECT_EQ(wedge.GetFace(0).GetExtraHSNum(), 0);
}

TEST(Hull, StaysSoundWhenMovedAndMirrored)
{
    const auto hull = BoxHull({1, 1, 1}, {2, 3, 4});
    EXPECT_TRUE(hull->IsValidte());
    hull->Transform(engine::Matrix({1, 2, 3}, engine::FromEuler({10, 20, 30}), {0.5f, 2, 7}));
    ExpectSound(*hull);
    // This box differs from the valid one above only in that it reaches x = 0.
    EXPECT_FALSE(BoxHull({0, 1, 1}, {2, 3, 4})->IsValidte());

    const auto box = BoxHull({1, 1, 1}, {2, 3, 4});
    box->MirrorTransform(MIRROR_TYPE::MIRROR_AXIS_X);
    EXPECT_EQ(box->GetVertex(0), vec3(-1, 3, 4));
    // A mirror reverses the sense in which vertices run around a face, so their order matters here
    // as much as their places.
    EXPECT_EQ(box->GetFace(0).GetVID(0), 6);
    // The box now spans x = -2 to -1, and its upper bound is widened by the epsilon.
    EXPECT_EQ(box->GetAABB().Maxs().x, -1 + AABB::Epsilon());
}

TEST(Hull, TellsHowItLiesToAnother)
{
    const auto hull = BoxHull(vec3(-1), vec3(1));
    EXPECT_EQ(hull->ConvexHullOverlapTest(*BoxHull(vec3(5), vec3(6))), ConvexData::SEPARATE);
    EXPECT_EQ(hull->ConvexHullOverlapTest(*BoxHull(vec3(0), vec3(6))), ConvexData::INTERSECTING);
    EXPECT_EQ(hull->ConvexHullOverlapTest(*BoxHull(vec3(-2), vec3(2))), ConvexData::THIS_INSIDE);
    EXPECT_EQ(hull->ConvexHullOverlapTest(*BoxHull(vec3(-0.5f), vec3(0.5f))), ConvexData::OTHER_INSIDE);
    // Crossing bars: no corner of one lies in the other.
    EXPECT_EQ(BoxHull({-5, -1, -1}, {5, 1, 1})->ConvexHullOverlapTest(*BoxHull({-0.5f, -5, -0.5f}, {0.5f, 5, 0.5f})),
              ConvexData::INTERSECTING);
}

TEST(Bevels, LeaveBoxesAloneAndBluntSharpEdges)
{
    const auto box = Brush(*BoxHull({-1, -2, -3}, {1, 2, 3}));
    const vec3 axes[] = {{-1, 0, 0}, {1, 0, 0}, {0, -1, 0}, {0, 1, 0}, {0, 0, -1}, {0, 0, 1}};
    ASSERT_EQ(box->LstSides.size(), 6u);
    // The faces of the box are already the six axial planes, so nothing is left to add. Their
    // order is fixed: x, y, z, the negative side first.
    for (int i = 0; i < 6; ++i)
    {
        EXPECT_EQ(box->LstSides[i].Plane.Normal(), axes[i]);
        EXPECT_FALSE(box->LstSides[i].Bevel);
    }

    // A thin blade: its edges are sharper than the axial planes can hold boxes off.
    ConvexData blade;
    blade.Import(std::array{vec3(-1, 0, -1), vec3(1, 0, -1), vec3(0, 0, 9)}, 1);
    blade.Transform(engine::Matrix(vec3(0), engine::FromEuler({0, 30, 40}), vec3(1)));
    QBrush builder;
    ASSERT_TRUE(builder.AddBrushBevels(blade));
    const auto brush = Brush(blade);
    // Five faces and six axial planes make 11 sides. More than that means that edges were bevelled
    // too.
    EXPECT_GT(brush->LstSides.size(), 5u + 6);
    // A bevel may cut off space outside the hull only, so no vertex may stand in front of a side.
    for (const CDSide& side : brush->LstSides)
        for (const vec3& vertex : blade.Vertices())
            EXPECT_LT(side.Plane.Dist2Plane(vertex), 1e-3f);

    const int before = builder.GetSideNum();
    EXPECT_TRUE(builder.AddObseluteAngleBevel());
    EXPECT_GT(builder.GetSideNum(), before);
    EXPECT_TRUE(builder.IsBevel(before));
}

TEST(CollisionMaths, HitsTrianglesAndBoxes)
{
    vec3 point, normal;
    float fraction;
    const vec3 start(0.25f, 1, 0.25f), down(0, -2, 0), a(0), b(0, 0, 1), c(1, 0, 0);
    EXPECT_TRUE(ZoCollisionUtil::RayToTriangle(start, down, a, b, c, point, false, fraction));
    // The ray meets the triangle at 0.5, but the hit is drawn back by 0.001 of length: 0.001 / 2 =
    // 0.0005.
    EXPECT_NEAR(fraction, 0.4995f, 1e-6f);
    // With b and c swapped the triangle shows its back to the ray, and that counts only when the
    // flag asks for both sides.
    EXPECT_FALSE(ZoCollisionUtil::RayToTriangle(start, down, a, c, b, point, false, fraction));
    EXPECT_TRUE(ZoCollisionUtil::RayToTriangle(start, down, a, c, b, point, true, fraction));
    EXPECT_FALSE(ZoCollisionUtil::RayToTriangle(start, vec3(0), a, b, c, point, true, fraction));

    const auto hitBox = [&](const vec3& from, const vec3& delta)
    { return ZoCollisionUtil::RayToAABB3(from, delta, vec3(-1), vec3(1), point, fraction, normal); };
    EXPECT_TRUE(hitBox({0, 5, 0}, {0, -1, 0}));
    // The top is 4 lengths of the ray away. A hit is therefore reported for the whole line ahead,
    // and a caller who means the segment must compare the fraction with 1.
    EXPECT_EQ(fraction, 4); // beyond the end
    EXPECT_EQ(normal, vec3(0, 1, 0));
    // A start inside the box is a hit with no side to name, hence the zero normal.
    EXPECT_TRUE(hitBox(vec3(0.5f), {0, 1, 0}));
    EXPECT_EQ(normal, vec3(0));
    EXPECT_FALSE(hitBox({5, 0, 0}, {0, 1, 0}));
    EXPECT_FALSE(hitBox({0, 5, 0}, {0, 1, 0}));
}

TEST(CollisionMaths, HitsHullsWithSpheres)
{
    const auto hull = BoxHull(vec3(-1), vec3(1));
    const CovFace* face = nullptr;
    vec3 position;
    float fraction;
    ASSERT_TRUE(ZoCollisionUtil::SphereCollideWithCH({0, 5, 0}, {0, -5, 0}, 0.5f, *hull, face, position, fraction));
    EXPECT_EQ(face->Normal(), vec3(0, 1, 0));
    EXPECT_NEAR(position.y, 1.5f, 1e-5f);
    EXPECT_FALSE(ZoCollisionUtil::RayIntersectWithCH({3, 5, 0}, {0, -9, 0}, *hull, face, position, fraction));
    // The miss just before must leave `face` as it was, since it is used again here. The sphere
    // already touches that face, so the fraction is 0.
    EXPECT_TRUE(ZoCollisionUtil::SphereIntersectPolygonTest({0, 1.5f, 0}, {0, -1, 0}, 0.5f, *face, position, fraction));
    EXPECT_EQ(fraction, 0);
    EXPECT_TRUE(ZoCollisionUtil::AABBSphereOverlap({vec3(-1), vec3(1)}, {3, 0, 0}, 2));
    // The nearest point of the box is (1, 1, 0), about 2.83 away, though on x and y taken singly
    // the sphere would reach it. In the line above the distance equals the radius, which counts as
    // touching.
    EXPECT_FALSE(ZoCollisionUtil::AABBSphereOverlap({vec3(-1), vec3(1)}, {3, 3, 0}, 2));
}

} // namespace
