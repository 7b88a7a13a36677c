/*
 * Scales a target by the pinches that the gesture events report. Each pinch becomes a change of
 * the factor between the present scale and the remembered original one, and SetScale clamps that
 * factor and writes the result. Wide limits hold while the fingers move; when a touch of two
 * fingers ends outside the narrower final limits, the factor is brought back into them. The
 * handlers are subscribed between Enabled and Disabled.
 */
#include "ui/input/uitouchpinchzoom.h"

#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "engine/input/gestures.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"
#include "ui/anim/changers/atrest.h"

namespace
{

const auto pinchZoomType = engine::Register<UITouchPinchZoom>("UITouchPinchZoom").Base<engine::Component>();

} // namespace

/// Null once the target is gone, such as a model whose successor still loads.
engine::Transform* UITouchPinchZoom::Scaled() const
{
    return target.Identity() ? target.Get() : GetNode() ? &GetTransform() : nullptr;
}

engine::vec3 UITouchPinchZoom::curScale() const
{
    HOOK(this);
    return Scaled() ? Scaled()->LocalScale() : engine::vec3(1);
}

void UITouchPinchZoom::curScale(const engine::vec3& scale)
{
    HOOK_VOID(this, scale);
    if (Scaled())
        TransformExtensions::SetLocalScale(*Scaled(), scale);
}

/// The scale that the present target had at the start, or when it was first scaled.
const engine::vec3& UITouchPinchZoom::OriScale()
{
    const engine::Transform* const scaled = Scaled();
    const engine::vec3 scale = scaled ? AtRest::Scale(*scaled->GetNode()) : engine::vec3(1);
    // An entry that exists is kept, so a target scaled by now does not overwrite its original
    // scale. Without a target, key 0 holds a scale of 1.
    return mOriScales.try_emplace(scaled ? scaled->InstanceId() : 0, scale).first->second;
}

void UITouchPinchZoom::SetScale(float factor, bool isEnd)
{
    HOOK_VOID(this, factor, isEnd);
    // NaN would pass through both clamps below and into the transform. OnPinch can produce it as 0
    // / 0 when the original x scale is zero.
    if (std::isnan(factor))
        return;
    mCurScale = std::min(std::max(factor, minScale), maxScale);
    // With the default limits, a factor of 2.3 stays 2.3 during the pinch and becomes 2 at its
    // end.
    if (isEnd)
        mCurScale = std::min(std::max(mCurScale, minScaleFinal), maxScaleFinal);
    curScale(OriScale() * mCurScale);
}

void UITouchPinchZoom::SetScaleRatio(float factor)
{
    HOOK_VOID(this, factor);
    SetScale(factor, true);
}

void UITouchPinchZoom::OnPinch(float amount, bool isEnd)
{
    HOOK_VOID(this, amount, isEnd);
    // Starts from the live scale and not from mCurScale, so a scale set elsewhere is carried on.
    // The x axis stands for all three: 1.2 times the original plus an amount of 0.1 at speed 1
    // gives 1.3.
    SetScale(curScale().x / OriScale().x + speed * amount, isEnd);
}

void UITouchPinchZoom::StopPinch()
{
    HOOK_VOID(this);
    // An amount of zero keeps the present factor and only applies the final limits to it.
    OnPinch(0, true);
}

void UITouchPinchZoom::Zoom(const engine::Gesture& gesture, bool zoomIn, bool isEnd)
{
    HOOK_VOID(this, gesture, zoomIn, isEnd);
    if (enable && gesture.isOverUI && engine::Gestures::FingerCount() == 2)
        OnPinch((zoomIn ? 1.0f : -1.0f) * gesture.pinchChange * engine::Time::UnscaledFrame(), isEnd);
}

void UITouchPinchZoom::On_PinchIn(const engine::Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    Zoom(gesture, true, false);
}

void UITouchPinchZoom::On_PinchOut(const engine::Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    Zoom(gesture, false, false);
}

void UITouchPinchZoom::On_PinchEnd(const engine::Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    // Still uses the wide limits; the final ones are applied in On_TouchUp.
    Zoom(gesture, true, false);
}

void UITouchPinchZoom::On_TouchUp(const engine::Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    const bool isSettled = mCurScale >= minScaleFinal && mCurScale <= maxScaleFinal;
    if (gesture.fingerCount == 2 && !isSettled) // a scale within the limits stays
        StopPinch();
}

void UITouchPinchZoom::First()
{
    HOOK_VOID(this);
    // Fixes the own node as the target before its scale is recorded, so the record is made before
    // any pinch changes it.
    if (!target.Identity())
        target = Scaled();
    OriScale();
}

void UITouchPinchZoom::Enabled()
{
    HOOK_VOID(this);
    engine::Gestures::pinchIn += {this, &UITouchPinchZoom::On_PinchIn};
    engine::Gestures::pinchOut += {this, &UITouchPinchZoom::On_PinchOut};
    engine::Gestures::pinchEnd += {this, &UITouchPinchZoom::On_PinchEnd};
    engine::Gestures::touchUp += {this, &UITouchPinchZoom::On_TouchUp};
}

void UITouchPinchZoom::Disabled()
{
    HOOK_VOID(this);
    engine::Gestures::pinchIn -= {this, &UITouchPinchZoom::On_PinchIn};
    engine::Gestures::pinchOut -= {this, &UITouchPinchZoom::On_PinchOut};
    engine::Gestures::pinchEnd -= {this, &UITouchPinchZoom::On_PinchEnd};
    engine::Gestures::touchUp -= {this, &UITouchPinchZoom::On_TouchUp};
}

void UITouchPinchZoom::Describe(engine::Fields& f)
{
    f("target", target);
    f("speed", speed);
    f("minScale", minScale);
    f("maxScale", maxScale);
    f("minScaleFinal", minScaleFinal);
    f("maxScaleFinal", maxScaleFinal);
    f("enable", enable);
}
