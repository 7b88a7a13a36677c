/*
 * Shakes an entity's node step by step in Update and can also give it a lasting turn about the y
 * axis. Twist notes the node's rotation before and after the turn. The later one serves as a
 * check: the turn is taken back or reported only while the node still has exactly that rotation. A
 * reset clears the shake but merely forgets the twist.
 */
#include "entity/components/zoentityshakecomponent.h"

#include "entity/zoentity.h"
#include "script/hook.h"

void ZoEntityShakeComponent::BeginShake(const ZoShakeParam& param)
{
    HOOK_VOID(this, param);
    const engine::Transform* const transform = NodeTransform();
    Enable(mShake.Begin(transform ? transform->GetNode() : nullptr, param));
}

void ZoEntityShakeComponent::ClearShake()
{
    HOOK_VOID(this);
    mShake.Clear();
}

void ZoEntityShakeComponent::Twist(const engine::Counted* by, float degrees)
{
    HOOK_VOID(this, by, degrees);
    engine::Transform* const transform = NodeTransform();
    // A zero from somebody other than the one who twisted the node is ignored, so it cannot end a
    // foreign twist.
    if (!transform || (degrees == 0 && by != mTwist.by))
        return;
    // The old turn goes first, so twists do not add up: 30 degrees and then 45 give 45, not 75.
    if (CurrentTwist() != engine::IDENTITY)
        transform->LocalRotation(mTwist.before);
    ForgetTwist();
    if (degrees == 0 || !std::isfinite(degrees))
        return;
    mTwist.by = by;
    mTwist.turn = engine::FromEuler({0, degrees, 0});
    TwistAgain();
}

void ZoEntityShakeComponent::TwistAgain()
{
    engine::Transform* const transform = mTwist.by ? NodeTransform() : nullptr;
    if (!transform)
        return;
    mTwist.before = transform->LocalRotation();
    transform->LocalRotation(mTwist.before * mTwist.turn);
    // Read back from the node, not taken from the product, because CurrentTwist compares for exact
    // equality.
    mTwist.after = transform->LocalRotation();
}

engine::quat ZoEntityShakeComponent::CurrentTwist() const
{
    const engine::Transform* const transform = mTwist.by ? NodeTransform() : nullptr;
    return transform && transform->LocalRotation() == mTwist.after ? mTwist.turn : engine::IDENTITY;
}

engine::Transform* ZoEntityShakeComponent::NodeTransform() const
{
    const auto* const entity = dynamic_cast<ZoEntity*>(Owner());
    return entity ? entity->Transform() : nullptr;
}

void ZoEntityShakeComponent::Update(float deltaTime)
{
    HOOK_OVER_VOID(ZoEntityComponent::Update(deltaTime), this, deltaTime);
    mEnable = mEnable && mShake.Step(deltaTime); // without OnDisabled: the next shake uses the same algorithm
}

void ZoEntityShakeComponent::OnDisabled()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnDisabled(), this);
    ZoEntityComponent::OnDisabled();
    ClearShake();
}

void ZoEntityShakeComponent::OnReset()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnReset(), this);
    ZoEntityComponent::OnReset();
    ClearShake();
    ForgetTwist();
}

void ZoEntityShakeComponent::OnDestroy()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnDestroy(), this);
    ZoEntityComponent::OnDestroy();
    ClearShake();
    ForgetTwist();
}
