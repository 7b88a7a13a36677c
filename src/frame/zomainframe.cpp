/*
 * Runs the client from start to end and passes the application's events on. Awake brings up the
 * SDK, the engine and the screen in that order. Update then ticks once a frame: first a change of
 * state, then the engine, the state's work, the game, and last the voice, profiler and input
 * extras. OnDestroy ends the updaters, the game, the network, the scripts and the dialogs before
 * the engine's root goes. `mFramework` owns the one current object, and methods compare `this`
 * with it to see whether they still run on that one.
 */
#include "frame/zomainframe.h"

#include "audio/video/zomovie.h"
#include "audio/zoaudioman.h"
#include "devtools/console/zoruntimeconsole.h"
#include "devtools/profiler/dlgprofiler.h"
#include "diagnostics/logged.h"
#include "diagnostics/zodebugtime.h"
#include "engine/core/application.h"
#include "engine/core/time.h"
#include "engine/input/gestures.h"
#include "engine/input/input.h"
#include "entity/target/zotargetarrow.h"
#include "foundation/config/commonutility.h"
#include "foundation/nodes/zostelletutil.h"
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
#include "platform/sdk/sdkman.h"
#include "platform/zoplatformman.h"
#include "platform/zoplumetengine.h"
#include "platform/zosonvarmanager.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/uimanager.h"
#include "ui/toolkit/zowidgethost.h"
#include "ui/tools/zouitools.h"
#include "update/dialogs/dlglogo.h"
#include "update/dialogs/dlguseragreementpop.h"
#include "update/zoupdate.h"
#include "update/zoupdatebeforegame.h"
#include "update/zoupdateingame.h"

namespace
{

// Does nothing while there is no main table. ZoLuaMain throws a script's error, so the call is
// wrapped in Logged to let the rest of the event handler run.
template <class F>
void TellScripts(F&& event)
{
    if (ZoLuaMain* main = ZoLuaMain::Get())
        Logged([&] { event(*main); });
}

// Asks the class first, so Get is reached only for an updater that has not ended yet.
template <class Updater>
void EndIfThere()
{
    if (!Updater::IsEndUpdate())
        Logged([] { Updater::Get()->EndUpdate(); });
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
    // The clock is static and would keep the value of an earlier main frame. With zero, the first
    // NextFrameTime gives 0 instead of a long step.
    mRunMilliSecond = 0;
    ZoEngineUtil::SetTimeScale(1);
    // A step of 0.05 seconds makes 20 fixed steps a second.
    engine::Time::FixedStep(0.05f);
}

// Defined here, where the dialogs that the header only declares are complete types for the Ref
// members.
ZoMainFrame::~ZoMainFrame() = default;

// Start and end

void ZoMainFrame::Awake()
{
    HOOK_VOID(this);
    mGameStartTime = CommonUtility::GetCurUtcNowTimeStamp();
    ZoDebugTime::Mark("main frame awake start");
    // The network gets the function and not a value, so it reads the clock anew each time. The
    // clock is atomic because another thread does this.
    YELK::GLinkClient::runMilliSecond = &RunMilliSecond;
    ZoWidgetHost::Install();
    PlatformLogic::LoadInfo(); // may name another edition, which has a channel SDK of its own
    StartSDK();
    // SetUpScreen below scales the original screen size that ZoUITools gives, so this has to come
    // first.
    ZoUITools::InitScreenWidthAndHeight();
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
    // This edition starts its own log and SDK and goes on to the logo at once. The others wait for
    // the SDK's logo first.
    if (ZoEngineUtil::IsOstrevanWithSDK())
    {
        engine::Checked(SDKMan::GetInstance())->InitBaLog();
        ZoEngineUtil::OstrevanBALogEventActivation("rv_init_start", 0, "0", "1");
        engine::Checked(SDKMan::GetInstance())->InitSDK();
        return StartLogoState();
    }
    ZoPlumetEngine::instance().TrackEvent("rv_init_start");
    // Both numbers are set, so the client is already in this state and is not asking to enter it.
    mNewClientState = mClientState = CLIENT_STATE::WAIT_FOR_SDK_LOGO;
}

void ZoMainFrame::StartEngine()
{
    HOOK_VOID(this);
    // RESLOAD_NONE means that the platform names no way to load; resources and bundles are used
    // then.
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

void ZoMainFrame::OnDestroy()
{
    HOOK_VOID(this);
    // Once `mFramework` has been moved away below, a further call on the same object ends here, so
    // the shutdown is not repeated.
    if (this != mFramework.get())
        return;
    CloseLogo();
    EndIfThere<ZoUpdateBeforeGame>();
    EndIfThere<ZoUpdate>(); // its end makes the next one
    EndIfThere<ZoUpdateInGame>();
    // The game goes while the script machine is still open; ZoLuaManager follows further down.
    ReleaseGame();
    if (YELK::GLinkClient::GetInstance().session())
        YELK::GLinkClient::GetInstance().Disconnect();
    ZoPlatformMan::ReleaseInstance();
    // Each of these steps is logged on its own, so an error in one does not keep the next ones
    // from running.
    Logged(&ZoLogin::ReleaseInstance);
    Logged(&ZoLuaManager::ReleaseInstance);
    Logged([] { ZoMovie::GetInstance().Release(); });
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
    // A restart needs the application to go on, so only a real end quits it.
    if (!ZoRestartGame::IsRestarting())
        AndroidQuit();
    // The local owner has kept this object alive while its own method was running; Retire now
    // takes it over.
    Retire(std::move(self));
}

// An error in the game's Release is logged, and the object is retired all the same. Without a
// game, Retire gets a null pointer.
void ZoMainFrame::ReleaseGame()
{
    if (mGame)
        Logged([this] { mGame->Release(); });
    Retire(std::move(mGame));
}

// The try block covers the whole body. A standard exception while quitting is logged, and
// OnDestroy still reaches its last step.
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

// Destroys the root's node and does not quit by itself. The root component passes OnDestroy on,
// and that quits.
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
    // The clock is not moved on either, so the first step after Resume includes the time of the
    // pause.
    if (mPaused)
        return;
    // The state changes before all other work, so DoStateWork and the game's tick below already
    // run in the new one.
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
    // The console comes first: when GoBack uses the key, the scripts do not hear of it. States are
    // compared as numbers, so GAMEINIT (2) is too early and GAMELOGIN (3) is the first that
    // passes.
    if (engine::Input::KeyWentUp(engine::Key::Escape) && !ZoRuntimeConsole::GetInstance()->GoBack() &&
        mClientState >= CLIENT_STATE::GAMELOGIN && ZoLuaMain::Get())
        ZoLuaMain::Get()->OnKeybordEscUp();
    ZoTargetArrow::UpdateZoTargetArrow();
    SDKMan::UpdateSDKMan();
}

void ZoMainFrame::UpdateLastTouchTime()
{
    HOOK_VOID(this);
    // A finger counts for as long as it is reported, the mouse button only in the frame in which
    // it goes down.
    if (!engine::Input::Touches().empty() || engine::Input::ButtonWentDown(engine::Input::PRIMARY))
        mLastTouchTime = static_cast<float>(engine::Time::Real());
}

void ZoMainFrame::ResetQuillet()
{
    HOOK_VOID(this);
    engine::Gestures::Enable(false);
    engine::Gestures::Enable(true);
}

// This does not look at `mPaused`, so the engine's root and the dialogs get their late update
// during a pause too.
void ZoMainFrame::LateUpdate()
{
    HOOK_VOID(this);
    if (ZoEngineRoot* root = ZoEngineRoot::Root())
        root->LateUpdate();
    UIManager::Instance().LateUpdate();
}

// Two switches are needed: the flag stops Update, while the scripts' looper gets its frame events
// apart from it and is switched off through the manager.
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

// Losing the focus pauses the voice engine but leaves the other sounds on; only OnApplicationPause
// mutes them.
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
    // The scripts are told before memory is cleared, so what they let go of here can be part of
    // that clearing.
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
