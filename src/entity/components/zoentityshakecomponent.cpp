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
}

void ZoEntityShakeComponent::OnDestroy()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnDestroy(), this);
    ZoEntityComponent::OnDestroy();
    ClearShake();
}
