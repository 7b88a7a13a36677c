/*
 * Lets a grid of cells scroll: to an item, to a share of the way, or back into bounds when rows
 * are gone. Requests for an item meet in ScrollToCell, which chooses an edge of the view and goes
 * through AlignCell and CenterOnCell to SpringTo, where the movement starts. Item numbers, places
 * in the layout without its hidden cells, and positions of cell objects are three different
 * counts, converted by PlaceOf, ItemAt and the index methods. A scroll that must wait lies in
 * mOwedScroll until Enabled or UpdateInternal runs it, or UpdateView drops it.
 */
#include "ui/lists/scroll/dlgscrollview.h"

#include "diagnostics/zologman.h"
#include "engine/widgets/controls/springpanel.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/uipanel.h"
#include "script/hook.h"
#include "ui/lists/grids/dlggridendless.h"
#include "ui/toolkit/uicenteronposition.h"

using engine::vec2;
using engine::vec3;

// Scrolling

void DlgScrollView::ScrollToCell(int index, bool withAnim)
{
    HOOK_VOID(this, index, withAnim);
    // A scroll that is put off loses its animation: it is repeated later with the default, which
    // is a jump.
    if (PutOff([this, index] { ScrollToCell(index); }))
        return;
    // Callbacks that run below may release the last other reference to this view, so a local one
    // holds it until the end. Other methods here do the same.
    const engine::Ref<DlgScrollView> keep = this;
    const DlgGridBase::SlideHold hold(_uiGridBase);
    if (!IsRecycleView() && HasBareEnd())
        PullBack(true); // or have removed what was in view: a glide begins within the list
    const int maxLines = GetMaxPerRow();
    // A list whose lines all fit has nowhere to go, so it returns here without the align callback.
    if (LineCount() <= maxLines || !mCenterOnPosition)
        return;
    // With item 1 hidden, index 1 has place 1, and ItemAt(1) steps over the hidden cell to item 2.
    // An index that is not hidden comes back unchanged.
    index = ItemAt(PlaceOf(index)); // for a hidden cell, the next one
    if (PlaceOf(index) / CellsPerLine() < std::int64_t{LineCount()} - maxLines)
        return AlignCell(index, false, withAnim);
    DlgCellSetting* const cell = GetCell(HandleIndex(index, withAnim, false));
    // On the last page nothing moves if the cell is wholly in view now and still will be when a
    // glide under way has ended. Otherwise the last item goes to the end edge, which brings the
    // whole page into view.
    if (!cell || !cell->IsVisibleInView() || !StaysInView(CornersOf(*cell)))
        AlignCell(LastItem(), true, withAnim);
}

// What is left of a glide under way, as a world vector, since it is added to world corners and
// positions. Zero without a scroll view or a parent.
vec2 DlgScrollView::WayToGoal() const
{
    const engine::Transform* const parent = _scrollView ? _scrollView->GetTransform().Parent() : nullptr;
    return parent ? parent->DirectionToWorld({_scrollView->WayToGoal(), 0}) : vec3(0);
}

// Judges only the end of the glide. With no way left it answers true without looking at the
// corners, so the caller has to test the present position itself.
bool DlgScrollView::StaysInView(const DlgCellSetting::Corners& corners)
{
    const vec2 way = WayToGoal();
    return way == vec2(0) ||
           std::ranges::all_of(corners, [&](const vec2& corner) { return IsPointVisibleInView(corner + way, false); });
}

/// Widgets that don't fill their cells leave a little space beside an aligned one, which doesn't count.
bool DlgScrollView::HasBareEnd() const
{
    const engine::Transform *const first = ObjectTransform(ItemAt(0)), *const last = ObjectTransform(LastItem());
    if (!first || !last)
        return false;
    const int axis = Axis();
    // The first cell lies at the top or at the left, so outward is up (+1) or to the left (-1).
    // The slack is one unit of the view in world length.
    const float outward = axis ? 1 : -1, way = WayToGoal()[axis], slack = WorldUnits()[axis];
    const float before = outward * (first->Position()[axis] + way - EdgePlace(false)[axis]);
    const float behind = outward * (EdgePlace(true)[axis] - last->Position()[axis] - way);
    // A positive distance means that cells are hidden past that edge, a negative one that there is
    // a gap. Only a gap with hidden cells at the other end counts: 300 before and -100 behind is a
    // bare end, while -50 and -100 is just a short list.
    return std::min(before, behind) < -slack && std::max(before, behind) > slack;
}

void DlgScrollView::Enabled()
{
    HOOK_OVER_VOID(DlgGridView::Enabled(), this);
    const engine::Ref<DlgScrollView> keep = this;
    const Action owed = std::exchange(mOwedScroll, nullptr); // the update may scroll too
    DlgGridView::Enabled();
    // Held in a local variable, the scroll outlives an UpdateView in between, which clears the
    // member. It runs last and so prevails over a scroll made by the update.
    owed();
}

void DlgScrollView::AlignCell(int index, bool atEnd, bool withAnim)
{
    // HandleIndex turns the item into an object position. A recycling list overrides it, since the
    // item may have no object at first.
    if (!GetCell(HandleIndex(index, withAnim, true)))
        return;
    // The callback runs before the movement starts, so it learns the target and not the arrival.
    FinishAutoAlign(index);
    if (engine::Transform* const target = ObjectTransform(RealIndexToObjIndex(index))) // the callback may have moved it
        CenterOnCell(target, EdgePlace(atEnd), withAnim);
}

void DlgScrollView::SelectAndScrollToCell(int index, bool withAnim, bool invokeCallback)
{
    HOOK_VOID(this, index, withAnim, invokeCallback);
    if (!mHasCellList || index < 0 || index >= mCellCount)
        return ZoLogMan::LogError(
            {"_cellList == null || nIndex < 0 || nIndex >= mCellCount , index = ", std::to_string(index)});
    const engine::Ref<DlgScrollView> keep = this;
    ScrollToCell(index, withAnim);
    SelectCell(index, invokeCallback, true);
}

void DlgScrollView::ScrollToTop(bool withAnim)
{
    HOOK_VOID(this, withAnim);
    ScrollToPlace(0, withAnim);
}

void DlgScrollView::ScrollToBottom(bool withAnim)
{
    HOOK_VOID(this, withAnim);
    mShowsEnd = PlaceCount() > 0; // an empty list has no scroll that would take it
    ScrollToPlace(std::max(PlaceCount(), 0) - 1, withAnim);
}

// The animated way also selects the item and runs the selection callback, while the other one only
// scrolls.
void DlgScrollView::ScrollToPlace(int place, bool withAnim)
{
    if (withAnim)
        SelectAndScrollToCell(ItemAt(place), true, true);
    else
        ScrollToCell(ItemAt(place), false);
}

void DlgScrollView::RecenterCell()
{
    HOOK_VOID(this);
    if (!mCenterOnPosition)
        return;
    // The nearest object is found first, then replaced if it is hidden, and only then turned into
    // the item that it shows. In a recycling list the two numbers differ.
    mLatestScrollIndex = ObjIndexToRealIndex(NearestShown(mCenterOnPosition->GetClosestToPos(EdgePlace(false))));
    ScrollToCell(mLatestScrollIndex, true);
}

int DlgScrollView::GetLatestCenterIndex() const
{
    HOOK(this);
    return mLatestScrollIndex;
}

void DlgScrollView::CenterOnCell(engine::Transform* target, const vec3& worldPos, bool withAnim)
{
    HOOK_VOID(this, target, worldPos, withAnim);
    SpringTo(target, worldPos, withAnim);
}

// A jump is the same spring as a glide, but at the greatest strength and with its first step taken
// at once.
void DlgScrollView::SpringTo(engine::Transform* target, const vec3& worldPos, bool withAnim)
{
    if (!mCenterOnPosition || !target)
        return;
    const DlgGridBase::SlideHold hold(_uiGridBase);
    mCenterOnPosition->springStrength = withAnim ? _scrollSpeed : MAX_SCROLL_SPEED;
    mCenterOnPosition->CenterOn(target, worldPos);
    if (auto* const jump = withAnim || !_scrollView ? nullptr : _scrollView->Get<engine::SpringPanel>())
        jump->EachFrame(); // now, since the next scroll may measure from there, and a hidden view has no frames
}

void DlgScrollView::OnCenterFinished()
{
    HOOK_VOID(this);
}

void DlgScrollView::SetToPos(float pos)
{
    HOOK_OVER_VOID(DlgGridView::SetToPos(pos), this, pos);
    if (!_scrollView)
        return;
    const engine::Ref<DlgScrollView> keep = this;
    const DlgGridBase::SlideHold hold(_uiGridBase);
    // The same share goes to both axes and to both bars.
    const float share = engine::Fraction(pos);
    _scrollView->InvalidateBounds();
    if (share == 0 && !mCellList.empty()) // now, since a cell that comes into view may scroll elsewhere
    {
        const vec3 start = _scrollView->PlaceAt(vec2(0));
        mPos0X = start.x;
        mPos0Y = start.y;
    }
    _scrollView->SetDragAmount(share, share);

    // Hidden bars that the scroll view follows would move it once more, by bounds that wrapping has just changed.
    const bool areHidden = _scrollBarType == ScrollBarShowType::NotDisplay;
    // The scroll view is tested again for each bar, since setting a value may run code that takes
    // it away.
    for (const engine::Ref<engine::UIProgressBar>& bar : {_hScrollBar, _vScrollBar})
        if (bar && _scrollView &&
            !(areHidden && (bar == _scrollView->horizontalScrollBar() || bar == _scrollView->verticalScrollBar())))
            bar->value(share);
    // The bars left out above get their values from the scroll view here, instead of driving it.
    if (areHidden && _scrollView)
        _scrollView->UpdateScrollbars(true);
}

// Unlike SetToPos, this can wait until the list is able to scroll.
void DlgScrollView::SetProgress(float progress)
{
    HOOK_VOID(this, progress);
    if (!PutOff([this, progress] { SetToPos(progress); }))
        SetToPos(progress);
}

// Read from the bar of the scroll axis, so it stays 0 when there is no such bar.
float DlgScrollView::GetProgress() const
{
    HOOK(this);
    return AxisBar() ? AxisBar()->value() : 0;
}

bool DlgScrollView::RestrictWithinBounds(bool instant, bool horizontal, bool vertical)
{
    HOOK(this, instant, horizontal, vertical);
    const engine::Ref<engine::UIScrollView> view = _scrollView;
    if (!view)
        return false;
    // The cells may have moved since the bounds were last measured, and both steps below depend on
    // them.
    view->InvalidateBounds();
    if (view->restrictWithinPanel && !IsRecycleView()) // a recycled one may glide to an item without a cell
        view->RestrictSpring(horizontal, vertical);
    return view->RestrictWithinBounds(instant, horizontal, vertical);
}

void DlgScrollView::PullBack(bool instant)
{
    if (!_scrollView)
        return;
    _scrollView->InvalidateBounds();
    if (PlaceCount() <= 0 || _scrollView->RestsWithinBounds(IsHorizontal(), !IsHorizontal()))
        return;
    // A glide under way is confined first and may then run to its end, unless `instant` is set. A
    // drag is not interrupted in either case.
    _scrollView->RestrictSpring(IsHorizontal(), !IsHorizontal());
    if (!_scrollView->isDragging() && (instant || !_scrollView->IsSpringing()))
        RestrictWithinBounds(instant, IsHorizontal(), !IsHorizontal());
}

void DlgScrollView::ResizeScrollView(const vec2& viewSize, const vec3& viewPos, int scrollIndex)
{
    HOOK_VOID(this, viewSize, viewPos, scrollIndex);
    if (!GetNode())
        return;
    const engine::Ref<DlgScrollView> keep = this;
    GetTransform().LocalPosition(viewPos);
    _viewSize = viewSize;
    // Init takes the callbacks by reference and sets up the same members, so it is given copies
    // that cannot change under it.
    Init(GetLogicCellCount(), DelegateCellEvent(mCreateCellCallback), DelegateCellEvent(mSelectCellCallback));
    UpdateView(CurSelectIndex());
    // The count is read again, as the update may have run scripts. A negative index leaves the
    // list where the update put it.
    if (scrollIndex >= 0 && scrollIndex < GetLogicCellCount())
        ScrollToCell(scrollIndex, false);
}

void DlgScrollView::UpdateView(int defaultSelectedIndex)
{
    HOOK_OVER_VOID(DlgGridView::UpdateView(defaultSelectedIndex), this, defaultSelectedIndex);
    if (_scrollView)
        _scrollView->DisableSpring();
    // A glide or a waiting scroll was meant for the former content, so neither may act on the new
    // one.
    mOwedScroll = nullptr;
    DlgGridView::UpdateView(defaultSelectedIndex);
}

void DlgScrollView::_UpdateView()
{
    HOOK_OVER_VOID(DlgGridView::_UpdateView(), this);
    ChangeCellCountPerRow();
    DlgGridView::_UpdateView();
    if (_scrollView)
        _scrollView->InvalidateBounds();
}

void DlgScrollView::Reposition()
{
    HOOK_OVER_VOID(DlgGridView::Reposition(), this);
    // Noted before the layout closes up over the hidden cells, so that PlaceOf and ItemAt agree
    // with it until the next layout.
    NoteLeftOut();
    ChangeCellCountPerRow(); // a cell may have come or gone
    DlgGridView::Reposition();
    if (_scrollView)
        _scrollView->InvalidateBounds();
}

void DlgScrollView::Clear()
{
    HOOK_OVER_VOID(DlgGridView::Clear(), this);
    const engine::Ref<DlgScrollView> keep = this;
    DlgGridView::Clear();
    if (_scrollView)
        _scrollView->InvalidateBounds();
}

// Items and the cell objects that show them

int DlgScrollView::HandleIndex(int index, bool withAnim, bool refresh)
{
    HOOK(this, index, withAnim, refresh);
    // Here each item has its own object, so the item number is also the object position. A
    // recycling list overrides this and the two conversions below.
    return index;
}

int DlgScrollView::ObjIndexToRealIndex(int objIndex) const
{
    HOOK(this, objIndex);
    return objIndex;
}

int DlgScrollView::RealIndexToObjIndex(int realIndex) const
{
    HOOK(this, realIndex);
    return realIndex;
}

// A position without a cell counts as not hidden.
bool DlgScrollView::IsHidden(int objIndex) const
{
    const DlgCellSetting* const cell = GetCell(objIndex);
    return cell && !cell->IsShowSelf();
}

/// A layout closes up over the cells that a script has hidden. The grids that go round hide cells themselves.
void DlgScrollView::NoteLeftOut()
{
    // Filled in ascending order, which the binary search in NearestShown and the single pass in
    // ItemAt need.
    mLeftOut.clear();
    if (_uiGridBase && _uiGridBase->hideInactive && !dynamic_cast<DlgGridEndless*>(_uiGridBase.Get()))
        for (int i = 0; i < GetCellCount(); ++i)
            if (IsHidden(i))
                mLeftOut.push_back(i);
}

// With cells 1 and 3 left out, item 4 has place 2. IsHidden is asked again, so a cell that a
// script has shown since the layout counts at once.
int DlgScrollView::PlaceOf(int item) const
{
    const auto isBefore = [&](int leftOut) { return leftOut < item && IsHidden(leftOut); };
    return item - static_cast<int>(std::ranges::count_if(mLeftOut, isBefore));
}

int DlgScrollView::ItemAt(int place) const
{
    // The reverse of PlaceOf: with cells 1 and 3 left out, place 2 becomes 3 at the first and 4 at
    // the second. The order matters, since each step may carry the place past the next hidden
    // cell.
    for (const int leftOut : mLeftOut)
        place += place >= leftOut && IsHidden(leftOut);
    return place;
}

/// That cell, or if the layout has left it out, the one that stands nearest to it.
int DlgScrollView::NearestShown(int objIndex) const
{
    if (!std::ranges::binary_search(mLeftOut, objIndex) || !IsHidden(objIndex))
        return objIndex;
    const vec3 place = ObjectTransform(objIndex)->LocalPosition();
    const auto distanceOf = [&place](const engine::Ref<DlgCellSetting>& cell)
    { return cell && cell->IsShowSelf() ? glm::distance(cell->GetTransform().LocalPosition(), place) : FLT_MAX; };
    // Hidden and missing cells count as farthest away. If no cell is shown, all are equally far
    // and position 0 is returned.
    return static_cast<int>(std::ranges::min_element(mCellList, {}, distanceOf) - mCellList.begin());
}

// Null when there is no cell at that position; callers rely on this to skip the movement.
engine::Transform* DlgScrollView::ObjectTransform(int objIndex) const
{
    const DlgCellSetting* const cell = GetCell(objIndex);
    return cell ? &cell->GetTransform() : nullptr;
}

// Dragging

void DlgScrollView::SetOnDragStartedCallback(const Action& callback)
{
    HOOK_VOID(this, callback);
    // There is one callback for each event, so setting one replaces the former. The setters below
    // work alike.
    mCallbacks.dragStarted = callback;
}

void DlgScrollView::SetOnDragFinishedCallback(const Action& callback)
{
    HOOK_VOID(this, callback);
    mCallbacks.dragFinished = callback;
}

void DlgScrollView::SetOnDraggedToStartPositionCallback(const Action& callback)
{
    HOOK_VOID(this, callback);
    mCallbacks.draggedToStartPosition = callback;
}

void DlgScrollView::SetOnDraggedToEndPositionCallback(const Action& callback)
{
    HOOK_VOID(this, callback);
    mCallbacks.draggedToEndPosition = callback;
}

void DlgScrollView::SetAutoAlignFinishCallback(const OnAutoAlignFinishDelegate& callback)
{
    HOOK_VOID(this, callback);
    mCallbacks.autoAlignFinish = callback;
}

void DlgScrollView::FinishAutoAlign(int index)
{
    HOOK_VOID(this, index);
    mCallbacks.autoAlignFinish(index);
}

void DlgScrollView::OnDragStarted()
{
    HOOK_VOID(this);
    mCallbacks.dragStarted();
}

void DlgScrollView::OnDragFinished()
{
    HOOK_VOID(this);
    if (_autoAlign)
        RecenterCell();
    // Called once the alignment has begun, so that a scroll made by the callback comes after it.
    mCallbacks.dragFinished();
    EnableDragEffect(_enableDragEffect);
}

void DlgScrollView::OnDraggedToStartPosition()
{
    HOOK_VOID(this);
    mCallbacks.draggedToStartPosition();
}

void DlgScrollView::OnDraggedToEndPosition()
{
    HOOK_VOID(this);
    mCallbacks.draggedToEndPosition();
}

// Measures

bool DlgScrollView::IsFitContent() const
{
    HOOK(this);
    // Only the scroll axis counts. Without a scroll view the content is taken to fit, which also
    // keeps the tips hidden.
    return !_scrollView || !(Axis() ? _scrollView->shouldMoveVertically() : _scrollView->shouldMoveHorizontally());
}

bool DlgScrollView::IsPointVisibleInView(const vec2& point, bool isLocal)
{
    HOOK(this, point, isLocal);
    const engine::Corners& corners = GetViewCorners(isLocal);
    // Corners 0 and 2 are the lowest and the highest of the rectangle. The margin lets a cell that
    // lies flush with an edge pass despite rounding.
    return engine::Contains({vec2(corners[0]) - VIEW_RECT_DIFF, vec2(corners[2]) + VIEW_RECT_DIFF}, point);
}

bool DlgScrollView::IsCellVisibleInView(DlgCellSetting* cell)
{
    HOOK(this, cell);
    // All corners must be inside, so a cell that is partly cut off, or larger than the view, does
    // not count as visible.
    return cell && cell->GetNode() &&
           std::ranges::all_of(CornersOf(*cell),
                               [this](const vec2& corner) { return IsPointVisibleInView(corner, false); });
}

// The result refers to a member that the next call overwrites, so copy it to compare two states.
// Without a parent, the local corners are returned even for world space.
engine::Corners& DlgScrollView::GetViewCorners(bool isLocal)
{
    HOOK_REF(this, isLocal);
    mViewCorners = engine::CornersOf(engine::AreaAround(_viewCenter + GetViewCenter(), _viewSize));
    if (const engine::Transform* const parent = isLocal ? nullptr : mViewParent())
        mViewCorners = engine::Transformed(parent->LocalToWorld(), mViewCorners);
    return mViewCorners;
}

vec2 DlgScrollView::GetViewCenter() const
{
    HOOK(this);
    return mScrollViewPanel ? mScrollViewPanel->clipOffset() : vec2(0);
}

engine::vec4 DlgScrollView::GetClipRange() const
{
    HOOK(this);
    return {_viewCenter, _viewSize};
}

void DlgScrollView::GetCellPos(vec2& first, vec2& last) const
{
    HOOK_VOID(this, first, last);
    vec3 left(0), right(0), top(0), bottom(0);
    ChangeCellEdgePos(left, right, top, bottom);
    first = Axis() ? top : left;
    last = Axis() ? bottom : right;
}

// Where the centre of a cell must stand to touch the start or the end edge of the view along the
// scroll axis.
vec3 DlgScrollView::EdgePlace(bool atEnd) const
{
    vec2 first(0), last(0);
    GetCellPos(first, last);
    return {atEnd ? last : first, 0};
}

void DlgScrollView::ChangeCellEdgePos(vec3& left, vec3& right, vec3& top, vec3& bottom) const
{
    HOOK_VOID(this, left, right, top, bottom);
    left = right = top = bottom = vec3(0);
    if (!_scrollView || !mScrollViewPanel)
        return;
    const engine::Corners corners = mScrollViewPanel->worldCorners();
    // Positions refer to cell centres, so each edge is moved inwards by half a cell. A view from
    // -400 to 400 with cells 100 wide, at one world unit each, gives -350 on the left and 350 on
    // the right.
    const vec2 half = _cellSize * WorldUnits() / 2.0f;
    const auto between = [&](int a, int b) { return vec3(vec2(corners[a] + corners[b]) / 2.0f, 0); };
    left = between(0, 1) + vec3(half.x, 0, 0);
    right = between(2, 3) - vec3(half.x, 0, 0);
    top = between(1, 2) - vec3(0, half.y, 0);
    bottom = between(0, 3) + vec3(0, half.y, 0);
}

// World length of one unit across the view: a view 800 wide that spans 2 world units gives 0.0025.
// Zero means that it can't be measured.
float DlgScrollView::GetLocalToWorldRatio() const
{
    HOOK(this);
    if (!_scrollView || !mScrollViewPanel || _viewSize.x == 0)
        return 0;
    const engine::Corners corners = mScrollViewPanel->worldCorners();
    return (corners[2].x - corners[1].x) / _viewSize.x;
}

vec2 DlgScrollView::WorldUnits() const
{
    const float ratio = GetLocalToWorldRatio();
    // A ratio other than 0 also proves that there is a scroll view, which is used below without a
    // test.
    if (ratio == 0)
        return vec2(0);
    const engine::Transform& view = _scrollView->GetTransform();
    // The ratio is measured across the width only, so the height is corrected by the scales of the
    // two axes. If y is stretched twice as much as x, 0.0025 becomes (0.0025, 0.005).
    return ratio *
           vec2(1, glm::length(view.DirectionToWorld({0, 1, 0})) / glm::length(view.DirectionToWorld({1, 0, 0})));
}

int DlgScrollView::GetMaxPerRow() const
{
    HOOK(this);
    return mCellMaxPerRow;
}

int DlgScrollView::GetCanShowCellPerRow() const
{
    HOOK(this);
    // A line that is only partly in view counts too: a length of 450 with cells of 100 gives 5.
    return engine::Rounded(std::ceil(CellsIn(_viewSize[Axis()])));
}

int DlgScrollView::LineCount() const
{
    const int count = PlaceCount();
    // Rounds up: 7 cells at 3 per line give 6 / 3 + 1 = 3 lines, and 6 cells give 2. An empty list
    // is treated apart, since the formula would give it a line.
    return count > 0 ? (count - 1) / CellsPerLine() + 1 : 0;
}

// Gives 0 where there is no scroll axis or the cells have no size, which avoids a division by
// zero.
float DlgScrollView::CellsIn(float length) const
{
    return HasAxis() && _cellSize[Axis()] != 0 ? length / _cellSize[Axis()] : 0;
}

// The tips

void DlgScrollView::UpdateInternal()
{
    HOOK_OVER_VOID(DlgGridView::UpdateInternal(), this);
    DlgGridView::UpdateInternal();
    // The member is emptied before the call, so a scroll that is put off again meanwhile is not
    // lost.
    if (mOwedScroll && HasArea())
        std::exchange(mOwedScroll, nullptr)();
    if (!_isShowScrollTip)
        return;
    const float progress = GetProgress();
    const bool hasMore = !IsFitContent();
    // One tip shows while there is more ahead, the other once the start has been left behind.
    // Content that fits hides both.
    ShowScrollTip(hasMore && progress < SCROLL_TIP_PROGRESS, false);
    ShowScrollTip(hasMore && progress > SCROLL_TIP_PROGRESS_HEAD, true);
}

/// Brings a list that has lost rows, or hides some, back into view. This does not run sooner, since its script may put
/// others in their place.
void DlgScrollView::_LateUpdate()
{
    HOOK_OVER_VOID(DlgGridView::_LateUpdate(), this);
    DlgGridView::_LateUpdate();
    // The flag stays set while one of these holds, so the list is checked again in a later frame,
    // for instance after the drag has ended.
    if (!mHasLostLines || PlaceCount() <= 0 || !_scrollView || _scrollView->isDragging() || !HasArea())
        return;
    mHasLostLines = false;
    const DlgGridBase::SlideHold hold(_uiGridBase);
    // A grid that goes round has no ends that could lie bare.
    if (!dynamic_cast<DlgGridEndless*>(_uiGridBase.Get()) && HasBareEnd())
        PullBack(true);
    UpdateViewBackground(); // the update has placed it where the cells were
}

void DlgScrollView::ShowScrollTip(bool isShow, bool isHead)
{
    HOOK_VOID(this, isShow, isHead);
    if (engine::Node* const tip = isHead ? _scrollTipObjHead : _scrollTipObj)
        tip->Activate(isShow);
}
