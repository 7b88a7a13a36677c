#pragma once

#include "ui/controls/buttons/dlgbutton.h"
#include "ui/dialog/object/zodlgviewbase.h"

/// A button as scripts see it; see DlgButton.
class ZoDlgButton : public ZoDlgViewBase, public ZoDlgIState
{
public:
    using ButtonDelegate = DlgButton::ButtonDelegate;

    void SetOnClickCallback(const ButtonDelegate& callback);
    void SetOnDoubleClickCallback(const ButtonDelegate& callback);
    void SetOnClickLockCallback(const DlgButton::ButtonLockDelegate& callback, const script::Value& data);
    void SetOnPressDownCallback(const ButtonDelegate& callback);
    void SetOnPressUpCallback(const ButtonDelegate& callback);
    void SetOnPressUpDetailCallback(const DlgButton::ButtonDetailDelegate& callback);
    void SetOnLongPressCallback(const ButtonDelegate& callback);
    void SetKeepPressTickCallback(const ButtonDelegate& callback);
    void SetOnDragOutSelfCallback(const ButtonDelegate& callback);
    void SetOnDragOverSelfCallback(const ButtonDelegate& callback);

    // These only raise the event: the button's look does not change.
    void SimulateClick();
    void SimulatePressDown();
    void SimulatePressUp(bool isOnBtn);

    virtual void SetEnable(bool isEnable, bool setGray = true);
    virtual bool IsEnable() const;
    /// Locks the button's clicks, and then tells its script whether the button shows.
    void LockClick(DlgButton::LockType lockType);
    /// Takes the last lock back, and then tells the button's script whether it shows.
    void UnlockClick();
    void SetGray(bool isGray) override;
    bool IsGray() const override;
    void SetHighlight(bool isHighlight) override;
    bool IsHighlight() const override;

    void ShowRedPoint(bool isShow, DlgButton::RedPointType type = DlgButton::RedPointType::Red);
    DlgButton::RedPointType GetRedPointType() const;
    bool IsRedPointNodeShow() const;
    void ShowSurroundEffect(bool isShow);
    void SetCustomState(DlgButton::CustomChangesState state);
    DlgButton::CustomChangesState GetCustomState() const;

protected:
    DlgButton* mButton() const { return Wrapped<DlgButton>(); }
};
