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

/// Where a hull stands, for tools.
struct ConvexTrasformInfo
{
    engine::vec3 Translate{0};
    engine::quat Quaternion = engine::IDENTITY;
    engine::vec3 Scale{0};
};

/// A face of a convex hull: its plane with the normal pointing out, and the hull's vertices around it,
/// counter-clockwise. Each edge has a plane that stands on the face and points away from it.
class CovFace : public HalfSpace
{
public:
    /// The edge from this vertex to the next.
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
    // Each empties its list and makes room for so many. A vertex and the plane of its edge go together.
    void SetVIDNum(int num);
    void SetEdgeHSNum(int num) { SetVIDNum(num); }
    void SetExtraHSNum(int num);
    void AddElement(int vid, const HalfSpace& edge) { mLstElements.push_back({vid, edge}); }
    /// A plane that cuts the space beyond an acute corner; not stored.
    void AddExtraHS(const HalfSpace& plane) { mLstExtraHSs.push_back(plane); }

    int GetVNum() const { return static_cast<int>(mLstElements.size()); }
    int GetEdgeNum() const { return GetVNum(); }
    int GetVID(int i) const { return mLstElements.at(i).VID; }
    const HalfSpace& GetEdgeHalfSpace(int eid) const { return mLstElements.at(eid).Edge; }
    int GetExtraHSNum() const { return static_cast<int>(mLstExtraHSs.size()); }
    const HalfSpace& GetExtraHalfSpace(int id) const { return mLstExtraHSs.at(id); }
    const std::vector<Element>& Elements() const { return mLstElements; }

    /// The edge or extra plane nearest to a point; none within 1000.
    const HalfSpace* GetNearestHS(const engine::vec3& point) const;
    /// Whether a point of the face's plane lies within the face grown by an offset.
    bool IsWithinEdges(const engine::vec3& point, float offset) const;
    /// Adds an extra plane at every acute corner.
    void ComputeExtraHS(const ConvexData& hull);

    void Transform(const engine::mat4& matrix);
    /// Turns the vertices around too. The edge planes keep their order.
    void MirrorTransform(MIRROR_TYPE kind);
    void Reset() { *this = CovFace(); }

    /// A corner is acute when the product of its edge normals is below this.
    static void SetAngleAcuteThresh(float value) { sAngleAcuteThresh = value; }

    void Describe(engine::Fields& f);
    // Its lines among those of the hull.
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
    // Flags. Traces pass over the hulls that share a flag with what they check.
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
    /// Empties the hull and keeps its flags.
    void Clear();
    void Reset() { *this = ConvexData(); }
    void AddVertex(const engine::vec3& vertex);
    void AddFace(const CovFace& face) { mLstCovFace.push_back(face); }
    /// A face around vertices of the hull, with its edge planes.
    void AddFace(const HalfSpace& plane, std::span<const int> vids);

    // In place of what the hull holds; false, and no change, for a shape without volume.
    void Import(const OBB& obb);
    bool Import(const std::array<engine::vec3, 3>& triangle, float fThickness);
    /// A prism around the cylinder.
    bool Import(const CYLINDER& cylinder, int nbFaceInSide);
    /// A prism over points in pairs, the upper one first, that run around the lower face. The two faces bring their
    /// planes and get their corners.
    bool CreateConvexHullData(std::span<const engine::vec3> vertBuf, CovFace& faceTop, CovFace& faceBottom);

    int GetVertexNum() const { return static_cast<int>(mLstVertices.size()); }
    int GetFaceNum() const { return static_cast<int>(mLstCovFace.size()); }
    const engine::vec3& GetVertex(int vid) const { return mLstVertices.at(vid); }
    const CovFace& GetFace(int fid) const { return mLstCovFace.at(fid); }
    const std::vector<engine::vec3>& Vertices() const { return mLstVertices; }
    const std::vector<CovFace>& Faces() const { return mLstCovFace; }

    bool IsEmpty() const { return mLstCovFace.empty() || mLstVertices.size() < 2; }
    /// The box of the vertices, a little wider. False with fewer than two vertices.
    bool GetAABB(AABB& box) const;
    const AABB& GetAABB() const;
    /// The other face with this edge, in either direction; null when there is none.
    const CovFace* GetNeighborFace(const CovFace& face, int vid1, int vid2) const;
    /// Tells a hull made with care from others; a vertex on a coordinate plane fails it too.
    bool IsValidte() const;
    Overlap ConvexHullOverlapTest(const ConvexData& another) const;

    void Transform(const engine::mat4& matrix);
    void MirrorTransform(MIRROR_TYPE kind);
    void ComputeFaceExtraHS();

    // Shows the hull in the running scene.
    void DebugRender(bool on);
    void ClearDebugRender() { mDebugRender.Clear(); }
    void Update();
    ZoDebugMeshRender* GetDebugRender() const { return mDebugRender.Get(); }

    /// A reader throws for a face with vertices that the hull does not have.
    void Describe(engine::Fields& f);
    // The form for editors. A missing value is logged and reads 0; counts and ids that can't be true give an empty
    // hull.
    bool EditSave(ZoEditTextFile* file);
    bool EditLoad(ZoEditTextFile* file);
    /// To look at.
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

/// An obstacle as seen from above.
class Obstruct2D : public ConvexData
{
};
