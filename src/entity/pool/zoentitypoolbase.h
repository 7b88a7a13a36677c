#pragma once

#include "entity/pool/zocachedentitypool.h"

enum class MEMORY_LEVEL;

/// Keeps entities that were given back, by asset path, so that the next request only has to start one again. Those
/// beyond its limit are marked, and go one at a time.
class ZoEntityPoolBase : public engine::Counted
{
public:
    explicit ZoEntityPoolBase(const std::string& name);
    ~ZoEntityPoolBase() override;

    /// Idle entities stand below it; it outlives scenes.
    engine::Ref<engine::Node> PoolManObj;
    int TotalMaxCachedCount = 0; // unmarked entries, used or idle
    float ReleaseDeltaTime = 10; // seconds between two marked entries that go
    int CleanupCount = 20;       // marked at one time

    ZoCachedEntityPool* GetCachedEntityPool(const std::string& path) const;
    /// Among those in use.
    ZoEntity* GetEntityByEntityID(std::uint32_t id) const;

    void Update(float deltaTime);
    virtual void LateUpdate();

    int GetTotalCount() const;
    int GetLowPriorityReleaseCount() const;
    bool IsLowPriorityReleaseEntityFull() const;
    /// Marks idle entries, first of the paths that grew longest ago. Always false.
    bool CleaningUpPoolSize();
    void ReleaseHighPriorityReleaseEntityByTime();

    /// Goes by the level that the engine root has stored.
    virtual void SetCachedLevelByMemory(MEMORY_LEVEL level);
    virtual void OnLeaveScene();
    /// Drops what is idle; what stays for the whole game only with `cleanAll`.
    virtual void CleaningUpMemory(bool cleanAll);
    /// Destroys all entities, in use or not.
    virtual void ReleaseInfo();
    void Destroy();

    virtual std::string GetDebugInfo() const;
    virtual void SavePool();

protected:
    static constexpr int POOL_MAX_SIZE = 500; // for each path

    /// From the pool of the request's path, which is made on first use.
    template <class T>
    engine::Ref<T> HandOut(const ZoEntityParam& param, bool deferLoading)
    {
        const engine::Ref<ZoEntityPoolBase> self = this;
        const engine::Ref<T> entity = PoolFor(param.PathName, deferLoading)->template Get<T>(param);
        if (entity)
            FinishHandOut(*entity, param);
        return entity;
    }
    /// None once the pool is destroyed.
    engine::Transform* RootTransform() const;
    /// Lists all entries in a file of the persistent data folder.
    void SaveItems(const std::string& fileName, bool withTotal) const;

private:
    engine::Ref<ZoCachedEntityPool> PoolFor(const std::string& path, bool deferLoading);
    void FinishHandOut(ZoEntity& entity, const ZoEntityParam& param);
    template <class CleanUp>
    void CleanUpEach(CleanUp cleanUp);
    void DropEmptyPools();

    std::vector<engine::Ref<ZoCachedEntityPool>> mCachedEntityPoolLst;
    double mLastReleaseTime = 0;
};
