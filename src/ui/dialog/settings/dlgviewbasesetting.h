#pragma once

#include "ui/dialog/settings/dlgobjectsetting.h"

/// The setting of an element that builds its content anew on request.
class DlgViewBaseSetting : public DlgObjectSetting
{
public:
    /// Prepares the view. Only the first call counts.
    void Init();
    virtual void OnInit();
    bool IsInited() const { return mIsInited; }

    using DlgObjectSetting::Show;
    bool Show() override;
    void Hide() override;
    void ToggleShow();
    /// Whether the view was last shown or hidden through Show and Hide, whatever its node's state is.
    bool IsShow() const override;

    /// Builds the content anew: at once when the node is active, else once when it next is.
    void _TryUpdateView();
    virtual void _UpdateView();
    void FinishUpdateView();
    void SetUpdateViewCallback(engine::Callback<void()> callback);
    bool IsCalledUpdateWhenInactive() const { return mIsCalledUpdateWhenInactive; }

    void Enabled() override;
    void OnRelease() override;

protected:
    void Dead() override;

    bool mIsInited = false, mIsShow = false, mIsCalledUpdateWhenInactive = false;

private:
    engine::Callback<void()> mUpdateViewCallback;
};
