/*
 * Runs a list whose cells already stand in the layout. Init collects them, numbers and binds them,
 * and passes them to the base class; the creation callback waits until UpdateView, which shows
 * each cell and then lets the callback fill it. The cells are a grid's children or, in manual
 * mode, a stored list that a search by name fills when it is empty. The tab variant works the same
 * way with an empty creation callback, so its cells are shown as the layout has them.
 */
#include "ui/lists/views/dlgfreeview.h"

#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"

namespace
{
const auto freeViewType = engine::Register<DlgFreeView>("DlgFreeView").Base<DlgCellViewBase>();
const auto freeTabViewType = engine::Register<DlgFreeTabView>("DlgFreeTabView").Base<DlgFreeView>();
} // namespace

void DlgFreeView::Init(const DelegateCellEvent& createCellCallback, const DelegateCellEvent& selectCellCallback)
{
    HOOK_VOID(this, createCellCallback, selectCellCallback);
    const engine::Ref<DlgFreeView> keep = this;
    const Cells cells = CollectCells();
    for (int i = 0; i < std::ssize(cells); ++i)
    {
        // A null entry keeps its place, so the cells after it don't move up: if the second of
        // three is null, the others still get indexes 0 and 2. The message counts from one.
        if (!cells[i])
        {
            ZoLogMan::LogError({"DlgFreeView : Init : cellList[i] is null. 第", std::to_string(i + 1),
                                "个cell, DlgCellSetting is missing !!!"
                                "(是不是把不相关的东西拖进Freeview里了, 那个子节点下只允许放Cell)"});
            continue;
        }
        cells[i]->Index(i);
        cells[i]->ParentView(this);
        cells[i]->InitCell(false, false);
    }
    Init(cells, selectCellCallback);
    mCreateCellCallback = createCellCallback;
}

DlgCellViewBase::Cells DlgFreeView::CollectCells()
{
    if (_manualSelectCell)
    {
        // Cells listed in the layout win over the search, and a list once found is used again by
        // later calls until Dead empties it.
        if (_manualCellList.empty())
            _manualCellList = FindCellList();
        if (_manualCellList.empty())
            ZoLogMan::LogError("_manualCellList == null");
        return _manualCellList;
    }
    Cells cells;
    if (!_uiGrid)
        return cells;
    // InitSorceCell hides the cells, so the grid must not leave out inactive children when its
    // list is read.
    _uiGrid->hideInactive = false;
    // A child without a DlgCellSetting still adds a null entry, which Init reports; a null child
    // adds nothing, so later cells move up.
    for (const engine::Ref<engine::Transform>& child : _uiGrid->GetChildList())
        if (child)
            cells.emplace_back(child->Get<DlgCellSetting>());
        else
            ZoLogMan::LogError("DlgFreeView : Init : childList[i] is null");
    return cells;
}

DlgCellViewBase::Cells DlgFreeView::FindCellList() const
{
    HOOK(this);
    const auto candidates = ZoDraxTools::GetComponentsInChildren<DlgCellSetting>(GetNode(), true);
    Cells cells;
    // With a count of 3 and a first index of 1, the numbers sought are 1, 2 and 3. The 64-bit
    // counter keeps the sum with _FirstCellIndex from overflowing, and a count of zero or less
    // gives an empty list.
    for (std::int64_t i = 0; i < std::min(_tabCellCount, MOST_CELLS); ++i)
    {
        const std::string part = _cellNamePre + std::to_string(i + _FirstCellIndex) + _cellNamePost;
        // The name only has to contain the part, and the first candidate that does is taken. A
        // number without a match adds no entry, so a cell's position can be lower than its number
        // suggests.
        const auto found = std::ranges::find_if(candidates, [&](const DlgCellSetting* cell)
                                                { return cell->Name().find(part) != std::string::npos; });
        if (found != candidates.end())
            cells.emplace_back(*found);
    }
    return cells;
}

void DlgFreeView::InitSorceCell()
{
    HOOK_OVER_VOID(DlgCellViewBase::InitSorceCell(), this);
    ForEachCell([](DlgCellSetting& cell, int) { cell.Show(false); });
}

void DlgFreeView::UpdateView(int defaultSelectedIndex)
{
    HOOK_OVER_VOID(DlgCellViewBase::UpdateView(defaultSelectedIndex), this, defaultSelectedIndex);
    const engine::Ref<DlgFreeView> keep = this;
    ++mGeneration;
    const bool isWhole = ForEachCell(
        [this](DlgCellSetting& cell, int position)
        {
            cell.Show(true);
            // A wrapper that is replaced releases the cell, which then no longer answers to touches.
            cell.SetBeforeCreateCellCallback(
                [&cell]
                {
                    if (!cell.IsInited())
                        cell.InitCell(cell.Selected(), true);
                });
            // The receiver may run the callback set above, as
            // ZoDlgCellViewBase::OnCreateCellCallback does once it has a wrapper, so that one must
            // be in place before this call.
            mCreateCellCallback(&cell, position);
        });
    // A stored index of 3 turns -1 into 3 here; an index of 0 or more from the caller is passed on
    // unchanged.
    if (defaultSelectedIndex < 0 && IsCalledUpdateWhenInactive())
        defaultSelectedIndex = mDefaultSelectedIndex; // it keeps the selection, also one that waits for the next show
    if (isWhole)
        DlgCellViewBase::UpdateView(defaultSelectedIndex);
}

void DlgFreeView::ChangeView()
{
    HOOK_OVER_VOID(DlgCellViewBase::ChangeView(), this);
    if (!_uiGrid)
        _uiGrid = ZoDraxTools::GetComponentInChildren<DlgGrid>(GetNode(), true);
    if (!_uiGrid)
        ZoLogMan::LogError("_uiGrid == null");
}

void DlgFreeView::OnRelease()
{
    HOOK_OVER_VOID(DlgCellViewBase::OnRelease(), this);
    DlgCellViewBase::OnRelease();
    mCreateCellCallback = nullptr;
}

void DlgFreeView::Dead()
{
    // Unlike OnRelease, this also lets go of the listed cells.
    mCreateCellCallback = nullptr;
    _manualCellList.clear();
    DlgCellViewBase::Dead();
}

void DlgFreeView::Describe(engine::Fields& f)
{
    DlgCellViewBase::Describe(f);
    f("_uiGrid", _uiGrid);
    f("_manualSelectCell", _manualSelectCell);
    f("_cellNamePre", _cellNamePre);
    f("_cellNamePost", _cellNamePost);
    f("_tabCellCount", _tabCellCount);
    f("_FirstCellIndex", _FirstCellIndex);
    f("_manualCellList", _manualCellList);
}

void DlgFreeTabView::Init(const DelegateCellEvent& selectCellCallback)
{
    HOOK_VOID(this, selectCellCallback);
    DlgFreeView::Init(DelegateCellEvent(), selectCellCallback);
}

void DlgFreeTabView::OnInit()
{
    HOOK_OVER_VOID(DlgFreeView::OnInit(), this);
    DlgFreeView::OnInit();
    NotSelectIfIndexSame(true);
}
