/*
 * Offers the list views' wrappers to scripts, from the common base to the grid, tab and free
 * views. Each Describe overload lists the constructors and members for one class, and the static
 * Class object after it registers that list under the script name during static initialisation.
 * The setup operations have a different name for each kind of view, so a call shows which argument
 * list it means.
 */
#include "ui/lists/wrappers/zodlgfreeview.h"
#include "ui/lists/wrappers/zodlggridview.h"

#include "script/class.h"
#include "ui/dialog/object/offerwrapper.h"

namespace
{

void Describe(script::Members<ZoDlgCellViewBase>& c)
{
    using View = ZoDlgCellViewBase;
    OfferWrapperConstructors(c);
    c.Operation("SetCellCount", &View::SetCellCount);
    c.Operation("GetCellCount", &View::GetCellCount);
    // A script that gives no index passes -1, which asks for no particular selection; DlgFreeView,
    // for one, may then keep the one it has.
    c.Operation("UpdateView", &View::UpdateView, script::Default(-1));
    c.Operation("ClearAllChanges", &View::ClearAllChanges);
    c.Operation("GetCell", &View::GetCell);
    c.Operation("GetCellList", &View::GetCellList);
    c.Operation("GetCellLuaFileName", &View::GetCellLuaFileName);
    // Can only be read. Scripts change the selection through the operations below, which lets the
    // view run its callbacks and highlight.
    c.Property("CurSelectIndex", &View::CurSelectIndex);
    c.Operation("GetSelectedCell", &View::GetSelectedCell);
    // The defaults fill the last parameters: SelectCell(3) means SelectCell(3, true, true), with
    // the callback invoked and the change animated.
    c.Operation("SelectCell", &View::SelectCell, script::Default(true, true));
    c.Operation("ForceSelectCell", &View::ForceSelectCell);
    c.Operation("ReselectCurCell", &View::ReselectCurCell);
    c.Operation("UnSelectCell", &View::UnSelectCell, script::Default(-1));
    // The getter and the setter are overloads of one name, told apart by their signatures; the
    // same holds for the other properties with two accessors.
    c.Property("NotSelectIfIndexSame", &View::NotSelectIfIndexSame, &View::NotSelectIfIndexSame);
    c.Operation("PlayCellTween", &View::PlayCellTween);
    // With the group alone, the tween plays forward and an empty action stands in for the
    // callback.
    c.Operation("PlayViewTween", &View::PlayViewTween, script::Default(true, View::Action()));
    c.Property("PlayTweenOnEnable", &View::PlayTweenOnEnable, &View::PlayTweenOnEnable);
    c.Property("PlayTweenOnUpdateView", &View::PlayTweenOnUpdateView, &View::PlayTweenOnUpdateView);
}
const script::Class<ZoDlgCellViewBase> offeredCellView("ZoDialog.ZoDlgCellViewBase", Describe);
const script::CallbackName offeredCellEvent("ZoDialog.ZoDlgCellViewBase.DelegateCellEvent");

void Describe(script::Members<ZoDlgDynGridViewBase>& c)
{
    using View = ZoDlgDynGridViewBase;
    OfferWrapperConstructors(c);
    // A script may leave out either or both of the last two events, and empty ones are passed
    // instead.
    c.Operation("InitView", &View::InitView, script::Default(View::DelegateCellEvent(), View::DelegateCellEvent()));
    // Takes the same default as UpdateView, so the two can be exchanged in a script without
    // touching the argument.
    c.Operation("UpdateViewOnly", &View::UpdateViewOnly, script::Default(-1));
    c.Operation("SetOnUpdateViewCallback", &View::SetOnUpdateViewCallback);
    c.Operation("AddCell", &View::AddCell);
    c.Operation("RemoveCell", &View::RemoveCell);
    c.Operation("ClearCellList", &View::ClearCellList);
    c.Operation("MoveFirstCellToEnd", &View::MoveFirstCellToEnd);
    c.Operation("Reposition", &View::Reposition);
    c.Property("hideInactive", &View::hideInactive, &View::hideInactive);
    c.Operation("GetNextPos", &View::GetNextPos);
    c.Operation("GetSourceCellName", &View::GetSourceCellName);
}
const script::Class<ZoDlgDynGridViewBase> offeredDynView("ZoDialog.ZoDlgDynGridViewBase", Describe);

void Describe(script::Members<ZoDlgGridView>& c)
{
    OfferWrapperConstructors(c);
    c.Property("cellSize", &ZoDlgGridView::cellSize, &ZoDlgGridView::cellSize);
    c.Property("rowCount", &ZoDlgGridView::rowCount, &ZoDlgGridView::rowCount);
    c.Operation("GetViewCenterPosition", &ZoDlgGridView::GetViewCenterPosition);
    c.Operation("GetViewHeight", &ZoDlgGridView::GetViewHeight);
    c.Operation("GetViewWidth", &ZoDlgGridView::GetViewWidth);
}
const script::Class<ZoDlgGridView> offeredGridView("ZoDialog.ZoDlgGridView", Describe);

void Describe(script::Members<ZoDlgTabView>& c)
{
    OfferWrapperConstructors(c);
    // The names and the selection callback come in through here, while OnCreateGridCell is offered
    // as well so that scripts can reach the step that fills a tab.
    c.Operation("InitTabView", &ZoDlgTabView::InitTabView);
    c.Operation("OnCreateGridCell", &ZoDlgTabView::OnCreateGridCell);
}
const script::Class<ZoDlgTabView> offeredTabView("ZoDialog.ZoDlgTabView", Describe);

void Describe(script::Members<ZoDlgFreeView>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("InitFreeView", &ZoDlgFreeView::InitFreeView);
}
const script::Class<ZoDlgFreeView> offeredFreeView("ZoDialog.ZoDlgFreeView", Describe);

void Describe(script::Members<ZoDlgFreeTabView>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("InitFreeTabView", &ZoDlgFreeTabView::InitFreeTabView);
}
const script::Class<ZoDlgFreeTabView> offeredFreeTabView("ZoDialog.ZoDlgFreeTabView", Describe);

} // namespace
