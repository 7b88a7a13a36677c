#pragma once

#include "entity/pool/zocachedentitypool.h"

enum class MEMORY_LEVEL;

/// Lends entities and keeps those that are given back, by their asset path, so that the next request gets one that is
/// loaded already. Entities beyond a limit are marked and dropped one at a time.
class ZoEntityPoolBase : public engine::Counted
{
public:
    explicit ZoEntityPoolBase(const std::string& name);
    ~ZoEntityPoolBase() override;

    /// The node that idle entities stand below. It stays when the scene changes.
    engine::Ref<engine::Node> PoolManObj;
    int TotalMaxCachedCount = 0; // the most entries that are not marked, used or idle
    float ReleaseDeltaTime = 10; // seconds until the next marked entry is dropped
    int CleanupCount = 20;       // how many are marked at a time

    ZoCachedEntityPool* GetCachedEntityPool(const std::string& path) const;
    /// The pool that has lent an entity; null for one from elsewhere.
    ZoCachedEntityPool* PoolOf(const ZoEntity* entity) const;
    /// The entity with this id; null unless it is in use.
    ZoEntity* GetEntityByEntityID(std::uint32_t id) const;

    void Update(float deltaTime);
    virtual void LateUpdate();

    int GetTotalCount() const;
    int GetLowPriorityReleaseCount() const;
    bool IsLowPriorityReleaseEntityFull() const;
    /// Marks idle entries, beginning with the path whose list has not grown for the longest time. The answer is always
    /// false.
    bool CleaningUpPoolSize();
    void ReleaseHighPriorityReleaseEntityByTime();

    /// Sets the limits for the memory of the device. The parameter is not used.
    virtual void SetCachedLevelByMemory(MEMORY_LEVEL level);
    virtual void OnLeaveScene();
    /// Drops all idle entities. Those that stay for the whole game are dropped only with `cleanAll`.
    virtual void CleaningUpMemory(bool cleanAll);
    /// Destroys all entities, in use or not.
    virtual void ReleaseInfo();
    void Destroy();

    virtual std::string GetDebugInfo() const;
    virtual void SavePool();

protected:
    static constexpr int POOL_MAX_SIZE = 500; // the most entities of one path

    /// Lends an entity from the pool of the path, which is made when it is first needed.
    template <class T>
    engine::Ref<T> HandOut(const ZoEntityParam& param, bool deferLoading)
    {
        const engine::Ref<ZoEntityPoolBase> self = this;
        const engine::Ref<T> entity = PoolFor(param.PathName, deferLoading)->template Get<T>(param);
        if (entity)
            FinishHandOut(*entity, param);
        return entity;
    }
    /// The transform of PoolManObj; null once the pool is destroyed.
    engine::Transform* RootTransform() const;
    /// Writes a list of all entries into a file of the folder for persistent data.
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
