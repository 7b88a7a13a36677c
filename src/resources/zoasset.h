#pragma once

#include "resources/zobundle.h"

/// One loaded asset: the object, how many hold it, and since when nobody does. Files of models and attacks are turned
/// into what their users want once, when they get here.
class ZoAsset : public engine::Counted
{
public:
    using Object = engine::Object;

    /// Seconds that an asset stays after nobody holds it any more.
    static inline std::int32_t MAX_RELEASE_DELAY_TIME = 60;

    // How ".mod.bytes" and ".att.bytes" are read, set by the rooms that know them. They give null for a damaged file.
    using Reader = engine::Callback<engine::Ref<Object>(const std::string& path, Object* file)>;
    static inline Reader readModelData, readAttackData;
    /// Takes the attack data back.
    static inline engine::Callback<void(Object*)> releaseAttackData;

    /// Sets the path. If there is a bundle, it is told that this asset needs it.
    void SetAssetName(const std::string& path, ZoBundle* bundle);
    const std::string& AssetName() const { return mAssetName; }
    const std::string& GetBundleName() const;
    /// Takes the loaded object. False when it is a file that could not be read.
    bool SetAsset(const engine::Ref<Object>& object);

    engine::Ref<Object> GetAsset(bool addReference);
    void ReleaseAssetReference();
    std::int32_t GetReference() const;

    ASSET_STAY_TYPE AssetStayType() const { return mStayType; }
    void AssetStayType(ASSET_STAY_TYPE stayType) { mStayType = stayType; }
    /// Lets the asset stay at least that long.
    void SetStayType(ASSET_STAY_TYPE stayType);
    bool CanRelease(bool immediately) const;
    /// Empties this record for the next asset.
    void Release();

    void SaveLoadedAssets(ZoTextFile& file) const;
    /// Lets the engine free what nothing uses any more.
    static void UnLoadUnUsedAssets();

private:
    bool SetReadAsset(const Reader& read, const engine::Ref<Object>& file);

    std::string mAssetName;
    engine::Ref<ZoBundle> mBundle;
    engine::Ref<Object> mAsset;
    std::int32_t mReference = 0;
    ASSET_STAY_TYPE mStayType = ASSET_STAY_TYPE::USE_LIFE;
    double mFreeTime = 0; // since when nobody holds the asset, in real time
};
