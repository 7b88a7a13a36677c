#pragma once

#include "ui/lists/wrappers/zodlgcellviewbase.h"

class DlgFreeTabView;
class DlgFreeView;

/// A list of cells placed by hand, as scripts see it; see DlgFreeView.
class ZoDlgFreeView : public ZoDlgCellViewBase
{
public:
    DlgFreeView* mFreeView() const;
    void InitFreeView(const DelegateCellEvent& createCellCallback, const DelegateCellEvent& selectCellCallback);
};

class ZoDlgFreeTabView : public ZoDlgFreeView
{
public:
    DlgFreeTabView* mFreeTabView() const;
    void InitFreeTabView(const DelegateCellEvent& selectCellCallback);
};
