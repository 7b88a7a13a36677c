/*
 * Describes a collision shape, which is a cylinder, a box or a wall along a line of points, and
 * derives from it a bounding box and, for walls, meshes. The property setters and Load rebuild the
 * bounding box through BuildBound, and GetAABB returns the stored result.
 */
#include "world/collision/zoterrdatacollidewall.h"

#include "engine/rendering/assets/mesh.h"
#include "foundation/recordfields.h"
#include "script/hook.h"
#include "world/collision/checkedlist.h"

using engine::vec3;

void ZoTerrDataCollideWall::Position(const vec3& value)
{
    HOOK_VOID(this, value);
    mPosition = value;
    BuildBound();
}

void ZoTerrDataCollideWall::Radius(float value)
{
    HOOK_VOID(this, value);
    mRadius = value;
    BuildBound();
}

void ZoTerrDataCollideWall::Length(float value)
{
    HOOK_VOID(this, value);
    mLength = value;
    BuildBound();
}

void ZoTerrDataCollideWall::Width(float value)
{
    HOOK_VOID(this, value);
    mWidth = value;
    BuildBound();
}

void ZoTerrDataCollideWall::Height(float value)
{
    HOOK_VOID(this, value);
    mHeight = value;
    BuildBound();
}

void ZoTerrDataCollideWall::LstPoints(const std::vector<vec3>& value)
{
    HOOK_VOID(this, value);
    mLstPoints = value;
    BuildBound();
}

engine::Box ZoTerrDataCollideWall::GetAABB() const
{
    HOOK(this);
    return mAABB;
}

void ZoTerrDataCollideWall::SetScaleValue(const vec3& scale)
{
    HOOK_VOID(this, scale);
    mLength = scale.x;
    mHeight = scale.y;
    mWidth = scale.z;
    BuildBound();
}

// True tells the caller that the points differ. Unlike LstPoints it leaves the bounding box as it
// was until BuildBound runs.
bool ZoTerrDataCollideWall::UpdatePointLst(const std::vector<vec3>& list)
{
    HOOK(this, list);
    if (list == mLstPoints)
        return false;
    mLstPoints = list;
    return true;
}

// Starts from an empty box, which stays if the wall has no points. Cylinder and box lie around
// mPosition with half their sizes: length 4, height 3 and width 2 give 2, 1.5 and 1.
void ZoTerrDataCollideWall::BuildBound()
{
    HOOK_VOID(this);
    mAABB = {};
    if (mShape == COLLIDE_SHAPE::COLLIDE_CLINDER)
        mAABB = {mPosition, {mRadius, mHeight / 2, mRadius}};
    if (mShape == COLLIDE_SHAPE::COLLIDE_BOX)
        mAABB = {mPosition, vec3(mLength, mHeight, mWidth) / 2.0f};
    if (mShape != COLLIDE_SHAPE::COLLIDE_WALL || mLstPoints.empty())
        return;
    const vec3 up(0, mHeight, 0);
    // Enclose grows the box from where it is, so it must start on the wall; otherwise its old
    // centre would be enclosed too. The points are the foot of the wall: (10, 0, 0) with height 3
    // starts at (10, 1.5, 0).
    mAABB.centre = mLstPoints.front() + up / 2.0f;
    for (const vec3& point : mLstPoints)
    {
        mAABB.Enclose(point);
        mAABB.Enclose(point + up);
    }
}

// One piece for each pair of neighbouring points, so four points give three and fewer than two
// give none.
std::vector<engine::Ref<engine::Mesh>> ZoTerrDataCollideWall::CreateMeshList()
{
    HOOK(this);
    std::vector<engine::Ref<engine::Mesh>> pieces;
    for (std::size_t i = 1; i < mLstPoints.size(); ++i)
        pieces.push_back(BuildBoxMesh(mLstPoints[i - 1], mLstPoints[i]));
    return pieces;
}

// Builds a closed box of twelve triangles. Corners 0 to 3 stand on the line itself and 4 to 7 are
// shifted sideways, so the thickness lies on one side only: a wall along +x grows towards +z.
engine::Ref<engine::Mesh> ZoTerrDataCollideWall::BuildBoxMesh(const vec3& start, const vec3& end)
{
    HOOK(this, start, end);
    constexpr float THICKNESS = 0.5f;
    const vec3 up(0, mHeight, 0), side = engine::Normalised(glm::cross(end - start, vec3(0, 1, 0))) * THICKNESS;
    const std::vector<vec3> corners{end,        start,        start + up,        end + up,
                                    end + side, start + side, start + up + side, end + up + side};
    const std::vector<std::uint32_t> triangles{0, 1, 2, 0, 2, 3, 1, 5, 6, 1, 6, 2, 2, 6, 7, 2, 7, 3,
                                               3, 7, 4, 3, 4, 0, 4, 5, 1, 4, 1, 0, 5, 7, 6, 5, 4, 7};
    std::vector<vec3> normals(corners.size());
    for (std::size_t i = 0; i < triangles.size(); i += 3) // a shared corner takes that of its last triangle
    {
        const vec3 &a = corners[triangles[i]], &b = corners[triangles[i + 1]], &c = corners[triangles[i + 2]];
        for (std::size_t corner = i; corner < i + 3; ++corner)
            normals[triangles[corner]] = engine::Normalised(glm::cross(a - b, b - c));
    }
    const auto mesh = engine::Make<engine::Mesh>();
    mesh->Vertices(corners);
    mesh->Triangles(triangles);
    mesh->Normals(normals);
    return mesh;
}

bool ZoTerrDataCollideWall::Load(ZoBinaryFile* fs, std::uint32_t version)
{
    HOOK_OVER(ZoTerrData::Load(fs, version), this, fs, version);
    // Newer versions are refused before anything is read.
    if (version >= 3 || !LoadRecord(fs, *this, version))
        return false;
    // The bounding box is not among the described fields, so it is derived again from the loaded
    // ones.
    BuildBound();
    return true;
}

bool ZoTerrDataCollideWall::Save(ZoBinaryFile* fs)
{
    HOOK_OVER(ZoTerrData::Save(fs), this, fs);
    return SaveRecord(fs, *this);
}

void ZoTerrDataCollideWall::Describe(engine::Fields& f)
{
    // The base version is hidden by this one, so the id is kept only through this call.
    ZoTerrData::Describe(f);
    f("CollideShape", mShape);
    f("Position", mPosition);
    f("Radius", mRadius);
    f("Length", mLength);
    f("Width", mWidth);
    f("Height", mHeight);
    CheckedList(f, "LstPoints", mLstPoints, [&](vec3& point) { f(nullptr, point); });
}
