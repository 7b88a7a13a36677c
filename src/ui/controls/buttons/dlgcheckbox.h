#pragma once

#include "ui/controls/buttons/dlgbutton.h"

/// A button that is on or off. Every click flips it, also one that the button itself drops or takes as locked.
class DlgCheckBox : public DlgButton
{
public:
    using DelegateCheckBox = engine::Callback<void(bool isChecked)>;

    SelectChange::List CheckedChanges;
    bool DefaultChecked = false;
    bool isClickSetCheck = true; // on again when it is created

    /// Also for the state that it has already.
    void SetChecked(bool isChecked, bool invokeCallback = true);
    bool IsChecked() const;
    void SetDefaultChecked();
    void SetOnCheckCallback(const DelegateCheckBox& callback);

    void OnClick() override;
    void OnRelease() override;
    void Created() override;
    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    bool mIsChecked = false;
    DelegateCheckBox mCheckCallback;
};
