/*
 * Forwards the game's life cycle to a script table and its time steps to the session obtained from
 * that table. The constructor gets both, the calls in between pass the table as first argument so
 * that the script function receives it as self, and Release lets go of both.
 */
#include "frame/zogame.h"

#include "engine/core/folders.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoluamain.h"
#include "script/hook.h"
#include "script/state.h"

ZoGame::ZoGame()
{
    if (ZoLuaMain* main = ZoLuaMain::Get())
        mTableGame = main->NewGame();
    // Without a main instance or a table from NewGame, the session stays null and Tick has nothing
    // to drive.
    if (mTableGame)
        mSession = engine::Make<ZoSession>(mTableGame.GetFunction("GetSession").Call<script::Table>(mTableGame));
}

void ZoGame::Tick(std::uint32_t realdeltime)
{
    HOOK_VOID(this, realdeltime);
    if (mSession)
        mSession->Tick(realdeltime);
}

void ZoGame::Release()
{
    HOOK_VOID(this);
    mTableGame.Dispose();
    // The session drops its script functions explicitly, because another Ref may keep the object
    // alive after this one is cleared.
    if (mSession)
        mSession->ReleaseLuaFunction();
    mSession = nullptr;
    // The scripts hear of the release only while ZoLuaMain exists, so the game has to be released
    // before it.
    if (ZoLuaMain* main = ZoLuaMain::Get())
        main->ReleaseGame();
}

void ZoGame::SetLoadType(int type)
{
    HOOK_VOID(this, type);
    mTableGame.GetFunction("SetLoadType").Call(mTableGame, type);
}

bool ZoGame::InitGame()
{
    HOOK(this);
    return mTableGame.GetFunction("InitGame").Call<bool>(mTableGame);
}

void ZoGame::StartLogin(int logoutType)
{
    HOOK_VOID(this, logoutType);
    mTableGame.GetFunction("StartLogin").Call(mTableGame, logoutType);
}

void ZoGame::LogoutGame(int logoutType)
{
    HOOK_VOID(this, logoutType);
    mTableGame.GetFunction("LogoutGame").Call(mTableGame, logoutType);
}

void ZoGame::DoStartLoginWithoutStateChanged()
{
    HOOK_VOID(this);
    mTableGame.GetFunction("DoStartLoginWithoutStateChanged").Call(mTableGame);
}

void ZoGame::DoStartGame(int instid, const engine::vec3& initpos)
{
    HOOK_VOID(this, instid, initpos);
    mTableGame.GetFunction("DoStartGame").Call(mTableGame, instid, initpos);
}

void ZoGame::DoStartLogin(bool stateChanged)
{
    HOOK_VOID(this, stateChanged);
    mTableGame.GetFunction("DoStartLogin").Call(mTableGame, stateChanged);
}

void ZoGame::DoLogoutGame(int logoutType)
{
    HOOK_VOID(this, logoutType);
    mTableGame.GetFunction("DoLogoutGame").Call(mTableGame, logoutType);
}

void ZoGame::DestoryDBDir()
{
    HOOK_VOID();
    engine::Folders::Delete(ZoEngineFileUtil::GetDBDirPath());
}

ZoSession* ZoGame::GetSession() const
{
    HOOK(this);
    return mSession;
}
