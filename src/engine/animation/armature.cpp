#include "engine/animation/armature.h"

#include "engine/core/fields.h"

namespace engine
{

namespace
{

const auto armatureClass = Register<Armature>("Armature").Base<Component>();
const auto armatureAnimationClass = Register<ArmatureAnimation>("ArmatureAnimation").Base<Object>();

} // namespace

void Armature::Play()
{
    mAnimation->playing = animationName;
    mAnimation->isPlaying = true;
}

void Armature::Describe(Fields& f)
{
    f("animationName", animationName);
}

} // namespace engine
