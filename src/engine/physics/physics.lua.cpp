/*
 * Makes colliders, boxes and bodies known to scripts by static objects, each of which is given the
 * Describe overload for its type.
 */
#include "engine/physics/collider.h"
#include "engine/physics/rigidbody.h"
#include "script/class.h"

namespace engine
{

namespace
{

void Describe(script::Members<Collider>& c)
{
    c.Field("isTrigger", &Collider::isTrigger);
}
const script::Class<Collider> collidersForScripts("Collider", Describe);

void Describe(script::Members<BoxCollider>& c)
{
    c.Field("centre", &BoxCollider::centre);
    c.Field("size", &BoxCollider::size);
}
const script::Class<BoxCollider> boxesForScripts("BoxCollider", Describe);

void Describe(script::Members<RigidBody>& c)
{
    c.Field("mass", &RigidBody::mass);
    c.Field("velocity", &RigidBody::velocity);
    // This goes through the setter and not to a field, because a switch also has to stop the body
    // and update the list of free ones.
    c.Property("IsKinematic", &RigidBody::IsKinematic, &RigidBody::Kinematic);
    c.Operation("AddImpulse", &RigidBody::AddImpulse);
}
const script::Class<RigidBody> bodiesForScripts("RigidBody", Describe);

} // namespace

} // namespace engine
