/*
 * Checks the geometry and the bookkeeping of a path whose points are joined by curved segments.
 * Adding a point also makes and samples the segment that leads to it; speeds or control positions
 * changed later need UpdateBezierCurve or UpdateSegment. Evenly spaced move samples and their
 * boxes are made in a step of their own. Reset hands the parts to pools that paths share.
 */
#include "records.h"

#include "foundation/sparepool.h"
#include "scene/data/paths/zoscndatabezier.h"

#include <gtest/gtest.h>

using engine::Near;
using engine::vec3;
using namespace records;

namespace
{

// Rounding to three places gives the same float as a literal such as 6.667f, so whole lists can be
// compared exactly.
std::vector<float> Times(const std::vector<engine::Ref<ZoBezierSample>>& samples)
{
    std::vector<float> times;
    for (const auto& sample : samples)
        times.push_back(std::round(sample->Time * 1000) / 1000);
    return times;
}

TEST(BezierPath, IsSampledAtEvenDistances)
{
    ZoScnDataBezier path;
    path.AddPoint({0, 0, 0});
    path.GeneratePathMoveSamples();
    EXPECT_TRUE(path.LstPathMoveSamples.empty());
    path.AddPoint({50, 0, 0});
    EXPECT_EQ(path.GetSegment(0)->LstSamples.size(), 2u); // a straight run needs no more
    path.GeneratePathMoveSamples();
    // The check radius begins at 20, so samples lie at 0, 20, 40 and the end, 50. Points have
    // speed 3 by default, hence the times 20 / 3 = 6.667 and 50 / 3 = 16.667. A box spans two
    // neighbouring samples, the last one 40 to 50.
    ASSERT_EQ(path.LstPathMoveSamples.size(), 4u);
    EXPECT_TRUE(Near(path.LstPathMoveSamples[2]->Pos, vec3(40, 0, 0)));
    EXPECT_EQ(Times(path.LstPathMoveSamples), (std::vector<float>{0, 6.667f, 13.333f, 16.667f}));
    ASSERT_EQ(path.LstPathMoveAABBs.size(), 3u);
    EXPECT_TRUE(Near(path.LstPathMoveAABBs[2].Mins(), vec3(40, 0, 0)));
    EXPECT_TRUE(Near(path.LstPathMoveAABBs[2].Maxs(), vec3(50, 0, 0)));
    // Without a radius the samples are 5 apart.
    path.PathMoveCheckRadius = 0;
    path.GeneratePathMoveSamples();
    EXPECT_TRUE(Near(path.LstPathMoveSamples[1]->Pos, vec3(5, 0, 0)));
}

TEST(BezierPath, TellsWhereAFollowerIs)
{
    ZoScnDataBezier path;
    path.AddPoint({0, 0, 0})->Speed = 2;
    path.AddPoint({8, 0, 0})->Speed = 6;
    // The second speed was set after its segment was made, so the segment is worked out again. A
    // mean speed of (2 + 6) / 2 = 4 covers 8 in 2 seconds, and the acceleration is (6 - 2) / 2 =
    // 2. After 1 second the follower is at 2 * 1 + 2 / 2 = 3; beyond the end it stays at 8.
    path.UpdateBezierCurve();
    const auto segment = path.GetSegment(0);
    EXPECT_FLOAT_EQ(segment->SegTime, 2);
    EXPECT_FLOAT_EQ(segment->Acceleration, 2);
    EXPECT_TRUE(Near(segment->GetRuntimePos(1), vec3(3, 0, 0)));
    EXPECT_TRUE(Near(segment->GetRuntimeDir(1), vec3(1, 0, 0)));
    EXPECT_EQ(segment->GetRuntimePos(9), vec3(8, 0, 0));

    segment->GetHeadPoint()->Dir = {1, 0, 0};
    segment->GetTailPoint()->Dir = {0, 0, 2};
    // Direction and length are blended apart: halfway between lengths 1 and 2 is 1.5, and 1.5 *
    // 0.7071 = 1.0607 for both x and z.
    EXPECT_TRUE(Near(segment->Vector(0.5f), vec3(1.0606602f, 0, 1.0606602f)));
    EXPECT_EQ(segment->Vector(0, false), vec3(0, 0, 2));
    // Counted from the tail, the tail's own vector comes back at 0, but a little further on it
    // points the other way.
    EXPECT_LT(segment->Vector(0.01f, false).z, -1.9f);
    EXPECT_TRUE(Near(segment->Bezier(0.3f, false), segment->Bezier(0.7f)));
}

TEST(BezierPath, BendsGiveSamplesInOrder)
{
    ZoScnDataBezier path;
    path.AddPoint({0, 0, 0});
    path.AddPoint({30, 0, 0});
    const auto segment = path.GetSegment(0);
    segment->HeadCtrl = {0, 0, 20};
    segment->TailCtrl = {30, 0, 20};
    segment->UpdateSegment();
    ASSERT_GT(segment->LstSamples.size(), 20u);
    EXPECT_GT(segment->Length, 40);
    for (std::size_t i = 1; i < segment->LstSamples.size(); ++i)
        EXPECT_GT(segment->LstSamples[i]->Time, segment->LstSamples[i - 1]->Time);
}

TEST(BezierPath, StandingStillIsNoCurve)
{
    ZoScnDataBezier path;
    path.AddPoint({1, 1, 1});
    path.AddPoint({1, 1, 1});
    // A segment without length gets a single sample and counts as done, so it is not worked out
    // again.
    EXPECT_EQ(path.GetSegment(0)->LstSamples.size(), 1u);
    EXPECT_FALSE(path.GetSegment(0)->NeedUpdate);
}

// Writes head and tail index of each segment, so a chain without gaps reads 01 12 23.
std::string Joints(const ZoScnDataBezier& path)
{
    std::string text;
    for (const auto& segment : path.GetSegments())
        text += std::to_string(segment->HeadIdx) + std::to_string(segment->TailIdx) + " ";
    return text;
}

TEST(BezierPath, CanBeEdited)
{
    ZoScnDataBezier path;
    for (const float x : {0.0f, 10.0f, 20.0f})
        path.AddPoint({x, 0, 0});
    path.InsertPoint({5, 0, 5}, 1);
    EXPECT_EQ(Joints(path), "01 12 23 ");
    EXPECT_EQ(path.GetSegment(0)->GetTailPos(), vec3(5, 0, 5));
    path.InsertPoint({-5, 0, 0}, 0);
    EXPECT_EQ(Joints(path), "01 12 23 34 ");
    EXPECT_FALSE(path.InsertPoint({0, 0, 0}, 9));
    EXPECT_FALSE(path.RemovePoint(5));
    // After the two insertions this is (5, 0, 5); with it gone, segment 1 runs from x 0 to x 10.
    EXPECT_TRUE(path.RemovePoint(2));
    EXPECT_EQ(Joints(path), "01 12 23 ");
    EXPECT_EQ(path.GetSegment(1)->GetTailPos(), vec3(10, 0, 0));
    EXPECT_TRUE(path.RemovePoint(0));
    EXPECT_TRUE(path.RemovePoint(2));
    EXPECT_EQ(Joints(path), "01 ");
    EXPECT_TRUE(path.RemovePoint(1) && path.RemovePoint(0));
    EXPECT_EQ(path.GetPointNum() + path.GetSegNum(), 0);
}

TEST(BezierPath, KnowsItsOutline)
{
    ZoScnDataBezier path;
    for (const vec3 pos : {vec3(0, 0, 0), vec3(10, 0, 10), vec3(10, 0, 0)})
        path.AddPoint(pos);
    EXPECT_FALSE(path.IsSelfIntersect());
    // The new line from (10, 0, 0) to (0, 0, 10) crosses the first one at (5, 0, 5).
    path.AddPoint({0, 0, 10});
    EXPECT_TRUE(path.IsSelfIntersect());
    EXPECT_FALSE(path.IsClosedCurve());
    path.AddPoint({0, 0, 0});
    EXPECT_TRUE(path.IsClosedCurve());
    EXPECT_TRUE(path.IsSkipInClient());
    path.ParadeCurve = true;
    EXPECT_FALSE(path.IsSkipInClient());
}

TEST(BezierPath, GivesItsPartsToTheNextOne)
{
    // The pools are static, so parts left there by other tests would spoil the counts below.
    ZoScnData::Destroy();
    ZoScnDataBezier path;
    path.AddPoint({0, 0, 0});
    path.AddPoint({9, 0, 0});
    const ZoBezierPoint* const first = path.GetPoint(0);
    path.Reset();
    EXPECT_EQ(ZoScnData::CachedLstPoint.Count(), 2u);
    EXPECT_EQ(ZoScnData::CachedLstSeg.Count(), 1u);
    // These are the two samples of the straight segment, as no move samples were made.
    EXPECT_EQ(ZoScnData::CachedLstPathMoveSamples.Count(), 2u);
    const engine::Ref<ZoBezierPoint> next = ZoScnData::GetCachedBezierPoint();
    EXPECT_EQ(next, first);
    EXPECT_EQ(next->Speed, 3);
    EXPECT_EQ(path.GetPointNum(), 0);
}

TEST(BezierPath, OfTheFirstVersion)
{
    // id, name, data sets 0 and 2, next path, loop, two flags, no points, no segments
    Reading file(FromHex("01000000 00000000 05000000 00000000 00000000 0000 00000000 00000000"));
    ZoScnDataBezier path;
    // Set beforehand to show that loading clears it.
    path.PathMoveCurve = true;
    ASSERT_TRUE(path.LoadClient(&file.file, 1));
    EXPECT_EQ(file.Left(), 0u);
    // The stored 5 is binary 101, one bit for each set.
    EXPECT_EQ(path.DatSet, (std::vector<std::uint32_t>{0, 2}));
    EXPECT_FALSE(path.PathMoveCurve);
    EXPECT_EQ(path.PathMoveCheckRadius, 20);
}

} // namespace
