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
    /// After every show of any dialog.
    static inline ChildCall CallOnShow;

    using ZoDlgObjectBase::name;
    /// The node's, as it was first read.
    std::string name() const override;
    std::string GetLuaFileName() const override;
    DlgChildSetting* mSetting() const;
    bool IsSameSetting(const DlgChildSetting* childSetting) const;
    bool IsPanel() const;
    bool AllowUIReject() const;
    void AllowUIReject(bool allow);

    // Both only once until it is reset.
    virtual void InitDialog();
    void InitDialogWithPanel(ZoDlgPanel* parentPanel);
    void Reset() override;

    using ZoDlgObjectBase::Show;
    /// False when the exclusion rules refuse it.
    bool Show() override;
    bool Recover();
    virtual bool ActiveShow(bool isActiveShow);
    void Hide() override;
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
    /// Its script chooses.
    virtual void ResetCameraLayer();

    void OnCreateInternal() override;
    void HandleOnShowInCreate() override;
    void OnInit() override;
    void OnPostInit() override;
    void HandleOnHideInRelease() override;
    void OnRelease() override;
    /// A cached layout is used again as it was made.
    void SaveOnCreateState();
    void RecoverOnCreateState();

protected:
    bool mIsInited = false, mIsShow = false, mIsClosed = false;

private:
    void RefuseShow(bool isActiveShow);

    DlgCamLayer mCamLayer{};
    mutable std::string mCachedName;
    int mShows = 0; // so that a hide can tell that a script has hidden and shown it meanwhile
    bool mIsShowSelfOnCreate = false;
    bool mIsActiveHide = true, mIsActiveShow = true;
};
