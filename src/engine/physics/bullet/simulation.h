#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

namespace engine
{

class Collider;
class Component;
class RigidBody;

/// Bullet's world. Before each step it is brought in line with the bodies, colliders and joints as they are now, so
/// those need not tell of their changes.
class Simulation
{
public:
    Simulation();
    ~Simulation();

    void Step(float seconds);
    /// Puts the nodes of the free bodies between their last two steps. At a share of 1 they stand as after the last
    /// one.
    void Show(float share);

private:
    struct World;
    struct Solid;
    struct Link;

    void Mirror();
    void MirrorSolid(Component& owner, RigidBody* body, Collider* collider);
    void MirrorJoints();
    template <class F>
    void RemoveLinks(F&& goes);
    void Remove(Solid& solid);
    Solid* SolidOf(const RigidBody* body) const;

    std::unique_ptr<World> mWorld;
    // By the instance id of the body (for a collider without one, of the collider), and of the joint.
    std::map<std::int32_t, std::unique_ptr<Solid>> mSolids;
    std::map<std::int32_t, std::unique_ptr<Link>> mLinks;
    std::vector<Solid*> mFree; // parents before their children
    bool mHasLostSolid = false;
};

} // namespace engine
