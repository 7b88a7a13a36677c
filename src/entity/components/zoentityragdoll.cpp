/*
 * Hands an actor's skeleton over from its animator to physics and back. InitRagdoll gathers the
 * bodies once, and EnableRagdoll then flips the limbs, the animator and the renderer together, so
 * that only one of the two drives the bones. AddForceToRagdollOnce does both steps and then pushes
 * one body. Mass and drag are kept as totals and shared out over the limbs whenever a total
 * changes or the limbs are found. After ClearEntityRagdollData the next InitRagdoll searches the
 * skeleton anew.
 */
#include "entity/components/zoentityragdoll.h"

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigidbody.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "entity/zoactorentity.h"
#include "model/parts/zomodelattachimplement.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"

#include <algorithm>

ZoEntityRagdoll::ZoEntityRagdoll() : ZoEntityComponent(ENTITY_COMP_TYPE::RAGDOLL) {}
ZoEntityRagdoll::~ZoEntityRagdoll() = default;

void ZoEntityRagdoll::InitRagdoll()
{
    HOOK_VOID(this);
    const ZoActorEntity* const actor = ActorEntity();
    // An actor without its node leaves mIsDataInited false, so a later call tries again.
    if (mIsDataInited || !actor || !actor->Stellet())
        return;
    mAnimator = actor->Stellet()->Get<engine::Animator>();
    mGlyvar = actor->Stellet()->Get<engine::SkinnedMeshRenderer>();
    FindLimbs(*actor->Stellet());
    // This comes before the search for the trunk, so that the push cannot land on a body that
    // belongs to a rider.
    if (actor->Model())
        LeaveOutRiders(*actor->Model());

    // FindLimbs lists a parent before its children, so this takes the first match from the root
    // on. Without a match the first limb is pushed instead, and without limbs mAddForceObj stays
    // null.
    const auto trunk =
        std::ranges::find_if(mLimbs,
                             [](const Limb& limb)
                             {
                                 const std::string& name = limb.body->Name();
                                 return name.find("Spine") != name.npos || name.find("Pelvis") != name.npos;
                             });
    if (!mLimbs.empty())
        mAddForceObj = trunk != mLimbs.end() ? trunk->body : mLimbs.front().body;
    SetMess();
    SetDrag();
    // mHasFallen is still false here, so Switch puts no bone back to a place that was never noted.
    EnableRagdoll(false);
    mIsDataInited = true;
}

/// Finds the bodies below a node. It asks each node for its own switch, since the actor may be hidden or parked in its
/// pool.
void ZoEntityRagdoll::FindLimbs(const engine::Node& node)
{
    if (engine::RigidBody* body = node.Get<engine::RigidBody>())
    {
        body->angularDrag = 0;
        // The collider may be null; Switch checks for that.
        mLimbs.push_back({body, node.Get<engine::Collider>()});
    }
    for (const engine::Ref<engine::Node>& child : node.Children())
        if (child->IsActiveItself())
            FindLimbs(*child);
}

/// Its own weapons fall with it, but not who sits on it or is carried.
void ZoEntityRagdoll::LeaveOutRiders(const ZoEntityModel& model)
{
    for (const engine::Ref<ZoModelAttachImplement>& part : model.GetAllAttachImplement())
        if (part->IsHandedOver())
            std::erase_if(mLimbs, [&part](const Limb& limb)
                          { return limb.body->GetNode()->IsBelow(part->ChildEntity->Stellet()); });
}

void ZoEntityRagdoll::EnableRagdoll(bool enable)
{
    HOOK_VOID(this, enable);
    IsActive = enable;
    for (Limb& limb : mLimbs)
        if (limb.body)
            Switch(limb, enable);
    // Set only after the loop, because Switch needs the state from before this call. It stays
    // false without limbs: limbs found later have no noted place to go back to.
    mHasFallen = enable && !mLimbs.empty();
    if (mAnimator)
        mAnimator->Enable(!enable);
    if (mGlyvar)
        mGlyvar->updatesOffScreen = enable;
    if (const ZoActorEntity* const actor = ActorEntity(); actor && actor->Model())
        actor->Model()->ApplyUpdateWhenOffscreen(); // its renderer may have come later, and its user may wish it
}

void ZoEntityRagdoll::Switch(Limb& limb, bool falls) const
{
    limb.body->detectsCollisions = limb.body->usesGravity = falls;
    limb.body->Kinematic(!falls);
    if (limb.collider)
    {
        limb.collider->Enable(falls);
        limb.collider->isTrigger = !falls;
    }

    // A bone that no clip moves is put back to where it was before the fall.
    engine::Transform& bone = limb.body->GetTransform();
    // The place is noted only when a fall begins. Enabling twice and then disabling notes it at
    // the first call, does nothing here at the second and restores it at the third.
    if (falls && !mHasFallen)
    {
        limb.position = bone.LocalPosition();
        limb.rotation = bone.LocalRotation();
    }
    else if (!falls && mHasFallen)
    {
        bone.LocalPosition(limb.position);
        bone.LocalRotation(limb.rotation);
    }
}

bool ZoEntityRagdoll::AddForceToRagdollOnce(const engine::vec3& force, const engine::vec3& angularVelocity)
{
    HOOK(this, force, angularVelocity);
    InitRagdoll();
    if (!mAddForceObj)
        return false;
    // The limbs are kinematic until this call, so it has to come before the impulse.
    EnableRagdoll(true);
    mAddForceObj->AddImpulse(force);
    for (const Limb& limb : mLimbs)
        limb.body->angularVelocity = angularVelocity;
    return true;
}

void ZoEntityRagdoll::ResetEntityRagdollData()
{
    HOOK_VOID(this);
    EnableRagdoll(false);
}

void ZoEntityRagdoll::ClearEntityRagdollData()
{
    HOOK_VOID(this);
    // The limbs and the animator must still be known here, or the bones would not be put back and
    // the animator would stay off.
    EnableRagdoll(false);
    mLimbs.clear();
    mAddForceObj = nullptr;
    mGlyvar = nullptr;
    mAnimator = nullptr;
    mIsDataInited = false;
}

void ZoEntityRagdoll::Mass(float mass)
{
    HOOK_VOID(this, mass);
    mMass = mass;
    SetMess();
}

void ZoEntityRagdoll::Drag(float drag)
{
    HOOK_VOID(this, drag);
    mDrag = drag;
    SetDrag();
}

void ZoEntityRagdoll::SetMess()
{
    HOOK_VOID(this);
    // A mass of 60 over 12 limbs gives 5 to each. Without limbs the loop does not run, so nothing
    // is divided by zero.
    for (const Limb& limb : mLimbs)
        limb.body->mass = mMass / static_cast<float>(mLimbs.size());
}

void ZoEntityRagdoll::SetDrag()
{
    HOOK_VOID(this);
    for (const Limb& limb : mLimbs)
        limb.body->drag = mDrag / static_cast<float>(mLimbs.size());
}

void ZoEntityRagdoll::OnReset()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnReset(), this);
    ZoEntityComponent::OnReset();
    // The zeros go out before the limbs are forgotten, so they reach the bodies as well as the
    // totals.
    Mass(0);
    Drag(0);
    ClearEntityRagdollData();
}

void ZoEntityRagdoll::OnDestroy()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnDestroy(), this);
    ClearEntityRagdollData();
    // No limbs are left to share these out to, so the totals are set directly.
    mMass = mDrag = 0;
    ZoEntityComponent::OnDestroy();
}
