#pragma once

#include "engine/rendering/assets/mesh.h"

#include <span>

namespace engine
{

class Camera;

/// The vertices of all that is shaped anew for each camera: particles and ribbons. They share two meshes, in which each
/// gets a sub-mesh, so that they are written in one sweep and go to the device at once.
class ViewMeshes
{
public:
    /// The camera, as the shapes need it.
    struct Eye
    {
        vec3 position{0}, forward{0, 0, 1};
        quat rotation = IDENTITY;
        bool isOrthographic = false;
    };

    /// Forgets all that was added.
    void Begin(const Camera& camera);
    const Eye& GetEye() const { return mEye; }

    /// `write(corners, colors)` gives four of each for every square: lower left, upper left, upper right, lower right.
    template <class F>
    MeshStretch AddSquares(std::size_t count, F&& write)
    {
        const std::size_t first = std::exchange(mSquareCount, mSquareCount + count);
        if (4 * mSquareCount > mSquares.lists.vertices.size())
            ResizeSquares();
        write(mSquares.lists.vertices.data() + 4 * first, mSquares.lists.colors.data() + 4 * first);
        return mSquares.AddSubMesh(6 * first, 6 * mSquareCount);
    }
    /// `append(lists)` adds vertices, each with a colour and first coordinates, and the triangles between them.
    template <class F>
    MeshStretch AddTriangles(F&& append)
    {
        const std::size_t first = mTriangles.lists.indices.size();
        append(mTriangles.lists);
        return mTriangles.AddSubMesh(first, mTriangles.lists.indices.size());
    }

    /// Before the first `Join`.
    void EndAdding();
    bool Owns(const Mesh* mesh) const { return mesh == mSquares.mesh || mesh == mTriangles.mesh; }
    /// A further sub-mesh with all that these show, in their order.
    int Join(const Mesh* mesh, std::span<const int> subMeshes);

    /// Only now do the meshes hold what was added.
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
