/*
 * Copies another node's world position to this one at each shared update. Enabled components stand
 * in a static list of plain pointers, which UpdateBindWithTransform steps through, so each must
 * leave it before it is destroyed.
 */
#include "ui/toolkit/bindwithtransform.h"

#include "engine/core/fields.h"
#include "engine/widgets/pass.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"

namespace
{

const auto bindWithTransformType = engine::Register<BindWithTransform>("BindWithTransform").Base<engine::Component>();

} // namespace

void BindWithTransform::UpdateBindWithTransform()
{
    HOOK_VOID();
    engine::StepAll(msBindWithTransforms, &BindWithTransform::_Update);
}

void BindWithTransform::Bind(engine::Transform* followed)
{
    HOOK_VOID(this, followed);
    target = followed;
    _Update();
}

void BindWithTransform::_Update()
{
    HOOK_VOID(this);
    // Nothing is written while both positions are equal, and without a target the node stays where
    // it is.
    if (target && GetNode() && GetTransform().Position() != target->Position())
        TransformExtensions::SetPosition(GetTransform(), target->Position());
}

void BindWithTransform::Enabled()
{
    HOOK_VOID(this);
    msBindWithTransforms.push_back(this);
}

void BindWithTransform::Disabled()
{
    HOOK_VOID(this);
    std::erase(msBindWithTransforms, this);
}

void BindWithTransform::Dead()
{
    // This covers a component that dies without being disabled first; a second erase finds
    // nothing.
    std::erase(msBindWithTransforms, this);
    Component::Dead();
}

void BindWithTransform::Describe(engine::Fields& f)
{
    f("target", target);
}
