#include "engine/rendering/debuglines.h"

#include "engine/rendering/mesh.h"

#include <numeric>

namespace engine
{

namespace
{

std::vector<vec3> points;
std::vector<Color> colors;

} // namespace

void DebugLines::Line(const vec3& from, const vec3& to, const Color& color)
{
    points.insert(points.end(), {from, to});
    colors.insert(colors.end(), {color, color});
}

void DebugLines::Ray(const vec3& from, const vec3& direction, const Color& color)
{
    Line(from, from + direction, color);
}

Mesh* DebugLines::Mesh()
{
    static const Ref<engine::Mesh> mesh = Make<engine::Mesh>();
    if (points.empty())
        return nullptr;
    if (mesh->Vertices() != points)
    {
        SubMesh lines;
        lines.count = static_cast<int>(points.size());
        lines.topology = Topology::Lines;
        std::vector<std::uint32_t> indices(points.size());
        std::iota(indices.begin(), indices.end(), 0);
        mesh->Vertices(points);
        mesh->Colors(colors);
        mesh->Indices(std::move(indices), {lines});
    }
    return mesh;
}

void DebugLines::Clear()
{
    points.clear();
    colors.clear();
}

} // namespace engine
