/*
 * Builds the addresses of version files and bundles from the server addresses that the platform
 * gives. The list methods put the platform's servers before the local ones, and GetBundleFileURL
 * takes the front of such a list. On Ostrevan with the SDK, version files lie in a further folder
 * named by the SDK, and the lists leave out the local servers.
 */
#include "update/zoupdateaddressutil.h"

#include "engine/services/text.h"
#include "frame/zoengineutil.h"
#include "platform/sdk/sdkman.h"
#include "platform/zoplatformman.h"
#include "script/hook.h"

namespace
{

std::string InSDKVersionFolder(const std::string& address, const std::string& fileName)
{
    // Address a, SDK version 7 and file f give a/7/f. Without an SDK instance the middle part is
    // empty.
    SDKMan* const sdk = SDKMan::GetInstance();
    return address + "/" + (sdk ? sdk->SDKGetCDNVersion() : "") + "/" + fileName;
}

} // namespace

std::string ZoUpdateAddressUtil::GetVersionFileURL(const std::string& versionFileName, bool useLocalAddress,
                                                   bool useDefaultDir)
{
    HOOK(versionFileName, useLocalAddress, useDefaultDir);
    ZoPlatformMan& platform = ZoPlatformMan::GetInstance();
    std::string base = platform.GetSLBAddress(useLocalAddress);
    // This case returns before useDefaultDir is looked at, so the flag has no effect with the SDK.
    if (ZoEngineUtil::IsOstrevanWithSDK())
        return InSDKVersionFolder(platform.GetSLBDirURL(base) + engine::Text(platform.GetBranchVersion()),
                                  versionFileName);
    // Replaces the last folder of the base by going up one level. Both x/v1 and x/v1/ become
    // x/v1/../_default, so a slash at the end makes no difference.
    if (useDefaultDir)
        base += (base.ends_with('/') ? "../" : "/../") + std::string(ZoPlatformMan::DEFAULT_DIR_NAME);
    return base + "/" + versionFileName;
}

std::vector<std::string> ZoUpdateAddressUtil::GetVersionFileAllURL(const std::string& versionFileName)
{
    HOOK(versionFileName);
    std::vector<std::string> all;
    if (ZoEngineUtil::IsOstrevanWithSDK())
    {
        for (const std::string& address : ZoPlatformMan::GetInstance().GetSLBAddressLst())
            all.push_back(InSDKVersionFolder(address, versionFileName));
        return all;
    }
    all.push_back(GetVersionFileURL(versionFileName, false, false));
    if (std::string local = GetVersionFileURL(versionFileName, true, false); !local.empty())
        all.push_back(std::move(local));
    return all;
}

std::string ZoUpdateAddressUtil::GetBundleFileURL(const std::string& fileName, const std::string& version)
{
    HOOK(fileName, version);
    const std::vector<std::string> all = GetBundleFileAllURL(fileName, version);
    // Taking the front of the full list keeps this in step with the order in GetBundleFileAllURL.
    // A local address comes out only when the platform's own list is empty.
    return all.empty() ? "" : all.front();
}

std::vector<std::string> ZoUpdateAddressUtil::GetBundleFileAllURL(const std::string& fileName,
                                                                  const std::string& version)
{
    HOOK(fileName, version);
    ZoPlatformMan& platform = ZoPlatformMan::GetInstance();
    std::vector<std::string> all;
    CombineCDNAddressLstWithBundleFileInfo(platform.GetCDNAddressLst(false), all, fileName, version);
    if (!ZoEngineUtil::IsOstrevanWithSDK())
        CombineCDNAddressLstWithBundleFileInfo(platform.GetCDNAddressLst(true), all, fileName, version);
    return all;
}

void ZoUpdateAddressUtil::CombineCDNAddressLstWithBundleFileInfo(const std::vector<std::string>& cdnLst,
                                                                 std::vector<std::string>& resultLst,
                                                                 const std::string& fileName,
                                                                 const std::string& version)
{
    HOOK_VOID(cdnLst, resultLst, fileName, version);
    // Appends and never clears the result, which lets GetBundleFileAllURL call this twice for one
    // list. Address a, version 12 and file f give a/12/f.
    for (const std::string& address : cdnLst)
        resultLst.push_back(address + "/" + version + "/" + fileName);
}
