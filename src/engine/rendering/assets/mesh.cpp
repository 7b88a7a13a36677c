/*
 * Keeps the vertex channels, indices, sub-meshes and bind poses of a mesh, and builds, joins,
 * stores and checks them. Setters replace a whole list and end in Changed, some by way of
 * RecomputeBounds. A sub-mesh is a range of the index list, and Kept cuts such ranges to fit,
 * which the loops over them rely on; so indices have to be set before single sub-meshes. The joins
 * collect parts in a separate mesh with Append and then move its contents into this one, so that
 * this mesh may itself be one of the parts.
 */
#include "engine/rendering/assets/mesh.h"

#include "engine/assets/assetkind.h"
#include "engine/core/fields.h"
#include "engine/core/type.h"

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

const auto registeredMesh = Register<Mesh>("Mesh").Base<Asset>();
const bool enteredMesh = AssetKind::Enter<Mesh>("mesh", {".mesh"});
const auto topologies = Enumeration::Enter<Topology>({{"Triangles", 0}, {"Lines", 1}, {"LineStrip", 2}, {"Points", 3}});

/// The box around the vertices that a sub-mesh uses.
Box BoundsOf(const Mesh& mesh, const SubMesh& subMesh)
{
    // The corners start inside out, so the first vertex sets both. If no vertex is found they stay
    // that way, and the check at the end gives a default box.
    vec3 low(INFINITY), high(-INFINITY);
    const std::span<const std::uint32_t> indices(mesh.Indices());
    // The range must lie within the index list. The sum wraps round: index 5 with a base of -3 is
    // vertex 2, while index 1 becomes a huge number and is skipped like any other vertex that does
    // not exist.
    for (const std::uint32_t index : indices.subspan(subMesh.start, subMesh.count))
        if (const std::size_t vertex = index + subMesh.baseVertex; vertex < mesh.Vertices().size())
        {
            low = glm::min(low, mesh.Vertices()[vertex]);
            high = glm::max(high, mesh.Vertices()[vertex]);
        }
    return low.x <= high.x ? Box::FromCorners(low, high) : Box();
}

/// Adds one channel of a part. When only one of the two meshes has the channel, the gap is filled.
template <class T, class F>
void AppendChannel(std::vector<T>& all, const std::vector<T>& part, std::size_t before, std::size_t count,
                   const T& filling, F&& carry)
{
    // A channel that neither mesh has stays empty and takes no memory.
    if (all.empty() && part.empty())
        return;
    // With 4 vertices before and 3 in the part, a channel that only the part has gets 4 fillings
    // and then its 3 values. One that only this mesh has keeps its 4 and gets 3 fillings.
    all.resize(before, filling);
    if (part.empty())
        all.resize(before + count, filling);
    else
        std::transform(part.begin(), part.end(), std::back_inserter(all), carry);
}

/// A stored sub-mesh, cut to the indices that exist.
SubMesh Kept(SubMesh subMesh, std::size_t indices)
{
    // A stored number may be outside the enumeration.
    subMesh.topology = std::clamp(subMesh.topology, Topology::Triangles, Topology::Points);
    const int size = static_cast<int>(indices);
    subMesh.start = std::clamp(subMesh.start, 0, size);
    // The count is measured from the corrected start, so the order matters. Of 10 indices, a start
    // of 8 with a count of 5 keeps 2, and a start of 12 becomes 10 with a count of 0.
    subMesh.count = std::clamp(subMesh.count, 0, size - subMesh.start);
    return subMesh;
}

// Gives the columns of a matrix names of their own. Mesh::Describe copies the bind poses into
// these and, after reading, back again.
struct StoredMatrix
{
    mat4 matrix{1};

    void Describe(Fields& f)
    {
        f("x", matrix[0]);
        f("y", matrix[1]);
        f("z", matrix[2]);
        f("position", matrix[3]);
    }
};

/// In a bone weight: a bone that the mesh lacks. What hangs on it stands where the mesh's node stands.
constexpr std::int32_t NO_BONE = -1;

// Describe and Check share these names, so a refusal names the field as it is stored.
constexpr const char* COORDINATE_NAMES[] = {"coordinates", "coordinates2", "coordinates3", "coordinates4"};

} // namespace

void SubMesh::Describe(Fields& f)
{
    f("start", start);
    f("count", count);
    f("baseVertex", baseVertex);
    f("topology", topology);
    f("bounds", bounds);
}

void BoneWeight::Describe(Fields& f)
{
    static constexpr const char* BONES[] = {"bone0", "bone1", "bone2", "bone3"};
    static constexpr const char* WEIGHTS[] = {"weight0", "weight1", "weight2", "weight3"};
    for (int i = 0; i < 4; ++i)
    {
        f(BONES[i], bones[i]);
        f(WEIGHTS[i], weights[i]);
    }
}

// Emptied vectors keep their memory, so lists that are filled again and again need few new
// allocations.
void MeshLists::Clear()
{
    vertices.clear();
    normals.clear();
    colors.clear();
    for (std::vector<vec2>& set : coordinates)
        set.clear();
    boneWeights.clear();
    indices.clear();
}

void Mesh::Vertices(std::vector<vec3> list)
{
    mLists.vertices = std::move(list);
    Changed();
}

void Mesh::Normals(std::vector<vec3> list)
{
    mLists.normals = std::move(list);
    Changed();
}

void Mesh::Colors(std::vector<Color> list)
{
    mLists.colors = std::move(list);
    Changed();
}

void Mesh::Coordinates(int set, std::vector<vec2> list)
{
    // A set that does not exist throws, a negative one too.
    mLists.coordinates.at(set) = std::move(list);
    Changed();
}

void Mesh::BoneWeights(std::vector<BoneWeight> list)
{
    mLists.boneWeights = std::move(list);
    Changed();
}

// Replaces all sub-meshes by a single one. The vertices should be set before, because the bounds
// are measured here.
void Mesh::Triangles(std::vector<std::uint32_t> list)
{
    mLists.indices = std::move(list);
    TakeAsOne();
}

void Mesh::TakeAsOne()
{
    mSubMeshes.resize(1);
    // The first sub-mesh survives the resize with its old range and base vertex, so it is reset.
    mSubMeshes.front() = {};
    mSubMeshes.front().count = static_cast<int>(mLists.indices.size());
    RecomputeBounds();
}

// The caller gets the old lists back and can fill their memory again. Nothing is cut or measured
// here: the ranges must already fit the indices, and the bounds stay as they were.
void Mesh::Exchange(MeshLists& lists, std::vector<engine::SubMesh>& subMeshes)
{
    std::swap(mLists, lists);
    std::swap(mSubMeshes, subMeshes);
    Changed();
}

void Mesh::Indices(std::vector<std::uint32_t> list, std::vector<engine::SubMesh> subMeshes)
{
    mLists.indices = std::move(list);
    mSubMeshes = std::move(subMeshes);
    // The new indices are already in place, so the ranges are cut to the right length. The bounds
    // of the sub-meshes are taken as given.
    for (engine::SubMesh& subMesh : mSubMeshes)
        subMesh = Kept(subMesh, mLists.indices.size());
    Changed();
}

void Mesh::SubMeshCount(int count)
{
    // A negative count would turn into a huge size.
    mSubMeshes.resize(static_cast<std::size_t>(std::max(count, 0)));
    Changed();
}

void Mesh::SubMesh(int index, const engine::SubMesh& subMesh)
{
    // The range is cut to the indices that are there now; while there are none, its count becomes
    // 0.
    mSubMeshes.at(index) = Kept(subMesh, mLists.indices.size());
    Changed();
}

void Mesh::BindPoses(std::vector<mat4> list)
{
    mBindPoses = std::move(list);
    Changed();
}

void Mesh::Bounds(const Box& bounds)
{
    mBounds = bounds;
    Changed();
}

// The box of the mesh takes in all vertices, even those that no index uses, while the box of a
// sub-mesh takes in only those it uses.
void Mesh::RecomputeBounds()
{
    vec3 low(INFINITY), high(-INFINITY);
    for (const vec3& vertex : mLists.vertices)
    {
        low = glm::min(low, vertex);
        high = glm::max(high, vertex);
    }
    mBounds = mLists.vertices.empty() ? Box() : Box::FromCorners(low, high);
    for (engine::SubMesh& subMesh : mSubMeshes)
        subMesh.bounds = BoundsOf(*this, subMesh);
    Changed();
}

void Mesh::RecomputeNormals()
{
    mLists.normals.assign(mLists.vertices.size(), vec3(0));
    for (const engine::SubMesh& subMesh : mSubMeshes)
    {
        if (subMesh.topology != engine::Topology::Triangles)
            continue;
        // One or two indices left over at the end are ignored: with 7 there are triangles at 0 and
        // 3 only.
        for (int i = subMesh.start; i + 2 < subMesh.start + subMesh.count; i += 3)
        {
            const std::size_t a = mLists.indices[i] + subMesh.baseVertex,
                              b = mLists.indices[i + 1] + subMesh.baseVertex,
                              c = mLists.indices[i + 2] + subMesh.baseVertex;
            // A triangle with a missing corner adds nothing, but the others still count.
            if (std::max({a, b, c}) >= mLists.vertices.size())
                continue;
            // The length of the cross product grows with the area. Without the normalising, large
            // triangles would outweigh small ones at a shared vertex.
            const vec3 normal = Normalised(
                glm::cross(mLists.vertices[b] - mLists.vertices[a], mLists.vertices[c] - mLists.vertices[a]));
            for (const std::size_t corner : {a, b, c})
                mLists.normals[corner] += normal;
        }
    }
    // The sums become averages in direction, so shared vertices look smooth, and edges stay sharp
    // only where the vertices are doubled.
    for (vec3& normal : mLists.normals)
        normal = Normalised(normal);
    Changed();
}

void Mesh::Clear()
{
    mLists.Clear();
    mSubMeshes.clear();
    mBindPoses.clear();
    mBounds = {};
    Changed();
}

// Adds the vertices of a part and one of its sub-meshes, moved by the matrix if `carried` is set.
// The part must not be this mesh, whose lists grow while the part's are read. Bounds and Changed
// are left to the caller.
void Mesh::Append(const Part& part, bool carried)
{
    const Mesh& from = *part.mesh;
    // These are counted before anything is added, since all offsets below start from the old
    // sizes.
    const std::size_t before = mLists.vertices.size(), count = from.mLists.vertices.size();
    const int firstBone = static_cast<int>(mBindPoses.size()), bones = static_cast<int>(from.mBindPoses.size());
    const auto same = [](const auto& value) { return value; };

    for (const vec3& vertex : from.mLists.vertices)
        mLists.vertices.push_back(carried ? TransformPoint(part.matrix, vertex) : vertex);
    // Normals stand upright on surfaces that the matrix stretches unevenly.
    const glm::mat3 turn = carried ? glm::transpose(glm::inverse(glm::mat3(part.matrix))) : glm::mat3(1);
    // For a stretch by 2 along x, the normal (1, 1, 0) becomes (0.5, 1, 0) before it is
    // normalised. That is still upright on the edge (1, -1, 0), which becomes (2, -1, 0).
    AppendChannel(mLists.normals, from.mLists.normals, before, count, vec3(0),
                  [&](const vec3& normal) { return carried ? Normalised(turn * normal) : normal; });
    AppendChannel(mLists.colors, from.mLists.colors, before, count, WHITE, same);
    for (int set = 0; set < COORDINATE_SETS; ++set)
        AppendChannel(mLists.coordinates[set], from.mLists.coordinates[set], before, count, vec2(0), same);
    // Bones are numbered on behind those that are here: with 3 bind poses before, the part's bone
    // 1 becomes 4. A number outside the part's own poses would then hit the bone of another part,
    // so it becomes NO_BONE.
    AppendChannel(mLists.boneWeights, from.mLists.boneWeights, before, count, BoneWeight(),
                  [&](BoneWeight weight)
                  {
                      for (std::int32_t& bone : weight.bones)
                          bone = bone >= 0 && bone < bones ? bone + firstBone : NO_BONE;
                      return weight;
                  });
    mBindPoses.insert(mBindPoses.end(), from.mBindPoses.begin(), from.mBindPoses.end());

    // If the part names no existing sub-mesh, a default one is used, though all its vertices have
    // been added.
    engine::SubMesh subMesh;
    if (part.subMesh >= 0 && part.subMesh < from.SubMeshCount())
        subMesh = from.mSubMeshes[part.subMesh];
    const std::span<const std::uint32_t> indices(from.mLists.indices);
    const int start = static_cast<int>(mLists.indices.size());
    // The base vertex goes into the index itself: index 2 with a base of 10, behind 100 older
    // vertices, becomes 112.
    for (const std::uint32_t index : indices.subspan(subMesh.start, subMesh.count))
        mLists.indices.push_back(static_cast<std::uint32_t>(index + subMesh.baseVertex + before));
    // A mirroring matrix turns the triangles inside out.
    if (carried && subMesh.topology == engine::Topology::Triangles && glm::determinant(glm::mat3(part.matrix)) < 0)
        for (std::size_t i = start; i + 2 < mLists.indices.size(); i += 3)
            std::swap(mLists.indices[i + 1], mLists.indices[i + 2]);
    subMesh.start = start;
    // The indices already contain the base, which would otherwise be added twice.
    subMesh.baseVertex = 0;
    mSubMeshes.push_back(subMesh);
}

void Mesh::CopyFrom(const Mesh& other)
{
    TakeOver(Mesh(other));
}

// Moves the geometry alone; name, path and `isReadable` of this mesh stay.
void Mesh::TakeOver(Mesh&& other)
{
    mLists = std::move(other.mLists);
    mSubMeshes = std::move(other.mSubMeshes);
    mBindPoses = std::move(other.mBindPoses);
    mBounds = other.mBounds;
    Changed();
}

void Mesh::JoinApart(std::span<const Part> parts)
{
    Mesh joined;
    // A missing mesh leaves a default sub-mesh, so that sub-mesh i always belongs to part i.
    for (const Part& part : parts)
        if (part.mesh && !part.mesh->IsDestroyed())
            joined.Append(part, false);
        else
            joined.mSubMeshes.emplace_back();
    joined.RecomputeBounds();
    TakeOver(std::move(joined));
}

void Mesh::JoinAsOne(std::span<const Part> parts)
{
    Mesh joined;
    for (const Part& part : parts)
        if (part.mesh && !part.mesh->IsDestroyed())
            joined.Append(part, true);
    // The vertices have been carried to their places, and the joined mesh has no bones any more.
    joined.mBindPoses.clear();
    joined.mLists.boneWeights.clear();
    // This puts one sub-mesh in place of those that Append made, and measures the bounds.
    joined.Triangles(std::move(joined.mLists.indices));
    TakeOver(std::move(joined));
}

Ref<Mesh> Mesh::Cube()
{
    const Ref<Mesh> mesh = Make<Mesh>();
    std::vector<vec3> vertices, normals;
    std::vector<vec2> coordinates;
    std::vector<std::uint32_t> triangles;
    for (int side = 0; side < 6; ++side)
    {
        vec3 out(0), up(0);
        // Sides 0 and 1 face along x and against it, 2 and 3 along y, 4 and 5 along z. The next
        // axis in turn is up, so for z it is x.
        out[side / 2] = side % 2 ? -1.0f : 1.0f;
        up[(side / 2 + 1) % 3] = 1;
        const vec3 right = glm::cross(up, -out); // seen from outside
        // Each side has 4 vertices of its own, 24 in all, because the sides that meet in a corner
        // need different normals there.
        const std::uint32_t first = static_cast<std::uint32_t>(vertices.size());
        for (const vec2 corner : {vec2(0, 0), vec2(0, 1), vec2(1, 1), vec2(1, 0)})
        {
            vertices.push_back(0.5f * out + (corner.x - 0.5f) * right + (corner.y - 0.5f) * up);
            normals.push_back(out);
            coordinates.push_back(corner);
        }
        for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3})
            triangles.push_back(first + corner);
    }
    mesh->Name("Cube");
    mesh->Vertices(std::move(vertices));
    mesh->Normals(std::move(normals));
    mesh->Coordinates(0, std::move(coordinates));
    // This comes last, since it measures the vertices.
    mesh->Triangles(std::move(triangles));
    return mesh;
}

Ref<Mesh> Mesh::Plane()
{
    const Ref<Mesh> mesh = Make<Mesh>();
    mesh->Name("Plane");
    mesh->Vertices({{-5, 0, -5}, {-5, 0, 5}, {5, 0, 5}, {5, 0, -5}});
    mesh->Normals(std::vector<vec3>(4, vec3(0, 1, 0)));
    mesh->Coordinates(0, {{0, 0}, {0, 1}, {1, 1}, {1, 0}});
    // In this order the cross product in RecomputeNormals points up as well, like the normals
    // above.
    mesh->Triangles({0, 1, 2, 0, 2, 3});
    return mesh;
}

void Mesh::Describe(Fields& f)
{
    f("vertices", mLists.vertices);
    f("normals", mLists.normals);
    f("colors", mLists.colors);
    for (int set = 0; set < COORDINATE_SETS; ++set)
        f(COORDINATE_NAMES[set], mLists.coordinates[set]);
    f("boneWeights", mLists.boneWeights);
    f("indices", mLists.indices);
    f("subMeshes", mSubMeshes);
    std::vector<StoredMatrix> poses;
    for (const mat4& pose : mBindPoses)
        poses.push_back({pose});
    f("bindPoses", poses);
    f("readable", isReadable);
    if (!f.IsReading())
        return;

    // Reading has filled the lists directly. They now go through the setters, which cut the
    // ranges, before anything walks over them.
    mBindPoses.clear();
    for (const StoredMatrix& pose : poses)
        mBindPoses.push_back(pose.matrix);
    // A mesh stored without sub-meshes gets one over all its indices.
    if (mSubMeshes.empty() && !mLists.indices.empty())
        Triangles(std::move(mLists.indices));
    else
        Indices(std::move(mLists.indices), std::move(mSubMeshes));
    // Stored boxes of sub-meshes are replaced by measured ones.
    RecomputeBounds();
    if (f.Checks())
        Check(f);
}

void Mesh::Check(Fields& f) const
{
    // An empty channel is fine, as it means that the mesh does not have it.
    const auto checkLength = [&](const char* name, std::size_t length)
    {
        if (length != 0 && length != Vertices().size())
            f.Refuse(name, "one for each of the " + std::to_string(Vertices().size()) + " vertices is expected");
    };
    checkLength("normals", Normals().size());
    checkLength("colors", Colors().size());
    checkLength("boneWeights", BoneWeights().size());
    for (int set = 0; set < COORDINATE_SETS; ++set)
        checkLength(COORDINATE_NAMES[set], Coordinates(set).size());
    // Only indices that a sub-mesh uses are checked, with its base added: index 3 with a base of 4
    // needs 8 vertices.
    for (const engine::SubMesh& part : mSubMeshes)
        for (const std::uint32_t index : std::span(Indices()).subspan(part.start, part.count))
            if (index + static_cast<std::uint32_t>(part.baseVertex) >= Vertices().size())
                f.Refuse("indices", "there is no vertex " + std::to_string(index));
}

Ref<Object> Mesh::Copied() const
{
    const Ref<Mesh> copy = Make<Mesh>(*this);
    // The copy is a mesh of its own and must not pass for the one at that path.
    copy->Path("");
    return copy;
}

void Mesh::Dead()
{
    // References to a destroyed mesh can remain, which is why the joins ask IsDestroyed, so its
    // data is dropped here.
    mOnDevice.Set(nullptr);
    Clear();
    Asset::Dead();
}

} // namespace engine
