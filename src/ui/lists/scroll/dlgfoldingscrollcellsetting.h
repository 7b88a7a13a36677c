#pragma once

#include "ui/lists/cells/dlgscrollcellsetting.h"

/// A header with a content that grows out of it when it is selected. Any later change of its selection closes it.
class DlgFoldingScrollCellSetting : public DlgScrollCellSetting
{
public:
    using OnEctendDelegate = engine::Callback<void(bool isExtend)>;

    /// The content, with a scale and an alpha tweener on it; null: the node "Tween".
    engine::Ref<engine::Transform> _tweenTrans;
    bool _enableFolding = true;

    // Whether the cell is closed, and whether its last opening or closing has ended. Writing these moves nothing.
    bool IsFolding() const { return mIsFolding; }
    void IsFolding(bool value) { mIsFolding = value; }
    bool IsFoldingFinished() const { return mIsFoldingFinish; }
    void IsFoldingFinished(bool value) { mIsFoldingFinish = value; }
    void SetFoldingTime(float foldingTime);
    /// The callback hears true when the cell opens, and false when it closes.
    void SetOnExtendCallback(const OnEctendDelegate& callback);

    void OnSelected(bool isSelected) override;
    void ChangeFoldState(bool isSelected = true);
    virtual void OnExtend(bool isExtend);
    void OnExtendFinished(bool isExtend);
    void PlayExtendTween(bool isForward);
    void PlayTweenCallback();
    void ShowTweenObj(bool isShow);
    /// Leaves the content as its tween would.
    void SkipTween();

    void Renew() override;
    void OnInit() override;
    void OnRelease() override;
    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    void Open();
    void Close();

    engine::Ref<engine::UITweener> mTweenAlpha, mTweenScale;
    bool mIsFolding = true, mIsFoldingFinish = false;
    float mFoldingTime = 0;
    OnEctendDelegate mOnExtendDelegate;
};

/// A folding cell that differs only in its wrapper.
class DlgFoldingFitContentScrollCellSetting : public DlgFoldingScrollCellSetting
{
};
