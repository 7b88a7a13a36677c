/*
 * Supplies numeric helpers for scalars, vectors, compact direction codes, boxes, flat crossings,
 * texts, a swept mask and screen coordinates. The functions keep no changing state; what they
 * share is a pair of cosine and sine tables, filled while statics are initialised, so the
 * direction decoders must not run before that. FloatEqual with its tolerance of 0.01 also decides,
 * through IsZero, when a box is flat and when segments are parallel or too short. Texts with
 * several numbers are read by ReadNumbers, which throws on a bad part, so callers of those readers
 * must expect exceptions.
 */
#include "foundation/zomathutil.h"

#include "engine/core/random.h"
#include "engine/core/transform.h"
#include "engine/input/screen.h"
#include "engine/rendering/assets/texture.h"
#include "engine/services/encoding.h"
#include "engine/services/text.h"
#include "foundation/zosysutil.h"
#include "script/hook.h"
#include "world/geometry/aabb.h"

#include <algorithm>
#include <stdexcept>

using engine::Box;
using engine::ToInt;

namespace
{

// Rounding in double before narrowing removes the tiny remainders of cosine and sine: about
// -0.00000004 for the cosine of a quarter turn becomes zero.
float SixDecimals(double value)
{
    return static_cast<float>(std::nearbyint(value * 1e6) / 1e6);
}

// Entry i holds the function at i/256 of a full turn, so entry 64 is a quarter turn and entry 128
// a half. A byte can therefore index the table without a range check.
template <class F>
std::array<float, 256> Table(F function)
{
    std::array<float, 256> table;
    constexpr float STEP = 0.024543693f;
    for (int i = 0; i < 256; ++i)
        table[static_cast<std::size_t>(i)] = SixDecimals(function(static_cast<double>(static_cast<float>(i) * STEP)));
    return table;
}

/// The first N numbers of a text.
template <std::size_t N>
std::array<float, N> ReadNumbers(const std::string& text, char separator, const char* kind)
{
    // A wrong count is reported first, and the loop then works with the parts there are. For "1,2"
    // read as three numbers, it takes 1 and 2 and throws at the missing third.
    const std::vector<std::string_view> parts = engine::Split(text, separator);
    if (parts.size() != N)
        ZoSysUtil::Assert(false, "bad format str \"" + text + "\" to " + kind);
    std::array<float, N> numbers;
    for (std::size_t i = 0; i < N; ++i)
    {
        const std::optional<float> number = i < parts.size() ? engine::Read<float>(parts[i]) : std::nullopt;
        if (!number)
            throw std::invalid_argument("\"" + text + "\" is no " + kind);
        numbers[i] = *number;
    }
    return numbers;
}

using Pixel = std::array<std::uint8_t, 4>;

// Clamping comes before scaling, since a part above 1 would otherwise wrap around in the byte. The
// result is rounded, not cut: 0.5 becomes 127.5 and then 128.
Pixel ToPixel(const engine::Color& color)
{
    const auto toByte = [](float part)
    { return static_cast<std::uint8_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); };
    return {toByte(color.r), toByte(color.g), toByte(color.b), toByte(color.a)};
}

// Its own inverse, which is why both directions between screen and GUI use it: with a height of
// 1080, 100 becomes 980, and 980 becomes 100.
float Flipped(float y)
{
    return static_cast<float>(engine::Screen::Height()) - y;
}

bool IsZero(float value)
{
    return ZoMathUtil::FloatEqual(value, 0);
}

} // namespace

const std::array<float, 256> ZoMathUtil::_cos = Table([](double angle) { return std::cos(angle); });
const std::array<float, 256> ZoMathUtil::_sin = Table([](double angle) { return std::sin(angle); });

bool ZoMathUtil::FloatEqual(float a, float b)
{
    HOOK(a, b);
    return static_cast<double>(std::abs(a - b)) <= 0.01;
}

// The comparison is strict, unlike the one with the fixed tolerance, so an epsilon of 0 gives
// false even for equal numbers. The sign of epsilon doesn't matter.
bool ZoMathUtil::FloatEqual(float a, float b, float epsilon)
{
    HOOK(a, b, epsilon);
    return std::abs(a - b) < std::abs(epsilon);
}

float ZoMathUtil::DegreeToRadian(float degrees)
{
    HOOK(degrees);
    return degrees * 0.017453292f;
}

float ZoMathUtil::RadianToDegree(float radians)
{
    HOOK(radians);
    return radians * 57.29578f;
}

void ZoMathUtil::Clamp(float& value, float min, float max)
{
    HOOK_VOID(value, min, max);
    if (value < min)
        value = min;
    else if (value > max)
        value = max;
}

float ZoMathUtil::Magnitude(const vec3& v)
{
    HOOK(v);
    return std::sqrt(v.x * v.x + v.y * v.y + v.z * v.z);
}

float ZoMathUtil::MagnitudeH(const vec3& v)
{
    HOOK(v);
    return std::sqrt(v.x * v.x + v.z * v.z);
}

float ZoMathUtil::SqrMagnitude(const vec3& v)
{
    HOOK(v);
    return v.x * v.x + v.y * v.y + v.z * v.z;
}

float ZoMathUtil::SqrMagnitudeH(const vec3& v)
{
    HOOK(v);
    return v.x * v.x + v.z * v.z;
}

float ZoMathUtil::Normalize(vec3& v)
{
    HOOK(v);
    const float length = std::sqrt(v.x * v.x + v.y * v.y + v.z * v.z);
    // Without this test a zero vector would be divided by zero. Components so small that their
    // squares vanish also give length 0 and stay as they are.
    if (length > 0)
        v = {v.x / length, v.y / length, v.z / length};
    return length;
}

// Meant for unit vectors, because the threshold is absolute: (0.999995, 0.003, 0) becomes (1, 0,
// 0). In a longer vector the first axis beyond the threshold wins, so (2, 7, 0) becomes (1, 0, 0)
// as well.
void ZoMathUtil::Snap(vec3& v)
{
    HOOK_VOID(v);
    constexpr float ALMOST = 0.99999f;
    for (int axis = 0; axis < 3; ++axis)
        if (std::abs(v[axis]) > ALMOST)
        {
            // The sign has to be taken before the vector is cleared.
            const float side = v[axis] > 0 ? 1.0f : -1.0f;
            v = vec3(0);
            v[axis] = side;
            return;
        }
}

float ZoMathUtil::MaxMumber(const vec3& v)
{
    HOOK(v);
    return std::max({v.x, v.y, v.z});
}

float ZoMathUtil::MinMumber(const vec3& v)
{
    HOOK(v);
    return std::min({v.x, v.y, v.z});
}

bool ZoMathUtil::IsIntegerValue(float f)
{
    HOOK(f);
    return static_cast<double>(std::abs(f - std::trunc(f))) < 0.001;
}

// A small excess over a whole number is taken for rounding error and doesn't lift the result:
// 3.0005 gives 3, while 3.002 gives 4.
std::int32_t ZoMathUtil::Ceil(float f)
{
    HOOK(f);
    return ToInt<std::int32_t>(IsIntegerValue(f) ? f : std::ceil(f));
}

// The tolerance matters below zero here: -2.0005 gives -2, not -3. 2.9995 is not within it and
// gives 2.
std::int32_t ZoMathUtil::Floor(float f)
{
    HOOK(f);
    return ToInt<std::int32_t>(IsIntegerValue(f) ? f : std::floor(f));
}

// Weighting both ends, instead of adding a share of the difference to a, gives exactly a at 0 and
// exactly b at 1 for finite ends.
float ZoMathUtil::LinearInterpolate(float a, float b, float k)
{
    HOOK(a, b, k);
    return b * k + (1 - k) * a;
}

engine::vec3 ZoMathUtil::LinearInterpolate(const vec3& a, const vec3& b, float k)
{
    HOOK(a, b, k);
    return b * k + (1 - k) * a;
}

float ZoMathUtil::SymmetricRandom()
{
    HOOK();
    // The low 15 bits run from 0 to 32767, so 0 gives -1, 16384 gives 0, and the largest stays
    // just below 1.
    return static_cast<float>(engine::Random::Bits() & 0x7FFF) / 16384 - 1;
}

float ZoMathUtil::UnitRandom()
{
    HOOK();
    return static_cast<float>(engine::Random::Bits() & 0x7FFF) / 32768;
}

std::uint8_t ZoMathUtil::CompressDirH(float x, float z)
{
    HOOK(x, z);
    // With x near zero the heading is a quarter turn or three quarters, 64 or 192 steps. A vector
    // of (0, 0) also ends here and gives 192.
    if (std::abs(x) < FLOAT_EPSILON)
        return z > 0 ? 64 : 192;
    // The arc tangent gives -128 to 128 steps, and negative ones are moved up by a full turn: -10
    // degrees is -7.11 steps, then 248.89, cut to 248. A tiny negative value can round to 256 in
    // the addition, which the narrowing to a byte turns into 0.
    float steps = std::atan2(z, x) * _invInter;
    if (steps < 0)
        steps += 256;
    return static_cast<std::uint8_t>(ToInt<std::int32_t>(steps)); // a full turn is 0 again
}

engine::vec3 ZoMathUtil::DecompressDirH(std::uint8_t code)
{
    HOOK(code);
    return {_cos[code], 0, _sin[code]};
}

std::uint16_t ZoMathUtil::CompressDir(const vec3& unit)
{
    HOOK(unit);
    // Straight up and straight down have no heading, so they get fixed codes with a heading of 0.
    // The test also catches a y slightly beyond 1, for which the arc cosine would be not-a-number.
    if (1 - std::abs(unit.y) < FLOAT_EPSILON)
        return unit.y < 0 ? 0x8000 : 0;
    // The angle down from +y fills the high byte and the heading the low one. 60 degrees down is
    // 42.67 steps, cut to 42; with a heading of 7 the code is 42 * 256 + 7 = 10759.
    const int down = ToInt<std::int32_t>(std::acos(unit.y) * _invInter);
    return static_cast<std::uint16_t>(down * 256 + CompressDirH(unit.x, unit.z));
}

engine::vec3 ZoMathUtil::DecompressDir(std::uint16_t code)
{
    HOOK(code);
    const std::size_t heading = code & 0xFF, down = code >> 8;
    // The sine of the angle down is the horizontal length, which the heading shares out between x
    // and z. 0x8000 has 128 steps down and so gives (0, -1, 0).
    return {_cos[heading] * _sin[down], _cos[down], _sin[heading] * _sin[down]};
}

// The result runs from -180 to 180, not from 0 to 360; a vector without horizontal part gives 0.
float ZoMathUtil::Vector3ToDir(const vec3& v)
{
    HOOK(v);
    return std::atan2(v.z, v.x) * 57.29578f;
}

engine::vec3 ZoMathUtil::DirToVector3(float degrees)
{
    HOOK(degrees);
    const float radians = degrees * 0.017453292f;
    return {SixDecimals(std::cos(radians)), 0, SixDecimals(std::sin(radians))};
}

std::int32_t ZoMathUtil::FloatToFix16(float f)
{
    HOOK(f);
    // For positive numbers the added half turns the cut into rounding to the nearest step of
    // 1/65536.
    return ToInt<std::int32_t>(f * 65536 + 0.5f);
}

float ZoMathUtil::Fix16ToFloat(std::int32_t i)
{
    HOOK(i);
    return static_cast<float>(i) / 65536;
}

// The result must fit 16 bits, so the input has to lie from -128 to just under 128. 1.5 becomes
// 384.
std::int16_t ZoMathUtil::FloatToFix8(float f)
{
    HOOK(f);
    return static_cast<std::int16_t>(ToInt<std::int32_t>(f * 256 + 0.5f));
}

float ZoMathUtil::Fix8ToFloat(std::int16_t s)
{
    HOOK(s);
    return static_cast<float>(s) / 256;
}

// Digits past the fourth decimal are dropped: 1.23456 becomes 12345.
std::int32_t ZoMathUtil::ConvertToInt32(float f)
{
    HOOK(f);
    return ToInt<std::int32_t>(f * 10000);
}

float ZoMathUtil::ConvertToFloat(std::int32_t i)
{
    HOOK(i);
    return static_cast<float>(i) * 0.0001f;
}

bool ZoMathUtil::IsBoundsInvalide(const Box& bounds)
{
    HOOK(bounds);
    const vec3 size = bounds.Size();
    return IsZero(size.x) || IsZero(size.y) || IsZero(size.z);
}

bool ZoMathUtil::IsAABBInvalide(const AABB& aabb)
{
    HOOK(aabb);
    const vec3& extents = aabb.Extents();
    return IsZero(extents.x) || IsZero(extents.y) || IsZero(extents.z);
}

// Boxes are built from a centre and half a size. For the size (2, 4, 6), BOT_BOTTOM_CENTER puts
// the centre at (0, 2, 0), so y runs from 0 to 4; BOT_LEFT_BOTTOM puts it at (1, 2, 3), so the box
// starts at the origin on each axis.
Box ZoMathUtil::DimensionToBound(const vec3& size, BoundOriginType origin)
{
    HOOK(size, origin);
    const vec3 half = size * 0.5f;
    switch (origin)
    {
    case BoundOriginType::BOT_BOTTOM_CENTER:
        return {{0, half.y, 0}, half};
    case BoundOriginType::BOT_LEFT_BOTTOM:
        return {half, half};
    default:
        return {vec3(0), half};
    }
}

bool ZoMathUtil::RaycastBound(const engine::Ray& ray, const Box& bounds)
{
    HOOK(ray, bounds);
    float distance;
    return bounds.Hit(ray, distance);
}

bool ZoMathUtil::RaycastBound(const engine::Ray& ray, const Box& bounds, float& distance)
{
    HOOK(ray, bounds, distance);
    return bounds.Hit(ray, distance);
}

bool ZoMathUtil::BoundIntersect(const Box& box0, const Box& box1)
{
    HOOK(box0, box1);
    // The boxes are apart as soon as one axis separates them. The comparisons are strict, so
    // ranges of 0 to 1 and 1 to 2 still meet.
    return !glm::any(glm::greaterThan(box0.Minimum(), box1.Maximum())) &&
           !glm::any(glm::lessThan(box0.Maximum(), box1.Minimum()));
}

bool ZoMathUtil::BoundIntersect(const Box& box0, const Box& box1, Box& common)
{
    HOOK(box0, box1, common);
    // On each axis the common part runs from the larger minimum to the smaller maximum: 0 to 3 and
    // 2 to 5 share 2 to 3. For touching boxes both values are equal on some axis, which the strict
    // test below rejects.
    const vec3 low = glm::max(box0.Minimum(), box1.Minimum()), high = glm::min(box0.Maximum(), box1.Maximum());
    if (!glm::all(glm::greaterThan(high, low)))
        return false;
    common = Box::FromCorners(low, high);
    return true;
}

bool ZoMathUtil::BoundContainsPoint(const Box& bounds, const vec3& point)
{
    HOOK(bounds, point);
    return bounds.Contains(point);
}

bool ZoMathUtil::Bound0ContainsBound1(const Box& box0, const Box& box1)
{
    HOOK(box0, box1);
    return glm::all(glm::greaterThanEqual(box1.Minimum(), box0.Minimum())) &&
           glm::all(glm::lessThanEqual(box1.Maximum(), box0.Maximum()));
}

Box ZoMathUtil::TransformBounds(const engine::Transform* transform, const Box& bounds)
{
    HOOK(transform, bounds);
    return transform ? bounds.Transformed(transform->LocalToWorld()) : bounds;
}

Box ZoMathUtil::InverseTransformBounds(const engine::Transform* transform, const Box& bounds)
{
    HOOK(transform, bounds);
    return transform ? bounds.Transformed(transform->WorldToLocal()) : bounds;
}

Box ZoMathUtil::TransformBounds(const engine::mat4& matrix, const Box& bounds)
{
    HOOK(matrix, bounds);
    return bounds.Transformed(matrix);
}

bool ZoMathUtil::CrossPoint(const vec2& p0, const vec2& p1, const vec2& q0, const vec2& q1, vec2& crossing)
{
    HOOK(p0, p1, q0, q1, crossing);
    crossing = vec2(0);
    const vec2 p = p1 - p0, q = q1 - q0;
    // Squared lengths are compared, so a segment no longer than about 0.1 counts as a point and
    // crosses nothing.
    if (IsZero(glm::dot(p, p)) || IsZero(glm::dot(q, q)))
        return false;
    // These tell which slopes can't be computed because a divisor is near zero. Slopes are
    // compared both as y over x and as x over y, and a difference within 0.01 in either counts as
    // parallel: directions (100, 1) and (100, 1.5) do.
    const bool upright = IsZero(p.x) || IsZero(q.x), level = IsZero(p.y) || IsZero(q.y);
    if ((IsZero(p.x) && IsZero(q.x)) || (IsZero(p.y) && IsZero(q.y)) ||
        (!upright && FloatEqual(p.y / p.x, q.y / q.x)) || (!level && FloatEqual(p.x / p.y, q.x / q.y)))
        return false; // parallel
    const float cross = p.x * q.y - p.y * q.x;
    if (IsZero(cross))
        return false;

    // Solves p0 + t * p = q0 + u * q for t. For (0, 0) to (4, 4) and (0, 4) to (4, 0), cross is
    // -32 and t is -16 / -32 = 0.5, so the point is (2, 2).
    const float t = ((q0.x - p0.x) * q.y - (q0.y - p0.y) * q.x) / cross;
    const vec2 point = p0 + t * p;
    // Divides by a component of q that isn't near zero. There is one, as q has passed the length
    // test above.
    const float u = IsZero(q.x) ? (point.y - q0.y) / q.y : (point.x - q0.x) / q.x;
    // The small margin lets a crossing at an end of a segment count despite rounding errors.
    const auto isOnSegment = [](float part) { return part > -0.00001f && part < 1.00001f; };
    if (!isOnSegment(t) || !isOnSegment(u))
        return false;
    crossing = point;
    return true;
}

bool ZoMathUtil::GetNearestCrossPoint(const vec2& src, const vec2& dst, const vec2& min, const vec2& max,
                                      vec2& crossing)
{
    HOOK(src, dst, min, max, crossing);
    crossing = vec2(0);
    const auto bothBelow = [](const vec2& a, const vec2& b, const vec2& edge)
    { return (a.x < edge.x && b.x < edge.x) || (a.y < edge.y && b.y < edge.y); };
    const auto isInside = [&](const vec2& p)
    { return glm::all(glm::greaterThan(p, min)) && glm::all(glm::lessThan(p, max)); };
    // Early exits for segments that can't cross an edge: both ends beyond the same side, or both
    // strictly inside. Negating points and bound turns "above max" into "below", so one lambda
    // serves both. A segment that passes a corner diagonally gets through and is settled by the
    // edge tests.
    if (bothBelow(src, dst, min) || bothBelow(-src, -dst, -max) || (isInside(src) && isInside(dst)))
        return false;
    return GetNearestCrossPoint(src, dst, min, {max.x, min.y}, max, {min.x, max.y}, crossing);
}

bool ZoMathUtil::GetNearestCrossPoint(const vec2& p0, const vec2& p1, const vec2& r0, const vec2& r1, const vec2& r2,
                                      const vec2& r3, vec2& crossing)
{
    HOOK(p0, p1, r0, r1, r2, r3, crossing);
    crossing = vec2(0);
    float nearest = std::numeric_limits<float>::infinity();
    // The first corner is repeated to close the ring, so the corners must be given in order around
    // the rectangle.
    const vec2 corners[] = {r0, r1, r2, r3, r0};
    for (int edge = 0; edge < 4; ++edge)
    {
        vec2 point;
        if (!CrossPoint(p0, p1, corners[edge], corners[edge + 1], point))
            continue;
        // Squared distances are enough for comparing. From (0, 0) to (10, 0) through a rectangle
        // with x from 2 to 5, the values are 25 and 4, and (2, 0) is kept.
        const float distance = glm::dot(point - p0, point - p0);
        if (distance < nearest)
            nearest = distance, crossing = point;
    }
    return nearest < std::numeric_limits<float>::infinity();
}

std::int32_t ZoMathUtil::Zo_2DIntersectSS(float& Px, float& Py, float P1x, float P1y, float P2x, float P2y, float P3x,
                                          float P3y, float P4x, float P4y)
{
    constexpr float NEAR = 0.01f;
    const vec2 d1{P2x - P1x, P2y - P1y}, d2{P4x - P3x, P4y - P3y};
    const float a = d1.x * d2.y, b = d1.y * d2.x;
    // Parallel lines leave Px and Py untouched, so the caller must look at the result before using
    // them.
    if (std::abs(a - b) <= NEAR)
        return -1;
    Py = ((P3x - P1x) * d1.y * d2.y + a * P1y - b * P3y) / (a - b);
    // x follows from y on the first line, unless that line is nearly level and its y difference
    // can't serve as divisor; then the second line is used.
    Px = std::abs(d1.y) > NEAR ? d1.x * (Py - P1y) / d1.y + P1x : d2.x * (Py - P3y) / d2.y + P3x;

    const auto isBetween = [](float value, float end1, float end2)
    {
        // Differences of opposite sign mean that the value lies between the ends. One within 0.01
        // of an end is not counted.
        const float to1 = value - end1, to2 = value - end2;
        return std::abs(to1) >= NEAR && std::abs(to2) >= NEAR && to1 * to2 < 0;
    };
    return isBetween(Px, P1x, P2x) && isBetween(Py, P1y, P2y) && isBetween(Px, P3x, P4x) && isBetween(Py, P3y, P4y);
}

engine::vec3 ZoMathUtil::ToVector3(const std::string& text, char separator)
{
    HOOK(text, separator);
    const auto [x, y, z] = ReadNumbers<3>(text, separator, "vector3");
    return {x, y, z};
}

engine::vec2 ZoMathUtil::ToVector2(const std::string& text, char separator)
{
    HOOK(text, separator);
    const auto [x, y] = ReadNumbers<2>(text, separator, "vector2");
    return {x, y};
}

engine::quat ZoMathUtil::ToQuaternion(const std::string& text)
{
    HOOK(text);
    const auto [x, y, z, w] = ReadNumbers<4>(text, ',', "quaternion");
    // The text has w last, as QuatToString writes it, but the constructor takes w first.
    return {w, x, y, z};
}

std::string ZoMathUtil::Vector3ToString(const vec3& v)
{
    HOOK(v);
    return engine::Format("{0},{1},{2}", {v.x, v.y, v.z});
}

std::string ZoMathUtil::Vector2ToString(const vec2& v)
{
    HOOK(v);
    return engine::Format("{0},{1}", {v.x, v.y});
}

std::string ZoMathUtil::QuatToString(const engine::quat& q)
{
    HOOK(q);
    return engine::Format("{0},{1},{2},{3}", {q.x, q.y, q.z, q.w});
}

engine::Color ZoMathUtil::StringToColor(const std::string& text)
{
    HOOK(text);
    // The first and last characters are cut off whatever they are, so the brackets must be there.
    // Without this test the subtraction of 2 would wrap around for shorter texts.
    if (text.size() < 2)
        throw std::invalid_argument("\"" + text + "\" is no color");
    const auto [r, g, b, a] = ReadNumbers<4>(text.substr(1, text.size() - 2), ',', "color");
    return {r, g, b, a};
}

std::string ZoMathUtil::ColorToString(const engine::Color& color)
{
    HOOK(color);
    return engine::Format("({0},{1},{2},{3})", {color.r, color.g, color.b, color.a});
}

// The result 0 stands for the digit 0 as well as for a character that is no digit, so a caller who
// must tell them apart has to check first.
std::int32_t ZoMathUtil::HexChar2Int(char32_t digit)
{
    HOOK(digit);
    if (digit >= '0' && digit <= '9')
        return static_cast<std::int32_t>(digit - '0');
    digit |= 0x20; // lower case
    return digit >= 'a' && digit <= 'f' ? static_cast<std::int32_t>(digit - 'a') + 10 : 0;
}

std::string ZoMathUtil::LimitStringByByte(const std::string& text, std::int32_t width)
{
    HOOK(text, width);
    if (text == " ")
        return "";
    std::size_t end = 0;
    std::int32_t filled = 0;
    while (end < text.size())
    {
        // This moves `end` past the character before its width is counted, so the character that
        // reaches the width is kept, even when it overshoots: with a width of 3, two Chinese
        // characters count 2 and then 4, and both stay.
        const char32_t character = engine::NextCharacter(text, end);
        filled += character >= 0x4E00 && character <= 0x9FA5 ? 2 : 1;
        if (filled >= width)
            break;
    }
    return text.substr(0, end);
}

std::string ZoMathUtil::LimitNumberString(const std::string& text, std::int32_t min, std::int32_t max)
{
    HOOK(text, min, max);
    if (text.empty() || text == " ")
        return "";
    // Only leading digits are taken, so a minus sign leaves none.
    const std::string digits = text.substr(0, text.find_first_not_of("0123456789"));
    const std::optional<std::int32_t> number = engine::Read<std::int32_t>(digits);
    if (!number)
        throw std::invalid_argument("\"" + text + "\" starts with no number");
    // When the bounds are reversed, max wins. "12abc" held between 0 and 10 gives "10"; a number
    // inside the bounds keeps its spelling, so "007" stays "007".
    if (max < std::max(*number, min))
        return std::to_string(max);
    return *number < min ? std::to_string(min) : digits;
}

void ZoMathUtil::CalMaskTex(engine::Texture2D& texture, const engine::Color& mask, const engine::Color& other,
                            float angle)
{
    HOOK_VOID(texture, mask, other, angle);
    const int width = texture.Width(), height = texture.Height();
    const Pixel masked = ToPixel(mask), plain = ToPixel(other);
    engine::Picture picture = engine::Picture::Filled(width, height, 0);
    auto* pixels = reinterpret_cast<Pixel*>(picture.pixels.data());

    angle = std::clamp(angle, 0.0f, 360.0f);
    const bool isFull = FloatEqual(angle, 360), isEmpty = FloatEqual(angle, 0);
    // Splits the angle into whole quarters and a rest. 120 degrees gives quarter 1 and a rest of
    // 30, so limit is the cosine of 30 degrees, about 0.866.
    const int activeQuarter = static_cast<int>(angle / 90);
    const float limit = std::cos(DegreeToRadian(angle - static_cast<float>(activeQuarter) * 90));
    static constexpr vec2 STARTS[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}, {0, 1}};

    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column)
        {
            // Row 0 is the lowest. In a picture of 4 by 4, x runs from -2 to 1 and y from -1 to 2.
            const int x = column - width / 2, y = height / 2 - (height - 1 - row); // from the centre, up and right
            // Quarters are numbered clockwise from the upper right, matching the directions in
            // STARTS at which the hand enters each.
            const int quarter = x >= 0 ? (y > 0 ? 0 : 1) : (y > 0 ? 3 : 2);
            const vec2 offset{x, y};
            const float length = glm::length(offset);
            // Quarters before the active one are wholly swept, later ones not at all. In the
            // active one a pixel is swept when its angle from the start is smaller than the rest,
            // which means a larger cosine. The length test keeps the centre from a division by
            // zero.
            const bool isSwept = quarter == activeQuarter
                                     ? length > 0 && glm::dot(offset / length, STARTS[activeQuarter]) > limit
                                     : quarter < activeQuarter;
            pixels[row * width + column] = isFull || (isSwept && !isEmpty) ? masked : plain;
        }
    texture.Picture(std::move(picture));
}

engine::vec3 ZoMathUtil::MousePosToGUIPos(const vec3& position)
{
    HOOK(position);
    return {position.x, Flipped(position.y), position.z};
}

engine::vec2 ZoMathUtil::ScreenPosToGUI(const vec2& position)
{
    HOOK(position);
    return {position.x, Flipped(position.y)};
}

engine::vec2 ZoMathUtil::GUIPosToScreen(const vec2& position)
{
    HOOK(position);
    return {position.x, Flipped(position.y)};
}

std::int64_t ZoMathUtil::DateToMillisecond(std::int32_t days)
{
    HOOK(days);
    // Widening before multiplying matters: 25 days are already 2160000000 milliseconds, more than
    // 32 bits with a sign can hold.
    return std::int64_t{days} * 86400000;
}

std::int32_t ZoMathUtil::MillisecondToHour(std::int64_t milliseconds)
{
    HOOK(milliseconds);
    // Part hours are cut towards zero: 5400000 milliseconds give 1, and the negative of that gives
    // -1.
    return static_cast<std::int32_t>(milliseconds / 3600000);
}
