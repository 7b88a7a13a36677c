/*
 * Gathers the ends and colours of lines in two parallel lists, which grow until Clear. Mesh turns
 * them into one shared mesh that it rewrites whenever there are lines, so a mesh from an earlier
 * call changes too.
 */
#include "engine/rendering/debuglines.h"

#include "engine/rendering/assets/mesh.h"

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
    mesh->Rewrite(
        [](MeshLists& lists)
        {
            lists.vertices = points;
            lists.colors = colors;
            lists.indices.resize(points.size());
            // Points are not shared: two lines give 0, 1, 2, 3, a pair for each.
            std::iota(lists.indices.begin(), lists.indices.end(), 0);
        });
    SubMesh lines = mesh->SubMesh(0);
    lines.topology = Topology::Lines;
    mesh->SubMesh(0, lines);
    return mesh;
}

void DebugLines::Clear()
{
    points.clear();
    colors.clear();
}

} // namespace engine
