#include "frame/zomainframe.h"
#include "entity/target/zotargetarrow.h"

#include "audio/zoaudioman.h"
#include "devtools/console/zoruntimeconsole.h"
#include "devtools/profiler/dlgprofiler.h"
#include "diagnostics/commonutility.h"
#include "diagnostics/zodebugtime.h"
#include "diagnostics/zologman.h"
#include "diagnostics/zostelletutil.h"
#include "engine/assets/resources.h"
#include "engine/core/application.h"
#include "engine/core/preferences.h"
#include "engine/core/time.h"
#include "engine/input/gestures.h"
#include "engine/input/gui.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "foundation/config/zocommonconfigman.h"
#include "foundation/config/zoxmlconfigman.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zolanguage.h"
#include "foundation/zomultipackage.h"
#include "frame/brascutil.h"
#include "frame/retire.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "frame/zologin.h"
#include "frame/zoluamain.h"
#include "frame/zoluamanager.h"
#include "frame/zorestartgame.h"
#include "frame/zoroot.h"
#include "platform/platform.h"
#include "platform/platforminternal.h"
#include "platform/platformlogic.h"
#include "platform/sdkman.h"
#include "platform/zoplatformman.h"
#include "platform/zoplumetengine.h"
#include "platform/zosonvarmanager.h"
#include "resources/zoresourceman.h"
#include "ui/anim/zouitools.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/rules/uirejectconf.h"
#include "ui/dialog/uimanager.h"
#include "ui/toolkit/zowidgethost.h"
#include "update/dialogs/dlglogo.h"
#include "update/zoupdate.h"
#include "update/zoupdatebeforegame.h"
#include "update/zoupdateingame.h"
#include "update/zoupdateutil.h"

namespace
{

void Track(const char* event)
{
    ZoPlumetEngine::instance().TrackEvent(event);
}

/// Answers what the rooms below ask of the ones above them.
void AnswerLowerRooms()
{
    ZoLanguage::isOstrevanChannel = [] { return ZoEngineUtil::IsOstrevanChannel(GAME_ID::NONE); };
    ZoLanguage::isUseChannelSDK = &ZoEngineUtil::IsUseChannelSDK;
    ZoLanguage::sdkGetLanguage = []
    {
        SDKMan* sdk = SDKMan::GetInstance();
        return sdk ? sdk->SDKGetLanguage() : std::string();
    };
    ZoLanguage::sdkSetLanguage = [](const std::string& language)
    {
        if (SDKMan* sdk = SDKMan::GetInstance())
            sdk->SDKSetLanguage(language);
    };
    ZoLanguage::reloadUpdateTexts = &ZoUpdateUtil::SetUpdateTextByLanguage;
    ZoLanguage::sizeText = [](std::int32_t bytes) { return ZoUpdateUtil::GetSizeString(bytes, true); };
    ZoMultiPackage::isInReview = &ZoEngineUtil::IsInReview;
    ZoXmlConfigMan::makeUIRejectConf = [] { return engine::Make<UIRejectConf>(); };
    ZoWidgetHost::Install();
}

/// To both services that count how far players get.
void Report(const char* event)
{
    ZoEngineUtil::KalmireBISubmitData(event, "ACTIVATION");
    Track(event);
}

/// An error in a script must not keep the client from its own part.
template <class F>
void Logged(F&& step)
{
    try
    {
        step();
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception);
    }
}

template <class F>
void TellScripts(F&& event)
{
    if (ZoLuaMain* main = ZoLuaMain::Get())
        Logged([&] { event(*main); });
}

template <class Updater>
void TickIfThere(std::uint32_t deltime)
{
    if (!Updater::IsEndUpdate())
        Updater::Get()->Tick(deltime);
}

template <class Updater>
void EndIfThere()
{
    if (!Updater::IsEndUpdate())
        Logged([] { Updater::Get()->EndUpdate(); });
}

void LoadDeveloperObject(const char* path)
{
    const engine::Ref<engine::Object> original = engine::Resources::Load(path);
    if (!original)
        return ZoLogMan::LogError({"there is no resource ", path});
    ZoStelletUtil::DontDestroyOnLoad(ZoStelletUtil::Instantiate(original));
}

int Scaled(int pixels, float scale)
{
    const float scaled = std::nearbyint(static_cast<float>(pixels) * scale);
    return scaled > 0 ? static_cast<int>(std::min(scaled, 1e6f)) : 0;
}

} // namespace

void ZoMainFrame::CreateInstance()
{
    HOOK_VOID();
    if (!mFramework)
        mFramework.reset(new ZoMainFrame);
}

ZoMainFrame* ZoMainFrame::Get()
{
    HOOK();
    return mFramework.get();
}

ZoSession* ZoMainFrame::GetSession() const
{
    HOOK(this);
    return mGame ? mGame->GetSession() : nullptr;
}

ZoMainFrame::ZoMainFrame()
{
    mRunMilliSecond = 0;
    ZoEngineUtil::SetTimeScale(1);
    engine::Time::FixedStep(0.05f);
}

ZoMainFrame::~ZoMainFrame() = default;

// Start and end

void ZoMainFrame::Awake()
{
    HOOK_VOID(this);
    mGameStartTime = CommonUtility::GetCurUtcNowTimeStamp();
    ZoDebugTime::Mark("main frame awake start");
    YELK::GLinkClient::runMilliSecond = &RunMilliSecond;
    AnswerLowerRooms();
    StartSDK();
    ZoUITools::InitScreenWidthAndHeight();
    PlatformLogic::LoadInfo();
    ZoRuntimeConsole::GetInstance()->OpenRuntimeConsole(Platform::LogType == LOG_TYPE::LOG_FILE_AND_CONSOLE);
    StartEngine();
    engine::Gestures::CreateInstance();
    SetUpScreen();
    ZoDebugTime::Mark("main frame awake end");
}

void ZoMainFrame::Start()
{
    HOOK_VOID(this);
}

void ZoMainFrame::StartSDK()
{
    HOOK_VOID(this);
    SDKMan::CreateInstance();
    ZoPlumetEngine::instance().StartEngine();
    if (ZoEngineUtil::IsUseChannelSDK() && ZoEngineUtil::IsOstrevanChannel(GAME_ID::NONE))
    {
        engine::Checked(SDKMan::GetInstance())->InitBaLog();
        ZoEngineUtil::OstrevanBALogEventActivation("rv_init_start", 0, "0", "1");
        engine::Checked(SDKMan::GetInstance())->InitSDK();
        return StartLogoState();
    }
    Track("rv_init_start");
    mNewClientState = mClientState = CLIENT_STATE::WAIT_FOR_SDK_LOGO;
}

void ZoMainFrame::StartEngine()
{
    HOOK_VOID(this);
    const bool isChosen = Platform::CurResLoadType != RES_LOAD_TYPE::RESLOAD_NONE;
    ZoEngineRoot::InitRoot(isChosen ? Platform::CurResLoadType : RES_LOAD_TYPE::RESLOAD_FROM_RESOURCES_AND_BUNDLE,
                           Platform::LogType, false);
    ZoEngineRoot::SetPlatformInfo(Platform::LogType, PlatformInternal::MaxBundleLoadCount,
                                  PlatformInternal::MaxAssetLoadCount, PlatformInternal::SoundMute);
    ZoDebugTime::Mark("engine init end");
    SetResourceLoadingLevel();
}

void ZoMainFrame::SetResourceLoadingLevel()
{
    HOOK_VOID(this);
    const MEMORY_LEVEL level =
        ZoEngineRoot::IsIosLowMemoryIphone() ? MEMORY_LEVEL::MEMORY_LOW : MEMORY_LEVEL::MEMORY_HIGH;
    ZoEngineRoot::SetCacheLevelByMemory(static_cast<int>(level));
}

void ZoMainFrame::SetUpScreen()
{
    HOOK_VOID(this);
    CalcScreenScale();
    engine::Gui::fontPath = GUI_FONT;
    SetTargetFrameRate(false);
    engine::Application::backgroundLoadingPriority = 0;
    engine::Application::screenSleep = -1;

    const int level = engine::Preferences::GetInt("ScreenLevel", 0);
    float step = engine::Preferences::GetFloat("ResolutionScale", 1.2f);
    if (!(step > 0))
        step = 1.2f;
    if (level < 1 || level > 3)
        return;
    float scale = 1;
    for (int below = level; below < 3; ++below)
        scale /= step;
    SetUpResolution(scale);
}

void ZoMainFrame::OnDestroy()
{
    HOOK_VOID(this);
    if (this != mFramework.get())
        return;
    CloseLogo();
    EndIfThere<ZoUpdateBeforeGame>();
    EndIfThere<ZoUpdate>(); // its end makes the next one
    EndIfThere<ZoUpdateInGame>();
    ReleaseGame();
    if (YELK::GLinkClient::GetInstance().session())
        YELK::GLinkClient::GetInstance().Disconnect();
    ZoPlatformMan::ReleaseInstance();
    Logged(&ZoLogin::ReleaseInstance);
    Logged(&ZoLuaManager::ReleaseInstance);
    Logged(&ZoRuntimeConsole::ReleaseInstance);
    Logged([this] { ActivityProfilerTool(false); });
    Logged(&UIManager::ReleaseInstance);
    DlgRoot::ReleaseInstance();
    SDKMan::ReleaseInstance();
    engine::Gestures::ReleaseInstance();
    ZoEngineUtil::ChangeRecordEffectState(false);

    if (BrascUtil::GetPlatform() == static_cast<int>(VarnePlatform::VARNE_STANDALONE))
        ZoGame::DestoryDBDir();                                // nobody else knows this run's folder
    std::unique_ptr<ZoMainFrame> self = std::move(mFramework); // nobody finds it any more
    ZoLogMan::LogError("destroy main frame!");
    ZoEngineRoot::DestroyRoot();
    if (!ZoRestartGame::IsRestarting())
        AndroidQuit();
    Retire(std::move(self));
}

void ZoMainFrame::ReleaseGame()
{
    if (mGame)
        Logged([this] { mGame->Release(); });
    Retire(std::move(mGame));
}

void ZoMainFrame::AndroidQuit()
try
{
    HOOK_VOID();
    engine::Application::Quit();
    SDKMan::Host().Ask("QuitVarne");
}
catch (const std::exception& exception)
{
    ZoLogMan::LogException(exception);
}

void ZoMainFrame::AndroidExit()
{
    HOOK_VOID(this);
    if (ZoRoot* root = ZoRoot::GetInstance())
        ZoStelletUtil::Destroy(root->GetNode());
}

// The tick

std::uint32_t ZoMainFrame::NextFrameTime()
{
    HOOK(this);
    const std::int64_t now = static_cast<std::int64_t>(engine::Time::Real() * 1000 + 0.5);
    const std::int64_t last = mRunMilliSecond.exchange(now);
    return last > 0 ? static_cast<std::uint32_t>(now - last) : 0;
}

void ZoMainFrame::Update()
{
    HOOK_VOID(this);
    if (mPaused)
        return;
    UpdateClientState();
    UpdateLastTouchTime();
    const std::uint32_t deltime = NextFrameTime();
    if (ZoEngineRoot* root = ZoEngineRoot::Root())
        root->Update(deltime);
    if (this != mFramework.get()) // a script has ended it
        return;
    DoStateWork(deltime);
    if (mGame)
        mGame->Tick(deltime);
    ZoSonvarManager::instance().Update();
    if (ZoLuaMain* main = mIsActiveProfiler ? ZoLuaMain::Get() : nullptr)
        main->ProfilersTick(deltime);
    if (engine::Input::KeyWentUp(engine::Key::Escape) && mClientState >= CLIENT_STATE::GAMELOGIN && ZoLuaMain::Get())
        ZoLuaMain::Get()->OnKeybordEscUp();
    ZoTargetArrow::UpdateZoTargetArrow();
    SDKMan::UpdateSDKMan();
}

void ZoMainFrame::UpdateLastTouchTime()
{
    HOOK_VOID(this);
    if (!engine::Input::Touches().empty() || engine::Input::ButtonWentDown(engine::Input::PRIMARY))
        mLastTouchTime = static_cast<float>(engine::Time::Real());
}

void ZoMainFrame::ResetQuillet()
{
    HOOK_VOID(this);
    engine::Gestures::Enable(false);
    engine::Gestures::Enable(true);
}

void ZoMainFrame::LateUpdate()
{
    HOOK_VOID(this);
    if (ZoEngineRoot* root = ZoEngineRoot::Root())
        root->LateUpdate();
    UIManager::Instance().LateUpdate();
}

void ZoMainFrame::Pause()
{
    HOOK_VOID(this);
    mPaused = true;
    if (ZoLuaManager* manager = ZoLuaManager::Get())
        manager->Pause();
}

void ZoMainFrame::Resume()
{
    HOOK_VOID(this);
    mPaused = false;
    if (ZoLuaManager* manager = ZoLuaManager::Get())
        manager->Resume();
}

void ZoMainFrame::OnGUI()
{
    HOOK_VOID(this);
    if (ZoLuaMain* main = mIsActiveProfiler ? ZoLuaMain::Get() : nullptr)
        main->ProfilersOnGUI();
}

void ZoMainFrame::ActivityProfiler(bool isActiveProfiler)
{
    HOOK_VOID(this, isActiveProfiler);
    mIsActiveProfiler = isActiveProfiler;
    ZoRoot::EnableOnGUI(isActiveProfiler);
}

bool ZoMainFrame::IsActivityProfiler() const
{
    HOOK(this);
    return mIsActiveProfiler;
}

void ZoMainFrame::ActivityProfilerTool(bool activeprofilerTool)
{
    HOOK_VOID(this, activeprofilerTool);
    if (activeprofilerTool && ProfilerUI())
        return;
    if (const engine::Ref<DlgProfiler> dialog = std::exchange(mDlgProfiler, nullptr))
        dialog->Close();
    if (activeprofilerTool)
        mDlgProfiler = ZoDlgPanel::CreateFromResource<DlgProfiler>("Assets/Resources/Profiler/DlgProfiler");
}

DlgProfiler* ZoMainFrame::ProfilerUI() const
{
    return mDlgProfiler && !mDlgProfiler->IsGone() ? mDlgProfiler.Get() : nullptr;
}

void ZoMainFrame::ActivityBundleTest(int active)
{
    HOOK_VOID(this, active);
    ZoRoot::EnableOnBundleTest(active == 1);
}

void ZoMainFrame::LoadRemoteDebugServer()
{
    HOOK_VOID();
    LoadDeveloperObject("Update/RemoteDebugServer");
}

void ZoMainFrame::LoadProfilingLauncher()
{
    HOOK_VOID();
    LoadDeveloperObject("Profiler/Launcher");
}

// The application's events

void ZoMainFrame::OnApplicationPause(bool paused)
{
    HOOK_VOID(this, paused);
    TellScripts([=](ZoLuaMain& main) { main.OnApplicationPause(paused); });
    if (ZoAudioMan* const sounds = ZoEngineRoot::SoundMan())
        sounds->Mute(paused);
    if (paused)
        ZoSonvarManager::instance().PauseVoiceEngine();
    else
        ZoSonvarManager::instance().ResumeVoiceEngine();
}

void ZoMainFrame::OnApplicationFocus(bool focus)
{
    HOOK_VOID(this, focus);
    TellScripts([=](ZoLuaMain& main) { main.OnApplicationFocus(focus); });
    if (focus)
        ZoSonvarManager::instance().ResumeVoiceEngine();
    else
        ZoSonvarManager::instance().PauseVoiceEngine();
}

void ZoMainFrame::OnDrawGizmos()
{
    HOOK_VOID(this);
    if (ZoEngineRoot* const root = ZoEngineRoot::Root())
        root->OnDrawGizmos();
}

void ZoMainFrame::OnLowMemory()
{
    HOOK_VOID(this);
    ZoLogMan::LogError("mainframe 收到低内存警报！");
    TellScripts([](ZoLuaMain& main) { main.OnReceiveLowMemory(); });
    BrascUtil::ClearMemory();
}

void ZoMainFrame::OnLevelWasLoaded()
{
    HOOK_VOID(this);
    ZoLogMan::LogWarning("levelLoaded");
    if (ZoEngineRoot* root = ZoEngineRoot::Root())
        root->OnLevelWasLoaded();
}

// The screen

void ZoMainFrame::CalcScreenScale()
{
    HOOK_VOID(this);
    const int height = engine::Screen::Height();
    mScreenScale = height < 1 ? 1 : static_cast<float>(height) / 768;
}

void ZoMainFrame::SetTargetFrameRate(bool pause)
{
    HOOK_VOID(this, pause);
    ZoEngineUtil::SetTargetFrameRateMode(pause ? 5 : 0);
}

void ZoMainFrame::SetUpResolution(float scale)
{
    HOOK_VOID(this, scale);
    mResolutionScale = scale;
    const int height = Scaled(ZoUITools::GetScreenOriHeight(), scale);
    if (height == 0)
        return;
    const int width = Scaled(ZoUITools::GetScreenOriWidth(), scale);
    ZoLogMan::LogError({"SetUpResolution wantedWidth:", width, " wantedHeight:", height, " scale:", scale});
    engine::Screen::SetResolution(width, height);
}

// The states

void ZoMainFrame::SetClientState(int state)
{
    HOOK_VOID(this, state);
    mNewClientState = state;
}

void ZoMainFrame::UpdateClientState()
{
    HOOK_VOID(this);
    if (mClientState == mNewClientState)
        return StayInState();
    if (mNewClientState < CLIENT_STATE::LOGO || mNewClientState >= CLIENT_STATE::COUNT)
        return ZoLogMan::LogError("error condition!");
    const bool isReconnect = mNewClientState == CLIENT_STATE::RECONNECT; // what its script asks for is entered next
    Logged([this] { EnterState(); });                                    // once: the next frame doesn't enter it again
    mClientState = isReconnect ? CLIENT_STATE::RECONNECT : mNewClientState; // another one when entering failed
}

void ZoMainFrame::StayInState()
{
    HOOK_VOID(this);
    if (mClientState == CLIENT_STATE::GAMELOGIN && mLogoutType == LOGOUT_TYPE::BACKLOGIN && mGame)
    {
        mLogoutType = LOGOUT_TYPE::NONE;
        mGame->DoStartLogin(false);
        if (ZoLogin* login = ZoLogin::Get())
            login->StartLoginState();
    }
    else if (mClientState == CLIENT_STATE::GAMEINIT && ZoEngineRoot::ResMgr()->IsGameDataFailed())
        OnInitDLCError();
    else if (mClientState == CLIENT_STATE::GAMEINIT && ZoEngineRoot::ResMgr()->IsGameDataInit())
    {
        ZoLogMan::LogMsg("~~~~~~~~~~~~end init resource man~~~~~~~~~~~~");
        ZoUpdate::Get()->RefreshDlgUpdateChannelText();
        ZoDebugTime::Mark("lua manager create", DebugTimeGroupType::CreateLua);
        ZoLuaManager::CreateInstance();
        ZoDebugTime::Mark("lua manager create", DebugTimeGroupType::CreateLua);
        DlgRoot::Instance().InitAnchorWidgets();
        StartLogin();
    }
}

void ZoMainFrame::EnterState()
{
    HOOK_VOID(this);
    switch (mNewClientState)
    {
    case CLIENT_STATE::UPDATE:
        return EnterUpdate();
    case CLIENT_STATE::GAMEINIT:
        return EnterGameInit();
    case CLIENT_STATE::GAMELOGIN:
        return EnterGameLogin();
    case CLIENT_STATE::GAMEGAME:
        return EnterGame();
    case CLIENT_STATE::RECONNECT:
        if (mGame)
            mGame->DoLogoutGame(mLogoutType);
        return;
    case CLIENT_STATE::BEFORE_UPDATE:
        return EnterBeforeUpdate();
    }
}

void ZoMainFrame::EnterBeforeUpdate()
{
    HOOK_VOID(this);
    ZoDebugTime::Mark("before update start");
    mLogoutType = LOGOUT_TYPE::NONE;
    CloseLogo();
    if (ZoUpdateBeforeGame::Get()->IsUpdateInited())
        return;
    ZoLogMan::LogMsg("------------ZoUpdateBeforeGame StartUpdate------------>");
    ZoUpdateBeforeGame::Get()->StartUpdate();
}

void ZoMainFrame::EnterUpdate()
{
    HOOK_VOID(this);
    ZoDebugTime::Mark("update start");
    mLogoutType = LOGOUT_TYPE::NONE;
    CloseLogo();
    ZoUpdate::EndIfHandedOver(); // the scripts may not have come that far
    if (mGame)
    {
        ReleaseGame();
        ZoLogMan::LogError("game is null!");
    }
    UIManager::Instance().Reset();
    Logged(&ZoLogin::ReleaseInstance);
    Logged(&ZoLuaManager::ReleaseInstance);
    ZoEngineRoot::Reset();
    if (ZoUpdate::Get()->IsUpdateInited())
        return;
    Track("rv_download_request");
    ZoUpdate::Get()->StartUpdate();
}

void ZoMainFrame::EnterGameInit()
{
    HOOK_VOID(this);
    ZoDebugTime::Mark("gameinit start", DebugTimeGroupType::GameInit);
    ZoLogMan::LogMsg("------------begin Init Resource man------------>");
    Track("rv_resource_init");
    UIManager::Instance().Reset();
    if (ZoEngineRoot::ResMgr()->InitResourceMan())
        ZoDebugTime::Mark("init resourceman", DebugTimeGroupType::GameInit);
    else
        OnInitDLCError();
}

void ZoMainFrame::EnterGameLogin()
{
    HOOK_VOID(this);
    ZoDebugTime::Mark("game login start");
    ZoLuaManager::CreateInstance();
    if (!mGame && !InitGame())
    {
        ZoLogMan::LogException("GameInitError");
        LogoutGame(LOGOUT_TYPE::EXIT);
        return ZoUpdate::Get()->ShowInitGameErr();
    }

    if (mLogoutType == LOGOUT_TYPE::NONE)
        mGame->SetLoadType(ZoGame::LOADING_TYPE::FIRST_LOGIN);
    else
    {
        mGame->SetLoadType(mLogoutType == LOGOUT_TYPE::RESELROLE ? ZoGame::LOADING_TYPE::BACK_SEL_ROLE
                                                                 : ZoGame::LOADING_TYPE::BACK_TO_LOGIN);
        Logged([this] { mGame->DoLogoutGame(mLogoutType); });
        mLogoutType = LOGOUT_TYPE::NONE;
    }
    ZoLogin* login = ZoLogin::CreateInstance();
    login->OnEndLoginState();
    login->InitLogin();
    mGame->DoStartLogin(true);
    ZoLogMan::LogError({"CLIENT_STATE.GAMELOGIN ", static_cast<float>(engine::Time::Real())});
}

bool ZoMainFrame::InitGame()
try
{
    HOOK(this);
    ZoXmlConfigMan::Instance().Init();
    ZoCommonConfigMan::Instance().Init();
    mGame = std::make_unique<ZoGame>();
    if (!mGame->InitGame())
        return false;
    ZoUpdate::SetLoadGameProgerss(CUSTOM_LOAD_PROGERSS::CUSTOM_LOAD_GAME_INITED);
    return true;
}
catch (const script::Error& error)
{
    ZoLogMan::LogException(error);
    return false;
}

void ZoMainFrame::EnterGame()
{
    HOOK_VOID(this);
    ZoDebugTime::Mark("game start");
    if (!mGame)
        return;
    mGame->SetLoadType(ZoGame::LOADING_TYPE::START_GAME);
    mGame->DoStartGame(mStartGameInst, mStartGamePos);
}

void ZoMainFrame::DoStateWork(std::uint32_t deltime)
{
    HOOK_VOID(this, deltime);
    switch (mClientState)
    {
    case CLIENT_STATE::WAIT_FOR_SDK_LOGO:
        ZoDebugTime::Mark("wait for logo start");
        return WaitForSDK();
    case CLIENT_STATE::LOGO:
        if (mIsLogoFinished)
            PreparePlatformInfo();
        return;
    case CLIENT_STATE::BEFORE_UPDATE:
        return TickIfThere<ZoUpdateBeforeGame>(deltime);
    case CLIENT_STATE::UPDATE:
    case CLIENT_STATE::GAMEINIT:
        return ZoUpdate::Get()->Tick(deltime);
    case CLIENT_STATE::GAMELOGIN:
        TickIfThere<ZoUpdate>(deltime);
        if (ZoLogin* login = ZoLogin::Get())
            login->Tick(deltime);
        [[fallthrough]];
    case CLIENT_STATE::GAMEGAME:
        return TickIfThere<ZoUpdateInGame>(deltime);
    }
}

/// Players who have accepted the agreement see the logo once the channel SDK has answered.
void ZoMainFrame::WaitForSDK()
{
    HOOK_VOID(this);
    const bool hasAgreed = engine::Preferences::GetInt("FIRST_LOGIN_POP_AGREEMENT", 0) != 0;
    if (ZoEngineUtil::IsUseChannelSDK() && hasAgreed && engine::Checked(SDKMan::GetInstance())->SDKInitState == 0)
        engine::Checked(SDKMan::GetInstance())->InitSDK();
    else
        StartLogoState();
}

/// Every frame until the answer is there; only the first one sends a request.
void ZoMainFrame::PreparePlatformInfo()
{
    HOOK_VOID(this);
    SDKMan& sdk = *engine::Checked(SDKMan::GetInstance());
    const bool isOverseas = ZoEngineUtil::IsOstrevanChannel(GAME_ID::NONE) && !ZoEngineUtil::IsOstrevanEditorOrPC();
    if (isOverseas && ZoEngineUtil::IsUseChannelSDK())
    {
        if (sdk.IsInitSucced())
            SetClientState(CLIENT_STATE::BEFORE_UPDATE);
        else if (!sdk.isSdkIniting && logoUI && !logoUI->IsSdkInitErrShow())
            logoUI->ShowSdkInitErrMsgBox();
        return;
    }
    if (!isOverseas)
    {
        sdk.InitSDK();
        sdk.DataBreakPoint("Game_Start_Game", "");
    }
    ZoPlatformMan::GetInstance().PreparePlatformInfo({this, &ZoMainFrame::PreparePlatformInfoCallback});
}

void ZoMainFrame::StartLogoState()
{
    HOOK_VOID(this);
    if (ZoEngineUtil::IsMultiPackage())
        PlatformInternal::ZoLogoShowTime = 0;
    ZoDebugTime::Mark("logo start");
    SetClientState(CLIENT_STATE::LOGO);
    CloseLogo();
    logoUI = ZoDlgPanel::CreateFromResource<DlgLogo>(DlgLogo::LAYOUT);
    if (!logoUI) // nobody else would say so
        SetLogoFinished();
    ZoUpdate::Get()->PrepareResourceOnStartLogo();
}

void ZoMainFrame::CloseLogo()
{
    if (const engine::Ref<DlgLogo> logo = std::exchange(logoUI, nullptr))
        logo->Close();
}

void ZoMainFrame::SetLogoFinished()
{
    HOOK_VOID(this);
    mIsLogoFinished = true;
}

void ZoMainFrame::PreparePlatformInfoCallback()
{
    HOOK_VOID(this);
    SetClientState(CLIENT_STATE::BEFORE_UPDATE);
}

void ZoMainFrame::StartUpdateBeforeGame()
{
    HOOK_VOID(this);
    SetClientState(CLIENT_STATE::BEFORE_UPDATE);
}

void ZoMainFrame::StartUpdate()
{
    HOOK_VOID(this);
    SetClientState(CLIENT_STATE::UPDATE);
}

void ZoMainFrame::StartInit()
{
    HOOK_VOID(this);
    Track("rv_download_finish");
    ZoEngineUtil::KalmireBISubmitData("rv_download_finish", "ACTIVATION");
    SetClientState(CLIENT_STATE::GAMEINIT);
    Track("rv_game_init_start");
    ZoEngineUtil::KalmireBISubmitData("rv_game_init_start", "ACTIVATION");
}

void ZoMainFrame::StartLogin()
{
    HOOK_VOID(this);
    ZoUpdate::SetLoadGameProgerss(CUSTOM_LOAD_PROGERSS::CUSTOM_LOAD_LUA_LOADED);
    Report("rv_game_init_finish");
    SetClientState(CLIENT_STATE::GAMELOGIN);
    Report("rv_update_start");
}

void ZoMainFrame::StartGame(int instid, const engine::vec3& initpos)
{
    HOOK_VOID(this, instid, initpos);
    mStartGameInst = instid;
    mStartGamePos = initpos;
    SetClientState(CLIENT_STATE::GAMEGAME);
    Report("rv_update_finish");
}

void ZoMainFrame::LogoutGame(int type)
{
    HOOK_VOID(this, type);
    const bool isBackToLogin = type == LOGOUT_TYPE::BACKLOGIN || type == LOGOUT_TYPE::RESELROLE;
    if (isBackToLogin && !mGame)
        return ZoLogMan::LogError("LogoutGame without a game");
    mLogoutType = type;
    if (isBackToLogin)
    {
        StartLogin();
        mGame->SetLoadType(type == LOGOUT_TYPE::BACKLOGIN ? ZoGame::LOADING_TYPE::BACK_TO_LOGIN
                                                          : ZoGame::LOADING_TYPE::BACK_SEL_ROLE);
    }
    else if (type == LOGOUT_TYPE::EXIT)
    {
        SetClientState(CLIENT_STATE::UPDATE);
        Report("rv_download_request");
    }
    else if (type == LOGOUT_TYPE::RECONNECT)
    {
        ZoLogMan::LogError("****RECONNECT***!");
        SetClientState(CLIENT_STATE::RECONNECT);
    }
}

void ZoMainFrame::OnInitDLCError()
{
    HOOK_VOID(this);
    ZoLogMan::LogError({"InitResourceMan error: load bundlemap error! ", ZoEngineFileUtil::UPDATE_DIRECTORY()});
    LogoutGame(LOGOUT_TYPE::EXIT);
    mClientState = mNewClientState; // without entering it: the update has nothing to load again
    ZoUpdate::Get()->ShowInitResErr();
}
