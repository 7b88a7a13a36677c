/*
 * Pins down which points lie inside the shapes of areas and regions, above all on edges, at
 * corners and at the limits of height. Areas and regions treat the edges of a polygon differently,
 * so each has its own test. The last tests take areas through bytes, to see that shape and data
 * sets arrive and that a failed load changes nothing.
 */
#include "records.h"

#include "scene/data/zoscndataarea.h"
#include "scene/data/zoscndataregion.h"

#include <gtest/gtest.h>

using engine::Make;
using engine::vec2;
using engine::vec3;
using namespace records;

namespace
{

struct Tested
{
    std::vector<vec2> in, out;
};

// A template, since area events and regions share these members but are tested as their own types.
// The y of a point becomes z in the world, and the height of 7 must not matter.
template <class Shape>
void ExpectPolygon(Shape& shape, std::vector<vec2> corners, const Tested& points)
{
    shape.RegionShape = REGION_SHAPE::SHAPE_POLYGON;
    shape.LstPoints(corners);
    for (const vec2& p : points.in)
        EXPECT_TRUE(shape.Contains({p.x, 7, p.y})) << p.x << " " << p.y;
    for (const vec2& p : points.out)
        EXPECT_FALSE(shape.Contains({p.x, 7, p.y})) << p.x << " " << p.y;
}

TEST(AreaShape, PolygonsHaveTheirLeftAndTopEdgesInside)
{
    ZoSAEShadow area;
    // Of the corners only (0, 1) is inside, where the left and the top edge meet.
    ExpectPolygon(area, {{0, 0}, {1, 0}, {1, 1}, {0, 1}},
                  {{{0.5f, 0.5f}, {0, 0.5f}, {0.5f, 1}, {0, 1}}, {{1, 0.5f}, {0.5f, 0}, {0, 0}}});
    // Both points are level with the left and right corners of the diamond, where an edge could be
    // counted twice or missed.
    ExpectPolygon(area, {{0, -1}, {1, 0}, {0, 1}, {-1, 0}}, {{{-0.5f, 0}}, {{-2, 0}}});
    // Level with the lowest corner, but beside it.
    ExpectPolygon(area, {{0, 0}, {1, 1}, {-1, 1}}, {{}, {{-0.5f, 0}}});
    ExpectPolygon(area, {}, {{}, {{0, 0}}});
}

TEST(RegionShape, PolygonsFollowEdgesThatLieLevelWithThePoint)
{
    ZoScnDataRegion region;
    // Unlike for areas, the lower edge is inside, as (2, 0) shows. Points on the same line beyond
    // its ends are still outside.
    ExpectPolygon(region, {{0, 0}, {4, 0}, {4, 4}, {0, 4}}, {{{2, 2}, {2, 0}}, {{5, 2}, {-1, 2}, {-1, 0}, {5, 0}}});
    // Two corners enclose nothing, so even a point on the line between them is outside.
    ExpectPolygon(region, {{0, 0}, {4, 4}}, {{}, {{1, 2}, {2, 2}}});
}

TEST(RegionShape, RectanglesAndCircles)
{
    ZoScnDataRegion region;
    EXPECT_TRUE(region.IsPointIn({0, 2, 0}));
    EXPECT_FALSE(region.IsPointIn({0, 3, 0})); // a ball, band or not
    // Only 1.5 from the axis but about 2.12 from the centre, so height counts as part of the
    // distance.
    EXPECT_FALSE(region.IsPointIn({1.5f, 1.5f, 0}));

    region.RegionShape = REGION_SHAPE::SHAPE_RECT;
    region.Length(4);
    region.Width(2);
    // Without a height the rectangle is flat and takes in points at any y.
    EXPECT_TRUE(region.IsPointIn({-2, 99, -1}));
    EXPECT_FALSE(region.IsPointIn({2, 0, 0}));
    EXPECT_FALSE(region.IsPointIn({0, 0, 1}));

    // A height this small still counts as none; with 0.02 the region has a top, and y = 99 is
    // above it.
    region.MaxHeight(0.005f);
    EXPECT_TRUE(region.Is2DRegion());
    region.MaxHeight(0.02f);
    EXPECT_FALSE(region.IsPointIn({0, 99, 0}));
    region.Position({10, 10, 0});
    // The size lies around the position: a height of 2 at y = 10 gives 9 to 11. The point tested
    // next is at the corner x = 10 - 2, z = 0 - 3, right at the top, which is inside.
    region.SetScaleValue({4, 2, 6});
    EXPECT_EQ(region.MinHeight(), 9);
    EXPECT_EQ(region.MaxHeight(), 11);
    EXPECT_TRUE(region.IsPointIn({8, 11, -3}));
    EXPECT_FALSE(region.IsPointIn({8, 11.5f, -3}));
}

TEST(Area, SoundsWithinPolygonsOfSomeHeight)
{
    ZoScnDataArea area;
    area.RegionType = AREA_TYPE::TYPE_AUDIO;
    const auto audio = Make<ZoSAEAudio>();
    audio->RegionShape = REGION_SHAPE::SHAPE_POLYGON;
    audio->LstPoints({{10, 10}, {20, 10}, {20, 20}, {10, 20}});
    audio->MinHeight(1);
    audio->MaxHeight(5);
    // A space before a number is skipped, and a part that isn't a number counts as 0.
    audio->DataSet("1| 2|x");
    area.CurEvent = audio;

    Reading file(Written([&](ZoBinaryFile* out) { area.Save(out); }));
    ZoScnDataArea copy;
    ASSERT_TRUE(copy.LoadClient(&file.file, 15));
    EXPECT_TRUE(copy.IsPointIn(15, 3, 15));
    EXPECT_FALSE(copy.IsPointIn(15, 6, 15));
    const auto loaded = engine::Cast<ZoSAEAudio>(copy.CurEvent);
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->GetDataIDs(), (std::vector<std::int32_t>{1, 2, 0}));
}

TEST(Area, OfNoTypeFailsToLoad)
{
    ZoScnDataArea area;
    const engine::Ref<ZoScnAreaEvent> event = area.CurEvent;
    // The id, an empty name and no data sets, then 3 as the type. The 100 zero bytes behind it
    // leave enough to read, so the load fails because of the type and not at the end of the file.
    Reading file(FromHex("01000000 00000000 00000000 03000000" + std::string(200, '0')));
    EXPECT_FALSE(area.LoadClient(&file.file, 15));
    EXPECT_EQ(area.CurEvent, event);
    // A type's mask is the bit at its number, 1 << 2 for audio, except that no type has no bit.
    EXPECT_EQ(ZoScnDataArea::RegionType2Mask(AREA_TYPE::TYPE_AUDIO), 4u);
    EXPECT_EQ(ZoScnDataArea::RegionType2Mask(AREA_TYPE::TYPE_NULL), 0u);
}

} // namespace
