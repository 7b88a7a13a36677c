#pragma once

#include "engine/core/math.h"

#include <string>

namespace engine
{
class Transform;
}

/// Moves and scales nodes. The client does it through here, so that one switch can log every change made to a node
/// whose name contains "MainCamera".
class TransformExtensions
{
public:
    using Transform = engine::Transform;
    using vec3 = engine::vec3;

    static inline bool IS_SHOW_LOG = false;

    static void SetPosition(Transform& transform, const vec3& value);
    static void AddPosition(Transform& transform, const vec3& value);
    static void SubPosition(Transform& transform, const vec3& value);
    static void SetLocalPosition(Transform& transform, const vec3& value);
    static void AddLocalPosition(Transform& transform, const vec3& value);
    static void SubLocalPosition(Transform& transform, const vec3& value);
    static void SetLocalScale(Transform& transform, const vec3& value);
    static void AddLocalScale(Transform& transform, const vec3& value);
    static void SubLocalScale(Transform& transform, const vec3& value);
    static void MulLocalScale(Transform& transform, float value);

    static bool CheckLogTransform(const Transform& transform);
    /// The path of a node from its root on, such as "/A/B/C".
    static std::string GetFullHierarchyPath(const Transform& transform);
};
