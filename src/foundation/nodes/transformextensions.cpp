/*
 * Sets, shifts and scales transforms, in world or local space, and can log each change beforehand.
 * Every changing method first tests the shared switch IS_SHOW_LOG, then hands the old value and
 * the operand to LogChange, and only then writes the new value. LogChange drops nodes that
 * CheckLogTransform doesn't pick. The hierarchy path is separate from this and changes nothing.
 */
#include "foundation/nodes/transformextensions.h"

#include "diagnostics/zologman.h"
#include "engine/core/transform.h"
#include "engine/services/text.h"

using engine::Transform;
using engine::vec3;

namespace
{

// The line holds the old value, the operation and its operand, not the result. Callers must
// therefore call this before they write.
void LogChange(const Transform& transform, const vec3& before, const char* label, const std::string& argument)
{
    if (TransformExtensions::CheckLogTransform(transform))
        ZoLogMan::LogError({transform.Name(), " : ", engine::ToText(before), label, argument});
}

} // namespace

void TransformExtensions::SetPosition(Transform& transform, const vec3& value)
{
    // The texts are built inside the branch, so with the switch off a call costs one test more.
    if (IS_SHOW_LOG) [[unlikely]]
        LogChange(transform, transform.Position(), " position = ", engine::ToText(value));
    transform.Position(value);
}

void TransformExtensions::AddPosition(Transform& transform, const vec3& value)
{
    if (IS_SHOW_LOG) [[unlikely]]
        LogChange(transform, transform.Position(), " position += ", engine::ToText(value));
    // Reads the world position and writes it back moved: (1, 2, 3) plus (0, 1, 0) gives (1, 3, 3).
    transform.Position(transform.Position() + value);
}

void TransformExtensions::SubPosition(Transform& transform, const vec3& value)
{
    if (IS_SHOW_LOG) [[unlikely]]
        LogChange(transform, transform.Position(), " position -= ", engine::ToText(value));
    transform.Position(transform.Position() - value);
}

void TransformExtensions::SetLocalPosition(Transform& transform, const vec3& value)
{
    if (IS_SHOW_LOG) [[unlikely]]
        LogChange(transform, transform.LocalPosition(), " localPosition = ", engine::ToText(value));
    // Relative to the parent; for a node without one this is the same as the world position.
    transform.LocalPosition(value);
}

void TransformExtensions::AddLocalPosition(Transform& transform, const vec3& value)
{
    if (IS_SHOW_LOG) [[unlikely]]
        LogChange(transform, transform.LocalPosition(), " localPosition += ", engine::ToText(value));
    transform.LocalPosition(transform.LocalPosition() + value);
}

void TransformExtensions::SubLocalPosition(Transform& transform, const vec3& value)
{
    if (IS_SHOW_LOG) [[unlikely]]
        LogChange(transform, transform.LocalPosition(), " localPosition -= ", engine::ToText(value));
    transform.LocalPosition(transform.LocalPosition() - value);
}

void TransformExtensions::SetLocalScale(Transform& transform, const vec3& value)
{
    if (IS_SHOW_LOG) [[unlikely]]
        LogChange(transform, transform.LocalScale(), " localScale = ", engine::ToText(value));
    transform.LocalScale(value);
}

void TransformExtensions::AddLocalScale(Transform& transform, const vec3& value)
{
    if (IS_SHOW_LOG) [[unlikely]]
        LogChange(transform, transform.LocalScale(), " localScale += ", engine::ToText(value));
    // Adds to each axis and is no factor: a scale of (2, 2, 2) plus (1, 1, 1) gives (3, 3, 3).
    transform.LocalScale(transform.LocalScale() + value);
}

void TransformExtensions::SubLocalScale(Transform& transform, const vec3& value)
{
    if (IS_SHOW_LOG) [[unlikely]]
        LogChange(transform, transform.LocalScale(), " localScale -= ", engine::ToText(value));
    transform.LocalScale(transform.LocalScale() - value);
}

void TransformExtensions::MulLocalScale(Transform& transform, float value)
{
    if (IS_SHOW_LOG) [[unlikely]]
        LogChange(transform, transform.LocalScale(), " localScale *= ", engine::Text(value));
    // One factor for all axes, which keeps the proportions: (1, 2, 1) times 2 gives (2, 4, 2).
    transform.LocalScale(transform.LocalScale() * value);
}

bool TransformExtensions::CheckLogTransform(const Transform& transform)
{
    // Matches any part of the name, with exact case, and doesn't look at the switch.
    return transform.Name().find("MainCamera") != std::string::npos;
}

std::string TransformExtensions::GetFullHierarchyPath(const Transform& transform)
{
    // Starts at the node and puts each parent in front: "/C", then "/B/C", then "/A/B/C". A root
    // gives just its own name after the slash.
    std::string path = "/" + transform.Name();
    for (const Transform* parent = transform.Parent(); parent; parent = parent->Parent())
        path = "/" + parent->Name() + path;
    return path;
}
