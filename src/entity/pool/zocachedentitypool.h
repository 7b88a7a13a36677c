#pragma once

#include "entity/pool/zocachedentity.h"

class ZoEntityPoolBase;
class ZoTextFile;

/// All entities of one asset path, used and idle.
class ZoCachedEntityPool : public engine::Counted, public Visited
{
public:
    /// The seconds between two loads that do not start at once.
    static constexpr float DELTA_CREATE_TIME = 0.1f;

    ZoCachedEntityPool(ZoEntityPoolBase& parentPool, std::string dataName, int poolMaxSize);

    std::string DataName; // the asset path
    int PoolMaxSize;
    double AccessTime = 0; // when an entry was added last, in real time
    bool RequiredDeferredLoading = false;

    /// Lends an idle entity or a new one. Null when the pool is full, or when the new owner has given the entity back
    /// before this call ends.
    template <class T>
    engine::Ref<T> Get(const ZoEntityParam& param)
    {
        const auto create = [](ZoCachedEntity& entry, const ZoEntityParam& request) { entry.CreateEntity<T>(request); };
        const auto fits = [](const ZoCachedEntity& entry) { return entry.GetEntity<T>() != nullptr; };
        return engine::Cast<T>(HandOut(param, create, fits));
    }
    /// Takes an entity back: parks it, or drops it when it is of no more use. False when it is not from here, or not in
    /// use.
    bool Release(ZoEntity* entity, engine::Transform* parent);
    bool Release(std::int64_t guid, engine::Transform* parent);
    /// Destroys all entities, in use or not.
    void Release();

    /// The entity with this id; null unless it is in use.
    template <class T = ZoEntity>
    T* GetEntityByEntityID(std::uint32_t id) const
    {
        for (const engine::Ref<ZoCachedEntity>& entry : mCachedEntityLst)
            if (entry->InUse && entry->IsEntityID(id))
                return entry->GetEntity<T>();
        return nullptr;
    }

    /// Whether it is from here, used or idle.
    bool Has(const ZoEntity* entity) const;
    int GetTotalCount() const;
    int GetLowPriorityReleaseCount() const;
    int GetHighPriorityReleaseCount() const;
    int GetInUseCount() const;
    int GetGameStayCount() const;

    /// An empty entry, which is not in the list yet.
    engine::Ref<ZoCachedEntity> GetFreeCachedEntity();
    /// Takes an entry out of the list and destroys its entity.
    void ReleaseCachedEntity(ZoCachedEntity* entry);
    /// Marks up to `count` idle entries to be dropped first, and gives what is left of `count`.
    int CleanUpHighPriorityReleaseEntity(int count);
    /// Drops the last marked entry that is idle. False when there is none.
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
    using Fits = bool (*)(const ZoCachedEntity&);

    engine::Ref<ZoEntity> HandOut(const ZoEntityParam& param, Create create, Fits fits);
    ZoCachedEntity* FindReusable(const ZoEntityParam& param, Fits fits);
    engine::Ref<ZoCachedEntity> AddEntry();
    bool DropIfSpoilt(ZoCachedEntity& entry);
    template <class Test>
    void DropEach(Test goes);
    template <class Test>
    int CountOf(Test counts) const;

    ZoEntityPoolBase& mParentPool;
    Entries mCachedEntityLst;
    FreeList mFreeLst; // entries without an entity
    float mBeginLoadTime = 0;
};
