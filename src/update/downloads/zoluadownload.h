#pragma once

#include "net/http/zohttpparam.h"

#include <optional>

namespace engine
{
class Texture2D;
}

/// Downloads, web requests and local files for scripts. Nothing here throws. Downloads are only made from web
/// addresses, and a target with ".." in it fails.
class ZoLuaDownLoad : public engine::Counted
{
public:
    static std::string LOCAL_DIRECTORY();
    static std::string LOCAL_TEXTURE_DIRECTORY();

    /// Downloads a file to a whole path, mostly below LOCAL_DIRECTORY, while the game stands still. `timeout` is the
    /// limit for connecting, in seconds.
    bool DownLoadSynchronous(const std::string& netAddr, const std::string& filepathname, std::int32_t timeout);
    /// Downloads each address to the path at the same place in the other list. True when all have come.
    bool DownLoadSynchronous(const std::vector<std::string>& urlList, const std::vector<std::string>& filepathname);
    /// Starts a download to a whole path. GetLoadLocalImage finds it below LOCAL_TEXTURE_DIRECTORY. True when it has
    /// started. The callback gets the result in any case.
    bool DownLoadASynchronous(const std::string& netAddr, const std::string& filepathname,
                              const engine::Callback<void(bool succeeded)>& callback);
    /// Sends a web request, with `postdata` as the body unless it is a GET. The callback gets the status and the text
    /// of the answer. Unless the request is asynchronous, the game stands still until then.
    void SendHttpRequest(const std::string& netAddr, const std::string& postdata, bool isGet, bool isAsync,
                         const ZoHttpParam::ResultCallback& callback);
    /// Does nothing, since a download that waits leaves nothing behind.
    void ReleaseDownLoad();
    /// Ends the asynchronous downloads and requests of all scripts.
    void ReleaseAysnDownLoad();

    /// The text of a built-in file; nil when it is missing or empty.
    static std::optional<std::string> LoadFromResources(const std::string& filepathname);
    /// A picture in the texture folder; nil when it isn't there.
    engine::Ref<engine::Texture2D> GetLoadLocalImage(const std::string& filename);
    /// The newest copy of a file that came with the application or an update; empty when there is none.
    static std::string LoadFromStreamingAssets(const std::string& filename);
};
