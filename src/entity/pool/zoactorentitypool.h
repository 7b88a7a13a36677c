#pragma once

#include "entity/pool/zoentitypoolbase.h"

/// Lends characters and other models. Idle ones are parked below the world, under a node that is switched off. A used
/// one is still there when it is lent again, until its new owner gives it a parent (or none).
class ZoActorEntityPool : public ZoEntityPoolBase
{
public:
    static constexpr int NORMAL_MAX_ENTITY_CACHE_COUNT = 50;

    ZoActorEntityPool();

    /// Lends an actor. Several new ones of the same path start loading one after the other, unless the request says
    /// SYNC or NO_WAITING.
    engine::Ref<ZoActorEntity> LoadActorEntity(ZoEntityParam param);
    /// Gives an actor back. It must not be used afterwards.
    void ReleaseActorEntity(ZoActorEntity* entity);

    /// Sets how many ragdolls there may be. Further requests get the model without a ragdoll.
    void SetMaxRagdollNum(int num);
    int CurRagdollNum() const { return mCurRagdollEntityNum; }
    /// Counts an actor that is in use and a ragdoll. In each use it is counted only once.
    void CountRagdoll(ZoActorEntity& entity);
    void RagdollNumAdd();
    void RagdollNumReduce();

    void SetCachedLevelByMemory(MEMORY_LEVEL level) override;
    std::string GetDebugInfo() const override;
    void SavePool() override;

private:
    int mMaxRagdollEntityNum = 100;
    int mCurRagdollEntityNum = 0;
};
