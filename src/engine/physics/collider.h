#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

#include <optional>

namespace engine
{

class Mesh;

/// A sphere or capsule in the world: whatever is within the radius of a line, which may be a point.
struct RoundShape
{
    vec3 middle{0}, half{0}; // the line goes by `half` to either side
    float radius = 0;
};

/// A shape on a node, which rays find and bodies bump into. It stands where its node stands now; all fields can be
/// changed at any time.
class Collider : public Component
{
public:
    bool isTrigger = false; // bodies pass through it, but rays still find it

    /// The distance along the ray at which it hits the collider: 0 when the ray starts inside, nothing when it misses.
    virtual std::optional<float> Hit(const Ray&) const { return {}; }
    /// Whether a line along z through this point of the world's x-y plane hits the collider.
    virtual bool Covers(const vec2& point) const;
    /// Nothing for what is neither a sphere nor a capsule.
    virtual std::optional<RoundShape> Round() const { return {}; }

    /// All enabled colliders on active nodes, in no order.
    static const std::vector<Collider*>& All();

    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

private:
    std::int32_t mPlace = -1;
};

/// A box. With a size of 0 on one axis it is flat, and is hit from both sides.
class BoxCollider : public Collider
{
public:
    vec3 centre{0}, size{1};

    /// Whether a point of the world is inside, or on a face.
    bool Contains(const vec3& point) const;

    std::optional<float> Hit(const Ray& ray) const override;
    void Describe(Fields& f) override;
};

class SphereCollider : public Collider
{
public:
    vec3 centre{0};
    float radius = 0.5f;

    std::optional<float> Hit(const Ray& ray) const override;
    std::optional<RoundShape> Round() const override;
    void Describe(Fields& f) override;
};

class CapsuleCollider : public Collider
{
public:
    vec3 centre{0};
    float radius = 0.5f, height = 2; // from tip to tip
    int axis = 1;                    // 0 x, 1 y, 2 z

    int Axis() const { return axis == 0 || axis == 2 ? axis : 1; }

    std::optional<float> Hit(const Ray& ray) const override;
    std::optional<RoundShape> Round() const override;
    void Describe(Fields& f) override;
};

/// Keeps a mesh. No ray and no body hits it.
class MeshCollider : public Collider
{
public:
    Ref<Mesh> mesh;

    MeshCollider();
    ~MeshCollider() override;
    void Describe(Fields& f) override;
};

/// An outline in the node's x-y plane, for Covers alone. Rays don't hit it.
class PolygonCollider : public Collider
{
public:
    std::vector<vec2> points;

    bool Covers(const vec2& point) const override;
    void Describe(Fields& f) override;
};

} // namespace engine
