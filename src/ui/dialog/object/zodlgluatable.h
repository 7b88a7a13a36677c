#pragma once

#include "script/table.h"

#include <array>
#include <optional>

/// A dialog object's script table, and the calls of its "_CS_" functions. No call fails: a missing function and a
/// script error are logged, and the answer is false or empty.
class ZoDlgLuaTable : public engine::Counted
{
public:
    enum class DlgMethod
    {
        _CS_OnCreate,
        _CS_OnInit,
        _CS_OnShow,
        _CS_OnPostInit,
        _CS_OnHide,
        _CS_OnRelease,
        _CS_GetCellLuaFileName,
        _CS_OnClickCell,
        _CS_OnSelected,
        _CS_OnDefaultTweenFinish,
        _CS_ResetCameraLayer,
        _CS_OnEachAnchorUpdated,
        _CS_IsShowOnCreateError,
        _CS_OnIsShowChanged,
        _CS_OnIsShowInHierarchyChanged,
        _CS_OnClickOuterArea,
        _CS_UpdateView,
        _CS_OnTexturesLoaded,
        _CS_ResetCell,
        _CS_OnScreenSizeChanged
    };

    void SetTable(script::Table table);
    const script::Table& GetTable() const { return mTable; }

    void OnCreate();
    void OnInit();
    void OnShow();
    void OnPostInit();
    void OnHide();
    void OnRelease();
    std::string GetCellLuaFileName();
    void OnClickCell();
    void OnSelected(bool isSelected);
    void OnDefaultTweenFinish();
    void ResetCameraLayer();
    void OnEachAnchorUpdated();
    bool IsShowOnCreateError();
    void OnIsShowChanged(bool isShow, bool isActiveShowOrHide);
    void OnIsShowInHierarchyChanged(bool isShow);
    /// Tells the script of a touch outside the dialog; true keeps the dialog open.
    bool OnClickOuterArea();
    void _UpdateView();
    void OnTexturesLoaded();
    void ResetCell();
    void OnScreenSizeChanged();

    void CallFunc(DlgMethod method);
    void CallFuncWithBool(DlgMethod method, bool flag);
    void CallFuncWithTwoBools(DlgMethod method, bool flag1, bool flag2);
    bool CallFuncReturnBool(DlgMethod method);
    std::string CallFuncReturnString(DlgMethod method);
    /// The table's function for an event. It is looked up once, so one that is missing then stays missing. Throws when
    /// the field holds something else.
    script::Function GetLuaFunction(DlgMethod method);

    /// Lets go of the table at once, and of its functions with the next DisposeLuaFunctions.
    void Release();
    static void DisposeLuaFunctions();

private:
    static constexpr std::size_t METHODS = static_cast<std::size_t>(DlgMethod::_CS_OnScreenSizeChanged) + 1;

    template <class R, class... A>
    R Call(DlgMethod method, A... arguments);

    static inline std::vector<script::Function> msToDisposeFunctions;

    script::Table mTable;
    std::array<std::optional<script::Function>, METHODS> mLuaFuncDic;
};
