#include "entity/zoactorentity.h"

#include "diagnostics/zologman.h"
#include "effects/material/zomaterialman.h"
#include "engine/core/time.h"
#include "script/hook.h"
#include "world/debug/zodebugaabb.h"

using engine::Ref;

ZoActorEntity::ZoActorEntity() = default;
ZoActorEntity::~ZoActorEntity() = default;

void ZoActorEntity::InitClass()
{
    HOOK_OVER_VOID(ZoEntity::InitClass(), this);
    ZoEntity::InitClass();
    mMotionAilityFlags = 15;
}

int ZoActorEntity::GetMotionAilityFlags()
{
    HOOK(this);
    return mMotionAilityFlags;
}

// Loading

bool ZoActorEntity::Load()
{
    HOOK_OVER(ZoEntity::Load(), this);
    if (IsLoaded())
        return true;
    if (!CanLoad())
    {
        ZoLogMan::LogError({"Entity Load error! can find asset: ", PathName()});
        FailLoading();
        return false;
    }
    return ZoEntity::Load();
}

// In and out of its pool

void ZoActorEntity::Reset(engine::Transform* parent)
{
    HOOK_OVER_VOID(ZoEntity::Reset(parent), this, parent);
    mIsCountedAsRagdoll = false;
    ZoEntity::Reset(parent);
    ReleaseMaterialMan();
    ReleaseDebugAABB();
}

void ZoActorEntity::OnDestroy()
{
    HOOK_OVER_VOID(ZoEntity::OnDestroy(), this);
    ZoEntity::OnDestroy();
    ReleaseMaterialMan();
    ReleaseDebugAABB();
    mAABB = mAABBInWorld = AABB();
    mMotionAilityFlags = 0;
    mSqrDistForShadow = NO_CASTER;
    HighLightIntensity = 1;
    HasShadow = mIsCountedAsRagdoll = false;
}

// Each frame

void ZoActorEntity::Update(float deltaTime)
{
    HOOK_OVER_VOID(ZoEntity::Update(deltaTime), this, deltaTime);
    const std::uint32_t life = mLife;
    ZoEntity::Update(engine::Time::Frame());
    if (life != mLife || !InUse) // its owner has given it back meanwhile
        return;
    if (const auto materials = mMaterialMan)
        materials->Update(engine::Time::Frame());
    UpdateDebugAABB();
    UpdateShadow();
}

void ZoActorEntity::UpdateShadow()
{
    mSqrDistForShadow = NO_CASTER;
}

// How it is seen

bool ZoActorEntity::IsActiveInHierarchyAndVisible() const
{
    HOOK(this);
    return Stellet() && Stellet()->IsActive() && Visible();
}
