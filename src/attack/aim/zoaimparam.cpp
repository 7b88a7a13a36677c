/*
 * Sets the start values that make an aim indicator visible; whatever the constructor leaves out,
 * such as Angle and AnimTime, stays at zero.
 */
#include "attack/aim/zoaimparam.h"

#include "script/hook.h"

ZoAimParam::ZoAimParam(std::int32_t aimType) : AimType(aimType)
{
    constexpr engine::Color yellow{1, 235 / 255.0f, 4 / 255.0f, 1}, red{1, 0, 0, 1};
    BackGroundColor = FrontBarColor = yellow;
    FrontColor = EdgeColor = EdgeGraColor = red;
    FrontLength = 0.1f;
    FrontSpeed = Radius = Lenth = Width = 1;
    EdgeWidth = EdgeGraWidth = RingInsideWidth = 0.001f;
    RingOutsideWidth = 0.5f;
}

void ZoAimParam::Reset()
{
    HOOK_VOID(this);
}
