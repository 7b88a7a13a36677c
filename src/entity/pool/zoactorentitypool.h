#pragma once

#include "entity/pool/zoentitypoolbase.h"

/// Hands out characters and other models. Idle ones are parked below the world, under a node that is switched off; a
/// used one is still there when it is handed out, until its new owner gives it a parent, or none.
class ZoActorEntityPool : public ZoEntityPoolBase
{
public:
    static constexpr int NORMAL_MAX_ENTITY_CACHE_COUNT = 50;

    ZoActorEntityPool();

    /// Unless the request is SYNC or NO_WAITING, new entities of a path begin to load one at a time.
    engine::Ref<ZoActorEntity> LoadActorEntity(ZoEntityParam param);
    void ReleaseActorEntity(ZoActorEntity* entity);

    /// Requests beyond that many ragdolls get the plain form.
    void SetMaxRagdollNum(int num);
    int CurRagdollNum() const { return mCurRagdollEntityNum; }
    /// Counts an actor that is in use and a ragdoll, once for each use.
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
