#pragma once

#include "engine/core/math.h"
#include "entity/zoentitycomponent.h"

#include <vector>

namespace engine
{
class Animator;
class Collider;
class Node;
class RigidBody;
class SkinnedMeshRenderer;
} // namespace engine
class ZoEntityModel;

/// Switches an actor between animation and physics (a ragdoll). Its skeleton carries the bodies and colliders for that.
class ZoEntityRagdoll : public ZoEntityComponent
{
public:
    ZoEntityRagdoll();
    ~ZoEntityRagdoll() override;

    bool IsActive = false;

    /// Finds the bodies of the skeleton, once, and leaves physics switched off.
    void InitRagdoll();
    void EnableRagdoll(bool enable);
    /// Switches physics on and pushes the trunk. False when the skeleton has no bodies.
    bool AddForceToRagdollOnce(const engine::vec3& force, const engine::vec3& angularVelocity);
    /// Goes back to animation.
    void ResetEntityRagdollData();
    /// Goes back to animation and forgets the bodies.
    void ClearEntityRagdollData();

    // Mass and drag of the whole actor; each body gets the same share.
    float Mass() const { return mMass; }
    void Mass(float mass);
    float Drag() const { return mDrag; }
    void Drag(float drag);
    void SetMess();
    void SetDrag();

    void OnReset() override;
    void OnDestroy() override;

private:
    struct Limb
    {
        engine::Ref<engine::RigidBody> body;
        engine::Ref<engine::Collider> collider;
        // Its place and rotation below its parent when the fall began.
        engine::vec3 position{0};
        engine::quat rotation = engine::IDENTITY;
    };

    void FindLimbs(const engine::Node& node);
    void LeaveOutRiders(const ZoEntityModel& model);
    void Switch(Limb& limb, bool falls) const;

    std::vector<Limb> mLimbs;
    engine::Ref<engine::RigidBody> mAddForceObj;
    engine::Ref<engine::SkinnedMeshRenderer> mGlyvar;
    engine::Ref<engine::Animator> mAnimator;
    float mMass = 0, mDrag = 0;
    bool mIsDataInited = false;
    bool mHasFallen = false; // the limbs know where they stood before
};
