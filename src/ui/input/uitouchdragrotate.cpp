/*
 * Turns sideways finger movement into a rotation about the vertical axis and refuses a step that
 * would end too far from the default rotation. The callback runs after an accepted step and is
 * dropped when the component dies.
 */
#include "ui/input/uitouchdragrotate.h"

#include "engine/core/fields.h"
#include "engine/widgets/events/uicamera.h"
#include "script/hook.h"

namespace
{

const auto dragRotateType = engine::Register<UITouchDragRotate>("UITouchDragRotate").Base<engine::Component>();

float DegreesBetween(const engine::quat& a, const engine::quat& b)
{
    // A quaternion and its negative are the same rotation, hence the absolute value. The cutoff
    // keeps a product that rounding has pushed above 1 out of acos, which would give NaN.
    const float closeness = std::abs(glm::dot(a, b));
    return closeness > 0.999999f ? 0 : glm::degrees(2 * std::acos(closeness));
}

} // namespace

void UITouchDragRotate::SetOnDragCallback(engine::Callback<void()> callback)
{
    HOOK_VOID(this, callback);
    mOndragCallback = std::move(callback);
}

void UITouchDragRotate::OnDrag(const engine::vec2& delta)
{
    HOOK_VOID(this, delta);
    if (!enable || !GetNode())
        return;
    if (engine::UICamera::currentTouch)
        engine::UICamera::currentTouch->clickNotification = engine::UITouch::ClickNotification::None;
    if (target.Identity() && !target) // such as a model whose successor still loads
        return;
    engine::Transform& turned = target ? *target : GetTransform();
    const engine::quat rotation = engine::AngleAxis(-0.5f * speed * delta.x, {0, 1, 0}) * turned.LocalRotation();
    // Written as a negation so that a NaN angle is refused, too. A step is dropped whole and not
    // clamped: at 28 degrees with a limit of 30, a step of 5 leaves 28.
    if (!(DegreesBetween(defaultRotate, rotation) <= maxAngle))
        return;
    turned.LocalRotation(rotation);
    mOndragCallback();
}

void UITouchDragRotate::Dead()
{
    mOndragCallback = nullptr;
    Component::Dead();
}

void UITouchDragRotate::Describe(engine::Fields& f)
{
    f("target", target);
    f("speed", speed);
    f("enable", enable);
    f("maxAngle", maxAngle);
    f("defaultRotate", defaultRotate);
}
