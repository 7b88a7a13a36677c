// How a view that copies its source cell gets ready and ends, and what its layout sets.
#include "ui/lists/views/dlgdyngridviewbase.h"

#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"
#include "ui/dialog/shared/uirespool.h"
#include "ui/lists/grids/dlggridbase.h"
#include "ui/tools/zouitools.h"

using engine::Ref;

// Getting ready

void DlgDynGridViewBase::Init(int cellCount, const DelegateCellEvent& createCellCallback,
                              const DelegateCellEvent& selectCellCallback)
{
    HOOK_VOID(this, cellCount, createCellCallback, selectCellCallback);
    const Ref<DlgDynGridViewBase> keep = this;
    // Forgets the selection of an earlier Init, so that no index of the old items reaches the new
    // list.
    mDefaultSelectedIndex = -1;
    CurSelectIndex(-1);
    mIsUpdateOnly = false;
    // After a failed first Init mHasCellList stays false, so _UpdateView logs an error and AddCell
    // gives null.
    if (!GetNode() || !CheckResourceReference())
        return;
    InitCellList();
    SetCellCount(cellCount);
    mCreateCellCallback = createCellCallback;
    mSelectCellCallback = selectCellCallback;
    InitSorceCell();
    InitResPool();
    ChangeView();
    Init();
}

bool DlgDynGridViewBase::CheckResourceReference()
{
    HOOK_OVER(DlgCellViewBase::CheckResourceReference(), this);
    if (!_sourceCellObj)
    {
        ZoLogMan::LogError("_sourceCellObj == null !");
        return false;
    }
    if (!mSourceCell)
        mSourceCell = _sourceCellObj->Get<DlgCellSetting>();
    // Only logged: a source without a DlgCellSetting passes the check, but InitResPool then makes
    // no pool and CreateChild gives null.
    if (!mSourceCell)
        ZoLogMan::LogError("Cannot GetComponent on _sourceCellObj !");
    else if (!mSourceCell->HasSpecifiedControlType())
        CheckSourceCellName();
    if (!_uiGridBase)
        _uiGridBase = ZoDraxTools::GetComponentInChildren<DlgGridBase>(GetNode(), true);
    if (!_uiGridBase)
    {
        ZoLogMan::LogError("_uiGrid == null");
        return false;
    }
    return true;
}

void DlgDynGridViewBase::CheckSourceCellName() const
{
    const std::string name = mSourceCell->ObjName(), className = mSourceCell->GetControlTypeName(false, false);
    // Begins with the quote that closes the cell's name in both messages.
    const std::string path = "' , Full path : (" + mSourceCell->FullName() + ")";
    if (className.empty())
        ZoUITools::LogWarning("Find no control class for cell object '" + name + path);
    else if (className != name)
        ZoUITools::LogException("Cell object name '" + name + "' must match the dialog control class name '" +
                                className + path);
}

// From here on updates and AddCell are let through and Describe hands out mCellList, so cells that
// came along when this view was copied from another have to go now.
void DlgDynGridViewBase::InitCellList()
{
    HOOK_VOID(this);
    mHasCellList = true;
    DestroyCopiedCells();
}

void DlgDynGridViewBase::DestroyCopiedCells()
{
    // Emptied first, so that a Clear called by the script of a leaving cell doesn't destroy the
    // same cells twice.
    for (const Ref<DlgCellSetting>& cell : std::exchange(mCopiedCells, {}))
    {
        DestroyCell(cell);
        // On a first Init the pool isn't made yet and DestroyCell has only hidden the cell, so its
        // node must be ended here.
        if (cell && UseResPool) // but no pool has it
            ZoDraxTools::Destroy(cell->GetNode());
    }
}

void DlgDynGridViewBase::InitSorceCell()
{
    HOOK_OVER_VOID(DlgCellViewBase::InitSorceCell(), this);
    DlgCellViewBase::InitSorceCell();
    const Ref<DlgCellSetting> source = _sourceCellObj ? mSourceCell : nullptr;
    if (!source)
        return;
    mSourceCellTweens = source->FindOwnTweens();
    // Only logged: a source outside the view is still used.
    if (!source->GetNode()->IsBelow(GetNode()))
        ZoLogMan::LogError(
            "InitSorceCell Error : source cell is not child of view ! 挂点SorceCell错误，不是视图的子节点！");
    source->HandleSorceCell(mViewParent());
    mHasChangeSelectTween = source->HasChangeSelectTween();
}

void DlgDynGridViewBase::InitResPool()
{
    HOOK_VOID(this);
    // A pool that exists is kept through later calls of Init.
    if (!UseResPool || !mSourceCell || mResPool || !GetNode() || !GetNode()->Parent())
        return;
    // Dead drops the pool but not this holder, so a new pool can use the old holder.
    if (!mResPoolParent)
    {
        mResPoolParent = ZoDraxTools::NewStellet("ResPool");
        mResPoolParent->Activate(false);
        ZoDraxTools::SetChildIdentity(GetNode(), mResPoolParent);
    }
    mResPool = engine::Make<UIResPool>(mResPoolParent, mSourceCell->GetNode());
}

// The steps are virtual, so that a view with a grid of its own can add to just one, as
// DlgCircleView does with ChangeCellContainer.
void DlgDynGridViewBase::ChangeView()
{
    HOOK_OVER_VOID(DlgCellViewBase::ChangeView(), this);
    ChangeDirection();
    ChangeCellCount();
    ChangeCellContainer();
    ChangeCell();
}

void DlgDynGridViewBase::ChangeDirection()
{
    HOOK_VOID(this);
    // A layout may hold a number that is neither direction; the grid then keeps its own
    // arrangement.
    if (_uiGridBase && (IsHorizontal() || _direction == ViewDirection::Vertical))
        _uiGridBase->arrangement =
            IsHorizontal() ? DlgGridBase::Arrangement::Horizontal : DlgGridBase::Arrangement::Vertical;
}

void DlgDynGridViewBase::ChangeCellCount()
{
    HOOK_VOID(this);
    if (_uiGridBase)
        _uiGridBase->maxPerLine = _rowCount;
}

void DlgDynGridViewBase::ChangeCellContainer()
{
    HOOK_VOID(this);
    // A _firstCellPos of (10, -20) puts the grid at (10, -20, 0) within its parent; the depth is
    // set to zero.
    if (_uiGridBase)
        TransformExtensions::SetLocalPosition(_uiGridBase->GetTransform(), {_firstCellPos, 0});
}

void DlgDynGridViewBase::ChangeCell()
{
    HOOK_VOID(this);
    if (mSourceCell)
        mSourceCell->SetLocalPos(engine::vec3(0));
}

// Life

void DlgDynGridViewBase::OnRelease()
{
    HOOK_OVER_VOID(DlgCellViewBase::OnRelease(), this);
    DlgCellViewBase::OnRelease();
    mIsCalledUpdateWhenInactive = false; // nobody would fill the cells
    mCreateCellCallback = nullptr;
    mOnUpdateViewCallback = nullptr;
    // The pool stays for a next Init; Dead is what drops it.
    mSourceCellTweens.clear();
}

void DlgDynGridViewBase::Dead()
{
    mCreateCellCallback = nullptr;
    mOnUpdateViewCallback = nullptr;
    mSourceCellTweens.clear();
    mResPool = nullptr;
    DlgCellViewBase::Dead();
}

void DlgDynGridViewBase::Describe(engine::Fields& f)
{
    DlgCellViewBase::Describe(f);
    f("_uiGridBase", _uiGridBase);
    f("_sourceCellObj", _sourceCellObj);
    f("_direction", _direction);
    f("_rowCount", _rowCount);
    f("_firstCellPos", _firstCellPos);
    f("UseResPool", UseResPool);
    // Before its first Init, a view copied from another takes the list into mCopiedCells, whose
    // cells Init then destroys, so they aren't mistaken for its own.
    f("mCellList", mHasCellList ? mCellList : mCopiedCells); // no layout has it

    // For the layout's preview, which the game doesn't have.
    for (const char* const name : {"_showCellRange", "_add", "_remove"})
        PreviewField(f, name, false);
    // PreviewField takes the value as a copy, so what f writes into it goes nowhere.
    for (const char* const name : {"_testCellCount", "_removeIndex"})
        PreviewField(f, name, 0);
    PreviewField(f, "_cellCenterSize", 2.0f);
}
