#pragma once

#include "engine/core/math.h"

#include <map>
#include <vector>

namespace engine
{

/// A widget's quads, four entries of each list for one.
struct UIGeometry
{
    std::vector<vec3> verts; // around the widget's node
    std::vector<vec2> uvs;
    std::vector<Color> cols;
    std::vector<vec3> panelVerts; // the same around the panel's node

    void Clear();
    /// The number of whole quads that all lists have.
    std::size_t QuadCount() const;
    void ApplyTransform(const mat4& localToPanel);
};

/// Spare lists, by capacity.
class CachedGeometries
{
public:
    /// Each list is swapped for an empty spare one that is large enough, or else grows to that size.
    static void PullFromCachedGeometries(int vertexCount, UIGeometry& geometry);
    /// Leaves the geometry empty.
    static void PushToCachedGeometries(UIGeometry& geometry);

    template <class T>
    using Spares = std::multimap<std::size_t, std::vector<T>>;

private:
    static inline Spares<vec2> cachedListsOfVector2List;
    static inline Spares<vec3> cachedListsOfVector3List;
    static inline Spares<Color> cachedListsOfColorList;
};

} // namespace engine
