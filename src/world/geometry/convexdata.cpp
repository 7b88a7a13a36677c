#include "world/geometry/convexdata.h"

#include "diagnostics/zomathutil.h"
#include "engine/services/text.h"
#include "foundation/recordtext.h"
#include "world/collision/checkedlist.h"
#include "world/collision/zocollisionutil.h"
#include "world/geometry/obb.h"
#include "world/geometry/solids.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>
#include <stdexcept>

using engine::mat4;
using engine::Text;
using engine::vec3;

namespace
{

constexpr char TEXT_HEAD[] = "=========Convex_Data_Start=========";

/// 1: all vertices lie outside the hull, 0: none does, -1: some do.
int Outside(const ConvexData& vertices, const ConvexData& hull)
{
    const auto outside = std::ranges::count_if(vertices.Vertices(), [&](const vec3& v)
                                               { return ZoCollisionUtil::IsVertexOutsideCH(v, hull); });
    return outside == 0 ? 0 : outside == vertices.GetVertexNum() ? 1 : -1;
}

bool DoEdgesMeet(const ConvexData& edges, const ConvexData& hull)
{
    const CovFace* face = nullptr;
    vec3 position;
    float fraction;
    for (const CovFace& around : edges.Faces())
        for (int i = 0; i < around.GetVNum(); ++i)
        {
            const vec3& a = edges.GetVertex(around.GetVID(i));
            const vec3& b = edges.GetVertex(around.GetVID((i + 1) % around.GetVNum()));
            if (ZoCollisionUtil::RayIntersectWithCH(a, b - a, hull, face, position, fraction))
                return true;
        }
    return false;
}

} // namespace

const HalfSpace* CovFace::GetNearestHS(const vec3& point) const
{
    const HalfSpace* nearest = nullptr;
    float least = 1000;
    const auto consider = [&](const HalfSpace& plane)
    {
        const float distance = std::abs(plane.Dist2Plane(point));
        if (distance < least)
            least = distance, nearest = &plane;
    };
    for (const Element& element : mLstElements)
        consider(element.Edge);
    for (const HalfSpace& plane : mLstExtraHSs)
        consider(plane);
    return nearest;
}

bool CovFace::IsWithinEdges(const vec3& point, float offset) const
{
    const float reach = offset + DistThresh();
    return std::ranges::none_of(mLstElements, [&](const Element& e) { return e.Edge.Dist2Plane(point) > reach; }) &&
           std::ranges::none_of(mLstExtraHSs, [&](const HalfSpace& hs) { return hs.Dist2Plane(point) > reach; });
}

void CovFace::ComputeExtraHS(const ConvexData& hull)
{
    for (std::size_t i = 0; i < mLstElements.size(); ++i)
    {
        const Element &before = mLstElements[i], &after = mLstElements[(i + 1) % mLstElements.size()];
        if (glm::dot(before.Edge.Normal(), after.Edge.Normal()) >= sAngleAcuteThresh)
            continue;
        // The point of the face's plane that lies 1 outside both edges: the new plane faces it at the corner.
        vec3 beyond;
        if (!CommonPoint({before.Edge.Normal(), before.Edge.Dist() + 1}, {after.Edge.Normal(), after.Edge.Dist() + 1},
                         *this, beyond))
            continue;
        const vec3& corner = hull.GetVertex(after.VID);
        HalfSpace plane;
        plane.SetNV(beyond - corner, corner);
        mLstExtraHSs.push_back(plane);
    }
}

void CovFace::Transform(const mat4& matrix)
{
    const HalfSpace before = *this;
    HalfSpace::Transform(matrix);
    const auto carry = [&](HalfSpace& plane)
    {
        const vec3 onBoth = before.Normal() * before.Dist() + plane.Normal() * plane.Dist();
        plane.Transform(matrix);
        // Unequal scales tilt the plane: stand it upright on the face again.
        plane.SetNV(plane.Normal() - Normal() * glm::dot(Normal(), plane.Normal()),
                    engine::TransformPoint(matrix, onBoth));
    };
    for (Element& element : mLstElements)
        carry(element.Edge);
    for (HalfSpace& plane : mLstExtraHSs)
        carry(plane);
}

void CovFace::MirrorTransform(MIRROR_TYPE kind)
{
    HalfSpace::MirrorTransform(kind);
    for (Element& element : mLstElements)
        element.Edge.MirrorTransform(kind);
    for (HalfSpace& plane : mLstExtraHSs)
        plane.MirrorTransform(kind);
    for (std::size_t i = 0, j = mLstElements.size(); i + 1 < j; ++i)
        std::swap(mLstElements[i].VID, mLstElements[--j].VID);
}

void CovFace::Describe(engine::Fields& f)
{
    const auto describePlane = [&](const char* normalName, const char* distName, HalfSpace& plane)
    {
        vec3 normal = plane.Normal();
        float dist = plane.Dist();
        f(normalName, normal);
        f(distName, dist);
        plane = {normal, dist};
    };
    describePlane("FaceNormal", "FaceDist", *this);
    CheckedList(f, "FaceEleNum", mLstElements,
                [&](Element& element)
                {
                    f("FaceEleVid", element.VID);
                    describePlane("FaceEleNormal", "FaceEleDist", element.Edge);
                });
}

void ConvexData::SetBadFitFlag(bool on)
{
    mFlags = on ? mFlags | CHFLAG_BAD_DETOUR_FIT : mFlags & ~CHFLAG_BAD_DETOUR_FIT;
}

void ConvexData::Clear()
{
    mLstVertices.clear();
    mLstCovFace.clear();
    mAABBDirty = true;
    ClearDebugRender();
}

void ConvexData::AddVertex(const vec3& vertex)
{
    mLstVertices.push_back(vertex);
    mAABBDirty = true;
}

void ConvexData::AddFace(const HalfSpace& plane, std::span<const int> vids)
{
    CovFace face(plane);
    for (std::size_t i = 0; i < vids.size(); ++i)
    {
        const vec3 &a = GetVertex(vids[i]), &b = GetVertex(vids[(i + 1) % vids.size()]);
        face.AddElement(vids[i], HalfSpace(a, b, b + plane.Normal()));
    }
    AddFace(face);
}

void ConvexData::Import(const OBB& obb)
{
    Clear();
    for (const vec3& corner : obb.Corners())
        AddVertex(corner);

    enum Side
    {
        RIGHT,
        LEFT,
        UPPER,
        LOWER,
        FRONT,
        BACK
    };
    std::array<HalfSpace, 6> planes;
    planes[RIGHT].SetNV(obb.XAxis, obb.Center + obb.ExtX);
    planes[LEFT].SetNV(-obb.XAxis, obb.Center - obb.ExtX);
    planes[UPPER].SetNV(obb.YAxis, obb.Center + obb.ExtY);
    planes[LOWER].SetNV(-obb.YAxis, obb.Center - obb.ExtY);
    planes[FRONT].SetNV(obb.ZAxis, obb.Center + obb.ExtZ);
    planes[BACK].SetNV(-obb.ZAxis, obb.Center - obb.ExtZ);

    struct Around
    {
        int vids[4];
        Side neighbours[4]; // across the edge that starts at the vertex
    };
    static constexpr Around FACES[6] = {
        {{2, 1, 5, 6}, {UPPER, FRONT, LOWER, BACK}}, {{0, 3, 7, 4}, {UPPER, BACK, LOWER, FRONT}},
        {{0, 1, 2, 3}, {FRONT, RIGHT, BACK, LEFT}},  {{6, 5, 4, 7}, {RIGHT, FRONT, LEFT, BACK}},
        {{1, 0, 4, 5}, {UPPER, LEFT, LOWER, RIGHT}}, {{3, 2, 6, 7}, {UPPER, RIGHT, LOWER, LEFT}}};
    for (int side = 0; side < 6; ++side)
    {
        CovFace face(planes[side]);
        for (int i = 0; i < 4; ++i)
            face.AddElement(FACES[side].vids[i], planes[FACES[side].neighbours[i]]);
        AddFace(face);
    }
}

bool ConvexData::Import(const std::array<vec3, 3>& triangle, float fThickness)
{
    const auto& [p0, p1, p2] = triangle;
    vec3 normal = glm::cross(p1 - p0, p0 - p2);
    if (std::abs(fThickness) < 0.0001f || ZoMathUtil::Normalize(normal) < 0.00001f)
        return false;
    const vec3 up = normal * (std::abs(fThickness) / 2);
    return CreateConvexHullData(std::array{p0 + up, p0 - up, p1 + up, p1 - up, p2 + up, p2 - up},
                                {normal, glm::dot(normal, p0 + up)}, {-normal, -glm::dot(normal, p0 - up)});
}

bool ConvexData::Import(const CYLINDER& cylinder, int nbFaceInSide)
{
    if (nbFaceInSide < 3)
        return false;
    const float step = 2 * std::numbers::pi_v<float> / static_cast<float>(nbFaceInSide);
    const float radius = cylinder.Radius / std::cos(step / 2); // the sides touch the circle
    const vec3 up = cylinder.AxisY * cylinder.HalfLen;
    std::vector<vec3> points;
    for (int i = 0; i < nbFaceInSide; ++i)
    {
        const float angle = step * static_cast<float>(i);
        const vec3 point =
            cylinder.Center + (cylinder.AxisX * std::sin(angle) - cylinder.AxisZ * std::cos(angle)) * radius;
        points.push_back(point + up);
        points.push_back(point - up);
    }
    HalfSpace top, bottom;
    top.SetNV(cylinder.AxisY, cylinder.Center + up);
    bottom.SetNV(-cylinder.AxisY, cylinder.Center - up);
    return CreateConvexHullData(points, top, bottom);
}

bool ConvexData::CreateConvexHullData(std::span<const vec3> vertBuf, const HalfSpace& top, const HalfSpace& bottom)
{
    if (vertBuf.empty())
        return false;
    Clear();
    for (const vec3& vertex : vertBuf)
        AddVertex(vertex);

    const int pairs = static_cast<int>(vertBuf.size()) / 2;
    std::vector<int> upper, lower;
    for (int i = 0; i < pairs; ++i)
    {
        const int next = (i + 1) % pairs;
        const std::array side{2 * i, 2 * next, 2 * next + 1, 2 * i + 1};
        AddFace(HalfSpace(vertBuf[side[0]], vertBuf[side[1]], vertBuf[side[2]]), side);
        lower.push_back(2 * i + 1);
        upper.push_back(2 * (pairs - 1 - i));
    }
    AddFace(top, upper);
    AddFace(bottom, lower);
    return true;
}

bool ConvexData::GetAABB(AABB& box) const
{
    if (mLstVertices.size() < 2)
        return false;
    box = GetAABB();
    return true;
}

const AABB& ConvexData::GetAABB() const
{
    if (std::exchange(mAABBDirty, false))
    {
        mAABB.Build(mLstVertices);
        mAABB.Extend(AABB::Epsilon());
    }
    return mAABB;
}

const CovFace* ConvexData::GetNeighborFace(const CovFace& face, int vid1, int vid2) const
{
    for (const CovFace& other : mLstCovFace)
    {
        if (&other == &face)
            continue;
        const std::vector<CovFace::Element>& around = other.Elements();
        for (std::size_t i = 0; i < around.size(); ++i)
        {
            const int a = around[i].VID, b = around[(i + 1) % around.size()].VID;
            if ((a == vid1 && b == vid2) || (a == vid2 && b == vid1))
                return &other;
        }
    }
    return nullptr;
}

bool ConvexData::IsValidte() const
{
    const auto isFit = [](float value) { return std::abs(value) >= 0.00001f && std::abs(value) <= VERT_VALUE_MAX; };
    return std::ranges::all_of(mLstVertices, [&](const vec3& v) { return isFit(v.x) && isFit(v.y) && isFit(v.z); }) &&
           std::ranges::all_of(mLstCovFace,
                               [](const CovFace& f) { return glm::dot(f.Normal(), f.Normal()) >= 0.0001f; });
}

void ConvexData::Transform(const mat4& matrix)
{
    for (vec3& vertex : mLstVertices)
        vertex = engine::TransformPoint(matrix, vertex);
    for (CovFace& face : mLstCovFace)
        face.Transform(matrix);
    mAABBDirty = true;
}

void ConvexData::MirrorTransform(MIRROR_TYPE kind)
{
    for (vec3& vertex : mLstVertices)
        Mirror(vertex, kind);
    for (CovFace& face : mLstCovFace)
        face.MirrorTransform(kind);
    mAABBDirty = true;
}

ConvexData::Overlap ConvexData::ConvexHullOverlapTest(const ConvexData& another) const
{
    const AABB &box = GetAABB(), &other = another.GetAABB();
    if (!ZoCollisionUtil::AABBAABBOverlap(box.Center(), box.Extents(), other.Center(), other.Extents()))
        return SEPARATE;
    const int mine = Outside(*this, another);
    if (mine <= 0)
        return mine == 0 ? THIS_INSIDE : INTERSECTING;
    const int others = Outside(another, *this);
    if (others <= 0)
        return others == 0 ? OTHER_INSIDE : INTERSECTING;
    return DoEdgesMeet(*this, another) || DoEdgesMeet(another, *this) ? INTERSECTING : SEPARATE;
}

void ConvexData::ComputeFaceExtraHS()
{
    for (CovFace& face : mLstCovFace)
        face.ComputeExtraHS(*this);
}

void ConvexData::Describe(engine::Fields& f)
{
    f("ConvexFlag", mFlags);
    CheckedList(f, "VertexNum", mLstVertices, [&](vec3& vertex) { f("Vertex", vertex); });
    CheckedList(f, "FaceNum", mLstCovFace, [&](CovFace& face) { face.Describe(f); });
    if (f.IsReading())
        CheckVertexIds();
}

void ConvexData::CheckVertexIds()
{
    mAABBDirty = true;
    for (const CovFace& face : mLstCovFace)
        for (const CovFace::Element& element : face.Elements())
            if (element.VID < 0 || element.VID >= GetVertexNum())
                throw std::out_of_range("a hull's face names a vertex that it does not have");
}

bool ConvexData::EditSave(ZoEditTextFile* file)
{
    if (!file || !file->Writer())
        return false;
    file->SaveStrLine(TEXT_HEAD, "");
    return SaveRecordText(file, *this);
}

bool ConvexData::EditLoad(ZoEditTextFile* file)
{
    Clear();
    if (!file || !file->Reader())
        return false;
    try
    {
        constexpr auto THROW = ZoEditTextFile::MISS_OPT::THROW;
        const auto loadPlane = [&](const char* normalName, const char* distName)
        {
            const vec3 normal = file->LoadVector3Line(normalName, THROW);
            return HalfSpace(normal, file->LoadValueLine<float>(distName, THROW));
        };
        file->SkipLine(TEXT_HEAD);
        mFlags = file->LoadValueLine<std::uint32_t>("ConvexFlag");
        for (int vertices = file->LoadValueLine<int>("VertexNum"); vertices > 0; --vertices)
            AddVertex(file->LoadVector3Line("Vertex", THROW));
        for (int faces = file->LoadValueLine<int>("FaceNum"); faces > 0; --faces)
        {
            CovFace face(loadPlane("FaceNormal", "FaceDist"));
            for (int elements = file->LoadValueLine<int>("FaceEleNum"); elements > 0; --elements)
            {
                const int vid = file->LoadValueLine<int>("FaceEleVid", THROW);
                face.AddElement(vid, loadPlane("FaceEleNormal", "FaceEleDist"));
            }
            AddFace(face);
        }
        CheckVertexIds();
        return true;
    }
    catch (const std::exception&) // logged by the file
    {
        Clear();
        return false;
    }
}

bool ConvexData::Save(ZoTextFile* file) const
{
    if (!file || !file->Writer())
        return false;
    const auto writePlane = [&](const HalfSpace& plane)
    {
        const vec3& n = plane.Normal();
        file->WriteLine(Text(n.x) + " " + Text(n.y) + " " + Text(n.z));
        file->WriteLine(Text(plane.Dist()));
    };
    file->WriteLine("mFlags:" + Text(mFlags));
    file->WriteLine("vertnum:" + Text(GetVertexNum()));
    for (const vec3& vertex : mLstVertices)
        file->WriteLine("vert:" + engine::ToText(vertex));
    file->WriteLine("facenum:" + Text(GetFaceNum()));
    for (const CovFace& face : mLstCovFace)
    {
        writePlane(face);
        file->WriteLine(Text(face.GetVNum()));
        for (const CovFace::Element& element : face.Elements())
        {
            file->WriteLine(Text(element.VID));
            writePlane(element.Edge);
        }
    }
    return true;
}

void ConvexData::DebugRender(bool on)
{
    if (!on)
        return ClearDebugRender();
    std::vector<vec3> corners;
    for (const CovFace& face : mLstCovFace)
        for (int i = 1; i + 1 < face.GetVNum(); ++i)
            for (int corner : {0, i, i + 1})
                corners.push_back(GetVertex(face.GetVID(corner)));
    std::vector<std::uint32_t> triangles(corners.size());
    std::iota(triangles.begin(), triangles.end(), 0);

    ZoDebugMeshRender& drawing = mDebugRender.Make();
    drawing.CreateMesh(corners, triangles);
    drawing.PosList = std::move(corners);
    drawing.CreateLineRender();
}

void ConvexData::Update()
{
    if (ZoDebugMeshRender* drawing = mDebugRender.Get())
        drawing->Update();
}
