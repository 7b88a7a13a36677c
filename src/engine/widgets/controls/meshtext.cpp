/*
 * Registers a component whose whole content is one string, described as "text".
 */
#include "engine/widgets/controls/meshtext.h"

#include "engine/core/fields.h"

namespace engine
{

namespace
{

const auto meshTextType = Register<MeshText>("MeshText").Base<Component>();

} // namespace

void MeshText::Describe(Fields& f)
{
    f("text", text);
}

} // namespace engine
