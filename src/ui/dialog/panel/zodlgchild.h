#pragma once

#include "ui/dialog/object/zodlginitbase.h"
#include "ui/dialog/uitypes.h"

class DlgChildSetting;

/// A dialog that is shown, hidden and closed by itself: a sub-dialog, and the base of a panel. A show or hide is
/// "active" when its owner asked for it, and not when the exclusion rules did.
class ZoDlgChild : public ZoDlgInitBase
{
public:
    using ChildCall = engine::Callback<void(ZoDlgChild*)>;
    /// Called after every show of any dialog.
    static inline ChildCall CallOnShow;

    using ZoDlgObjectBase::name;
    /// The name that the node had at the first call; later changes do not count.
    std::string name() const override;
    std::string GetLuaFileName() const override;
    DlgChildSetting* mSetting() const;
    bool IsSameSetting(const DlgChildSetting* childSetting) const;
    bool IsPanel() const;
    bool AllowUIReject() const;
    void AllowUIReject(bool allow);

    // Only the first of these calls counts, until the dialog is reset.
    virtual void InitDialog();
    void InitDialogWithPanel(ZoDlgPanel* parentPanel);
    void Reset() override;

    using ZoDlgObjectBase::Show;
    /// Shows the dialog; false when the exclusion rules refuse it.
    bool Show() override;
    /// Shows a dialog for the exclusion rules, which had hidden it.
    bool Recover();
    virtual bool ActiveShow(bool isActiveShow);
    void Hide() override;
    /// Hides the dialog for the exclusion rules.
    void Reject();
    void ActiveHide(bool isActiveHide);
    bool IsShow() const override;
    void ChangeIsShow(bool isShow, bool isActiveShowOrHide);
    void SetIsActiveHide(bool isActiveHide);
    bool IsActiveHide() const;
    void SetIsActiveShow(bool isActiveShow);
    bool IsActiveShow() const;
    virtual void Close();
    virtual bool IsClosed() const;

    virtual void SetCameraLayer(DlgCamLayer cameraLayer);
    bool IsSameCameraLayer(DlgCamLayer cameraLayer) const;
    DlgCamLayer GetCameraLayer() const;
    /// Asks the dialog's script for the camera.
    virtual void ResetCameraLayer();

    void OnCreateInternal() override;
    void HandleOnShowInCreate() override;
    void OnInit() override;
    void OnPostInit() override;
    void HandleOnHideInRelease() override;
    void OnRelease() override;
    // These remember whether the node was active when the dialog was made, and restore that, since a cached layout is
    // used again.
    void SaveOnCreateState();
    void RecoverOnCreateState();

protected:
    bool mIsInited = false, mIsShow = false, mIsClosed = false;

private:
    void RefuseShow(bool isActiveShow);

    DlgCamLayer mCamLayer{};
    mutable std::string mCachedName;
    int mShows = 0; // with the refused ones, so that a hide can tell that a script has asked for it again meanwhile
    bool mIsShowSelfOnCreate = false;
    bool mIsActiveHide = true, mIsActiveShow = true;
};
