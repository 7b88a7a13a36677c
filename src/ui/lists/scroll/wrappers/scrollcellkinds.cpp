/*
 * Ties three script-side cell wrappers to the cell settings they stand for and passes their calls
 * on to those settings. The registrations pair a wrapper with its base wrapper, its script name
 * and its setting type, and the forwarding lines then define the methods that the header declares.
 * The wrappers add no fields, so fold state and callbacks are kept behind the setting.
 */
#include "ui/lists/scroll/wrappers/scrollcellkinds.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/lists/scroll/dlgcenterscrollview.h"
#include "ui/lists/scroll/dlgfoldingscrollcellsetting.h"

namespace
{
const auto centerCellWrappers = WrapperClass<ZoDlgCenterScrollCell, ZoDlgScrollCell>("ZoDialog.ZoDlgCenterScrollCell")
                                    .OfSetting<DlgCenterScrollCell>();
const auto foldingCellWrappers =
    WrapperClass<ZoDlgFoldingScrollCell, ZoDlgScrollCell>("ZoDialog.ZoDlgFoldingScrollCell")
        .OfSetting<DlgFoldingScrollCellSetting>("DlgCell");
// The base is the plain folding wrapper, so calls such as ChangeFoldState are inherited. Only
// mFoldingScrollCell is declared again with this kind's setting type; it hides the base method and
// does not override it.
const auto foldingFitCellWrappers =
    WrapperClass<ZoDlgFoldingFitContentScrollCell, ZoDlgFoldingScrollCell>("ZoDialog.ZoDlgFoldingFitContentScrollCell")
        .OfSetting<DlgFoldingFitContentScrollCellSetting>("DlgCell");
} // namespace

FORWARD_VIEW(ZoDlgCenterScrollCell, mCenterScrollCell, DlgCenterScrollCell)
FORWARD(ZoDlgCenterScrollCell, mCenterScrollCell, SetOnTrigerCenterOffsetCallback,
        (const engine::Callback<void(float)>& callback), callback)

FORWARD_VIEW(ZoDlgFoldingScrollCell, mFoldingScrollCell, DlgFoldingScrollCellSetting)
FORWARD_PROPERTY(ZoDlgFoldingScrollCell, mFoldingScrollCell, bool, IsFolding, false)
FORWARD_PROPERTY(ZoDlgFoldingScrollCell, mFoldingScrollCell, bool, IsFoldingFinished, false)
FORWARD_QUERY_AS(ZoDlgFoldingScrollCell, mFoldingScrollCell, bool, EnableFolding, (), _enableFolding, false)
FORWARD_AS(ZoDlgFoldingScrollCell, mFoldingScrollCell, EnableFolding, (bool value), _enableFolding = value, value)
FORWARD(ZoDlgFoldingScrollCell, mFoldingScrollCell, SetOnExtendCallback, (const engine::Callback<void(bool)>& callback),
        callback)
FORWARD(ZoDlgFoldingScrollCell, mFoldingScrollCell, ChangeFoldState, ())

FORWARD_VIEW(ZoDlgFoldingFitContentScrollCell, mFoldingScrollCell, DlgFoldingFitContentScrollCellSetting)
