#pragma once

#include "resources/assethold.h"

#include <cstdint>
#include <vector>

class ZoScnPreCacheMan;

enum class PRECACHETYPE
{
    BLOCK = 0,  // completion waits for it
    UNBLOCK = 1 // it only begins
};

enum class PRE_CACHE_STATE
{
    INIT_DATA = 0,
    LOADING = 1,
    FAILED = 2,
    LOADED = 3
};

/// An asset to be loaded ahead of its use. A model's file is not: whoever loads the model reports it.
class ZoPreCacheItem : public engine::Counted
{
public:
    ZoPreCacheItem(std::string path, PRECACHETYPE type, ASSET_STAY_TYPE stay, LOADPRIORITY priority)
        : PreCacheType(type), PathName(std::move(path)), StayType(stay), Priority(priority)
    {
    }

    ZoScnPreCacheMan* ScnParent = nullptr; // counts it
    PRECACHETYPE PreCacheType;
    std::string PathName;
    ASSET_STAY_TYPE StayType;
    LOADPRIORITY Priority;
    std::vector<std::int32_t> NpcTid; // the NPCs that use it
    PRE_CACHE_STATE State = PRE_CACHE_STATE::INIT_DATA;
    bool Cached = false;

    /// True when there is nothing to wait for.
    bool BeginCache();
    void OnModelFinished();
    void OnLeaveScene();
    void Reset();

    bool IsLoaded() const;
    bool IsMonsterInLst(std::int32_t tid) const;

private:
    bool IsModel() const;
    void OnCacheLoaded(const std::string& path, const engine::Ref<engine::Object>& asset);
    void Finish();

    AssetHold mRequest;
};

/// Loads a list of assets into the cache and tells when those that must be there are.
class ZoScnPreCacheMan : public engine::Counted
{
public:
    explicit ZoScnPreCacheMan(engine::Callback<void()> onPreCached = {}) : OnPreCached(std::move(onPreCached)) {}
    ~ZoScnPreCacheMan() override;

    engine::Callback<void()> OnPreCached;
    std::vector<engine::Ref<ZoPreCacheItem>> LstCacheItem;
    std::int32_t Count = 0; // still awaited

    /// Copies of the items take the place of those before.
    void SetLstItem(const std::vector<engine::Ref<ZoPreCacheItem>>& items);
    void PreCache();
    void DecCount();
    void Reset();

private:
    bool mIsBeginning = false; // what completes now is not awaited
};
