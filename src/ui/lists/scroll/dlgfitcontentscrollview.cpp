/*
 * Scrolls a single line of cells whose sizes differ, going by the bounds of their widgets.
 * ScrollToCell compares the cell's world corners with those of the panel and moves the content
 * just far enough, also taking into account a slide that is still running. The size and centre of
 * the view come from the fitting grid, and are zero when the view has another kind of grid.
 */
#include "ui/lists/scroll/dlgfitcontentscrollview.h"

#include "engine/core/fields.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/uipanel.h"
#include "engine/widgets/wivelmath.h"
#include "script/hook.h"
#include "ui/lists/grids/dlggridfitcontent.h"

namespace
{

const auto fitViewType = engine::Register<DlgFitContentScrollView>("DlgFitContentScrollView").Base<DlgScrollView>();

constexpr float ROUNDING = 1; // UI units, also while a window is still small

} // namespace

void DlgFitContentScrollView::ScrollToCell(int index, bool withAnim)
{
    HOOK_OVER_VOID(DlgScrollView::ScrollToCell(index, withAnim), this, index, withAnim);
    // The flag counts for one scroll, so it is cleared at once. A scroll that is put off sets it
    // again just before it runs, and then runs without animation.
    const bool showsEnd = std::exchange(mShowsEnd, false);
    if (PutOff([this, index, showsEnd] { mShowsEnd = showsEnd, ScrollToCell(index); }))
        return;
    const engine::Ref<DlgFitContentScrollView> keep = this;
    const DlgGridBase::SlideHold hold(_uiGridBase);
    if (!GetCell(index) || !mScrollViewPanel)
        return;
    PullBack(true);
    // With 10 cells but 7 places, a cell whose place would be 8 is replaced by the one at place 6,
    // the last. The cell is therefore fetched again below.
    if (PlaceCount() < mCellCount) // a script may have hidden the cell
        index = ItemAt(std::min(PlaceOf(index), PlaceCount() - 1));
    const engine::Ref<DlgCellSetting> cell = GetCell(index);
    if (!cell)
        return;
    const int axis = Axis();
    const DlgCellSetting::Corners corners = GetCellCorners(cell);
    const bool isInView = IsCellVisibleInView(cell);
    if (isInView && StaysInView(corners))
        return;
    const engine::Corners view = mScrollViewPanel->worldCorners();
    // The first is positive when the cell sticks out at the low edge, the second negative when it
    // does at the high edge. In a view from 0 to 300, a cell from 280 to 360 gives -280 and -60,
    // so it moves by -60 and ends at 300.
    const float toLowEdge = view[0][axis] - corners[0][axis], toHighEdge = view[2][axis] - corners[2][axis];
    const float way = isInView ? WayToGoal()[axis] : 0; // which takes it over an edge
    const bool crossesLow = toLowEdge > way, crossesHigh = toHighEdge < way;
    const bool overlaps = corners[0][axis] < view[2][axis] && corners[2][axis] > view[0][axis];
    engine::vec3 place = cell->GetTransform().Position();
    // The difference of the two is the cell's length less the view's. Such a cell shows its start,
    // which is left in a horizontal list and at the top in a vertical one, or its end if showsEnd
    // is set.
    if (overlaps && toLowEdge > toHighEdge) // longer than the view
        place[axis] += IsHorizontal() != showsEnd ? toLowEdge : toHighEdge;
    else if (crossesLow || crossesHigh)
        place[axis] += crossesLow ? toLowEdge : toHighEdge;

    FinishAutoAlign(index);
    // Asked again, since finishing the alignment may have removed the cell.
    if (cell)
        CenterOnCell(&cell->GetTransform(), place, withAnim);
    PullBack(!withAnim); // one that was pulled past its end had the cell beyond the other edge
}

void DlgFitContentScrollView::RecenterCell()
{
    HOOK_OVER_VOID(DlgScrollView::RecenterCell(), this);
    if (!_scrollView || !_scrollView->IsSpringing())
        DlgScrollView::RecenterCell();
}

bool DlgFitContentScrollView::IsCellVisibleInView(DlgCellSetting* cell)
{
    HOOK_OVER(DlgScrollView::IsCellVisibleInView(cell), this, cell);
    // A scroll to the cell leads two of these right onto the view's edge, or a hair past it.
    const DlgCellSetting::Corners corners = GetCellCorners(cell);
    // The corners lie in the world, so the slack has to be converted too. It moves both corners
    // inwards.
    const engine::vec2 slack = ROUNDING * WorldUnits();
    return IsPointVisibleInView(corners[0] + slack, false) && IsPointVisibleInView(corners[2] - slack, false);
}

DlgCellSetting::Corners DlgFitContentScrollView::GetCellCorners(const DlgCellSetting* cell) const
{
    HOOK(this, cell);
    if (!cell || !cell->GetNode() || !_scrollView || !_uiGridBase)
        return {};
    const engine::Transform& view = _scrollView->GetTransform();
    const engine::Box box = engine::WivelMath::CalculateRelativeWidgetBounds(&view, &cell->GetTransform());
    // The box is measured in the scroll view's own space and shrunk by the margin on every side;
    // only then is it taken into the world, so that the view's scale applies to the margin as
    // well.
    const engine::vec4 area = engine::AreaAround(box.centre, box.Size() - 2 * DlgCellSetting::CELL_CORNER_DIFF);
    const engine::Corners corners = engine::Transformed(view.LocalToWorld(), engine::CornersOf(area));
    return {corners[0], corners[1], corners[2], corners[3]};
}

DlgGridFitContent* DlgFitContentScrollView::FitGrid() const
{
    return dynamic_cast<DlgGridFitContent*>(_uiGridBase.Get());
}

engine::vec2 DlgFitContentScrollView::GetViewCenterPosition() const
{
    HOOK_OVER(DlgScrollView::GetViewCenterPosition(), this);
    return FitGrid() ? FitGrid()->GetViewCenterPosition() : engine::vec2(0);
}

float DlgFitContentScrollView::GetViewHeight() const
{
    HOOK_OVER(DlgScrollView::GetViewHeight(), this);
    return FitGrid() ? FitGrid()->GetViewHeight() : 0;
}

float DlgFitContentScrollView::GetViewWidth() const
{
    HOOK_OVER(DlgScrollView::GetViewWidth(), this);
    return FitGrid() ? FitGrid()->GetViewWidth() : 0;
}

void DlgFitContentScrollView::ChangeView()
{
    HOOK_OVER_VOID(DlgScrollView::ChangeView(), this);
    // The first call stores the layout's type and later ones restore it before the base runs.
    // Without that, the base would from the second call on see the NotDisplay that is set at the
    // end here.
    mLayoutsBarType = mLayoutsBarType.value_or(_scrollBarType);
    _scrollBarType = *mLayoutsBarType;
    DlgScrollView::ChangeView();
    // Set after the base call, since this view has one line whatever the layout says.
    _rowCount = 1;
    _scrollBarType = ScrollBarShowType::NotDisplay;
}

void DlgFitContentScrollView::Describe(engine::Fields& f)
{
    DlgScrollView::Describe(f);
    f("TestRandomBg", TestRandomBg);
}
