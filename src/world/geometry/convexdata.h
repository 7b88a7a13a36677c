#pragma once

#include "engine/core/counted.h"
#include "world/debug/zodebugmeshrender.h"
#include "world/geometry/aabb.h"
#include "world/geometry/halfspace.h"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

class ConvexData;
class OBB;
struct CYLINDER;
class ZoEditTextFile;
class ZoTextFile;

/// Where a hull stands. Only tools use it.
struct ConvexTrasformInfo
{
    engine::vec3 Translate{0};
    engine::quat Quaternion = engine::IDENTITY;
    engine::vec3 Scale{0};
};

/// A face of a convex hull: its plane with the normal pointing out, and the hull's vertices around it,
/// counter-clockwise. Each edge has a plane of its own, at right angles to the face, whose normal points away from it.
class CovFace : public HalfSpace
{
public:
    /// A vertex, and the plane of the edge from it to the next vertex.
    struct Element
    {
        std::int32_t VID = 0;
        HalfSpace Edge;
    };

    CovFace() = default;
    explicit CovFace(const HalfSpace& plane) : HalfSpace(plane) {}

    void SetHS(const HalfSpace& plane) { static_cast<HalfSpace&>(*this) = plane; }
    using HalfSpace::Set;
    void Set(const CovFace& src) { *this = src; }
    // Each of these empties its list and makes room for this many items. Vertices and edge planes share one list.
    void SetVIDNum(int num);
    void SetEdgeHSNum(int num) { SetVIDNum(num); }
    void SetExtraHSNum(int num);
    void AddElement(int vid, const HalfSpace& edge) { mLstElements.push_back({vid, edge}); }
    /// Adds a plane that cuts off the space beyond an acute corner. Such planes are not stored in files.
    void AddExtraHS(const HalfSpace& plane) { mLstExtraHSs.push_back(plane); }

    int GetVNum() const { return static_cast<int>(mLstElements.size()); }
    int GetEdgeNum() const { return GetVNum(); }
    int GetVID(int i) const { return mLstElements.at(i).VID; }
    const HalfSpace& GetEdgeHalfSpace(int eid) const { return mLstElements.at(eid).Edge; }
    int GetExtraHSNum() const { return static_cast<int>(mLstExtraHSs.size()); }
    const HalfSpace& GetExtraHalfSpace(int id) const { return mLstExtraHSs.at(id); }
    const std::vector<Element>& Elements() const { return mLstElements; }

    /// The edge plane or extra plane nearest to a point; null when the point is more than 1000 away from all.
    const HalfSpace* GetNearestHS(const engine::vec3& point) const;
    /// Whether a point in the plane of the face lies within the face, or less than the offset outside its edges.
    bool IsWithinEdges(const engine::vec3& point, float offset) const;
    /// Adds an extra plane at every acute corner.
    void ComputeExtraHS(const ConvexData& hull);

    void Transform(const engine::mat4& matrix);
    /// Mirrors the face. The vertices then run the other way round; the edge planes keep their order.
    void MirrorTransform(MIRROR_TYPE kind);
    void Reset() { *this = CovFace(); }

    /// Sets which corners count as acute: those where the dot product of the two edge normals is below this.
    static void SetAngleAcuteThresh(float value) { sAngleAcuteThresh = value; }

    void Describe(engine::Fields& f);
    // Reads and writes the face's lines in the text file of its hull.
    bool EditSave(ZoEditTextFile* file);
    bool EditLoad(ZoEditTextFile* file);
    bool Save(ZoTextFile* file) const;

private:
    static inline float sAngleAcuteThresh = 0;

    std::vector<Element> mLstElements;
    std::vector<HalfSpace> mLstExtraHSs;
};

/// A convex hull: vertices and faces. A point is inside when it is outside none of the faces.
class ConvexData : public engine::Counted
{
public:
    // Flags of a hull. A trace names flags too, and passes over every hull that has one of them.
    static constexpr std::uint32_t CHFLAG_BAD_DETOUR_FIT = 1;
    static constexpr std::uint32_t CHFLAG_BLOCK_NPC = 2;
    static constexpr std::uint32_t CHFLAG_SKIP_MOVETRACE = 4;
    static constexpr std::uint32_t CHFLAG_SKIP_RAYTRACE = 8;
    static constexpr std::uint32_t CHFLAG_SKIP_CAMTRACE = 16;

    static constexpr float VERT_VALUE_MAX = 100000;

    enum Overlap
    {
        SEPARATE = 0,
        INTERSECTING = 1,
        THIS_INSIDE = 2,
        OTHER_INSIDE = 3
    };

    std::uint32_t Flags() const { return mFlags; }
    void Flags(std::uint32_t value) { mFlags = value; }
    void SetBadFitFlag(bool on);
    bool IsBadFit() const { return mFlags & CHFLAG_BAD_DETOUR_FIT; }

    void Set(const ConvexData& src) { *this = src; }
    engine::Ref<ConvexData> Clone() const { return engine::Make<ConvexData>(*this); }
    /// Takes away vertices and faces; the flags stay.
    void Clear();
    void Reset() { *this = ConvexData(); }
    void AddVertex(const engine::vec3& vertex);
    void AddFace(const CovFace& face) { mLstCovFace.push_back(face); }
    /// Adds a face around these vertices of the hull and computes its edge planes.
    void AddFace(const HalfSpace& plane, std::span<const int> vids);

    // These replace the hull by another shape. False, and no change, when the shape has no volume.
    void Import(const OBB& obb);
    bool Import(const std::array<engine::vec3, 3>& triangle, float fThickness);
    /// Makes a prism around the cylinder, with this many side faces.
    bool Import(const CYLINDER& cylinder, int nbFaceInSide);
    /// Makes a prism. The points come in pairs, the upper one first, and run around the lower face. The caller sets the
    /// planes of the two faces; their corners are filled in.
    bool CreateConvexHullData(std::span<const engine::vec3> vertBuf, CovFace& faceTop, CovFace& faceBottom);

    int GetVertexNum() const { return static_cast<int>(mLstVertices.size()); }
    int GetFaceNum() const { return static_cast<int>(mLstCovFace.size()); }
    const engine::vec3& GetVertex(int vid) const { return mLstVertices.at(vid); }
    const CovFace& GetFace(int fid) const { return mLstCovFace.at(fid); }
    const std::vector<engine::vec3>& Vertices() const { return mLstVertices; }
    const std::vector<CovFace>& Faces() const { return mLstCovFace; }

    bool IsEmpty() const { return mLstCovFace.empty() || mLstVertices.size() < 2; }
    /// The box around the vertices, a little wider than they need. False with fewer than two vertices.
    bool GetAABB(AABB& box) const;
    const AABB& GetAABB() const;
    /// The face on the other side of the edge between two vertices, whichever comes first; null when there is none.
    const CovFace* GetNeighborFace(const CovFace& face, int vid1, int vid2) const;
    /// Whether the hull looks as if it was made with care. A vertex that lies exactly on a coordinate plane fails it
    /// too.
    bool IsValidte() const;
    /// How the two hulls lie to each other.
    Overlap ConvexHullOverlapTest(const ConvexData& another) const;

    void Transform(const engine::mat4& matrix);
    void MirrorTransform(MIRROR_TYPE kind);
    void ComputeFaceExtraHS();

    // Shows the hull in the running scene.
    void DebugRender(bool on);
    void ClearDebugRender() { mDebugRender.Clear(); }
    void Update();
    ZoDebugMeshRender* GetDebugRender() const { return mDebugRender.Get(); }

    /// Reading throws when a face names a vertex that the hull does not have.
    void Describe(engine::Fields& f);
    // The text form for editors. A missing value is logged and read as 0. Impossible counts and ids give an empty hull.
    bool EditSave(ZoEditTextFile* file);
    bool EditLoad(ZoEditTextFile* file);
    /// Writes the hull as text for people to read. No call reads it back.
    bool Save(ZoTextFile* file) const;

private:
    void AddCorners(CovFace& face, std::span<const int> vids) const;
    void BuildAABB() const;
    void CheckVertexIds();

    std::uint32_t mFlags = 0;
    std::vector<engine::vec3> mLstVertices;
    std::vector<CovFace> mLstCovFace;
    mutable AABB mAABB;
    mutable bool mAABBDirty = false;
    OwnDrawing<ZoDebugMeshRender> mDebugRender;
};

/// The outline of an obstacle as seen from above.
class Obstruct2D : public ConvexData
{
};
