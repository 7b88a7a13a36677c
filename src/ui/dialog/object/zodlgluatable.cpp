/*
 * Forwards a dialog object's events to the functions of its Lua table, which are found by name. An
 * event method hands its DlgMethod value to one of the CallFunc variants, which fixes the
 * arguments and the return type and ends in the Call template. Call gets the function from
 * GetLuaFunction, which remembers one result per event, and runs it with the table as its first
 * argument. SetTable has to come first, because without a table an event logs nothing and gives
 * false or an empty string. Release gives up the table, and moves the remembered functions to a
 * list shared by all instances until DisposeLuaFunctions empties it.
 */
#include "ui/dialog/object/zodlgluatable.h"

#include "diagnostics/zologman.h"
#include "script/state.h"

namespace
{

/// The names of the functions, in the order of DlgMethod.
constexpr const char* METHOD_NAMES[] = {"_CS_OnCreate",
                                        "_CS_OnInit",
                                        "_CS_OnShow",
                                        "_CS_OnPostInit",
                                        "_CS_OnHide",
                                        "_CS_OnRelease",
                                        "_CS_GetCellLuaFileName",
                                        "_CS_OnClickCell",
                                        "_CS_OnSelected",
                                        "_CS_OnDefaultTweenFinish",
                                        "_CS_ResetCameraLayer",
                                        "_CS_OnEachAnchorUpdated",
                                        "_CS_IsShowOnCreateError",
                                        "_CS_OnIsShowChanged",
                                        "_CS_OnIsShowInHierarchyChanged",
                                        "_CS_OnClickOuterArea",
                                        "_CS_UpdateView",
                                        "_CS_OnTexturesLoaded",
                                        "_CS_ResetCell",
                                        "_CS_OnScreenSizeChanged"};

} // namespace

// R() stands for every failure: no table, no such function, or a std::exception from the lookup or
// from the script. Callers thus cannot tell a failure from a script that really answers false or
// "".
template <class R, class... A>
R ZoDlgLuaTable::Call(DlgMethod method, A... arguments)
{
    const script::Table table = mTable; // the function may release it
    if (!table)
        return R();
    try
    {
        // The function comes back by value, so this handle stays when the script releases the
        // object during the call and the remembered functions are moved away.
        if (const script::Function function = GetLuaFunction(method))
            return function.Call<R>(table, arguments...);
        // A missing function is remembered as an empty one, so this is logged again with each call
        // of the event.
        ZoLogMan::LogError({"No function found : ", METHOD_NAMES[static_cast<std::size_t>(method)]});
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception);
    }
    return R();
}

// An entry has three states: unset when the event has not been looked up, set but empty when the
// table has no such function, and set with the function. For example, _CS_OnShow has the value 2,
// so entry 2 goes with the third name.
script::Function ZoDlgLuaTable::GetLuaFunction(DlgMethod method)
{
    HOOK(this, method);
    const auto place = static_cast<std::size_t>(method);
    // The at() checks the range, so the plain indexing after it needs no check of its own. If
    // GetFunction throws, nothing is assigned, and the next call looks again.
    if (!mLuaFuncDic.at(place))
        mLuaFuncDic[place] = mTable.GetFunction(METHOD_NAMES[place]);
    return *mLuaFuncDic[place];
}

// Leaves the remembered functions as they are, so an instance should serve a single table.
// ZoDlgObject::SetLuaTable makes a new instance for each.
void ZoDlgLuaTable::SetTable(script::Table table)
{
    HOOK_VOID(this, table);
    mTable = std::move(table);
}

void ZoDlgLuaTable::Release()
{
    HOOK_VOID(this);
    for (std::optional<script::Function>& function : mLuaFuncDic)
    {
        // Unset and empty entries hold nothing to dispose of, so they stay out of the list.
        if (function && *function)
            msToDisposeFunctions.push_back(std::move(*function));
        // Without the reset the entry would still count as looked up, though its function has been
        // moved out.
        function.reset();
    }
    mTable.Dispose();
}

// Nothing else empties the shared list, so it grows with each released table until this is called.
// The list has no lock of its own.
void ZoDlgLuaTable::DisposeLuaFunctions()
{
    HOOK_VOID();
    msToDisposeFunctions.clear();
}

void ZoDlgLuaTable::CallFunc(DlgMethod method)
{
    HOOK_VOID(this, method);
    Call<void>(method);
}

void ZoDlgLuaTable::CallFuncWithBool(DlgMethod method, bool flag)
{
    HOOK_VOID(this, method, flag);
    Call<void>(method, flag);
}

void ZoDlgLuaTable::CallFuncWithTwoBools(DlgMethod method, bool flag1, bool flag2)
{
    HOOK_VOID(this, method, flag1, flag2);
    Call<void>(method, flag1, flag2);
}

bool ZoDlgLuaTable::CallFuncReturnBool(DlgMethod method)
{
    HOOK(this, method);
    return Call<bool>(method);
}

std::string ZoDlgLuaTable::CallFuncReturnString(DlgMethod method)
{
    HOOK(this, method);
    return Call<std::string>(method);
}

// The events

void ZoDlgLuaTable::OnCreate()
{
    HOOK_VOID(this);
    CallFunc(DlgMethod::_CS_OnCreate);
}

void ZoDlgLuaTable::OnInit()
{
    HOOK_VOID(this);
    CallFunc(DlgMethod::_CS_OnInit);
}

void ZoDlgLuaTable::OnShow()
{
    HOOK_VOID(this);
    CallFunc(DlgMethod::_CS_OnShow);
}

void ZoDlgLuaTable::OnPostInit()
{
    HOOK_VOID(this);
    CallFunc(DlgMethod::_CS_OnPostInit);
}

void ZoDlgLuaTable::OnHide()
{
    HOOK_VOID(this);
    CallFunc(DlgMethod::_CS_OnHide);
}

// Has to come before Release, which disposes of the table that should hear of it.
// ZoDlgObject::Release keeps this order.
void ZoDlgLuaTable::OnRelease()
{
    HOOK_VOID(this);
    CallFunc(DlgMethod::_CS_OnRelease);
}

void ZoDlgLuaTable::OnClickCell()
{
    HOOK_VOID(this);
    CallFunc(DlgMethod::_CS_OnClickCell);
}

void ZoDlgLuaTable::OnDefaultTweenFinish()
{
    HOOK_VOID(this);
    CallFunc(DlgMethod::_CS_OnDefaultTweenFinish);
}

void ZoDlgLuaTable::ResetCameraLayer()
{
    HOOK_VOID(this);
    CallFunc(DlgMethod::_CS_ResetCameraLayer);
}

void ZoDlgLuaTable::OnEachAnchorUpdated()
{
    HOOK_VOID(this);
    CallFunc(DlgMethod::_CS_OnEachAnchorUpdated);
}

void ZoDlgLuaTable::_UpdateView()
{
    HOOK_VOID(this);
    CallFunc(DlgMethod::_CS_UpdateView);
}

void ZoDlgLuaTable::OnTexturesLoaded()
{
    HOOK_VOID(this);
    CallFunc(DlgMethod::_CS_OnTexturesLoaded);
}

void ZoDlgLuaTable::ResetCell()
{
    HOOK_VOID(this);
    CallFunc(DlgMethod::_CS_ResetCell);
}

void ZoDlgLuaTable::OnScreenSizeChanged()
{
    HOOK_VOID(this);
    CallFunc(DlgMethod::_CS_OnScreenSizeChanged);
}

void ZoDlgLuaTable::OnSelected(bool isSelected)
{
    HOOK_VOID(this, isSelected);
    CallFuncWithBool(DlgMethod::_CS_OnSelected, isSelected);
}

void ZoDlgLuaTable::OnIsShowChanged(bool isShow, bool isActiveShowOrHide)
{
    HOOK_VOID(this, isShow, isActiveShowOrHide);
    CallFuncWithTwoBools(DlgMethod::_CS_OnIsShowChanged, isShow, isActiveShowOrHide);
}

void ZoDlgLuaTable::OnIsShowInHierarchyChanged(bool isShow)
{
    HOOK_VOID(this, isShow);
    CallFuncWithBool(DlgMethod::_CS_OnIsShowInHierarchyChanged, isShow);
}

// A script without this function counts as answering false, while ZoDlgObject answers true when it
// has no table at all.
bool ZoDlgLuaTable::IsShowOnCreateError()
{
    HOOK(this);
    return CallFuncReturnBool(DlgMethod::_CS_IsShowOnCreateError);
}

bool ZoDlgLuaTable::OnClickOuterArea()
{
    HOOK(this);
    return CallFuncReturnBool(DlgMethod::_CS_OnClickOuterArea);
}

std::string ZoDlgLuaTable::GetCellLuaFileName()
{
    HOOK(this);
    return CallFuncReturnString(DlgMethod::_CS_GetCellLuaFileName);
}
