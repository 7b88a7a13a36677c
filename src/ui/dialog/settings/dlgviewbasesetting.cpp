/*
 * Gives a dialog element a one-time set-up, its own shown flag and a rebuild that waits while its
 * node is inactive. A request made in that time only sets a flag, and Enabled turns it into a
 * single rebuild, however many requests came before. Each rebuild ends in the callback, which
 * release and death clear.
 */
#include "ui/dialog/settings/dlgviewbasesetting.h"

#include "script/hook.h"

namespace
{

const auto viewBaseSettingType = engine::Register<DlgViewBaseSetting>("DlgViewBaseSetting").Base<DlgObjectSetting>();

} // namespace

void DlgViewBaseSetting::Init()
{
    HOOK_VOID(this);
    // The flag is set before OnInit runs, so a call of Init from within it returns at once.
    if (std::exchange(mIsInited, true))
        return;
    OnInit();
}

void DlgViewBaseSetting::OnInit()
{
    HOOK_VOID(this);
}

bool DlgViewBaseSetting::Show()
{
    HOOK_OVER(DlgObjectSetting::Show(), this);
    DlgObjectSetting::Show();
    return mIsShow = true;
}

void DlgViewBaseSetting::Hide()
{
    HOOK_OVER_VOID(DlgObjectSetting::Hide(), this);
    DlgObjectSetting::Hide();
    mIsShow = false;
}

void DlgViewBaseSetting::ToggleShow()
{
    HOOK_VOID(this);
    Show(!IsShow());
}

bool DlgViewBaseSetting::IsShow() const
{
    HOOK_OVER(DlgObjectSetting::IsShow(), this);
    return mIsShow;
}

void DlgViewBaseSetting::_TryUpdateView()
{
    HOOK_VOID(this);
    if (!IsShowInHierarchy())
    {
        mIsCalledUpdateWhenInactive = true;
        return;
    }
    // Building or the callback may drop the last other reference to this setting, so one is held
    // until both are done.
    const engine::Ref<DlgViewBaseSetting> keep = this;
    _UpdateView();
    FinishUpdateView();
}

void DlgViewBaseSetting::_UpdateView()
{
    HOOK_VOID(this);
}

void DlgViewBaseSetting::FinishUpdateView()
{
    HOOK_VOID(this);
    mUpdateViewCallback();
}

void DlgViewBaseSetting::SetUpdateViewCallback(engine::Callback<void()> callback)
{
    HOOK_VOID(this, callback);
    mUpdateViewCallback = std::move(callback);
}

void DlgViewBaseSetting::Enabled()
{
    HOOK_OVER_VOID(DlgObjectSetting::Enabled(), this);
    DlgObjectSetting::Enabled();
    // The flag is cleared first; if the node still isn't active in its hierarchy, _TryUpdateView
    // sets it again.
    if (std::exchange(mIsCalledUpdateWhenInactive, false))
        _TryUpdateView();
}

void DlgViewBaseSetting::OnRelease()
{
    HOOK_OVER_VOID(DlgObjectSetting::OnRelease(), this);
    DlgObjectSetting::OnRelease();
    mUpdateViewCallback = nullptr;
}

void DlgViewBaseSetting::Dead()
{
    mUpdateViewCallback = nullptr;
    DlgObjectSetting::Dead();
}
