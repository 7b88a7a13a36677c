#pragma once

#include "resources/loadtypes.h"

/// One asset of the resource manager, awaited or held. Whichever it is, it is withdrawn or given back when the hold
/// gets another path or goes, and an answer to an earlier request never reaches the owner:
///
///     mIcon.Request(path, {this, &ZoBadge::OnIconLoaded});
///
/// The callback gives nothing back by path. It may release the hold, ask again, or end the hold's owner.
class AssetHold
{
public:
    AssetHold() = default;
    AssetHold(AssetHold&& other) noexcept { *this = std::move(other); }
    AssetHold& operator=(AssetHold&& other) noexcept;
    ~AssetHold() { Release(); }

    /// The callback comes once, with none when the asset cannot be loaded: before this returns when the mode is SYNC or
    /// the path is refused, which also gives false. An empty path, or no resource manager, gives false and no callback.
    bool Request(const std::string& path, AssetCallback arrived = {}, LOADPRIORITY priority = LOADPRIORITY::NORMAL,
                 ASSET_STAY_TYPE stayType = ASSET_STAY_TYPE::USE_LIFE, LOAD_ASYNC mode = LOAD_ASYNC::ASYNC);
    /// As Request, but only where assets come from bundles; elsewhere false and no callback.
    bool Preload(const std::string& path, AssetCallback arrived, LOADPRIORITY priority, ASSET_STAY_TYPE stayType);
    /// At once; none when it cannot be loaded.
    engine::Ref<engine::Object> Load(const std::string& path, ASSET_STAY_TYPE stayType = ASSET_STAY_TYPE::USE_LIFE);
    /// `atOnce` frees the asset now when this was its last reference.
    void Release(bool atOnce = false);

    /// What is awaited or held; empty when it is neither, so also after a failed load.
    const std::string& Path() const { return mPath; }
    bool IsWaiting() const { return mAnswer != nullptr; }
    bool IsHeld() const { return mAsset.Identity() != nullptr; }
    /// None while it is awaited, and when it is of another class.
    template <class T = engine::Object>
    T* Get() const
    {
        return dynamic_cast<T*>(mAsset.Get());
    }

private:
    class Answer;

    /// Begins to wait, and lets `ask` hand the resource manager the path and the callback.
    template <class Ask>
    bool Await(const std::string& path, AssetCallback arrived, Ask ask);

    std::string mPath;
    engine::Ref<engine::Object> mAsset;
    Answer* mAnswer = nullptr;                    // the resource manager holds it
    engine::Ref<engine::Watched::Watch> mManager; // after a restart the new one is owed nothing
};
