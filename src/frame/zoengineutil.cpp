#include "frame/zoengineutil.h"

#include "audio/video/zomovie.h"
#include "diagnostics/zologman.h"
#include "diagnostics/zorecordeffect.h"
#include "diagnostics/zosignature.h"
#include "diagnostics/zostelletutil.h"
#include "engine/animation/dynamicbone.h"
#include "engine/assets/textasset.h"
#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/physics/physics.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/device.h"
#include "engine/rendering/pipeline.h"
#include "engine/rendering/post/volume.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/rendering/renderstate.h"
#include "engine/services/deviceinfo.h"
#include "engine/services/json.h"
#include "foundation/zomultipackage.h"
#include "frame/brascutil.h"
#include "frame/zoengineroot.h"
#include "platform/platform.h"
#include "platform/platforminternal.h"
#include "platform/platformlogic.h"
#include "platform/sdkman.h"
#include "platform/zoplatformman.h"
#include "platform/zoplatformutil.h"
#include "resources/assethold.h"
#include "resources/zorecordbundle.h"
#include "resources/zoresourceman.h"
#include "resources/zowwwutil.h"
#include "scene/data/zoscndatadynamicobj.h"
#include "scene/data/zoscndataregion.h"
#include "scene/zoscene.h"
#include "script/hook.h"
#include "update/downloads/zoluadownload.h"
#include "update/versions/zoupdateversionman.h"
#include "update/zoruntimecheckupdateman.h"
#include "update/zoupdateingame.h"
#include "update/zoupdateutil.h"
#include "world/collision/zocollide.h"
#include "world/collision/zoconvexsavetool.h"

#include <curl/curl.h>

#include <filesystem>

using engine::Pipeline;
using engine::RenderState;

namespace
{

/// Gives the profile back with the volume's node, which may also go with its scene.
struct HeldVolumeProfile : engine::Component
{
    void Destroyed() { hold.Release(); }

    AssetHold hold;
};

template <class F>
void ForEachLayer(std::int64_t mask, F&& act)
{
    for (int layer = 0; mask > 0 && layer < engine::Camera::LAYERS; ++layer)
        if (mask >> layer & 1)
            act(layer);
}

/// With '&', '#' and the like written so that an address carries them.
std::string AsQueryValue(const std::string& text)
{
    const std::unique_ptr<char, decltype(&curl_free)> escaped(
        curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())), &curl_free);
    return escaped ? escaped.get() : "";
}

std::map<std::string, std::string> Player(const std::string& account, const std::string& server,
                                          const std::string& roleName, const std::string& roleID, int deviceRank)
{
    return {{"account", account},
            {"server", server},
            {"roleName", roleName},
            {"roleID", roleID},
            {"device_rank", engine::Text(deviceRank)}};
}

} // namespace

std::vector<engine::Ref<engine::Node>> ZoEngineUtil::CacheCube;
ZoEngineUtil::RegionCheck ZoEngineUtil::msEventReq;

std::uint32_t ZoEngineUtil::GetStringHashCode(const std::string& str)
{
    HOOK(str);
    std::uint64_t hash = 0;
    for (const char character : str)
        hash = (hash * 31 + static_cast<unsigned char>(character)) % 0xFFFFFFFF; // not 2^32
    return static_cast<std::uint32_t>(hash);
}

// The map

void ZoEngineUtil::LoadScene(const std::string& scenepathname, std::uint32_t dataset, bool resetdata, bool skipgc)
{
    HOOK_VOID(scenepathname, dataset, resetdata, skipgc);
    ScnLoadParam param(scenepathname);
    param.DataSet = dataset;
    param.SkipGC = skipgc;
    param.LoadAsync = resetdata ? LOAD_ASYNC::ASYNC : LOAD_ASYNC::SYNC;
    if (resetdata)
        ZoEngineRoot::Scene()->LoadScnDataAndCache(param);
    else
        ZoEngineRoot::Scene()->LoadScene(param);
}

void ZoEngineUtil::ResetCollisionMap()
{
    HOOK_VOID();
    ZoEngineRoot::Scene()->CollisioinMan().ResetCollisionMap();
}

engine::Ref<ZoDynCollideData> ZoEngineUtil::GetCollideDataByID(std::uint32_t id)
{
    HOOK(id);
    const ZoScene& scene = *ZoEngineRoot::Scene();
    const auto object = engine::Cast<ZoScnDataDynamicObj>(scene.GetScnData(ScnDataType::SDT_DYNOBJ, id));
    if (!object)
        return nullptr;
    return engine::Cast<ZoDynCollideData>(scene.GetTerrData(object->ConvexKey, TERRAINDATA_TYPE::DYN_CONVEX_DATA));
}

engine::Ref<ZoDynCollideData> ZoEngineUtil::LoadCollideFromConvexObj(const std::string& name,
                                                                     const engine::Ref<engine::Object>& obj)
{
    HOOK(name, obj);
    auto shape = engine::Make<ZoDynCollideData>();
    const auto text = engine::Cast<engine::TextAsset>(obj);
    if (!text || !ZoConvexSaveTool::LoadCollide(engine::AsBytes(text->Text()), shape))
        shape = nullptr;
    ZoEngineRoot::ResMgr()->ReleaseAsset(name);
    return shape;
}

void ZoEngineUtil::SetBuildPosInRegionsReqCheck(const RegionCheck& eventreq)
{
    HOOK_VOID(eventreq);
    msEventReq = eventreq;
}

int ZoEngineUtil::BuildPosInRegions(const engine::vec3& pos, int& onlyRegion, script::Table& regions)
{
    HOOK(pos, onlyRegion, regions);
    std::vector<std::uint32_t> found;
    if (ZoScene* scene = ZoEngineRoot::Scene())
        scene->BuildPosInRegions(pos, found, msEventReq);
    onlyRegion = found.size() == 1 ? static_cast<int>(found.front()) : -1;
    regions = nullptr;
    if (found.size() > 1)
        regions = msCachedPosLuaTable = BrascUtil::ConvertListBrascTable(found, msCachedPosLuaTable);
    return static_cast<int>(found.size());
}

script::Table ZoEngineUtil::FindStraightPath(IDetourSender* sender, const engine::vec3& start, const engine::vec3& end)
{
    HOOK(sender, start, end);
    std::vector<engine::vec3> corners;
    ZoScene* scene = ZoEngineRoot::Scene();
    if (!scene || !scene->FindStraightPath(sender, start, end, corners))
        return nullptr;
    return BrascUtil::ConvertListBrascTable(corners);
}

script::Table ZoEngineUtil::GetCreatureDic()
{
    HOOK();
    const ZoScene* scene = ZoEngineRoot::Scene();
    return scene ? BrascUtil::ConvertDictionaryBrascTable(scene->GetCreatureDic()) : nullptr;
}

void ZoEngineUtil::ReleaseLuaReferences()
{
    HOOK_VOID();
    msCachedPosLuaTable.Dispose();
    msEventReq = nullptr;
}

// The picture

void ZoEngineUtil::SetPipelineRenderScale(float renderScale)
{
    HOOK_VOID(renderScale);
    if (Pipeline* pipeline = Pipeline::Current())
        pipeline->RenderScale(renderScale);
}

float ZoEngineUtil::GetPipelineRenderScale()
{
    HOOK();
    const Pipeline* pipeline = Pipeline::Current();
    return pipeline ? pipeline->RenderScale() : 1;
}

void ZoEngineUtil::SetMsaaSampleCount(int msaaSampleCount)
{
    HOOK_VOID(msaaSampleCount);
    if (Pipeline* pipeline = Pipeline::Current())
        pipeline->samples = msaaSampleCount;
}

int ZoEngineUtil::GetMsaaSampleCount()
{
    HOOK();
    const Pipeline* pipeline = Pipeline::Current();
    return pipeline ? pipeline->samples : 0;
}

void ZoEngineUtil::SetSupportsCameraDepthTexture(bool isSupport)
{
    HOOK_VOID(isSupport);
    if (Pipeline* pipeline = Pipeline::Current())
        pipeline->hasDepthTexture = isSupport;
}

void ZoEngineUtil::SetRendererFeatureActive(const std::string& featureName, bool isActive)
{
    HOOK_VOID(featureName, isActive);
    if (Pipeline* pipeline = Pipeline::Current())
        pipeline->Activate(featureName, isActive);
}

void ZoEngineUtil::SetCameraMsaa(engine::Camera* camera, bool isAllow)
{
    HOOK_VOID(camera, isAllow);
    if (camera)
        camera->isMultisampled = isAllow && ZoPlatformUtil::Get()->IsDeviceSupportMSAA();
}

engine::Volume* ZoEngineUtil::RegisterVolumeByPath(const std::string& path, std::int64_t layerMask)
{
    HOOK(path, layerMask);
    AssetHold hold;
    const auto profile = engine::Cast<engine::VolumeProfile>(hold.Load(path));
    const engine::Ref<engine::Node> node = ZoStelletUtil::NewStellet("TempVolume");
    engine::Volume* const volume = node->Add<engine::Volume>();
    if (!profile)
    {
        engine::Console::Error("资源不存在：" + path);
        return volume;
    }
    volume->SharedProfile(profile);
    node->Add<HeldVolumeProfile>()->hold = std::move(hold);
    ForEachLayer(layerMask, [volume](int layer) { engine::Volume::Register(*volume, layer); });
    return volume;
}

void ZoEngineUtil::ReleaseVolume(engine::Volume* volume, std::int64_t layerMask)
{
    HOOK_VOID(volume, layerMask);
    if (!volume)
        return;
    ForEachLayer(layerMask, [volume](int layer) { engine::Volume::Unregister(*volume, layer); });
    ZoStelletUtil::Destroy(volume->GetNode());
}

// Global shader values

void ZoEngineUtil::SetSunDirection(const engine::vec3& sunDir)
{
    HOOK_VOID(sunDir);
    RenderState::values.Vector("G_SunDir", engine::vec4(sunDir, 0));
}

void ZoEngineUtil::SetSunDirectionScene(const engine::vec3& sunDirSpecular)
{
    HOOK_VOID(sunDirSpecular);
    RenderState::values.Vector("G_SunDirScn", engine::vec4(sunDirSpecular, 0));
}

void ZoEngineUtil::SetSceneShadowColor(const engine::Color& sceneShadowColor)
{
    HOOK_VOID(sceneShadowColor);
    RenderState::values.Color("G_SceneShadowColor", sceneShadowColor);
}

void ZoEngineUtil::SetEnvironmentColor(const engine::Color& environmentColor)
{
    HOOK_VOID(environmentColor);
    RenderState::values.Color("G_EnvironmentColor", environmentColor);
}

void ZoEngineUtil::ResetEnvironmentColor()
{
    HOOK_VOID();
    SetEnvironmentColor({0, 0, 0, 0});
}

// Movies

bool ZoEngineUtil::PlayMovie(const std::string& videopath, const engine::Callback<void()>& playState, bool isSkipCG,
                             bool isPlayMovieSound)
{
    HOOK(videopath, playState, isSkipCG, isPlayMovieSound);
    return ZoMovie::GetInstance().BeginMovie(videopath, playState, isSkipCG, isPlayMovieSound);
}

void ZoEngineUtil::StopMovie()
{
    HOOK_VOID();
    ZoMovie::GetInstance().Release();
}

bool ZoEngineUtil::PlayTextureMovie(const std::string& videoname, engine::RenderTexture* renderTexture)
{
    HOOK(videoname, renderTexture);
    return ZoMovie::GetInstance().PlayInitMovie(videoname, renderTexture);
}

// World and time

void ZoEngineUtil::VisibleSceneNode(const std::string& nodeName, bool isVisible)
{
    HOOK_VOID(nodeName, isVisible);
    for (const engine::Ref<engine::Node>& root : std::vector(engine::Scenes::Active().Roots()))
        if (root->Name() == nodeName)
            root->Activate(isVisible);
}

float ZoEngineUtil::GetTimeScale()
{
    HOOK();
    return engine::Time::Scale();
}

void ZoEngineUtil::SetTimeScale(float scale)
{
    HOOK_VOID(scale);
    engine::Time::Scale(scale);
}

void ZoEngineUtil::SetGravity(float gx, float gy, float gz)
{
    HOOK_VOID(gx, gy, gz);
    engine::Physics::Gravity({gx, gy, gz});
}

void ZoEngineUtil::SetDynamicBoneEnable(bool isEnable)
{
    HOOK_VOID(isEnable);
    engine::DynamicBone::areAllOn = isEnable;
}

void ZoEngineUtil::SetEngineTargetFrameRate(int targetFrameRate)
{
    HOOK_VOID(targetFrameRate);
    msStandardTargetFrameRate = targetFrameRate;
    SetTargetFrameRateMode(0);
}

void ZoEngineUtil::SetTargetFrameRateMode(int targetFrameRateMode)
{
    HOOK_VOID(targetFrameRateMode);
    Internal_SetTargetFrameRate(targetFrameRateMode ? targetFrameRateMode : msStandardTargetFrameRate);
}

void ZoEngineUtil::Internal_SetTargetFrameRate(int targetFrameRate)
{
    HOOK_VOID(targetFrameRate);
    engine::Application::targetFrameRate = targetFrameRate;
}

// The device

bool ZoEngineUtil::Is64BitMachine()
{
    HOOK();
    return sizeof(void*) == 8;
}

int ZoEngineUtil::GetPPI()
{
    HOOK();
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
    if (static_cast<VarnePlatform>(BrascUtil::GetPlatform()) != VarnePlatform::VARNE_EDITOR)
        return true;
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

// What players do, for the publishers' statistics

void ZoEngineUtil::KalmireBISubmitData(const std::string& value, const std::string& eventName)
try
{
    HOOK_VOID(value, eventName);
    if (!SDKMan::GetInstance() || !IsUseChannelSDK() || IsOstrevanChannel(GAME_ID::NONE) || IsZMChannel(GAME_ID::NONE))
        return;
    SDKMan& sdk = *SDKMan::GetInstance();
    const engine::DeviceInfo& device = engine::DeviceInfo::Current();
    const auto platform = static_cast<VarnePlatform>(BrascUtil::GetPlatform());
    const std::tm now = engine::Time::Local();
    char date[64];
    std::strftime(date, sizeof date, "%-m/%-d/%Y %-I:%M:%S %p", &now);
    SubmitKalmireBIData(engine::WriteJson({
        {"event_trigger", value},
        {"event_name", eventName},
        {"role_id", ""},
        {"account_id", ""},
        {"g_ip", sdk.SDKGetClientIP()},
        {"g_distinct_id", sdk.SDKDeviceId()},
        {"event_time", engine::Text(engine::Time::UtcSeconds())},
        {"properties",
         {
             {"game_id", ZoPlatformMan::GetInstance().GetZoBIGameID()},
             {"gid", sdk.GetGid().value_or("")},
             {"channel", sdk.GetChannelID()},
             {"server", 0},
             {"event_date", date},
             {"network", ZoUpdateUtil::IsCurrentNetworkWiFi() ? "WIFI" : "4G"},
             {"client_version", sdk.SDKGetAppVersionCode()},
             {"platform", platform == VarnePlatform::VARNE_ANDROID  ? "android"
                          : platform == VarnePlatform::VARNE_IPHONE ? "ios"
                                                                    : "pc"},
             {"device_model", sdk.SDKGetDeviceName()},
             {"device_os_version", sdk.SDKGetSystemName()},
             {"device_brand", sdk.SDKDeviceBrand().value_or("")},
             {"cpu_num", engine::Text(device.processorCount)},
             {"gpu", device.graphicsDevice},
             {"memory", engine::Text(device.memory)},
             {"screen_h", engine::Text(engine::Screen::Height())},
             {"screen_w", engine::Text(engine::Screen::Width())},
             {"cpu_hardware", device.processor},
             {"cpu_ghz", engine::Text(device.processorFrequency)},
             {"cpu_abi", sdk.SDKCPUAbi().value_or("")},
         }},
    }));
}
catch (const std::exception& exception) // an event never stops what it tells of
{
    ZoLogMan::LogException(exception);
}

void ZoEngineUtil::SubmitKalmireBIData(const std::string& data)
{
    HOOK_VOID(data);
    engine::Checked(SDKMan::GetInstance())
        ->SubmitData(ZoPlatformMan::GetInstance().GetBISubmitUrl() + AsQueryValue(data), "");
}

void ZoEngineUtil::OstrevanBALogEventActivation(const std::string& trigger, int result, const std::string& type,
                                                const std::string& duration)
{
    HOOK_VOID(trigger, result, type, duration);
    engine::Checked(SDKMan::GetInstance())
        ->BALogEvent("rv_activation_log", trigger, result, {{"type", type}, {"duration", duration}});
}

void ZoEngineUtil::OstrevanBALogEventFPS(int fps, int mapId, int activityId)
{
    HOOK_VOID(fps, mapId, activityId);
    engine::Checked(SDKMan::GetInstance())
        ->BALogEvent(
            "rv_fps", "", 0,
            {{"fps", engine::Text(fps)}, {"map_id", engine::Text(mapId)}, {"activity_id", engine::Text(activityId)}});
}

void ZoEngineUtil::OstrevanBALogEventDelay(int ping, int mapId, int activityId)
{
    HOOK_VOID(ping, mapId, activityId);
    engine::Checked(SDKMan::GetInstance())
        ->BALogEvent(
            "rv_delay", "", 0,
            {{"ping", engine::Text(ping)}, {"map_id", engine::Text(mapId)}, {"activity_id", engine::Text(activityId)}});
}

void ZoEngineUtil::OstrevanBALogEventActive(const std::string& account, const std::string& server,
                                            const std::string& roleName, const std::string& roleID, int deviceRank)
{
    HOOK_VOID(account, server, roleName, roleID, deviceRank);
    engine::Checked(SDKMan::GetInstance())
        ->BALogEvent("active", "", 0, Player(account, server, roleName, roleID, deviceRank));
}

void ZoEngineUtil::OstrevanBALogEventLogin(const std::string& account, const std::string& server,
                                           const std::string& roleName, const std::string& roleID, int deviceRank)
{
    HOOK_VOID(account, server, roleName, roleID, deviceRank);
    engine::Checked(SDKMan::GetInstance())
        ->BALogEvent("login", "", 0, Player(account, server, roleName, roleID, deviceRank));
}

void ZoEngineUtil::OstrevanBALogEventLevelUp(const std::string& account, const std::string& server,
                                             const std::string& roleName, const std::string& roleID,
                                             const std::string& level, int deviceRank)
{
    HOOK_VOID(account, server, roleName, roleID, level, deviceRank);
    std::map<std::string, std::string> player = Player(account, server, roleName, roleID, deviceRank);
    player["level"] = level;
    engine::Checked(SDKMan::GetInstance())->BALogEvent("levelup", "", 0, player);
}

// Files

std::string ZoEngineUtil::GetStreamingAssetsPath()
{
    HOOK();
    return ZoWWWUtil::GetStreamAssetsPathForLoadFromFile();
}

std::string ZoEngineUtil::LoadFileFromStreamingAssets(const std::string& filename)
{
    HOOK(filename);
    return ZoLuaDownLoad::LoadFromStreamingAssets(filename);
}

bool ZoEngineUtil::SignatureVerifyFile(const std::string& filepathname)
{
    HOOK(filepathname);
    return ZoSignature::VerifyFile(filepathname);
}

void ZoEngineUtil::DeleteTargetDirContent(const std::string& path)
{
    HOOK_VOID(path);
    namespace fs = std::filesystem;
    ZoLogMan::LogError({"DeleteTargetDirContent, path = ", path});
    try
    {
        if (path.empty() || !fs::is_directory(path))
            return;
        if (fs::is_symlink(path.substr(0, path.find_last_not_of("/.") + 1)))
            throw std::invalid_argument("a link");
        const fs::path folder = fs::canonical(path);
        if (folder == folder.root_path())
            throw std::invalid_argument("a root folder");
        for (const fs::directory_entry& entry : fs::directory_iterator(folder))
        {
            if (entry.is_directory() && !entry.is_symlink())
                DeleteTargetDirContent(entry.path());
            fs::remove(entry); // a link goes, not what it leads to
        }
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogError({"DeleteTargetDirContent, path = ", path, " : ", exception.what()});
    }
}

// The update

std::string ZoEngineUtil::GetVersionFromLocal()
{
    HOOK();
    const engine::Ref<ZoUpdateVersion> version = ZoUpdateVersionMan::GetVersionFromLocal();
    return version
               ? engine::Format("{0}.{1}.{2}", {version->GameVersion, version->BranchVersion, version->ResourceVersion})
               : "";
}

void ZoEngineUtil::CheckUpdate(const engine::Callback<void(bool, bool)>& action)
{
    HOOK_VOID(action);
    ZoEngineRoot::RuntimeCheckUpdateMan()->StartCheckUpdate(action);
}

bool ZoEngineUtil::DownloadBundleInRunningSynchronous(const std::string& bundlepathname)
{
    HOOK(bundlepathname);
    return ZoUpdateInGame::Get()->DownloadBundleInRunningSynchronous(bundlepathname);
}

void ZoEngineUtil::StartRecordBundle()
{
    HOOK_VOID();
    ZoRecordBundle::Get().StartRecordBundle();
}

void ZoEngineUtil::StopRecordBundle()
{
    HOOK_VOID();
    ZoRecordBundle::Get().StopRecordBundle();
}

std::string ZoEngineUtil::GetRecordBundleStr()
{
    HOOK();
    return ZoRecordBundle::Get().GetSizeStr();
}

// For developers

void ZoEngineUtil::ReloadDebugConf()
{
    HOOK_VOID();
    PlatformLogic::LoadInfo();
}

bool ZoEngineUtil::ChangeRecordEffectState(bool isStart)
{
    HOOK(isStart);
    return ZoRecordEffect::GetInstance()->ChangeRecordEffectState(isStart);
}

void ZoEngineUtil::DrawPosByCube(const engine::quat& qua, const engine::vec3& pos, const engine::Color& color,
                                 float scale)
{
    HOOK_VOID(qua, pos, color, scale);
    const engine::Ref<engine::Node> cube = engine::NewCube();
    cube->GetTransform().Position(pos);
    cube->GetTransform().Rotation(qua);
    cube->GetTransform().LocalScale(engine::vec3(scale));
    cube->Get<engine::Renderer>()->Material()->MainColor(color);
    CacheCube.push_back(cube);
}

void ZoEngineUtil::DestroyPosCube()
{
    HOOK_VOID();
    for (const engine::Ref<engine::Node>& cube : std::exchange(CacheCube, {}))
        ZoStelletUtil::Destroy(cube.Get());
}

void ZoEngineUtil::VarneDebugLog(const std::string& msg)
{
    HOOK_VOID(msg);
    engine::Console::Information("VarneDebugLog:  " + msg);
}

void ZoEngineUtil::SetHelpIntPoint(const engine::vec2& p)
{
    HOOK_VOID(p);
}

void ZoEngineUtil::SubmitBIData(const std::string& key, const std::string& value, const std::string& serverid,
                                const std::string& roleid, const std::string& level, const std::string& vipLevel,
                                const std::string& timestamp)
{
    HOOK_VOID(key, value, serverid, roleid, level, vipLevel, timestamp);
}

engine::Ref<engine::RunningSteps> ZoEngineUtil::StartThrowingCoroutine(engine::Component& host,
                                                                       engine::Steps enumerator, const Done& done)
{
    HOOK(host, enumerator, done);
    return host.Start(std::move(RunThrowingIterator(std::move(enumerator), done)->steps));
}

engine::Ref<ZoEngineUtil::ThrowingIterator> ZoEngineUtil::RunThrowingIterator(engine::Steps enumerator,
                                                                              const Done& done)
{
    HOOK(enumerator, done);
    return engine::Make<ThrowingIterator>(RunAndReport(std::move(enumerator), done));
}

engine::Steps ZoEngineUtil::RunAndReport(engine::Steps enumerator, Done done)
{
    std::optional<std::string> error;
    try
    {
        co_await std::move(enumerator);
    }
    catch (...)
    {
        error = engine::ExceptionText();
        engine::ReportException();
    }
    done(error);
}
