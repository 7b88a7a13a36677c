#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

class dtNavMesh;
class dtNavMeshQuery;
class dtQueryFilter;
class IDetourSender;
class ZoCollisioinMan;

/// Paths on the navigation mesh of the scene. The mesh has x and z swapped, which nobody but its builder notices.
/// Queries share their working memory: they belong to the main thread.
class ZoDetourMan : public engine::Watched
{
public:
    using vec3 = engine::vec3;

    // What a path query answers.
    static constexpr int DT_SUCCESS = 0;
    static constexpr int DT_ERR_NO_NEAR_START = -1;
    static constexpr int DT_ERR_NO_NEAR_END = -2;
    static constexpr int DT_ERR_NO_PATH = -3;
    static constexpr int DT_ERR_NO_MESH = -4;

    static constexpr int MAX_NODE = 4096;
    static constexpr int MAX_POLYS = 512; // of a path
    /// How far from a place a polygon is looked for.
    static constexpr vec3 DT_EXTEND{2, 4, 2};

    enum SamplePolyAreas : std::uint8_t
    {
        SAMPLE_POLYAREA_GROUND = 0,
        SAMPLE_POLYAREA_WATER = 1,
        SAMPLE_POLYAREA_ROAD = 2,
        SAMPLE_POLYAREA_DOOR = 3,
        SAMPLE_POLYAREA_GRASS = 4,
        SAMPLE_POLYAREA_JUMP = 5
    };
    enum SamplePolyFlags : std::uint16_t
    {
        SAMPLE_POLYFLAGS_WALK = 1,
        SAMPLE_POLYFLAGS_SWIM = 2,
        SAMPLE_POLYFLAGS_DOOR = 4,
        SAMPLE_POLYFLAGS_JUMP = 8,
        SAMPLE_POLYFLAGS_DISABLED = 16,
        SAMPLE_POLYFLAGS_BLOCK1 = 32,
        SAMPLE_POLYFLAGS_BLOCK2 = 64,
        SAMPLE_POLYFLAGS_BLOCK3 = 128,
        SAMPLE_POLYFLAGS_BLOCK4 = 256,
        SAMPLE_POLYFLAGS_BLOCK5 = 512,
        SAMPLE_POLYFLAGS_ALL = 65535
    };

    /// The collision map is what ProcessPolysByBrush looks at.
    explicit ZoDetourMan(ZoCollisioinMan& brushes);
    ~ZoDetourMan() override;

    /// False, and no mesh, for damaged data; a damaged tile is left out with a warning.
    bool LoadNavMesh(std::span<const std::byte> data);
    void UnLoadNavMesh();
    void OnLeave() { UnLoadNavMesh(); }

    // A sender keeps to the polygons that it may walk on; without one all are open. Extents are those of DT_EXTEND when
    // none are given.

    /// The corners of the way, without the start. One that can't reach its end leads as near to it as it gets.
    int FindStraightPath(IDetourSender* sender, const vec3& start, const vec3& end, std::vector<vec3>& nodeList,
                         const vec3* extents = nullptr);
    /// Whether the end can be reached.
    bool CheckPass(IDetourSender* sender, const vec3& start, const vec3& end, const vec3* extents = nullptr);
    /// Of the mesh below or above a place; 0 without one.
    float GetHeight(IDetourSender* sender, const vec3& point);
    bool IsPositionWalkable(IDetourSender* sender, const vec3& point);
    /// 1 for a free way, 0 for a hit, less for a failure.
    int Raycast(IDetourSender* sender, const vec3& start, const vec3& end, vec3& hitpoint);
    /// The free way along a direction, up to ten times its length.
    float RaycastDistance(IDetourSender* sender, const vec3& start, const vec3& dir);

    /// Closes the polygons that have a corner in a collision brush, or nearer than an offset, and opens all others.
    void ProcessPolysByBrush(float offset);
    /// The outlines of all polygons, or of the open ones.
    void GetNavPoints(std::vector<std::vector<vec3>>& points, bool flag) const;

    static vec3 Vector3VarneToDetour(const vec3& point) { return {point.z, point.y, point.x}; }
    static vec3 Vector3DetourToVarne(const vec3& point) { return {point.z, point.y, point.x}; }

private:
    struct Release
    {
        void operator()(dtNavMesh* mesh) const;
        void operator()(dtNavMeshQuery* query) const;
    };
    struct Ends
    {
        vec3 start, end;
        std::uint32_t startPolygon = 0, endPolygon = 0;
    };

    void ReadMesh(std::span<const std::byte> data);
    const dtQueryFilter& Filter(IDetourSender* sender) const;
    /// The polygon nearest to a place of the mesh; 0 for none.
    std::uint32_t Nearest(const vec3& point, const vec3& extents, const dtQueryFilter& filter) const;
    int FindEnds(const dtQueryFilter& filter, const vec3* extents, Ends& ends) const;
    template <class F>
    void EachTile(F&& visit) const;

    ZoCollisioinMan& mBrushes;
    std::unique_ptr<dtNavMesh, Release> mNavMesh;
    std::unique_ptr<dtNavMeshQuery, Release> mNavQuery;
    std::unique_ptr<dtQueryFilter> mFilter;
};
