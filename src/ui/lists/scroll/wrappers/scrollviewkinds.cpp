/*
 * Gives seven kinds of scrolling view their script-side wrappers and connects those to the native
 * views. The registrations state the wrapper's base and the native type, and the accessors defined
 * below them are the targets that the forwarded calls go through. Most behaviour comes from the
 * base wrappers; only the folding kinds and the text view forward calls of their own.
 */
#include "ui/lists/scroll/wrappers/scrollviewkinds.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/lists/scroll/dlgcenterscrollview.h"
#include "ui/lists/scroll/dlgendlessscrollview.h"
#include "ui/lists/scroll/dlgfitcontentscrollview.h"
#include "ui/lists/scroll/dlgfoldingscrollview.h"
#include "ui/lists/scroll/dlgscrolltextview.h"

namespace
{
// The base is the recycling wrapper, so a centred list inherits its lookup by item: GetCell may
// return null for an item that no cell shows now.
const auto centerScrollViewWrappers =
    WrapperClass<ZoDlgCenterScrollView, ZoDlgRecycleScrollView>("ZoDialog.ZoDlgCenterScrollView")
        .OfSetting<DlgCenterScrollView>("DlgCenterScrollView");
const auto endlessScrollViewWrappers =
    WrapperClass<ZoDlgEndlessScrollView, ZoDlgScrollView>("ZoDialog.ZoDlgEndlessScrollView")
        .OfSetting<DlgEndlessScrollView>("DlgEndlessScrollView");
// The second type repeats the C++ base from the header, here the endless wrapper. Change both
// together.
const auto endlessCenterScrollViewWrappers =
    WrapperClass<ZoDlgEndlessCenterScrollView, ZoDlgEndlessScrollView>("ZoDialog.ZoDlgEndlessCenterScrollView")
        .OfSetting<DlgEndlessCenterScrollView>("DlgEndlessCenterScrollView");
const auto fitContentScrollViewWrappers =
    WrapperClass<ZoDlgFitContentScrollView, ZoDlgScrollView>("ZoDialog.ZoDlgFitContentScrollView")
        .OfSetting<DlgFitContentScrollView>("DlgFitContentScrollView");
const auto foldingScrollViewWrappers =
    WrapperClass<ZoDlgFoldingScrollView, ZoDlgScrollView>("ZoDialog.ZoDlgFoldingScrollView")
        .OfSetting<DlgFoldingScrollView>("DlgFoldingScrollView");
// This kind derives from ZoDlgScrollView and not from ZoDlgFoldingScrollView, so it can't be
// passed where the other is wanted, and SetOnStartExtendCallback has to be forwarded for each of
// them.
const auto foldingFitContentScrollViewWrappers =
    WrapperClass<ZoDlgFoldingFitContentScrollView, ZoDlgScrollView>("ZoDialog.ZoDlgFoldingFitContentScrollView")
        .OfSetting<DlgFoldingFitContentScrollView>("DlgFoldingFitContentScrollView");
// The base is ZoDlgViewBase, so nothing is inherited from ZoDlgScrollView. That is why the scroll
// calls are forwarded again at the end.
const auto scrollTextViewWrappers = WrapperClass<ZoDlgScrollTextView, ZoDlgViewBase>("ZoDialog.ZoDlgScrollTextView")
                                        .OfSetting<DlgScrollTextView>("DlgScrollTextView");
} // namespace

FORWARD_VIEW(ZoDlgCenterScrollView, mCenterScrollView, DlgCenterScrollView)
FORWARD_VIEW(ZoDlgEndlessScrollView, mEndlessScrollView, DlgEndlessScrollView)
FORWARD_VIEW(ZoDlgEndlessCenterScrollView, mEndlessCenterScrollView, DlgEndlessCenterScrollView)
FORWARD_VIEW(ZoDlgFitContentScrollView, mFitContentScrollView, DlgFitContentScrollView)
FORWARD_VIEW(ZoDlgFoldingScrollView, mFoldingScrollView, DlgFoldingScrollView)
FORWARD_VIEW(ZoDlgFoldingFitContentScrollView, mFoldingFitContentScrollView, DlgFoldingFitContentScrollView)
FORWARD_VIEW(ZoDlgScrollTextView, mScrollTextView, DlgScrollTextView)

FORWARD(ZoDlgFoldingScrollView, mFoldingScrollView, SetOnStartExtendCallback,
        (const engine::Callback<void(bool)>& callback), callback)
FORWARD(ZoDlgFoldingFitContentScrollView, mFoldingFitContentScrollView, SetOnStartExtendCallback,
        (const engine::Callback<void(bool)>& callback), callback)

FORWARD_AS(ZoDlgScrollTextView, mScrollTextView, text, (const std::string& value), SetText(value), value)
FORWARD(ZoDlgScrollTextView, mScrollTextView, ScrollToTop, (bool withAnim), withAnim)
FORWARD(ZoDlgScrollTextView, mScrollTextView, ScrollToCell, (int index, bool withAnim), index, withAnim)
