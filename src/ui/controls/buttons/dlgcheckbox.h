#pragma once

#include "ui/controls/buttons/dlgbutton.h"

/// A button that is on or off. Every click flips it, even one that the button ignores as too fast or takes while it is
/// locked.
class DlgCheckBox : public DlgButton
{
public:
    using DelegateCheckBox = engine::Callback<void(bool isChecked)>;

    SelectChange::List CheckedChanges;
    bool DefaultChecked = false;
    bool isClickSetCheck = true; // whether clicks flip it; true again when the box is created

    /// Sets the state. The looks are set and the callback comes even when the box has that state already.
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
    std::optional<bool> mIsChecked; // none: the default
    DelegateCheckBox mCheckCallback;
};
