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

/// A stretch of the index list that is drawn with a material of its own.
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

/// A shape: lists of vertex values of one length, and triangles that run clockwise seen from the front. Write the
/// vertices first; an empty list takes a channel out.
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

    /// All triangles; writing them makes one sub-mesh of the whole list.
    void Triangles(std::vector<std::uint32_t> list);
    const std::vector<std::uint32_t>& Triangles() const { return mLists.indices; }
    /// Index list and sub-meshes as they are.
    void Indices(std::vector<std::uint32_t> list, std::vector<engine::SubMesh> subMeshes);

    int SubMeshCount() const { return static_cast<int>(mSubMeshes.size()); }
    /// Growing keeps the old ones.
    void SubMeshCount(int count);
    const engine::SubMesh& SubMesh(int index) const { return mSubMeshes.at(index); }
    void SubMesh(int index, const engine::SubMesh& subMesh);

    const std::vector<mat4>& BindPoses() const { return mBindPoses; }
    void BindPoses(std::vector<mat4> list);

    const Box& Bounds() const { return mBounds; }
    void Bounds(const Box& bounds);
    void RecomputeBounds();
    /// The mean of the normals of a vertex's triangles.
    void RecomputeNormals();

    void Clear();
    /// For shapes that change often: gives the lists, emptied, to a function that fills them, and takes their triangles
    /// as one sub-mesh. Needs no new memory once they have grown.
    template <class F>
    void Rewrite(F&& fill)
    {
        mLists.Clear();
        fill(mLists);
        TakeAsOne();
    }
    /// Swaps lists and sub-meshes with the caller's, who sees to it that they fit together. The bounds stay.
    void Exchange(MeshLists& lists, std::vector<engine::SubMesh>& subMeshes);
    /// Everything but the name.
    void CopyFrom(const Mesh& other);
    bool isReadable = true;

    struct Part
    {
        const Mesh* mesh = nullptr;
        int subMesh = 0;
        mat4 matrix{1};
    };
    /// Replaces this mesh by one sub-mesh for each part, in order; the matrices are ignored. The bind poses of each
    /// part's mesh follow one another, and its bone numbers point into its own block.
    void JoinApart(std::span<const Part> parts);
    /// Replaces this mesh by one sub-mesh of all parts, each carried by its matrix. A part without a mesh adds nothing.
    void JoinAsOne(std::span<const Part> parts);

    /// Side 1.
    static Ref<Mesh> Cube();
    /// 10 x 10 on the ground, facing up.
    static Ref<Mesh> Plane();
    static Ref<Mesh> Sphere(float radius = 0.5f);

    /// Counts the changes.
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

/// Sub-meshes in a row; there may be none.
struct MeshStretch
{
    Mesh* mesh = nullptr;
    int first = 0, count = 0;
};

} // namespace engine
