#include "engine/physics/collider.h"

#include "engine/core/fields.h"
#include "engine/core/transform.h"
#include "engine/rendering/assets/mesh.h"

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

const auto colliderClass = Register<Collider>("Collider").Base<Component>();
const auto boxClass = Register<BoxCollider>("BoxCollider").Base<Collider>();
const auto sphereClass = Register<SphereCollider>("SphereCollider").Base<Collider>();
const auto capsuleClass = Register<CapsuleCollider>("CapsuleCollider").Base<Collider>();
const auto meshColliderClass = Register<MeshCollider>("MeshCollider").Base<Collider>();
const auto polygonClass = Register<PolygonCollider>("PolygonCollider").Base<Collider>();

std::vector<Collider*> enabledColliders;

/// A ray as a shape sees it from its centre, with the same distances along it.
struct LocalRay
{
    vec3 origin, direction;
    vec3 kept; // 0 on an axis that the node's scale has pressed flat, else 1

    LocalRay(const Ray& ray, const mat4& toWorld, const vec3& centre) : kept(1)
    {
        glm::mat3 axes(toWorld);
        for (int i = 0; i < 3; ++i)
            if (axes[i] == vec3(0))
            {
                axes[i] = glm::normalize(glm::cross(axes[(i + 1) % 3], axes[(i + 2) % 3]));
                kept[i] = 0;
            }
        const glm::mat3 toLocal = glm::inverse(axes);
        origin = toLocal * (ray.Origin() - TransformPoint(toWorld, centre));
        direction = toLocal * ray.Direction();
    }
    /// False for a node without any extent, and for one whose place is not finite.
    bool IsSound() const { return std::isfinite(glm::dot(origin, origin) + glm::dot(direction, direction)); }
};

/// Where a ray meets a ball of that radius about the origin.
std::optional<float> HitBall(const vec3& origin, const vec3& direction, float radius)
{
    const float a = glm::dot(direction, direction), b = glm::dot(origin, direction);
    const float outside = glm::dot(origin, origin) - radius * radius, spread = b * b - a * outside;
    if (outside <= 0)
        return 0.0f;
    if (b < 0 && spread >= 0)
        return (-b - std::sqrt(spread)) / a;
    return {};
}

RoundShape RoundInWorld(const Transform& transform, const vec3& centre, const vec3& half, float radius)
{
    const mat4& world = transform.LocalToWorld();
    return {TransformPoint(world, centre), TransformDirection(world, half), radius * glm::length(vec3(world[0]))};
}

} // namespace

bool Collider::Covers(const vec2& point) const
{
    const Ray forward({point, GetTransform().Position().z}, {0, 0, 1});
    return Hit(forward) || Hit({forward.Origin(), -forward.Direction()});
}

const std::vector<Collider*>& Collider::All()
{
    return enabledColliders;
}

void Collider::Enabled()
{
    mPlace = static_cast<std::int32_t>(enabledColliders.size());
    enabledColliders.push_back(this);
}

void Collider::Disabled()
{
    enabledColliders[mPlace] = enabledColliders.back();
    enabledColliders[mPlace]->mPlace = mPlace;
    enabledColliders.pop_back();
}

void Collider::Describe(Fields& f)
{
    f("isTrigger", isTrigger);
}

bool BoxCollider::Contains(const vec3& point) const
{
    return Hit({point, {0, 0, 1}}) == 0.0f;
}

std::optional<float> BoxCollider::Hit(const Ray& ray) const
{
    const LocalRay local(ray, GetTransform().LocalToWorld(), centre);
    const vec3 half = glm::abs(size) * local.kept * 0.5f;
    if (!local.IsSound() || std::isnan(glm::dot(half, half)))
        return {};
    float enter = 0, leave = std::numeric_limits<float>::infinity();
    for (int axis = 0; axis < 3; ++axis)
    {
        const float origin = local.origin[axis], direction = local.direction[axis];
        if (direction == 0 && std::abs(origin) > half[axis])
            return {};
        if (direction == 0)
            continue;
        const float a = (-half[axis] - origin) / direction, b = (half[axis] - origin) / direction;
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    return enter <= leave ? std::optional(enter) : std::nullopt;
}

void BoxCollider::Describe(Fields& f)
{
    Collider::Describe(f);
    f("centre", centre);
    f("size", size);
}

std::optional<float> SphereCollider::Hit(const Ray& ray) const
{
    const LocalRay local(ray, GetTransform().LocalToWorld(), centre);
    return local.IsSound() ? HitBall(local.origin, local.direction, radius) : std::nullopt;
}

std::optional<RoundShape> SphereCollider::Round() const
{
    return RoundInWorld(GetTransform(), centre, vec3(0), std::abs(radius));
}

void SphereCollider::Describe(Fields& f)
{
    Collider::Describe(f);
    f("centre", centre);
    f("radius", radius);
}

std::optional<float> CapsuleCollider::Hit(const Ray& ray) const
{
    const LocalRay local(ray, GetTransform().LocalToWorld(), centre);
    if (!local.IsSound())
        return {};
    const vec3 along(Axis() == 0, Axis() == 1, Axis() == 2), across = 1.0f - along;
    const float reach = std::max(height / 2 - std::abs(radius), 0.0f);
    // A ray meets the endless cylinder first. Beyond an end of the capsule, the ball at that end counts instead.
    const std::optional<float> side = HitBall(local.origin * across, local.direction * across, radius);
    if (!side)
        return {};
    const float place = glm::dot(local.origin + local.direction * *side, along);
    if (std::abs(place) <= reach)
        return side;
    return HitBall(local.origin - along * std::copysign(reach, place), local.direction, radius);
}

std::optional<RoundShape> CapsuleCollider::Round() const
{
    vec3 half(0);
    half[Axis()] = std::max(height / 2 - std::abs(radius), 0.0f);
    return RoundInWorld(GetTransform(), centre, half, std::abs(radius));
}

void CapsuleCollider::Describe(Fields& f)
{
    Collider::Describe(f);
    f("centre", centre);
    f("radius", radius);
    f("height", height);
    f("axis", axis);
}

MeshCollider::MeshCollider() = default;

MeshCollider::~MeshCollider() = default;

void MeshCollider::Describe(Fields& f)
{
    Collider::Describe(f);
    f("mesh", mesh);
}

bool PolygonCollider::Covers(const vec2& point) const
{
    const vec2 local(GetTransform().ToLocal({point, GetTransform().Position().z}));
    bool isInside = false;
    for (std::size_t i = 0; i < points.size(); ++i)
    {
        const vec2 &a = points[i], &b = points[(i + 1) % points.size()];
        if ((a.y > local.y) != (b.y > local.y) && local.x < a.x + (local.y - a.y) / (b.y - a.y) * (b.x - a.x))
            isInside = !isInside;
    }
    return isInside;
}

void PolygonCollider::Describe(Fields& f)
{
    Collider::Describe(f);
    f("points", points);
}

} // namespace engine
