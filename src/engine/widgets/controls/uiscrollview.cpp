#include "engine/widgets/controls/uiscrollview.h"

#include "engine/core/application.h"
#include "engine/core/fields.h"
#include "engine/core/finite.h"
#include "engine/core/time.h"
#include "engine/widgets/controls/springpanel.h"
#include "engine/widgets/controls/uislider.h"
#include "engine/widgets/pass.h"
#include "engine/widgets/uipanel.h"
#include "engine/widgets/wivelmath.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto scrollViewType = Register<UIScrollView>("UIScrollView").Base<Component>();
const bool scrollViewChoicesAreNamed =
    Enumeration::Enter<UIScrollView::Movement>({{"Horizontal", 0}, {"Vertical", 1}, {"Unrestricted", 2}}) &&
    Enumeration::Enter<UIScrollView::DragEffect>({{"None", 0}, {"Momentum", 1}, {"MomentumAndSpring", 2}}) &&
    Enumeration::Enter<UIScrollView::ShowCondition>({{"Always", 0}, {"OnlyIfNeeded", 1}, {"WhenDragging", 2}});

constexpr float SPRING_BACK = 13, MOMENTUM_DAMPING = 9;
constexpr float DAMPING_OUTSIDE = 40;    // on top, past a bound
constexpr float SLOWEST_COAST = 0.05f;   // units per 1/60 s
constexpr float FASTEST_CHOICE = 2;      // units per 1/60 s; a finger on faster content only stops it
constexpr float NO_SCROLL_OFFSET = 0.1f; // units; less is rounding
constexpr float UNITS_PER_NOTCH = 100;
constexpr float BAR_FADE_IN = 6, BAR_FADE_OUT = 3; // alpha per second

} // namespace

void UIScrollView::LateUpdateUIScrollView()
{
    HOOK_VOID();
    StepAll(list, &UIScrollView::_LateUpdate);
}

UIPanel* UIScrollView::panel() const
{
    return Get<UIPanel>();
}

// The content and the region

Box UIScrollView::bounds()
{
    HOOK(this);
    if (mBounds)
        return *mBounds;
    if (!GetNode())
        return mBounds.emplace();
    Box box = measureContent ? measureContent(GetTransform())
                             : WivelMath::CalculateRelativeWidgetBounds(&GetTransform(), &GetTransform());
    if (boundWidget && boundWidget->GetNode()->IsActiveItself() && GetNode())
    {
        const Corners corners =
            Transformed(WivelMath::MatrixTo(boundWidget->GetTransform(), GetTransform()), boundWidget->localCorners());
        if (box == Box())
            box.centre = corners[0];
        for (const vec3& corner : corners)
            box.Enclose(corner);
    }
    return mBounds.emplace(box);
}

void UIScrollView::InvalidateBounds()
{
    HOOK_VOID(this);
    mBounds.reset();
    mAreBarsStale = true;
}

std::pair<vec2, vec2> UIScrollView::OffsetsToEdges()
{
    const Box content = bounds();
    if (!panel())
        return {vec2(0), vec2(0)};
    const vec4 area = panel()->ContentArea();
    const vec2 toLow = LowOf(area) - vec2(content.Minimum()), toHigh = HighOf(area) - vec2(content.Maximum());
    return {{toLow.x, toHigh.y}, {toHigh.x, toLow.y}};
}

glm::bvec2 UIScrollView::Overflows()
{
    const auto [toStart, toEnd] = OffsetsToEdges();
    return {toStart.x - toEnd.x > 0.5f, toEnd.y - toStart.y > 0.5f};
}

bool UIScrollView::shouldMoveHorizontally()
{
    HOOK(this);
    return Overflows().x;
}

bool UIScrollView::shouldMoveVertically()
{
    HOOK(this);
    return Overflows().y;
}

vec2 UIScrollView::RestingShare() const
{
    const vec2 pivot = WivelMath::GetPivotOffset(contentPivot);
    return {pivot.x, 1 - pivot.y};
}

vec2 UIScrollView::ConstrainOffset(glm::bvec2 axes, const vec2& way)
{
    const auto [startFromHere, endFromHere] = OffsetsToEdges();
    const vec2 toStart = startFromHere - way, toEnd = endFromHere - way;
    const vec2 inside = glm::clamp(vec2(0), glm::min(toStart, toEnd), glm::max(toStart, toEnd));
    const vec2 resting = glm::mix(toStart, toEnd, RestingShare());
    const vec2 offset = glm::mix(inside, resting, Axes() && glm::not_(Overflows()));
    return glm::mix(vec2(0), offset, axes && glm::greaterThan(glm::abs(offset), vec2(NO_SCROLL_OFFSET)));
}

bool UIScrollView::IsRestricted() const
{
    return restrictWithinPanel && panel() && panel()->HasClipping();
}

bool UIScrollView::RestrictWithinBounds(bool instant, bool horizontal, bool vertical)
{
    HOOK(this, instant, horizontal, vertical);
    const vec3 offset(ConstrainOffset({horizontal, vertical}), 0);
    if (offset == vec3(0))
        return false;
    if (instant || dragEffect != DragEffect::MomentumAndSpring)
    {
        const auto stop = [&](vec3& movement)
        {
            const vec3 local = GetTransform().DirectionToLocal(movement);
            movement = GetTransform().DirectionToWorld(glm::mix(vec3(0), local, glm::equal(offset, vec3(0))));
        };
        stop(currentMomentum);
        if (mDrag)
            stop(mDrag->way);
        MoveRelative(offset);
    }
    else
    {
        const vec3 momentum = currentMomentum;
        SpringPanel::Begin(*GetNode(), GetTransform().LocalPosition() + offset, SPRING_BACK);
        currentMomentum = momentum;
    }
    return true;
}

bool UIScrollView::RestsWithinBounds(bool horizontal, bool vertical)
{
    return ConstrainOffset({horizontal, vertical}, WayToGoal()) == vec2(0);
}

void UIScrollView::RestrictSpring(bool horizontal, bool vertical)
{
    if (IsSpringing())
        Get<SpringPanel>()->target += vec3(ConstrainOffset({horizontal, vertical}, WayToGoal()), 0);
}

bool UIScrollView::IsSpringing() const
{
    const SpringPanel* const spring = Get<SpringPanel>();
    return spring && spring->IsEnabled();
}

vec2 UIScrollView::WayToGoal() const
{
    return IsSpringing() ? Get<SpringPanel>()->target - GetTransform().LocalPosition() : vec3(0);
}

void UIScrollView::DisableSpring()
{
    HOOK_VOID(this);
    if (GetNode())
        SpringPanel::Stop(*GetNode());
}

// Moving

void UIScrollView::MovePanelTo(Node& node, const vec3& position)
{
    const vec2 offset = position - node.GetTransform().LocalPosition();
    if (!IsFinite(offset))
        return;
    const Ref<UIScrollView> view = node.Get<UIScrollView>();
    node.GetTransform().LocalPosition(position);
    if (UIPanel* panel = node.Get<UIPanel>())
        panel->clipOffset(panel->clipOffset() - offset); // its listener may do anything
    if (view && !view->mIsFollowingBars)
        view->UpdateScrollbars(false);
}

void UIScrollView::MoveRelative(const vec3& offset)
{
    HOOK_VOID(this, offset);
    if (GetNode())
        MovePanelTo(*GetNode(), GetTransform().LocalPosition() + offset);
}

void UIScrollView::MoveAbsolute(const vec3& offset)
{
    HOOK_VOID(this, offset);
    if (GetNode())
        MoveRelative(vec3(glm::mix(vec2(0), vec2(GetTransform().DirectionToLocal(offset)), Axes()), 0));
}

vec3 UIScrollView::PlaceAt(const vec2& amount)
{
    const auto [toStart, toEnd] = OffsetsToEdges();
    const vec2 share = glm::mix(RestingShare(), amount, Overflows());
    return GetTransform().LocalPosition() + vec3(glm::mix(vec2(0), glm::mix(toStart, toEnd, share), Axes()), 0);
}

void UIScrollView::SetDragAmount(float x, float y)
{
    HOOK_VOID(this, x, y);
    DisableSpring();
    currentMomentum = vec3(0);
    if (GetNode())
        MovePanelTo(*GetNode(), PlaceAt({x, y}));
}

// A finger

void UIScrollView::Press(bool pressed)
{
    HOOK_VOID(this, pressed);
    const Ref<UIScrollView> keep = this;
    const bool mayBegin = enableDrag && UICamera::currentTouch && IsActiveAndEnabled() && panel();
    if ((pressed && !mayBegin) || !mHold.Follows(pressed))
        return;
    if (pressed)
        BeginDrag();
    else
        EndDrag();
}

void UIScrollView::BeginDrag()
{
    RunningDrag drag{UICamera::currentCamera(), Plane(-GetTransform().Forward(), UICamera::lastWorldPosition),
                     UICamera::lastWorldPosition};
    drag.hasStoppedContent = IsSpringing() || currentMomentum != vec3(0);
    const float glide = IsSpringing() ? glm::length(WayToGoal()) * Get<SpringPanel>()->strength / 60 : 0;
    if (glm::length(GetTransform().DirectionToLocal(currentMomentum)) + glide > FASTEST_CHOICE)
        UICamera::currentTouch->clickNotification = UITouch::ClickNotification::None;
    DisableSpring();
    currentMomentum = vec3(0);
    InvalidateBounds();
    drag.mayMove = !disableDragIfFits || glm::any(Axes() && Overflows());
    if (isDisableEdgeDrag && mWasDraggedPastBound)
    {
        dragEffect = DragEffect::Momentum;
        constrainOnDrag = true;
    }
    mDrag = std::move(drag);
}

void UIScrollView::Drag()
{
    HOOK_VOID(this);
    if (mDrag && mHold.IsCurrent())
        FollowFinger();
    else if (UITouch* const touch = UICamera::currentTouch; enableDrag && touch && touch->MayClick())
        touch->clickNotification = UITouch::ClickNotification::BasedOnDelta; // its row may move along under it
}

void UIScrollView::FollowFinger()
{
    const Ref<UIScrollView> keep = this;
    UITouch& touch = *mHold.Touch();
    if (touch.MayClick())
        touch.clickNotification = UITouch::ClickNotification::BasedOnDelta;
    const std::optional<vec3> point = UICamera::PointOnPlane(mDrag->plane, touch.position, mDrag->camera);
    if (!point)
        return;
    const vec3 step = *point - std::exchange(mDrag->lastPoint, *point);
    if (!mDrag->mayMove || !enableDrag)
        return;
    if (!std::exchange(mDrag->hasStarted, true))
        onDragStarted();
    if (!mDrag || !GetNode())
        return;

    const vec3 moved(glm::mix(vec2(0), vec2(GetTransform().DirectionToLocal(step)), Axes()), 0);
    if (moved == vec3(0))
        return;
    mDrag->way += GetTransform().DirectionToWorld(moved);
    MoveRelative(moved);
    if (mDrag && IsRestricted())
        NoticeBounds();
}

void UIScrollView::NoticeBounds()
{
    const vec2 back = ConstrainOffset(Axes());
    const int pastBound = back.x < 0 || back.y > 0 ? -1 : back != vec2(0) ? 1 : 0;
    const bool isNew = mDrag && std::exchange(mDrag->pastBound, pastBound) != pastBound;
    if (!pastBound)
        return;
    mWasDraggedPastBound = true;
    if (constrainOnDrag)
        RestrictWithinBounds(true, canMoveHorizontally(), canMoveVertically());
    if (isNew)
        (pastBound < 0 ? onDraggedToStartPosition : onDraggedToEndPosition)();
}

/// Works out the momentum as if the finger had moved evenly during the frame, so that a swipe carries as far at any
/// frame rate.
void UIScrollView::GatherMomentum()
{
    const float seconds = Time::UnscaledFrame();
    Spring::Dampen(currentMomentum, MOMENTUM_DAMPING, seconds);
    vec3 gained = std::exchange(mDrag->way, vec3(0)) * (momentumAmount * 0.01f * 0.67f);
    if (dragEffect != DragEffect::None && seconds > 0)
        currentMomentum += Spring::Dampen(gained, MOMENTUM_DAMPING, seconds) / (60 * seconds);
}

void UIScrollView::EndDrag()
{
    if (mDrag && mDrag->way != vec3(0)) // it has moved and lifted in one frame
        GatherMomentum();
    const std::optional<RunningDrag> drag = std::exchange(mDrag, std::nullopt);
    if (!drag)
        return;
    // A row that shrinks while it is pressed has its size again.
    InvalidateBounds();
    if (IsRestricted() && !IsSpringing()) // a spring that the client started during the press goes on
        RestrictWithinBounds(false, canMoveHorizontally(), canMoveVertically());
    if (drag->hasStarted || drag->hasStoppedContent)
        onDragFinished();
}

void UIScrollView::Scroll(float notches)
{
    HOOK_VOID(this, notches);
    if (!enableDrag || mDrag || !IsActiveAndEnabled())
        return;
    InvalidateBounds();
    if (disableDragIfFits && !glm::any(Axes() && Overflows()))
        return;
    DisableSpring();
    const vec3 way = (canMoveVertically() ? vec3(0, -1, 0) : vec3(1, 0, 0)) * (notches * UNITS_PER_NOTCH);
    currentMomentum += GetTransform().DirectionToWorld(way) * (MOMENTUM_DAMPING / 60); // which coasts that far
}

// The late step

void UIScrollView::_LateUpdate()
{
    HOOK_VOID(this);
    if (!Application::isPlaying)
        return;
    // The node that was pressed may have been switched off under the finger, and then hears nothing more.
    if (mDrag && !mHold.Touch()->isDown)
        EndDrag();
    else if (isDragging())
        FollowFinger();

    const float seconds = Time::UnscaledFrame();
    if (mDrag)
        GatherMomentum();
    else if (currentMomentum != vec3(0) && GetNode())
        Coast(seconds);
    if (mAreBarsStale)
        UpdateScrollbars(false);
    if (showScrollBars != ShowCondition::Always)
        FadeBars(seconds);
}

void UIScrollView::Coast(float seconds)
{
    const vec3 offset = Spring::Dampen(currentMomentum, MOMENTUM_DAMPING, seconds);
    if (!(glm::length(GetTransform().DirectionToLocal(currentMomentum)) > SLOWEST_COAST))
        currentMomentum = vec3(0);
    MoveAbsolute(offset);
    if (IsRestricted() && RestrictWithinBounds(false, canMoveHorizontally(), canMoveVertically()))
        Spring::Dampen(currentMomentum, DAMPING_OUTSIDE, seconds);
    else if (currentMomentum != vec3(0)) // it has come back inside by itself
        DisableSpring();
}

// The bars

void UIScrollView::horizontalScrollBar(UIProgressBar* bar)
{
    HOOK_VOID(this, bar);
    SetBar(0, bar);
}

void UIScrollView::verticalScrollBar(UIProgressBar* bar)
{
    HOOK_VOID(this, bar);
    SetBar(1, bar);
}

void UIScrollView::SetBar(int axis, UIProgressBar* bar)
{
    const EventDelegate::Callback follow{this, &UIScrollView::OnScrollBar};
    if (const Ref<UIProgressBar> before = std::exchange(mBars[axis], bar))
        before->onChange.Remove(follow);
    if (bar)
        bar->onChange.Add(follow);
}

void UIScrollView::UpdateScrollbars(bool recalculateBounds)
{
    HOOK_VOID(this, recalculateBounds);
    if (recalculateBounds)
        InvalidateBounds();
    mAreBarsStale = false;
    if ((!mBars[0] && !mBars[1]) || mIsSettingBars)
        return;
    const Ref<UIScrollView> keep = this;
    const auto [toStart, toEnd] = OffsetsToEdges();
    const vec2 length = bounds().Size();
    // How much of the content lies before the region, and behind it.
    const vec2 before = glm::max(toStart * vec2(1, -1), 0.0f), behind = glm::max(toEnd * vec2(-1, 1), 0.0f);
    mIsSettingBars = true;
    for (const int axis : {0, 1})
    {
        const float hidden = before[axis] + behind[axis];
        if (auto* scrollBar = dynamic_cast<UIScrollBar*>(mBars[axis].Get()))
            scrollBar->barSize(length[axis] > 0 ? 1 - hidden / length[axis] : 1);
        if (const Ref<UIProgressBar> bar = mBars[axis])
            bar->value(hidden > NO_SCROLL_OFFSET ? before[axis] / hidden : 0);
    }
    mIsSettingBars = false;
}

void UIScrollView::OnScrollBar()
{
    if (mIsSettingBars || std::exchange(mIsFollowingBars, true))
        return;
    SetDragAmount(mBars[0] ? mBars[0]->value() : 0, mBars[1] ? mBars[1]->value() : 0);
    mIsFollowingBars = false;
}

void UIScrollView::UpdatePosition()
{
    HOOK_VOID(this);
    const Ref<UIScrollView> keep = this;
    InvalidateBounds();
    OnScrollBar();
    UpdateScrollbars(false);
}

void UIScrollView::FadeBars(float seconds)
{
    for (const int axis : {0, 1})
    {
        if (!mBars[axis])
            continue;
        const bool isWanted = showScrollBars == ShowCondition::OnlyIfNeeded || isDragging();
        const float change = isWanted && Overflows()[axis] ? BAR_FADE_IN : -BAR_FADE_OUT;
        const Ref<UIProgressBar> bar = mBars[axis];
        if (const float alpha = bar ? Fraction(bar->alpha() + change * seconds) : 0; bar && alpha != bar->alpha())
            bar->alpha(alpha);
    }
}

// Life

void UIScrollView::First()
{
    HOOK_VOID(this);
    const Ref<UIScrollView> keep = this;
    for (const int axis : {0, 1})
        SetBar(axis, mBars[axis]);
    UpdateScrollbars(true);
    if (showScrollBars != ShowCondition::Always)
        FadeBars(1); // at once
}

void UIScrollView::Enabled()
{
    HOOK_VOID(this);
    list.push_back(this);
    InvalidateBounds();
}

void UIScrollView::Disabled()
{
    HOOK_VOID(this);
    std::erase(list, this);
    mHold.Loosen();
    // Barely any momentum brings content that was held past a bound back when it is shown again.
    if (mDrag || currentMomentum != vec3(0))
        currentMomentum = vec3(1e-6f);
    mDrag.reset();
}

void UIScrollView::Dead()
{
    std::erase(list, this);
    SetBar(0, nullptr);
    SetBar(1, nullptr);
    onDragStarted = onDragFinished = onDraggedToStartPosition = onDraggedToEndPosition = nullptr;
    measureContent = nullptr;
    Component::Dead();
}

void UIScrollView::Describe(Fields& f)
{
    f("movement", movement);
    f("contentPivot", contentPivot);
    f("boundWidget", boundWidget);
    f("enableDrag", enableDrag);
    f("dragEffect", dragEffect);
    f("restrictWithinPanel", restrictWithinPanel);
    f("constrainOnDrag", constrainOnDrag);
    f("disableDragIfFits", disableDragIfFits);
    f("isDisableEdgeDrag", isDisableEdgeDrag);
    f("momentumAmount", momentumAmount);
    f("horizontalScrollBar", mBars[0]);
    f("verticalScrollBar", mBars[1]);
    f("showScrollBars", showScrollBars);
}

} // namespace engine
