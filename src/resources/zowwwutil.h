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

    /// The path of a file; empty when the file is nowhere. With `onlyShipped` it is the path beside the application,
    /// even if there is no such file; with `noShipped` only the folders of the updates count.
    static std::string GetBundleFilePathForLoadFromFile(const std::string& name, bool onlyShipped = false,
                                                        bool noShipped = false);
    static bool GetBundleFilePathForLoadFromUpdate(const std::string& name, std::string& path);
    /// Finds a file beside the application. The built-in list tells whether it is there, since on a phone the disk
    /// cannot be asked.
    static bool IsFileExistsInStreamingAssets(const std::string& name, std::string& path);
    /// The address of a file: in the start-up updater's folder, or beside the application if that copy is wanted or is
    /// the only one.
    static std::string GetBundleFilePathForWWWLoad(const std::string& name, bool inStream);
    /// The path of a movie, which always lies beside the application.
    static std::string GetMovieFilePathForLoadFromFile(const std::string& name);

    /// Makes a request for a file, and sends it.
    static engine::Ref<engine::WebRequest> CreateWWW(const std::string& name, bool inStream);
};
