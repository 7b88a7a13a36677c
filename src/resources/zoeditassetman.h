#pragma once

#include "engine/core/node.h"
#include "resources/zoassetman.h"

/// Assets that lie in the application itself, when content does not come from bundles.
class ZoEditAssetMan : public ZoAssetMan
{
public:
    explicit ZoEditAssetMan(ZoDLCMan& parent);

    /// Finds the assets of the content folder and copies its databases to where they are read.
    bool InitAssetMan();

    /// Whether there is such an asset. In the editor every path counts as there.
    bool HasAsset(const std::string& path) const;
    /// Loads an asset. For an unknown path it gives false, and calls back with null.
    bool GetAsset(const std::string& path, const AssetCallback& callback, ASSET_STAY_TYPE stayType,
                  LOADPRIORITY priority, LOAD_ASYNC mode);
    /// Loads an asset at once; null when it cannot be loaded.
    engine::Ref<Object> LoadAssetSynchronous(const std::string& path, ASSET_STAY_TYPE stayType);
    /// Withdraws a callback. False when it does not wait for the path.
    bool ReleaseAssetCallback(const std::string& path, const AssetCallback& callback);
    bool GetScene(const std::string& path, const engine::Callback<void()>& callback);
    /// Loads an object straight from the engine. It comes without a reference.
    engine::Ref<Object> GetObjectInResources(const std::string& path) const;

private:
    void CreateUIPrefabRoot();
    void LoadAllAssetPath(const std::string& folder);
    void LoadInterface(const std::string& folder);
    void LoadPerDir(const std::string& folder, std::string_view patterns);
    void CopyDBDataFile(const std::string& source, const std::string& target);
    engine::Ref<Object> Internal_LoadResource(const std::string& path);

    std::unordered_map<std::string, std::string> mDicFilePath; // the file of each asset path
    engine::Ref<engine::Node> mUIPrefabRoot;                   // inactive, for the copies of dialogs
};
