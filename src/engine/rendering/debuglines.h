#pragma once

#include "engine/core/math.h"

namespace engine
{

class Mesh;

/// Lines in the world that are shown for one frame, by the cameras that draw to the screen.
class DebugLines
{
public:
    static void Line(const vec3& from, const vec3& to, const Color& color = WHITE);
    static void Ray(const vec3& from, const vec3& direction, const Color& color = WHITE);

    /// All lines as a mesh; null when there are none.
    static engine::Mesh* Mesh();
    static void Clear();
};

} // namespace engine
