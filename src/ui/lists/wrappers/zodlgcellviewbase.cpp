/*
 * Stands between a view in the layout and its script, turning events about cells into events about
 * their wrappers. For each cell, OnCreateCellCallback reuses the wrapper recorded at that index or
 * makes a new one, records it in mCellList and hands it to the creation callback; selections find
 * the wrapper through the cell. Scripts run in the midst of this and may update the list, so the
 * tie between cell and wrapper is checked again after such steps.
 */
#include "ui/lists/wrappers/zodlgcellviewbase.h"

#include "engine/widgets/sprites/uitexture.h"
#include "foundation/nodes/zodraxtools.h"
#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/lists/views/dlgcellviewbase.h"
#include "ui/tools/zouitools.h"

using engine::Ref;

namespace
{
const auto cellViewWrappers =
    WrapperClass<ZoDlgCellViewBase, ZoDlgViewBase>("ZoDialog.ZoDlgCellViewBase").OfSetting<DlgCellViewBase>();
} // namespace

FORWARD_VIEW(ZoDlgCellViewBase, mGridViewBase, DlgCellViewBase)
FORWARD(ZoDlgCellViewBase, mGridViewBase, SetCellCount, (int cellCount), cellCount)
FORWARD_QUERY(ZoDlgCellViewBase, mGridViewBase, int, GetCellCount, 0)
FORWARD(ZoDlgCellViewBase, mGridViewBase, UpdateView, (int defaultSelectedIndex), defaultSelectedIndex)
FORWARD(ZoDlgCellViewBase, mGridViewBase, ClearAllChanges, ())

FORWARD_QUERY(ZoDlgCellViewBase, mGridViewBase, int, CurSelectIndex, -1)
FORWARD(ZoDlgCellViewBase, mGridViewBase, SelectCell, (int index, bool invokeCallback, bool isTweenChange), index,
        invokeCallback, isTweenChange)
FORWARD_AS(ZoDlgCellViewBase, mGridViewBase, ForceSelectCell, (int index), ForceSelectCell(index, true), index)
FORWARD_AS(ZoDlgCellViewBase, mGridViewBase, ReselectCurCell, (), ReselectCurCell(true))
FORWARD(ZoDlgCellViewBase, mGridViewBase, UnSelectCell, (int index), index)
FORWARD_PROPERTY(ZoDlgCellViewBase, mGridViewBase, bool, NotSelectIfIndexSame, false)

FORWARD(ZoDlgCellViewBase, mGridViewBase, PlayCellTween, ())
FORWARD_FIELD(ZoDlgCellViewBase, mGridViewBase, bool, PlayTweenOnEnable, false)
FORWARD_FIELD(ZoDlgCellViewBase, mGridViewBase, bool, PlayTweenOnUpdateView, false)

bool ZoDlgCellViewBase::PlayViewTween(int tweenGroupID, bool playForward, const Action& callback)
{
    HOOK(this, tweenGroupID, playForward, callback);
    const Ref<DlgCellViewBase> view = mGridViewBase();
    // Without a view the answer is false and the callback is not called.
    return view && view->PlayViewTween(tweenGroupID, playForward, callback);
}

// The cells' wrappers

ZoDlgCell* ZoDlgCellViewBase::GetCell(int index) const
{
    HOOK(this, index);
    // A recorded wrapper may have lost its cell since, so being in the list is not enough.
    return IsListed(index) && IsBound((*mCellList)[index]) ? (*mCellList)[index].Get() : nullptr;
}

std::optional<ZoDlgCellViewBase::Cells> ZoDlgCellViewBase::GetCellList() const
{
    HOOK(this);
    // Works on a copy, so the recorded wrappers stay. If the last two of five are unbound, three
    // are returned; an unbound one in the middle remains, which keeps positions equal to indexes.
    // Without a list the result is empty, not a list of none.
    std::optional<Cells> cells = mCellList;
    while (cells && !cells->empty() && !IsBound(cells->back())) // the list has shrunk
        cells->pop_back();
    return cells;
}

bool ZoDlgCellViewBase::IsBound(const ZoDlgCell* cell)
{
    const DlgCellSetting* const setting = cell ? cell->mCellSetting() : nullptr;
    // The cell must still belong to a view and still point back to this wrapper, as it may have
    // been given another.
    return setting && setting->ParentView() && setting->IsReference(cell);
}

ZoDlgCell* ZoDlgCellViewBase::GetSelectedCell() const
{
    HOOK(this);
    const DlgCellViewBase* const view = mGridViewBase();
    return view && mCellList ? WrapperOf(view->GetSelectedCell()) : nullptr;
}

ZoDlgCell* ZoDlgCellViewBase::WrapperOf(const DlgCellSetting* cellSetting)
{
    // Null also when the cell's object is not a cell wrapper.
    return cellSetting ? dynamic_cast<ZoDlgCell*>(cellSetting->GetObject()) : nullptr;
}

std::optional<std::string> ZoDlgCellViewBase::GetCellLuaFileName() const
{
    HOOK(this);
    const Ref<ZoDlgLuaTable> table = mDlgLuaTable;
    std::string name = table ? table->GetCellLuaFileName() : "";
    // A missing table and an empty name both become no value, on which ZoDlgCell::GetLuaFileName
    // falls back to the cell's class.
    return name.empty() ? std::nullopt : std::optional(std::move(name));
}

// The setting's callbacks

void ZoDlgCellViewBase::OnCreateCellCallback(DlgCellSetting* cellSetting, int index)
{
    HOOK_VOID(this, cellSetting, index);
    // The view and the cell are both held, since the calls below run scripts that may drop them.
    const Ref<ZoDlgCellViewBase> keep = this;
    const Ref<DlgCellSetting> setting = cellSetting;
    const Ref<ZoDlgCell> cell = CreateOrReuseLogicCell(cellSetting, index);
    // The cell's own script may have had it removed, or given another item.
    const auto isBound = [&]
    { return setting && setting->ParentView() && setting->Index() == index && setting->IsReference(cell); };
    // If a nested update has bound the cell to something else, this call must not record its
    // outdated wrapper over the newer one.
    if (!isBound())
        return;
    cell->ParentView(this);
    // Recorded before the callbacks run, so that they can already find the cell with
    // GetCell(index).
    RecordCell(*cell, index);
    // Lets the view prepare the cell for its wrapper; DlgFreeView sets it up again here if a
    // replaced wrapper has released it. This may change the binding too, hence the second check.
    setting->InvokeBeforeCreateCellCallback();
    if (isBound())
        mCreateCellCallback(cell);
}

void ZoDlgCellViewBase::OnSelectCellCallback(DlgCellSetting* cell, int index)
{
    HOOK_VOID(this, cell, index);
    // For an index in the list the callback runs even without a wrapper and then receives null;
    // for other indexes it needs one.
    if (const Ref<ZoDlgCell> wrapper = WrapperOf(cell); wrapper || IsListed(index))
        mSelectCellCallback(wrapper);
}

void ZoDlgCellViewBase::RecordCell(ZoDlgCell& cell, int index)
{
    // An index past the end is appended, so positions match indexes only when cells arrive in
    // order: with three recorded, index 3 lands in place 3. Without a list nothing is recorded.
    if (IsListed(index))
        (*mCellList)[index] = &cell;
    else if (mCellList)
        mCellList->emplace_back(&cell);
}

Ref<ZoDlgCell> ZoDlgCellViewBase::CreateOrReuseLogicCell(DlgCellSetting* cellSetting, int index)
{
    HOOK(this, cellSetting, index);
    Ref<ZoDlgCell> cell = !IsFirstCreateCell() && IsReuseLogicCell() ? ReuseLogicCell(cellSetting, index) : nullptr;
    if (!cell)
        cell = CreateNewLogicCell(cellSetting);
    OnHandleCreateOrReuseLogicCell(cell);
    return cell;
}

Ref<ZoDlgCell> ZoDlgCellViewBase::ReuseLogicCell(DlgCellSetting* cellSetting, int index)
{
    HOOK(this, cellSetting, index);
    const Ref<ZoDlgCell> cell = IsListed(index) ? (*mCellList)[index] : nullptr;
    // Reuse needs the same cell as before and a script table that can be told of the reset;
    // otherwise the caller makes a new wrapper.
    if (!cell || !cell->IsReferenceSetting(cellSetting) || !cell->GetLuaTable())
        return nullptr;
    cell->ResetCell();
    return cell;
}

Ref<ZoDlgCell> ZoDlgCellViewBase::CreateNewLogicCell(DlgCellSetting* cellSetting)
{
    HOOK(this, cellSetting);
    const Ref<DlgCellSetting> setting = cellSetting;
    if (const Ref<ZoDlgObject> old = setting ? setting->GetObject() : nullptr)
    {
        // The old wrapper is released before its successor exists, since a cell refers to one
        // wrapper at a time.
        old->Release();
        if (!setting->IsReference(old)) // its script has updated the list
            return nullptr;
        // The list may jump in the frame in which the last item has asked for its pictures.
        for (const auto& picture : ZoDraxTools::GetComponentsInChildren<engine::UITexture>(setting->GetNode(), true))
            ZoUITools::ForgetTextureFromUrl(picture);
    }
    return engine::Cast<ZoDlgCell>(ZoDlgInternalTools::CreateControlObject(this, setting.Get(), IsFromLua()));
}

bool ZoDlgCellViewBase::IsReuseLogicCell() const
{
    HOOK(this);
    return true;
}

bool ZoDlgCellViewBase::IsFirstCreateCell() const
{
    HOOK(this);
    return !mCellList || mCellList->empty();
}

void ZoDlgCellViewBase::OnHandleCreateOrReuseLogicCell(ZoDlgCell* cell)
{
    // Does nothing beyond the hook. It is reached for reused and new wrappers alike, and with null
    // when none could be made.
    HOOK_VOID(this, cell);
}

void ZoDlgCellViewBase::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgViewBase::OnRelease(), this);
    ZoDlgViewBase::OnRelease();
    // Callbacks and wrappers go after the base's release, so code that runs during it still finds
    // the cells.
    mCreateCellCallback = mSelectCellCallback = nullptr;
    mCellList.reset();
}
