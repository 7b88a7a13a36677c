#pragma once

#include "engine/rendering/assets/mesh.h"

#include <span>

namespace engine
{

class Camera;

/// The vertices of everything that has a new shape for each camera: particles and ribbons. They share two meshes, in
/// which each has a sub-mesh, so that they are written and sent to the device together.
class ViewMeshes
{
public:
    /// What the shapes need to know of the camera.
    struct Eye
    {
        vec3 position{0}, forward{0, 0, 1};
        quat rotation = IDENTITY;
        bool isOrthographic = false;
    };

    /// Starts anew for a camera.
    void Begin(const Camera& camera);
    const Eye& GetEye() const { return mEye; }

    /// Adds squares. `write(corners, colors)` has to give four of each for every square: lower left, upper left, upper
    /// right, lower right.
    template <class F>
    MeshStretch AddSquares(std::size_t count, F&& write)
    {
        const std::size_t first = std::exchange(mSquareCount, mSquareCount + count);
        if (4 * mSquareCount > mSquares.lists.vertices.size())
            ResizeSquares();
        write(mSquares.lists.vertices.data() + 4 * first, mSquares.lists.colors.data() + 4 * first);
        return mSquares.AddSubMesh(6 * first, 6 * mSquareCount);
    }
    /// Adds triangles. `append(lists)` has to add the vertices, each with a colour and first coordinates, and the
    /// triangles between them.
    template <class F>
    MeshStretch AddTriangles(F&& append)
    {
        const std::size_t first = mTriangles.lists.indices.size();
        append(mTriangles.lists);
        return mTriangles.AddSubMesh(first, mTriangles.lists.indices.size());
    }

    /// Has to be called before the first `Join`.
    void EndAdding();
    bool Owns(const Mesh* mesh) const { return mesh == mSquares.mesh || mesh == mTriangles.mesh; }
    /// Adds a sub-mesh that shows the same as all of these, in their order. Gives its index.
    int Join(const Mesh* mesh, std::span<const int> subMeshes);

    /// Writes everything that was added to the meshes.
    void End();

private:
    /// A mesh, and its lists while they are being written.
    struct Draft
    {
        Ref<Mesh> mesh = Make<Mesh>();
        MeshLists lists;
        std::vector<SubMesh> subMeshes;
        bool isInMesh = false;

        void Open();
        MeshStretch AddSubMesh(std::size_t firstIndex, std::size_t endIndex);
        void Close();
    };

    void ResizeSquares();

    Eye mEye;
    Draft mSquares, mTriangles;
    std::size_t mSquareCount = 0;
};

} // namespace engine
