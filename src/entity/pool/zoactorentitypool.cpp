/*
 * Lends actors by path and takes them back, and keeps the number of ragdolls in use near a limit.
 * The lending itself is done by the base class and its pools for each path; this class adds the
 * ragdoll bookkeeping around it. An actor is counted when it is lent or when CountRagdoll is
 * called for it, and its flag makes sure that the release takes off exactly what was added.
 */
#include "entity/pool/zoactorentitypool.h"

#include "entity/zoactorentity.h"
#include "foundation/nodes/transformextensions.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

using engine::Ref;

ZoActorEntityPool::ZoActorEntityPool() : ZoEntityPoolBase("EntityPool")
{
    TransformExtensions::SetPosition(*RootTransform(), ZoEntity::DEFAULT_POSITION);
    PoolManObj->Activate(false);
    TotalMaxCachedCount = NORMAL_MAX_ENTITY_CACHE_COUNT;
}

void ZoActorEntityPool::SetCachedLevelByMemory(MEMORY_LEVEL level)
{
    HOOK_OVER_VOID(ZoEntityPoolBase::SetCachedLevelByMemory(level), this, level);
    const bool isLow = ZoEngineRoot::IsLowMemoryIphone();
    // A limit of 0 is already reached by an empty pool (0 >= 0), so new entries are marked for
    // dropping as soon as they are made.
    TotalMaxCachedCount = isLow ? 0 : NORMAL_MAX_ENTITY_CACHE_COUNT;
    ReleaseDeltaTime = isLow ? 0.5f : 3;
}

Ref<ZoActorEntity> ZoActorEntityPool::LoadActorEntity(ZoEntityParam param)
{
    HOOK(this, param);
    if (param.PathName.empty())
        return nullptr;
    // With the limit at 100, a request that comes while 100 are counted still gets its actor, only
    // without a try for a ragdoll.
    if (mCurRagdollEntityNum >= mMaxRagdollEntityNum)
        param.TryLoadRagdoll = false;
    // Keeps this pool alive if code that runs during the loan drops the last other reference to
    // it.
    const Ref<ZoActorEntityPool> self = this;
    Ref<ZoActorEntity> entity = HandOut<ZoActorEntity>(param, true);
    if (entity)
        CountRagdoll(*entity);
    return entity;
}

void ZoActorEntityPool::ReleaseActorEntity(ZoActorEntity* entity)
{
    HOOK_VOID(this, entity);
    if (!entity)
        return;
    // Read before the release, which may reset the flag or end the entity.
    const bool wasCounted = entity->mIsCountedAsRagdoll;
    if (ZoCachedEntityPool* pool = PoolOf(entity)) // not by its path, which a script may have changed
    {
        // An actor that is already idle is refused here, so giving it back twice does not lower
        // the count twice.
        if (!pool->Release(entity, RootTransform()))
            return;
    }
    else
        entity->Destroy();
    if (wasCounted)
        RagdollNumReduce();
}

void ZoActorEntityPool::CountRagdoll(ZoActorEntity& entity)
{
    // The exchange stands last, so the flag is set only for an actor that is in use and a ragdoll;
    // a later call can still count one that is not yet.
    if (entity.InUse && entity.IsRagdoll() && !std::exchange(entity.mIsCountedAsRagdoll, true))
        RagdollNumAdd();
}

void ZoActorEntityPool::SetMaxRagdollNum(int num)
{
    HOOK_VOID(this, num);
    mMaxRagdollEntityNum = num;
}

void ZoActorEntityPool::RagdollNumAdd()
{
    HOOK_VOID(this);
    ++mCurRagdollEntityNum;
}

void ZoActorEntityPool::RagdollNumReduce()
{
    HOOK_VOID(this);
    --mCurRagdollEntityNum;
}

std::string ZoActorEntityPool::GetDebugInfo() const
{
    HOOK_OVER(ZoEntityPoolBase::GetDebugInfo(), this);
    return "Entity pool: \n" + ZoEntityPoolBase::GetDebugInfo();
}

void ZoActorEntityPool::SavePool()
{
    HOOK_OVER_VOID(ZoEntityPoolBase::SavePool(), this);
    SaveItems("entity.txt", false);
}
