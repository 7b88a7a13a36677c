#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <vector>

namespace engine
{

class Collider;
class Node;

struct RayHit
{
    Collider* collider = nullptr;
    Node* node = nullptr;
    vec3 point{0};
    float distance = 0;
};

/// Casts against colliders, and the simulation of bodies. Bit i of a mask stands for layer i.
class Physics
{
public:
    /// All enabled colliders on active nodes that the ray meets, nearest first; the list is emptied first.
    static void Cast(const Ray& ray, float longest, std::uint32_t mask, std::vector<RayHit>& hits);
    static std::vector<RayHit> Cast(const Ray& ray, float longest, std::uint32_t mask);
    /// The oldest collider that holds a point of the x-y plane, or none.
    static Collider* At(const vec2& point, std::uint32_t mask);

    static const vec3& Gravity();
    /// One that is not finite is ignored.
    static void Gravity(const vec3& gravity);

    /// The layers that bodies on a layer collide with: all, but for those of the user interface, 16 and 17.
    static std::uint32_t CollisionMask(int layer);

    /// One fixed step. It costs nothing while no body is free.
    static void Step();
    /// Once a frame: puts the nodes of free bodies between their last two steps.
    static void ShowBodies();
};

} // namespace engine
