#include "engine/animation/look.h"

#include "engine/core/fields.h"

namespace engine
{

namespace
{

const auto lookAnimatorClass = Register<LookAnimator>("LookAnimator").Base<Component>();
const auto lookControllerClass = Register<LookController>("LookController").Base<Component>();

} // namespace

void LookAnimator::Describe(Fields& f)
{
    f("weight", weight);
    f("headTilt", headTilt);
    f("neckTilt", neckTilt);
    f("neckHorizontalWeight", neckHorizontalWeight);
    f("neckVerticalWeight", neckVerticalWeight);
    f("headSpeedForSwitching", headSpeedForSwitching);
    f("headSpeedForFollowing", headSpeedForFollowing);
}

void LookController::Describe(Fields& f)
{
    f("eyeCentre", eyeCentre);
}

} // namespace engine
