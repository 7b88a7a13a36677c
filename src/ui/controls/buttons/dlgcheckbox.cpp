/*
 * Keeps an on/off state on top of a button and shows it through a list of look changes. Clicks,
 * scripts and the default all end in SetChecked, which stores the state, applies the list and then
 * tells the callback if asked to. Until something has set the state, IsChecked answers with
 * DefaultChecked.
 */
#include "ui/controls/buttons/dlgcheckbox.h"

#include "engine/core/fields.h"
#include "engine/widgets/uiwidget.h"
#include "script/hook.h"

namespace
{
const auto registeredCheckBox = engine::Register<DlgCheckBox>("DlgCheckBox").Base<DlgButton>();
} // namespace

void DlgCheckBox::SetChecked(bool isChecked, bool invokeCallback)
{
    HOOK_VOID(this, isChecked, invokeCallback);
    // Stored before the looks and the callback, so that code run by either gets the new state from
    // IsChecked.
    mIsChecked = isChecked;
    SelectChange::ApplyClickChanges(CheckedChanges, isChecked);
    for (const engine::Ref<SelectChange>& change : CheckedChanges) // a gray box stays gray in every colour
        if (auto* widget = change && change->_target ? change->_target->Get<engine::UIWidget>() : nullptr;
            widget && widget->IsGray())
            widget->SetGray(true);
    if (invokeCallback)
        mCheckCallback(isChecked);
}

bool DlgCheckBox::IsChecked() const
{
    HOOK(this);
    return mIsChecked.value_or(DefaultChecked);
}

void DlgCheckBox::SetDefaultChecked()
{
    HOOK_VOID(this);
    // Without the callback, so creating a box does not look like a user's choice to its listener.
    SetChecked(DefaultChecked, false);
}

void DlgCheckBox::SetOnCheckCallback(const DelegateCheckBox& callback)
{
    HOOK_VOID(this, callback);
    mCheckCallback = callback;
}

void DlgCheckBox::OnClick()
{
    HOOK_OVER_VOID(DlgButton::OnClick(), this);
    // The base click may run code that drops the last reference to this box, and its members are
    // still used afterwards.
    const engine::Ref<DlgCheckBox> keep = this;
    DlgButton::OnClick();
    if (isClickSetCheck)
        SetChecked(!IsChecked());
}

void DlgCheckBox::Created()
{
    HOOK_OVER_VOID(DlgButton::Created(), this);
    DlgButton::Created();
    if (!mIsChecked) // a script may set a box before it is first shown
        SetDefaultChecked();
    isClickSetCheck = true;
}

void DlgCheckBox::OnRelease()
{
    HOOK_OVER_VOID(DlgButton::OnRelease(), this);
    DlgButton::OnRelease();
    mCheckCallback = {};
}

void DlgCheckBox::Dead()
{
    mCheckCallback = {};
    CheckedChanges.clear();
    DlgButton::Dead();
}

void DlgCheckBox::Describe(engine::Fields& f)
{
    DlgButton::Describe(f);
    f("CheckedChanges", CheckedChanges);
    f("DefaultChecked", DefaultChecked);
    f("isClickSetCheck", isClickSetCheck);
}
