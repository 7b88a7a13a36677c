/*
 * Moves nodes to a side of a container's area or of a camera's picture. Enabled enters an anchor
 * in a static list, First marks it as started and places it, and UpdateUIAnchor and
 * UpdateLatecomers step the list through _Update. An anchor that has not started is passed over by
 * _Update, so First has to come before. In a playing application a runOnlyOnce anchor leaves the
 * list after its placement but stays registered for screen resizes, which enable it again.
 */
#include "engine/widgets/uianchor.h"

#include "engine/animation/clipplayer.h"
#include "engine/core/application.h"
#include "engine/core/fields.h"
#include "engine/core/finite.h"
#include "engine/core/meanwhile.h"
#include "engine/rendering/camera.h"
#include "engine/widgets/events/uicamerafix.h"
#include "engine/widgets/uipanel.h"
#include "engine/widgets/uiroot.h"
#include "engine/widgets/uiwidget.h"
#include "engine/widgets/widgethost.h"
#include "engine/widgets/wivelmath.h"
#include "engine/widgets/wiveltools.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto registeredAnchor = Register<UIAnchor>("UIAnchor").Base<Component>();
const auto anchorSides = Enumeration::Enter<UIAnchor::Side>({{"BottomLeft", 0},
                                                             {"Left", 1},
                                                             {"TopLeft", 2},
                                                             {"Top", 3},
                                                             {"TopRight", 4},
                                                             {"Right", 5},
                                                             {"BottomRight", 6},
                                                             {"Bottom", 7},
                                                             {"Center", 8}});
const auto adaptTypes = Enumeration::Enter<UIAnchor::AdaptType>({{"Screen", 0}, {"SafeArea", 1}});

// Gives the share of the area's width and height at which a side lies, counted from the low
// corner: TopRight is 4 and gives (1, 1). The table's order has to follow the enumeration. Center
// is 8, just past the table's end, and takes the fallback of one half, as would a number out of
// range.
vec2 FractionsOf(UIAnchor::Side side)
{
    static const vec2 FRACTIONS[] = {{0, 0}, {0, 0.5f}, {0, 1}, {0.5f, 1}, {1, 1}, {1, 0.5f}, {1, 0}, {0.5f, 0}};
    const auto index = static_cast<std::size_t>(side);
    return index < std::size(FRACTIONS) ? FRACTIONS[index] : vec2(0.5f);
}

/// Steps all enabled anchors, those of parents first. Most disable themselves in their step and so leave the list, in
/// which `StepAll` would pass over the next one.
void StepEach(const std::vector<UIAnchor*>& enabled, void (*step)(UIAnchor&))
{
    for (const Ref<UIAnchor>& anchor : std::vector<Ref<UIAnchor>>(enabled.begin(), enabled.end()))
        try
        {
            // Tested right before the step, because the step or callback of an earlier anchor may
            // have switched this one off.
            if (anchor && anchor->IsActiveAndEnabled())
                step(*anchor);
        }
        catch (...)
        {
            // An exception ends the step of one anchor, and the rest still get theirs.
            ReportException();
        }
}

} // namespace

UIAnchor::UIAnchor() = default;
UIAnchor::~UIAnchor() = default;

void UIAnchor::SetUpdateAnchor(bool isUpdate)
{
    HOOK_VOID(this, isUpdate);
    mIsUpdateAnchor = isUpdate;
}

void UIAnchor::SetOnUpdatedCallback(Callback<void()> callback)
{
    HOOK_VOID(this, callback);
    mOnAnchorUpdated = std::move(callback);
}

void UIAnchor::OnDestory()
{
    HOOK_VOID(this);
    mOnAnchorUpdated = nullptr;
}

bool UIAnchor::IsUseSafeArea() const
{
    HOOK(this);
    return adaptType != AdaptType::Screen;
}

// Placing

vec2 UIAnchor::PointIn(const vec4& area) const
{
    // relativeOffset is a share of the area's size, pixelOffset is in the area's own units, and
    // rounding comes last. In an area from (0, 0) to (200, 100), Right with a relative offset of
    // (-0.1, 0) and a pixel offset of (0, 4) gives (180, 54).
    return glm::roundEven(LowOf(area) + (HighOf(area) - LowOf(area)) * (FractionsOf(side) + relativeOffset) +
                          pixelOffset);
}

vec3 UIAnchor::PlaceByContainer() const
{
    // The container must not be null here, which _Update checks. The area is measured in the space
    // of the container's parent, or in its own for a panel or a container without a parent.
    Transform& own = container->GetTransform();
    Transform* space = own.Parent() ? own.Parent() : &own;
    vec4 area;
    if (const UIWidget* widget = container->Get<UIWidget>())
        area = AreaOf(Transformed(space->WorldToLocal(), widget->worldCorners()));
    else if (const UIPanel* panel = container->Get<UIPanel>())
    {
        area = panel->LocalArea();
        space = &own;
    }
    else
    {
        const Box bounds = WivelMath::CalculateRelativeWidgetBounds(space, &own);
        area = {vec2(bounds.Minimum()), vec2(bounds.Maximum())};
    }
    // The anchor's own z in that space is put back in, so the placement moves it in x and y alone.
    return space->ToWorld(vec3(PointIn(area), space->ToLocal(GetTransform().Position()).z));
}

vec3 UIAnchor::PlaceByCamera() const
{
    // The present distance from the camera is handed back to ScreenToWorld, so the node keeps its
    // depth.
    const float distance = uiCamera->WorldToScreen(GetTransform().Position()).z;
    return uiCamera->ScreenToWorld(vec3(PointIn(AreaOf(uiCamera->PixelRect())), distance));
}

void UIAnchor::UpdateUIAnchor()
{
    HOOK_VOID();
    // Cleared before the steps, so that an anchor enabled during them, which is not in StepEach's
    // copy, raises it again for UpdateLatecomers.
    msHasLatecomers = false;
    StepEach(msUIAnchors, [](UIAnchor& anchor) { anchor._Update(); });
}

void UIAnchor::UpdateLatecomers()
{
    if (std::exchange(msHasLatecomers, false))
        StepEach(msUIAnchors,
                 [](UIAnchor& anchor)
                 {
                     // Starting it here is harmless to its regular start: First returns at once
                     // when mStarted is already set.
                     if (anchor.mStarted)
                         anchor._Update();
                     else
                         anchor.First();
                 });
}

void UIAnchor::_Update()
{
    HOOK_VOID(this);
    if (!mStarted || !mIsUpdateAnchor || !GetNode())
        return;
    if (const auto* animation = Get<ClipPlayer>(); animation && animation->IsEnabled() && animation->IsPlaying())
        return;
    const bool hasContainer = IsUseSafeArea() && container;
    // A camera that is found is stored in uiCamera, so later calls do not search again.
    if (!hasContainer && !uiCamera && !(uiCamera = WivelTools::FindCameraForLayer(GetNode()->Layer())))
        return; // it comes on later in the frame

    if (UIRect* rect = GetNode()->GetAbove<UIRect>())
        rect->CatchUp(); // first what carries this node, then the node
    const vec3 place = hasContainer ? PlaceByContainer() : PlaceByCamera();
    // A place that is not finite is never written, and one that is near enough saves the write.
    // The steps below run in either case.
    if (!Near(place, GetTransform().Position()) && IsFinite(place))
        WidgetHost::Current().SetPosition(GetTransform(), place);
    if (runOnlyOnce && Application::isPlaying)
    {
        // While this flag is set, Disabled keeps the resize registration, without which the anchor
        // would never be placed again.
        const Meanwhile disabling(mIsDisablingItself, true);
        Enable(false);
    }
    mOnAnchorUpdated();
}

void UIAnchor::ScreenSizeChanged()
{
    HOOK_VOID(this);
    // Anchors without runOnlyOnce stay in the list and follow the new size in the regular pass.
    if (!mStarted || !runOnlyOnce)
        return;
    if (GetNode()->IsActive()) // else it may be parked far away
    {
        // The container has to take its new size first, since the placement is measured from it.
        if (UIRect* rect = container ? container->Get<UIRect>() : nullptr)
            rect->UpdateAnchors();
        _Update();
    }
    Enable(true); // it places itself once more when all rects have followed theirs
}

// Life

void UIAnchor::Enabled()
{
    HOOK_VOID(this);
    msUIAnchors.push_back(this);
    msHasLatecomers = true;
    UICameraFix::AddOnScreenResize(this, {this, &UIAnchor::ScreenSizeChanged});
}

void UIAnchor::First()
{
    HOOK_VOID(this);
    if (std::exchange(mStarted, true)) // it came late in the last frame
        return;
    // Moves the older field over to `container`, unless that is set already, so the placing code
    // has one field to look at.
    if (!container && widgetContainer)
        container = std::exchange(widgetContainer, nullptr)->GetNode();
    // Neither may have had its own start step yet.
    if (UIRoot* root = GetNode()->GetAbove<UIRoot>())
        root->UpdateScale();
    if (UIRect* rect = container ? container->Get<UIRect>() : nullptr; rect && !rect->IsStarted())
        rect->UpdateAnchors();
    _Update();
}

void UIAnchor::Disabled()
{
    HOOK_VOID(this);
    std::erase(msUIAnchors, this);
    if (!mIsDisablingItself)
        UICameraFix::RemoveOnScreenResize(this);
}

void UIAnchor::Dead()
{
    // An anchor that disabled itself is still registered for resizes, so the registration has to
    // end here too.
    std::erase(msUIAnchors, this);
    UICameraFix::RemoveOnScreenResize(this);
    OnDestory();
    Component::Dead();
}

void UIAnchor::Describe(Fields& f)
{
    f("side", side);
    f("adaptType", adaptType);
    f("container", container);
    f("widgetContainer", widgetContainer);
    f("uiCamera", uiCamera);
    f("relativeOffset", relativeOffset);
    f("pixelOffset", pixelOffset);
    f("runOnlyOnce", runOnlyOnce);
}

} // namespace engine
