/*
 * Computes with vectors, rotations, rays and boxes on top of glm, taking and giving degrees while
 * glm gets radians. Input without a direction has a defined result: Normalised turns a tiny vector
 * into zero, OrIdentity replaces a rotation of four zeros, and the rotation functions build on
 * these two before they divide or normalise. The functions keep no state between calls.
 */
#include "engine/core/math.h"

#include "engine/core/four.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdio>

namespace engine
{

namespace
{

// About 1e-5 squared, so that Near can compare squared distances without a root. A difference of
// 0.000005 gives 2.5e-11 and is near; 0.00002 gives 4e-10 and is not.
constexpr float NEAR_SQUARED = 9.99999944e-11f;

float InTurn(float degrees)
{
    degrees = std::fmod(degrees, 360.0f);
    if (degrees < 0)
        degrees += 360.0f;
    // A tiny negative angle plus 360 rounds to exactly 360, which must become 0. Otherwise -90
    // gives 270, and 450 gives 90.
    return degrees < 360.0f ? degrees : 0.0f;
}

// Expects a vector of length 1. The helper axis is x unless v lies close to it, so the cross
// product can't vanish: (1, 0, 0) takes z and gives (0, -1, 0).
vec3 AnyPerpendicular(const vec3& v)
{
    const vec3 side = std::abs(v.x) < 0.9f ? vec3(1, 0, 0) : vec3(0, 0, 1);
    return glm::normalize(glm::cross(v, side));
}

template <int N>
std::string JoinedText(const float* values)
{
    std::string text = "(";
    for (int i = 0; i < N; ++i)
    {
        // The longest float has 39 digits before the point; with sign, separator, decimals and the
        // final zero it needs 46 characters.
        char number[64];
        std::snprintf(number, sizeof number, i ? ", %.2f" : "%.2f", static_cast<double>(values[i]));
        text += number;
    }
    return text + ")";
}

} // namespace

// The share t is not clamped: between 0 and 1, a t of 2 gives 2.
Color Mix(const Color& a, const Color& b, float t)
{
    return {glm::mix(a.r, b.r, t), glm::mix(a.g, b.g, t), glm::mix(a.b, b.b, t), glm::mix(a.a, b.a, t)};
}

Ray::Ray(const vec3& origin, const vec3& direction) : mOrigin(origin), mDirection(Normalised(direction)) {}

bool Plane::Hit(const Ray& ray, float& hitDistance) const
{
    const float slope = glm::dot(normal, ray.Direction());
    if (std::abs(slope) < 1e-6f)
        return false;
    // From (0, 3, 0) straight down to the floor y = 0, the slope is -1 and the distance 3. The
    // value is written even when it is negative and the answer is false.
    hitDistance = -SignedDistance(ray.Origin()) / slope;
    return hitDistance > 0;
}

Box Box::FromCorners(const vec3& minimum, const vec3& maximum)
{
    return {(minimum + maximum) * 0.5f, (maximum - minimum) * 0.5f};
}

// A new box already holds the origin and keeps it: enclosing (2, 4, 6) gives centre and extents of
// (1, 2, 3).
void Box::Enclose(const vec3& point)
{
    *this = FromCorners(glm::min(Minimum(), point), glm::max(Maximum(), point));
}

void Box::Enclose(const Box& box)
{
    Enclose(box.Minimum());
    Enclose(box.Maximum());
}

bool Box::Contains(const vec3& point) const
{
    return glm::all(glm::greaterThanEqual(point, Minimum())) && glm::all(glm::lessThanEqual(point, Maximum()));
}

// Cuts the ray with the pair of faces on each axis and keeps the stretch common to all three. For
// x from -1 to 1, a ray from x = -3 along +x enters at 2 and leaves at 4. As enter starts at 0, a
// box behind the ray has leave below enter and is missed. On a miss hitDistance stays untouched.
bool Box::Hit(const Ray& ray, float& hitDistance) const
{
    float enter = 0;
    float leave = std::numeric_limits<float>::infinity();
    const vec3 minimum = Minimum(), maximum = Maximum();
    for (int axis = 0; axis < 3; ++axis)
    {
        const float origin = ray.Origin()[axis], direction = ray.Direction()[axis];
        // A ray parallel to these faces is tested by its origin alone; dividing could give 0 / 0,
        // a NaN.
        if (direction == 0)
        {
            if (origin < minimum[axis] || origin > maximum[axis])
                return false;
            continue;
        }
        const float a = (minimum[axis] - origin) / direction, b = (maximum[axis] - origin) / direction;
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    if (enter > leave)
        return false;
    hitDistance = enter;
    return true;
}

// Adds up the absolute columns, each weighted by its half size, so that turned edges can't cancel
// out. A quarter turn about z makes extents (1, 2, 3) into (2, 1, 3).
Box Box::Transformed(const mat4& matrix) const
{
    const auto length = [&matrix](int axis)
    {
        const Four column = std::bit_cast<Four>(matrix[axis]);
        return column < 0 ? -column : column;
    };
    return {TransformPoint(matrix, centre),
            ToVec3(length(0) * extents.x + length(1) * extents.y + length(2) * extents.z)};
}

vec3 Normalised(const vec3& v)
{
    const float length = glm::length(v);
    return length > 1e-5f ? v / length : vec3(0);
}

bool Near(const vec2& a, const vec2& b)
{
    return glm::dot(a - b, a - b) < NEAR_SQUARED;
}

bool Near(const vec3& a, const vec3& b)
{
    return glm::dot(a - b, a - b) < NEAR_SQUARED;
}

bool Near(const vec4& a, const vec4& b)
{
    return glm::dot(a - b, a - b) < NEAR_SQUARED;
}

bool Near(const Color& a, const Color& b)
{
    return Near(vec4(a.r, a.g, a.b, a.a), vec4(b.r, b.g, b.b, b.a));
}

bool Near(const quat& a, const quat& b)
{
    // Expects unit rotations; the limit is a turn of about 0.16 degrees. q and -q turn alike but
    // are not near here.
    return glm::dot(a, b) > 0.999999f;
}

quat FromEuler(const vec3& degrees)
{
    return AngleAxis(degrees.y, {0, 1, 0}) * AngleAxis(degrees.x, {1, 0, 0}) * AngleAxis(degrees.z, {0, 0, 1});
}

vec3 ToEuler(const quat& rotation)
{
    const glm::mat3 m = glm::mat3_cast(glm::normalize(OrIdentity(rotation)));
    // The third column is the forward axis: (sin y cos p, -sin p, cos y cos p).
    const float pitchSine = std::clamp(-m[2][1], -1.0f, 1.0f);
    // Rounding may push the sine past 1, where asin gives NaN, hence the clamp. Straight up or
    // down, yaw takes over the roll: (90, 30, 10) comes back as (90, 20, 0), which is the same
    // rotation.
    vec3 angles;
    if (std::abs(pitchSine) > 0.99999f) // straight up or down: roll and yaw turn about the same axis
        angles = {std::copysign(glm::half_pi<float>(), pitchSine), std::atan2(-m[0][2], m[0][0]), 0};
    else
        angles = {std::asin(pitchSine), std::atan2(m[2][0], m[2][2]), std::atan2(m[0][1], m[1][1])};
    angles = glm::degrees(angles);
    return {InTurn(angles.x), InTurn(angles.y), InTurn(angles.z)};
}

quat LookRotation(const vec3& forward, const vec3& up)
{
    const vec3 z = Normalised(forward);
    if (z == vec3(0))
        return IDENTITY;
    vec3 x = glm::cross(up, z);
    // With forward along up the cross product vanishes, and any sideways axis will do.
    x = glm::dot(x, x) > 1e-12f ? glm::normalize(x) : AnyPerpendicular(z);
    return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}

quat AngleAxis(float degrees, const vec3& axis)
{
    const vec3 unit = Normalised(axis);
    return unit == vec3(0) ? IDENTITY : glm::angleAxis(glm::radians(degrees), unit);
}

quat FromTo(const vec3& from, const vec3& to)
{
    const vec3 a = Normalised(from), b = Normalised(to);
    if (a == vec3(0) || b == vec3(0))
        return IDENTITY;
    const float cosine = glm::dot(a, b);
    // For opposite directions both 1 + cosine and the cross product vanish, so the half turn needs
    // an axis of its own.
    if (cosine < -0.99999f)
        return glm::angleAxis(glm::pi<float>(), AnyPerpendicular(a));
    const vec3 axis = glm::cross(a, b);
    // Normalising (1 + cosine, cross product) halves the angle as a quaternion needs: at 90
    // degrees, (1, axis) becomes 0.707 and 0.707 times the axis.
    return glm::normalize(quat(1 + cosine, axis.x, axis.y, axis.z));
}

quat OrIdentity(const quat& rotation)
{
    return glm::dot(rotation, rotation) > 0 ? rotation : IDENTITY;
}

quat Slerp(const quat& a, const quat& b, float t)
{
    return glm::slerp(OrIdentity(a), OrIdentity(b), std::clamp(t, 0.0f, 1.0f));
}

quat Nlerp(const quat& a, const quat& b, float t)
{
    t = std::clamp(t, 0.0f, 1.0f);
    const quat from = OrIdentity(a);
    // Flipping the sign keeps the rotation but makes the blend take the shorter way.
    const quat to = glm::dot(from, OrIdentity(b)) < 0 ? -OrIdentity(b) : OrIdentity(b);
    return glm::normalize(from * (1 - t) + to * t);
}

vec3 Slerp(const vec3& a, const vec3& b, float t)
{
    t = std::clamp(t, 0.0f, 1.0f);
    const float lengthA = glm::length(a), lengthB = glm::length(b);
    // Without a direction there is nothing to turn, so the values are mixed in a straight line.
    // Otherwise halfway from (2, 0, 0) to (0, 4, 0) points at 45 degrees with length 3.
    if (lengthA < 1e-5f || lengthB < 1e-5f)
        return glm::mix(a, b, t);
    const quat turn = Slerp(IDENTITY, FromTo(a, b), t);
    return turn * (a / lengthA) * glm::mix(lengthA, lengthB, t);
}

mat4 Matrix(const vec3& position, const quat& rotation, const vec3& scale)
{
    const glm::mat3 turn = glm::mat3_cast(OrIdentity(rotation));
    // The columns are the turned axes times their scale, so a point is scaled first, then turned,
    // then moved.
    return {vec4(turn[0] * scale.x, 0), vec4(turn[1] * scale.y, 0), vec4(turn[2] * scale.z, 0), vec4(position, 1)};
}

// Takes the point's fourth value as 1 and drops that of the result, so a perspective matrix gets
// no division here.
vec3 TransformPoint(const mat4& matrix, const vec3& point)
{
    const auto column = [&matrix](int axis) { return std::bit_cast<Four>(matrix[axis]); };
    return ToVec3((column(0) * point.x + column(1) * point.y) + (column(2) * point.z + column(3)));
}

vec3 TransformDirection(const mat4& matrix, const vec3& direction)
{
    // The 3 by 3 part leaves out the position but keeps the scale, so the length may change.
    return glm::mat3(matrix) * direction;
}

std::string ToText(const vec2& v)
{
    return JoinedText<2>(&v.x);
}

std::string ToText(const vec3& v)
{
    return JoinedText<3>(&v.x);
}

std::string ToText(const vec4& v)
{
    return JoinedText<4>(&v.x);
}

std::string ToText(const quat& q)
{
    // Copied by name, so that the text does not depend on the order in which glm stores a
    // quaternion.
    const float values[] = {q.x, q.y, q.z, q.w};
    return JoinedText<4>(values);
}

} // namespace engine
