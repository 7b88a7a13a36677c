/*
 * Registers the effect setting as an engine type under its name and ties its path lists to the
 * field names they are described by.
 */
#include "frame/minigame/systemeffectsetting.h"

#include "engine/core/fields.h"
#include "engine/core/type.h"

namespace
{

const auto registeredEffectSetting = engine::Register<SystemEffectSetting>("SystemEffectSetting");

} // namespace

void SystemEffectSetting::Describe(engine::Fields& f)
{
    f("stripedEffect", stripedEffect);
    f("packageEffect", packageEffect);
    f("multicolorLightningEffect", multicolorLightningEffect);
    f("wintrailEffect", wintrailEffect);
}
