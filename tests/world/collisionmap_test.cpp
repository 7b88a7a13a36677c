/*
 * Compares the collision tree with the slow way of asking every brush. Both get the same random
 * sweeps, rays and points, once with 10 brushes and once with 1000, and have to agree on hit,
 * fraction, object and plane. Further tests feed the tree numbers that aren't finite and boxes
 * that can't be separated, where it has to finish and still find plain hits.
 */
#include "shapes.h"
#include "world/collision/brushtraceinfo.h"
#include "world/collision/zocollisiontree.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <limits>

using engine::vec3;
using namespace shapes;

namespace
{

/// The nearest hit of all brushes, one after the other.
bool TraceAll(const ZoCollisionTree::Brushes& brushes, BrushTraceInfo& info)
{
    // Each brush gets a fresh copy of the query, so a hit on one can't shorten the way for the
    // next. On equal fractions the first brush wins.
    BrushTraceInfo best = info;
    for (const auto& brush : brushes)
    {
        BrushTraceInfo one = info;
        if (brush->Trace(one) && one.Fraction < best.Fraction)
            best = one;
    }
    info = best;
    return info.Fraction < 1;
}

class CollisionMap : public testing::TestWithParam<int>
{
protected:
    // The order of these members matters: the brushes draw from the dice, and the tree is built
    // from the brushes.
    Dice dice{17};
    ZoCollisionTree::Brushes brushes = Brushes(RandomHulls(GetParam(), 100, dice));
    ZoCollisionTree tree{brushes};

    /// Slanting, level, upright and short ways.
    vec3 Way(int i)
    {
        // Out of five ways, one is level, one upright, one a hundredth as long, and two stay
        // slanting. Rays alternate with boxes in steps of two, so every kind of way occurs with
        // both.
        vec3 way = dice.Vector({-150, -15, -150}, {150, 15, 150});
        if (i % 5 == 1)
            way.y = 0;
        if (i % 5 == 2)
            way.x = way.z = 0;
        if (i % 5 == 3)
            way *= 0.01f;
        return way;
    }
};

TEST_P(CollisionMap, SurvivesNumbersThatAreNone)
{
    for (const float wild : {std::numeric_limits<float>::quiet_NaN(), std::numeric_limits<float>::infinity(), 3e38f})
        for (int place = 0; place < 3; ++place)
        {
            BrushTraceInfo info;
            info.Init(vec3(place == 0 ? wild : 0), vec3(place == 1 ? wild : 9), vec3(place == 2 ? wild : 1), 0, false);
            // NaN and infinity must never give a hit. 3e38 is still finite, so either answer is
            // accepted as long as the trace returns.
            EXPECT_TRUE(!tree.BrushTrace(info) || std::isfinite(wild));
            tree.PointInBrush(vec3(wild), wild);
        }
}

TEST_P(CollisionMap, HitsWhatEveryBrushAskedInTurnHits)
{
    int hits = 0;
    for (int i = 0; i < 10000; ++i)
    {
        const bool ray = i % 2;
        const vec3 start = dice.Vector({-110, -15, -110}, {110, 15, 110});
        BrushTraceInfo swept, expected;
        swept.Init(start, Way(i), dice.Vector(vec3(0.1f), vec3(2)), 0, ray);
        expected = swept;
        const bool hit = TraceAll(brushes, expected);
        ASSERT_EQ(tree.BrushTrace(swept), hit) << i;
        hits += hit;
        ASSERT_NEAR(swept.Fraction, expected.Fraction, 1e-5f) << i;
        if (!hit)
            continue;
        EXPECT_EQ(swept.StartSolid, expected.StartSolid) << i;
        // A sweep that starts inside a brush is compared no further, neither by object nor by
        // plane.
        if (swept.StartSolid)
            continue;
        EXPECT_EQ(swept.HitObject, expected.HitObject) << i;
        EXPECT_EQ(swept.ClipPlane->Normal(), expected.ClipPlane->Normal()) << i;
    }
    // Makes sure that the comparison wasn't passed by misses alone.
    EXPECT_GT(hits, 100);
}

TEST_P(CollisionMap, FindsThePointsInsideBrushes)
{
    int inside = 0;
    for (int i = 0; i < 10000; ++i)
    {
        const vec3 point = dice.Vector({-110, -15, -110}, {110, 15, 110});
        const float offset = i % 2 ? 0.5f : 0;
        const bool expected =
            std::ranges::any_of(brushes, [&](const auto& brush) { return brush->PointInBrush(point, offset); });
        ASSERT_EQ(tree.PointInBrush(point, offset), expected) << i;
        inside += expected;
    }
    EXPECT_GT(inside, 0);
}

INSTANTIATE_TEST_SUITE_P(Of, CollisionMap, testing::Values(10, 1000));

TEST(CollisionTree, StandsBoxesThatAreNotFiniteOrLieOnOneAnother)
{
    // Forty equal boxes can't be parted by any split, so building must stop dividing them at some
    // point.
    ZoCollisionTree::Brushes brushes(40, Brush(*BoxHull(vec3(-1e6f), vec3(1e6f))));
    brushes.push_back(Brush(*BoxHull({-1, -1, -1}, {std::numeric_limits<float>::infinity(), 1, 1})));
    const ZoCollisionTree tree(brushes);
    BrushTraceInfo info;
    info.Init({0, 2e6f, 0}, {0, -2e6f, 0}, vec3(0), 0, true);
    ASSERT_TRUE(tree.BrushTrace(info));
    // From y = 2e6 the way of 2e6 downwards meets the top at 1e6, halfway. The box with the
    // infinite side lies deeper and doesn't change that.
    EXPECT_NEAR(info.Fraction, 0.5f, 1e-4f);
}

} // namespace
