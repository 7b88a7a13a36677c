#pragma once

#include "engine/core/math.h"

#include <array>
#include <cmath>
#include <cstdint>
#include <string>
#include <type_traits>

class AABB;

namespace engine
{
class Texture2D;
class Transform;
} // namespace engine

/// Where the origin lies in a box made from a size.
enum class BoundOriginType
{
    BOT_CENTER = 0,
    BOT_BOTTOM_CENTER = 1,
    BOT_LEFT_BOTTOM = 2
};

/// Small numeric chores: the horizontal plane is x and z, y is up.
class ZoMathUtil
{
public:
    using vec2 = engine::vec2;
    using vec3 = engine::vec3;

    static constexpr float INVALID_POSVALUE = 9000000;
    /// Marks a missing position.
    static constexpr vec3 INVALID_VECTOR3{INVALID_POSVALUE};
    static constexpr float FLOAT_EPSILON = 1e-5f;
    static constexpr float GRAVITY = 9.81f;

    /// Whether two numbers are equal within 0.01.
    static bool FloatEqual(float a, float b);
    static bool FloatEqual(float a, float b, float epsilon);
    static float DegreeToRadian(float degrees);
    static float RadianToDegree(float radians);

    // These change the value itself. The lower bound is tested first, and not-a-number counts as below every number.
    static void Clamp(float& value, float min, float max);
    template <class T>
    static void Clamp(T& value, const std::type_identity_t<T>& min, const std::type_identity_t<T>& max)
    {
        if (IsBelow(value, min))
            value = min;
        else if (IsBelow(max, value))
            value = max;
    }
    template <class T>
    static void ClampFloor(T& value, const std::type_identity_t<T>& min)
    {
        if (IsBelow(value, min))
            value = min;
    }
    template <class T>
    static void ClampRoof(T& value, const std::type_identity_t<T>& max)
    {
        if (IsBelow(max, value))
            value = max;
    }

    static float Magnitude(const vec3& v);
    static float MagnitudeH(const vec3& v);
    static float SqrMagnitude(const vec3& v);
    static float SqrMagnitudeH(const vec3& v);
    /// Makes the vector one unit long, and gives its former length. A zero vector stays.
    static float Normalize(vec3& v);
    /// A vector that all but lies on an axis becomes that axis.
    static void Snap(vec3& v);
    static float MaxMumber(const vec3& v);
    static float MinMumber(const vec3& v);

    // For these a number counts as a whole one when it lies less than 0.001 beyond that, as seen from zero.
    static bool IsIntegerValue(float f);
    static std::int32_t Ceil(float f);
    static std::int32_t Floor(float f);

    /// The value at the share `k` of the way from a to b. With `k` below 0 or above 1 it lies outside of them.
    static float LinearInterpolate(float a, float b, float k);
    static vec3 LinearInterpolate(const vec3& a, const vec3& b, float k);

    static float SymmetricRandom(); // [-1, 1)
    static float UnitRandom();      // [0, 1)

    // Directions in steps of 1/256 turn: headings from +x towards +z, the second angle down from +y.
    static std::uint8_t CompressDirH(float x, float z);
    static vec3 DecompressDirH(std::uint8_t code);
    static std::uint16_t CompressDir(const vec3& unit);
    static vec3 DecompressDir(std::uint16_t code);
    // The same heading in degrees.
    static float Vector3ToDir(const vec3& v);
    static vec3 DirToVector3(float degrees);

    // Fixed point: 16.16, 8.8, and four decimals. All of them cut; whoever writes four decimals rounds first.
    static std::int32_t FloatToFix16(float f);
    static float Fix16ToFloat(std::int32_t i);
    static std::int16_t FloatToFix8(float f);
    static float Fix8ToFloat(std::int16_t s);
    static std::int32_t ConvertToInt32(float f);
    static float ConvertToFloat(std::int32_t i);

    // Whether a box is flat on some axis, within 0.01.
    static bool IsBoundsInvalide(const engine::Box& bounds);
    static bool IsAABBInvalide(const AABB& aabb);
    static engine::Box DimensionToBound(const vec3& size, BoundOriginType origin);
    static bool RaycastBound(const engine::Ray& ray, const engine::Box& bounds);
    static bool RaycastBound(const engine::Ray& ray, const engine::Box& bounds, float& distance);
    /// Whether two boxes overlap. Boxes that touch do.
    static bool BoundIntersect(const engine::Box& box0, const engine::Box& box1);
    /// Whether two boxes overlap, and what they have in common. Boxes that touch do not; then `common` stays as it is.
    static bool BoundIntersect(const engine::Box& box0, const engine::Box& box1, engine::Box& common);
    static bool BoundContainsPoint(const engine::Box& bounds, const vec3& point);
    static bool Bound0ContainsBound1(const engine::Box& box0, const engine::Box& box1);
    /// The upright box around a box that the transform has carried along; without a transform the box as it is.
    static engine::Box TransformBounds(const engine::Transform* transform, const engine::Box& bounds);
    static engine::Box InverseTransformBounds(const engine::Transform* transform, const engine::Box& bounds);
    static engine::Box TransformBounds(const engine::mat4& matrix, const engine::Box& bounds);

    /// Finds where the segments p0 p1 and q0 q1 cross. Without a crossing it gives false and (0, 0).
    static bool CrossPoint(const vec2& p0, const vec2& p1, const vec2& q0, const vec2& q1, vec2& crossing);
    /// Finds the crossing of a segment with the edges of a rectangle that lies nearest to the segment's start.
    static bool GetNearestCrossPoint(const vec2& src, const vec2& dst, const vec2& min, const vec2& max,
                                     vec2& crossing);
    static bool GetNearestCrossPoint(const vec2& p0, const vec2& p1, const vec2& r0, const vec2& r1, const vec2& r2,
                                     const vec2& r3, vec2& crossing);
    /// Finds where the lines P1 P2 and P3 P4 meet. It gives 1 when that is strictly inside both segments, 0 when it is
    /// elsewhere, and -1 when they don't meet.
    static std::int32_t Zo_2DIntersectSS(float& Px, float& Py, float P1x, float P1y, float P2x, float P2y, float P3x,
                                         float P3y, float P4x, float P4y);

    // These read and write texts such as "1,2,3". Texts with fewer parts, or with a part that is no number, throw; more
    // parts are ignored.
    static vec3 ToVector3(const std::string& text, char separator = ',');
    static vec2 ToVector2(const std::string& text, char separator = ',');
    static engine::quat ToQuaternion(const std::string& text); // x, y, z, w
    static std::string Vector3ToString(const vec3& v);
    static std::string Vector2ToString(const vec2& v);
    static std::string QuatToString(const engine::quat& q);
    /// Reads a colour such as "(1,0.5,0,1)".
    static engine::Color StringToColor(const std::string& text);
    static std::string ColorToString(const engine::Color& color);
    /// The value of a hexadecimal digit; 0 for what is no digit.
    static std::int32_t HexChar2Int(char32_t digit);
    /// The start of a text: as many characters as fill the width, at least one. A Chinese character counts twice.
    static std::string LimitStringByByte(const std::string& text, std::int32_t width);
    /// The number that the text starts with, held between the bounds. Throws when it starts with none.
    static std::string LimitNumberString(const std::string& text, std::int32_t min, std::int32_t max);

    /// Paints the part of the picture that a hand sweeps, clockwise from twelve o'clock, in the mask's colour.
    static void CalMaskTex(engine::Texture2D& texture, const engine::Color& mask, const engine::Color& other,
                           float angle);

    // The screen counts from its bottom, the GUI from its top.
    static vec3 MousePosToGUIPos(const vec3& position);
    static vec2 ScreenPosToGUI(const vec2& position);
    static vec2 GUIPosToScreen(const vec2& position);

    static std::int64_t DateToMillisecond(std::int32_t days);
    static std::int32_t MillisecondToHour(std::int64_t milliseconds);

private:
    template <class T>
    static bool IsBelow(const T& a, const T& b)
    {
        if constexpr (std::is_floating_point_v<T>)
            return a < b || (std::isnan(a) && !std::isnan(b));
        else
            return a < b;
    }

    static constexpr float _invInter = 40.743664f; // steps a radian
    static const std::array<float, 256> _cos, _sin;
};
