/*
 * Loads assets ahead of their use and reports when the blocking ones are there. PreCache counts
 * the items that BeginCache leaves waiting; each of them later comes through Finish to DecCount,
 * and the last one calls OnPreCached.
 */
#include "scene/data/zoscnprecacheman.h"

#include "foundation/contentlayout.h"
#include "script/hook.h"

bool ZoPreCacheItem::IsModel() const
{
    return PathName.ends_with(ContentLayout::ModExt);
}

bool ZoPreCacheItem::BeginCache()
{
    HOOK(this);
    if (PathName.empty())
    {
        // There is nothing to load, so it must not hold up the others.
        State = PRE_CACHE_STATE::FAILED;
        Cached = true;
        return true;
    }
    Reset();
    State = PRE_CACHE_STATE::LOADING;
    const bool isRefused =
        !IsModel() && !mRequest.Preload(PathName, {this, &ZoPreCacheItem::OnCacheLoaded}, Priority, StayType);
    // The asset may have arrived within Preload, which sets LOADED. After a refusal no call would
    // come. A blocking model waits for OnModelFinished.
    if (PreCacheType == PRECACHETYPE::BLOCK)
        return isRefused || State == PRE_CACHE_STATE::LOADED;
    // Set although loading may still go on, since nobody waits for this type.
    State = PRE_CACHE_STATE::LOADED;
    Cached = true;
    return true;
}

void ZoPreCacheItem::OnCacheLoaded(const std::string& path, const engine::Ref<engine::Object>& asset)
{
    HOOK_VOID(this, path, asset);
    mRequest.Release(); // it stays in the cache
    Finish();
}

void ZoPreCacheItem::OnModelFinished()
{
    HOOK_VOID(this);
    Finish();
}

void ZoPreCacheItem::Finish()
{
    State = PRE_CACHE_STATE::LOADED;
    Cached = true;
    // Items of the other type were never counted, so they must not lower the count.
    if (PreCacheType == PRECACHETYPE::BLOCK && ScnParent)
        ScnParent->DecCount();
}

void ZoPreCacheItem::OnLeaveScene()
{
    HOOK_VOID(this);
    mRequest.Release();
}

void ZoPreCacheItem::Reset()
{
    HOOK_VOID(this);
    Cached = false;
    OnLeaveScene();
}

bool ZoPreCacheItem::IsLoaded() const
{
    HOOK(this);
    return State == PRE_CACHE_STATE::LOADED;
}

bool ZoPreCacheItem::IsMonsterInLst(std::int32_t tid) const
{
    HOOK(this, tid);
    return std::find(NpcTid.begin(), NpcTid.end(), tid) != NpcTid.end();
}

ZoScnPreCacheMan::~ZoScnPreCacheMan()
{
    for (const auto& item : LstCacheItem) // others may hold them
        item->ScnParent = nullptr;
}

void ZoScnPreCacheMan::SetLstItem(const std::vector<engine::Ref<ZoPreCacheItem>>& items)
{
    HOOK_VOID(this, items);
    std::vector<engine::Ref<ZoPreCacheItem>> copies;
    for (const auto& item : items)
    {
        copies.push_back(
            engine::Make<ZoPreCacheItem>(item->PathName, item->PreCacheType, item->StayType, item->Priority));
        copies.back()->ScnParent = this;
    }
    // Comes after the copying, as `items` may be LstCacheItem itself, which this empties.
    Reset();
    LstCacheItem = std::move(copies);
}

void ZoScnPreCacheMan::PreCache()
{
    HOOK_VOID(this);
    Count = 0;
    mIsBeginning = true;
    // Walks a copy, so the list may change while items begin.
    for (const auto& item : std::vector(LstCacheItem))
        Count += !item->BeginCache();
    mIsBeginning = false;
    // With nothing awaited, no DecCount would come to make this call.
    if (Count == 0)
        OnPreCached();
}

void ZoScnPreCacheMan::DecCount()
{
    HOOK_VOID(this);
    if (!mIsBeginning && --Count < 1)
        OnPreCached();
}

void ZoScnPreCacheMan::Reset()
{
    HOOK_VOID(this);
    // The list is emptied and each item cut off first, so nothing that happens in an item's Reset
    // counts here.
    for (const auto& item : std::exchange(LstCacheItem, {}))
    {
        item->ScnParent = nullptr;
        item->Reset();
    }
    Count = 0;
}
