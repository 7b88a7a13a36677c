#pragma once

#include "entity/pool/zocachedentity.h"

class ZoEntityPoolBase;
class ZoTextFile;

/// The entities of one asset path, used and idle.
class ZoCachedEntityPool : public engine::Counted, public Visited
{
public:
    /// Seconds between two loads that were put off.
    static constexpr float DELTA_CREATE_TIME = 0.1f;

    ZoCachedEntityPool(ZoEntityPoolBase& parentPool, std::string dataName, int poolMaxSize);

    std::string DataName; // the path
    int PoolMaxSize;
    double AccessTime = 0; // when it last grew, in real time
    bool RequiredDeferredLoading = false;

    /// An idle entity started again, else a new one. None when the pool is full, and when the entity's owner has given
    /// it back before the call is over.
    template <class T>
    engine::Ref<T> Get(const ZoEntityParam& param)
    {
        const auto create = [](ZoCachedEntity& entry, const ZoEntityParam& request) { entry.CreateEntity<T>(request); };
        return engine::Cast<T>(HandOut(param, create));
    }
    /// Parks an entity that is in use, or drops it when it is of no more use. False when it is none of those here.
    bool Release(ZoEntity* entity, engine::Transform* parent);
    bool Release(std::int64_t guid, engine::Transform* parent);
    /// Destroys all, in use or not.
    void Release();

    /// Among those in use.
    template <class T = ZoEntity>
    T* GetEntityByEntityID(std::uint32_t id) const
    {
        for (const engine::Ref<ZoCachedEntity>& entry : mCachedEntityLst)
            if (entry->InUse && entry->IsEntityID(id))
                return entry->GetEntity<T>();
        return nullptr;
    }

    int GetTotalCount() const;
    int GetLowPriorityReleaseCount() const;
    int GetHighPriorityReleaseCount() const;
    int GetInUseCount() const;
    int GetGameStayCount() const;

    engine::Ref<ZoCachedEntity> GetFreeCachedEntity();
    /// Destroys its entity and takes it out.
    void ReleaseCachedEntity(ZoCachedEntity* entry);
    /// Marks up to that many idle entries; gives what is left of the count.
    int CleanUpHighPriorityReleaseEntity(int count);
    /// Drops the last marked entry that can go; false when there is none.
    bool ReleaseHighPriorityReleaseEntityByTime();
    void ReleaseAllHighPriorityReleaseEntity();
    void OnLeaveScene();
    void CleaningUpMemory(bool cleanAll);

    void Update(float deltaTime);
    void LateUpdate();
    void UpdateDeferredLoading(float deltaTime);

    virtual std::string GetDebugInfo() const;
    void SaveItems(ZoTextFile* file) const;
    static int SortByTime(const ZoCachedEntityPool* first, const ZoCachedEntityPool* second);

private:
    using Entries = std::vector<engine::Ref<ZoCachedEntity>>;
    using Create = void (*)(ZoCachedEntity&, const ZoEntityParam&);

    engine::Ref<ZoEntity> HandOut(const ZoEntityParam& param, Create create);
    ZoCachedEntity* FindReusable(const ZoEntityParam& param);
    engine::Ref<ZoCachedEntity> AddEntry();
    bool DropIfSpoilt(ZoCachedEntity& entry);
    template <class Test>
    void DropEach(Test goes);
    template <class Test>
    int CountOf(Test counts) const;

    ZoEntityPoolBase& mParentPool;
    Entries mCachedEntityLst;
    FreeList mFreeLst; // entries without entities
    float mBeginLoadTime = 0;
};
