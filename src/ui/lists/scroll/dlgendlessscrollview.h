#pragma once

#include "ui/lists/scroll/dlgscrollview.h"

/// A list that goes round without end on a DlgGridEndless, with one cell for each item.
class DlgEndlessScrollView : public DlgScrollView
{
public:
    /// Brings a cell to the start edge, which any cell can reach.
    void ScrollToCell(int index, bool withAnim = false) override;
    void SetToPos(float pos) override;

    void _UpdateCells() override;
    void Reposition() override;
    void _LateUpdate() override;
    void ChangeView() override;

protected:
    /// Whether its cells go round. Those that the view has room for stand still, in their order.
    virtual bool GoesRound() const { return LineCount() > GetMaxPerRow(); }

private:
    int mCellsInRound = 0;
    float mRoundStart = 0; // the first cell's place in the last layout
};

/// An endless list that keeps its selected cell on one point. A drag selects the cell that ends nearest to it.
class DlgEndlessCenterScrollView : public DlgEndlessScrollView
{
public:
    engine::Ref<engine::Transform> CenterTarget;

    void ScrollToCell(int index, bool withAnim = false) override;
    void SelectCell(int index, bool invokeCallback, bool isTweenChange) override;
    void RecenterCell() override;

    bool CheckResourceReference() override;
    void ChangeView() override;
    void Describe(engine::Fields& f) override;

protected:
    bool GoesRound() const override { return true; }
};
