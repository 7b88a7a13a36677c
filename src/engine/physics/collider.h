#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

#include <optional>

namespace engine
{

class Mesh;

/// A shape on a node, which rays find and bodies bump into. It stands where its node stands now; all fields can be
/// changed at any time.
class Collider : public Component
{
public:
    bool isTrigger = false; // pushes nothing; rays still find it

    /// How far along the ray it is met: 0 from inside.
    virtual std::optional<float> Hit(const Ray&) const { return {}; }
    /// Whether it holds a point of the world's x-y plane.
    virtual bool Covers(const vec2& point) const;

    /// All enabled ones on active nodes, in no order.
    static const std::vector<Collider*>& All();

    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

private:
    std::int32_t mPlace = -1;
};

/// One of size 0 on an axis is hit from both sides.
class BoxCollider : public Collider
{
public:
    vec3 centre{0}, size{1};

    /// A point of the world; faces included.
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
    void Describe(Fields& f) override;
};

/// Only exists: nothing hits it.
class MeshCollider : public Collider
{
public:
    Ref<Mesh> mesh;

    MeshCollider();
    ~MeshCollider() override;
    void Describe(Fields& f) override;
};

/// An outline in the node's x-y plane.
class PolygonCollider : public Collider
{
public:
    std::vector<vec2> points;

    bool Covers(const vec2& point) const override;
    void Describe(Fields& f) override;
};

} // namespace engine
