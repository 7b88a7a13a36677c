/*
 * Lets scripts read and set lists on a grid or a circle, and builds a tab list from names.
 * InitTabView keeps the names and starts a list with one cell for each. When a cell gets its
 * wrapper, the create callback finds the name by the cell's index and gives it to the tab, so the
 * names must stay until the release.
 */
#include "ui/lists/wrappers/zodlggridview.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/lists/views/dlgcircleview.h"
#include "ui/lists/views/dlgtabview.h"

namespace
{
const auto gridViewWrappers =
    WrapperClass<ZoDlgGridView, ZoDlgDynGridViewBase>("ZoDialog.ZoDlgGridView").OfSetting<DlgGridView>("DlgGridView");
const auto tabViewWrappers =
    WrapperClass<ZoDlgTabView, ZoDlgGridView>("ZoDialog.ZoDlgTabView").OfSetting<DlgTabView>("DlgTabView");
const auto circleViewWrappers = WrapperClass<ZoDlgCircleView, ZoDlgDynGridViewBase>("ZoDialog.ZoDlgCircleView");
} // namespace

FORWARD_VIEW(ZoDlgGridView, mGridView, DlgGridView)
FORWARD_QUERY_AS(ZoDlgGridView, mGridView, engine::vec2, cellSize, (), _cellSize, engine::vec2(0))
FORWARD_AS(ZoDlgGridView, mGridView, cellSize, (engine::vec2 value), _cellSize = value, value)
FORWARD_QUERY_AS(ZoDlgGridView, mGridView, int, rowCount, (), _rowCount, 0)
FORWARD_AS(ZoDlgGridView, mGridView, rowCount, (int value), _rowCount = value, value)
FORWARD_QUERY(ZoDlgGridView, mGridView, engine::vec2, GetViewCenterPosition, engine::vec2(0))
FORWARD_QUERY(ZoDlgGridView, mGridView, float, GetViewHeight, 0)
FORWARD_QUERY(ZoDlgGridView, mGridView, float, GetViewWidth, 0)

FORWARD_VIEW(ZoDlgCircleView, mGridView, DlgCircleView)
FORWARD_QUERY_AS(ZoDlgCircleView, mGridView, int, rowCount, (), _rowCount, 0)
FORWARD_AS(ZoDlgCircleView, mGridView, rowCount, (int value), _rowCount = value, value)
FORWARD_FIELD(ZoDlgCircleView, mGridView, float, startAngle, 270)
FORWARD_FIELD(ZoDlgCircleView, mGridView, float, deltaAngle, 270)
FORWARD_FIELD(ZoDlgCircleView, mGridView, float, radius, 270)

FORWARD_VIEW(ZoDlgTabView, mTabView, DlgTabView)

void ZoDlgTabView::InitTabView(const std::vector<std::string>& tabNames, const DelegateCellEvent& selectCellCallback)
{
    HOOK_VOID(this, tabNames, selectCellCallback);
    // The names are copied before InitView, because the cells are made later and look them up
    // then.
    _tabNames = tabNames;
    const auto create = [link = DlgLink(this)](ZoDlgCell* item) // the view keeps it, so it must not hold the view
    {
        // The link was made from a ZoDlgTabView, so the cast fits. If the list is gone, the item
        // is left as it is; otherwise the reference holds the list during the call.
        if (const engine::Ref<ZoDlgTabView> view = static_cast<ZoDlgTabView*>(link.Get()))
            view->OnCreateGridCell(item);
    };
    InitView(static_cast<int>(_tabNames.size()), create, selectCellCallback);
}

void ZoDlgTabView::OnCreateGridCell(ZoDlgCell* item)
{
    HOOK_VOID(this, item);
    // With the names "Bag" and "Shop", index 1 gives "Shop", while -1 or 2 sets nothing. A null
    // item or a wrapper of another class fails the cast and is passed over.
    if (auto* const tab = dynamic_cast<ZoDlgTabCell*>(item);
        tab && tab->Index() >= 0 && tab->Index() < std::ssize(_tabNames))
        tab->InitTabCell(_tabNames[tab->Index()]);
}

void ZoDlgTabView::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgGridView::OnRelease(), this);
    ZoDlgGridView::OnRelease();
    _tabNames.clear();
}
