/*
 * Offers the enumerations EaseType and UITweener::Method to scripts, through static objects built
 * at program start.
 */
#include "engine/widgets/tween/easing.h"
#include "engine/widgets/tween/uitweener.h"
#include "script/class.h"

namespace engine
{

namespace
{

const script::Enumeration<EaseType> offeredEaseTypes("EaseType");
const script::Enumeration<UITweener::Method> offeredTweenMethods("UITweener.Method");

} // namespace

} // namespace engine
