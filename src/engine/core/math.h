#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

#include <string>

/// The engine's conventions on top of glm: left-handed, x right, y up, z forward. Functions take and give angles in
/// degrees.
namespace engine
{

using glm::mat4;
using glm::quat;
using glm::vec2;
using glm::vec3;
using glm::vec4;

inline const quat IDENTITY{1, 0, 0, 0};

struct Color
{
    float r = 0, g = 0, b = 0, a = 0;
    bool operator==(const Color&) const = default;
};

inline constexpr Color WHITE{1, 1, 1, 1};
inline constexpr Color BLACK{0, 0, 0, 1};

Color Mix(const Color& a, const Color& b, float t);

/// A rectangle by its lower left corner and size. Setting one edge keeps the opposite one.
struct Rect
{
    float x = 0, y = 0, width = 0, height = 0;

    float Right() const { return x + width; }
    float Top() const { return y + height; }
    void Left(float value) { width += x - value, x = value; }
    void Bottom(float value) { height += y - value, y = value; }
    void Right(float value) { width = value - x; }
    void Top(float value) { height = value - y; }
    bool operator==(const Rect&) const = default;
};

/// A ray from an origin. Its direction always has length 1.
class Ray
{
public:
    Ray() = default;
    Ray(const vec3& origin, const vec3& direction);

    const vec3& Origin() const { return mOrigin; }
    const vec3& Direction() const { return mDirection; }
    vec3 At(float distance) const { return mOrigin + mDirection * distance; }

private:
    vec3 mOrigin{0}, mDirection{0};
};

/// A plane: the points p with dot(normal, p) + distance = 0.
struct Plane
{
    vec3 normal{0};
    float distance = 0;

    Plane() = default;
    Plane(const vec3& unitNormal, const vec3& point) : normal(unitNormal), distance(-glm::dot(unitNormal, point)) {}

    float SignedDistance(const vec3& point) const { return glm::dot(normal, point) + distance; }
    /// Where a ray meets the plane. False when the ray is parallel to the plane or leads away from it.
    bool Hit(const Ray& ray, float& hitDistance) const;
};

/// An upright box by its centre and half of its size. A new box is a point at the origin; one with negative extents
/// contains nothing.
struct Box
{
    vec3 centre{0}, extents{0};

    static Box FromCorners(const vec3& minimum, const vec3& maximum);
    vec3 Minimum() const { return centre - extents; }
    vec3 Maximum() const { return centre + extents; }
    vec3 Size() const { return extents * 2.0f; }
    bool operator==(const Box&) const = default;

    void Enclose(const vec3& point);
    void Enclose(const Box& box);
    /// Whether the point is inside, or on a face.
    bool Contains(const vec3& point) const;
    /// Where a ray meets the box. The distance is 0 when the ray starts inside.
    bool Hit(const Ray& ray, float& hitDistance) const;
    /// The smallest upright box around this one after it was moved by a matrix.
    Box Transformed(const mat4& matrix) const;
};

/// The vector with length 1. One that is no longer than 1e-5 gives the zero vector.
vec3 Normalised(const vec3& v);

/// Whether two values are equal but for rounding; == compares exactly.
bool Near(const vec2& a, const vec2& b);
bool Near(const vec3& a, const vec3& b);
bool Near(const vec4& a, const vec4& b);
bool Near(const Color& a, const Color& b);
bool Near(const quat& a, const quat& b);

/// Euler angles in degrees: x pitch, y yaw, z roll; roll turns first, then pitch, then yaw.
quat FromEuler(const vec3& degrees);
/// The Euler angles of a rotation, each from 0 up to but not including 360.
vec3 ToEuler(const quat& rotation);
/// The rotation that turns +z to `forward` and +y as near to `up` as possible. It is never NaN; a zero `forward` gives
/// the identity.
quat LookRotation(const vec3& forward, const vec3& up = {0, 1, 0});
quat AngleAxis(float degrees, const vec3& axis);
/// The shortest turn from one direction to the other. Opposite directions work too.
quat FromTo(const vec3& from, const vec3& to);
/// The rotation itself, or the identity for one of four zeros.
quat OrIdentity(const quat& rotation);
/// Turns from one rotation to the other: 0 gives `a`, and 1 gives `b`.
quat Slerp(const quat& a, const quat& b, float t);
quat Nlerp(const quat& a, const quat& b, float t);
/// Turns from one vector to the other about the origin; the length changes evenly.
vec3 Slerp(const vec3& a, const vec3& b, float t);

mat4 Matrix(const vec3& position, const quat& rotation, const vec3& scale);
vec3 TransformPoint(const mat4& matrix, const vec3& point);
vec3 TransformDirection(const mat4& matrix, const vec3& direction);

/// The values as a text: "(1.00, 2.50, -3.00)".
std::string ToText(const vec2& v);
std::string ToText(const vec3& v);
std::string ToText(const vec4& v);
std::string ToText(const quat& q);

} // namespace engine
