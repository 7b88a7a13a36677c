#pragma once

#include "ui/lists/scroll/dlgscrollview.h"

/// A list of headers that open and close as they are selected; see DlgFoldingScrollCellSetting. While a header opens or
/// closes the list can't be dragged, and afterwards it scrolls to an opened one. Only a fit-content grid makes the
/// other cells give way.
class DlgFoldingScrollView : public DlgScrollView
{
public:
    using OnStartExtendDelegate = engine::Callback<void(bool isExtend)>;

    float _foldingTime = 1; // seconds
    bool _scrollToCellOnExtend = true;
    /// Where the first cell ends when it is open.
    engine::vec2 _foldingCellEndPos{0};

    /// Sets the callback for the start of an opening or closing. An empty one changes nothing.
    void SetOnStartExtendCallback(const OnStartExtendDelegate& callback);
    void NotifyStartExtend(bool isExtend);
    virtual void OnExtendFinished(bool isExtend);
    /// Whether the list is filled anew with the same group selected: this stays open or closed, and the list in place.
    bool IsRefreshing() const { return mRefreshes > 0; }
    bool ExistUnfoldingCell() const;
    bool IsLastCellUnfolding() const;

    // These scroll once the folding time is over. A hidden list scrolls to the group after it has come into sight.
    void SelectAndScrollToCell(int index, bool withAnim = false, bool invokeCallback = true) override;
    void DelayScrollToCell(int index, bool withAnim = false);
    void DelayScrollToEnd();
    /// Whether closing that cell would leave room behind the last one.
    bool NeedResetToEnd(int index) const;

    void CenterOnCell(engine::Transform* target, const engine::vec3& worldPos, bool withAnim) override;
    int GetMaxPerRow() const override;
    void GetCellPos(engine::vec2& first, engine::vec2& last) const override;
    void CalcuExtendSize();

    void InitSorceCell() override;
    void ChangeView() override;
    virtual void ChangeFoldingTime();
    void OnInit() override;
    void OnRelease() override;
    void Enabled() override;
    void Disabled() override;
    void Describe(engine::Fields& f) override;

protected:
    void _UpdateView() override;
    void _UpdateCells() override;
    void UpdateCell(DlgCellSetting* cell, int index) override;
    void ChangeCellMaxPerRow() override;
    void Dead() override;

private:
    engine::Steps DelayFinishExtend(bool isExtend);
    engine::Steps DelayScrollToIndex(int index, bool withAnim, float delayTime);
    engine::Steps DelayScrollToBottom(float delayTime);
    engine::Steps FinishExtendLater(bool isExtend);
    engine::Steps ScrollToIndexLater(int index, bool withAnim, float delayTime);
    engine::Steps ScrollToBottomLater(float delayTime);
    bool IsGroupInView(DlgCellSetting& group);

    float mLocalExtendSize = 0;   // how much longer an open cell is
    int mCellMaxPerRowExtend = 0; // the lines that fit beside that extra length
    int mAwaitedGroup = -1;       // the one to which a scroll still waits
    unsigned mFillings = 0;       // a scroll that still waits is dropped when the list is filled anew
    std::int32_t mRefreshes = 0;
    OnStartExtendDelegate mOnStartExtendCallback;
};

/// A folding list that differs only in its wrapper.
class DlgFoldingFitContentScrollView : public DlgFoldingScrollView
{
};
