/*
 * Offers ZoShakeParam with its fields and CameraShakeType with its values to scripts, through
 * objects that are built when the program starts.
 */
#include "camera/zoshakeparam.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoShakeParam>& c)
{
    c.Constructor<>();
    c.Field("MaxTime", &ZoShakeParam::MaxTime);
    c.Field("PeriodTime", &ZoShakeParam::PeriodTime);
    c.Field("ShakeMode", &ZoShakeParam::ShakeMode);
    c.Field("Amplitude", &ZoShakeParam::Amplitude);
    c.Field("WeakValue", &ZoShakeParam::WeakValue);
    c.Field("Loop", &ZoShakeParam::Loop);
}
const script::Class<ZoShakeParam> offeredShakeParam("ZoShakeParam", Describe);

// Initialisers in one file run from top to bottom, so the names are entered before shakeTypes is
// built.
const bool shakeTypesEntered = engine::Enumeration::Enter<CameraShakeType>(
    {{"Random", 0}, {"UpAndDown", 1}, {"LeftAndRight", 2}, {"ForwordAndBack", 3}});
const script::Enumeration<CameraShakeType> shakeTypes("CameraShakeType");

} // namespace
