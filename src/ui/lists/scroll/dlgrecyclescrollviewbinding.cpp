// Which object shows which item. All objects get their numbers before the first callback, so that a callback which
// updates, scrolls or shortens the list finds it whole.

#include "ui/lists/scroll/dlgrecyclescrollview.h"

#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/controls/uislider.h"
#include "foundation/scopedcount.h"
#include "script/hook.h"
#include "ui/lists/grids/dlggridrecyclefitcontent.h"

#include <climits>

namespace
{

/// The player may be typing in a text field of this cell, or hold a slider. He would go on with those of the next item.
void LetGoOf(const engine::Node* cell)
{
    for (engine::UISlider* const slider : cell->GetAllBelow<engine::UISlider>(true))
        slider->Loosen();
    if (engine::Node* const edited = engine::UICamera::selectedObject(); edited && edited->IsBelow(cell))
        engine::UICamera::selectedObject(nullptr);
}

} // namespace

// Items, their places and their objects

int DlgRecycleScrollView::ObjIndexToRealIndex(int objIndex) const
{
    HOOK_OVER(DlgScrollView::ObjIndexToRealIndex(objIndex), this, objIndex);
    const DlgCellSetting* const cell = GetCell(objIndex);
    return cell ? cell->Index() : -1;
}

int DlgRecycleScrollView::RealIndexToObjIndex(int realIndex) const
{
    HOOK_OVER(DlgScrollView::RealIndexToObjIndex(realIndex), this, realIndex);
    const auto found =
        std::ranges::find_if(mCellList, [&](const auto& cell) { return cell && cell->Index() == realIndex; });
    return found != mCellList.end() ? static_cast<int>(found - mCellList.begin()) : -1;
}

bool DlgRecycleScrollView::IsCellExist(int realIndex) const
{
    HOOK(this, realIndex);
    return RealIndexToObjIndex(realIndex) >= 0;
}

int DlgRecycleScrollView::LowestIndex() const
{
    int lowest = INT_MAX;
    for (const engine::Ref<DlgCellSetting>& cell : mCellList)
        if (cell)
            lowest = std::min(lowest, cell->Index());
    return lowest;
}

int DlgRecycleScrollView::PlaceOf(int item) const
{
    return item - static_cast<int>(std::ranges::lower_bound(mRemoveIndexList, item) - mRemoveIndexList.begin());
}

int DlgRecycleScrollView::ItemAt(int place) const
{
    for (const int removed : mRemoveIndexList)
        if (place >= removed && place < INT_MAX)
            ++place;
    return place;
}

void DlgRecycleScrollView::ForgetRemovals()
{
    for (const engine::Ref<DlgCellSetting>& cell : mCellList)
    {
        if (cell && PlaceOf(cell->Index()) != cell->Index())
            cell->Index(PlaceOf(cell->Index()));
        if (cell)
            cell->filledItem = PlaceOf(cell->filledItem);
    }
    mRemoveIndexList.clear();
}

// Updates

void DlgRecycleScrollView::UpdateView(int defaultSelectedIndex)
{
    HOOK_OVER_VOID(DlgScrollView::UpdateView(defaultSelectedIndex), this, defaultSelectedIndex);
    ForgetRemovals();
    NotifyClipMoves(true);
    DlgScrollView::UpdateView(defaultSelectedIndex);
}

void DlgRecycleScrollView::UpdateViewOnly(int defaultSelectedIndex)
{
    HOOK_OVER_VOID(DlgScrollView::UpdateViewOnly(defaultSelectedIndex), this, defaultSelectedIndex);
    ForgetRemovals();
    DlgScrollView::UpdateViewOnly(defaultSelectedIndex);
}

void DlgRecycleScrollView::_UpdateView()
{
    HOOK_OVER_VOID(DlgScrollView::_UpdateView(), this);
    ForgetRemovals();
    TakeCount();
    if (mCellList.empty())
        mArranged = 0;
    DlgScrollView::_UpdateView();
}

void DlgRecycleScrollView::_UpdateCells()
{
    HOOK_OVER_VOID(DlgScrollView::_UpdateCells(), this);
    const engine::Ref<DlgRecycleScrollView> keep = this;
    if (mIsUpdateOnly && mArranged > 0)
        return BindInPlace();
    const unsigned generation = mGeneration;
    const int jumpIndex = mIsUpdateOnly ? -1 : mDefaultSelectedIndex;
    if (jumpIndex < 0)
        RefreshOutsideCells(0, false);
    else
        Arrange(0);
    if (generation == mGeneration)
        Reposition();
    // Also before a jump, which would else be measured from its own window; but not when a callback has scrolled away.
    if (generation == mGeneration && (mCellList.empty() || IsCellExist(ItemAt(0))))
        DlgScrollView::SetToPos(0);
    if (generation == mGeneration && jumpIndex >= 0)
        JumpTo(jumpIndex);
}

void DlgRecycleScrollView::JumpTo(int index)
{
    const unsigned generation = mGeneration;
    RefreshOutsideCells(index);
    if (generation != mGeneration)
        return;
    const int fitting = GetMaxPerRow();
    if (LineCount() <= fitting)
        DlgScrollView::SetToPos(0); // once more, without the badges that the objects had for other items
    else if (!PutOff([this, index] { ScrollToCell(index); }))
    {
        const bool isInLastPage = index / CellsPerLine() >= std::int64_t{LineCount()} - fitting;
        const int target = isInLastPage ? ItemAt(mCellCount - 1) : index;
        CenterOnCell(ObjectTransform(RealIndexToObjIndex(target)), EdgePlace(isInLastPage), false);
    }
    FinishAutoAlign(index);
}

/// Fills the objects anew. They keep their items where they can.
void DlgRecycleScrollView::BindInPlace()
{
    const bool hasLostItem =
        std::ranges::any_of(mCellList, [this](const auto& cell) { return cell && cell->Index() >= mCellCount; });
    const DlgGridRecycle* const grid = RecycleGrid();
    const bool isPastEnd = grid && grid->FirstItemInView() >= mCellCount; // an update before this one has shortened it
    if (hasLostItem || isPastEnd || !IsInOrder())
        RefreshInView(false);
    else
        BindObjects(false);
}

void DlgRecycleScrollView::Reposition()
{
    HOOK_OVER_VOID(DlgScrollView::Reposition(), this);
    const engine::Ref<DlgRecycleScrollView> keep = this;
    TakeCount();
    // Cells of their own heights keep their items. They are measured at the end of the frame, since a script may ask
    // for this while it fills them.
    const bool isMeasured = !IsHorizontal() && dynamic_cast<DlgGridRecycleFitContent*>(_uiGridBase.Get());
    if ((isMeasured || mBindingNow > 0) && IsInOrder())
        return;
    DlgScrollView::Reposition();
    NotifyClipMoves(true);
    NoteLayout();
    for (int i = 0; i < GetCellCount(); ++i) // they stand in the first places now, whatever they show
        if (mCellList[i] && mCellList[i]->Index() != ItemAt(i))
            return RefreshInView();
}

void DlgRecycleScrollView::NoteLayout()
{
    mArranged = GetCellCount();
    mMayHaveGaps = true;
}

/// Whether each object stands in the place of its item.
bool DlgRecycleScrollView::IsInOrder() const
{
    DlgGridRecycle* const grid = RecycleGrid();
    if (grid)
        grid->CacheAllChildren(); // one may have gone
    const auto isInPlace = [&](const engine::Ref<DlgCellSetting>& cell)
    {
        return !cell || !grid ||
               grid->GetRealIndex(cell->GetTransform().Place(), &cell->GetTransform()) == PlaceOf(cell->Index());
    };
    return mArranged == GetCellCount() && std::ranges::all_of(mCellList, isInPlace);
}

// Binding

void DlgRecycleScrollView::RefreshInView(bool checkCurSelect)
{
    DlgGridRecycle* const grid = RecycleGrid();
    const DlgGridBase::SlideHold hold(grid); // the first item in view may be one that only slides through it
    RefreshOutsideCells(grid && mArranged > 0 ? grid->FirstItemInView() : 0, checkCurSelect);
}

void DlgRecycleScrollView::RefreshOutsideCells(int index, bool checkCurSelect)
{
    HOOK_VOID(this, index, checkCurSelect);
    const engine::Ref<DlgRecycleScrollView> keep = this;
    if (!mHasCellList)
        return;
    TakeCount();
    const int last = std::max(mCellCount, 1) - 1;
    index = GetCellCount() > mCellCount ? 0 : std::clamp(index, 0, last);
    const int start = (index > mCellCount - GetCanShowCellCount() ? last : index) / CellsPerLine() * CellsPerLine();

    const engine::Ref<DlgGridRecycle> grid = RecycleGrid();
    const DlgGridBase::SlideHold hold(grid);
    if (!Arrange(start))
        return;
    if (BindObjects(checkCurSelect) && grid)
        grid->Restack(index);
    if (_scrollView)
        _scrollView->InvalidateBounds();
}

/// Shows all objects, and gives each a place and the number of the item there, beginning with the line of `start`.
/// False when a script has taken over.
bool DlgRecycleScrollView::Arrange(int start)
{
    if (!ForEachCell([](DlgCellSetting& cell, int) { cell.Show(true); }))
        return false;
    const engine::Ref<DlgGridRecycle> grid = RecycleGrid();
    const DlgGridBase::SlideHold hold(grid);
    if (grid && grid->CacheScrollView())
    {
        grid->FollowScrollView();
        grid->CacheAllChildren();
        grid->ResetChildPositions(start);
    }
    NoteLayout();
    NumberObjects(start);
    return true;
}

/// Numbers each object for the item in the place that the grid gives it.
void DlgRecycleScrollView::NumberObjects(int start)
{
    for (int i = 0; i < GetCellCount(); ++i)
        if (mCellList[i])
            mCellList[i]->Index(ItemAt(start > 0 && i >= mCellCount - start ? start - GetCellCount() + i : start + i));
}

/// Binds each object to the item that it is numbered for; false when a callback has taken over.
bool DlgRecycleScrollView::BindObjects(bool checkCurSelect)
{
    const unsigned binding = ++mBindings, generation = mGeneration;
    const ScopedCount filling(mBindingNow);
    for (const engine::Ref<DlgCellSetting>& cell : Cells(mCellList)) // a callback may remove some and add others
    {
        const auto found = std::ranges::find(mCellList, cell);
        if (!cell || found == mCellList.end())
            continue;
        const int position = static_cast<int>(found - mCellList.begin());
        if (checkCurSelect)
            InitCell(position, PlaceOf(cell->Index()), true);
        else
            UpdateCell(cell, position);
        if (binding != mBindings || generation != mGeneration)
            return false;
    }
    return true;
}

void DlgRecycleScrollView::UpdateCell(DlgCellSetting* cell, int index)
{
    HOOK_OVER_VOID(DlgScrollView::UpdateCell(cell, index), this, cell, index);
    if (cell)
        InitCell(index, PlaceOf(cell->Index()), false);
}

void DlgRecycleScrollView::OnInitializeItem(engine::Node* node, int wrapIndex, int realIndex, bool isScroll)
{
    HOOK_VOID(this, node, wrapIndex, realIndex, isScroll);
    if (!isScroll)
        return;
    // The wrap index leaves out cells that a script has hidden.
    const auto found =
        std::ranges::find_if(mCellList, [&](const auto& cell) { return cell && cell->GetNode() == node; });
    const engine::Ref<DlgRecycleScrollView> keep = this;
    const ScopedCount filling(mBindingNow);
    InitCell(found != mCellList.end() ? static_cast<int>(found - mCellList.begin()) : wrapIndex, realIndex, true);
}

void DlgRecycleScrollView::InitCell(int index, int realIndex, bool checkCurSelect)
{
    HOOK_OVER_VOID(DlgScrollView::InitCell(index, realIndex, checkCurSelect), this, index, realIndex, checkCurSelect);
    if (realIndex >= std::max(mCellCount, GetCreateCellCount())) // the count was lowered; the update is still to come
        return;
    const int item = ItemAt(realIndex);
    if (DlgCellSetting* const cell = GetCell(index); cell && std::exchange(cell->filledItem, item) != item)
        LetGoOf(cell->GetNode());
    DlgScrollView::InitCell(index, item, checkCurSelect);
}

std::string DlgRecycleScrollView::GetCellObjName(int index, int realIndex, DlgCellSetting* cellSetting) const
{
    HOOK_OVER(DlgScrollView::GetCellObjName(index, realIndex, cellSetting), this, index, realIndex, cellSetting);
    return _sourceCellObj ? std::to_string(index) + '_' + DlgScrollView::GetCellObjName(index, realIndex, cellSetting)
                          : "";
}
