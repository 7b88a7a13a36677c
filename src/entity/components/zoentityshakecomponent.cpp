#include "entity/components/zoentityshakecomponent.h"

#include "entity/zoentity.h"
#include "script/hook.h"

void ZoEntityShakeComponent::BeginShake(const ZoShakeParam& param)
{
    HOOK_VOID(this, param);
    Enable(true);
    if (!mShake)
    {
        const auto* entity = dynamic_cast<ZoEntity*>(Owner());
        if (!entity || !entity->Stellet())
            return Enable(false);
        mShake = ZoDraxHelperUtil::GetShakeClass();
        mShake->SetShakeObj(entity->Stellet());
    }
    mShake->BeginShake(param);
}

void ZoEntityShakeComponent::ClearShake()
{
    HOOK_VOID(this);
    if (const engine::Ref<ZoShakeAlgorithmNew> shake = std::exchange(mShake, nullptr))
    {
        shake->OnDestroy();
        ZoDraxHelperUtil::ReleaseShakeClass(shake);
    }
}

void ZoEntityShakeComponent::ShakeAgain()
{
    if (mShake)
        mShake->ShakeHere();
}

void ZoEntityShakeComponent::Twist(const engine::Counted* by, float degrees)
{
    HOOK_VOID(this, by, degrees);
    engine::Transform* const transform = NodeTransform();
    if (!transform || (degrees == 0 && by != mTwist.by))
        return;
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
    if (!mShake || !mEnable)
        return;
    mShake->Update(deltaTime);
    mEnable = mShake && mShake->Enable(); // without OnDisabled: the next shake uses the same object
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
