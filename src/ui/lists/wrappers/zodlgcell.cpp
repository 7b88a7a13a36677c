/*
 * Connects a cell in the layout with its script. Create attaches the wrapper to the cell's click,
 * selection and tween callbacks; the handlers for clicks and selections pass the event to the
 * script table if there is one and otherwise act themselves. Wrappers for the nodes that a cell
 * lists are made on demand and kept. The tab variant also holds a label wrapper from OnCreate to
 * OnRelease.
 */
#include "ui/lists/wrappers/zodlgcell.h"

#include "engine/services/text.h"
#include "ui/controls/forward.h"
#include "ui/controls/widgets/zodlglabel.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/lists/cells/dlgscrollcellsetting.h"
#include "ui/lists/cells/dlgtabcellsetting.h"
#include "ui/lists/wrappers/zodlgcellviewbase.h"
#include "ui/tools/zouitools.h"

namespace
{
const auto cellWrappers =
    WrapperClass<ZoDlgCell, ZoDlgButton>("ZoDialog.ZoDlgCell").OfSetting<DlgCellSetting>("DlgCell");
const auto scrollCellWrappers =
    WrapperClass<ZoDlgScrollCell, ZoDlgCell>("ZoDialog.ZoDlgScrollCell").OfSetting<DlgScrollCellSetting>("DlgCell");
const auto tabCellWrappers =
    WrapperClass<ZoDlgTabCell, ZoDlgCell>("ZoDialog.ZoDlgTabCell").OfSetting<DlgTabCellSetting>("DlgCell");
} // namespace

FORWARD_VIEW(ZoDlgCell, mCellSetting, DlgCellSetting)
FORWARD_QUERY(ZoDlgCell, mCellSetting, int, Index, 0)
FORWARD_PROPERTY(ZoDlgCell, mCellSetting, bool, Selected, false)
FORWARD_QUERY(ZoDlgCell, mCellSetting, bool, IsVisibleInView, false)

void ZoDlgCell::Create(ZoDlgObjectBase* parent, Component* component)
{
    HOOK_OVER_VOID(ZoDlgButton::Create(parent, component), this, parent, component);
    ZoDlgButton::Create(parent, component);
    // Unless its own script has already had it replaced.
    if (DlgCellSetting* const cell = mCellSetting(); cell && cell->IsReference(this))
    {
        // These take the place of callbacks that an earlier wrapper of the same cell has set, so
        // events reach the current one.
        cell->SetOnClickCellCallback({this, &ZoDlgCell::OnClickCell});
        cell->SetOnSelectCellCallback({this, &ZoDlgCell::OnSelected});
        cell->SetOnDefaultTweenFinishCallback({this, &ZoDlgCell::OnDefaultTweenFinish});
    }
}

std::string ZoDlgCell::GetLuaFileName() const
{
    HOOK_OVER(ZoDlgButton::GetLuaFileName(), this);
    const engine::Ref<DlgCellSetting> cell = mCellSetting();
    if (!cell)
        return ZoDlgButton::GetLuaFileName();
    // Asks the parent dialog and not ParentView, which the view sets only after the wrapper has
    // been created. An empty name from the view counts as none.
    if (const auto* const view = dynamic_cast<ZoDlgCellViewBase*>(GetParentDialog()))
        if (const auto name = view->GetCellLuaFileName(); name && !name->empty())
            return *name;
    // Next comes the class specified for the cell, and the button's own rule is the last resort.
    const Type* const type = cell->GetSpecifiedControlType(false);
    return type ? std::string(type->Name()) : ZoDlgButton::GetLuaFileName();
}

void ZoDlgCell::ResetCell()
{
    HOOK_VOID(this);
    // The script may release this wrapper during the reset, so a reference is held until the end.
    const engine::Ref<ZoDlgCell> keep = this;
    OnIsShowChanged(IsShowSelf(), true);
    OnInit();
    // The script is told last, when the shown state and OnInit have already been dealt with.
    Tell(&ZoDlgLuaTable::ResetCell);
}

ZoDlgCellViewBase* ZoDlgCell::ParentView() const
{
    // The cast holds because the link is written only by the setter, which takes a
    // ZoDlgCellViewBase.
    return static_cast<ZoDlgCellViewBase*>(mParentView.Get());
}

void ZoDlgCell::ParentView(ZoDlgCellViewBase* view)
{
    mParentView = view;
}

void ZoDlgCell::ApplySelectChange(bool isSelected)
{
    HOOK_VOID(this, isSelected);
    if (DlgCellSetting* const cell = mCellSetting()) // also one that an endless list has switched off out of view
        cell->ApplySelectChange(isSelected);
}

void ZoDlgCell::OnClickCell()
{
    HOOK_VOID(this);
    // With a table, the view is not told, so nothing is selected unless the script asks for it.
    // Without one, the view selects this index with callback and animation; a cell that has no
    // parent view ignores the click.
    if (mDlgLuaTable)
        Tell(&ZoDlgLuaTable::OnClickCell);
    else if (const engine::Ref<ZoDlgCellViewBase> view = ParentView())
        view->SelectCell(Index(), true, true);
}

void ZoDlgCell::OnSelected(bool isSelected)
{
    HOOK_VOID(this, isSelected);
    if (mDlgLuaTable)
        Tell(&ZoDlgLuaTable::OnSelected, isSelected);
    else
        ApplySelectChange(isSelected);
}

void ZoDlgCell::OnDefaultTweenFinish()
{
    HOOK_VOID(this);
    Tell(&ZoDlgLuaTable::OnDefaultTweenFinish);
}

ZoDlgObjectBase* ZoDlgCell::GetCellComponent(const Type& type, int index, bool showErrorLog)
{
    const engine::Ref<DlgCellSetting> cell = mCellSetting();
    if (!cell)
        return nullptr;
    // Sized on first use to match the cell's list. With three nodes listed, indexes 0 to 2 are
    // valid, and others give null without a log entry.
    if (mCellComponents.empty())
        mCellComponents.resize(cell->_cellComponents.size());
    if (index < 0 || index >= std::ssize(mCellComponents))
        return nullptr;
    // The requested type is not compared here; the public template's cast turns a wrapper of
    // another class into null.
    if (mCellComponents[index])
        return mCellComponents[index];

    Node* const node = cell->GetCellComponent<Node>(index);
    if (!node && showErrorLog)
        ZoUITools::LogException(
            engine::Format(" Cell cellComponents.Length is {0}, but cellComponents[{1}] is null,  ({2}) ",
                           {std::to_string(mCellComponents.size()), std::to_string(index), cell->ToString()}));
    // If no wrapper comes back, the slot stays null and the next call tries again.
    return mCellComponents[index] = ZoDlgInternalTools::CreateControlObject(this, node, &type);
}

FORWARD_VIEW(ZoDlgScrollCell, mScrollCell, DlgScrollCellSetting)

ZoDlgTabCell::ZoDlgTabCell() = default;
// Constructor and destructor are defined here because the header only declares ZoDlgLabel, the
// type that _name refers to.
ZoDlgTabCell::~ZoDlgTabCell() = default;

FORWARD_VIEW(ZoDlgTabCell, mTabCell, DlgTabCellSetting)
FORWARD_AS(ZoDlgTabCell, mTabCell, InitTabCell, (const std::string& name), Init(name), name)

void ZoDlgTabCell::OnCreate()
{
    HOOK_OVER_VOID(ZoDlgCell::OnCreate(), this);
    ZoDlgCell::OnCreate();
    if (const DlgTabCellSetting* const tab = mTabCell())
        _name = MakeWrapper<ZoDlgLabel>(this, tab->_name.Get());
}

void ZoDlgTabCell::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgCell::OnRelease(), this);
    ZoDlgCell::OnRelease();
    // Dropped after the base's release, so code that runs during it can still reach the label.
    _name = nullptr;
}
