/*
 * Loads an asset step by step: the constructor lists it after those that it names and has them all
 * read ahead, each successful Advance loads one, and the last step calls Result. Asking for Result
 * earlier skips the remaining steps.
 */
#include "engine/assets/assetrequest.h"

#include "engine/assets/assetslot.h"

#include <unordered_set>

namespace engine
{

namespace
{

/// Collects the slots that have to be loaded: first those that this one names, however far down, then itself.
void Collect(AssetSlot& slot, std::vector<Ref<AssetSlot>>& all, std::unordered_set<const AssetSlot*>& seen)
{
    // A slot is marked before its names are followed, so assets that name each other don't recurse
    // forever. If A names B and B names C, the list is C, B, A.
    if (slot.Loaded() || !seen.insert(&slot).second)
        return;
    for (const std::string& path : slot.Refs())
        if (AssetSlot* named = AssetSlot::Find(path))
            Collect(*named, all, seen);
    all.push_back(&slot);
}

} // namespace

AssetRequest::AssetRequest(std::string path, AssetSlot* slot)
    : mPath(std::move(path)), mSlot(slot), mResult(slot ? slot->Loaded() : nullptr), mIsDone(!slot || mResult)
{
    if (mIsDone)
        return;
    std::unordered_set<const AssetSlot*> seen;
    Collect(*slot, mAll, seen);
    for (const Ref<AssetSlot>& one : mAll)
        one->Prepare(Priority());
    Start();
}

AssetRequest::~AssetRequest() = default;

bool AssetRequest::IsDone() const
{
    return mIsDone || mSlot->IsClosed();
}

float AssetRequest::Progress() const
{
    return IsDone() ? 1.0f : static_cast<float>(mMade.size()) / static_cast<float>(mAll.size());
}

void AssetRequest::Priority(int priority)
{
    Operation::Priority(priority);
    if (!IsDone())
        for (const Ref<AssetSlot>& one : mAll)
            one->Prepare(priority);
}

bool AssetRequest::Advance()
{
    AssetSlot& next = *mAll[mMade.size()];
    if (!next.IsPrepared())
    {
        // An asset that was unloaded since then needs a new job. For one still being read this
        // only raises the priority.
        next.Prepare(Priority());
        return false;
    }
    // A null from a failed load is kept too, since the number of entries is the index of the next
    // asset.
    mMade.push_back(next.Load());
    if (mMade.size() == mAll.size())
        Result();
    return true;
}

Ref<Object> AssetRequest::Result()
{
    if (!IsDone())
    {
        mResult = mSlot->Load();
        mIsDone = true;
        // They are let go only after the load. Until the asset holds them itself, a sweep could
        // destroy them as unused.
        mMade.clear();
        mAll.clear();
    }
    return mResult;
}

} // namespace engine
