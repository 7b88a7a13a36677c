#pragma once

#include "net/http/zohttpparam.h"

#include <optional>

namespace engine
{
class Texture2D;
}

/// Downloads, web requests and local files for scripts. Nothing here throws. Downloads come only from web addresses,
/// and a target with ".." in it fails.
class ZoLuaDownLoad : public engine::Counted
{
public:
    static std::string LOCAL_DIRECTORY();
    static std::string LOCAL_TEXTURE_DIRECTORY();

    bool DownLoadSynchronous(const std::string& netAddr, const std::string& filepathname, std::int32_t timeout);
    /// Each address into the target at its place. True when all have come.
    bool DownLoadSynchronous(const std::vector<std::string>& urlList, const std::vector<std::string>& filepathname);
    /// True when it has started. The callback hears the outcome in any case.
    bool DownLoadASynchronous(const std::string& netAddr, const std::string& filepathname,
                              const engine::Callback<void(bool succeeded)>& callback);
    void SendHttpRequest(const std::string& netAddr, const std::string& postdata, bool isGet, bool isAsync,
                         const ZoHttpParam::ResultCallback& callback);
    /// A blocking download leaves nothing behind, so there is nothing to do.
    void ReleaseDownLoad();
    /// Ends the asynchronous downloads and requests of all scripts.
    void ReleaseAysnDownLoad();

    /// None for a missing or empty text.
    static std::optional<std::string> LoadFromResources(const std::string& filepathname);
    /// A picture in the texture folder; none when it is not there.
    engine::Ref<engine::Texture2D> GetLoadLocalImage(const std::string& filename);
    /// The newest copy; the empty text when there is none.
    static std::string LoadFromStreamingAssets(const std::string& filename);
};
