#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

namespace engine
{

/// Lets the simulation move the node, in the shape of the box, sphere or capsule collider on it. Code may still move
/// the node, and the body follows.
class RigidBody : public Component
{
public:
    float mass = 1;                      // 0 or less is simulated as 1
    float drag = 0, angularDrag = 0.05f; // the share of the velocity that is lost in a second
    bool usesGravity = true;
    bool detectsCollisions = true;
    vec3 velocity{0};
    vec3 angularVelocity{0}; // radians a second

    /// Whether the body only follows its node. One that is set free starts where the node is, at rest.
    bool IsKinematic() const { return mIsKinematic; }
    void Kinematic(bool on);

    /// Changes the velocity at once. A kinematic body ignores it.
    void AddImpulse(const vec3& impulse);
    float SimulatedMass() const;
    /// A number that changes when the body was taken out of the simulation or put back.
    std::uint32_t Switches() const { return mSwitches; }

    /// All bodies that are enabled, on active nodes and not kinematic.
    static const std::vector<RigidBody*>& AllFree();

    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

private:
    void Enlist();

    bool mIsKinematic = false, mIsListed = false;
    std::uint32_t mSwitches = 0;
};

/// Ties the node's body to another one, like a shoulder. The limits count from how the two stood when the joint was
/// made. The two bodies don't collide with each other.
class Joint : public Component
{
public:
    vec3 anchor{0};                             // where the joint is, seen from this node
    vec3 axis{0, 1, 0}, swingAxis{1, 0, 0};     // the axes of the twist and of the first swing
    float twist = 20, swing1 = 40, swing2 = 40; // degrees to either side
    /// How many degrees the middle of the first swing is away from the rest, since a knee bends one way only.
    float bend = 0;

    RigidBody* Connected() const { return mConnected; }
    void Connected(RigidBody* body);
    /// This node's rotation at rest, seen from the connected body.
    const quat& Rest() const { return mRest; }

    void Created();
    void Describe(Fields& f) override;

private:
    void NoteRest();

    Ref<RigidBody> mConnected;
    quat mRest = IDENTITY;
};

} // namespace engine
