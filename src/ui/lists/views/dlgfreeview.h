#pragma once

#include "ui/lists/grids/dlggrid.h"
#include "ui/lists/views/dlgcellviewbase.h"

/// A list of cells that the layout's author has placed: the children of a grid, those listed, or those whose names
/// have a running number.
class DlgFreeView : public DlgCellViewBase
{
public:
    engine::Ref<DlgGrid> _uiGrid;
    bool _manualSelectCell = false; // whether the cells are listed or found by name, instead of a grid's children
    Cells _manualCellList;
    std::string _cellNamePre = "CellNamePre", _cellNamePost = "CellNamePost";
    int _tabCellCount = 5, _FirstCellIndex = 0;

    using DlgCellViewBase::Init;
    /// The cells stay hidden until the first update.
    void Init(const DelegateCellEvent& createCellCallback, const DelegateCellEvent& selectCellCallback);
    Cells FindCellList() const;

    void UpdateView(int defaultSelectedIndex) override;
    void InitSorceCell() override;
    void ChangeView() override;
    void OnRelease() override;
    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    Cells CollectCells();

    DelegateCellEvent mCreateCellCallback;
};

/// A free list of tabs. Selecting the selected one again does nothing.
class DlgFreeTabView : public DlgFreeView
{
public:
    using DlgFreeView::Init;
    void Init(const DelegateCellEvent& selectCellCallback);
    void OnInit() override;
};
