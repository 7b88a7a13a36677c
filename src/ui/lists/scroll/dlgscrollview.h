#pragma once

#include "diagnostics/zologman.h"
#include "engine/widgets/area.h"
#include "engine/widgets/controls/uiprogressbar.h"
#include "ui/lists/views/dlggridview.h"

class UICenterOnPosition;
namespace engine
{
class UIPanel;
class UIScrollView;
} // namespace engine

/// A grid view that is clipped and can be dragged. It counts in lines: the rows of a vertical view, the columns of a
/// horizontal one. How it sets up the toolkit's parts stands in dlgscrollviewsetup.cpp.
class DlgScrollView : public DlgGridView
{
public:
    enum class ScrollBarShowType
    {
        NotDisplay,
        Display,
        WhenDragging
    };
    using OnAutoAlignFinishDelegate = engine::Callback<void(int index)>;

    static constexpr float MAX_SCROLL_SPEED = 200000; // a spring that arrives in its first step
    static constexpr float VIEW_RECT_DIFF = 0.000001f;
    static constexpr float SCROLL_TIP_PROGRESS = 0.95f, SCROLL_TIP_PROGRESS_HEAD = 0.05f;

    engine::vec2 _viewCenter{0}, _viewSize{0};
    /// Whether the background gets the view's size and place.
    bool _autoDragArea = true;
    engine::vec2 _viewBorderSoftness{0};
    bool _ignoreSoftnessRegion = true;
    ScrollBarShowType _scrollBarType = ScrollBarShowType::WhenDragging;
    bool _enableDrag = true, _enableDragEffect = true, _forbidDragIfFit = true;
    /// Whether a drag ends with a line at the start edge.
    bool _autoAlign = true;
    float _scrollSpeed = 8;
    /// The node that catches the drags between the cells.
    engine::Ref<engine::Transform> _background;
    engine::Ref<engine::UIProgressBar> _hScrollBar, _vScrollBar;
    engine::Ref<engine::UIScrollView> _scrollView;
    bool isDisableEdgeDrag = false;
    bool _isShowScrollTip = false;
    // These nodes show while there is more behind the view, and before it.
    engine::Ref<engine::Node> _scrollTipObj, _scrollTipObjHead;

    DlgScrollView();
    ~DlgScrollView() override;

    // Scrolling
    /// Scrolls until the cell is at the start edge; for a cell of the last page, until the last cell is at the end
    /// edge.
    virtual void ScrollToCell(int index, bool withAnim = false);
    virtual void SelectAndScrollToCell(int index, bool withAnim = false, bool invokeCallback = true);
    void ScrollToTop(bool withAnim = false);    // with animation it also selects the first cell
    void ScrollToBottom(bool withAnim = false); // with animation it also selects the last cell
    virtual void RecenterCell();
    /// The item to which the last drag was aligned; -1 before the first.
    int GetLatestCenterIndex() const;
    virtual void CenterOnCell(engine::Transform* target, const engine::vec3& worldPos, bool withAnim);
    void SetToPos(float pos) override;
    /// Scrolls to a share of the way: 0 is the start and 1 the end.
    void SetProgress(float progress);
    virtual float GetProgress() const;
    /// Brings the content back into view, at once or with a spring; true when it had to move.
    bool RestrictWithinBounds(bool instant, bool horizontal = true, bool vertical = true);
    /// Gives the view another size and place, and builds it anew. The selection is lost.
    void ResizeScrollView(const engine::vec2& viewSize, const engine::vec3& viewPos, int scrollIndex);
    void UpdateView(int defaultSelectedIndex) override;

    // Items and the cell objects that show them
    /// The position of the cell object for an item that is scrolled to.
    virtual int HandleIndex(int index, bool withAnim, bool refresh);
    virtual int ObjIndexToRealIndex(int objIndex) const;
    virtual int RealIndexToObjIndex(int realIndex) const;

    // Dragging
    void EnableDrag(bool isEnable);
    /// Whether the content runs on after a drag, and springs back at its ends.
    void EnableDragEffect(bool isEnable);
    /// Makes the colliders on a node and below it drag this view.
    void SetTargetDraggable(engine::Node* node);
    void SetOnDragStartedCallback(const Action& callback);
    /// The callback also comes after a press that only stopped the moving content.
    void SetOnDragFinishedCallback(const Action& callback);
    /// The callback comes each time a drag takes the content past its start.
    void SetOnDraggedToStartPositionCallback(const Action& callback);
    /// The callback comes each time a drag takes the content past its end.
    void SetOnDraggedToEndPositionCallback(const Action& callback);
    /// Sets the callback for scrolls to a cell. It comes as the scroll begins.
    void SetAutoAlignFinishCallback(const OnAutoAlignFinishDelegate& callback);
    void FinishAutoAlign(int index);

    // Measures
    bool IsScrollView() const override { return true; }
    bool IsFitContent() const;
    bool IsPointVisibleInView(const engine::vec2& point, bool isLocal);
    bool IsCellVisibleInView(DlgCellSetting* cell) override;
    /// The corners of the visible area. The next call overwrites them.
    engine::Corners& GetViewCorners(bool isLocal);
    engine::vec2 GetViewCenter() const;
    engine::vec4 GetClipRange() const;
    // Where in the world a cell stands that touches the start edge and the end edge, or each of the four edges.
    virtual void GetCellPos(engine::vec2& first, engine::vec2& last) const;
    virtual void ChangeCellEdgePos(engine::vec3& left, engine::vec3& right, engine::vec3& top,
                                   engine::vec3& bottom) const;
    float GetLocalToWorldRatio() const;
    // How many lines fit whole, and how many with the one that is cut.
    virtual int GetMaxPerRow() const;
    virtual int GetCanShowCellPerRow() const;

    void ShowScrollTip(bool isShow, bool isHead);
    void UpdateViewBackground() override;

    bool CheckResourceReference() override;
    void InitSorceCell() override;
    void ChangeView() override;
    void _UpdateView() override;
    void Reposition() override;
    void Clear() override;
    void UpdateInternal() override;
    void _LateUpdate() override;
    void Enabled() override;
    void OnRelease() override;
    void First() override;
    void Describe(engine::Fields& f) override;

protected:
    void ChangeDirection() override;
    void ChangeCellContainer() override;
    virtual void ChangeCellMaxPerRow();
    virtual void ChangeCellCountPerRow();
    virtual void ChangeScrollbarShowType();

    /// An item's place among all items, and the item in a place. They differ only after a removal, and where the layout
    /// has left out hidden cells.
    virtual int PlaceOf(int item) const;
    virtual int ItemAt(int place) const;
    int PlaceCount() const { return DlgScrollView::PlaceOf(mCellCount); }
    int LastItem() const { return ItemAt(PlaceCount() - 1); }
    /// Measures the content anew, and brings it back into view unless it is on its way there.
    void PullBack(bool instant);
    virtual void OnCenterFinished();
    virtual engine::Box MeasureContent(const engine::Transform& view) const;

    /// Logs why the layout's references won't do, and returns false.
    static bool Refuse(const LogText& reason);
    bool HasAxis() const { return IsHorizontal() || _direction == ViewDirection::Vertical; }
    /// The scroll axis: 0 for x, 1 for y.
    int Axis() const { return !IsHorizontal(); }
    int CellsPerLine() const { return std::max(_rowCount, 1); }
    int LineCount() const;
    /// How many cells go into a length along the axis; 0 for cells without a size.
    float CellsIn(float length) const;
    /// The view's start edge, or its end edge, as a place for a cell.
    engine::vec3 EdgePlace(bool atEnd) const;
    engine::Transform* ObjectTransform(int objIndex) const;
    /// How far the content still glides, in the world.
    engine::vec2 WayToGoal() const;
    /// Whether a cell that is in view will still be there when the content has glided to its goal.
    bool StaysInView(const DlgCellSetting::Corners& corners);
    /// A cell's corners in the world.
    virtual DlgCellSetting::Corners CornersOf(const DlgCellSetting& cell) const { return cell.GetCorners(false); }
    /// Whether an end of the view is bare, or will be, though there are cells beyond the other end.
    bool HasBareEnd() const;
    void AlignCell(int index, bool atEnd, bool withAnim);
    void SpringTo(engine::Transform* target, const engine::vec3& worldPos, bool withAnim);
    /// GetLocalToWorldRatio along each axis, since a menu that drops down is flat at first.
    engine::vec2 WorldUnits() const;
    /// False while the list's dialog or menu has yet to grow from nothing.
    bool HasArea() const { return WorldUnits().x != 0 && WorldUnits().y != 0; }
    /// Keeps the scroll for after the update that waits for the view to be shown, or until the view has an area; false
    /// when it needn't wait.
    template <class Scroll>
    bool PutOff(Scroll scroll)
    {
        const bool hasToWait = IsCalledUpdateWhenInactive() || !HasArea();
        mOwedScroll = hasToWait ? Action(scroll) : nullptr;
        return hasToWait;
    }
    void Dead() override;

    engine::Ref<UICenterOnPosition> mCenterOnPosition;
    engine::Ref<engine::UIPanel> mScrollViewPanel;
    int mCellMaxPerRow = 0, mCellPerRow = 0;
    /// Where the scroll view's node stands at the start of the list.
    float mPos0X = 0, mPos0Y = 0;
    /// Whether the next scroll shows the end of a cell that is longer than the view, in place of its start.
    bool mShowsEnd = false;

private:
    struct Callbacks
    {
        Action dragStarted, dragFinished, draggedToStartPosition, draggedToEndPosition;
        OnAutoAlignFinishDelegate autoAlignFinish;
    };

    bool IsHidden(int objIndex) const;
    void NoteLeftOut();
    int NearestShown(int objIndex) const;
    void ScrollToPlace(int place, bool withAnim);
    engine::UIProgressBar* AxisBar() const { return Axis() ? _vScrollBar : _hScrollBar; }

    void OnDragStarted();
    void OnDragFinished();
    void OnDraggedToStartPosition();
    void OnDraggedToEndPosition();

    void ChangeBackground();
    void ChangeClipRange();
    void ChangeUIScrollView();
    void ActiveScrollBar(engine::UIProgressBar* bar, bool isActive);

    Callbacks mCallbacks;
    engine::Corners mViewCorners{};
    int mLatestScrollIndex = -1;
    std::vector<int> mLeftOut; // the cells that were hidden at the last layout, ascending
    Action mOwedScroll;
    bool mHasLostLines = false;
};
