#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

namespace engine
{

/// Lets the simulation move its node, in the shape of the box, sphere or capsule collider there. A node that code moves
/// takes its body along.
class RigidBody : public Component
{
public:
    float mass = 1;                      // 0 or less is simulated as 1
    float drag = 0, angularDrag = 0.05f; // the share of the velocity that is lost in a second
    bool usesGravity = true;
    bool detectsCollisions = true;
    vec3 velocity{0};
    vec3 angularVelocity{0}; // radians a second

    /// A kinematic body follows its node. One that is set free starts from there, at rest.
    bool IsKinematic() const { return mIsKinematic; }
    void Kinematic(bool on);

    /// Changes the velocity at once; not that of a kinematic body.
    void AddImpulse(const vec3& impulse);
    float SimulatedMass() const;
    /// Counts the changes between being simulated and not.
    std::uint32_t Switches() const { return mSwitches; }

    /// The enabled ones on active nodes that are not kinematic.
    static const std::vector<RigidBody*>& AllFree();

    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

private:
    void Enlist();

    bool mIsKinematic = false, mIsListed = false;
    std::uint32_t mSwitches = 0;
};

/// Ties the body of its node to another, like a shoulder. The limits count from how the two stood when the joint was
/// made; the two don't collide with each other.
class Joint : public Component
{
public:
    vec3 anchor{0};                             // on this node
    vec3 axis{0, 1, 0}, swingAxis{1, 0, 0};     // of the twist, and of the first swing
    float twist = 20, swing1 = 40, swing2 = 40; // degrees to either side
    /// Degrees about the swing axis from the rest to the middle of the first swing: a knee bends one way only.
    float bend = 0;

    RigidBody* Connected() const { return mConnected; }
    void Connected(RigidBody* body);
    /// This node's rotation at rest, as the connected one sees it.
    const quat& Rest() const { return mRest; }

    void Created();
    void Describe(Fields& f) override;

private:
    void NoteRest();

    Ref<RigidBody> mConnected;
    quat mRest = IDENTITY;
};

} // namespace engine
