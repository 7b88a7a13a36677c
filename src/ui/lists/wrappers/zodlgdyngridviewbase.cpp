/*
 * Carries a script's calls to the list view and keeps the wrappers in mCellList in step with the
 * view's cells. InitView comes first: it stores the script's callbacks and gives the view this
 * object's own two handlers, through which cells get their wrappers. Removing, clearing and moving
 * change mCellList before the view, while adding starts at the view. If the view is gone, the part
 * that concerns mCellList is still done for a removal or a clearing.
 */
#include "ui/lists/wrappers/zodlgdyngridviewbase.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/lists/views/dlgdyngridviewbase.h"

using engine::Ref;

namespace
{

const auto dynViewWrappers = WrapperClass<ZoDlgDynGridViewBase, ZoDlgCellViewBase>("ZoDialog.ZoDlgDynGridViewBase");

/// Releases a wrapper that still has its cell. One that was replaced is released already, and would now release the
/// cell under its successor.
void ReleaseIfBound(ZoDlgCell* cell)
{
    if (const DlgCellSetting* const setting = cell ? cell->mCellSetting() : nullptr;
        setting && setting->IsReference(cell))
        cell->Release();
}

} // namespace

FORWARD_VIEW(ZoDlgDynGridViewBase, mDynView, DlgDynGridViewBase)
FORWARD(ZoDlgDynGridViewBase, mDynView, UpdateViewOnly, (int defaultSelectedIndex), defaultSelectedIndex)
FORWARD(ZoDlgDynGridViewBase, mDynView, SetOnUpdateViewCallback, (const Action& callback), callback)
FORWARD(ZoDlgDynGridViewBase, mDynView, Reposition, ())
FORWARD_QUERY_AS(ZoDlgDynGridViewBase, mDynView, engine::vec3, GetNextPos, (bool isLocal), GetNextPos(isLocal), vec3(0),
                 isLocal)
FORWARD_QUERY(ZoDlgDynGridViewBase, mDynView, std::optional<std::string>, GetSourceCellName, std::nullopt)

void ZoDlgDynGridViewBase::InitView(int cellCount, const DelegateCellEvent& createCellCallback,
                                    const DelegateCellEvent& selectCellCallback)
{
    HOOK_VOID(this, cellCount, createCellCallback, selectCellCallback);
    // The callbacks are stored before Init, so that a handler called from within it would already
    // find them.
    mCreateCellCallback = createCellCallback;
    mSelectCellCallback = selectCellCallback;
    if (const Ref<DlgDynGridViewBase> view = mDynView())
        view->Init(cellCount, {this, &ZoDlgCellViewBase::OnCreateCellCallback},
                   {this, &ZoDlgCellViewBase::OnSelectCellCallback});
}

ZoDlgCell* ZoDlgDynGridViewBase::AddCell()
{
    HOOK(this);
    // Adding a cell may run script code that drops the last reference to this list, so both the
    // list and its view are held until the result is read.
    const Ref<ZoDlgDynGridViewBase> keep = this;
    const Ref<DlgDynGridViewBase> view = mDynView();
    const DlgCellSetting* const cell = view ? view->AddCell() : nullptr;
    // This is tested after the call, because a release during it empties mCellList, and the answer
    // is then null.
    return mCellList ? WrapperOf(cell) : nullptr;
}

void ZoDlgDynGridViewBase::RemoveCell(ZoDlgCell* cell)
{
    HOOK_VOID(this, cell);
    if (!cell || !mCellList)
        return;
    const Ref<ZoDlgDynGridViewBase> keep = this;
    // The list may hold the last reference to the wrapper, and the code below still needs it after
    // the erase.
    const Ref<ZoDlgCell> leaving = cell;
    const auto entry = std::ranges::find(*mCellList, leaving);
    // The setting of a recycling list takes the item, any other the position, which differs after a removal.
    const bool isRecycled = !IsReuseLogicCell();
    if (entry == mCellList->end() && !isRecycled)
        return;
    // This is read before the wrapper is released. Example: after A is removed from A, B, C, the
    // cell C still has index 2 but stands at position 1. A list that keeps its wrappers passes 1,
    // a recycling one passes 2.
    const int index = isRecycled ? cell->Index() : static_cast<int>(entry - mCellList->begin());
    if (entry != mCellList->end())
        mCellList->erase(entry);
    ReleaseIfBound(cell);
    if (const Ref<DlgDynGridViewBase> view = mDynView())
        view->RemoveCell(index);
}

void ZoDlgDynGridViewBase::ClearCellList()
{
    HOOK_VOID(this);
    const Ref<ZoDlgDynGridViewBase> keep = this;
    // The exchange leaves an empty but usable list, and the loop runs over the old entries on
    // their own, so script code called by a release cannot disturb it.
    if (mCellList)
        for (const Ref<ZoDlgCell>& cell : std::exchange(*mCellList, {}))
            ReleaseIfBound(cell);
    if (const Ref<DlgDynGridViewBase> view = mDynView())
        view->Clear();
}

void ZoDlgDynGridViewBase::MoveFirstCellToEnd()
{
    HOOK_VOID(this);
    const Ref<DlgDynGridViewBase> view = mDynView();
    if (!view)
        return;
    // After a shrinking the list has entries beyond the last cell. A recycling list refuses the move.
    if (mCellList && IsReuseLogicCell())
        if (const auto count = std::min<std::ptrdiff_t>(view->GetCellCount(), std::ssize(*mCellList)); count > 1)
            std::rotate(mCellList->begin(), mCellList->begin() + 1, mCellList->begin() + count);
    view->MoveFirstCellToEnd();
}

bool ZoDlgDynGridViewBase::hideInactive() const
{
    HOOK(this);
    const DlgDynGridViewBase* const view = mDynView();
    return view && view->_uiGridBase && view->_uiGridBase->hideInactive;
}

void ZoDlgDynGridViewBase::hideInactive(bool value)
{
    HOOK_VOID(this, value);
    if (const DlgDynGridViewBase* const view = mDynView(); view && view->_uiGridBase)
        view->_uiGridBase->hideInactive = value;
}

void ZoDlgDynGridViewBase::OnHandleCreateOrReuseLogicCell(ZoDlgCell* cell)
{
    HOOK_OVER_VOID(ZoDlgCellViewBase::OnHandleCreateOrReuseLogicCell(cell), this, cell);
    if (!cell)
        return;
    cell->HandleResCloneObject();
    // A clone takes its panel depths from the source cell, which only the view knows; without a
    // view this step is left out.
    if (const DlgDynGridViewBase* const view = mDynView())
        cell->TakePanelDepths(view->_sourceCellObj);
}
