/*
 * Keeps the entries of one asset path and lends their entities. A request first looks for a
 * fitting idle entry and adds a new one only if there is none; a release parks the entity in its
 * entry, which stays in the list. Dropping is a separate step: entries are marked first and
 * destroyed later, one at a time or all together, and the emptied entry objects go to a free list.
 * Loading, resetting and destroying may call back into this pool, so the code holds references,
 * walks copies or stops after a change.
 */
#include "entity/pool/zocachedentitypool.h"

#include "diagnostics/zologman.h"
#include "engine/core/enumname.h"
#include "engine/core/time.h"
#include "entity/pool/zoentitypoolbase.h"
#include "foundation/files/zotextfile.h"
#include "script/hook.h"

#include <algorithm>
#include <ranges>

using engine::Ref;

ZoCachedEntityPool::ZoCachedEntityPool(ZoEntityPoolBase& parentPool, std::string dataName, int poolMaxSize)
    : DataName(std::move(dataName)), PoolMaxSize(poolMaxSize), mParentPool(parentPool)
{
}

// Handing out

Ref<ZoEntity> ZoCachedEntityPool::HandOut(const ZoEntityParam& param, Create create, Fits fits)
{
    Ref<ZoCachedEntity> entry = FindReusable(param, fits);
    const bool isNew = !entry;
    if (isNew)
    {
        // The entry is in use from the moment it is made, so a nested request cannot pick it while
        // it is being set up.
        if (entry = AddEntry(); !entry)
            return nullptr;
        create(*entry, param);
    }

    // Held here because loading or Begin may give the entity back or drop its entry.
    const Ref<ZoEntity> entity = entry->Entity();
    const std::uint32_t id = entity->GUID();
    if (!isNew)
    {
        // The mark comes off only while there is room below the limit. An entry that stays marked
        // is not dropped during its use, since CanRelease wants it idle, but it may go soon
        // afterwards.
        if (entry->IsHighPriorityRelease && !mParentPool.IsLowPriorityReleaseEntityFull())
            entry->IsHighPriorityRelease = false;
        entry->PrepareToReuse(param);
    }
    else if (entry->NeedLoadImmediately())
        entry->LoadEntity();
    // InUse alone does not prove that the loan still stands: the entry may have been dropped
    // meanwhile, recycled through the free list and lent with another entity.
    const bool isStill = isNew ? entry->IsEntityID(id) : entry->Entity() == entity; // a used effect draws a new id
    return entry->InUse && isStill ? entity : nullptr;
}

ZoCachedEntity* ZoCachedEntityPool::FindReusable(const ZoEntityParam& param, Fits fits)
{
    for (std::size_t i = 0; i < mCachedEntityLst.size();)
    {
        ZoCachedEntity& entry = *mCachedEntityLst[i];
        // A drop takes the entry out of the list and the next one moves to this index, so the
        // index goes up only when the entry stays.
        if (DropIfSpoilt(entry))
            continue;
        if (fits(entry) && entry.CanReuse(param)) // an asset may have been loaded in advance as a plain effect
            return &entry;
        ++i;
    }
    return nullptr;
}

Ref<ZoCachedEntity> ZoCachedEntityPool::AddEntry()
{
    // Used, idle and marked entries all count: with a size of 3 and 3 entries in the list, a
    // fourth is refused even if the others are marked.
    if (GetTotalCount() >= PoolMaxSize)
    {
        ZoLogMan::LogException({"TotalCount(", GetTotalCount(), ") >= PoolMaxSize(", PoolMaxSize, ") : ", DataName});
        return nullptr;
    }
    const Ref<ZoCachedEntity> entry = GetFreeCachedEntity();
    // Asked before the entry joins the list, so it does not count itself. With a limit of 50 and
    // 49 unmarked entries, this one stays unmarked and becomes the 50th; the next new one is
    // marked.
    entry->IsHighPriorityRelease = mParentPool.IsLowPriorityReleaseEntityFull();
    // A recycled entry still has the walk number of its earlier use. Without this, an Update that
    // is running now would visit it in the same round.
    entry->SkipRunningWalks();
    mCachedEntityLst.push_back(entry);
    // Lending an idle entity again does not change this time, so for the clean-up a pool is as old
    // as its newest entry.
    AccessTime = engine::Time::Real();
    return entry;
}

Ref<ZoCachedEntity> ZoCachedEntityPool::GetFreeCachedEntity()
{
    HOOK(this);
    Ref<ZoCachedEntity> entry = mFreeLst.TakeOrMake<ZoCachedEntity>();
    entry->InUse = true;
    return entry;
}

// Taking back

bool ZoCachedEntityPool::Release(ZoEntity* entity, engine::Transform* parent)
{
    HOOK(this, entity, parent);
    // A null entity can match an entry that has none; ReleaseEntity refuses it below.
    const auto found = std::ranges::find(mCachedEntityLst, entity, &ZoCachedEntity::Entity);
    if (found == mCachedEntityLst.end())
        return false;
    // The reset may drop this pool or change the list, which would make the iterator invalid, so
    // the pool and the entry are held by references of their own.
    const Ref<ZoCachedEntityPool> self = this;
    const Ref<ZoCachedEntity> entry = *found;
    if (!entry->ReleaseEntity(entity, parent))
        return false;
    // Only possible after parking, as the entry has to be idle. The release counts as done even if
    // the entity is dropped here.
    DropIfSpoilt(*entry);
    return true;
}

bool ZoCachedEntityPool::Release(std::int64_t guid, engine::Transform* parent)
{
    HOOK(this, guid, parent);
    // Numbers outside 32 bits are refused before the cast; -1 would otherwise become 4294967295
    // and could match a real id.
    return std::in_range<std::uint32_t>(guid) && Release(GetEntityByEntityID(static_cast<std::uint32_t>(guid)), parent);
}

// Dropping

bool ZoCachedEntityPool::DropIfSpoilt(ZoCachedEntity& entry)
{
    // An entity that somebody uses is left alone, however spoilt it is; it is tested again when it
    // is given back. Past this line the entry surely has an entity.
    if (!entry.IsIdle() || !entry.IsSpoilt(DataName))
        return false;
    const ZoEntity& entity = *entry.Entity();
    if (entity.LoadingFailed())
        ZoLogMan::LogMsg({"CacheItemData destroy entity: ", entity.PathName(),
                          " because load error: ", engine::EnumName(entity.LoadState)});
    ReleaseCachedEntity(&entry);
    return true;
}

void ZoCachedEntityPool::ReleaseCachedEntity(ZoCachedEntity* entry)
{
    HOOK_VOID(this, entry);
    // Out of the list first: an entity's end may come back to this pool.
    const Ref<ZoCachedEntity> held = entry;
    // The local reference keeps the entry alive once the list has let go of it. If nothing was
    // erased, the entry was dropped already or is not from here, and it must not enter the free
    // list.
    if (std::erase(mCachedEntityLst, held) > 0)
        mFreeLst.GiveBack(*entry, [](ZoCachedEntity& dropped) { dropped.ReleaseEntity(); });
}

/// Drops all entries that pass the test, from the last to the first.
template <class Test>
void ZoCachedEntityPool::DropEach(Test goes)
{
    // Walks a copy, because each drop changes the list. The test runs when an entry's turn comes,
    // so one that was lent meanwhile is judged by its new state, and one that is gone already is
    // ignored by ReleaseCachedEntity.
    const Entries entries = mCachedEntityLst;
    for (const Ref<ZoCachedEntity>& entry : entries | std::views::reverse)
        if (goes(*entry))
            ReleaseCachedEntity(entry);
}

void ZoCachedEntityPool::Release()
{
    HOOK_VOID(this);
    for (const Ref<ZoCachedEntity>& entry : Entries(mCachedEntityLst))
        ReleaseCachedEntity(entry);
    // Comes last, because the drops above put their entries into this list.
    mFreeLst.Clear();
}

int ZoCachedEntityPool::CleanUpHighPriorityReleaseEntity(int count)
{
    HOOK(this, count);
    // Only sets marks and destroys nothing. With a count of 5 and 2 entries that qualify, both are
    // marked and 3 is left for the next pool.
    for (const Ref<ZoCachedEntity>& entry : mCachedEntityLst)
        if (count > 0 && !entry->IsHighPriorityRelease && entry->CanRelease())
        {
            entry->IsHighPriorityRelease = true;
            --count;
        }
    return count;
}

bool ZoCachedEntityPool::ReleaseHighPriorityReleaseEntityByTime()
{
    HOOK(this);
    // Walks the list itself, not a copy, so it must return right after the drop, which makes its
    // iterators invalid.
    for (const Ref<ZoCachedEntity>& entry : mCachedEntityLst | std::views::reverse)
        if (entry->IsHighPriorityRelease && entry->CanRelease())
        {
            ReleaseCachedEntity(entry);
            return true;
        }
    return false;
}

void ZoCachedEntityPool::ReleaseAllHighPriorityReleaseEntity()
{
    HOOK_VOID(this);
    DropEach([](const ZoCachedEntity& entry) { return entry.IsHighPriorityRelease && entry.CanRelease(); });
}

void ZoCachedEntityPool::OnLeaveScene()
{
    HOOK_VOID(this);
    // Idle entities that stay for the whole game survive this, as do all that are in use.
    DropEach([](const ZoCachedEntity& entry)
             { return !entry.IsHighPriorityRelease && entry.CanReleaseOnLeaveScene(); });
    ReleaseAllHighPriorityReleaseEntity();
}

void ZoCachedEntityPool::CleaningUpMemory(bool cleanAll)
{
    HOOK_VOID(this, cleanAll);
    // With cleanAll, unmarked idle entries go even if their entity is to stay for the whole game.
    // Entries in use are kept either way.
    DropEach([cleanAll](const ZoCachedEntity& entry)
             { return !entry.IsHighPriorityRelease && entry.IsIdle() && (cleanAll || entry.CanRelease()); });
    ReleaseAllHighPriorityReleaseEntity();
}

// Each frame

void ZoCachedEntityPool::Update(float deltaTime)
{
    HOOK_VOID(this, deltaTime);
    EachOnce(mCachedEntityLst, [deltaTime](ZoCachedEntity& entry) { entry.Update(deltaTime); });
    if (RequiredDeferredLoading)
        UpdateDeferredLoading(deltaTime);
}

void ZoCachedEntityPool::LateUpdate()
{
    HOOK_VOID(this);
    EachOnce(mCachedEntityLst, [](ZoCachedEntity& entry) { entry.LateUpdate(); });
}

void ZoCachedEntityPool::UpdateDeferredLoading(float deltaTime)
{
    HOOK_VOID(this, deltaTime);
    // At 0.04 seconds a frame the sum reaches 0.12 in the third frame and a load may start. It
    // then goes back to 0 and not to 0.02, so a long frame of 0.35 seconds starts one load and
    // does not make up for others.
    mBeginLoadTime += deltaTime;
    if (mBeginLoadTime < DELTA_CREATE_TIME)
        return;
    mBeginLoadTime = 0;
    bool hasBegun = false;
    for (const bool inUse : {true, false}) // what was given back meanwhile comes last
        EachOnce(mCachedEntityLst,
                 [&hasBegun, inUse](ZoCachedEntity& entry)
                 {
                     // Once a load has begun, the rest of both walks does nothing. If LoadEntity
                     // gives false, the next entry gets its chance in the same call.
                     if (!hasBegun && entry.InUse == inUse && !entry.HasTriedToLoadEntity())
                         hasBegun = entry.LoadEntity();
                 });
}

// Counts

template <class Test>
int ZoCachedEntityPool::CountOf(Test counts) const
{
    return static_cast<int>(std::ranges::count_if(mCachedEntityLst, counts));
}

bool ZoCachedEntityPool::Has(const ZoEntity* entity) const
{
    return std::ranges::count(mCachedEntityLst, entity, &ZoCachedEntity::Entity) > 0;
}

int ZoCachedEntityPool::GetTotalCount() const
{
    HOOK(this);
    return static_cast<int>(mCachedEntityLst.size());
}

int ZoCachedEntityPool::GetLowPriorityReleaseCount() const
{
    HOOK(this);
    // Each entry is either marked or not, so the rest are the unmarked ones, used ones included.
    return GetTotalCount() - GetHighPriorityReleaseCount();
}

int ZoCachedEntityPool::GetHighPriorityReleaseCount() const
{
    HOOK(this);
    return CountOf(&ZoCachedEntity::IsHighPriorityRelease);
}

int ZoCachedEntityPool::GetInUseCount() const
{
    HOOK(this);
    return CountOf(&ZoCachedEntity::InUse);
}

int ZoCachedEntityPool::GetGameStayCount() const
{
    HOOK(this);
    return CountOf(&ZoCachedEntity::IsGameStay);
}

int ZoCachedEntityPool::SortByTime(const ZoCachedEntityPool* first, const ZoCachedEntityPool* second)
{
    HOOK(first, second);
    // Gives -1, 0 or 1: times 2 and 5 give -1, 5 and 2 give 1 from the comparison, and equal times
    // give 0.
    return first->AccessTime < second->AccessTime ? -1 : first->AccessTime != second->AccessTime;
}

// For developers

std::string ZoCachedEntityPool::GetDebugInfo() const
{
    HOOK(this);
    // A pool without idle entries has nothing to report; this includes an empty one (0 == 0).
    if (GetInUseCount() == GetTotalCount())
        return {};
    return LogText{DataName,
                   " totalCount: ",
                   GetTotalCount(),
                   " cachedCount: ",
                   GetLowPriorityReleaseCount(),
                   " releaseCount: ",
                   GetHighPriorityReleaseCount(),
                   " inuseCount: ",
                   GetInUseCount(),
                   " gameStayCount: ",
                   GetGameStayCount(),
                   "\n"}
        .Joined();
}

void ZoCachedEntityPool::SaveItems(ZoTextFile* file) const
{
    HOOK_VOID(this, file);
    if (!file)
        return;
    file->WriteLine("-----------------Begin cached items-------------------");
    for (const Ref<ZoCachedEntity>& entry : mCachedEntityLst)
        if (const ZoEntity* entity = entry->Entity())
            file->WriteLine(LogText{"entityname: ", entity->PathName(), " guid: ", entity->GUID(),
                                    " inuse: ", entry->InUse, " stay: ", engine::EnumName(entity->StayType)}
                                .Joined());
        else
            file->WriteLine(LogText{"entity is null!  inuse: ", entry->InUse}.Joined());
    file->WriteLine("-----------------end cached items-------------------");
    file->WriteLine("\n");
}
