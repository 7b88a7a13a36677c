/*
 * Checks the tools that build and simplify hulls, and the linear algebra beside them. GiftWrap
 * turns points into a hull, ConvexPolytope takes a computed wrap and drops or restores faces, and
 * ExportCHData writes the result into a ConvexData that can be examined. ComputeConvexHull has to
 * run before a wrap is asked for results or passed on, and ExceptionOccur tells whether it
 * succeeded. Equations, best fits and principal axes are compared with answers known beforehand.
 */
#include "shapes.h"
#include "world/geometry/bestfit.h"
#include "world/geometry/convexpolytope.h"
#include "world/geometry/giftwrap.h"
#include "world/geometry/matrix.h"

#include <gtest/gtest.h>

#include <algorithm>

using engine::vec3;
using namespace shapes;

namespace
{

const GiftWrap::Points SQUARE{{0, 0, 0}, {1, 0, 0}, {1, 0, 1}, {0, 0, 1}};
const GiftWrap::Points CUBE{{0, 0, 0}, {1, 0, 0}, {1, 0, 1}, {0, 0, 1}, {0, 1, 0}, {1, 1, 0}, {1, 1, 1}, {0, 1, 1}};

/// On a ball, so that all of them are corners.
GiftWrap::Points Ball(int count, Dice& dice)
{
    GiftWrap::Points points;
    for (int i = 0; i < count; ++i)
        points.push_back(glm::normalize(dice.Vector(vec3(-1), vec3(1))) * 5.0f);
    return points;
}

// A simplified hull may grow but must not cut into the points it was made from. The margin leaves
// room for rounding.
void ExpectAllInside(const ConvexData& hull, const GiftWrap::Points& points)
{
    for (const CovFace& face : hull.Faces())
        for (const vec3& point : points)
            EXPECT_LT(face.Dist2Plane(point), 0.02f);
}

TEST(GiftWrap, FindsTheOutlineOfAFlatFigure)
{
    GiftWrap wrap(SQUARE);
    wrap.ComputeConvexHull();
    EXPECT_FALSE(wrap.ExceptionOccur());
    EXPECT_EQ(wrap.HullType(), HULL_TYPE::HULL_2D);
    ASSERT_TRUE(wrap.GetCHVertecies());
    EXPECT_EQ(*wrap.GetCHVertecies(), (std::vector<int>{2, 3, 0, 1}));
    // Two triangles that share a diagonal cover the square.
    EXPECT_EQ(wrap.GetCHFaces(), (std::vector<Face>{{0, 1, 2}, {0, 2, 3}}));

    GiftWrap2D above;
    // Only x and z count here, whatever the heights. Seen from above, point 2 lies inside and
    // point 4 halfway along the edge from 5 to 3, so neither is a corner.
    above.SetVertexes({{0, 3, 0}, {1, 9, 0}, {0.5f, 1, 0.5f}, {1, 0, 1}, {0.5f, 0, 1}, {0, -2, 1}});
    above.ComputeConvexHull();
    ASSERT_FALSE(above.ExceptionOccur());
    std::vector<int> outline = *above.GetCHVertecies();
    // Where the outline starts and which way it runs is left open, so the indices are sorted
    // first.
    std::ranges::sort(outline);
    EXPECT_EQ(outline, (std::vector<int>{0, 1, 3, 5}));
}

TEST(GiftWrap, FindsCornersAndFaces)
{
    GiftWrap::Points points = CUBE;
    points.push_back({0.5f, 0, 0}); // on an edge
    points.push_back({0.5f, 0.5f, 0.5f});
    GiftWrap wrap(points);
    wrap.ComputeConvexHull();
    ASSERT_FALSE(wrap.ExceptionOccur());
    // Triangles in one plane share an entry: six planes, but two triangles for each square.
    EXPECT_EQ(wrap.LstPlanes().size(), 6u);
    EXPECT_EQ(wrap.GetCHFaces().size(), 12u);
    EXPECT_TRUE(wrap.IsExtreme(7));
    EXPECT_FALSE(wrap.IsExtreme(8));
    EXPECT_FALSE(wrap.IsExtreme(9));

    // No points, two points and three in a line: none of them spans an area.
    for (const GiftWrap::Points& none : {GiftWrap::Points{}, {vec3(0), vec3(1)}, {vec3(0), vec3(1), vec3(2)}})
    {
        GiftWrap empty(none);
        empty.ComputeConvexHull();
        EXPECT_TRUE(empty.ExceptionOccur());
    }
}

TEST(GiftWrap, FindsEveryCornerOfTurnedBoxes)
{
    shapes::Dice dice(5);
    for (int i = 0; i < 2000; ++i)
    {
        const engine::quat turn = engine::FromEuler(dice.Vector(vec3(0), vec3(360)));
        const vec3 size = dice.Vector(vec3(0.5f), vec3(5));
        GiftWrap::Points corners;
        // The bits of the number choose the corner: 5 is 101 in binary and gives (1, 0, 1) times
        // the size.
        for (int corner = 0; corner < 8; ++corner)
            corners.push_back(turn * (size * vec3(corner & 1, corner >> 1 & 1, corner >> 2)));
        GiftWrap wrap(corners);
        wrap.ComputeConvexHull();
        ASSERT_FALSE(wrap.ExceptionOccur()) << i;
        // A closed hull of n corners has 2n - 4 triangles, so 8 corners give 12. One missed corner
        // would leave 10.
        ASSERT_EQ(wrap.GetCHFaces().size(), 12u) << i;
    }
}

TEST(Polytope, BecomesSimplerAndBack)
{
    Dice dice(4);
    const GiftWrap::Points points = Ball(40, dice);
    GiftWrap wrap(points);
    wrap.ComputeConvexHull();
    ASSERT_FALSE(wrap.ExceptionOccur());
    ConvexPolytope polytope;
    ASSERT_TRUE(polytope.Init(wrap));
    EXPECT_FALSE(polytope.ExceptionOccur());
    EXPECT_EQ(polytope.OriginPatchNum(), 76); // two for each corner, less four
    EXPECT_LT(polytope.MinPatchNum(), 20);

    std::vector<float> volumes;
    // Goes from the fewest faces to the most and back, so that each smaller count is reached from
    // both directions and must give the same hull.
    for (int patches : {polytope.MinPatchNum(), 30, polytope.OriginPatchNum(), 30, polytope.MinPatchNum()})
    {
        ASSERT_TRUE(polytope.Goto(patches));
        ConvexData hull;
        polytope.ExportCHData(hull);
        EXPECT_EQ(hull.GetFaceNum(), patches);
        ExpectAllInside(hull, points);
        // The width along x stands in for the size of the hull.
        volumes.push_back(hull.GetAABB().Extents().x);
        for (const CovFace& face : hull.Faces())
            for (int i = 0; i < face.GetVNum(); ++i)
                EXPECT_TRUE(hull.GetNeighborFace(face, face.GetVID(i), face.GetVID((i + 1) % face.GetVNum())));
    }
    EXPECT_EQ(volumes[0], volumes[4]);
    EXPECT_EQ(volumes[1], volumes[3]);
    // Dropping faces lets the rest extend until they meet, so the simplest hull is at least as
    // wide as the full one.
    EXPECT_GE(volumes[0], volumes[2]);
    EXPECT_TRUE(polytope.RedoAll());
    EXPECT_FALSE(polytope.Goto(polytope.OriginPatchNum() + 1));
    polytope.Goto(0.0f);
    EXPECT_TRUE(polytope.UndoAll());
}

TEST(Polytope, KeepsCubesAndMakesSlabs)
{
    GiftWrap cube(CUBE);
    cube.ComputeConvexHull();
    ConvexPolytope polytope;
    ASSERT_TRUE(polytope.Init(cube));
    EXPECT_EQ(polytope.MinPatchNum(), 6);
    EXPECT_FALSE(polytope.ExceptionOccur());
    EXPECT_EQ(polytope.GetAABB().Maxs(), vec3(1));
    EXPECT_TRUE(polytope.IsVertexInside(vec3(0.5f), 0));
    EXPECT_TRUE(polytope.IsVertexOutside(vec3(0.5f, 1.2f, 0.5f), 0.1f));
    // The point is exactly 0.5 above the top, so the tolerance includes its own limit.
    EXPECT_TRUE(polytope.IsVertexOnPatch(vec3(0.5f, 1.5f, 0.5f), 0.5f));

    GiftWrap2D outline;
    // The second plane is y = 0.8 written upside down. The call turns it upwards in the caller's
    // own list, as the check below shows.
    std::vector<HalfSpace> levels{{{0, 1, 0}, 0.2f}, {{0, -1, 0}, -0.8f}};
    ASSERT_TRUE(polytope.IntersectPlanesProj2XOZ(levels, outline, true));
    EXPECT_EQ(levels[1].Normal(), vec3(0, 1, 0));
    ASSERT_TRUE(outline.GetCHVertecies());
    EXPECT_EQ(outline.GetCHVertecies()->size(), 4u);
    // An upright plane cuts the cube in a figure that is a mere line from above, and a line has no
    // outline.
    levels = {{{1, 0, 0}, 0.5f}};
    EXPECT_FALSE(polytope.IntersectPlanesProj2XOZ(levels, outline, false));

    GiftWrap triangle({{0, 0, 0}, {1, 0, 0}, {0, 0, 1}});
    triangle.ComputeConvexHull();
    // Init replaces the cube. A flat triangle is given some thickness on export, so its 3 corners
    // become 6, with two ends and three sides.
    ASSERT_TRUE(polytope.Init(triangle));
    ConvexData slab;
    polytope.ExportCHData(slab);
    EXPECT_EQ(slab.GetVertexNum(), 6);
    EXPECT_EQ(slab.GetFaceNum(), 5);
    EXPECT_NEAR(slab.GetAABB().Extents().y, 0.05f, 1e-3f);
}

TEST(Combinations, ComeInOrder)
{
    std::vector<std::vector<int>> all;
    // The loop has no step of its own because GetNextComb moves the generator on.
    for (CombGenerator generator(3, 4); !generator.Over();)
        all.push_back(generator.GetNextComb());
    EXPECT_EQ(all, (std::vector<std::vector<int>>{{0, 1, 2}, {0, 1, 3}, {0, 2, 3}, {1, 2, 3}}));
    EXPECT_FALSE(CombGenerator(3, 2).Solvable());
}

TEST(LinearAlgebra, SolvesAndFits)
{
    Matrix result;
    // The equations are 2y = 6 and 4x = 8. The first pivot is 0, so rows must be swapped before x
    // = 2 and y = 3 can be found.
    EXPECT_TRUE(LEquations({2, 2, {0, 2, 4, 0}}, {2, 1, {6, 8}}).GetRootsetGauss(result));
    EXPECT_EQ(result.LstData(), (std::vector<double>{2, 3}));
    // Both rows say x + 2y = 1, which has no single answer.
    EXPECT_FALSE(LEquations({2, 2, {1, 2, 1, 2}}, {2, 1, {1, 1}}).GetRootsetGauss(result));
    EXPECT_FALSE(LEquations().Init({3, 3}, {2, 1}));

    Matrix real, imaginary;
    // (1 + 2i)(3 + 4i) = 3 - 8 + (4 + 6)i = -5 + 10i. Each factor comes as its real and then its
    // imaginary part.
    EXPECT_TRUE(Matrix::CMul({1, 1, {1}}, {1, 1, {2}}, {1, 1, {3}}, {1, 1, {4}}, real, imaginary));
    EXPECT_EQ(real.GetElement(0, 0), -5);
    EXPECT_EQ(imaginary.GetElement(0, 0), 10);
    EXPECT_FALSE(Matrix(2, 2) + Matrix(2, 3));

    GiftWrap::Points lifted = SQUARE;
    for (vec3& point : lifted)
        point.y = 2;
    engine::vec4 plane;
    ASSERT_TRUE(BestFit::ComputeBestFitPlane(lifted, {}, plane));
    EXPECT_TRUE(engine::Near(plane, engine::vec4(0, 1, 0, -2)));
    // An empty list means no weights, but a list that is given needs one weight for each of the
    // four points.
    EXPECT_FALSE(BestFit::ComputeBestFitPlane(lifted, std::vector<float>(3, 1.0f), plane));

    OBB box;
    const engine::mat4 turned = engine::Matrix({5, 0, 0}, engine::FromEuler({20, 30, 40}), vec3(1));
    GiftWrap::Points corners = BoxHull({-3, -2, -1}, {3, 2, 1})->Vertices();
    for (vec3& corner : corners)
        corner = engine::TransformPoint(turned, corner);
    box.Build(corners);
    // Extents are half sizes. Their product is compared because the fit may name the axes in
    // another order.
    EXPECT_NEAR(box.Extents.x * box.Extents.y * box.Extents.z, 6, 0.01f);
    EXPECT_TRUE(engine::Near(box.Center, vec3(5, 0, 0)));
}

TEST(BestFit, FindsTheAxesOfASpreadInOrder)
{
    for (int i = 0; i < 500; ++i)
    {
        const auto angle = static_cast<float>(i);
        engine::mat4 turn;
        BestFit::fm_eulerMatrix(angle, 1.7f * angle, 2.9f * angle, turn);
        // The spread along z is 4 or 1 in turn. With 1 it equals that of x, and any two directions
        // across the main axis will then do, so only the main axis is compared below.
        const vec3 spreads(1, 9, i % 2 ? 4 : 1);
        BestFit::Eigen eigen;
        // Builds a symmetric matrix from known axes, the columns of `turn`, each weighted by its
        // spread. Its eigenvalues must then be those spreads.
        for (int row = 0; row < 3; ++row)
            for (int col = 0; col < 3; ++col)
                for (int axis = 0; axis < 3; ++axis)
                    eigen.Elements(row, col) += turn[axis][row] * turn[axis][col] * spreads[axis];
        eigen.DecrSortEigenStuff();
        ASSERT_LT(glm::distance(eigen.Diag(), vec3(9, spreads.z, 1)), 1e-4f) << i;
        const Matrix3x3& axes = eigen.Elements;
        // An eigenvector may point either way, hence the absolute value.
        ASSERT_NEAR(std::abs(glm::dot(axes.GetColumn(0), vec3(turn[1]))), 1, 1e-4f) << i;
        // The triple product is 1 only for a right-handed set, which sorting the columns could
        // otherwise turn into a mirrored one.
        ASSERT_NEAR(glm::dot(glm::cross(axes.GetColumn(0), axes.GetColumn(1)), axes.GetColumn(2)), 1, 1e-4f) << i;
    }
}

TEST(BestFit, PlacesThingsOnAPlane)
{
    engine::mat4 matrix;
    BestFit::fm_planeToMatrix({1, 0, 0, -5}, matrix); // x = 5
    vec3 above, back;
    // The matrix takes its own y axis to the normal of the plane: 2 up from x = 5 is x = 7.
    BestFit::fm_transform(matrix, {0, 2, 0}, above);
    EXPECT_LT(glm::distance(above, vec3(7, 0, 0)), 1e-5f);
    BestFit::fm_inverseRT(matrix, above, back);
    EXPECT_LT(glm::distance(back, vec3(0, 2, 0)), 1e-5f);
}

TEST(GiftWrap, CentresTheCallersPointsAndTellsWhereOneLies)
{
    GiftWrap::Points points{{0, 5, 0}, {2, 5, 0}, {1, 5, 0}, {3, 5, 0}, {-1, 5, 0}, {1, 5, 6}};
    GiftWrap wrap;
    wrap.SetVertexes(points, true);
    // The x values add up to 6 and the z values to 6, over six points. The centre is subtracted
    // from the caller's points as well.
    EXPECT_EQ(wrap.Centroid(), vec3(1, 5, 1));
    EXPECT_EQ(points[0], vec3(-1, 0, -1));
    // For the edge from 0 to 1: -1 is its start, -2 its end, 3 between them, 2 beyond the end, 1
    // before the start and 0 off its line.
    for (int vertex = 0; const int relation : {-1, -2, 3, 2, 1, 0})
        EXPECT_EQ(wrap.EVRelation({0, 1}, vertex++), relation);
}

} // namespace
