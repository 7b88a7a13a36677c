/*
 * Builds, moves, compares and stores convex hulls, each held as a list of vertices and a list of
 * faces whose corners are indices into it. Code that builds a hull adds the vertices first,
 * because the edge planes of a face are computed from them. The bounding box is cached: changes to
 * the vertices only mark it dirty, and the next request rebuilds it. Faces carry their own planes,
 * so moving or mirroring a hull changes vertices and planes side by side. The text loader checks
 * counts and vertex ids and empties the hull when they cannot be right.
 */
#include "world/geometry/convexdata.h"

#include "diagnostics/zologman.h"
#include "engine/services/text.h"
#include "foundation/recordtext.h"
#include "foundation/zomathutil.h"
#include "world/collision/checkedlist.h"
#include "world/collision/zocollisionutil.h"
#include "world/geometry/obb.h"
#include "world/geometry/solids.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>
#include <stdexcept>
#include <utility>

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
    // The zero test comes first, so an empty vertex list gives 0 too. With 8 vertices, 3 of them
    // outside, the result is -1.
    return outside == 0 ? 0 : outside == vertices.GetVertexNum() ? 1 : -1;
}

// Walks the ring of every face and sends each edge as a start and a full-length delta. An edge
// that two faces share is tried from both. The face, position and fraction that come back are not
// used.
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

// Turns a failed read into a logged zero vector, so that one bad line does not end the loading of
// the whole hull.
vec3 LoadVectorLine(ZoEditTextFile& file, const char* key)
{
    try
    {
        return file.LoadVector3Line(key, ZoEditTextFile::MISS_OPT::THROW);
    }
    catch (const std::exception& miss)
    {
        ZoLogMan::LogError({"a hull lacks its line ", key, " : ", miss.what()});
        return vec3(0);
    }
}

HalfSpace LoadPlaneLines(ZoEditTextFile& file, const char* normalKey, const char* distKey)
{
    // The normal has to be read before the distance, as that is the order of the lines in the
    // file.
    const vec3 normal = LoadVectorLine(file, normalKey);
    return {normal, file.LoadValueLine<float>(distKey)};
}

/// Throws for more items than the file has lines: a miss leaves its line, so nothing else would end the reading.
int LoadCountLine(ZoEditTextFile& file, const char* key)
{
    // Counted before the next call takes the count's own line. With 10 lines left the limit is 11,
    // so a count of 12 throws.
    const std::size_t lines = file.Reader()->LinesLeft() + 1; // the file may have one at hand
    const int count = file.LoadValueLine<int>(key);
    // Compares by value across signed and unsigned. A negative count passes here, and the loops of
    // the callers then do not run.
    if (std::cmp_greater(count, lines))
        throw std::out_of_range(std::string(key) + " is more than the file holds");
    return count;
}

void WritePlaneLines(ZoTextFile& file, const HalfSpace& plane)
{
    const vec3& n = plane.Normal();
    file.WriteLine(Text(n.x) + " " + Text(n.y) + " " + Text(n.z));
    file.WriteLine(Text(plane.Dist()));
}

} // namespace

void CovFace::SetVIDNum(int num)
{
    mLstElements.clear();
    // A negative number would turn into a huge size and make reserve throw. The list stays empty
    // after this: only room is made, so GetVNum is 0 until elements are added.
    mLstElements.reserve(std::max(num, 0));
}

void CovFace::SetExtraHSNum(int num)
{
    mLstExtraHSs.clear();
    mLstExtraHSs.reserve(std::max(num, 0));
}

// Measures on both sides of a plane. On a tie the plane looked at first wins, so edge planes go
// before extra ones. The result points into the face's own lists and is good only until they
// change.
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
    // Both lists share this limit, and a point exactly on it still counts as within. A face
    // without edges or extra planes accepts every point.
    const float reach = offset + DistThresh();
    return std::ranges::none_of(mLstElements, [&](const Element& e) { return e.Edge.Dist2Plane(point) > reach; }) &&
           std::ranges::none_of(mLstExtraHSs, [&](const HalfSpace& hs) { return hs.Dist2Plane(point) > reach; });
}

void CovFace::ComputeExtraHS(const ConvexData& hull)
{
    for (std::size_t i = 0; i < mLstElements.size(); ++i)
    {
        const Element &before = mLstElements[i], &after = mLstElements[(i + 1) % mLstElements.size()];
        // Edge i ends where edge i + 1 starts, so the two normals meet at one corner. With the
        // default threshold of 0, a square's corner (dot 0) is skipped, and an equilateral
        // triangle's corner (dot -0.5) gets a plane.
        if (glm::dot(before.Edge.Normal(), after.Edge.Normal()) >= sAngleAcuteThresh)
            continue;
        // The point of the face's plane that lies 1 outside both edges: the new plane faces it at the corner.
        vec3 beyond;
        if (!CommonPoint({before.Edge.Normal(), before.Edge.Dist() + 1}, {after.Edge.Normal(), after.Edge.Dist() + 1},
                         *this, beyond))
            continue;
        // The vertex that starts the second edge is also the end of the first. The new plane goes
        // through it, so it touches the face only at the corner.
        const vec3& corner = hull.GetVertex(after.VID);
        HalfSpace plane;
        plane.SetNV(beyond - corner, corner);
        mLstExtraHSs.push_back(plane);
    }
}

void CovFace::Transform(const mat4& matrix)
{
    // The old plane is kept because the next line overwrites it, while the edge planes still have
    // to be placed relative to where the face was.
    const HalfSpace before = *this;
    HalfSpace::Transform(matrix);
    const auto carry = [&](HalfSpace& plane)
    {
        // A point on both planes, which holds because they stand at right angles. For a face at z
        // = 2 and an edge plane at x = 3 it is (3, 0, 2). Moved by the matrix, it fixes the new
        // edge plane's position, so only the direction is taken from the plane's own transform.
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
    // Mirroring turns the winding around, and reversing the ids makes them run counter-clockwise
    // again. Four ids a b c d become d c b a through two swaps; with three, the middle one stays.
    for (std::size_t i = 0, j = mLstElements.size(); i + 1 < j; ++i)
        std::swap(mLstElements[i].VID, mLstElements[--j].VID);
}

void CovFace::Describe(engine::Fields& f)
{
    // One path serves reading and writing: the values go through locals and are then put back into
    // the plane. When writing, that only sets what was there.
    const auto describePlane = [&](const char* normalName, const char* distName, HalfSpace& plane)
    {
        vec3 normal = plane.Normal();
        float dist = plane.Dist();
        f(normalName, normal);
        f(distName, dist);
        plane = {normal, dist};
    };
    // The order of these calls is the order of the lines that EditLoad expects. Extra planes are
    // left out, so after reading they must be computed again.
    describePlane("FaceNormal", "FaceDist", *this);
    CheckedList(f, "FaceEleNum", mLstElements,
                [&](Element& element)
                {
                    f("FaceEleVid", element.VID);
                    describePlane("FaceEleNormal", "FaceEleDist", element.Edge);
                });
}

bool CovFace::EditSave(ZoEditTextFile* file)
{
    return SaveRecordText(file, *this);
}

// Returns false only when there is nothing to read from. Damaged content leaves as an exception,
// which the hull's EditLoad catches.
bool CovFace::EditLoad(ZoEditTextFile* file)
{
    if (!file || !file->Reader())
        return false;
    SetHS(LoadPlaneLines(*file, "FaceNormal", "FaceDist"));
    const int corners = LoadCountLine(*file, "FaceEleNum");
    // Empties the old corners first, so loading into a used face does not append to them.
    SetVIDNum(corners);
    for (int i = 0; i < corners; ++i)
    {
        // Read in a statement of its own, because the order in which function arguments are
        // evaluated is not fixed and the id's line comes before the plane's.
        const int vid = file->LoadValueLine<int>("FaceEleVid");
        AddElement(vid, LoadPlaneLines(*file, "FaceEleNormal", "FaceEleDist"));
    }
    return true;
}

bool CovFace::Save(ZoTextFile* file) const
{
    if (!file || !file->Writer())
        return false;
    // Bare values without keys: the face's plane, the number of corners, then an id and a plane
    // for each corner.
    WritePlaneLines(*file, *this);
    file->WriteLine(Text(GetVNum()));
    for (const Element& element : mLstElements)
    {
        file->WriteLine(Text(element.VID));
        WritePlaneLines(*file, element.Edge);
    }
    return true;
}

void ConvexData::SetBadFitFlag(bool on)
{
    // Only this one bit changes. Flags of 5 become 4 when it is switched off, so the blocking and
    // skipping flags survive.
    mFlags = on ? mFlags | CHFLAG_BAD_DETOUR_FIT : mFlags & ~CHFLAG_BAD_DETOUR_FIT;
}

void ConvexData::Clear()
{
    mLstVertices.clear();
    mLstCovFace.clear();
    mAABBDirty = true;
    // The drawing was made from the old faces and would go on showing them.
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
    // The vertices must already be in the hull, since their positions are looked up here; an
    // unknown id throws.
    AddCorners(face, vids);
    AddFace(face);
}

void ConvexData::AddCorners(CovFace& face, std::span<const int> vids) const
{
    for (std::size_t i = 0; i < vids.size(); ++i)
    {
        const vec3 &a = GetVertex(vids[i]), &b = GetVertex(vids[(i + 1) % vids.size()]);
        // The third point lies straight above the edge along the face's normal, which stands the
        // plane upright on the face. Which way it looks depends on the direction of the ring, so
        // the ids must run counter-clockwise as seen from outside. New corners are appended to
        // those the face already has.
        face.AddElement(vids[i], HalfSpace(a, b, b + face.Normal()));
    }
}

void ConvexData::Import(const OBB& obb)
{
    Clear();
    // The table of faces below refers to these corners by number, so it depends on the order in
    // which the box gives them.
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
    // The axis gives the direction and the extent vector leads from the center to a point on that
    // side.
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
    // The rows follow the order of Side. A box needs no separate edge planes, because the
    // neighbouring side already stands at right angles. The right side starts with the edge from 2
    // to 1, which borders the upper side; the upper side has the same edge from 1 to 2 and names
    // the right one.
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
    // Points against the usual normal: (0,0,0), (1,0,0), (0,1,0) give -z. The three points then
    // run counter-clockwise around the lower face, as CreateConvexHullData wants them.
    vec3 normal = glm::cross(p1 - p0, p0 - p2);
    // Both tests come before any change, so a refused triangle leaves the hull as it was. Points
    // in one line give no normal and are refused here.
    if (std::abs(fThickness) < 0.0001f || ZoMathUtil::Normalize(normal) < 0.00001f)
        return false;
    // Half the thickness goes to each side, and its sign does not matter: 2 and -2 both move by 1.
    const vec3 up = normal * (std::abs(fThickness) / 2);
    // Turning a normal around also turns the sign of its distance. With p0 at height 5 along the
    // normal and a thickness of 2, the top is at 6 and the bottom at -4 along the opposite normal.
    CovFace top(HalfSpace(normal, glm::dot(normal, p0 + up))), bottom(HalfSpace(-normal, -glm::dot(normal, p0 - up)));
    return CreateConvexHullData(std::array{p0 + up, p0 - up, p1 + up, p1 - up, p2 + up, p2 - up}, top, bottom);
}

bool ConvexData::Import(const CYLINDER& cylinder, int nbFaceInSide)
{
    // With two sides the cosine below would be that of a right angle, and the radius would grow
    // without bound.
    if (nbFaceInSide < 3)
        return false;
    const float step = 2 * std::numbers::pi_v<float> / static_cast<float>(nbFaceInSide);
    // Corners must lie further out for this. Four sides give a factor of about 1.41, three sides a
    // factor of 2.
    const float radius = cylinder.Radius / std::cos(step / 2); // the sides touch the circle
    const vec3 up = cylinder.AxisY * cylinder.HalfLen;
    std::vector<vec3> points;
    for (int i = 0; i < nbFaceInSide; ++i)
    {
        const float angle = step * static_cast<float>(i);
        // Starts opposite AxisZ and turns towards AxisX. With four sides the corners lie at -Z,
        // +X, +Z and -X.
        const vec3 point =
            cylinder.Center + (cylinder.AxisX * std::sin(angle) - cylinder.AxisZ * std::cos(angle)) * radius;
        points.push_back(point + up);
        points.push_back(point - up);
    }
    CovFace top, bottom;
    top.SetNV(cylinder.AxisY, cylinder.Center + up);
    bottom.SetNV(-cylinder.AxisY, cylinder.Center - up);
    return CreateConvexHullData(points, top, bottom);
}

bool ConvexData::CreateConvexHullData(std::span<const vec3> vertBuf, CovFace& faceTop, CovFace& faceBottom)
{
    if (vertBuf.empty())
        return false;
    // The points must not be a view of this hull's own vertices, as those are gone after this
    // line.
    Clear();
    for (const vec3& vertex : vertBuf)
        AddVertex(vertex);

    const int pairs = static_cast<int>(vertBuf.size()) / 2;
    std::vector<int> upper, lower;
    for (int i = 0; i < pairs; ++i)
    {
        const int next = (i + 1) % pairs;
        // Goes along the upper edge and back along the lower one. For the first of three pairs
        // this is 0, 2, 3, 1.
        const std::array side{2 * i, 2 * next, 2 * next + 1, 2 * i + 1};
        AddFace(HalfSpace(vertBuf[side[0]], vertBuf[side[1]], vertBuf[side[2]]), side);
        lower.push_back(2 * i + 1);
        // The top is seen from the opposite side, so its ring is built backwards. Three pairs give
        // 1, 3, 5 below and 4, 2, 0 above.
        upper.push_back(2 * (pairs - 1 - i));
    }
    // Corners are appended, so both faces must come in without any. The side faces are already
    // stored, which puts the top at index pairs and the bottom right after it.
    AddCorners(faceTop, upper);
    AddCorners(faceBottom, lower);
    AddFace(faceTop);
    AddFace(faceBottom);
    return true;
}

bool ConvexData::GetAABB(AABB& box) const
{
    if (mLstVertices.size() < 2)
        return false;
    box = GetAABB();
    return true;
}

// The reference is to the cache itself, so its values change when the box is built again after a
// later edit.
const AABB& ConvexData::GetAABB() const
{
    if (mAABBDirty)
        BuildAABB();
    return mAABB;
}

void ConvexData::BuildAABB() const
{
    mAABBDirty = false;
    mAABB.Build(mLstVertices);
    mAABB.Extend(AABB::Epsilon());
}

// The given face is recognised by its address, so it must be one of this hull's own faces and not
// a copy. Both directions of the edge are accepted, because neighbouring faces run along it in
// opposite ways.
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
    // A NaN fails both comparisons and is refused. A vertex that EditLoad had to read as zero
    // fails as well.
    const auto isFit = [](float value) { return std::abs(value) >= 0.00001f && std::abs(value) <= VERT_VALUE_MAX; };
    return std::ranges::all_of(mLstVertices, [&](const vec3& v) { return isFit(v.x) && isFit(v.y) && isFit(v.z); }) &&
           std::ranges::all_of(mLstCovFace,
                               [](const CovFace& f) { return glm::dot(f.Normal(), f.Normal()) >= 0.0001f; });
}

// The planes are moved by the matrix and not computed again from the vertices. A debug drawing
// keeps the old shape until DebugRender is called again.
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
    // Cheap test first: hulls whose boxes do not overlap need no look at their faces.
    const AABB &box = GetAABB(), &other = another.GetAABB();
    if (!ZoCollisionUtil::AABBAABBOverlap(box.Center(), box.Extents(), other.Center(), other.Extents()))
        return SEPARATE;
    const int mine = Outside(*this, another);
    // No vertex outside means this hull lies wholly in the other. Some in and some out means the
    // surface is crossed. Only when all are outside is the answer still open.
    if (mine <= 0)
        return mine == 0 ? THIS_INSIDE : INTERSECTING;
    const int others = Outside(another, *this);
    if (others <= 0)
        return others == 0 ? OTHER_INSIDE : INTERSECTING;
    // Hulls can cross with no vertex inside either, like two bars laid as a cross. Both ways are
    // needed: a rod through a plate pierces it with its own edges, while the plate's edges miss
    // the rod.
    return DoEdgesMeet(*this, another) || DoEdgesMeet(another, *this) ? INTERSECTING : SEPARATE;
}

void ConvexData::ComputeFaceExtraHS()
{
    // The planes are appended, so this should run once for each set of faces.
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
    // Describe fills the vertex list directly and not through AddVertex, so the box has to be
    // marked here.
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
    // EditLoad skips this head line before it reads the first value.
    file->SaveStrLine(TEXT_HEAD, "");
    return SaveRecordText(file, *this);
}

bool ConvexData::EditLoad(ZoEditTextFile* file)
{
    // Done before the file is looked at, so a failed load leaves an empty hull in each case.
    Clear();
    if (!file || !file->Reader())
        return false;
    try
    {
        file->SkipLine(TEXT_HEAD);
        mFlags = file->LoadValueLine<std::uint32_t>("ConvexFlag");
        for (int vertices = LoadCountLine(*file, "VertexNum"); vertices > 0; --vertices)
            AddVertex(LoadVectorLine(*file, "Vertex"));
        // The face is built in place at the end of the list. Its result can be ignored because the
        // reader was checked above; bad data throws.
        for (int faces = LoadCountLine(*file, "FaceNum"); faces > 0; --faces)
            mLstCovFace.emplace_back().EditLoad(file);
        CheckVertexIds();
        return true;
    }
    catch (const std::exception& damage)
    {
        ZoLogMan::LogError({"damaged hull : ", damage.what()});
        // Drops the half-read vertices and faces. Flags that were already read stay, since Clear
        // does not touch them.
        Clear();
        return false;
    }
}

bool ConvexData::Save(ZoTextFile* file) const
{
    if (!file || !file->Writer())
        return false;
    file->WriteLine("mFlags:" + Text(mFlags));
    file->WriteLine("vertnum:" + Text(GetVertexNum()));
    for (const vec3& vertex : mLstVertices)
        file->WriteLine("vert:" + engine::ToText(vertex));
    file->WriteLine("facenum:" + Text(GetFaceNum()));
    for (const CovFace& face : mLstCovFace)
        face.Save(file);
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
    // Every triangle has its own copies of its corners, so the indices simply count up.
    std::iota(triangles.begin(), triangles.end(), 0);

    ZoDebugMeshRender& drawing = mDebugRender.Make();
    drawing.Create(corners, triangles);
    // Only now may the positions be moved away, as Create above still needed them.
    drawing.PosList = std::move(corners);
    drawing.CreateLineRender();
}

void ConvexData::Update()
{
    if (ZoDebugMeshRender* drawing = mDebugRender.Get())
        drawing->Update();
}
