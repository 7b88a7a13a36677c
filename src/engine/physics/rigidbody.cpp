/*
 * Keeps the list of free bodies, which decides whether physics runs at all, and the rest rotation
 * of joints. Enabling, disabling and the kinematic switch all end in Enlist, which alone changes
 * the list.
 */
#include "engine/physics/rigidbody.h"

#include "engine/core/fields.h"
#include "engine/core/transform.h"

#include <cmath>

namespace engine
{

namespace
{

const auto rigidBodyClass = Register<RigidBody>("RigidBody").Base<Component>();
const auto jointClass = Register<Joint>("Joint").Base<Component>();

std::vector<RigidBody*> freeBodies;

} // namespace

void RigidBody::Kinematic(bool on)
{
    if (std::exchange(mIsKinematic, on) == on)
        return;
    // A body that is switched twice between two looks at the list seems unchanged there; the count
    // gives it away.
    ++mSwitches;
    velocity = angularVelocity = vec3(0);
    Enlist();
}

void RigidBody::AddImpulse(const vec3& impulse)
{
    if (!mIsKinematic && std::isfinite(glm::dot(impulse, impulse)))
        velocity += impulse / SimulatedMass();
}

float RigidBody::SimulatedMass() const
{
    // Zero, infinite, denormal and NaN masses also count as 1, so AddImpulse can divide by the
    // result.
    return std::isnormal(mass) && mass > 0 ? mass : 1;
}

const std::vector<RigidBody*>& RigidBody::AllFree()
{
    return freeBodies;
}

void RigidBody::Enlist()
{
    const bool isFree = IsActiveAndEnabled() && !mIsKinematic;
    // The flag keeps a body from being listed twice and saves the search when nothing changed.
    if (std::exchange(mIsListed, isFree) == isFree)
        return;
    if (isFree)
        freeBodies.push_back(this);
    else
        std::erase(freeBodies, this);
}

void RigidBody::Enabled()
{
    Enlist();
}

void RigidBody::Disabled()
{
    ++mSwitches;
    Enlist();
}

void RigidBody::Describe(Fields& f)
{
    f("mass", mass);
    f("drag", drag);
    f("angularDrag", angularDrag);
    f("usesGravity", usesGravity);
    f("detectsCollisions", detectsCollisions);
    // Reading goes through the setter, so that the list stays right. When writing, the value is
    // unchanged and the setter returns at once.
    bool isKinematic = mIsKinematic;
    f("isKinematic", isKinematic);
    Kinematic(isKinematic);
}

void Joint::Connected(RigidBody* body)
{
    mConnected = body;
    NoteRest();
}

void Joint::Created()
{
    NoteRest();
}

void Joint::NoteRest()
{
    // If the connected body is turned by 30 degrees and this node by 50 about the same axis, the
    // rest is 20.
    if (mConnected && GetNode())
        mRest = glm::inverse(mConnected->GetTransform().Rotation()) * GetTransform().Rotation();
}

void Joint::Describe(Fields& f)
{
    f("connected", mConnected);
    f("anchor", anchor);
    f("axis", axis);
    f("swingAxis", swingAxis);
    f("twist", twist);
    f("swing1", swing1);
    f("swing2", swing2);
    f("bend", bend);
}

} // namespace engine
