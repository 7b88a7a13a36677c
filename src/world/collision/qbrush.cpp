/*
 * Builds the list of planes that a convex hull needs so that boxes can be swept against it.
 * AddBrushBevels starts afresh, takes the hull's faces with FlushCH, puts the six axial sides
 * first and then adds bevels at sharp edges; Export copies the outcome into a CDBrush. The hull
 * itself is not copied: mCHData points to it from FlushCH until Reset, and the later steps, Export
 * and DebugRender read it, so it must live that long.
 */
#include "world/collision/qbrush.h"

#include "diagnostics/zologman.h"
#include "foundation/zomathutil.h"
#include "world/collision/cdbrush.h"
#include "world/geometry/convexdata.h"

#include <algorithm>

using engine::vec3;

namespace
{

vec3 Axis(int axis, float direction)
{
    vec3 v(0);
    v[axis] = direction;
    return v;
}

} // namespace

const HalfSpace* QBrush::GetSide(int i) const
{
    return i >= 0 && i < GetSideNum() ? &mLstQPlanes[i].HS : nullptr;
}

bool QBrush::IsBevel(int i) const
{
    return i >= 0 && i < GetSideNum() && mLstQPlanes[i].Bevel;
}

void QBrush::Reset()
{
    mCHData = nullptr;
    mLstQPlanes.clear();
    ClearDebugRender();
}

bool QBrush::AddBrushBevels(const ConvexData& chData)
{
    Reset();
    if (!FlushCH(chData) || !AddAxialBevels())
        return false;
    // Exactly six sides here means that each of them is axial: the hull is an upright box, which
    // has no sharp edges.
    if (GetSideNum() != 6)
        AddAngleBevel();
    return true;
}

bool QBrush::FlushCH(const ConvexData& chData)
{
    if (chData.IsEmpty() || !mLstQPlanes.empty())
        return false;
    mCHData = &chData;
    // Each plane keeps the number of its face, because AddAxialBevels changes the order.
    for (int i = 0; i < chData.GetFaceNum(); ++i)
        mLstQPlanes.push_back({chData.GetFace(i), i});
    return true;
}

bool QBrush::AddAxialBevels()
{
    const AABB& box = mCHData->GetAABB();
    for (std::size_t slot = 0; slot < 6; ++slot)
    {
        // Slot 3, for example, gives axis 1 and direction +1, the side that faces +y.
        const int axis = static_cast<int>(slot) / 2;
        const float direction = slot % 2 ? 1.0f : -1.0f;
        // Behind those that have their slots: a damaged hull's face may look along several axes.
        auto plane = std::find_if(mLstQPlanes.begin() + slot, mLstQPlanes.end(),
                                  [&](const QPlane& p) { return p.HS.Normal()[axis] == direction; });
        if (plane == mLstQPlanes.end())
        {
            if (IsFull("add convex brush bevel error: side >= 200!"))
                return false;
            // The distance is the dot product of the normal and a point on the plane: for -x and a
            // box that begins at x = -4 it is 4.
            const float distance = direction > 0 ? box.Maxs()[axis] : -box.Mins()[axis];
            mLstQPlanes.push_back({{Axis(axis, direction), distance}, 0, true});
            // push_back may move the list in memory, so the old iterator can't be used any more.
            plane = std::prev(mLstQPlanes.end());
        }
        std::swap(*plane, mLstQPlanes[slot]);
    }
    return true;
}

void QBrush::AddAngleBevel()
{
    for (const CovFace& face : mCHData->Faces())
        for (int i = 0; i < face.GetVNum(); ++i)
        {
            const int from = face.GetVID(i), to = face.GetVID((i + 1) % face.GetVNum());
            const CovFace* neighbour = mCHData->GetNeighborFace(face, from, to);
            // A dot product below -1/3 means normals more than about 109 degrees apart, which is
            // an edge sharper than about 71 degrees.
            if (!neighbour || glm::dot(face.Normal(), neighbour->Normal()) >= -0.33333f)
                continue;

            const vec3 &a = mCHData->GetVertex(from), &b = mCHData->GetVertex(to);
            // Crossing the difference of the normals with the edge gives the direction halfway
            // between them. Normals (0.96, 0.28, 0) and (-0.96, 0.28, 0) at an edge along z give
            // (0, 1, 0), which HasPlane then finds among the axial sides. The sign is set
            // afterwards, so that the bevel faces outwards.
            vec3 normal = engine::Normalised(glm::cross(neighbour->Normal() - face.Normal(), b - a));
            if (glm::dot(face.Normal() + neighbour->Normal(), normal) < 0)
                normal = -normal;
            const HalfSpace bevel(normal, glm::dot(normal, b));
            const auto isCut = [&](const vec3& vertex) { return bevel.Dist2Plane(vertex) > 1e-4f; };
            // IsFull logs an error, so it is asked last, when the bevel is really wanted. HasPlane
            // also drops the second find of an edge, which is met once from each of its two faces.
            if (normal != vec3(0) && !HasPlane(bevel) && std::ranges::none_of(mCHData->Vertices(), isCut) &&
                !IsFull("add convex angle bevel error: side >= 200!"))
                mLstQPlanes.push_back({bevel, 0, true});
        }
}

bool QBrush::AddObseluteAngleBevel()
{
    std::vector<const CovFace*> faces;
    for (const QPlane& plane : mLstQPlanes)
        if (!plane.Bevel)
            faces.push_back(&mCHData->GetFace(plane.CHIndex));
    const auto cuts = [&](const HalfSpace& bevel)
    {
        return std::ranges::any_of(faces,
                                   [&](const CovFace* face)
                                   {
                                       return std::ranges::any_of(
                                           face->Elements(), [&](const CovFace::Element& e)
                                           { return bevel.Dist2Plane(mCHData->GetVertex(e.VID)) > 0.1f; });
                                   });
    };

    for (const CovFace* face : faces)
        for (int i = 0; i < face->GetVNum(); ++i)
        {
            const vec3& corner = mCHData->GetVertex(face->GetVID(i));
            vec3 edge = mCHData->GetVertex(face->GetVID((i + 1) % face->GetVNum())) - corner;
            if (ZoMathUtil::Normalize(edge) < 0.5f)
                continue;
            ZoMathUtil::Snap(edge);
            if (glm::any(glm::equal(glm::abs(edge), vec3(1))))
                continue;
            // Both directions of each axis are tried and give opposite normals; cuts turns down
            // one that would take off a corner by more than 0.1.
            for (int candidate = 0; candidate < 6; ++candidate)
            {
                // The length of this product is the sine of the angle between axis and edge, so
                // less than 0.5 means that they are within 30 degrees of each other.
                vec3 normal = glm::cross(Axis(candidate / 2, candidate % 2 ? 1.0f : -1.0f), edge);
                if (ZoMathUtil::Normalize(normal) < 0.5f)
                    continue;
                const HalfSpace bevel(normal, glm::dot(normal, corner));
                if (HasPlane(bevel) || cuts(bevel))
                    continue;
                if (IsFull("add convex brush bevel error: side >= 200!"))
                    return false;
                mLstQPlanes.push_back({bevel, 0, true});
            }
        }
    return true;
}

void QBrush::Export(CDBrush& cdBrush) const
{
    cdBrush.Reset();
    for (const QPlane& plane : mLstQPlanes)
        cdBrush.LstSides.push_back({plane.HS, plane.Bevel});
    if (mCHData)
    {
        mCHData->GetAABB(cdBrush.BoundAABB);
        cdBrush.Flags = mCHData->Flags();
    }
}

bool QBrush::HasPlane(const HalfSpace& plane) const
{
    return std::ranges::any_of(mLstQPlanes,
                               [&](const QPlane& p)
                               {
                                   const vec3 &a = p.HS.Normal(), &b = plane.Normal();
                                   return ZoMathUtil::FloatEqual(a.x, b.x) && ZoMathUtil::FloatEqual(a.y, b.y) &&
                                          ZoMathUtil::FloatEqual(a.z, b.z) &&
                                          ZoMathUtil::FloatEqual(p.HS.Dist(), plane.Dist());
                               });
}

bool QBrush::IsFull(const char* message) const
{
    if (GetSideNum() < MAX_FACE_IN_HULL)
        return false;
    ZoLogMan::LogError({message});
    return true;
}

void QBrush::DebugRender(bool debug)
{
    if (!debug)
        return ClearDebugRender();
    ZoDebugMeshRender& drawing = mDebugRender.Make();
    drawing.PosList.clear();
    for (const QPlane& plane : mLstQPlanes)
    {
        const CovFace& face = mCHData->GetFace(plane.CHIndex);
        // The corner numbers wrap around: in a face with four corners the last triangle is 3, 0,
        // 1.
        for (int i = 0; i < face.GetVNum(); ++i)
            for (int corner : {i, i + 1, i + 2})
                drawing.PosList.push_back(mCHData->GetVertex(face.GetVID(corner % face.GetVNum())));
    }
    drawing.CreateLineRender();
}

void QBrush::Update()
{
    if (ZoDebugMeshRender* drawing = mDebugRender.Get())
        drawing->Update();
}
