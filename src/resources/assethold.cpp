#include "resources/assethold.h"

#include "engine/core/pooled.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"

using engine::Ref;

/// What the resource manager calls: one for each request, so that no two are merged. Only the manager holds it, so the
/// owner's callback in it forms no ring.
class AssetHold::Answer : public engine::Counted
{
public:
    Answer(AssetHold& waiting, AssetCallback arrived) : hold(&waiting), mArrived(std::move(arrived)) {}
    ~Answer() override
    {
        if (hold) // the manager has dropped the request
        {
            hold->mAnswer = nullptr;
            hold->mPath.clear();
        }
    }

    static void* operator new(std::size_t size) { return engine::BlockPool().allocate(size); }
    static void operator delete(void* memory, std::size_t size) { engine::BlockPool().deallocate(memory, size); }

    AssetCallback AsCallback() { return {this, &Answer::Arrive}; }

    AssetHold* hold; // null once it no longer waits

private:
    void Arrive(const std::string& path, const Ref<engine::Object>& asset)
    {
        AssetHold* const waiting = std::exchange(hold, nullptr);
        if (!waiting)
        {
            if (asset && ZoEngineRoot::ResMgr())
                ZoEngineRoot::ResMgr()->ReleaseAsset(path);
            return;
        }
        waiting->mAnswer = nullptr;
        waiting->mAsset = asset.Get();
        if (!asset)
            waiting->mPath.clear();
        std::exchange(mArrived, {})(path, asset);
    }

    AssetCallback mArrived;
};

AssetHold& AssetHold::operator=(AssetHold&& other) noexcept
{
    if (this == &other)
        return *this;
    Release();
    mPath = std::exchange(other.mPath, {});
    mAsset = std::move(other.mAsset);
    mManager = std::move(other.mManager);
    mAnswer = std::exchange(other.mAnswer, nullptr);
    if (mAnswer)
        mAnswer->hold = this;
    return *this;
}

template <class Ask>
bool AssetHold::Await(const std::string& path, AssetCallback arrived, Ask ask)
{
    const engine::PooledString wanted = path; // it may be our own
    if (IsWaiting())
        Release();
    const AssetHold before = IsHeld() ? std::move(*this) : AssetHold(); // given back after the new one is taken
    ZoResourceMan* const resources = ZoEngineRoot::ResMgr();
    if (!resources || wanted.empty())
        return false;

    const Ref<Answer> answer = engine::Make<Answer>(*this, std::move(arrived));
    mPath = wanted;
    mAnswer = answer;
    mManager = resources->GetWatch();
    return ask(*resources, wanted, answer->AsCallback());
}

bool AssetHold::Request(const std::string& path, AssetCallback arrived, LOADPRIORITY priority, ASSET_STAY_TYPE stayType,
                        LOAD_ASYNC mode)
{
    return Await(path, std::move(arrived),
                 [&](ZoResourceMan& resources, const std::string& wanted, const AssetCallback& answer)
                 { return resources.GetAsset(wanted, answer, priority, stayType, mode); });
}

bool AssetHold::Preload(const std::string& path, AssetCallback arrived, LOADPRIORITY priority, ASSET_STAY_TYPE stayType)
{
    return Await(path, std::move(arrived),
                 [&](ZoResourceMan& resources, const std::string& wanted, const AssetCallback& answer)
                 { return resources.PreloadAsset(wanted, answer, priority, stayType); });
}

Ref<engine::Object> AssetHold::Load(const std::string& path, ASSET_STAY_TYPE stayType)
{
    AssetHold loaded;
    loaded.mPath = path;
    if (IsWaiting())
        Release();
    if (ZoResourceMan* const resources = ZoEngineRoot::ResMgr())
    {
        loaded.mManager = resources->GetWatch();
        loaded.mAsset = resources->GetAsset(loaded.mPath, stayType);
    }
    if (!loaded.IsHeld())
        loaded.mPath.clear();
    *this = std::move(loaded);
    return mAsset;
}

void AssetHold::Release(bool atOnce)
{
    const engine::PooledString path = mPath;
    mPath.clear(); // it keeps its memory for the next request
    const bool wasHeld = std::exchange(mAsset, nullptr).Identity() != nullptr;
    const Ref<Answer> answer = std::exchange(mAnswer, nullptr);
    if (answer)
        answer->hold = nullptr;

    auto* const resources = mManager ? static_cast<ZoResourceMan*>(mManager->object) : nullptr;
    mManager = nullptr;
    // A withdrawn request leaves a reference when the asset is loaded, and giving back one that is not does nothing.
    if (resources && (wasHeld || (answer && resources->ReleaseAssetCallback(path, answer->AsCallback()))))
        resources->ReleaseAsset(path, atOnce);
}
