/*
 * Makes a one-line grid list of tabs out of a list of names. Init stores the names first, because
 * the creation callback that it hands to the grid list reads them by index as each cell is made.
 */
#include "ui/lists/views/dlgtabview.h"

#include "script/hook.h"
#include "ui/lists/cells/dlgtabcellsetting.h"

namespace
{
const auto tabViewType = engine::Register<DlgTabView>("DlgTabView").Base<DlgGridView>();
} // namespace

void DlgTabView::Init(const std::vector<std::string>& tabNames, const DelegateCellEvent& selectCellCallback)
{
    HOOK_VOID(this, tabNames, selectCellCallback);
    _tabNames = tabNames;
    Init(static_cast<int>(_tabNames.size()), {this, &DlgTabView::OnCreateGridCell}, selectCellCallback);
}

void DlgTabView::OnCreateGridCell(DlgCellSetting* item, int index)
{
    HOOK_VOID(this, item, index);
    // A cell of another class, or an index beyond the names, gets no text, but its before-create
    // callback still runs.
    if (auto* const tab = dynamic_cast<DlgTabCellSetting*>(item); tab && index >= 0 && index < std::ssize(_tabNames))
        tab->Init(_tabNames[index]);
    if (item)
        item->InvokeBeforeCreateCellCallback();
}

void DlgTabView::OnInit()
{
    HOOK_OVER_VOID(DlgGridView::OnInit(), this);
    DlgGridView::OnInit();
    NotSelectIfIndexSame(true);
}

void DlgTabView::ChangeView()
{
    HOOK_OVER_VOID(DlgGridView::ChangeView(), this);
    DlgGridView::ChangeView();
    // Set after the base call, so the row count from the layout doesn't matter.
    _rowCount = 1;
}

void DlgTabView::Describe(engine::Fields& f)
{
    DlgGridView::Describe(f);
    f("_tabNames", _tabNames);
}
