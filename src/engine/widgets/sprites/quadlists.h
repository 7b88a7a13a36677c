#pragma once

#include "engine/widgets/area.h"

#include <vector>

namespace engine
{

/// The three lists to which a widget's quads are added. The corners are in the order bottom left, top left, top right,
/// bottom right.
struct QuadLists
{
    std::vector<vec3>& verts;
    std::vector<vec2>& uvs;
    std::vector<Color>& cols;

    /// Adds a quad without colours, which the caller has to add.
    void Add(const vec4& area, const vec4& uv) const
    {
        verts.insert(verts.end(), {{area.x, area.y, 0}, {area.x, area.w, 0}, {area.z, area.w, 0}, {area.z, area.y, 0}});
        uvs.insert(uvs.end(), {{uv.x, uv.y}, {uv.x, uv.w}, {uv.z, uv.w}, {uv.z, uv.y}});
    }
    void Add(const vec4& area, const vec4& uv, const Color& color) const
    {
        Add(area, uv);
        cols.insert(cols.end(), 4, color);
    }
};

/// The part of an area between these fractions of its width and height.
inline vec4 PartOf(const vec4& area, const vec4& fractions)
{
    const vec2 low = LowOf(area), size = HighOf(area) - low;
    return {low + size * LowOf(fractions), low + size * HighOf(fractions)};
}

} // namespace engine
