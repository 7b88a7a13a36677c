/*
 * Pins down the numeric behaviour of the math helpers at their edges: tolerances, rounding, packed
 * directions, fixed point, boxes, segment crossings, text conversion and a painted clock mask.
 * Most tests run small tables of input and expected output through static functions. Several
 * helpers change an argument in place or fill an output argument, so the tests also check what is
 * left there when nothing was found.
 */
#include "engine/core/console.h"
#include "engine/core/node.h"
#include "engine/core/random.h"
#include "engine/rendering/assets/texture.h"
#include "foundation/zomathutil.h"
#include "world/geometry/aabb.h"

#include <gtest/gtest.h>

using engine::Box;
using engine::vec2;
using engine::vec3;
using Math = ZoMathUtil;

namespace
{

TEST(MathUtil, ComparesClampsAndSnaps)
{
    EXPECT_TRUE(Math::FloatEqual(1.0f, 1.01f));
    EXPECT_FALSE(Math::FloatEqual(1.0f, 1.011f));
    // The sign of the tolerance does not matter, but the difference must be strictly smaller, so
    // with a tolerance of 0 even equal values differ.
    EXPECT_TRUE(Math::FloatEqual(1, 1.5f, -1));
    EXPECT_FALSE(Math::FloatEqual(2, 2, 0));

    const auto clamped = [](float value)
    {
        // With the limits reversed the lower one is tested first and ends the call: 5 becomes 10
        // and is not then cut to 1, while 20 passes the first test and is cut to 1.
        Math::Clamp(value, 10, 1);
        return value;
    };
    EXPECT_EQ(clamped(5), 10);
    EXPECT_EQ(clamped(20), 1);
    float nan = std::nanf("");
    // Comparisons with NaN are false, so the roof leaves it alone; the floor replaces it with the
    // limit.
    Math::ClampRoof(nan, 3);
    EXPECT_TRUE(std::isnan(nan));
    Math::ClampFloor(nan, 3);
    EXPECT_EQ(nan, 3);
    int frames = 90;
    Math::Clamp(frames, 5, 60);
    EXPECT_EQ(frames, 60);

    // The first axis close enough to 1 or -1 wins and the others become 0, so x beats y in the
    // first row; 0.9999 is not close enough.
    const std::pair<vec3, vec3> snaps[] = {{{0.999995f, -0.999995f, 0}, {1, 0, 0}},
                                           {{0.5f, -0.999995f, 0}, {0, -1, 0}},
                                           {{0.9999f, 0, 0}, {0.9999f, 0, 0}}};
    // A copy of each pair, because Snap changes its argument and the table is const.
    for (auto [v, expected] : snaps)
    {
        Math::Snap(v);
        EXPECT_EQ(v, expected);
    }
    vec3 v{3, 0, 4}, zero{0};
    // Returns the former length and divides in place: 3 / 5 and 4 / 5. A zero vector gives 0
    // instead of a division by zero.
    EXPECT_EQ(Math::Normalize(v), 5);
    EXPECT_EQ(v, vec3(0.6f, 0, 0.8f));
    EXPECT_EQ(Math::Normalize(zero), 0);
}

TEST(MathUtil, RoundsWithTolerance)
{
    // A small excess over a whole number is ignored: 3.0005 stays 3, but 3.002 goes up to 4.
    const std::pair<float, int> up[] = {{3.0005f, 3}, {3.002f, 4}, {2.9995f, 3}, {-2.5f, -2}};
    for (const auto& [value, expected] : up)
        EXPECT_EQ(Math::Ceil(value), expected) << value;
    // The tolerance applies to the excess below a negative whole number; 2.9995 is not lifted to
    // 3.
    const std::pair<float, int> down[] = {{-2.0005f, -2}, {-2.002f, -3}, {2.9995f, 2}};
    for (const auto& [value, expected] : down)
        EXPECT_EQ(Math::Floor(value), expected) << value;
}

TEST(MathUtil, DrawsFromTheLowBits)
{
    // The four draws use these values in order, and only their low 15 bits: 0xFFFF8000 leaves 0,
    // so 0 / 16384 - 1 is -1. The largest, 32767, stays just below 1 in both ranges.
    engine::Random::scripted = {0xFFFF8000, 0xFFFFFFFF, 0x7FFF, 0x4000};
    EXPECT_EQ(Math::SymmetricRandom(), -1);
    EXPECT_EQ(Math::SymmetricRandom(), 1 - 1 / 16384.0f);
    EXPECT_EQ(Math::UnitRandom(), 1 - 1 / 32768.0f);
    EXPECT_EQ(Math::UnitRandom(), 0.5f);
}

TEST(MathUtil, PacksDirections)
{
    // A full turn has 256 steps, so 315 degrees for (1, -1) gives 224. An x of almost zero counts
    // as zero, and without a positive z the code is then 192. A tiny negative angle gives 0 and
    // not 256, which would not fit a byte.
    const std::tuple<float, float, int> headings[] = {{1, 0, 0},    {0, 1, 64},          {-1, 0, 128},
                                                      {0, -1, 192}, {0, 0, 192},         {1, -1, 224},
                                                      {-1, 1, 96},  {0.000009f, 0, 192}, {1, -1e-9f, 0}};
    for (const auto& [x, z, code] : headings)
        EXPECT_EQ(Math::CompressDirH(x, z), code) << x << " " << z;
    // The high byte is the angle from straight up, the low byte the heading: for y = 0.8 it is
    // 36.87 degrees * 256 / 360 = 26.2, cut to 0x1A. Close to vertical the heading is dropped, or
    // the third entry would end in 0x40.
    const std::pair<vec3, int> directions[] = {
        {{0, 1, 0}, 0},      {{0, -1, 0}, 0x8000}, {{0, 0.999995f, 0.003f}, 0}, {{1, 0, 0}, 0x4000},
        {{0, 0, 1}, 0x4040}, {{-1, 0, 0}, 0x4080}, {{0, 0, -1}, 0x40C0},        {{0.6f, 0.8f, 0}, 0x1A00}};
    for (const auto& [v, code] : directions)
        EXPECT_EQ(Math::CompressDir(v), code) << v.x << " " << v.y << " " << v.z;

    EXPECT_EQ(Math::DecompressDir(0x8000), vec3(0, -1, 0));
    EXPECT_EQ(Math::DecompressDirH(1), vec3(0.999699f, 0, 0.024541f));
    // At a quarter turn x is zero or next to it but carries a minus sign, and comparing with 0
    // cannot tell -0 from 0.
    EXPECT_TRUE(std::signbit(Math::DecompressDirH(64).x));
    EXPECT_EQ(Math::DirToVector3(90), vec3(0, 0, 1));
    // The height is ignored, and the angle is signed: -90, not 270.
    EXPECT_EQ(Math::Vector3ToDir({0, 5, -1}), -90);
}

TEST(MathUtil, ConvertsFixedPoint)
{
    EXPECT_EQ(Math::FloatToFix16(1.5f), 98304);
    // Matches adding just under 1 to the product and dropping the fraction: -98304 becomes -98303,
    // and 0.65536 becomes 1, while an exact positive product stays.
    EXPECT_EQ(Math::FloatToFix16(-1.5f), -98303);
    EXPECT_EQ(Math::FloatToFix16(0.00001f), 1);
    EXPECT_EQ(Math::FloatToFix8(-1), -255);
    EXPECT_EQ(Math::Fix8ToFloat(64), 0.25f);
    EXPECT_EQ(Math::ConvertToInt32(1.2345f), 12345);
    // Scaled by 10000 and cut, not rounded: 9999.9 gives 9999.
    EXPECT_EQ(Math::ConvertToInt32(0.99999f), 9999);
    EXPECT_EQ(Math::ConvertToFloat(-5000), -0.5f);
}

TEST(MathUtil, ComparesBoxes)
{
    const auto cube = [](float low, float high) { return Box::FromCorners(vec3(low), vec3(high)); };
    Box common = cube(7, 8);
    EXPECT_TRUE(Math::BoundIntersect(cube(0, 1), cube(1, 2)));
    // Touching boxes intersect for the call with two arguments but not for this one, which then
    // leaves common as it was.
    EXPECT_FALSE(Math::BoundIntersect(cube(0, 1), cube(1, 2), common));
    EXPECT_EQ(common, cube(7, 8));
    EXPECT_TRUE(Math::BoundIntersect(cube(0, 2), cube(1, 3), common));
    EXPECT_EQ(common, cube(1, 2));
    EXPECT_TRUE(Math::Bound0ContainsBound1(common, common));
    EXPECT_TRUE(Math::IsBoundsInvalide(Math::DimensionToBound({1, 0.01f, 1}, BoundOriginType::BOT_CENTER)));
    EXPECT_FALSE(Math::IsBoundsInvalide(Math::DimensionToBound({1, 0.011f, 1}, BoundOriginType::BOT_CENTER)));
    // The box stands on the origin, so its centre lies at half the height of 4.
    EXPECT_EQ(Math::DimensionToBound({2, 4, 6}, BoundOriginType::BOT_BOTTOM_CENTER).centre, vec3(0, 2, 0));
    EXPECT_TRUE(Math::IsAABBInvalide(AABB({0, 0, 0}, {2, 0.02f, 2})));

    const engine::Ref<engine::Node> node = engine::Make<engine::Node>("turned");
    node->GetTransform().LocalEuler({0, 45, 0});
    const Box turned = Math::TransformBounds(&node->GetTransform(), cube(-0.5f, 0.5f));
    // A unit square turned by 45 degrees is as wide as its diagonal, the root of 2.
    EXPECT_NEAR(turned.Size().x, 1.414f, 0.001f);
    EXPECT_NEAR(turned.Size().y, 1, 0.001f);
    EXPECT_EQ(Math::TransformBounds(nullptr, cube(1, 2)), cube(1, 2));
}

TEST(MathUtil, CrossesSegments)
{
    vec2 at;
    EXPECT_TRUE(Math::CrossPoint({0, 0}, {4, 2}, {1, 3}, {3, -1}, at));
    EXPECT_EQ(at, vec2(2, 1));
    EXPECT_TRUE(Math::CrossPoint({0, 0}, {2, 1}, {2, 1}, {4, -3}, at));
    EXPECT_EQ(at, vec2(2, 1));
    EXPECT_TRUE(Math::CrossPoint({0, 0}, {2, 2}, {0, 2}, {2, 0}, at)); // mirrored slopes
    // Parallel lines give false and also reset the point to zero, so an earlier result does not
    // survive.
    EXPECT_FALSE(Math::CrossPoint({0, 0}, {4, 2}, {0, 1}, {4, 3}, at));
    EXPECT_EQ(at, vec2(0));

    EXPECT_TRUE(Math::GetNearestCrossPoint({5, 5}, {15, 5}, {0, 0}, {10, 10}, at));
    EXPECT_EQ(at, vec2(10, 5));
    // Coming from x = 15 the line meets the rectangle at x = 10 and x = 0; the one nearer to its
    // start is returned.
    EXPECT_TRUE(Math::GetNearestCrossPoint({15, 5}, {-5, 5}, {0, 0}, {10, 10}, at));
    EXPECT_EQ(at, vec2(10, 5));
    EXPECT_FALSE(Math::GetNearestCrossPoint({5, 5}, {6, 5}, {0, 0}, {10, 10}, at));
    EXPECT_FALSE(Math::GetNearestCrossPoint({15, 5}, {16, 50}, {0, 0}, {10, 10}, at));

    float x = 0, y = 0;
    // The result is a code and not a truth value: parallel segments give -1, which would also pass
    // as true.
    EXPECT_EQ(Math::Zo_2DIntersectSS(x, y, 0, 0, 2, 2, 0, 2, 2, 0), 1);
    EXPECT_EQ(vec2(x, y), vec2(1));
    EXPECT_EQ(Math::Zo_2DIntersectSS(x, y, 0, 0, 2, 0, 1, -1, 1, 1), 0);
    EXPECT_EQ(Math::Zo_2DIntersectSS(x, y, 0, 0, 2, 2, 1, 0, 3, 2), -1);
}

TEST(MathUtil, ConvertsTexts)
{
    EXPECT_EQ(Math::ToVector3(" 1, 2,3"), vec3(1, 2, 3));
    EXPECT_EQ(Math::ToVector3("1;2;3", ';'), vec3(1, 2, 3));
    const engine::Console::Recording console;
    // A fourth number is reported on the console and ignored, while a missing one throws.
    EXPECT_EQ(Math::ToVector3("1,2,3,4"), vec3(1, 2, 3));
    EXPECT_EQ(console.Count("assert failed:\nbad format str \"1,2,3,4\" to vector3"), 1);
    EXPECT_THROW(Math::ToVector3("1,2"), std::invalid_argument);
    EXPECT_EQ(Math::QuatToString(Math::ToQuaternion("0,0,0.5,1")), "0,0,0.5,1");
    EXPECT_EQ(Math::ColorToString(Math::StringToColor("(1,0.5,0,1)")), "(1,0.5,0,1)");
    EXPECT_EQ(Math::HexChar2Int('F'), 15);
    // The same result as for the digit 0, so a caller cannot detect a bad digit by it.
    EXPECT_EQ(Math::HexChar2Int('g'), 0);

    // Whole characters are taken until their size reaches the width, tested after each one: width
    // 0 still gives a, and a密b at width 2 takes 密 although it goes past the limit.
    const std::tuple<const char*, int, const char*> widths[] = {{"abc", 2, "ab"},   {"abc", 0, "a"}, {"密ab", 1, "密"},
                                                                {"a密b", 2, "a密"}, {" ", 5, ""},    {"ab", 9, "ab"}};
    for (const auto& [text, width, expected] : widths)
        EXPECT_EQ(Math::LimitStringByByte(text, width), expected) << text;

    // Digits at the start are kept as written when in range. The lower limit comes first and the
    // upper one last: 5 is raised to 10, then cut to 7. An empty text stays empty.
    const std::tuple<const char*, int, int, const char*> numbers[] = {
        {"0123abc", 0, 500, "0123"}, {"999", 0, 500, "500"}, {"5", 10, 20, "10"}, {"5", 10, 7, "7"}, {"", 1, 2, ""}};
    for (const auto& [text, min, max, expected] : numbers)
        EXPECT_EQ(Math::LimitNumberString(text, min, max), expected) << text;
    EXPECT_THROW(Math::LimitNumberString("x1", 0, 9), std::invalid_argument);
    EXPECT_THROW(Math::LimitNumberString("99999999999", 0, 9), std::invalid_argument);

    EXPECT_EQ(Math::ScreenPosToGUI({10, 80}), vec2(10, 1000)); // of 1080

    // Exceeds the range of a signed 32-bit integer.
    EXPECT_EQ(Math::DateToMillisecond(30), 2592000000);
    EXPECT_EQ(Math::MillisecondToHour(7199999), 1);
    // Division cuts towards zero, so this is -1 and not -2.
    EXPECT_EQ(Math::MillisecondToHour(-7199999), -1);
}

TEST(MathUtil, PaintsAClockWipe)
{
    const auto painted = [](int width, int height, float angle)
    {
        engine::Texture2D texture(width, height);
        Math::CalMaskTex(texture, engine::WHITE, engine::BLACK, angle);
        std::string rows; // the top one first
        // Row 0 of the picture is the bottom one, so counting down makes the expected text look
        // like the image.
        for (int y = height - 1; y >= 0; --y)
        {
            for (int x = 0; x < width; ++x)
                rows += *texture.Picture().At(x, y) ? '#' : '.';
            rows += '/';
        }
        return rows;
    };
    // Angles below 0 paint nothing and those above 360 everything; between them the wipe runs
    // clockwise from the top.
    EXPECT_EQ(painted(4, 4, -5), "..../..../..../..../");
    EXPECT_EQ(painted(4, 4, 400), "####/####/####/####/");
    EXPECT_EQ(painted(4, 4, 90), "..##/..##/..../..../");
    EXPECT_EQ(painted(4, 4, 180), "..##/..##/..##/..##/");
    EXPECT_EQ(painted(4, 4, 40), "..##/..#./..../..../");
    EXPECT_EQ(painted(4, 4, 300), "..##/#.##/####/####/");
    EXPECT_EQ(painted(4, 1, 180), "..##/");
}

} // namespace
