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

/// Switches an actor between animation and physics, over the bodies and colliders that its skeleton carries.
class ZoEntityRagdoll : public ZoEntityComponent
{
public:
    ZoEntityRagdoll();
    ~ZoEntityRagdoll() override;

    bool IsActive = false;

    /// Finds the bodies, once, and leaves physics off.
    void InitRagdoll();
    void EnableRagdoll(bool enable);
    /// Physics on, with an impulse on the trunk. False without bodies.
    bool AddForceToRagdollOnce(const engine::vec3& force, const engine::vec3& angularVelocity);
    void ResetEntityRagdollData();
    /// Also forgets the bodies.
    void ClearEntityRagdollData();

    // Totals, of which each body gets the same share.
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
        // Where it stood on its parent when it began to fall.
        engine::vec3 position{0};
        engine::quat rotation = engine::IDENTITY;
    };

    void FindLimbs(const engine::Node& node);
    void Switch(Limb& limb, bool falls) const;

    std::vector<Limb> mLimbs;
    engine::Ref<engine::RigidBody> mAddForceObj;
    engine::Ref<engine::SkinnedMeshRenderer> mGlyvar;
    engine::Ref<engine::Animator> mAnimator;
    float mMass = 0, mDrag = 0;
    bool mIsDataInited = false;
    bool mHasFallen = false; // the limbs know where they stood
};
