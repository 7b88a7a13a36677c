#include "platform/zoplatformman.h"

#include "engine/core/enumname.h"
#include "engine/core/type.h"
#include "engine/services/json.h"
#include "foundation/zosysutil.h"
#include "frame/retire.h"
#include "frame/zoengineutil.h"
#include "frame/zogame.h"
#include "platform/platform.h"
#include "platform/platforminternal.h"
#include "platform/platformrequest.h"
#include "platform/sdk/sdkman.h"
#include "platform/zoplumetengine.h"
#include "update/versions/zopackageman.h"
#include "update/zoupdateutil.h"

namespace
{

engine::Json JsonOrNull(const std::optional<std::string>& text)
{
    return text ? engine::Json(*text) : engine::Json();
}

ZoServerPlatformInfo ReadAnswer(const std::string& text)
{
    const engine::Json answer = engine::ReadJson(text);
    std::int32_t state = 0;
    std::string message;
    engine::TakeMember(answer, "state", state);
    engine::TakeMember(answer, "msg", message);
    if (state != 1)
        throw engine::JsonError(message);

    ZoServerPlatformInfo info;
    if (const auto data = answer.find("data"); data != answer.end() && !data->is_null())
    {
        if (!data->is_object())
            throw engine::JsonError("its data are no object");
        engine::TakeMember(*data, "tsSta", info.tsSta);
        engine::TakeMember(*data, "SLB", info.SLB);
        engine::TakeMember(*data, "CDN", info.CDN);
        engine::TakeMember(*data, "NOTICE", info.NOTICE);
        engine::TakeMember(*data, "SERVERLIST", info.SERVERLIST);
        engine::TakeMember(*data, "USER_LOGIN", info.USER_LOGIN);
    }
    return info;
}

} // namespace

ZoPlatformMan& ZoPlatformMan::GetInstance()
{
    HOOK_REF();
    if (!mInstance)
        mInstance = std::make_unique<ZoPlatformMan>();
    return *mInstance;
}

void ZoPlatformMan::ReleaseInstance()
{
    HOOK_VOID();
    if (mInstance)
        mInstance->Release();
    Retire(std::move(mInstance));
}

void ZoPlatformMan::Release()
{
    HOOK_VOID(this);
    mServerPlatformCallbackData = {};
    mLoadPlatformInfoCallback = nullptr;
    mPlatformUserInfoURL.clear();
}

// The request

void ZoPlatformMan::PreparePlatformInfo(const engine::Callback<void()>& callBack)
{
    HOOK_VOID(this, callBack);
    mLoadPlatformInfoCallback = callBack;
    if (Platform::SkipAccessServerPlatform)
        return SetServerPlatformInfo({});
    if (mIsSend)
        return;
    mIsSend = true;
    try
    {
        DoRequestServerPlatformInfo();
    }
    catch (...)
    {
        if (mInstance)
            mInstance->mIsSend = false; // the callback may have released this one
        throw;
    }
}

/// Forgets the last answer, and each address that was worked out from it or for want of it.
void ZoPlatformMan::Reset()
{
    HOOK_VOID(this);
    mServerPlatformCallbackData = {};
    for (std::string* address : {&mSLBAddress, &mNoticeURL, &mServerListURL, &mPlatformUserInfoURL})
        address->clear();
    mCDNAddressLst.clear();
    mSLBAddressLst.clear();
}

void ZoPlatformMan::DoRequestServerPlatformInfo()
{
    HOOK_VOID(this);
    ZoEngineUtil::KalmireBISubmitData("rv_init_checker", "ACTIVATION");
    ZoPlumetEngine::instance().TrackEvent("rv_init_check");
    const std::string body = GetServerPlatformInfoPostJson();
    ZoLogMan::LogError({"StartRequestPlatformInfo url = ", ShownAddress(Platform::ServerPlatformURL),
                        " , postdata = ", ShownBody(body, {"appId", "sign"})});
    const PlatformAnswer answer = PostToPlatform(Platform::ServerPlatformURL, body);
    OnGetServerPlatformInfoCallback(answer.code, answer.text);
}

std::string ZoPlatformMan::GetServerPlatformInfoPostJson() const
{
    HOOK(this);
    ZoPlatformPostData post{PlatformInternal::PID, PlatformInternal::GID, static_cast<int>(Platform::GameID),
                            ZoGame::GameVersion, ZoGame::BranchVersion};
    if (ZoEngineUtil::IsUseChannelSDK() && SDKMan::msInstance)
    {
        post.pid = SDKMan::msInstance->GetChannelID();
        post.gid = SDKMan::msInstance->GetGid();
    }
    const ZoPackageMan* const package = ZoEngineRoot::PackageMan();
    post.zoAppVersion = package ? package->GetZoAppversionCode() : ZoPackageMan().GetZoAppversionCode();
    const std::string sign =
        ZoSysUtil::GetMD5Str(Platform::AppId.value_or("") + engine::Text(post.gameId) + engine::Text(post.gameVersion) +
                             engine::Text(post.branchVersion) + engine::Text(post.zoAppVersion) +
                             post.pid.value_or("") + Platform::RequestPlatformUserInfoKey.value_or(""));
    return engine::WriteJson({{"appId", JsonOrNull(Platform::AppId)},
                              {"gameId", post.gameId},
                              {"gameVersion", post.gameVersion},
                              {"branchVersion", post.branchVersion},
                              {"zoAppVersion", post.zoAppVersion},
                              {"pid", JsonOrNull(post.pid)},
                              {"gid", JsonOrNull(post.gid)},
                              {"sign", sign}});
}

void ZoPlatformMan::OnGetServerPlatformInfoCallback(int code, const std::string& text)
{
    HOOK_VOID(this, code, text);
    ZoLogMan::LogError({"OnGetPlatformInfoCallback=============code: ", code, ", msg = ", ShownAnswer(text)});
    mIsSend = false;
    std::string failure = "[" + engine::Text(code) + "]";
    if (code == 200)
        try
        {
            const ZoServerPlatformInfo info = ReadAnswer(text);
            if (!IsUsable(info))
                throw engine::JsonError("it names no version server");
            Reset();
            SetServerPlatformInfo(info);
            return ZoEngineUtil::KalmireBISubmitData("rv_platformutil_init_done", "ACTIVATION");
        }
        catch (const engine::JsonError& error)
        {
            failure += std::string(" ") + error.what();
        }
    SetServerPlatformInfo(mServerPlatformCallbackData); // the last answer is better than none
    ZoLogMan::LogException({"Fatal Error!!! StartRequestPlatformInfo Error, msg = ", ShownAnswer(failure)});
}

/// An update needs the version server. Only a client that makes none can do without.
bool ZoPlatformMan::IsUsable(const ZoServerPlatformInfo& info) const
{
    return !info.SLB.empty() || Platform::SkipUpdate || ZoEngineUtil::IsDravikChannel() || IsReviewState(info.tsSta);
}

void ZoPlatformMan::SetServerPlatformInfo(std::optional<ZoServerPlatformInfo> info)
{
    HOOK_VOID(this, info);
    mServerPlatformCallbackData = std::move(info);
    ZoLogMan::LogError(IsUseLocalInfo() ? "Use Local PlatformInfo~~~~~~使用保底（本地）配置~~~~~~~~"
                                        : "Use Server PlatformInfo~~~~~~使用平台配置~~~~~~~~");
    mLoadPlatformInfoCallback();
}

bool ZoPlatformMan::IsRequestPlatformInfoFail() const
{
    HOOK(this);
    return !mServerPlatformCallbackData;
}

bool ZoPlatformMan::IsUseLocalInfo() const
{
    HOOK(this);
    return !ZoEngineUtil::IsUseChannelSDK() && !mServerPlatformCallbackData;
}

// Addresses

const std::string& ZoPlatformMan::Kept(std::string& kept, const std::string& local,
                                       std::string ZoServerPlatformInfo::*told) const
{
    if (!kept.empty())
        return kept;
    if (IsUseLocalInfo())
        kept = local;
    else if (mServerPlatformCallbackData)
        kept = (*mServerPlatformCallbackData).*told;
    return kept;
}

std::string ZoPlatformMan::GetSLBAddress(bool useDefaultAddress)
{
    HOOK(this, useDefaultAddress);
    if (mLocalSLBAddress.empty())
        mLocalSLBAddress = GetSLBDirURL(Platform::SLBAddress) + engine::Text(GetBranchVersion()) + SLB_DIR_DEFAULT;
    if (!useDefaultAddress && mSLBAddress.empty())
    {
        if (ZoEngineUtil::IsOstrevanWithSDK())
            mSLBAddress = SDKMan::msInstance ? SDKMan::msInstance->SDKGetGameServerSLBAddr() : "";
        else if (IsUseLocalInfo())
            mSLBAddress = mLocalSLBAddress + SLB_DIR_DEFAULT;
        else if (mServerPlatformCallbackData)
            mSLBAddress = mServerPlatformCallbackData->SLB + SLB_DIR_DEFAULT;
    }
    std::string address = useDefaultAddress ? mLocalSLBAddress : mSLBAddress;
    if (PlatformInternal::ResourceVersion != 0 && !address.empty())
        address += "/../" + engine::Text(PlatformInternal::ResourceVersion);
    return address;
}

std::string ZoPlatformMan::GetBaseDirURL(const std::string& format, const std::string& base) const
{
    HOOK(this, format, base);
    const int id = static_cast<int>(Platform::GameID);
    return engine::Format(format,
                          {base, ZoUpdateUtil::GameName, engine::EnumName(Platform::GameID), id, ZoGame::GameVersion});
}

std::string ZoPlatformMan::GetSLBDirURL(const std::string& url) const
{
    HOOK(this, url);
    return GetBaseDirURL(SLB_DIR_ADDRESS_FORMAT, url);
}

std::vector<std::string> ZoPlatformMan::MakeCDNDirectories(const std::string& addresses) const
{
    std::vector<std::string> directories;
    for (const std::string_view address : engine::Split(addresses, ';'))
        directories.push_back(GetBaseDirURL(CDN_DIR_ADDRESS_FORMAT, std::string(address)) +
                              engine::Text(GetBranchVersion()));
    return directories;
}

std::vector<std::string> ZoPlatformMan::GetCDNAddressLst(bool useDefaultAddress)
{
    HOOK(this, useDefaultAddress);
    std::vector<std::string>& list = useDefaultAddress ? mLocalCDNAddressLst : mCDNAddressLst;
    if (!list.empty())
        return list;
    if (useDefaultAddress || IsUseLocalInfo())
        list = MakeCDNDirectories(Platform::CDNAddress);
    else if (ZoEngineUtil::IsOstrevanWithSDK())
    {
        const std::string addresses = SDKMan::msInstance ? SDKMan::msInstance->SDKGetGameServerCDNAddr() : "";
        if (!addresses.empty())
            list = MakeCDNDirectories(addresses);
    }
    else if (mServerPlatformCallbackData)
        for (const std::string_view address : engine::Split(mServerPlatformCallbackData->CDN, ';'))
            list.emplace_back(address);
    return list;
}

std::vector<std::string> ZoPlatformMan::GetSLBAddressLst()
{
    HOOK(this);
    if (mSLBAddressLst.empty() && SDKMan::msInstance)
    {
        const std::string addresses = SDKMan::msInstance->SDKGetGameServerCDNAddr();
        for (const std::string_view address : engine::Split(addresses, ';'))
            mSLBAddressLst.push_back(GetSLBDirURL(std::string(address)) + engine::Text(GetBranchVersion()));
    }
    return mSLBAddressLst;
}

std::uint32_t ZoPlatformMan::GetBranchVersion() const
{
    HOOK(this);
    return PlatformInternal::BranchVersion == 0 ? 1 : PlatformInternal::BranchVersion;
}

std::string ZoPlatformMan::GetNoticeURL(bool useDefaultURL)
{
    HOOK(this, useDefaultURL);
    return useDefaultURL ? GetLocalNoticeURL() : Kept(mNoticeURL, Platform::NoticeURL, &ZoServerPlatformInfo::NOTICE);
}

std::string ZoPlatformMan::GetLocalNoticeURL()
{
    HOOK(this);
    if (mLocalNoticeURL.empty())
    {
        const auto [channel, gid] = SDKMan::CurrentChannel();
        mLocalNoticeURL = GetSLBDirURL(Platform::SLBAddress) + engine::Format(NOTICE_URL_FORMAT, {channel, gid});
    }
    return mLocalNoticeURL;
}

std::string ZoPlatformMan::GetStandbyServerListAddress()
{
    HOOK(this);
    if (mStandbyServerListAddress.empty())
        mStandbyServerListAddress = GetSLBDirURL(Platform::SLBAddress) + STANDBY_SERVERLST_DIR_PATH;
    return mStandbyServerListAddress;
}

std::string ZoPlatformMan::GetServerListURL()
{
    HOOK(this);
    return Kept(mServerListURL, Platform::ServerListURL, &ZoServerPlatformInfo::SERVERLIST);
}

std::string ZoPlatformMan::GetPlatformUserInfoURL()
{
    HOOK(this);
    return Kept(mPlatformUserInfoURL, Platform::PlatformUserInfoURL, &ZoServerPlatformInfo::USER_LOGIN);
}

void ZoPlatformMan::SetPlatformUserInfoURL(const std::string& url)
{
    HOOK_VOID(this, url);
    mPlatformUserInfoURL = url;
}

// What the settings say

std::string ZoPlatformMan::GetInternalLoginGetTokenUrl() const
{
    HOOK(this);
    return Platform::InternalLoginGetTokenUrl;
}

std::string ZoPlatformMan::GetInternalPayUrl() const
{
    HOOK(this);
    return Platform::InternalPayUrl;
}

std::string ZoPlatformMan::GetBISubmitUrl() const
{
    HOOK(this);
    return Platform::BISubmitURL;
}

int ZoPlatformMan::GetZoBIGameID() const
{
    HOOK(this);
    return Platform::ZoBIGameID;
}

bool ZoPlatformMan::IsSkipInternalLogin() const
{
    HOOK(this);
    return Platform::SkipInternalLogin;
}

bool ZoPlatformMan::EnableChargeDebug() const
{
    HOOK(this);
    return Platform::EnableChargeDebug;
}

// State

bool ZoPlatformMan::IsInReview() const
{
    HOOK(this);
    return IsReviewState(mServerPlatformCallbackData ? mServerPlatformCallbackData->tsSta : 0);
}

/// Whether the client is in review when the platform tells this state: settings or the SDK may say otherwise.
bool ZoPlatformMan::IsReviewState(int state) const
{
    if (PlatformInternal::MultiPackTest || Platform::ForceReviewState == 1)
        return true;
    if (Platform::ForceReviewState == 2)
        return false;
    if (ZoEngineUtil::IsOstrevanWithSDK())
        return SDKMan::msInstance && SDKMan::msInstance->SDKIsReview();
    return state == static_cast<int>(ServerPlatformState::InReview);
}

int ZoPlatformMan::GetPackageServerPlatformState() const
{
    HOOK(this);
    if (IsUseLocalInfo())
        return static_cast<int>(ServerPlatformState::Test);
    return mServerPlatformCallbackData ? mServerPlatformCallbackData->tsSta
                                       : static_cast<int>(ServerPlatformState::Normal);
}

std::string ZoPlatformMan::GetEnterServerId() const
{
    HOOK(this);
    return mEnterServerId;
}

void ZoPlatformMan::SetEnterServerId(const std::string& serverId)
{
    HOOK_VOID(this, serverId);
    mEnterServerId = serverId;
}
