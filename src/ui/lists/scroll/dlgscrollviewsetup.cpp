/*
 * Carries the settings of a clipped, draggable list over to the toolkit's scroll view, panel,
 * scroll bars and background node. CheckResourceReference comes first, because it finds and caches
 * the panel that ChangeClipRange needs. ChangeView then lets the base class do its part and
 * applies the background, bars, clip region and scroll view settings, with the line count last.
 * First routes the drag events to this class, and MeasureContent tells the scroll view how large
 * the content is. OnRelease drops the cached parts, so that the next check looks for them again.
 */
#include "ui/lists/scroll/dlgscrollview.h"

#include "engine/core/fields.h"
#include "engine/physics/collider.h"
#include "engine/widgets/controls/uidragscrollview.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/uipanel.h"
#include "engine/widgets/wivelmath.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"
#include "ui/anim/changers/atrest.h"
#include "ui/anim/tweens/valuetweens.h"
#include "ui/lists/cells/dlgscrollcellsetting.h"
#include "ui/lists/grids/dlggridrecycle.h"
#include "ui/toolkit/uicenteronposition.h"

using engine::UIScrollView;
using engine::UIWidget;
using engine::vec3;

namespace
{

const auto scrollViewSettingType = engine::Register<DlgScrollView>("DlgScrollView").Base<DlgGridView>();
// The numbers must follow the order of the enumerators, which carry no values of their own:
// Display is 1 and WhenDragging 2. A new enumerator has to be entered here by hand.
const bool scrollBarShowTypesAreNamed = engine::Enumeration::Enter<DlgScrollView::ScrollBarShowType>(
    {{"NotDisplay", 0}, {"Display", 1}, {"WhenDragging", 2}});

std::string NameAndClassOf(const engine::Component& component)
{
    return component.Name() + " (" + engine::Type::Of(component)->FullName() + ")";
}

} // namespace

DlgScrollView::DlgScrollView() = default;
DlgScrollView::~DlgScrollView() = default;

bool DlgScrollView::Refuse(const LogText& reason)
{
    ZoLogMan::LogError(reason);
    return false;
}

bool DlgScrollView::CheckResourceReference()
{
    HOOK_OVER(DlgGridView::CheckResourceReference(), this);
    // The panel is looked up only while none is cached. A missing scroll view passes this step and
    // is refused further down, after the base class has checked its own references.
    if (_scrollView && !mScrollViewPanel && !(mScrollViewPanel = _scrollView->panel()))
        return Refuse({"cannot find UIPanel in ", NameAndClassOf(*_scrollView)});
    if (!DlgGridView::CheckResourceReference() || !_uiGridBase)
        return false;
    // The centring component sits on the grid's node, so this must stay below the null test of the
    // grid.
    if (!mCenterOnPosition && !(mCenterOnPosition = _uiGridBase->Get<UICenterOnPosition>()))
        return Refuse({"cannot find UICenterOnPosition in ", NameAndClassOf(*_uiGridBase)});
    mCenterOnPosition->onFinished = {this, &DlgScrollView::OnCenterFinished};
    if (!_background)
        return Refuse("_background == null");
    // Only the bar of the scroll axis is demanded: a vertical list passes without a horizontal
    // bar.
    if (_scrollBarType != ScrollBarShowType::NotDisplay && !AxisBar())
        return Refuse({Axis() ? "Vertical" : "Horizontal", "ScrollBar is null, but ScrollBarType is ",
                       _scrollBarType == ScrollBarShowType::Display ? "Display" : "WhenDragging"});
    if (!_scrollView)
        return Refuse("_scrollView == null");
    return _scrollView->panel() || Refuse("_scrollView.panel == null");
}

void DlgScrollView::InitSorceCell()
{
    HOOK_OVER_VOID(DlgGridView::InitSorceCell(), this);
    SetTargetDraggable(_sourceCellObj);
    // A source cell of another type, or none, makes the cast null and skips this step.
    if (auto* const cell = dynamic_cast<DlgScrollCellSetting*>(mSourceCell.Get()))
        cell->InitIgnoreContents();
    DlgGridView::InitSorceCell();
}

void DlgScrollView::SetTargetDraggable(engine::Node* node)
{
    HOOK_VOID(this, node);
    for (const engine::BoxCollider* collider : ZoDraxTools::GetComponentsInChildren<engine::BoxCollider>(node, true))
    {
        // A node can carry handles for several lists. One that has no view yet, or already has
        // this one, is reused; one that drags another list stays as it is and gets a companion.
        // Calling this twice therefore adds no second handle for this view.
        const auto handles = collider->GetNode()->GetAll<engine::UIDragScrollView>();
        const auto found =
            std::ranges::find_if(handles, [this](const engine::UIDragScrollView* handle)
                                 { return !handle->scrollView() || handle->scrollView() == _scrollView.Get(); });
        auto* const handle = found != handles.end() ? *found : collider->GetNode()->Add<engine::UIDragScrollView>();
        // The search is turned off so that the handle keeps the view assigned on the next line
        // when its node is enabled.
        handle->SetAutoFindScrollViewOnEnable(false);
        handle->scrollView(_scrollView);
    }
}

// What the layout says goes to the toolkit's parts

void DlgScrollView::ChangeView()
{
    HOOK_OVER_VOID(DlgGridView::ChangeView(), this);
    DlgGridView::ChangeView();
    ChangeBackground();
    ChangeScrollbarShowType();
    ChangeClipRange();
    ChangeUIScrollView();
    ChangeCellCountPerRow();
}

void DlgScrollView::ChangeDirection()
{
    HOOK_OVER_VOID(DlgGridView::ChangeDirection(), this);
    DlgGridView::ChangeDirection();
    // Whatever is not horizontal counts as vertical here, so a direction that is neither still
    // gets vertical movement and the vertical bar.
    const bool isVertical = Axis();
    if (_scrollView)
    {
        _scrollView->movement = isVertical ? UIScrollView::Movement::Vertical : UIScrollView::Movement::Horizontal;
        // ChangeCellContainer writes the same pivot, so whichever of the two runs later decides
        // it.
        _scrollView->contentPivot = isVertical ? UIWidget::Pivot::Top : UIWidget::Pivot::Left;
    }
    if (_scrollBarType != ScrollBarShowType::NotDisplay)
    {
        ActiveScrollBar(_vScrollBar, isVertical);
        ActiveScrollBar(_hScrollBar, !isVertical);
    }
    // This depends on the axis, so it is counted again once the direction is settled.
    ChangeCellMaxPerRow();
}

void DlgScrollView::ChangeCellContainer()
{
    HOOK_OVER_VOID(DlgGridView::ChangeCellContainer(), this);
    DlgGridView::ChangeCellContainer();
    if (_scrollView)
        _scrollView->contentPivot = _isUpForward ? UIWidget::Pivot::BottomLeft : UIWidget::Pivot::TopLeft;
}

void DlgScrollView::ChangeBackground()
{
    HOOK_VOID(this);
    if (!_background)
        return;
    // The background stands beside the scroll view, where its handle would find none or that of a list around this one.
    auto* const handle = ZoDraxTools::GetOrAddComponent<engine::UIDragScrollView>(_background->GetNode());
    if (!handle->scrollView())
        handle->scrollView(_scrollView);
    // The type is set on the handle's class and not on this one handle, so other lists share the
    // setting.
    if (dynamic_cast<DlgGridRecycle*>(_uiGridBase.Get()))
        engine::UIDragScrollView::SetStopDraggingIgnoreComponent(&engine::TypeOf<DlgGridRecycle>());
    // The handle is linked by now: without the automatic area the background still drags the list,
    // but keeps its own size and place.
    if (!_autoDragArea)
        return;
    if (auto* const widget = _background->Get<UIWidget>())
    {
        widget->pivot(UIWidget::Pivot::Center);
        widget->SetDimensions(engine::Rounded(std::trunc(_viewSize.x)), engine::Rounded(std::trunc(_viewSize.y)));
        widget->autoResizeBoxCollider = true;
        widget->ResizeCollider();
    }
    // This follows ResizeCollider so that the exact size wins: for a view 300.7 wide the widget
    // gets 300 and the collider 300.7. It also serves a background without a widget.
    if (auto* const collider = _background->Get<engine::BoxCollider>())
        collider->size = {_viewSize, 0};
    _background->LocalPosition({_viewCenter, 0});
}

void DlgScrollView::ChangeScrollbarShowType()
{
    HOOK_VOID(this);
    using Condition = UIScrollView::ShowCondition;
    // NotDisplay ends up as OnlyIfNeeded, which alone could still show a bar, so both bar nodes
    // are switched off below.
    if (_scrollView)
        _scrollView->showScrollBars = _scrollBarType == ScrollBarShowType::Display        ? Condition::Always
                                      : _scrollBarType == ScrollBarShowType::WhenDragging ? Condition::WhenDragging
                                                                                          : Condition::OnlyIfNeeded;
    if (_scrollBarType != ScrollBarShowType::NotDisplay)
        return;
    ActiveScrollBar(_vScrollBar, false);
    ActiveScrollBar(_hScrollBar, false);
}

void DlgScrollView::ActiveScrollBar(engine::UIProgressBar* bar, bool isActive)
{
    HOOK_VOID(this, bar, isActive);
    if (!bar)
        return;
    // With WhenDragging the alpha is left to the scroll view, which shows the bar during a drag.
    // Setting it to 1 here would show the bar without one.
    if (_scrollBarType != ScrollBarShowType::WhenDragging)
        bar->alpha(isActive ? 1 : 0);
    bar->GetNode()->Activate(isActive);
}

void DlgScrollView::ChangeClipRange()
{
    HOOK_VOID(this);
    const engine::Ref<engine::UIPanel> panel = mScrollViewPanel;
    if (!panel)
        return;
    panel->clipping(engine::UIPanel::Clipping::SoftClip);
    panel->baseClipRegion(GetClipRange());
    panel->clipSoftness(_viewBorderSoftness);
    panel->widgetsAreStatic = false;
    // The meaning is inverted: when the soft region is ignored, it does not count as padding
    // around the content.
    panel->softBorderPadding = !_ignoreSoftnessRegion;
    // The clip offset and the scroll view's position, which ChangeUIScrollView sets to zero,
    // belong together. Resetting only one would shift the clipped area away from the view.
    panel->clipOffset(engine::vec2(0));
}

void DlgScrollView::ChangeUIScrollView()
{
    HOOK_VOID(this);
    if (!_scrollView)
        return;
    EnableDrag(_enableDrag);
    EnableDragEffect(_enableDragEffect);
    _scrollView->disableDragIfFits = _forbidDragIfFit;
    _scrollView->GetTransform().LocalPosition(engine::vec3(0));
    _scrollView->isDisableEdgeDrag = isDisableEdgeDrag;
    _scrollView->measureContent = {this, &DlgScrollView::MeasureContent};
}

void DlgScrollView::EnableDrag(bool isEnable)
{
    HOOK_VOID(this, isEnable);
    // The field is kept even without a scroll view. ChangeUIScrollView applies it again, so a
    // choice made at run time outlasts the next layout.
    _enableDrag = isEnable;
    if (_scrollView)
        _scrollView->enableDrag = isEnable;
}

void DlgScrollView::EnableDragEffect(bool isEnable)
{
    HOOK_VOID(this, isEnable);
    _enableDragEffect = isEnable;
    if (!_scrollView)
        return;
    _scrollView->dragEffect = isEnable ? UIScrollView::DragEffect::MomentumAndSpring : UIScrollView::DragEffect::None;
    // Without the spring nothing would bring the content back after a drag, so it is held within
    // its bounds during the drag instead.
    _scrollView->constrainOnDrag = !isEnable;
}

void DlgScrollView::ChangeCellMaxPerRow()
{
    HOOK_VOID(this);
    // Truncating first keeps a cut line from counting: 3.7 cells give 3, where rounding alone
    // would give 4.
    mCellMaxPerRow = engine::Rounded(std::trunc(CellsIn(_viewSize[Axis()])));
}

void DlgScrollView::ChangeCellCountPerRow()
{
    HOOK_VOID(this);
    const int before = std::exchange(mCellPerRow, _rowCount == 0 ? 0 : LineCount());
    // The flag is only ever raised here. Going from 10 lines to 8 sets it, and growing to 9
    // afterwards leaves it set.
    mHasLostLines |= mCellPerRow < before;
}

void DlgScrollView::UpdateViewBackground()
{
    HOOK_OVER_VOID(DlgGridView::UpdateViewBackground(), this);
    if (!_viewBackground._background || !GetNode())
        return;
    // Content shorter than the view is left to the base class. Otherwise the background surrounds
    // the view itself: 800 of content in a view of 500 gets a background for 500.
    if ((Axis() ? GetViewHeight() : GetViewWidth()) < _viewSize[Axis()])
        DlgGridView::UpdateViewBackground();
    else
        _viewBackground.Surround(_viewSize, GetTransform(), _viewCenter);
}

/// A finger may hold the view while its cells slide in, or while a script has hidden them all: then the place of the
/// first one counts too, or the list would be led away from where it begins.
engine::Box DlgScrollView::MeasureContent(const engine::Transform& view) const
{
    // The hold must last until the bounds are calculated, so it needs a name; an unnamed temporary
    // would end on this line.
    const DlgGridBase::SlideHold hold(_uiGridBase);
    std::vector<std::pair<engine::Transform*, vec3>> growing; // by a script: the hold knows only entrances
    // Cells caught at another scale are measured at their resting one. A null cell reads as scale
    // 1, so the condition fails before the cell is used.
    for (const engine::Ref<DlgCellSetting>& cell : mCellList)
        if (const vec3 now = cell ? cell->GetTransform().LocalScale() : vec3(1);
            now != vec3(1) && !cell->Get<TweenScaleForFitContent>()) // which pushes the others as it grows
        {
            growing.emplace_back(&cell->GetTransform(), now);
            cell->GetTransform().LocalScale(AtRest::Scale(*cell->GetNode()));
        }
    const engine::Box widgets = engine::WivelMath::CalculateRelativeWidgetBounds(&view, &view);
    // The scales go back before either return, so that measuring does not disturb a running
    // animation: a cell found at 0.4 is at 0.4 again.
    for (const auto& [cell, size] : growing)
        cell->LocalScale(size);
    // Only a list that has items but no place for any of them goes on to the substitute box at the
    // first cell's position.
    if (mCellCount <= 0 || PlaceCount() > 0)
        return widgets;
    engine::Box box{vec3(_firstCellPos, 0), vec3(_cellSize / 2.0f, 0)};
    if (widgets != engine::Box()) // a header, perhaps
        box.Enclose(widgets);
    return box;
}

// Life

void DlgScrollView::First()
{
    HOOK_OVER_VOID(DlgGridView::First(), this);
    DlgGridView::First();
    if (_scrollView)
    {
        _scrollView->onDragStarted = {this, &DlgScrollView::OnDragStarted};
        _scrollView->onDragFinished = {this, &DlgScrollView::OnDragFinished};
        _scrollView->onDraggedToStartPosition = {this, &DlgScrollView::OnDraggedToStartPosition};
        _scrollView->onDraggedToEndPosition = {this, &DlgScrollView::OnDraggedToEndPosition};
    }
    // Either bar may be absent, since the reference check asks for one at most.
    for (engine::UIProgressBar* bar : {_hScrollBar.Get(), _vScrollBar.Get()})
        if (bar)
            bar->SetInvokeCallbackOnStart(false);
    ShowScrollTip(false, false);
    ShowScrollTip(false, true);
}

void DlgScrollView::OnRelease()
{
    HOOK_OVER_VOID(DlgGridView::OnRelease(), this);
    DlgGridView::OnRelease();
    mCenterOnPosition = nullptr;
    mScrollViewPanel = nullptr;
    mCallbacks = {};
    // A scroll that was put off belongs to the list being released and must not run on the next
    // one.
    mOwedScroll = nullptr;
    // A spring still under way would go on moving the content after the release.
    if (_scrollView)
        _scrollView->DisableSpring();
}

void DlgScrollView::Dead()
{
    // The callbacks go first, so that nothing in the base class's teardown can reach them.
    mCallbacks = {};
    DlgGridView::Dead();
}

void DlgScrollView::Describe(engine::Fields& f)
{
    // The keys are written out apart from the members, so renaming a member does not change its
    // key.
    DlgGridView::Describe(f);
    f("_viewCenter", _viewCenter);
    f("_viewSize", _viewSize);
    f("_autoDragArea", _autoDragArea);
    f("_viewBorderSoftness", _viewBorderSoftness);
    f("_ignoreSoftnessRegion", _ignoreSoftnessRegion);
    f("_scrollBarType", _scrollBarType);
    f("_enableDrag", _enableDrag);
    f("_enableDragEffect", _enableDragEffect);
    f("_forbidDragIfFit", _forbidDragIfFit);
    f("_autoAlign", _autoAlign);
    f("_scrollSpeed", _scrollSpeed);
    f("_background", _background);
    f("_hScrollBar", _hScrollBar);
    f("_vScrollBar", _vScrollBar);
    f("_scrollView", _scrollView);
    f("isDisableEdgeDrag", isDisableEdgeDrag);
    f("_isShowScrollTip", _isShowScrollTip);
    f("_scrollTipObj", _scrollTipObj);
    f("_scrollTipObjHead", _scrollTipObjHead);

    // These names have no member in this class, so a default value is passed in place of one.
    for (const char* const name : {"_showClipRange", "_scrollTo", "_withAnim", "_isSelectCell"})
        PreviewField(f, name, false);
    PreviewField(f, "_clipCenterSize", 2.0f);
    PreviewField(f, "_scrollToIndex", 0);
}
