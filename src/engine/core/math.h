#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

#include <string>

/// Conventions on top of glm: left-handed, x right, y up, z forward; angles in degrees at the surface.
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

/// Minimum corner and size; setting one edge keeps the opposite one.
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

/// The direction is stored normalised.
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

/// The points with dot(normal, p) + distance = 0.
struct Plane
{
    vec3 normal{0};
    float distance = 0;

    Plane() = default;
    Plane(const vec3& unitNormal, const vec3& point) : normal(unitNormal), distance(-glm::dot(unitNormal, point)) {}

    float SignedDistance(const vec3& point) const { return glm::dot(normal, point) + distance; }
    /// False when parallel or behind.
    bool Hit(const Ray& ray, float& hitDistance) const;
};

/// Centre and half extents; a new one is a point at the origin, an inverted one contains nothing.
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
    /// Faces included.
    bool Contains(const vec3& point) const;
    /// The distance is 0 from inside.
    bool Hit(const Ray& ray, float& hitDistance) const;
    /// The upright box around this one carried by a matrix.
    Box Transformed(const mat4& matrix) const;
};

/// A length up to 1e-5 gives the zero vector.
vec3 Normalised(const vec3& v);

/// Equal but for rounding; == compares exactly.
bool Near(const vec2& a, const vec2& b);
bool Near(const vec3& a, const vec3& b);
bool Near(const vec4& a, const vec4& b);
bool Near(const Color& a, const Color& b);
bool Near(const quat& a, const quat& b);

/// Euler angles in degrees: x pitch, y yaw, z roll; roll turns first, then pitch, then yaw.
quat FromEuler(const vec3& degrees);
/// Each angle in [0, 360).
vec3 ToEuler(const quat& rotation);
/// +z along forward, +y leaning to up; never NaN. A zero forward gives the identity.
quat LookRotation(const vec3& forward, const vec3& up = {0, 1, 0});
quat AngleAxis(float degrees, const vec3& axis);
/// The shortest turn that takes one direction to the other, opposite ones too.
quat FromTo(const vec3& from, const vec3& to);
/// A rotation of four zeros acts as the identity.
quat OrIdentity(const quat& rotation);
quat Slerp(const quat& a, const quat& b, float t);
quat Nlerp(const quat& a, const quat& b, float t);
/// About the origin: the direction by angle, the length linearly.
vec3 Slerp(const vec3& a, const vec3& b, float t);

mat4 Matrix(const vec3& position, const quat& rotation, const vec3& scale);
vec3 TransformPoint(const mat4& matrix, const vec3& point);
vec3 TransformDirection(const mat4& matrix, const vec3& direction);

/// "(1.00, 2.50, -3.00)"
std::string ToText(const vec2& v);
std::string ToText(const vec3& v);
std::string ToText(const vec4& v);
std::string ToText(const quat& q);

} // namespace engine
