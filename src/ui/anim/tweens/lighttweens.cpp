/*
 * Drives the light on a sprite, and one number in the material of a texture's draw call, from the
 * progress of a tween. Each OnUpdate passes the factor through engine::Fraction, mixes from and
 * to, and hands the result to the value setter, which does nothing when there is no target.
 * Nothing is accumulated between updates, so one that found no target does not disturb the next.
 */
#include "ui/anim/tweens/lighttweens.h"

#include "engine/widgets/drawing/uidrawcall.h"
#include "script/hook.h"

namespace
{

const auto lightColorTweenType = engine::Register<TweenLightMoveColor>("TweenLightMoveColor").Base<engine::UITweener>();
const auto lightPlaceTweenType =
    engine::Register<TweenLightMoveProcess>("TweenLightMoveProcess").Base<engine::UITweener>();
const auto lightAngleTweenType =
    engine::Register<TweenLightMoveRotate>("TweenLightMoveRotate").Base<engine::UITweener>();
const auto convexTweenType =
    engine::Register<TweenMoveConvexProcess>("TweenMoveConvexProcess").Base<engine::UITweener>();

// Only ever returned by the getters of place and angle, not written to a sprite. It lies far
// outside the -0.5 to 0.5 that both tweeners are constructed with.
constexpr float LIGHT_WITHOUT_SPRITE = 5;

engine::PropertyId ConvexProcess()
{
    // Made on the first call and kept, so no id is created while static objects are still being
    // initialised.
    static const engine::PropertyId id = "_Process";
    return id;
}

} // namespace

engine::Color TweenLightMoveColor::value() const
{
    HOOK(this);
    return Cache() ? Cache()->lightColor() : engine::WHITE;
}

void TweenLightMoveColor::value(const engine::Color& tint)
{
    HOOK_VOID(this, tint);
    if (engine::UIBasicSprite* sprite = Cache())
        sprite->lightColor(tint);
}

void TweenLightMoveColor::SetCurrentValueToStart()
{
    HOOK_VOID(this);
    // Writes the stored start to the sprite; from itself does not change.
    value(from);
}

void TweenLightMoveColor::SetCurrentValueToEnd()
{
    HOOK_VOID(this);
    value(to);
}

void TweenLightMoveColor::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    value(engine::Mix(from, to, engine::Fraction(factor)));
}

float TweenLightMoveProcess::value() const
{
    HOOK(this);
    return Cache() ? Cache()->lightProcess() : LIGHT_WITHOUT_SPRITE;
}

void TweenLightMoveProcess::value(float place)
{
    HOOK_VOID(this, place);
    if (engine::UIBasicSprite* sprite = Cache())
        sprite->lightProcess(place);
}

void TweenLightMoveProcess::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    // std::lerp meets both ends exactly: -0.5 to 0.5 gives -0.25 at a fraction of 0.25 and
    // precisely 0.5 at 1.
    value(std::lerp(from, to, engine::Fraction(factor)));
}

float TweenLightMoveRotate::value() const
{
    HOOK(this);
    return Cache() ? Cache()->lightRotate() : LIGHT_WITHOUT_SPRITE;
}

void TweenLightMoveRotate::value(float angle)
{
    HOOK_VOID(this, angle);
    if (engine::UIBasicSprite* sprite = Cache())
        sprite->lightRotate(angle);
}

void TweenLightMoveRotate::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    value(std::lerp(from, to, engine::Fraction(factor)));
}

engine::Material* TweenMoveConvexProcess::DrawnMaterial() const
{
    // Only the texture is cached. Its draw call and material are asked for on every call, so the
    // tween follows the texture when it is given another draw call.
    const engine::UIDrawCall* const drawCall = Cache() ? Cache()->drawCall() : nullptr;
    return drawCall ? drawCall->dynamicMaterial() : nullptr;
}

float TweenMoveConvexProcess::value() const
{
    HOOK(this);
    const engine::Material* const material = DrawnMaterial();
    return material ? material->Float(ConvexProcess()) : 0;
}

void TweenMoveConvexProcess::value(float process)
{
    HOOK_VOID(this, process);
    if (engine::Material* material = DrawnMaterial())
        material->Float(ConvexProcess(), process);
}

void TweenMoveConvexProcess::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    value(std::lerp(from, to, engine::Fraction(factor)));
}
