#pragma once

#include "engine/web/webrequest.h"

#include <string>

/// Where a file of the packed content lies: in the folders of the updates, the newest first, else beside the
/// application. A name that leads out of its folder counts as missing.
class ZoWWWUtil
{
public:
    static std::string GetStreamAssetsPathForLoadFromFile();
    static std::string GetStreamAssetsPathForWWWLoad();

    /// The empty text when the file is nowhere. `onlyShipped` does not look whether it is there.
    static std::string GetBundleFilePathForLoadFromFile(const std::string& name, bool onlyShipped = false,
                                                        bool noShipped = false);
    static bool GetBundleFilePathForLoadFromUpdate(const std::string& name, std::string& path);
    /// As the built-in list says: on a phone the disk cannot be asked.
    static bool IsFileExistsInStreamingAssets(const std::string& name, std::string& path);
    /// From the start-up updater's folder, unless the application's own copy is wanted or the only one.
    static std::string GetBundleFilePathForWWWLoad(const std::string& name, bool inStream);
    /// Always beside the application.
    static std::string GetMovieFilePathForLoadFromFile(const std::string& name);

    /// On its way already.
    static engine::Ref<engine::WebRequest> CreateWWW(const std::string& name, bool inStream);
};
