#include "update/downloads/downloadfile.h"

#include "diagnostics/zologman.h"
#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/services/cipher.h"
#include "engine/services/text.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zosysutil.h"
#include "resources/zobundlecoder.h"
#include "update/downloads/zodownloadparam.h"

#include <filesystem>

using engine::File;

namespace
{

/// The path with the file's coded name at its end. Folders above may contain the same name, and stay as they are.
std::string StoredPathOf(const ZoDownloadParam& param)
{
    if (!param.IsEndWithFileName(param.FileName))
        return param.FilePathName;
    const std::string coded = ZoBundleCoder::Get().Encode(param.FileName);
    if (!ZoEngineFileUtil::IsPathInside(coded))
        return {};
    return param.FilePathName.substr(0, param.FilePathName.size() - param.FileName.size()) + coded;
}

} // namespace

DownloadFile DownloadFile::Of(const ZoDownloadParam& param, std::string temporary)
{
    return {std::move(temporary), StoredPathOf(param), param.MD5, param.MaxSize, param.SignedBy, param.SignedAs};
}

bool DownloadFile::Fetch(HttpProc::WebClient& client, const std::string& url,
                         const HttpProc::WebClient::DownloadCallBack& progress, std::int32_t timeout) const
{
    const std::string scheme = engine::ToLower(url.substr(0, url.find("://")));
    if (scheme != "http" && scheme != "https")
        return false;
    const auto watch = [&](const HttpProc::DownloadArgs& args)
    {
        if (args.state == HttpProc::WORK_STATE::WORKING)
            CheckSize(args.receivedBytes);
        progress(args);
    };
    return client.DownloadFile(url, temporary, watch, SaneTimeout(timeout)) &&
           (signedBy.empty() || (Signature().Fetch(client, url + SIGNATURE, nullptr, timeout) && IsSigned()));
}

DownloadFile DownloadFile::Signature() const
{
    constexpr std::int64_t SIGNATURE_SIZE = 64;
    return {.temporary = temporary + SIGNATURE, .maxSize = SIGNATURE_SIZE};
}

bool DownloadFile::IsSigned() const
{
    try
    {
        const std::string signature = File::ReadAll(Signature().temporary);
        File::Delete(Signature().temporary);
        const std::string signedText = signedAs + File::ReadAll(temporary);
        if (engine::VerifyEd25519(signedBy, engine::AsBytes(signedText), engine::AsBytes(signature)))
            return true;
        ZoLogMan::LogError({"this file has a wrong signature : ", target}, true);
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error, true);
    }
    return false;
}

void DownloadFile::CheckSize(std::int64_t received) const
{
    if (received > maxSize)
        throw std::length_error("the answer is larger than " + std::to_string(maxSize) + " bytes");
}

bool DownloadFile::Verify() const
{
    try
    {
        if (md5.empty())
            return true;
        File file(temporary, File::Mode::Read);
        return Accepts(ZoSysUtil::GetMD5Str(file));
    }
    catch (const std::exception&)
    {
        return false;
    }
}

bool DownloadFile::Commit(const char* logPrefix) const
{
    try
    {
        if (target.empty())
            throw std::invalid_argument("a download has no target");
        if (const auto folder = std::filesystem::path(engine::Folders::Resolve(target)).parent_path(); !folder.empty())
            engine::Folders::Create(folder);
        File(temporary, File::Mode::Read).Sync();
        try
        {
            File::Rename(temporary, target);
        }
        catch (const std::system_error&) // it may lie on another disk
        {
            File::Copy(temporary, target);
            File::Delete(temporary);
        }
        return true;
    }
    catch (const std::exception& error)
    {
        engine::Console::Error(error.what());
        ZoLogMan::LogError({logPrefix, "Cannot Move file from \"", temporary, "\" to\"", target, "\""}, true);
        return false;
    }
}

std::int32_t SaneTimeout(std::int32_t seconds)
{
    return std::clamp(seconds, 0, INT32_MAX / 1000);
}

std::int32_t BytesFromKiB(std::int32_t kibibytes)
{
    return std::clamp(kibibytes, 0, INT32_MAX / 1024) * 1024;
}
