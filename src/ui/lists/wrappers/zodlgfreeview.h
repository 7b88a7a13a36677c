#pragma once

#include "ui/lists/wrappers/zodlgcellviewbase.h"

class DlgFreeTabView;
class DlgFreeView;

/// A list of cells placed by hand, as scripts see it; see DlgFreeView.
class ZoDlgFreeView : public ZoDlgCellViewBase
{
public:
    DlgFreeView* mFreeView() const;
    /// Prepares the list. Its cells stay hidden until the first UpdateView.
    void InitFreeView(const DelegateCellEvent& createCellCallback, const DelegateCellEvent& selectCellCallback);
};

class ZoDlgFreeTabView : public ZoDlgFreeView
{
public:
    DlgFreeTabView* mFreeTabView() const;
    /// Prepares the list. Its tabs stay hidden until the first UpdateView.
    void InitFreeTabView(const DelegateCellEvent& selectCellCallback);
};
