/*
 * Registers Projector under its name, with Component as its base.
 */
#include "engine/rendering/projector.h"

namespace engine
{

namespace
{

const auto registered = Register<Projector>("Projector").Base<Component>();

} // namespace

} // namespace engine
