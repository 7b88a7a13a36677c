/*
 * Registers the component type by name, with Component as its base.
 */
#include "engine/rendering/renderers/projector.h"

namespace engine
{

namespace
{

const auto registeredProjector = Register<Projector>("Projector").Base<Component>();

} // namespace

} // namespace engine
