#pragma once

#include "engine/core/math.h"

namespace engine
{
struct GuiStyle;
class Transform;
} // namespace engine

/// Conversions of space for scripts.
class ZoVarneUtil
{
public:
    /// Turns and scales an offset as the transform does. Without a transform it stays as it is.
    static engine::vec3 StelletMatrixMultiply(const engine::Transform* transform, const engine::vec3& offset);
    static void SetGUIStateStyleTextColor(engine::GuiStyle* style, const engine::Color& color);
    /// The rotation that looks along `forward` with its top towards `up`, as the four numbers of a quaternion.
    static void LookRotation(float forwardX, float forwardY, float forwardZ, float upX, float upY, float upZ, float& x,
                             float& y, float& z, float& w);
};
