#pragma once

#include "resources/zoassetman.h"

class ZoWWWLoading;

/// Files that lie beside the application in no bundle, fetched by web request.
class ZoWWWAssetMan : public ZoAssetMan
{
public:
    using ZoAssetMan::ZoAssetMan;

    /// Fetches a file and calls back with it; at once when it is loaded already. False for an empty name. With
    /// `hasEncode` the file may have a coded name.
    bool LoadAssetByWWW(const std::string& name, const AssetCallback& callback, WWWLOAD_TYPE type, bool hasEncode);
    /// Withdraws a callback. False when it does not wait for the file.
    bool ReleaseAssetCallback(const std::string& name, const AssetCallback& callback);

private:
    void OnLoadWWW(ZoWWWLoading& loading);
};
