/*
 * Offers the scrolling views, their cells and four callback types to scripts under fixed names. A
 * file-scope object for each class pairs the name with a describing function, which adds the
 * constructors and then the operations and properties. These objects are built during static
 * initialisation in the order they stand, so a base such as ZoDlgScrollView comes before the
 * wrappers derived from it. The calls themselves run in the wrappers, which pass them on to the
 * native views.
 */
#include "ui/lists/scroll/wrappers/scrollcellkinds.h"
#include "ui/lists/scroll/wrappers/scrollviewkinds.h"

#include "script/class.h"
#include "ui/dialog/object/offerwrapper.h"
#include "ui/lists/wrappers/offercell.h"

namespace
{

// Describe is overloaded on the wrapper type, so the class object that receives the name decides
// which overload is taken. A new overload needs its own class object to have an effect.
void Describe(script::Members<ZoDlgScrollView>& c)
{
    using View = ZoDlgScrollView;
    OfferWrapperConstructors(c);
    // The defaults stand for the last parameters. ScrollToTop() from a script thus means withAnim
    // = false, and ScrollToCell(5) means index 5 without animation.
    c.Operation("ScrollToTop", &View::ScrollToTop, script::Default(false));
    c.Operation("ScrollToBottom", &View::ScrollToBottom, script::Default(false));
    c.Operation("ScrollToCell", &View::ScrollToCell, script::Default(false));
    // Two defaults fill withAnim and invokeCallback in that order: SelectAndScrollToCell(5) jumps
    // without animation but does invoke the callback.
    c.Operation("SelectAndScrollToCell", &View::SelectAndScrollToCell, script::Default(false, true));
    c.Operation("GetProgress", &View::GetProgress);
    c.Operation("SetProgress", &View::SetProgress);
    c.Operation("IsFitContent", &View::IsFitContent);
    // Only horizontal and vertical have defaults; a script must still pass instant.
    c.Operation("RestrictWithinBounds", &View::RestrictWithinBounds, script::Default(true, true));
    // The default of -1 is for scrollIndex; the size and the position must be given.
    c.Operation("ResizeScrollView", &View::ResizeScrollView, script::Default(-1));
    c.Operation("EnableDrag", &View::EnableDrag);
    c.Operation("EnableDragEffect", &View::EnableDragEffect);
    c.Operation("SetTargetDraggable", &View::SetTargetDraggable);
    c.Operation("SetOnDragStartedCallback", &View::SetOnDragStartedCallback);
    c.Operation("SetOnDragFinishedCallback", &View::SetOnDragFinishedCallback);
    c.Operation("SetOnDraggedToStartPositionCallback", &View::SetOnDraggedToStartPositionCallback);
    c.Operation("SetOnDraggedToEndPositionCallback", &View::SetOnDraggedToEndPositionCallback);
    c.Operation("SetAutoAlignFinishCallback", &View::SetAutoAlignFinishCallback);
    c.Operation("GetLatestCenterIndex", &View::GetLatestCenterIndex);
}
const script::Class<ZoDlgScrollView> offeredScrollView("ZoDialog.ZoDlgScrollView", Describe);

void Describe(script::Members<ZoDlgRecycleScrollView>& c)
{
    using View = ZoDlgRecycleScrollView;
    OfferWrapperConstructors(c);
    // RemoveCell has two overloads, so a bare &View::RemoveCell would be ambiguous. Each pick
    // names the parameter type, and both forms get the same script name: one takes an item number,
    // the other a wrapper.
    c.Operation("RemoveCell", script::pick<int>(&View::RemoveCell));
    c.Operation("RemoveCell", script::pick<ZoDlgCell*>(&View::RemoveCell));
    c.Operation("GetCreateCellCount", &View::GetCreateCellCount);
    c.Operation("IsCellExist", &View::IsCellExist);
    c.Operation("SetcustomCreateRow", &View::SetcustomCreateRow);
}
const script::Class<ZoDlgRecycleScrollView> offeredRecycleView("ZoDialog.ZoDlgRecycleScrollView", Describe);

// This kind and the next three add no operations of their own, so the function that offers the
// constructors serves directly as their description.
const script::Class<ZoDlgCenterScrollView> offeredCenterView("ZoDialog.ZoDlgCenterScrollView",
                                                             OfferWrapperConstructors);
const script::Class<ZoDlgEndlessScrollView> offeredEndlessView("ZoDialog.ZoDlgEndlessScrollView",
                                                               OfferWrapperConstructors);
const script::Class<ZoDlgEndlessCenterScrollView> offeredEndlessCenterView("ZoDialog.ZoDlgEndlessCenterScrollView",
                                                                           OfferWrapperConstructors);
const script::Class<ZoDlgFitContentScrollView> offeredFitView("ZoDialog.ZoDlgFitContentScrollView",
                                                              OfferWrapperConstructors);

// A template is used because the two folding views share no base that declares
// SetOnStartExtendCallback. View is deduced from the class object, and a type without that method
// fails to compile.
template <class View>
void DescribeFoldingView(script::Members<View>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("SetOnStartExtendCallback", &View::SetOnStartExtendCallback);
}
const script::Class<ZoDlgFoldingScrollView> offeredFoldingView("ZoDialog.ZoDlgFoldingScrollView", DescribeFoldingView);
const script::Class<ZoDlgFoldingFitContentScrollView> offeredFoldingFitView("ZoDialog.ZoDlgFoldingFitContentScrollView",
                                                                            DescribeFoldingView);

void Describe(script::Members<ZoDlgScrollTextView>& c)
{
    OfferWrapperConstructors(c);
    // The wrapper has a setter for text but no getter, so scripts can assign it and not read it
    // back.
    c.WriteOnly("text", &ZoDlgScrollTextView::text);
    c.Operation("ScrollToTop", &ZoDlgScrollTextView::ScrollToTop, script::Default(false));
    c.Operation("ScrollToCell", &ZoDlgScrollTextView::ScrollToCell, script::Default(false));
}
const script::Class<ZoDlgScrollTextView> offeredTextView("ZoDialog.ZoDlgScrollTextView", Describe);

// Their cells

void Describe(script::Members<ZoDlgCenterScrollCell>& c)
{
    OfferCellConstructors(c);
    c.Operation("SetOnTrigerCenterOffsetCallback", &ZoDlgCenterScrollCell::SetOnTrigerCenterOffsetCallback);
}
const script::Class<ZoDlgCenterScrollCell> offeredCenterCell("ZoDialog.ZoDlgCenterScrollCell", Describe);

void Describe(script::Members<ZoDlgFoldingScrollCell>& c)
{
    using Cell = ZoDlgFoldingScrollCell;
    OfferCellConstructors(c);
    // The getter and the setter are overloads of one name, so the same expression stands twice and
    // the parameter types of Property must pick the right one for each place.
    c.Property("IsFolding", &Cell::IsFolding, &Cell::IsFolding);
    c.Property("IsFoldingFinished", &Cell::IsFoldingFinished, &Cell::IsFoldingFinished);
    c.Property("EnableFolding", &Cell::EnableFolding, &Cell::EnableFolding);
    c.Operation("SetOnExtendCallback", &Cell::SetOnExtendCallback);
    c.Operation("ChangeFoldState", &Cell::ChangeFoldState);
}
const script::Class<ZoDlgFoldingScrollCell> offeredFoldingCell("ZoDialog.ZoDlgFoldingScrollCell", Describe);
// Adds no operations: the folding calls belong to the base wrapper offered just above.
const script::Class<ZoDlgFoldingFitContentScrollCell> offeredFoldingFitCell("ZoDialog.ZoDlgFoldingFitContentScrollCell",
                                                                            OfferCellConstructors);

// These names are plain strings that the compiler does not check against the callback types.
// Scripts depend on the exact spelling, so renaming a C++ type does not rename them, and editing a
// string breaks its users.
const script::CallbackName offeredAutoAlignDelegate("DlgScrollView.OnAutoAlignFinishDelegate");
const script::CallbackName offeredCenterOffsetDelegate("DlgCenterScrollCell.OnCenterOffsetDelegate");
const script::CallbackName offeredStartExtendDelegate("DlgFoldingScrollView.OnStartExtendDelegate");
const script::CallbackName offeredExtendDelegate("DlgFoldingScrollCellSetting.OnEctendDelegate");

} // namespace
