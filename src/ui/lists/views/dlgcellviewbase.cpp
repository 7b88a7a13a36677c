/*
 * Keeps a view's cells and its current selection, and runs the callbacks and tweens that go with
 * them. Init takes over the cells and callback; UpdateView stores a default choice, and the update
 * then selects it and may play the cell tween. Selecting can run outside code that selects again
 * or releases the view, so SelectCell checks two counters, mSelections and mGeneration, before
 * each further step. Derived views fill in the empty hooks such as InitSorceCell and
 * OnSelectChange.
 */
#include "ui/lists/views/dlgcellviewbase.h"

#include "engine/core/itemat.h"
#include "script/hook.h"
#include "ui/dialog/uitypes.h"
#include "ui/tools/zouitools.h"

using engine::Ref;

namespace
{
const auto cellViewType = engine::Register<DlgCellViewBase>("DlgCellViewBase").Base<DlgViewBaseSetting>();
} // namespace

void DlgCellViewBase::Init(const Cells& cellList, const DelegateCellEvent& selectCellCallback)
{
    HOOK_VOID(this, cellList, selectCellCallback);
    // Holds a reference to the view itself, so that it outlives calls below that might drop the
    // last outside one.
    const Ref<DlgCellViewBase> keep = this;
    // The selection is cleared before the resource check, so a refused start leaves the old cells
    // in place but nothing selected.
    mDefaultSelectedIndex = mCurSelectIndex = -1;
    if (!CheckResourceReference())
        return;
    mCellList = cellList;
    mHasCellList = true;
    SetCellCount(GetCellCount());
    InitSorceCell();
    mSelectCellCallback = selectCellCallback;
    Init();
}

// A derived view returns false to stop Init before the cell list and the callback are replaced.
bool DlgCellViewBase::CheckResourceReference()
{
    HOOK(this);
    return true;
}

void DlgCellViewBase::InitSorceCell()
{
    HOOK_VOID(this);
}

void DlgCellViewBase::ChangeView()
{
    HOOK_VOID(this);
}

// The cells

void DlgCellViewBase::SetCellCount(int cellCount)
{
    HOOK_VOID(this, cellCount);
    mCellCount = cellCount;
}

int DlgCellViewBase::GetCellCount() const
{
    HOOK(this);
    return static_cast<int>(mCellList.size());
}

DlgCellSetting* DlgCellViewBase::GetCell(int index) const
{
    HOOK(this, index);
    // Looks up by position in the list, unlike FindCell, which goes by the cell's own Index().
    return engine::ItemAt(mCellList, index);
}

DlgCellSetting* DlgCellViewBase::FindCell(int index) const
{
    // Searches from the back, so if two cells carry the same index the later one wins. Null
    // entries are skipped and a negative index finds nothing. With cells numbered 5, 6, 7,
    // FindCell(6) gives the second one, while GetCell(6) asks for position 6.
    for (auto cell = mCellList.rbegin(); index >= 0 && cell != mCellList.rend(); ++cell)
        if (*cell && (*cell)->Index() == index)
            return *cell;
    return nullptr;
}

void DlgCellViewBase::UpdateView(int defaultSelectedIndex)
{
    HOOK_VOID(this, defaultSelectedIndex);
    // Stored first because _UpdateView reads it, possibly only later when the view is inactive
    // now.
    mDefaultSelectedIndex = defaultSelectedIndex;
    _TryUpdateView();
}

void DlgCellViewBase::_UpdateView()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::_UpdateView(), this);
    DlgViewBaseSetting::_UpdateView();
    // A default choice goes before the current selection: with default -1 and current 3, item 3 is
    // selected again; with default 0, item 0 is. If both are negative, nothing is selected.
    if (const int index = mDefaultSelectedIndex >= 0 ? mDefaultSelectedIndex : mCurSelectIndex; index >= 0)
        SelectCell(index, true, true);
    OnUpdateView();
}

void DlgCellViewBase::OnUpdateView()
{
    HOOK_VOID(this);
    if (PlayTweenOnUpdateView)
        PlayCellTween();
}

void DlgCellViewBase::ClearAllChanges()
{
    HOOK_VOID(this);
    ForEachCell([](DlgCellSetting& cell, int) { cell.ClearAllChanges(); });
}

// The selection

DlgCellSetting* DlgCellViewBase::GetSelectedCell() const
{
    HOOK(this);
    return FindCell(mCurSelectIndex);
}

void DlgCellViewBase::SelectCell(int index, bool invokeCallback, bool isTweenChange)
{
    HOOK_VOID(this, index, invokeCallback, isTweenChange);
    if (mCellList.empty())
    {
        if (index < 0)
            mCurSelectIndex = -1; // nothing is selected, whatever comes in its place
        return;
    }
    if (IsCalledUpdateWhenInactive())
        mDefaultSelectedIndex = index; // the update that waits selects this one
    const Ref<DlgCellViewBase> keep = this;
    const Ref<DlgCellSetting> found = FindCell(index);
    // A missing cell clears the selection only when the index is also past the count. With 100
    // items on 8 cells, index 120 clears it, while index 50 with no cell goes on: the other cells
    // are deselected and OnSelectChange still hears of 50.
    if (index < 0 || (index >= mCellCount && !found))
    {
        UnSelectAll();
        mCurSelectIndex = -1;
        return;
    }
    if (index == mCurSelectIndex && mNotSelectIfIndexSame)
        return;

    // Selected() and the callbacks may call SelectCell again or release the view. If this call
    // took number 4 and a nested one took 5, the numbers differ and this call skips its remaining
    // steps, so the newest choice stands.
    const auto isOvertaken = [this, selection = ++mSelections, generation = mGeneration]
    { return selection != mSelections || generation != mGeneration; };
    // The current index moves only if a cell was found, and it does so before the cells are told,
    // so code they run already sees the new selection.
    const int lastIndex = found ? std::exchange(mCurSelectIndex, index) : mCurSelectIndex;
    ForEachCell(
        [&](DlgCellSetting& cell, int)
        {
            if (found != &cell && !isOvertaken())
                cell.Selected(false);
        });
    if (found && !isOvertaken())
        found->Selected(true);
    if (!isOvertaken())
        OnSelectChange(lastIndex, index, isTweenChange);
    // The callback comes last, when cells and index agree, and is skipped for an item without a
    // cell.
    if (invokeCallback && found && !isOvertaken())
        mSelectCellCallback(found, index);
}

void DlgCellViewBase::ForceSelectCell(int index, bool invokeCallback)
{
    HOOK_VOID(this, index, invokeCallback);
    const Ref<DlgCellViewBase> keep = this;
    // Turns off the early return for an unchanged index. The old value is put back on both the
    // normal and the error path, or one failing script would leave it off.
    const bool before = std::exchange(mNotSelectIfIndexSame, false);
    try
    {
        SelectCell(index, invokeCallback, false);
    }
    catch (...) // a script's error
    {
        mNotSelectIfIndexSame = before;
        throw;
    }
    mNotSelectIfIndexSame = before;
}

void DlgCellViewBase::ReselectCurCell(bool invokeCallback)
{
    HOOK_VOID(this, invokeCallback);
    // While an update waits, its stored choice is newer than mCurSelectIndex and is used instead.
    const bool isChoiceWaiting = IsCalledUpdateWhenInactive() && mDefaultSelectedIndex >= 0;
    ForceSelectCell(isChoiceWaiting ? mDefaultSelectedIndex : mCurSelectIndex, invokeCallback);
}

void DlgCellViewBase::UnSelectCell(int index)
{
    HOOK_VOID(this, index);
    const Ref<DlgCellViewBase> keep = this;
    // -1 means the current selection. If there is none, the item stays -1, FindCell gives null and
    // the call ends.
    const int item = index == -1 ? mCurSelectIndex : index;
    const Ref<DlgCellSetting> cell = FindCell(item);
    if (!cell)
        return;
    cell->Selected(false);
    if (item == mCurSelectIndex)
        mCurSelectIndex = -1;
}

void DlgCellViewBase::UnSelectAll()
{
    HOOK_VOID(this);
    ForEachCell([](DlgCellSetting& cell, int) { cell.UnSelectAllActiveObjOrOthers(false); });
}

void DlgCellViewBase::OnSelectChange(int lastIndex, int curIndex, bool isTweenChange)
{
    HOOK_VOID(this, lastIndex, curIndex, isTweenChange);
}

void DlgCellViewBase::SetOnLongPressCallback(const DelegateCellEvent& callback)
{
    HOOK_VOID(this, callback);
    mLongPressCellCallback = callback;
}

void DlgCellViewBase::LongPressCell(int index, bool invokeCallback)
{
    HOOK_VOID(this, index, invokeCallback);
    // With invokeCallback false no cell is looked up, so the call does nothing.
    if (const Ref<DlgCellSetting> cell = invokeCallback ? FindCell(index) : nullptr)
        mLongPressCellCallback(cell, index);
}

// Tweens

void DlgCellViewBase::PlayCellTween()
{
    HOOK_VOID(this);
    const Ref<DlgCellViewBase> keep = this;
    // Entrances are renewed before the tween starts; OnCellTweenPlay follows only if PlayTween
    // returns true.
    ForEachCell([](DlgCellSetting& cell, int) { cell.RenewEntrance(); });
    if (ZoUITools::PlayTween(GetNode(), static_cast<int>(UIDefaultTweenID::BASE_VIEW), true,
                             {this, &DlgCellViewBase::OnCellTweenFinish}))
        OnCellTweenPlay();
}

bool DlgCellViewBase::PlayViewTween(int tweenGroupID, bool playForward, const Action& callback)
{
    HOOK(this, tweenGroupID, playForward, callback);
    ForEachCell([=](DlgCellSetting& cell, int) { cell.ProcessAllTween(tweenGroupID); });
    return ZoUITools::PlayTween(GetNode(), tweenGroupID, playForward, callback);
}

void DlgCellViewBase::OnCellTweenPlay()
{
    HOOK_VOID(this);
}

void DlgCellViewBase::OnCellTweenFinish()
{
    HOOK_VOID(this);
}

// Life

void DlgCellViewBase::Enabled()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::Enabled(), this);
    DlgViewBaseSetting::Enabled();
    // Enabling can come before Init, when there is no cell tween to play yet.
    if (IsInited() && PlayTweenOnEnable)
        PlayCellTween();
}

void DlgCellViewBase::OnRelease()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::OnRelease(), this);
    DlgViewBaseSetting::OnRelease();
    mSelectCellCallback = mLongPressCellCallback = nullptr;
    // Makes a SelectCell that is still running count as overtaken, so it won't use the callbacks
    // just cleared.
    ++mGeneration;
}

void DlgCellViewBase::Dead()
{
    mSelectCellCallback = mLongPressCellCallback = nullptr;
    // Unlike OnRelease, this also gives up the cells. All of it happens before the base's Dead
    // runs.
    mCellList.clear();
    mHasCellList = false;
    ++mGeneration;
    DlgViewBaseSetting::Dead();
}

void DlgCellViewBase::Describe(engine::Fields& f)
{
    DlgViewBaseSetting::Describe(f);
    f("PlayTweenOnEnable", PlayTweenOnEnable);
    f("PlayTweenOnUpdateView", PlayTweenOnUpdateView);
    f("_test", _test);
}
