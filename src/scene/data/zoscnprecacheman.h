#pragma once

#include "resources/assethold.h"

#include <cstdint>
#include <vector>

class ZoScnPreCacheMan;

enum class PRECACHETYPE
{
    BLOCK = 0,  // OnPreCached waits for the asset
    UNBLOCK = 1 // loading is only started
};

enum class PRE_CACHE_STATE
{
    INIT_DATA = 0,
    LOADING = 1,
    FAILED = 2,
    LOADED = 3
};

/// An asset that is loaded before it is needed. The file of a model is not loaded here: whoever loads the model calls
/// OnModelFinished.
class ZoPreCacheItem : public engine::Counted
{
public:
    ZoPreCacheItem(std::string path, PRECACHETYPE type, ASSET_STAY_TYPE stay, LOADPRIORITY priority)
        : PreCacheType(type), PathName(std::move(path)), StayType(stay), Priority(priority)
    {
    }

    ZoScnPreCacheMan* ScnParent = nullptr; // is told when the asset is there
    PRECACHETYPE PreCacheType;
    std::string PathName;
    ASSET_STAY_TYPE StayType;
    LOADPRIORITY Priority;
    std::vector<std::int32_t> NpcTid; // the ids (TID) of the NPCs that use it
    PRE_CACHE_STATE State = PRE_CACHE_STATE::INIT_DATA;
    bool Cached = false;

    /// Starts loading. True when there is nothing to wait for.
    bool BeginCache();
    void OnModelFinished();
    void OnLeaveScene();
    void Reset();

    bool IsLoaded() const;
    bool IsMonsterInLst(std::int32_t tid) const; // whether NpcTid lists it

private:
    bool IsModel() const;
    void OnCacheLoaded(const std::string& path, const engine::Ref<engine::Object>& asset);
    void Finish();

    AssetHold mRequest;
};

/// Loads a list of assets into the cache, and calls OnPreCached when all assets of the type BLOCK are there.
class ZoScnPreCacheMan : public engine::Counted
{
public:
    explicit ZoScnPreCacheMan(engine::Callback<void()> onPreCached = {}) : OnPreCached(std::move(onPreCached)) {}
    ~ZoScnPreCacheMan() override;

    engine::Callback<void()> OnPreCached;
    std::vector<engine::Ref<ZoPreCacheItem>> LstCacheItem;
    std::int32_t Count = 0; // how many assets are still awaited

    /// Replaces the list by copies of these items.
    void SetLstItem(const std::vector<engine::Ref<ZoPreCacheItem>>& items);
    /// Starts loading the list.
    void PreCache();
    void DecCount();
    void Reset();

private:
    bool mIsBeginning = false; // in PreCache: an asset that is there at once is not counted
};
