/*
 * Holds a widget's quads and moves them into the panel's space, and recycles the memory of the
 * lists. Spare lists are sorted by capacity: a pull takes one that is large enough, and a push
 * files it again. The vertices of both spaces share one store, as they have the same type.
 */
#include "engine/widgets/drawing/uigeometry.h"

#include "script/hook.h"

#include <algorithm>
#include <utility>

namespace engine
{

namespace
{

template <class T>
void PullList(CachedGeometries::Spares<T>& spares, std::size_t count, std::vector<T>& list)
{
    // Finds the smallest spare that is large enough: with spares of 64 and 256, a request for 100
    // takes the one of 256.
    const auto spare = spares.lower_bound(count);
    if (spare == spares.end())
        return list.reserve(count);
    list = std::move(spares.extract(spare).mapped());
    list.clear();
}

template <class T>
void PushList(CachedGeometries::Spares<T>& spares, std::vector<T>& list)
{
    // A list without memory is not worth keeping. The capacity is read before the list is emptied,
    // since it becomes the key.
    if (const std::size_t capacity = list.capacity())
        spares.emplace(capacity, std::exchange(list, {}));
}

} // namespace

void UIGeometry::Clear()
{
    verts.clear();
    uvs.clear();
    cols.clear();
    panelVerts.clear();
}

std::size_t UIGeometry::QuadCount() const
{
    // An incomplete quad doesn't count: 8 positions, 8 coordinates and 6 colours give 6 / 4 = 1.
    return std::min({panelVerts.size(), uvs.size(), cols.size()}) / 4;
}

void UIGeometry::ApplyTransform(const mat4& localToPanel)
{
    // The columns are the images of the axes and the origin. The bottom row is ignored, so the
    // matrix must not contain a perspective.
    const vec3 x = localToPanel[0], y = localToPanel[1], z = localToPanel[2], origin = localToPanel[3];
    // The result is a copy: after a change to the vertices this has to run again.
    panelVerts.resize(verts.size());
    std::ranges::transform(verts, panelVerts.begin(),
                           [&](const vec3& v) { return origin + x * v.x + y * v.y + z * v.z; });
}

void CachedGeometries::PullFromCachedGeometries(int vertexCount, UIGeometry& geometry)
{
    HOOK_VOID(vertexCount, geometry);
    const auto count = static_cast<std::size_t>(std::max(vertexCount, 0));
    PullList(cachedListsOfVector3List, count, geometry.verts);
    PullList(cachedListsOfVector2List, count, geometry.uvs);
    PullList(cachedListsOfColorList, count, geometry.cols);
    PullList(cachedListsOfVector3List, count, geometry.panelVerts);
}

void CachedGeometries::PushToCachedGeometries(UIGeometry& geometry)
{
    HOOK_VOID(geometry);
    PushList(cachedListsOfVector3List, geometry.verts);
    PushList(cachedListsOfVector2List, geometry.uvs);
    PushList(cachedListsOfColorList, geometry.cols);
    PushList(cachedListsOfVector3List, geometry.panelVerts);
}

} // namespace engine
