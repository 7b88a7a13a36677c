/*
 * Lays out a list on a DlgGrid, fits a background around the cells and slides the highlight
 * between selected cells. ChangeCellContainer copies the layout settings to the grid; OnUpdateView
 * and Reposition then measure the grid again for the background. A running slide is held in
 * mLastSelectCell and mNextSelectCell: OnSelectChange sets them and starts the tween, and
 * OnFinishSelectChangeTween clears them and lights the cell of the item that is selected by then.
 */
#include "ui/lists/views/dlggridview.h"

#include "engine/services/text.h"
#include "engine/widgets/wivelmath.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"
#include "ui/lists/grids/dlggrid.h"

namespace
{
const auto gridViewType = engine::Register<DlgGridView>("DlgGridView").Base<DlgDynGridViewBase>();
} // namespace

DlgGrid* DlgGridView::Grid() const
{
    // Null when there is no container or it is of another class. The three measuring methods then
    // answer zero, and the background shrinks to its gaps or its minimum.
    return dynamic_cast<DlgGrid*>(_uiGridBase.Get());
}

void DlgGridView::ChangeCellContainer()
{
    HOOK_OVER_VOID(DlgDynGridViewBase::ChangeCellContainer(), this);
    DlgDynGridViewBase::ChangeCellContainer();
    DlgGrid* const grid = Grid();
    if (!grid)
        return;
    grid->cellWidth = _cellSize.x;
    grid->cellHeight = _cellSize.y;
    grid->pivot = _isUpForward ? engine::UIWidget::Pivot::BottomLeft : engine::UIWidget::Pivot::TopLeft;
    grid->directToLeft = _directToLeft;
    grid->centerAlign = _isCenterAlign;
    grid->lineOffset = _lineOffset;
    grid->evenlineOffset = _evenLineOffset;
}

// The background

void DlgGridView::OnUpdateView()
{
    HOOK_OVER_VOID(DlgDynGridViewBase::OnUpdateView(), this);
    DlgDynGridViewBase::OnUpdateView();
    UpdateViewBackground();
}

/// Cells may come and go, or be hidden, between updates.
void DlgGridView::Reposition()
{
    HOOK_OVER_VOID(DlgDynGridViewBase::Reposition(), this);
    DlgDynGridViewBase::Reposition();
    UpdateViewBackground();
}

void DlgGridView::UpdateViewBackground()
{
    HOOK_VOID(this);
    if (_viewBackground._background && _uiGridBase)
        _viewBackground.Surround({GetViewWidth(), GetViewHeight()}, _uiGridBase->GetTransform(),
                                 GetViewCenterPosition());
}

void DlgGridView::ViewBackground::Surround(const engine::vec2& size, const engine::Transform& node,
                                           const engine::vec2& centre) const
{
    const engine::Transform* const parent = _background ? _background->GetTransform().Parent() : nullptr;
    if (!parent)
        return;
    // The larger value is taken for each axis on its own: a size of 300 x 80 with a gap of 10 and
    // 5 gives 320 x 90, and a minimum of 0 x 100 makes that 320 x 100.
    const engine::vec2 outer = glm::max(_min, size + 2.0f * _gap);
    // The position set below is the middle of the cells' area, so the pivot has to be the centre.
    // That point is converted from the grid's space to the space of the background's parent, in
    // which a local position is measured.
    _background->pivot(engine::UIWidget::Pivot::Center);
    _background->width(engine::ToInt<int>(outer.x));
    _background->height(engine::ToInt<int>(outer.y));
    // The window may be about to grow from nothing, so this doesn't go through the world.
    TransformExtensions::SetLocalPosition(
        _background->GetTransform(), engine::TransformPoint(engine::WivelMath::MatrixTo(node, *parent), {centre, 0}));
}

engine::vec2 DlgGridView::GetViewCenterPosition() const
{
    HOOK(this);
    return Grid() ? Grid()->GetViewCenterPosition() : engine::vec2(0);
}

float DlgGridView::GetViewHeight() const
{
    HOOK(this);
    return Grid() ? Grid()->GetViewHeight() : 0;
}

float DlgGridView::GetViewWidth() const
{
    HOOK(this);
    return Grid() ? Grid()->GetViewWidth() : 0;
}

// The highlight slides as a child of the cell that it leaves, and goes over to the other one at the end.

void DlgGridView::OnSelectChange(int lastIndex, int curIndex, bool isTweenChange)
{
    HOOK_OVER_VOID(DlgDynGridViewBase::OnSelectChange(lastIndex, curIndex, isTweenChange), this, lastIndex, curIndex,
                   isTweenChange);
    if (lastIndex == curIndex || !mHasChangeSelectTween)
        return;
    const engine::Ref<DlgCellSetting> last = FindCell(lastIndex), next = FindCell(curIndex);
    // No cell shows the new item. This comes before StopHighlight, so a slide already under way
    // runs on, and its end looks up the selection afresh.
    if (!next)
        return;
    // Ends an earlier slide, as there is one pair of fields for both. It clears mNextSelectCell,
    // so the new goal must be set after it.
    StopHighlight();
    mNextSelectCell = next;
    // Without a visible cell to start from there is nothing to slide, and the highlight goes
    // straight to its goal.
    if (!last || !last->IsShowInHierarchy())
        return OnFinishSelectChangeTween();

    mLastSelectCell = last;
    last->ApplySelectTweenChange(true);
    // Only the part along the list is used: in a horizontal list, a way of (120, 4) becomes a
    // slide of (120, 0, 0).
    const engine::vec2 way = next->GetCenterPos() - last->GetCenterPos();
    last->PlaySelectChangeTween(IsHorizontal() ? engine::vec3(way.x, 0, 0) : engine::vec3(0, way.y, 0),
                                {this, &DlgGridView::OnFinishSelectChangeTween}, isTweenChange);
}

void DlgGridView::OnFinishSelectChangeTween()
{
    HOOK_VOID(this);
    // Both are copied because StopHighlight clears the fields, and the old cell may still have to
    // lose its highlight afterwards.
    const engine::Ref<DlgCellSetting> last = mLastSelectCell, next = mNextSelectCell;
    // StopHighlight leaves no next cell, so a second finish for the same slide ends here.
    if (!next.Identity())
        return;
    StopHighlight();
    // Meanwhile the cell may have left the list or show another item, or another one may be selected.
    if (const engine::Ref<DlgCellSetting> selected = FindCell(CurSelectIndex()))
        selected->ApplySelectTweenChange(true);
    else if (last)
        last->ApplySelectTweenChange(false);
}

void DlgGridView::FinishHiddenSlide()
{
    // Looks at the cell's own switch, so a cell that is merely inside a hidden window doesn't
    // count.
    if (mLastSelectCell && mLastSelectCell->GetNode() && !mLastSelectCell->GetNode()->IsActiveItself())
        OnFinishSelectChangeTween();
}

/// The highlight belongs to the item, not to the cell that happens to show it.
void DlgGridView::PlaceHighlight(DlgCellSetting& cell)
{
    // The two cells of a running slide are left out, since the finish settles them. Another cell
    // that goes from selected item 7 to item 12 loses its highlight here.
    if (mHasChangeSelectTween && mLastSelectCell != &cell && mNextSelectCell != &cell)
        cell.ApplySelectTweenChange(cell.Index() == CurSelectIndex());
}

void DlgGridView::StopHighlight()
{
    mNextSelectCell = nullptr;
    // The fields are emptied before the tweens stop, so a finish reported from within the stop
    // finds no slide pending.
    if (const engine::Ref<DlgCellSetting> last = std::exchange(mLastSelectCell, nullptr))
        last->StopAllSelectChangeTween();
}

void DlgGridView::Dead()
{
    mLastSelectCell = mNextSelectCell = nullptr;
    DlgDynGridViewBase::Dead();
}

void DlgGridView::ViewBackground::Describe(engine::Fields& f)
{
    f("_background", _background);
    f("_gap", _gap);
    f("_min", _min);
}

void DlgGridView::Describe(engine::Fields& f)
{
    DlgDynGridViewBase::Describe(f);
    f("_cellSize", _cellSize);
    f("_isUpForward", _isUpForward);
    f("_isCenterAlign", _isCenterAlign);
    f("_lineOffset", _lineOffset);
    f("_evenLineOffset", _evenLineOffset);
    f("_directToLeft", _directToLeft);
    f("_viewBackground", _viewBackground);
}
