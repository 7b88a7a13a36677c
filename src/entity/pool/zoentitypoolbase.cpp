/*
 * Manages one pool for each asset path and keeps the number of unmarked entries in all of them
 * near a common limit. When a loan reaches the limit, idle entries are marked, starting with the
 * pools that have gone longest without a new entry; Update then destroys marked ones one by one at
 * intervals, which spreads the work over time. Leaving a scene or cleaning up memory drops many at
 * once and removes pools that are left empty. The list of pools may be sorted or changed by calls
 * from within a walk, so walks use copies, indices or EachOnce.
 */
#include "entity/pool/zoentitypoolbase.h"

#include "diagnostics/zologman.h"
#include "engine/core/time.h"
#include "foundation/files/zotextfile.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

#include <algorithm>
#include <ranges>

using engine::Ref;

ZoEntityPoolBase::ZoEntityPoolBase(const std::string& name) : PoolManObj(ZoStelletUtil::NewStellet(name))
{
    ZoStelletUtil::DontDestroyOnLoad(PoolManObj);
}

ZoEntityPoolBase::~ZoEntityPoolBase() = default;

engine::Transform* ZoEntityPoolBase::RootTransform() const
{
    // Null after Destroy, which gives up the node.
    return PoolManObj ? &PoolManObj->GetTransform() : nullptr;
}

// Finding and handing out

ZoCachedEntityPool* ZoEntityPoolBase::GetCachedEntityPool(const std::string& path) const
{
    HOOK(this, path);
    const auto found = std::ranges::find(mCachedEntityPoolLst, path, &ZoCachedEntityPool::DataName);
    return found == mCachedEntityPoolLst.end() ? nullptr : found->Get();
}

ZoCachedEntityPool* ZoEntityPoolBase::PoolOf(const ZoEntity* entity) const
{
    // Searches by the entity itself and also finds idle ones, so it works when the entity's path
    // no longer matches its pool.
    const auto found =
        std::ranges::find_if(mCachedEntityPoolLst, [entity](const auto& pool) { return pool->Has(entity); });
    return found == mCachedEntityPoolLst.end() ? nullptr : found->Get();
}

ZoEntity* ZoEntityPoolBase::GetEntityByEntityID(std::uint32_t id) const
{
    HOOK(this, id);
    // An id of 0 finds nothing. Idle entities are not found either, since each pool looks only at
    // entries in use.
    if (id != 0)
        for (const Ref<ZoCachedEntityPool>& pool : mCachedEntityPoolLst)
            if (ZoEntity* entity = pool->GetEntityByEntityID(id))
                return entity;
    return nullptr;
}

Ref<ZoCachedEntityPool> ZoEntityPoolBase::PoolFor(const std::string& path, bool deferLoading)
{
    if (ZoCachedEntityPool* pool = GetCachedEntityPool(path))
        return pool;
    const auto pool = engine::Make<ZoCachedEntityPool>(*this, path, POOL_MAX_SIZE);
    // Set only for a new pool; a later request with another wish does not change a pool that
    // exists.
    pool->RequiredDeferredLoading = deferLoading;
    return mCachedEntityPoolLst.emplace_back(pool);
}

void ZoEntityPoolBase::FinishHandOut(ZoEntity& entity, const ZoEntityParam& param)
{
    if (param.HangInPool)
        entity.Parent(RootTransform());
    // Checked after the loan, so the entry just lent is counted, but it cannot be marked while it
    // is in use.
    if (IsLowPriorityReleaseEntityFull())
        CleaningUpPoolSize();
}

// Each frame

void ZoEntityPoolBase::Update(float deltaTime)
{
    HOOK_VOID(this, deltaTime);
    // An entity's update may drop the last other reference to this object, which is still needed
    // after the walk.
    const Ref<ZoEntityPoolBase> self = this;
    Visited::EachOnce(mCachedEntityPoolLst, [deltaTime](ZoCachedEntityPool& pool) { pool.Update(deltaTime); });
    ReleaseHighPriorityReleaseEntityByTime();
}

void ZoEntityPoolBase::LateUpdate()
{
    HOOK_VOID(this);
    const Ref<ZoEntityPoolBase> self = this;
    Visited::EachOnce(mCachedEntityPoolLst, [](ZoCachedEntityPool& pool) { pool.LateUpdate(); });
}

// Keeping to the limit

int ZoEntityPoolBase::GetTotalCount() const
{
    HOOK(this);
    int count = 0;
    for (const Ref<ZoCachedEntityPool>& pool : mCachedEntityPoolLst)
        count += pool->GetTotalCount();
    return count;
}

int ZoEntityPoolBase::GetLowPriorityReleaseCount() const
{
    HOOK(this);
    int count = 0;
    for (const Ref<ZoCachedEntityPool>& pool : mCachedEntityPoolLst)
        count += pool->GetLowPriorityReleaseCount();
    return count;
}

bool ZoEntityPoolBase::IsLowPriorityReleaseEntityFull() const
{
    HOOK(this);
    // Counts unmarked entries, also those in use. Marking idle ones therefore brings the number
    // below the limit at once, before anything is destroyed.
    return GetLowPriorityReleaseCount() >= TotalMaxCachedCount;
}

bool ZoEntityPoolBase::CleaningUpPoolSize()
{
    HOOK(this);
    // The pool whose last new entry is oldest comes first, and equal times keep their order. This
    // may happen during Update, whose walk then starts again from the front and skips the pools it
    // has visited.
    std::ranges::stable_sort(mCachedEntityPoolLst, [](const auto& first, const auto& second)
                             { return ZoCachedEntityPool::SortByTime(first, second) < 0; });
    // The budget is shared: with 50, and pools that have 30 and 40 entries to mark, the first
    // marks 30 and the second 20.
    int budget = CleanupCount;
    for (std::size_t i = 0; i < mCachedEntityPoolLst.size() && budget > 0; ++i)
        budget = mCachedEntityPoolLst[i]->CleanUpHighPriorityReleaseEntity(budget);
    return false;
}

void ZoEntityPoolBase::ReleaseHighPriorityReleaseEntityByTime()
{
    HOOK_VOID(this);
    const double now = engine::Time::Real();
    // The first call only starts the clock, as the difference is then 0.
    if (mLastReleaseTime <= 0)
        mLastReleaseTime = now;
    if (now - mLastReleaseTime < ReleaseDeltaTime)
        return;
    // Set even if no entry can go, so the next search also waits for the full interval.
    mLastReleaseTime = now;
    // One drop ends the search, so at most one entity goes in each interval over all paths. The
    // drop may change this list, so the size is read anew in each round and the pool is held while
    // it works.
    for (std::size_t i = 0; i < mCachedEntityPoolLst.size(); ++i)
        if (Ref(mCachedEntityPoolLst[i])->ReleaseHighPriorityReleaseEntityByTime())
            return;
}

void ZoEntityPoolBase::SetCachedLevelByMemory(MEMORY_LEVEL level)
{
    HOOK_VOID(this, level);
    const bool isLow = ZoEngineRoot::IsLowMemoryIphone();
    TotalMaxCachedCount = isLow ? 0 : 400;
    ReleaseDeltaTime = isLow ? 0.5f : 10;
    CleanupCount = 50;
}

// Clearing out

/// Cleans up the pool of each path, from the last to the first, and drops pools that are empty then.
template <class CleanUp>
void ZoEntityPoolBase::CleanUpEach(CleanUp cleanUp)
{
    // The copy keeps each pool alive and the walk valid if destroying an entity changes the list.
    const auto pools = mCachedEntityPoolLst;
    for (const Ref<ZoCachedEntityPool>& pool : pools | std::views::reverse)
        cleanUp(*pool);
    DropEmptyPools();
}

void ZoEntityPoolBase::DropEmptyPools()
{
    // Entries in use count too, so a pool stays as long as one of its entities is lent.
    std::erase_if(mCachedEntityPoolLst, [](const auto& pool) { return pool->GetTotalCount() == 0; });
}

void ZoEntityPoolBase::OnLeaveScene()
{
    HOOK_VOID(this);
    CleanUpEach([](ZoCachedEntityPool& pool) { pool.OnLeaveScene(); });
}

void ZoEntityPoolBase::CleaningUpMemory(bool cleanAll)
{
    HOOK_VOID(this, cleanAll);
    CleanUpEach([cleanAll](ZoCachedEntityPool& pool) { pool.CleaningUpMemory(cleanAll); });
}

void ZoEntityPoolBase::ReleaseInfo()
{
    HOOK_VOID(this);
    for (const Ref<ZoCachedEntityPool>& pool : std::vector(mCachedEntityPoolLst))
        pool->Release();
    DropEmptyPools();
}

void ZoEntityPoolBase::Destroy()
{
    HOOK_VOID(this);
    // Parked entities may hang under the root node, so they are released before it is destroyed.
    ReleaseInfo();
    ZoStelletUtil::Destroy(std::exchange(PoolManObj, nullptr));
}

// For developers

std::string ZoEntityPoolBase::GetDebugInfo() const
{
    HOOK(this);
    const int total = GetTotalCount(), unmarked = GetLowPriorityReleaseCount();
    std::string text =
        LogText{"total count: ", total, " cachedcount: ", unmarked, " releasecount: ", total - unmarked, "\n"}.Joined();
    for (const Ref<ZoCachedEntityPool>& pool : mCachedEntityPoolLst)
        text += pool->GetDebugInfo();
    return text;
}

void ZoEntityPoolBase::SavePool()
{
    // Saves nothing by itself; a derived pool chooses the file and calls SaveItems, as
    // ZoActorEntityPool does.
    HOOK_VOID(this);
}

void ZoEntityPoolBase::SaveItems(const std::string& fileName, bool withTotal) const
{
    const auto file = engine::Make<ZoTextFile>();
    if (!file->OpenWrite(ZoEngineRoot::PersistentDataPath() + "/" + fileName, OPEN_MODE::OPEN_WRITE_CREATE))
        return;
    // The number is only the pool's present place in the list. CleaningUpPoolSize sorts the list,
    // so the same path can have another number in the next file.
    for (std::size_t i = 0; i < mCachedEntityPoolLst.size(); ++i)
    {
        file->WriteLine("id: " + std::to_string(i) + "---" + mCachedEntityPoolLst[i]->DataName);
        mCachedEntityPoolLst[i]->SaveItems(file);
    }
    if (withTotal)
        file->WriteLine("total count: " + std::to_string(GetTotalCount()));
    file->Close();
}
