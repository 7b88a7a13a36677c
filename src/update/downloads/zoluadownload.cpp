/*
 * Turns the plain arguments of scripts into download and request objects and hands them to a
 * download manager. A waiting download gets a manager of its own, which is dropped when the call
 * ends. Asynchronous downloads and the web requests go through one global manager, which works in
 * the texture folder until ReleaseAysnDownLoad lets it go. Targets pass through ScriptDownload,
 * which throws on a bad name and is therefore called only inside Logged. The remaining methods
 * read built-in, downloaded or shipped files.
 */
#include "update/downloads/zoluadownload.h"

#include "diagnostics/logged.h"
#include "diagnostics/zologman.h"
#include "engine/assets/resources.h"
#include "engine/assets/textasset.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/rendering/assets/texture.h"
#include "engine/services/text.h"
#include "foundation/zoenginefileutil.h"
#include "resources/zowwwutil.h"
#include "update/downloads/zohttpasyncdownloadman.h"
#include "update/downloads/zohttpdownloadman.h"

using engine::Ref;

namespace
{

/// A download for a script. Scripts may get the target's name from a server, so ".." in it throws.
Ref<ZoDownloadParam> ScriptDownload(const std::string& address, const std::string& target)
{
    // The added slashes let one search find ".." as the first, middle or last part: "..\x" becomes
    // "/../x/" and is refused, while "a..b/c" becomes "/a..b/c/" and passes.
    if (("/" + engine::Replace(target, "\\", "/") + "/").find("/../") != std::string::npos)
        throw std::invalid_argument("this name leads out of its folder : " + target);
    const auto param = engine::Make<ZoDownloadParam>();
    param->URL(address);
    param->FilePathName = target;
    return param;
}

} // namespace

std::string ZoLuaDownLoad::LOCAL_DIRECTORY()
{
    return ZoEngineFileUtil::PERSISTENT_DATA_DIRECTORY();
}

std::string ZoLuaDownLoad::LOCAL_TEXTURE_DIRECTORY()
{
    return ZoEngineFileUtil::UPDATE_DIRECTORY() + "Texture/";
}

bool ZoLuaDownLoad::DownLoadSynchronous(const std::string& netAddr, const std::string& filepathname,
                                        std::int32_t timeout)
{
    HOOK(this, netAddr, filepathname, timeout);
    return Logged(
        [&]
        {
            const Ref<ZoDownloadParam> param = ScriptDownload(netAddr, filepathname);
            param->Timeout = timeout;
            // The manager lives only for this expression, which is enough because the call returns
            // after the transfer has ended.
            return engine::Make<ZoHttpDownloadMan>(LOCAL_DIRECTORY())->DownloadSynchronous(param);
        });
}

bool ZoLuaDownLoad::DownLoadSynchronous(const std::vector<std::string>& urlList,
                                        const std::vector<std::string>& filepathname)
{
    HOOK(this, urlList, filepathname);
    constexpr std::int32_t TIMEOUT = 10;
    // An empty list counts as a failure, not as a success with nothing to do.
    bool haveAllCome = !urlList.empty();
    // `&=` still evaluates its right side after a failure, so one lost file doesn't stop the later
    // ones. An address without a path fails untried: with three addresses and two paths, two
    // downloads are tried and the result is false. Surplus paths are ignored.
    for (std::size_t i = 0; i < urlList.size(); ++i)
        haveAllCome &= i < filepathname.size() && DownLoadSynchronous(urlList[i], filepathname[i], TIMEOUT);
    return haveAllCome;
}

bool ZoLuaDownLoad::DownLoadASynchronous(const std::string& netAddr, const std::string& filepathname,
                                         const engine::Callback<void(bool)>& callback)
{
    HOOK(this, netAddr, filepathname, callback);
    const bool hasStarted = Logged(
        [&]
        {
            // The folder has to exist first, since the manager keeps its temporary files there.
            engine::Folders::Create(LOCAL_TEXTURE_DIRECTORY());
            const Ref<ZoDownloadParam> param = ScriptDownload(netAddr, filepathname);
            param->ResultCallBack = callback;
            return ZoHttpAsyncDownLoadMan::GetGlobalAsyncDownLoadMan(LOCAL_TEXTURE_DIRECTORY())
                ->DownloadAsynchronous(param);
        });
    // A download that didn't start has nobody else to report it, so the callback is called here,
    // before this method returns. Scripts must be ready for that order.
    if (!hasStarted)
        callback(false);
    return hasStarted;
}

void ZoLuaDownLoad::SendHttpRequest(const std::string& netAddr, const std::string& postdata, bool isGet, bool isAsync,
                                    const ZoHttpParam::ResultCallback& callback)
{
    HOOK_VOID(this, netAddr, postdata, isGet, isAsync, callback);
    // Made anew for each call, so a later request can't overwrite the answer of one that is still
    // running.
    const auto param = engine::Make<ZoHttpParam>();
    param->URL = netAddr;
    param->URLParam = postdata;
    param->IsGet = isGet;
    param->IsAsync = isAsync;
    param->ResultCallBack = callback;
    Logged([&]
           { ZoHttpAsyncDownLoadMan::GetGlobalAsyncDownLoadMan(LOCAL_TEXTURE_DIRECTORY())->SendHttpRequest(param); });
}

void ZoLuaDownLoad::ReleaseDownLoad()
{
    HOOK_VOID(this);
}

void ZoLuaDownLoad::ReleaseAysnDownLoad()
{
    HOOK_VOID(this);
    ZoHttpAsyncDownLoadMan::ReleaseGlobalAsyncDownLoadMan();
}

std::optional<std::string> ZoLuaDownLoad::LoadFromResources(const std::string& filepathname)
{
    HOOK(filepathname);
    const auto asset = engine::Resources::Load<engine::TextAsset>(filepathname);
    if (!asset)
    {
        ZoLogMan::LogError({"ZoLuaDownLoad.LoadFromResources error: cant load from resources ", filepathname});
        return {};
    }
    const std::string text = engine::DecodeFile(engine::AsBytes(asset->Text()));
    // Empty text gives the same result as a missing asset, but without an entry in the log.
    return text.empty() ? std::nullopt : std::optional(text);
}

Ref<engine::Texture2D> ZoLuaDownLoad::GetLoadLocalImage(const std::string& filename)
{
    HOOK(this, filename);
    return Logged(
        [&]() -> Ref<engine::Texture2D>
        {
            engine::Folders::Create(LOCAL_TEXTURE_DIRECTORY());
            const std::string path = LOCAL_TEXTURE_DIRECTORY() + filename;
            // The name is checked before the disk is asked. A refused name and a missing file both
            // give null, without a log entry here.
            if (!ZoEngineFileUtil::IsPathInside(filename) || !engine::File::Exists(path))
                return nullptr;
            // The picture is made from a view into this string, so the string has to live until
            // FromFile has returned.
            const std::string bytes = engine::File::ReadAll(path);
            return engine::Texture2D::FromFile({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()});
        });
}

std::string ZoLuaDownLoad::LoadFromStreamingAssets(const std::string& filename)
{
    HOOK(filename);
    // The list of what is shipped is not in itself, nor is the table of coded names: so the disk is asked.
    std::string path = ZoWWWUtil::GetBundleFilePathForLoadFromFile(filename, false, true);
    // The second lookup is only made when the first one yields no path at all, not when its path
    // leads to no file.
    if (path.empty())
        path = ZoWWWUtil::GetBundleFilePathForLoadFromFile(filename, true);
    // This only logs the path. The read below is tried all the same, inside Logged.
    if (!engine::File::Exists(path))
        ZoLogMan::LogError({"LoadFromStreamingAssets error no file : ", path});
    return Logged([&] { return ZoEngineFileUtil::ReadText(path); });
}
