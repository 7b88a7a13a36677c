#pragma once

#include "ui/lists/scroll/dlgscrollview.h"

/// Its cells, one for each item, go round without end on a DlgGridEndless.
class DlgEndlessScrollView : public DlgScrollView
{
public:
    /// Any cell can come to the start edge.
    void ScrollToCell(int index, bool withAnim = false) override;
    void ChangeView() override;
};

/// Keeps its selected cell on one point. A drag selects the cell that ends nearest to it.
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
};
