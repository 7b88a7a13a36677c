/*
 * Makes a list with many items but few cells look to scripts like an ordinary list. Only wrappers
 * in use are kept in mCellList; RecordCell adds them and weeds out replaced ones, while InitView
 * and SetCellCount drop those that no longer belong. Lookups go from item number to cell, then to
 * its wrapper, and succeed only if that wrapper is still listed. The order in mCellList is
 * therefore no guide to item numbers.
 */
#include "ui/lists/scroll/wrappers/zodlgrecyclescrollview.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/lists/scroll/dlgrecyclescrollview.h"

namespace
{

const auto recycleViewWrappers =
    WrapperClass<ZoDlgRecycleScrollView, ZoDlgScrollView>("ZoDialog.ZoDlgRecycleScrollView")
        .OfSetting<DlgRecycleScrollView>("DlgRecycleScrollView");

constexpr int MOST_LISTED_ITEMS = 1000000; // a wild count must not take all memory

} // namespace

FORWARD_VIEW(ZoDlgRecycleScrollView, mRecycleScrollView, DlgRecycleScrollView)
FORWARD_QUERY_AS(ZoDlgRecycleScrollView, mRecycleScrollView, bool, IsCellExist, (int index), IsCellExist(index), false,
                 index)
FORWARD_QUERY(ZoDlgRecycleScrollView, mRecycleScrollView, int, GetCreateCellCount, 0)
FORWARD_AS(ZoDlgRecycleScrollView, mRecycleScrollView, SetcustomCreateRow, (int num), customCreateRow = num, num)

void ZoDlgRecycleScrollView::InitView(int cellCount, const DelegateCellEvent& createCellCallback,
                                      const DelegateCellEvent& selectCellCallback)
{
    HOOK_OVER_VOID(ZoDlgScrollView::InitView(cellCount, createCellCallback, selectCellCallback), this, cellCount,
                   createCellCallback, selectCellCallback);
    // Wrappers from an earlier start must go before the base builds the new list, or they would
    // still count as listed.
    if (mCellList)
        mCellList->clear();
    ZoDlgScrollView::InitView(cellCount, createCellCallback, selectCellCallback);
}

void ZoDlgRecycleScrollView::SetCellCount(int cellCount)
{
    HOOK_OVER_VOID(ZoDlgScrollView::SetCellCount(cellCount), this, cellCount);
    // Drops the wrappers of items past the new end before the base applies the count. With
    // cellCount 10, a wrapper at place 10 goes and one at place 9 stays.
    if (const DlgRecycleScrollView* const view = mRecycleScrollView(); view && mCellList)
        std::erase_if(*mCellList, [&](const engine::Ref<ZoDlgCell>& listed)
                      { return view->PlaceOf(listed->Index()) >= cellCount; });
    ZoDlgScrollView::SetCellCount(cellCount);
}

ZoDlgCell* ZoDlgRecycleScrollView::ListedWrapperOf(const DlgCellSetting* cellSetting) const
{
    ZoDlgCell* const cell = WrapperOf(cellSetting);
    // Compares by identity, since a cell can still have a wrapper that was taken off the list.
    return cell && mCellList && std::ranges::count(*mCellList, cell, &engine::Ref<ZoDlgCell>::Get) ? cell : nullptr;
}

ZoDlgCell* ZoDlgRecycleScrollView::GetCell(int index) const
{
    HOOK_OVER(ZoDlgScrollView::GetCell(index), this, index);
    // The caller counts items while the view's GetCell wants an object index, so the number is
    // translated first.
    const DlgRecycleScrollView* const view = mRecycleScrollView();
    return view ? ListedWrapperOf(view->GetCell(view->RealIndexToObjIndex(index))) : nullptr;
}

std::optional<ZoDlgCellViewBase::Cells> ZoDlgRecycleScrollView::GetCellList() const
{
    HOOK_OVER(ZoDlgScrollView::GetCellList(), this);
    const DlgRecycleScrollView* const view = mRecycleScrollView();
    // Without a view there are no places to work out, so the stored list is returned as it is,
    // empty optional included.
    if (!view || !mCellList)
        return mCellList;
    // One entry for each item: 500 items on 8 cells give 500 entries, mostly null. A negative
    // count becomes 0.
    Cells cells(std::clamp(std::max(view->GetLogicCellCount(), view->GetCellCount()), 0, MOST_LISTED_ITEMS));
    // A null cell gets place -1 and is skipped, as is a place beyond the end, so the write stays
    // within bounds.
    for (const engine::Ref<DlgCellSetting>& cell : view->GetCellList())
        if (const int place = cell ? view->PlaceOf(cell->Index()) : -1; place >= 0 && place < std::ssize(cells))
            cells[place] = ListedWrapperOf(cell);
    return cells;
}

ZoDlgCell* ZoDlgRecycleScrollView::AddCell()
{
    HOOK_OVER(ZoDlgScrollView::AddCell(), this);
    const engine::Ref view = mRecycleScrollView();
    return view ? WrapperOf(view->AddCell()) : nullptr;
}

void ZoDlgRecycleScrollView::RemoveCell(int index)
{
    HOOK_VOID(this, index);
    if (const engine::Ref view = mRecycleScrollView(); view && mCellList)
        view->RemoveCell(index);
}

void ZoDlgRecycleScrollView::RemoveCell(ZoDlgCell* cell)
{
    HOOK_OVER_VOID(ZoDlgScrollView::RemoveCell(cell), this, cell);
    if (cell && WrapperOf(cell->mCellSetting()) == cell) // a released one would name the item that came after it
        RemoveCell(cell->Index());
}

bool ZoDlgRecycleScrollView::IsReuseLogicCell() const
{
    HOOK_OVER(ZoDlgScrollView::IsReuseLogicCell(), this);
    return false;
}

void ZoDlgRecycleScrollView::RecordCell(ZoDlgCell& cell, int)
{
    if (!mCellList)
        return;
    // Removes an earlier entry for this cell as well as wrappers that their setting has since
    // replaced. This prevents duplicates and keeps the list from growing while cells are reused.
    std::erase_if(*mCellList, [&](const engine::Ref<ZoDlgCell>& listed)
                  { return listed.Get() == &cell || WrapperOf(listed->mCellSetting()) != listed.Get(); });
    mCellList->push_back(&cell);
}
