/*
 * Collects camera-dependent shapes in two drafts, one of squares and one of free triangles. Begin
 * takes the lists back out of the meshes, adding fills them and records a sub-mesh for each shape,
 * EndAdding trims the squares, Join may merge sub-meshes, and End swaps the lists into the meshes
 * again.
 */
#include "engine/rendering/viewmeshes.h"

#include "engine/rendering/camera.h"

#include <algorithm>

namespace engine
{

void ViewMeshes::Begin(const Camera& camera)
{
    const Transform& place = camera.GetTransform();
    mEye = {place.Position(), place.Forward(), place.Rotation(), camera.isOrthographic};
    mSquares.Open();
    // Four coordinates stand for one square of six indices, so 40 coordinates keep 60 indices and
    // whatever Join appended behind them goes.
    mSquares.lists.indices.resize(mSquares.lists.coordinates[0].size() / 4 * 6); // without those that were joined
    mSquareCount = 0;
    mTriangles.Open();
    mTriangles.lists.Clear();
}

void ViewMeshes::EndAdding()
{
    // This trimming cuts the indices to six per square, so after a Join it would remove the joined
    // ones.
    if (mSquareCount > 0) // otherwise the lists keep their length for the next camera that sees particles
        ResizeSquares();
}

int ViewMeshes::Join(const Mesh* mesh, std::span<const int> subMeshes)
{
    Draft& draft = mesh == mSquares.mesh ? mSquares : mTriangles;
    std::vector<std::uint32_t>& indices = draft.lists.indices;
    const std::size_t first = indices.size();
    for (const int number : subMeshes)
    {
        SubMesh& part = draft.subMeshes[static_cast<std::size_t>(number)];
        const std::size_t end = indices.size();
        // Growing may move the storage, so both pointers are taken only afterwards. The old part's
        // count becomes 0, so that its triangles aren't drawn twice.
        indices.resize(end + static_cast<std::size_t>(part.count));
        std::copy_n(indices.data() + part.start, std::exchange(part.count, 0), indices.data() + end);
    }
    return draft.AddSubMesh(first, indices.size()).first;
}

void ViewMeshes::End()
{
    mSquares.Close();
    mTriangles.Close();
}

/// Makes room for the squares. Coordinates and triangles are the same in every frame, so only those of further squares
/// are written.
void ViewMeshes::ResizeSquares()
{
    MeshLists& lists = mSquares.lists;
    std::vector<vec2>& coordinates = lists.coordinates[0];
    // With 8 coordinates present and 3 squares wanted, one pass runs with first = 8 and adds the
    // triangles 8, 9, 10 and 8, 10, 11.
    for (auto first = static_cast<std::uint32_t>(coordinates.size()); first < 4 * mSquareCount; first += 4)
    {
        coordinates.insert(coordinates.end(), {{0, 0}, {0, 1}, {1, 1}, {1, 0}});
        lists.indices.insert(lists.indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
    coordinates.resize(4 * mSquareCount);
    lists.indices.resize(6 * mSquareCount);
    lists.vertices.resize(4 * mSquareCount);
    lists.colors.resize(4 * mSquareCount);
}

void ViewMeshes::Draft::Open()
{
    if (std::exchange(isInMesh, false))
        mesh->Exchange(lists, subMeshes);
    subMeshes.clear();
}

MeshStretch ViewMeshes::Draft::AddSubMesh(std::size_t firstIndex, std::size_t endIndex)
{
    SubMesh& subMesh = subMeshes.emplace_back();
    subMesh.start = static_cast<int>(firstIndex);
    subMesh.count = static_cast<int>(endIndex - firstIndex);
    return {mesh, static_cast<int>(subMeshes.size() - 1), 1};
}

void ViewMeshes::Draft::Close()
{
    if (!std::exchange(isInMesh, true))
        mesh->Exchange(lists, subMeshes);
}

} // namespace engine
