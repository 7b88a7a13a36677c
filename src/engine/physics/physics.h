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
    /// Finds all enabled colliders on active nodes that the ray hits, the nearest first. `hits` is emptied first.
    static void Cast(const Ray& ray, float longest, std::uint32_t mask, std::vector<RayHit>& hits);
    static std::vector<RayHit> Cast(const Ray& ray, float longest, std::uint32_t mask);
    /// The oldest collider that covers a point of the world's x-y plane, or null.
    static Collider* At(const vec2& point, std::uint32_t mask);

    static const vec3& Gravity();
    /// A value that is not finite is ignored.
    static void Gravity(const vec3& gravity);

    /// The layers that bodies on this layer collide with: all but 16 and 17, which belong to the user interface.
    static std::uint32_t CollisionMask(int layer);

    /// Runs one fixed step. It costs nothing while no body is free.
    static void Step();
    /// Puts the nodes of free bodies between their last two steps, once a frame.
    static void ShowBodies();
};

} // namespace engine
