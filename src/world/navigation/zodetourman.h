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

/// Finds paths on the navigation mesh of the scene. Inside the mesh x and z are swapped; all operations here take and
/// give positions of the world. Only the main thread may call them, since they share working memory.
class ZoDetourMan : public engine::Watched
{
public:
    using vec3 = engine::vec3;

    // What FindStraightPath answers: success, or what is missing (a polygon near the start or the end, a path, the
    // mesh).
    static constexpr int DT_SUCCESS = 0;
    static constexpr int DT_ERR_NO_NEAR_START = -1;
    static constexpr int DT_ERR_NO_NEAR_END = -2;
    static constexpr int DT_ERR_NO_PATH = -3;
    static constexpr int DT_ERR_NO_MESH = -4;

    static constexpr int MAX_NODE = 4096;
    static constexpr int MAX_POLYS = 512; // the most polygons that a path can cross
    /// How far from a position a polygon is looked for, in metres to each side.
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

    /// ProcessPolysByBrush looks for obstacles in this collision map.
    explicit ZoDetourMan(ZoCollisioinMan& brushes);
    ~ZoDetourMan() override;

    /// Loads a mesh in place of the earlier one. False, and no mesh, for damaged data; a damaged tile is left out with
    /// a warning.
    bool LoadNavMesh(std::span<const std::byte> data);
    void UnLoadNavMesh();
    void OnLeave() { UnLoadNavMesh(); }

    // In all queries the way keeps to the polygons that the sender may walk on; without a sender all are open.
    // `extents` tells how far from start and end a polygon is looked for; DT_EXTEND when it is null.

    /// Finds the corners of the shortest way, without the start, and answers DT_SUCCESS or one of the DT_ERR codes.
    /// When the end cannot be reached, the way leads as near to it as possible.
    int FindStraightPath(IDetourSender* sender, const vec3& start, const vec3& end, std::vector<vec3>& nodeList,
                         const vec3* extents = nullptr);
    /// Whether there is a way from start to end.
    bool CheckPass(IDetourSender* sender, const vec3& start, const vec3& end, const vec3* extents = nullptr);
    /// The height of the mesh below or above a position; 0 when there is no mesh.
    float GetHeight(IDetourSender* sender, const vec3& point);
    /// Whether there is an open polygon near the position.
    bool IsPositionWalkable(IDetourSender* sender, const vec3& point);
    /// Looks along a straight line over the mesh. 1: the way is free; 0: it is blocked at `hitpoint`; below 0: there is
    /// no mesh near the start, or the end is not a number.
    int Raycast(IDetourSender* sender, const vec3& start, const vec3& end, vec3& hitpoint);
    /// How far one can go from `start` along a direction, at most ten times the length of `dir`. 0 where there is no
    /// mesh.
    float RaycastDistance(IDetourSender* sender, const vec3& start, const vec3& dir);

    /// Closes every polygon that has a corner in a collision brush, or less than the offset away from one, and opens
    /// all others. To be called when obstacles have come or gone.
    void ProcessPolysByBrush(float offset);
    /// The outlines of all polygons; with `flag`, only of the open ones.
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
    /// The polygon nearest to a position of the mesh; 0 for none.
    std::uint32_t Nearest(const vec3& point, const vec3& extents, const dtQueryFilter& filter) const;
    int FindEnds(const dtQueryFilter& filter, const vec3* extents, Ends& ends) const;
    template <class F>
    void EachTile(F&& visit) const;

    ZoCollisioinMan& mBrushes;
    std::unique_ptr<dtNavMesh, Release> mNavMesh;
    std::unique_ptr<dtNavMeshQuery, Release> mNavQuery;
    std::unique_ptr<dtQueryFilter> mFilter;
};
