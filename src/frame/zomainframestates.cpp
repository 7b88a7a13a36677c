// The main frame's states: entering one, its work in each frame, and the steps that ask for the next.

#include "frame/zomainframe.h"

#include "diagnostics/logged.h"
#include "diagnostics/zodebugtime.h"
#include "engine/core/preferences.h"
#include "engine/core/time.h"
#include "foundation/config/zocommonconfigman.h"
#include "foundation/config/zoxmlconfigman.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "frame/zologin.h"
#include "frame/zoluamanager.h"
#include "platform/platforminternal.h"
#include "platform/sdk/sdkman.h"
#include "platform/zoplatformman.h"
#include "platform/zoplumetengine.h"
#include "resources/zoresourceman.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/uimanager.h"
#include "update/dialogs/dlglogo.h"
#include "update/dialogs/dlguseragreementpop.h"
#include "update/zoupdate.h"
#include "update/zoupdatebeforegame.h"
#include "update/zoupdateingame.h"

namespace
{

void Track(const char* event)
{
    ZoPlumetEngine::instance().TrackEvent(event);
}

/// Reports an event to both services that count how far players get.
void Report(const char* event)
{
    ZoEngineUtil::KalmireBISubmitData(event, "ACTIVATION");
    Track(event);
}

template <class Updater>
void TickIfThere(std::uint32_t deltime)
{
    if (!Updater::IsEndUpdate())
        Updater::Get()->Tick(deltime);
}

} // namespace

// Only stores the request; UpdateClientState does the entering. Of several requests made before
// its next call the last one wins, and a request for the current state enters nothing.
void ZoMainFrame::SetClientState(int state)
{
    HOOK_VOID(this, state);
    mNewClientState = state;
}

// Enters a newly requested state, or does the waiting work of the current one when nothing new is
// asked. mClientState still names the old state while EnterState runs, and EnterBeforeUpdate
// relies on that.
void ZoMainFrame::UpdateClientState()
{
    HOOK_VOID(this);
    if (mClientState == mNewClientState)
        return StayInState();
    // A request out of range leaves mClientState as it was, so the error is logged on each call
    // until a valid state is asked for.
    if (mNewClientState < CLIENT_STATE::LOGO || mNewClientState >= CLIENT_STATE::COUNT)
        return ZoLogMan::LogError("error condition!");
    // Read before entering, because the logout may change mNewClientState. If that asks for
    // GAMELOGIN, mClientState becomes RECONNECT below, the two differ on the next call, and
    // GAMELOGIN is entered then.
    const bool isReconnect = mNewClientState == CLIENT_STATE::RECONNECT; // what its script asks for is entered next
    Logged([this] { EnterState(); });                                    // once: the next frame doesn't enter it again
    // Apart from a reconnect, a request made while entering counts as entered. When EnterGameLogin
    // fails, LogoutGame asks for UPDATE, which becomes current without EnterUpdate running.
    mClientState = isReconnect ? CLIENT_STATE::RECONNECT : mNewClientState; // another one when entering failed
}

void ZoMainFrame::StayInState()
{
    HOOK_VOID(this);
    // LogoutGame(BACKLOGIN) during GAMELOGIN asks for the state that is already current, so
    // EnterGameLogin doesn't run. mLogoutType is then the only sign of the request.
    if (mClientState == CLIENT_STATE::GAMELOGIN && mLogoutType == LOGOUT_TYPE::BACKLOGIN && mGame)
    {
        // Cleared before the login starts, so that this branch doesn't run again on the next call.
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
        // Asks for GAMELOGIN, so the next UpdateClientState leaves GAMEINIT and this branch isn't
        // repeated.
        StartLogin();
    }
}

// LOGO has no case: StartLogoState does its work when it makes the request, so entering only
// changes mClientState.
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
        // Without a game nothing here asks for a next state, and the client stays in RECONNECT
        // until another call does.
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
    // mClientState is still the state being left. The answer to this request asks for
    // BEFORE_UPDATE again, which enters nothing if that is the current state by then.
    if (mClientState != CLIENT_STATE::LOGO)
        PreparePlatformInfo(); // an update has failed, perhaps for want of the right addresses
    if (ZoUpdateBeforeGame::Get()->IsUpdateInited())
        return;
    ZoLogMan::LogMsg("------------ZoUpdateBeforeGame StartUpdate------------>");
    ZoUpdateBeforeGame::Get()->StartUpdate();
}

// Clears away what a played game leaves behind, so that the update finds the same conditions after
// LogoutGame(EXIT) as on the first run.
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
    UIManager::Instance().CloseAllDialog(); // dialogs end with their scripts
    UIManager::Instance().Reset();
    Logged(&ZoLogin::ReleaseInstance);
    Logged(&ZoLuaManager::ReleaseInstance);
    ZoEngineRoot::Reset();
    // Whoever paused, hid, slowed down, tinted or dimmed any of these has gone with the scripts.
    Logged([] { ZoUpdateInGame::Get()->EndUpdate(); });
    DlgRoot::Instance().EnableRoot(true);
    ZoEngineUtil::SetTimeScale(1);
    ZoEngineUtil::ResetEnvironmentColor();
    ZoEngineUtil::RecoverBrightness();
    SetTargetFrameRate(false);
    // An updater that is already inited isn't started a second time, and the request isn't tracked
    // here again.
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
    // Success doesn't move the state on: StayInState polls the resource manager until it reports
    // the data as loaded or failed.
    if (ZoEngineRoot::ResMgr()->InitResourceMan())
        ZoDebugTime::Mark("init resourceman", DebugTimeGroupType::GameInit);
    else
        OnInitDLCError();
}

// Reached after GAMEINIT, and also straight from the game through LogoutGame. In the second case
// mGame still exists and is used again, so InitGame is skipped.
void ZoMainFrame::EnterGameLogin()
{
    HOOK_VOID(this);
    ZoDebugTime::Mark("game login start");
    ZoLuaManager::CreateInstance();
    if ((mGame || InitGame()) && EnterLoginScripts())
        return ZoLogMan::LogError({"CLIENT_STATE.GAMELOGIN ", static_cast<float>(engine::Time::Real())});
    ZoLogMan::LogException("GameInitError");
    // Sets the state back to UPDATE, in which DoStateWork keeps ticking the updater that shows the
    // error.
    LogoutGame(LOGOUT_TYPE::EXIT);
    ZoUpdate::Get()->ShowInitGameErr();
}

/// Enters the login of the scripts. False after an error: the player would wait for a login that never comes.
bool ZoMainFrame::EnterLoginScripts()
try
{
    HOOK(this);
    // NONE means that no logout led here. Of the other types only RESELROLE returns to the choice
    // of a role; the rest, RECONNECT included, load as a return to the login.
    if (mLogoutType == LOGOUT_TYPE::NONE)
        mGame->SetLoadType(ZoGame::LOADING_TYPE::FIRST_LOGIN);
    else
    {
        mGame->SetLoadType(mLogoutType == LOGOUT_TYPE::RESELROLE ? ZoGame::LOADING_TYPE::BACK_SEL_ROLE
                                                                 : ZoGame::LOADING_TYPE::BACK_TO_LOGIN);
        Logged([this] { mGame->DoLogoutGame(mLogoutType); });
        // Reset only after DoLogoutGame has been given the type. Left at BACKLOGIN, it would make
        // StayInState start the login a second time on the next call.
        mLogoutType = LOGOUT_TYPE::NONE;
    }
    ZoLogin* login = ZoLogin::CreateInstance();
    login->OnEndLoginState();
    login->InitLogin();
    mGame->DoStartLogin(true);
    return true;
}
catch (const script::Error& error)
{
    ZoLogMan::LogException(error);
    return false;
}

// Loads both configurations before the game is made. A script error and a refusal by
// ZoGame::InitGame end alike, in false, which makes EnterGameLogin fall back to the update.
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

// Uses the instance and position that StartGame stored with its request, since the state is
// entered later than it is asked for.
void ZoMainFrame::EnterGame()
{
    HOOK_VOID(this);
    ZoDebugTime::Mark("game start");
    if (!mGame)
        return;
    mGame->SetLoadType(ZoGame::LOADING_TYPE::START_GAME);
    mGame->DoStartGame(mStartGameInst, mStartGamePos);
}

// Works for the state already entered, not for the one requested. RECONNECT has no case, so
// nothing is ticked in it.
void ZoMainFrame::DoStateWork(std::uint32_t deltime)
{
    HOOK_VOID(this, deltime);
    switch (mClientState)
    {
    case CLIENT_STATE::WAIT_FOR_SDK_LOGO:
        ZoDebugTime::Mark("wait for logo start");
        return WaitForSDK();
    case CLIENT_STATE::LOGO:
        // The order matters: WaitsForAgreement opens the dialog, so it is asked only after the
        // logo has finished.
        if (mIsLogoFinished && !WaitsForAgreement())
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
        // The in-game updater is ticked during the login as well as in the game.
        [[fallthrough]];
    case CLIENT_STATE::GAMEGAME:
        return TickIfThere<ZoUpdateInGame>(deltime);
    }
}

/// Starts the channel SDK for players who have accepted the agreement, and the logo once that has answered. Other
/// players see the logo at once.
void ZoMainFrame::WaitForSDK()
{
    HOOK_VOID(this);
    const bool hasAgreed = engine::Preferences::GetInt("FIRST_LOGIN_POP_AGREEMENT", 0) != 0;
    // InitSDK is called while SDKInitState is 0. Once that has another value, the next call takes
    // the else branch and the logo starts. Without a channel SDK or without consent, the first
    // call does so.
    if (ZoEngineUtil::IsUseChannelSDK() && hasAgreed && engine::Checked(SDKMan::GetInstance())->SDKInitState == 0)
        engine::Checked(SDKMan::GetInstance())->InitSDK();
    else
        StartLogoState();
}

/// Shows the user agreement when it is needed, and waits for the answer. The channel SDK may need the player's consent
/// before it starts.
bool ZoMainFrame::WaitsForAgreement()
{
    HOOK(this);
    // When the agreement is no longer needed, dropping the reference makes the result false, and
    // DoStateWork goes on in the same frame.
    if (!engine::Checked(SDKMan::GetInstance())->NeedsAgreement())
        mAgreementUI = nullptr;
    else if (!mAgreementUI)
        mAgreementUI = ZoDlgPanel::CreateFromResource<DlgUserAgreementPop>(DlgUserAgreementPop::LAYOUT);
    return mAgreementUI; // a game without that dialog asks in its scripts
}

/// Asks for the addresses of the servers. It is called every frame until the answer is there, but only the first call
/// sends a request.
void ZoMainFrame::PreparePlatformInfo()
{
    HOOK_VOID(this);
    SDKMan& sdk = *engine::Checked(SDKMan::GetInstance());
    // Such a channel in the editor or on a PC doesn't count as overseas and takes the ordinary way
    // below.
    const bool isOverseas = ZoEngineUtil::IsOstrevanChannel() && !ZoEngineUtil::IsOstrevanEditorOrPC();
    if (isOverseas && ZoEngineUtil::IsUseChannelSDK())
    {
        // Here the SDK's own start decides, and no addresses are requested. The error box needs an
        // SDK that is neither ready nor starting and an open logo that doesn't show the box yet,
        // or each frame would ask for it again. EnterBeforeUpdate has closed the logo, so a call
        // from there shows no box.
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
    // The member is emptied before Close runs, so code reached from Close already finds no logo,
    // and a second CloseLogo does nothing.
    if (const engine::Ref<DlgLogo> logo = std::exchange(logoUI, nullptr))
        logo->Close();
}

// Only sets the flag. DoStateWork reads it in LOGO and goes on from there.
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

// LogoutGame uses this too, so these events are reported on each return to the login, not just
// after loading.
void ZoMainFrame::StartLogin()
{
    HOOK_VOID(this);
    ZoUpdate::SetLoadGameProgerss(CUSTOM_LOAD_PROGERSS::CUSTOM_LOAD_LUA_LOADED);
    Report("rv_game_init_finish");
    SetClientState(CLIENT_STATE::GAMELOGIN);
    Report("rv_update_start");
}

// Stores the values for EnterGame. When GAMEGAME is already current they are stored too, but
// EnterGame doesn't run.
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
    // Checked before mLogoutType is set, so a refused call changes nothing. The branch below uses
    // mGame without asking again.
    if (isBackToLogin && !mGame)
        return ZoLogMan::LogError("LogoutGame without a game");
    mLogoutType = type;
    if (isBackToLogin)
    {
        StartLogin();
        // Set here although EnterLoginScripts sets it too, because that doesn't run when the
        // client is already in GAMELOGIN.
        mGame->SetLoadType(type == LOGOUT_TYPE::BACKLOGIN ? ZoGame::LOADING_TYPE::BACK_TO_LOGIN
                                                          : ZoGame::LOADING_TYPE::BACK_SEL_ROLE);
    }
    else if (type == LOGOUT_TYPE::EXIT)
    {
        // mLogoutType stays EXIT until the update or the step before it is entered. Meanwhile
        // ZoSession::Tick leaves out its ordinary round of protocols.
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
    // StayInState calls this outside of entering, where nothing else would make the two equal.
    // Left different, they would make the next UpdateClientState run EnterUpdate.
    mClientState = mNewClientState; // without entering it: the update has nothing to load again
    ZoUpdate::Get()->ShowInitResErr();
}
