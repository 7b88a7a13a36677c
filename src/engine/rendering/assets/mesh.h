#pragma once

#include "engine/assets/asset.h"
#include "engine/core/math.h"
#include "engine/rendering/assets/devicecopy.h"

#include <array>
#include <span>
#include <vector>

namespace engine
{

enum class Topology
{
    Triangles,
    Lines,
    LineStrip,
    Points
};

/// A part of the index list that is drawn with a material of its own.
struct SubMesh
{
    int start = 0, count = 0;
    int baseVertex = 0; // added to every index
    engine::Topology topology = engine::Topology::Triangles;
    Box bounds;

    void Describe(Fields& f);
};

struct BoneWeight
{
    std::array<std::int32_t, 4> bones{};
    std::array<float, 4> weights{};

    void Describe(Fields& f);
};

/// The lists of a mesh; each channel is empty or has one entry for each vertex.
struct MeshLists
{
    std::vector<vec3> vertices, normals;
    std::vector<Color> colors;
    std::array<std::vector<vec2>, 4> coordinates;
    std::vector<BoneWeight> boneWeights;
    std::vector<std::uint32_t> indices;

    void Clear();
};

/// A shape: lists with a value for each vertex, and triangles that run clockwise when seen from the front. The vertices
/// have to be set first. An empty list removes its channel.
class Mesh : public Asset
{
public:
    static constexpr int COORDINATE_SETS = std::tuple_size_v<decltype(MeshLists::coordinates)>;

    const std::vector<vec3>& Vertices() const { return mLists.vertices; }
    const std::vector<vec3>& Normals() const { return mLists.normals; }
    const std::vector<Color>& Colors() const { return mLists.colors; }
    const std::vector<vec2>& Coordinates(int set = 0) const { return mLists.coordinates[set]; }
    const std::vector<BoneWeight>& BoneWeights() const { return mLists.boneWeights; }
    const std::vector<std::uint32_t>& Indices() const { return mLists.indices; }
    void Vertices(std::vector<vec3> list);
    void Normals(std::vector<vec3> list);
    void Colors(std::vector<Color> list);
    void Coordinates(int set, std::vector<vec2> list);
    void BoneWeights(std::vector<BoneWeight> list);

    /// Sets all triangles, as a single sub-mesh.
    void Triangles(std::vector<std::uint32_t> list);
    const std::vector<std::uint32_t>& Triangles() const { return mLists.indices; }
    /// Sets the index list and the sub-meshes as they are.
    void Indices(std::vector<std::uint32_t> list, std::vector<engine::SubMesh> subMeshes);

    int SubMeshCount() const { return static_cast<int>(mSubMeshes.size()); }
    /// Changes the number of sub-meshes. The first ones stay.
    void SubMeshCount(int count);
    const engine::SubMesh& SubMesh(int index) const { return mSubMeshes.at(index); }
    void SubMesh(int index, const engine::SubMesh& subMesh);

    const std::vector<mat4>& BindPoses() const { return mBindPoses; }
    void BindPoses(std::vector<mat4> list);

    const Box& Bounds() const { return mBounds; }
    void Bounds(const Box& bounds);
    void RecomputeBounds();
    /// Sets each vertex's normal to the mean of its triangles' normals.
    void RecomputeNormals();

    void Clear();
    /// For shapes that change often: lets a function fill the emptied lists, and makes one sub-mesh of their triangles.
    /// No new memory is needed once the lists have grown.
    template <class F>
    void Rewrite(F&& fill)
    {
        mLists.Clear();
        fill(mLists);
        TakeAsOne();
    }
    /// Swaps the lists and sub-meshes with these, which have to fit together. The bounds stay.
    void Exchange(MeshLists& lists, std::vector<engine::SubMesh>& subMeshes);
    /// Copies everything but the name.
    void CopyFrom(const Mesh& other);
    bool isReadable = true;

    struct Part
    {
        const Mesh* mesh = nullptr;
        int subMesh = 0;
        mat4 matrix{1};
    };
    /// Replaces this mesh by one with a sub-mesh for each part, in order. The matrices are ignored. Each part keeps its
    /// bones: the bind poses follow one another, and the bone numbers are adapted.
    void JoinApart(std::span<const Part> parts);
    /// Replaces this mesh by one with a single sub-mesh, in which each part is moved by its matrix. A part without a
    /// mesh adds nothing.
    void JoinAsOne(std::span<const Part> parts);

    /// A cube with sides of length 1.
    static Ref<Mesh> Cube();
    /// A square of 10 x 10 on the ground, facing up.
    static Ref<Mesh> Plane();

    /// A number that changes with the mesh.
    std::uint32_t Version() const { return mVersion; }
    DeviceSlot& OnDevice() const { return mOnDevice; }

    void Describe(Fields& f) override;
    Ref<Object> Copied() const override;

protected:
    void Dead() override;

private:
    void Append(const Part& part, bool carried);
    void Check(Fields& f) const;
    void TakeAsOne();
    void TakeOver(Mesh&& other);
    void Changed() { ++mVersion; }

    MeshLists mLists;
    std::vector<engine::SubMesh> mSubMeshes;
    std::vector<mat4> mBindPoses;
    Box mBounds;
    std::uint32_t mVersion = 1;
    mutable DeviceSlot mOnDevice;
};

/// Some sub-meshes of a mesh that follow one another. There may be none.
struct MeshStretch
{
    Mesh* mesh = nullptr;
    int first = 0, count = 0;
};

} // namespace engine
