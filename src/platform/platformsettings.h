#pragma once

#include "platform/platform.h"
#include "platform/platforminternal.h"

/// Calls setting(name, variable) for each setting that a file can change and scripts can read.
template <class Setting>
void ForEachPlatformSetting(Setting&& setting)
{
    setting("GameID", Platform::GameID);
    setting("ZoBIGameID", Platform::ZoBIGameID);
    setting("CurResLoadType", Platform::CurResLoadType);
    setting("SkipUpdate", Platform::SkipUpdate);
    setting("ForceNoSDK", Platform::ForceNoSDK);
    setting("EnableLuaDebug", Platform::EnableLuaDebug);
    setting("LogType", Platform::LogType);
    setting("SkipAccessServerPlatform", Platform::SkipAccessServerPlatform);
    setting("ServerPlatformURL", Platform::ServerPlatformURL);
    setting("ServerListURL", Platform::ServerListURL);
    setting("NoticeURL", Platform::NoticeURL);
    setting("SLBAddress", Platform::SLBAddress);
    setting("CDNAddress", Platform::CDNAddress);
    setting("PlatformUserInfoURL", Platform::PlatformUserInfoURL);
    setting("InternalLoginGetTokenUrl", Platform::InternalLoginGetTokenUrl);
    setting("InternalPayUrl", Platform::InternalPayUrl);
    setting("SkipInternalLogin", Platform::SkipInternalLogin);
    setting("EnableChargeDebug", Platform::EnableChargeDebug);
    setting("BISubmitURL", Platform::BISubmitURL);
    setting("SkipNotice", Platform::SkipNotice);
    setting("SDKIsTest", Platform::SDKIsTest);
    setting("ForceVarneLog", Platform::ForceVarneLog);
    setting("AppId", Platform::AppId);
    setting("RequestPlatformUserInfoKey", Platform::RequestPlatformUserInfoKey);
    setting("RequestPlatformLoginInfoKey", Platform::RequestPlatformLoginInfoKey);
    setting("ForceReviewState", Platform::ForceReviewState);
}

template <class Setting>
void ForEachInternalSetting(Setting&& setting)
{
    setting("MultiPackTest", PlatformInternal::MultiPackTest);
    setting("ForceNoWifi", PlatformInternal::ForceNoWifi);
    setting("SkipAccessServerList", PlatformInternal::SkipAccessServerList);
    setting("iPhoneXScreenTest", PlatformInternal::iPhoneXScreenTest);
    setting("BranchVersion", PlatformInternal::BranchVersion);
    setting("UseLocalLua", PlatformInternal::UseLocalLua);
    setting("UseLocalData", PlatformInternal::UseLocalData);
    setting("MaxBundleLoadCount", PlatformInternal::MaxBundleLoadCount);
    setting("MaxAssetLoadCount", PlatformInternal::MaxAssetLoadCount);
    setting("SoundMute", PlatformInternal::SoundMute);
    setting("DefaultLine", PlatformInternal::DefaultLine);
    setting("SkipCheckGameVersion", PlatformInternal::SkipCheckGameVersion);
    setting("ZoLogoShowTime", PlatformInternal::ZoLogoShowTime);
    setting("ZoHealthShowTime", PlatformInternal::ZoHealthShowTime);
    setting("ForceDravikToNormal", PlatformInternal::ForceDravikToNormal);
    setting("UseDebugInitTime", PlatformInternal::UseDebugInitTime);
    setting("ForceNoPanelBackgroundEffect", PlatformInternal::ForceNoPanelBackgroundEffect);
    setting("BundleDelayLoadMaxRandomTime", PlatformInternal::BundleDelayLoadMaxRandomTime);
    setting("AssetDelayLoadMaxRandomTime", PlatformInternal::AssetDelayLoadMaxRandomTime);
    setting("LoadNewPbrSkin", PlatformInternal::LoadNewPbrSkin);
    setting("GID", PlatformInternal::GID);
    setting("PID", PlatformInternal::PID);
    setting("ZoAppVersion", PlatformInternal::ZoAppVersion);
    setting("PackageType", PlatformInternal::PackageType);
    setting("ResourceVersion", PlatformInternal::ResourceVersion);
}
