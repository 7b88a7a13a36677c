/*
 * Answers questions about the device and the running edition, and passes a few commands on to the
 * platform layer. Device facts come from the platform helpers, the engine and the SDK, while
 * edition answers are worked out from the ids and flags in Platform and PlatformInternal. Nothing
 * is stored here between calls, so an answer follows those values as they stand at that moment.
 */
#include "frame/zoengineutil.h"

#include "diagnostics/zologman.h"
#include "engine/input/screen.h"
#include "engine/services/deviceinfo.h"
#include "engine/services/text.h"
#include "foundation/zomultipackage.h"
#include "frame/brascutil.h"
#include "frame/zoengineroot.h"
#include "platform/platform.h"
#include "platform/platforminternal.h"
#include "platform/sdk/sdkman.h"
#include "platform/zoplatformman.h"
#include "platform/zoplatformutil.h"
#include "script/hook.h"

bool ZoEngineUtil::Is64BitMachine()
{
    HOOK();
    // Judged by the pointer size of the running build, so a 32-bit build answers false even on a
    // 64-bit processor.
    return sizeof(void*) == 8;
}

int ZoEngineUtil::GetPPI()
{
    HOOK();
    // The result is the number of pixels on the screen, not a density: 1920 by 1080 gives 2073600.
    return engine::Screen::Height() * engine::Screen::Width();
}

int ZoEngineUtil::GetMaxCpuFreq()
{
    HOOK();
    return ZoPlatformUtil::GetMaxCpuFreq();
}

int ZoEngineUtil::GetIphoneDeviceGeneration()
{
    HOOK();
    return ZoPlatformUtil::GetIphoneDeviceGeneration();
}

int ZoEngineUtil::GetMemoryLv()
{
    HOOK();
    return static_cast<int>(ZoPlatformUtil::CalcMemoryLv());
}

std::string ZoEngineUtil::GetDeviceModel()
{
    HOOK();
    const std::string name = ZoPlatformUtil::Get()->GetDeviceName();
    ZoLogMan::LogMsg({"GetDeviceModel:", name});
    ZoLogMan::LogMsg({"deviceNameS:", name});
    // Only one kind of separator is replaced. A name with a comma has that changed, so
    // "iPhone12,1" becomes "iPhone12_1", and any spaces in it stay. Spaces are replaced only when
    // there is no comma, so "Pixel 7" becomes "Pixel_7".
    return engine::Replace(name, name.find(',') != std::string::npos ? "," : " ", "_");
}

bool ZoEngineUtil::GetHasDeviceSimulator()
{
    HOOK();
    return ZoPlatformUtil::Get()->GetHasDeviceSimulator();
}

void ZoEngineUtil::SetLowBrightness()
{
    HOOK_VOID();
    ZoPlatformUtil::Get()->SetLowBrightness();
}

void ZoEngineUtil::RecoverBrightness()
{
    HOOK_VOID();
    ZoPlatformUtil::Get()->RecoverBrightness();
}

void ZoEngineUtil::StopOrResumeJPush(bool stop)
{
    HOOK_VOID(stop);
    ZoPlatformUtil::Get()->StopOrResumeJPush(stop);
}

void ZoEngineUtil::CopyTextToSystemClipboard(const std::string& msg)
{
    HOOK_VOID(msg);
    ZoPlatformUtil::Get()->CopyTextToSystemClipboard(msg);
}

std::string ZoEngineUtil::GetGpuType()
{
    HOOK();
    return engine::DeviceInfo::Current().graphicsDevice;
}

double ZoEngineUtil::GetBatterLevel()
{
    HOOK();
    // Turns a percentage into a fraction, so 85 gives about 0.85. The cast comes before the
    // division, which keeps the fraction even if the SDK reports a whole number.
    return static_cast<float>(engine::Checked(SDKMan::GetInstance())->SDKGetBatterPct()) / 100;
}

bool ZoEngineUtil::IsUseMobileDevice()
{
    HOOK();
    const auto platform = static_cast<VarnePlatform>(BrascUtil::GetPlatform());
    return platform == VarnePlatform::VARNE_ANDROID || platform == VarnePlatform::VARNE_IPHONE;
}

// The edition

int ZoEngineUtil::GetCurGameID()
{
    HOOK();
    return static_cast<int>(Platform::GameID);
}

bool ZoEngineUtil::IsUseChannelSDK()
{
    HOOK();
    return !Platform::ForceNoSDK;
}

bool ZoEngineUtil::IsOstrevanEditorOrPC()
{
    HOOK();
    return Platform::GameID == GAME_ID::OSTREVAN_RELEASE_PC;
}

bool ZoEngineUtil::IsOstrevanChannel(GAME_ID gameid)
{
    HOOK(gameid);
    // NONE stands for the edition that is running; any other id is judged in its place.
    return ZoGameIDUtil::IsUsedForOstrevanClient(gameid == GAME_ID::NONE ? Platform::GameID : gameid);
}

bool ZoEngineUtil::IsZMChannel(GAME_ID gameid)
{
    HOOK(gameid);
    return ZoGameIDUtil::IsUsedForZMClient(gameid == GAME_ID::NONE ? Platform::GameID : gameid);
}

bool ZoEngineUtil::IsDravikChannel()
{
    HOOK();
    const bool isDravik = Platform::GameID == GAME_ID::PC_DRAVIK || Platform::GameID == GAME_ID::ANDROID_DRAVIK;
    // Either Dravik id counts, but ForceDravikToNormal overrides both and makes the edition answer
    // as an ordinary one.
    return isDravik && !PlatformInternal::ForceDravikToNormal;
}

bool ZoEngineUtil::IsInReview()
{
    HOOK();
    return ZoPlatformMan::GetInstance().IsInReview();
}

bool ZoEngineUtil::IsMultiPackage()
{
    HOOK();
    return PlatformInternal::MultiPackTest;
}

bool ZoEngineUtil::IsIOSMultiPackageInReview()
{
    HOOK();
    return PlatformInternal::MultiPackTest;
}

bool ZoEngineUtil::IsShowReviewBackground()
{
    HOOK();
    return ZoMultiPackage::Get().IsAlwaysShowReviewBackground() || IsIOSMultiPackageInReview();
}

bool ZoEngineUtil::IsLoadDBFromBundle()
{
    HOOK();
    // Outside the editor the database is loaded from the bundle whatever the flags say.
    // LoadFromBundle and UseLocalData matter in the editor only.
    if (static_cast<VarnePlatform>(BrascUtil::GetPlatform()) != VarnePlatform::VARNE_EDITOR)
        return true;
    // In the editor both conditions are needed: bundle loading is on and local data is not asked
    // for.
    return ZoEngineRoot::LoadFromBundle() && !PlatformInternal::UseLocalData;
}

bool ZoEngineUtil::SkipNotice()
{
    HOOK();
    return Platform::SkipNotice;
}

bool ZoEngineUtil::IsForceVarneLog()
{
    HOOK();
    return Platform::ForceVarneLog;
}
