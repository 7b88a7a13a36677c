/*
 * Connects the general scrolling wrapper to its native view and forwards scrolling, dragging and
 * callback calls to it. The wrapper keeps no scroll state itself: the mScrollView accessor finds
 * the view, and progress, drag settings and callbacks are handed to that. RestrictWithinBounds is
 * the one call written out in full.
 */
#include "ui/lists/scroll/wrappers/zodlgscrollview.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/lists/scroll/dlgscrollview.h"

namespace
{
const auto scrollViewWrappers =
    WrapperClass<ZoDlgScrollView, ZoDlgGridView>("ZoDialog.ZoDlgScrollView").OfSetting<DlgScrollView>("DlgScrollView");
} // namespace

// The accessor is the target of the forwarding lines below. SetTargetDraggable is the one that
// converts its argument: it passes on the result of the object's GetStellet, or null when the
// script gives no object.
FORWARD_VIEW(ZoDlgScrollView, mScrollView, DlgScrollView)

FORWARD(ZoDlgScrollView, mScrollView, ScrollToTop, (bool withAnim), withAnim)
FORWARD(ZoDlgScrollView, mScrollView, ScrollToBottom, (bool withAnim), withAnim)
FORWARD(ZoDlgScrollView, mScrollView, ScrollToCell, (int index, bool withAnim), index, withAnim)
FORWARD(ZoDlgScrollView, mScrollView, SelectAndScrollToCell, (int index, bool withAnim, bool invokeCallback), index,
        withAnim, invokeCallback)
FORWARD_QUERY(ZoDlgScrollView, mScrollView, float, GetProgress, 0)
FORWARD(ZoDlgScrollView, mScrollView, SetProgress, (float progress), progress)
FORWARD_QUERY(ZoDlgScrollView, mScrollView, bool, IsFitContent, false)
FORWARD(ZoDlgScrollView, mScrollView, ResizeScrollView,
        (const engine::vec2& viewSize, const vec3& viewPos, int scrollIndex), viewSize, viewPos, scrollIndex)

FORWARD(ZoDlgScrollView, mScrollView, EnableDrag, (bool isEnable), isEnable)
FORWARD(ZoDlgScrollView, mScrollView, EnableDragEffect, (bool isEnable), isEnable)
FORWARD_AS(ZoDlgScrollView, mScrollView, SetTargetDraggable, (ZoDlgObjectBase * obj),
           SetTargetDraggable(obj ? obj->GetStellet() : nullptr), obj)
FORWARD(ZoDlgScrollView, mScrollView, SetOnDragStartedCallback, (const Action& callback), callback)
FORWARD(ZoDlgScrollView, mScrollView, SetOnDragFinishedCallback, (const Action& callback), callback)
FORWARD(ZoDlgScrollView, mScrollView, SetOnDraggedToStartPositionCallback, (const Action& callback), callback)
FORWARD(ZoDlgScrollView, mScrollView, SetOnDraggedToEndPositionCallback, (const Action& callback), callback)
FORWARD(ZoDlgScrollView, mScrollView, SetAutoAlignFinishCallback, (const engine::Callback<void(int)>& callback),
        callback)
FORWARD_QUERY(ZoDlgScrollView, mScrollView, int, GetLatestCenterIndex, -1)

bool ZoDlgScrollView::RestrictWithinBounds(bool instant, bool horizontal, bool vertical)
{
    HOOK(this, instant, horizontal, vertical);
    // The Ref holds the view for the length of the call, so it can't be destroyed halfway if the
    // move triggers other code. Without a view the result is false, which a caller can't tell from
    // a false given by the view itself.
    const engine::Ref view = mScrollView();
    return view && view->RestrictWithinBounds(instant, horizontal, vertical);
}
