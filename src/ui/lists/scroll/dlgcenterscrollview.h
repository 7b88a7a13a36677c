#pragma once

#include "ui/lists/cells/dlgscrollcellsetting.h"
#include "ui/lists/scroll/dlgrecyclescrollview.h"

/// A recycling list that keeps its selected cell on one point. A drag selects the cell that ends nearest to it.
class DlgCenterScrollView : public DlgRecycleScrollView
{
public:
    engine::Ref<engine::Transform> CenterTarget;
    /// Whether cells grow on both axes, and not only along the scroll axis.
    bool isAllScale = true;
    float maxCenterScale = 1.5f;
    /// The scale of the cells at the view's ends. With 0 it is chosen so that the cells in view are together as long as
    /// at their own size.
    float minNormalScale = 0;

    float GetCellNormalMinScale() const;
    /// Half the view's length.
    float GetViewCenterOffset() const;

    void ScrollToCell(int index, bool withAnim = false) override;
    void SelectCell(int index, bool invokeCallback, bool isTweenChange) override;
    void RecenterCell() override;

    bool CheckResourceReference() override;
    void InitSorceCell() override;
    void ChangeView() override;
    void _LateUpdate() override;
    void Describe(engine::Fields& f) override;

protected:
    /// Any cell may be in the middle, though nothing is beside it.
    bool IsAstray() const override { return mCellCount <= 0 && DlgRecycleScrollView::IsAstray(); }

private:
    int mCountBefore = 0; // in the last frame
};

/// The cell of a DlgCenterScrollView. It is largest at the scroll view's origin, and smallest half a view away.
class DlgCenterScrollCell : public DlgScrollCellSetting
{
public:
    using OnCenterOffsetDelegate = engine::Callback<void(float absOffset)>;

    DlgCenterScrollCell();
    ~DlgCenterScrollCell() override;

    /// Sets the callback that hears in every frame how near the cell is: 1 at the centre, 0 at the view's ends.
    void SetOnTrigerCenterOffsetCallback(const OnCenterOffsetDelegate& callback);
    void InitCenterCellScale();

    void OnInit() override;
    void Tick() override;

protected:
    void Dead() override;

private:
    float mMaxScale = 0, mMinScale = 0, mCenterOffset = 0;
    bool mIsHorizontal = false, mIsAllScale = false;
    engine::Ref<engine::UIScrollView> mParentView;
    OnCenterOffsetDelegate mOnTrigerCenterOffsetDelegate;
};
