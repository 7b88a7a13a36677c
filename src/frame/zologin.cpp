/*
 * Keeps the single login object and forwards its calls to a script table, which is passed along as
 * self. CreateInstance needs ZoLuaMain to exist already, since the constructor fetches the table
 * from it just once.
 */
#include "frame/zologin.h"

#include "frame/retire.h"
#include "frame/zoluamain.h"
#include "script/hook.h"
#include "script/state.h"

ZoLogin* ZoLogin::CreateInstance()
{
    HOOK();
    if (!mInstance)
        mInstance.reset(new ZoLogin);
    return mInstance.get();
}

void ZoLogin::ReleaseInstance()
{
    HOOK_VOID();
    if (!mInstance)
        return;
    // Script references are dropped now, whatever Retire does with the object's memory.
    mInstance->Release();
    Retire(std::move(mInstance));
}

ZoLogin::ZoLogin()
{
    if (ZoLuaMain* main = ZoLuaMain::Get())
        mTableLogin = main->GetLogin();
    // Looked up once and kept, which spares Tick a search by name each time.
    mTickFunction = mTableLogin.GetFunction("Tick");
}

void ZoLogin::InitLogin()
{
    HOOK_VOID(this);
    mTableLogin.GetFunction("InitLogin").Call(mTableLogin);
}

void ZoLogin::OnEndLoginState()
{
    HOOK_VOID(this);
    mTableLogin.GetFunction("OnEndLoginState").Call(mTableLogin);
}

void ZoLogin::StartLoginState()
{
    HOOK_VOID(this);
    mTableLogin.GetFunction("StartLoginState").Call(mTableLogin);
}

void ZoLogin::Tick(std::uint32_t deltime)
{
    HOOK_VOID(this, deltime);
    mTickFunction.Call(mTableLogin, deltime);
}

void ZoLogin::Release()
{
    HOOK_VOID(this);
    mTickFunction.Dispose();
    mTableLogin.Dispose();
}

ZoLogin* ZoLogin::Get()
{
    HOOK();
    return mInstance.get();
}
