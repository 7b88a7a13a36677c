#include "engine/animation/dynamicbone.h"

#include "engine/core/fields.h"

namespace engine
{

namespace
{

const auto dynamicBoneClass = Register<DynamicBone>("DynamicBone").Base<Component>();

} // namespace

void DynamicBone::Describe(Fields& f)
{
    f("updateMode", updateMode);
    f("damping", damping);
    f("elasticity", elasticity);
    f("stiffness", stiffness);
    f("inert", inert);
    f("radius", radius);
    f("gravity", gravity);
    f("force", force);
}

} // namespace engine
