/*
 * Answers ray and point queries by going through all colliders, and drives the simulation of
 * bodies. Step takes a fixed step off the time since the last step; ShowBodies adds the frame's
 * time and turns the rest into a blend between two steps. The simulation is made by the first Step
 * that finds a free body and dropped by ShowBodies once none is left.
 */
#include "engine/physics/physics.h"

#include "engine/core/node.h"
#include "engine/core/time.h"
#include "engine/physics/bullet/simulation.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigidbody.h"

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

constexpr std::uint32_t INTERFACE_LAYERS = 1u << 16 | 1u << 17;

vec3 worldGravity{0, -9.81f, 0};
std::unique_ptr<Simulation> simulation; // only while a body is free
float sinceLastStep = 0;

bool IsOnLayers(const Collider& collider, std::uint32_t mask)
{
    // The layer has to be from 0 to 31, since a wider shift is undefined.
    return mask >> collider.GetNode()->Layer() & 1;
}

} // namespace

void Physics::Cast(const Ray& ray, float longest, std::uint32_t mask, std::vector<RayHit>& hits)
{
    hits.clear();
    for (Collider* collider : Collider::All())
        if (IsOnLayers(*collider, mask))
            if (const std::optional<float> distance = collider->Hit(ray); distance && *distance <= longest)
                hits.push_back({collider, collider->GetNode(), ray.At(*distance), *distance});
    // The list of colliders has no order, so hits at the same distance are sorted by id to keep
    // the result stable.
    std::ranges::sort(hits, {}, [](const RayHit& hit) { return std::pair(hit.distance, hit.collider->InstanceId()); });
}

std::vector<RayHit> Physics::Cast(const Ray& ray, float longest, std::uint32_t mask)
{
    std::vector<RayHit> hits;
    Cast(ray, longest, mask, hits);
    return hits;
}

Collider* Physics::At(const vec2& point, std::uint32_t mask)
{
    Collider* oldest = nullptr;
    for (Collider* collider : Collider::All())
        if (IsOnLayers(*collider, mask) && (!oldest || collider->InstanceId() < oldest->InstanceId()) &&
            collider->Covers(point))
            oldest = collider;
    return oldest;
}

const vec3& Physics::Gravity()
{
    return worldGravity;
}

void Physics::Gravity(const vec3& gravity)
{
    // The dot product also overflows for huge finite values, so a component of 1e20 is ignored
    // too.
    if (std::isfinite(glm::dot(gravity, gravity)))
        worldGravity = gravity;
}

std::uint32_t Physics::CollisionMask(int layer)
{
    // Layer 16 gets 0 and layer 3 gets all bits but 16 and 17. The & 31 keeps the shift defined.
    return INTERFACE_LAYERS >> (layer & 31) & 1 ? 0 : ~INTERFACE_LAYERS;
}

void Physics::Step()
{
    sinceLastStep -= Time::FixedStep();
    if (RigidBody::AllFree().empty())
        return;
    if (!simulation)
        simulation = std::make_unique<Simulation>();
    simulation->Step(Time::FixedStep());
}

void Physics::ShowBodies()
{
    const float step = std::max(Time::FixedStep(), 0.0f);
    sinceLastStep = std::clamp(sinceLastStep + Time::Frame(), 0.0f, step);
    if (RigidBody::AllFree().empty())
        simulation.reset();
    // With a step of 0.02 and 0.005 since the last one, the nodes are shown a quarter of the way.
    // A step of 0 would divide by zero, so it shows the last state.
    if (simulation)
        simulation->Show(step > 0 ? sinceLastStep / step : 1);
}

} // namespace engine
