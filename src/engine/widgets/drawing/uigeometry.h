#pragma once

#include "engine/core/math.h"

#include <map>
#include <vector>

namespace engine
{

/// A widget's quads. Each one has four entries in every list.
struct UIGeometry
{
    std::vector<vec3> verts; // in the space of the widget's node
    std::vector<vec2> uvs;
    std::vector<Color> cols;
    std::vector<vec3> panelVerts; // in the space of the panel's node

    void Clear();
    /// The number of quads that are complete in all lists.
    std::size_t QuadCount() const;
    void ApplyTransform(const mat4& localToPanel);
};

/// Keeps the memory of unused lists for later widgets.
class CachedGeometries
{
public:
    /// Gives the geometry empty lists with room for that many vertices.
    static void PullFromCachedGeometries(int vertexCount, UIGeometry& geometry);
    /// Takes the memory of the geometry's lists, which are empty afterwards.
    static void PushToCachedGeometries(UIGeometry& geometry);

    template <class T>
    using Spares = std::multimap<std::size_t, std::vector<T>>;

private:
    static inline Spares<vec2> cachedListsOfVector2List;
    static inline Spares<vec3> cachedListsOfVector3List;
    static inline Spares<Color> cachedListsOfColorList;
};

} // namespace engine
