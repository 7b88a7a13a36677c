#pragma once

#include "resources/loadtypes.h"

/// Asks the resource manager for one asset, and holds it. When the hold gets another path or is destroyed, it withdraws
/// the request or gives the asset back, and the answer to an earlier request never reaches the owner:
///
///     mIcon.Request(path, {this, &ZoBadge::OnIconLoaded});
///
/// The callback must not give the asset back itself. It may release the hold, ask again, or destroy the hold's owner.
class AssetHold
{
public:
    AssetHold() = default;
    AssetHold(AssetHold&& other) noexcept { *this = std::move(other); }
    AssetHold& operator=(AssetHold&& other) noexcept;
    ~AssetHold() { Release(); }

    /// Asks for an asset. `arrived` is called once, with null when the asset cannot be loaded. With SYNC, or when the
    /// path is refused, that happens before this returns; a refused path also gives false. An empty path, or no
    /// resource manager, gives false and no call.
    bool Request(const std::string& path, AssetCallback arrived = {}, LOADPRIORITY priority = LOADPRIORITY::NORMAL,
                 ASSET_STAY_TYPE stayType = ASSET_STAY_TYPE::USE_LIFE, LOAD_ASYNC mode = LOAD_ASYNC::ASYNC);
    /// Like Request, but only where assets come from bundles; elsewhere it gives false and no call.
    bool Preload(const std::string& path, AssetCallback arrived, LOADPRIORITY priority, ASSET_STAY_TYPE stayType);
    /// Loads an asset at once; null when it cannot be loaded.
    engine::Ref<engine::Object> Load(const std::string& path, ASSET_STAY_TYPE stayType = ASSET_STAY_TYPE::USE_LIFE);
    /// Gives the asset back, or withdraws the request. `atOnce` frees the asset now if this was its last reference.
    void Release(bool atOnce = false);

    /// The path of the asset that is awaited or held; empty when there is none, so also after a failed load.
    const std::string& Path() const { return mPath; }
    bool IsWaiting() const { return mAnswer != nullptr; }
    bool IsHeld() const { return mAsset.Identity() != nullptr; }
    /// The asset; null while it is still awaited, and when it is of another class.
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
    Answer* mAnswer = nullptr; // the resource manager holds it
    /// The manager that was asked; a new one after a restart gets nothing back.
    engine::Ref<engine::Watched::Watch> mManager;
};
