#pragma once

#include "engine/core/itemat.h"
#include "resources/loadtypes.h"

#include <algorithm>
#include <vector>

/// The base of the four loading queues. It has the records that wait, the most urgent first, and those that load. A
/// record that is over leaves with a later tick.
template <class Loading>
class LoadingQueue : public engine::Watched
{
public:
    explicit LoadingQueue(std::int32_t maxLoadingNum) : MaxLoadingNum(maxLoadingNum) {}

    std::int32_t MaxLoadingNum; // how many may load at once

    std::int32_t GetDownLoadingCount() const { return static_cast<std::int32_t>(mLstLoading.size()); }
    std::int32_t GetWaitingCount() const { return static_cast<std::int32_t>(mLstWaiting.size()); }
    bool HasAssetsLoading() const { return !mLstLoading.empty(); }
    Loading* GetDownLoadingByIndex(std::int32_t index) const { return engine::ItemAt(mLstLoading, index); }
    Loading* GetWaitForLoaderByIndex(std::int32_t index) const { return engine::ItemAt(mLstWaiting, index); }

protected:
    using Record = engine::Ref<Loading>;
    using Records = std::vector<Record>;

    static Loading* Find(const Records& records, const std::string& name)
    {
        const auto found =
            std::find_if(records.begin(), records.end(), [&](const Record& one) { return one->IsLoading(name); });
        return found == records.end() ? nullptr : found->Get();
    }

    void Wait(Record record)
    {
        record->State = LoadState::Wait;
        mLstWaiting.push_back(std::move(record));
        mSortDirty = true;
    }
    void SortLoader()
    {
        if (std::exchange(mSortDirty, false))
            std::stable_sort(mLstWaiting.begin(), mLstWaiting.end(),
                             [](const Record& a, const Record& b) { return a->Priority() > b->Priority(); });
    }
    bool CanBegin() const { return GetDownLoadingCount() < MaxLoadingNum && !mLstWaiting.empty(); }
    /// Begins the most urgent load.
    void BeginFirst()
    {
        const Record record = mLstWaiting.front();
        mLstWaiting.erase(mLstWaiting.begin());
        mLstLoading.push_back(record);
        record->BeginLoad();
        record->Update();
    }

    void UpdateLoading()
    {
        for (std::size_t i = mLstLoading.size(); i-- > 0;)
            if (i < mLstLoading.size()) // callbacks may load something at once, which takes records out
                Update(mLstLoading[i]);
    }
    /// Updates the loads up to the first one that ends: what its callbacks do is enough for one frame.
    void UpdateUntilOneEnds()
    {
        for (std::size_t i = 0; i < mLstLoading.size() && !Update(mLstLoading[i]); ++i)
            ;
    }

    Record NewLoading()
    {
        if (mCachedLst.empty())
            return engine::Make<Loading>();
        Record record = std::move(mCachedLst.back());
        mCachedLst.pop_back();
        return record;
    }
    /// Keeps the record for the next load, unless somebody still looks at it.
    void Drop(const Record& record)
    {
        record->Release();
        if constexpr (std::is_default_constructible_v<Loading>)
            if (record->Holders() == 1)
                mCachedLst.push_back(record);
    }
    void DropAll(Records& records)
    {
        for (const Record& record : std::exchange(records, {}))
            record->Release();
    }

    Records mLstWaiting;
    Records mLstLoading;

private:
    /// Updates one load. True when it was over, and was taken out.
    bool Update(Record record)
    {
        record->Update();
        if (!record->CanDestroy())
            return false;
        std::erase(mLstLoading, record);
        Drop(record);
        return true;
    }

    Records mCachedLst;
    bool mSortDirty = false;
};
