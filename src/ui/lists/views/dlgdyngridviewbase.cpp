/*
 * Keeps a list of cells that are copies of one source cell and lets a grid place them. An update
 * brings the number of cell objects to GetCreateCellCount, gives them their items through InitCell
 * and the create callback, lays them out where needed, and then selects and reports. The callbacks
 * may rebuild, clear or close the view in the middle of this, so the code holds a Ref to the view,
 * takes cells out of mCellList before destroying them, and compares mGeneration before it goes on.
 * Without a successful Init first, _UpdateView only logs an error.
 */
#include "ui/lists/views/dlgdyngridviewbase.h"

#include "diagnostics/zologman.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"
#include "ui/dialog/shared/uirespool.h"
#include "ui/lists/grids/dlggridfitcontent.h"

using engine::Ref;

namespace
{
const auto dynViewType = engine::Register<DlgDynGridViewBase>("DlgDynGridViewBase").Base<DlgCellViewBase>();
// The numbers must equal the enumerators' values: Horizontal is 0, Vertical is 1.
const bool viewDirectionsAreNamed =
    engine::Enumeration::Enter<DlgDynGridViewBase::ViewDirection>({{"Horizontal", 0}, {"Vertical", 1}});
} // namespace

DlgDynGridViewBase::DlgDynGridViewBase() = default;
DlgDynGridViewBase::~DlgDynGridViewBase() = default;

// Updates

void DlgDynGridViewBase::UpdateView(int defaultSelectedIndex)
{
    HOOK_OVER_VOID(DlgCellViewBase::UpdateView(defaultSelectedIndex), this, defaultSelectedIndex);
    mIsUpdateOnly = false;
    mIsLayoutOwed = true;
    DlgCellViewBase::UpdateView(defaultSelectedIndex);
}

void DlgDynGridViewBase::UpdateViewOnly(int defaultSelectedIndex)
{
    HOOK_VOID(this, defaultSelectedIndex);
    // A waiting full update wins: after UpdateView on a hidden view mIsLayoutOwed is true, so this
    // gives false and the update stays a full one.
    mIsUpdateOnly = !mIsLayoutOwed;
    DlgCellViewBase::UpdateView(defaultSelectedIndex);
}

void DlgDynGridViewBase::SetOnUpdateViewCallback(const Action& callback)
{
    HOOK_VOID(this, callback);
    mOnUpdateViewCallback = callback;
}

int DlgDynGridViewBase::GetCreateCellCount() const
{
    HOOK(this);
    return mCellCount;
}

int DlgDynGridViewBase::GetLogicCellCount() const
{
    HOOK(this);
    return mCellCount;
}

void DlgDynGridViewBase::_UpdateView()
{
    HOOK_OVER_VOID(DlgCellViewBase::_UpdateView(), this);
    if (!mHasCellList)
        return ZoLogMan::LogError("_UpdateView error : mCellList == null");
    const Ref<DlgDynGridViewBase> keep = this;
    const bool isUpdateOnly = mIsUpdateOnly;
    const bool isRepositionOwed = mIsRepositionOwed; // also if a cell asks for one before the next is filled
    // A new number ends the ForEachCell loops already under way, and lets this update notice below
    // that a callback has started another one or released the view.
    const unsigned generation = ++mGeneration;
    const int countBefore = GetCellCount();
    if (!ResizeCellList())
        return;
    {
        const DlgGridBase::SlideHold hold(_uiGridBase);
        if (!mIsUpdateOnly)
            ForEachCell(
                [](DlgCellSetting& cell, int)
                {
                    cell.EndSlidesOut(); // what a slide has taken out of the list comes back
                    cell.SetLocalPos(engine::vec3(0));
                });
        _UpdateCells();
    }
    if (generation != mGeneration)
        return;
    // An update that only refills skips the layout in _UpdateCells, so it is made up for here if
    // cells were added or a layout was asked for while the view was hidden.
    if (isUpdateOnly && (GetCellCount() > countBefore || isRepositionOwed) && !IsRecycleView())
    {
        Reposition(); // the new cells have no places yet
        if (countBefore == 0)
            SetToPos(0); // an empty list has no start yet
    }
    // Cleared before the callbacks run, so that an UpdateView which one of them asks for can set
    // it again without being undone here.
    mIsLayoutOwed = false;
    // A refill brings in only what is new: from 3 cells to 5, first is 3 and positions 3 and 4
    // enter. A full update starts at 0.
    if (const int first = isUpdateOnly ? countBefore : 0; first < GetCellCount())
        PrepareEntrance(first);
    ForEachCell([](DlgCellSetting& cell, int) { cell.Init(); });
    SelectCell(mDefaultSelectedIndex, true, true);
    mOnUpdateViewCallback();
    mIsUpdateOnly = isUpdateOnly && !mIsLayoutOwed; // the callbacks may have asked for other updates
    OnUpdateView();
}

bool DlgDynGridViewBase::ResizeCellList()
{
    const unsigned generation = mGeneration;
    // Cells go from the end: from 5 to 3, position 4 goes, then 3. Both numbers are read again on
    // each turn, since the scripts of a leaving cell may change them.
    while (generation == mGeneration && GetCellCount() > std::max(GetCreateCellCount(), 0))
        DestroyCell(TakeCell(GetCellCount() - 1));
    // A failed CreateChild still adds an empty entry, so the count rises and the loop ends. For a
    // number above MOST_CELLS nothing is added; the mismatch is logged below and ends the update.
    while (generation == mGeneration && GetCellCount() < GetCreateCellCount() && GetCreateCellCount() <= MOST_CELLS)
        mCellList.push_back(CreateChild(GetCellCount()));
    if (generation != mGeneration)
        return false;
    if (GetCellCount() != GetCreateCellCount())
    {
        ZoLogMan::LogError("_cellCount != _cellList.Count");
        return false;
    }
    return true;
}

// Fills first and lays out after, because a create callback may hide cells. If a callback has
// rebuilt the list meanwhile, the layout is left to that newer update.
void DlgDynGridViewBase::_UpdateCells()
{
    HOOK_VOID(this);
    const bool isWhole = ForEachCell([this](DlgCellSetting& cell, int position) { UpdateCell(&cell, position); });
    if (!isWhole || mIsUpdateOnly)
        return;
    Reposition();
    SetToPos(0);
}

void DlgDynGridViewBase::UpdateCell(DlgCellSetting* cell, int index)
{
    HOOK_VOID(this, cell, index);
    InitCell(index, index, false);
}

void DlgDynGridViewBase::InitCell(int index, int realIndex, bool checkCurSelect)
{
    HOOK_VOID(this, index, realIndex, checkCurSelect);
    const Ref<DlgDynGridViewBase> keep = this;
    const Ref<DlgCellSetting> cell = GetCell(index);
    if (!cell || realIndex < 0 || !_sourceCellObj)
        return;
    cell->Show(true);
    // Showing the cell can run scripts. If they have moved it or taken it out, it must not get the
    // item of this position any more.
    if (GetCell(index) != cell.Identity())
        return;
    cell->GetNode()->Name(GetCellObjName(index, realIndex, cell));
    cell->Index(realIndex);
    cell->ParentView(this);
    PlaceHighlight(*cell);

    // Compares with the selected index when it runs, not when it is made, so a selection changed
    // in between counts.
    const auto getReady = [view = keep, ready = cell.Identity(), realIndex, checkCurSelect]
    { ready->InitCell(view->CurSelectIndex() == realIndex, checkCurSelect); };
    if (IsTesting())
        return getReady();
    cell->SetBeforeCreateCellCallback(getReady);
    mCreateCellCallback(cell, realIndex);
}

std::string DlgDynGridViewBase::GetCellObjName(int index, int realIndex, DlgCellSetting* cellSetting) const
{
    HOOK(this, index, realIndex, cellSetting);
    // Item 3 of a source named "Row" gives "3_Row", whatever the cell's position.
    return _sourceCellObj ? std::to_string(realIndex) + '_' + _sourceCellObj->Name() : "";
}

void DlgDynGridViewBase::PrepareEntrance(int firstPosition)
{
    ForEachCell(
        [firstPosition](DlgCellSetting& cell, int position)
        {
            if (position >= firstPosition)
                cell.ProcessAllDefaultTween();
        });
}

void DlgDynGridViewBase::OnUpdateView()
{
    HOOK_OVER_VOID(DlgCellViewBase::OnUpdateView(), this);
    if (!mIsUpdateOnly)
        DlgCellViewBase::OnUpdateView();
}

// Making and ending cells

Ref<DlgCellSetting> DlgDynGridViewBase::CreateChild(int index)
{
    HOOK(this, index);
    // A null result becomes an empty entry in mCellList, which ForEachCell steps over, so the
    // number of entries still fits.
    if (!_uiGridBase || !_sourceCellObj || (UseResPool && !mResPool))
        return nullptr;
    const Ref<engine::Node> grid = _uiGridBase->GetNode();
    // A pooled cell comes switched off, as a copy of the hidden source does: no script hears of it before it is in the
    // list.
    const Ref<engine::Node> node =
        UseResPool ? mResPool->GetRes(false) : ZoDraxTools::CreateChild(grid, _sourceCellObj);
    if (UseResPool)
        ZoDraxTools::SetChildIdentity(grid, node);
    DlgCellSetting* const cell = node ? node->Get<DlgCellSetting>() : nullptr;
    if (!cell)
        return nullptr;
    cell->ResetSlides();
    cell->Index(-1); // it shows no item yet
    return cell;
}

Ref<DlgCellSetting> DlgDynGridViewBase::TakeCell(int position)
{
    Ref<DlgCellSetting> cell = std::move(mCellList[position]);
    mCellList.erase(mCellList.begin() + position);
    return cell;
}

void DlgDynGridViewBase::DestroyCell(DlgCellSetting* cell)
{
    HOOK_VOID(this, cell);
    const Ref<DlgDynGridViewBase> keep = this;
    const Ref<DlgCellSetting> leaving = cell;
    const Ref<engine::Node> node = cell ? cell->GetNode() : nullptr;
    if (!node)
        return;
    cell->ParentView(nullptr);
    cell->ClearAllChanges();
    if (UseResPool)
        cell->Renew();
    cell->Show(false); // which also takes out the highlight that all cells share
    if (!UseResPool)
    {
        // Takes the node from under the grid before ending it, so that it isn't among the grid's
        // children in the layout that follows.
        node->Parent(GetNode() ? GetNode()->Parent() : nullptr);
        ZoDraxTools::Destroy(node);
    }
    else if (const Ref<UIResPool> pool = mResPool)
    {
        cell->ReleaseSettingAndObject(); // first: its script may fill the list from the pool again
        pool->ReleaseRes(node, true);
    }
}

// Changes between updates

DlgCellSetting* DlgDynGridViewBase::AddCell(int index)
{
    HOOK(this, index);
    if (!mHasCellList)
        return nullptr;
    const Ref<DlgDynGridViewBase> keep = this;
    // The new cell goes to the end whatever its item: with 4 cells, AddCell(9) puts item 9 at
    // position 4. The number of items isn't touched here; AddCell() sees to that through CloseUp.
    const Ref<DlgCellSetting> cell = CreateChild(index);
    mCellList.push_back(cell);
    InitCell(GetCellCount() - 1, index, false);
    return cell;
}

DlgCellSetting* DlgDynGridViewBase::AddCell()
{
    HOOK(this);
    if (!mHasCellList)
        return nullptr;
    const Ref<DlgDynGridViewBase> keep = this;
    // An update that waits for the view to be shown may have made the list shorter.
    const bool isUpdateOwed = IsCalledUpdateWhenInactive() && !IsRecycleView();
    // With 2 cells there and an update for 5 waiting, the new cell gets item 5 and CloseUp raises
    // the count to 6. With nothing waiting, the item equals the new position.
    const Ref<DlgCellSetting> cell = AddCell(isUpdateOwed ? mCellCount : GetCellCount());
    CloseUp(1);
    if (mCellCount == 1)
        SetToPos(0);
    return cell;
}

void DlgDynGridViewBase::RemoveCell(int index)
{
    HOOK_VOID(this, index);
    if (index < 0 || index >= GetCellCount())
        return;
    const Ref<DlgDynGridViewBase> keep = this;
    DestroyCell(TakeCell(index));
    CloseUp(-1);
    // The others keep their items: when items 0, 1, 2 lose position 0, the first cell shows item
    // 1, and that is selected. This happens whichever cell was removed, but not if nothing was
    // selected.
    if (CurSelectIndex() >= 0)
        SelectCell(mCellCount <= 0 ? -1 : GetCell(0) ? GetCell(0)->Index() : 0, true, false);
}

void DlgDynGridViewBase::RemoveCell(DlgCellSetting* cell)
{
    HOOK_VOID(this, cell);
    // The qualified call stays with this class's index version even where a derived view overrides
    // it.
    if (const auto found = std::ranges::find(mCellList, cell, &Ref<DlgCellSetting>::Identity); found != mCellList.end())
        DlgDynGridViewBase::RemoveCell(static_cast<int>(found - mCellList.begin()));
}

void DlgDynGridViewBase::CloseUp(int change)
{
    // An update that waits for the view to be shown has yet to make other cells. A recycling list counts for itself.
    if (!IsRecycleView())
        mCellCount = IsCalledUpdateWhenInactive() ? std::max(mCellCount + change, 0) : GetCellCount();
    Reposition();
    PrepareEntrance();
}

void DlgDynGridViewBase::Clear()
{
    HOOK_VOID(this);
    const Ref<DlgDynGridViewBase> keep = this;
    mIsCalledUpdateWhenInactive = false; // it was asked for before this
    DestroyCopiedCells();
    // The list is emptied before the first cell is destroyed, so a script that hears of it finds
    // no half-cleared list.
    for (const Ref<DlgCellSetting>& cell : std::exchange(mCellList, {}))
        DestroyCell(cell);
}

void DlgDynGridViewBase::MoveFirstCellToEnd()
{
    HOOK_VOID(this);
    if (mCellList.size() < 2)
        return;
    // Cells a, b, c become b, c, a and are numbered 0, 1, 2. InitCell isn't called, so no create
    // callback tells of the new numbers.
    std::ranges::rotate(mCellList, mCellList.begin() + 1);
    if (mCellList.back() && _uiGridBase)
        ZoDraxTools::SetChildIdentity(_uiGridBase->GetNode(), mCellList.back()->GetNode());
    ForEachCell(
        [](DlgCellSetting& cell, int position)
        {
            cell.Index(position);
            cell.GetNode()->SiblingIndex(position);
        });
}

// Places

void DlgDynGridViewBase::Reposition()
{
    HOOK_VOID(this);
    const Ref<DlgGridBase> grid = _uiGridBase;
    // While an update waits, this layout is provisional: the mark makes _UpdateView lay out again,
    // even if it only refills.
    mIsRepositionOwed = IsCalledUpdateWhenInactive(); // the script may hide cells when it fills them
    if (!grid)
        return;
    // The view measures the cells in this very frame, so the grid is set up now.
    const engine::Ref fitting = dynamic_cast<DlgGridFitContent*>(grid.Get());
    if (fitting)
        fitting->Init();
    if (IsShowInHierarchy())
        return grid->TryReposition();
    grid->Reposition(); // now, so that scrolls that are made before the next show hold
    if (fitting)
        fitting->repositionNow(true); // once more when it shows, since rich texts get their size only then
}

// There is nothing to scroll here, but updates and AddCell call it regardless, so a scrolling view
// need only override it.
void DlgDynGridViewBase::SetToPos(float pos)
{
    HOOK_VOID(this, pos);
}

engine::vec3 DlgDynGridViewBase::GetNextPos(bool isLocal)
{
    HOOK(this, isLocal);
    if (!_uiGridBase)
        return engine::vec3(0);
    const float z = _sourceCellObj ? _sourceCellObj->GetTransform().LocalPosition().z : 0;
    const engine::vec3 position = _uiGridBase->GetNextPos(z);
    return isLocal ? position : _uiGridBase->GetTransform().ToWorld(position);
}

engine::vec3 DlgDynGridViewBase::GetFirstCellPos(bool isLocal) const
{
    HOOK(this, isLocal);
    if (!_uiGridBase)
        return engine::vec3(0);
    const engine::vec3 position(_firstCellPos, 0);
    return isLocal ? position : _uiGridBase->GetTransform().ToWorld(position);
}

std::optional<std::string> DlgDynGridViewBase::GetSourceCellName() const
{
    HOOK(this);
    return _sourceCellObj ? std::optional(_sourceCellObj->Name()) : std::nullopt;
}

engine::Transform* DlgDynGridViewBase::mViewParent()
{
    HOOK(this);
    // Looked up once: if the grid later gets another parent, the cached one is still returned.
    if (!mCachedViewParent && _uiGridBase)
        mCachedViewParent = _uiGridBase->GetTransform().Parent();
    return mCachedViewParent;
}

// The selection

void DlgDynGridViewBase::SelectCell(int index, bool invokeCallback, bool isTweenChange)
{
    HOOK_OVER_VOID(DlgCellViewBase::SelectCell(index, invokeCallback, isTweenChange), this, index, invokeCallback,
                   isTweenChange);
    // Both flags are dropped while an update waits: _UpdateView passes the stored index on with
    // both true.
    if (IsCalledUpdateWhenInactive())
        mDefaultSelectedIndex = index;
    else
        DlgCellViewBase::SelectCell(index, invokeCallback, isTweenChange);
}

void DlgDynGridViewBase::UnSelectAll()
{
    HOOK_OVER_VOID(DlgCellViewBase::UnSelectAll(), this);
    DlgCellViewBase::UnSelectAll();
    // Only the cell that has a shared marker can park it.
    ForEachCell([](DlgCellSetting& cell, int) { cell.UnSelectAllActiveObjOrOthers(true); });
    if (mSourceCell)
        mSourceCell->UnSelectAllActiveObjOrOthers(true);
}
