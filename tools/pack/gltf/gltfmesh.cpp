/*
 * Turns one glTF mesh into the JSON of an engine mesh. ImportMesh builds a Primitive for each part
 * of the source, whose constructor mirrors the points, finds the triangles and settles which
 * vertices are written. The Add methods then append to lists that the whole mesh shares, each in
 * the order of mVertices, so that entry n of every vertex list belongs to the same vertex. Input
 * that can't be used ends in a runtime_error.
 */
#include "tools/pack/gltf/gltffile.h"

#include <algorithm>
#include <numeric>

using engine::vec3;
using engine::vec4;
using nlohmann::json;

namespace
{

/// One primitive of a mesh, in the engine's space.
class Primitive
{
public:
    Primitive(const GltfFile& file, const tinygltf::Primitive& source) : mFile(file), mSource(source)
    {
        if (!source.targets.empty())
            throw std::runtime_error("morph targets can't be used");
        if (!Has("POSITION"))
            throw std::runtime_error("a primitive has no positions");
        mPositions = file.Vectors(source.attributes.at("POSITION"), 3);
        std::ranges::transform(mPositions, mPositions.begin(), MirroredPoint);
        mVertices.resize(mPositions.size());
        // At first the written vertices are simply those of the file: 0, 1, 2 and so on. Corners
        // returns this list when the primitive has no indices, so it must be filled before
        // FindTriangles runs.
        std::iota(mVertices.begin(), mVertices.end(), 0u);
        FindTriangles();
        if (Has("NORMAL"))
            return;
        // Until here mTriangles names vertices of the file. That list becomes the order of
        // writing, and each triangle then names three places in a row: a quad with 4 vertices and
        // 6 indices is written as 6 vertices.
        mVertices = mTriangles; // flat, so each triangle needs corners of its own
        std::iota(mTriangles.begin(), mTriangles.end(), 0u);
    }

    bool Has(const std::string& attribute) const { return mSource.attributes.contains(attribute); }

    void AddShape(json& mesh) const
    {
        // Taken before anything is appended, because the indices of a primitive count from 0 while
        // the list of vertices is shared. After a primitive with 4 vertices, index 2 is written as
        // 6.
        const std::size_t first = mesh["vertices"].size();
        mesh["subMeshes"].push_back({{"start", mesh["indices"].size()}, {"count", mTriangles.size()}});
        for (const std::uint32_t index : mTriangles)
            mesh["indices"].push_back(first + index);
        const std::vector<vec4> normals = Attribute("NORMAL", 3);
        for (std::size_t i = 0; i < mVertices.size(); ++i)
        {
            mesh["vertices"].push_back(JsonOf(mPositions[mVertices[i]], 3));
            // Without normals, mVertices holds three corners per triangle, so i - i % 3 is the
            // first corner of the triangle around i: 7 gives 6.
            const vec3 normal = Has("NORMAL") ? vec3(MirroredPoint(normals[i])) : FlatNormal(i - i % 3);
            mesh["normals"].push_back(JsonOf({engine::Normalised(normal), 0}, 3));
        }
    }

    /// Adds texture coordinates. They are turned upside down, since the engine's first row of a picture is the bottom
    /// one.
    void AddCoordinates(json& list, const std::string& attribute) const
    {
        // A v of 0.25 is written as 0.75. A primitive without the attribute gets (0, 1) for each
        // vertex, which keeps the list as long as that of the vertices.
        for (const vec4& at : Attribute(attribute, 2))
            list.push_back({at.x, 1 - at.y});
    }

    void AddColors(json& list) const
    {
        // Colours may have three or four components. With three, alpha becomes 1; without any
        // colours, the vertices are white, not the 0 that Attribute returns.
        const bool hasAlpha = Has("COLOR_0") && mFile.WidthOf(mSource.attributes.at("COLOR_0")) == 4;
        for (const vec4& color : Attribute("COLOR_0", hasAlpha ? 4 : 3))
            list.push_back(JsonOf(Has("COLOR_0") ? InGamma({vec3(color), hasAlpha ? color.w : 1}) : vec4(1), 4));
    }

    void AddWeights(json& list, std::size_t boneCount) const
    {
        if (!Has("JOINTS_0") || !Has("WEIGHTS_0"))
            throw std::runtime_error("a primitive of a skin has no joints or weights");
        std::vector<Influences> all(mVertices.size());
        // Each set holds four influences, and the first missing number ends the search. A set of
        // joints without its weights adds nothing, since Attribute then yields weights of 0.
        for (int set = 0; Has("JOINTS_" + std::to_string(set)); ++set)
        {
            const auto bones = Attribute("JOINTS_" + std::to_string(set), 4);
            const auto weights = Attribute("WEIGHTS_" + std::to_string(set), 4);
            // Influences without weight are dropped here, so the joints beside them are never
            // checked against the skin.
            for (std::size_t vertex = 0; vertex < all.size(); ++vertex)
                for (int i = 0; i < 4; ++i)
                    if (weights[vertex][i] > 0)
                        all[vertex].emplace_back(weights[vertex][i], bones[vertex][i]);
        }
        for (Influences& influences : all)
            list.push_back(StrongestFour(influences, boneCount));
    }

private:
    using Influences = std::vector<std::pair<float, float>>; // weight and bone

    // Sorts the influences in place, keeps at most four and scales them so that their weights add
    // up to 1. With fewer than four, the fields of the others are left out.
    static json StrongestFour(Influences& influences, std::size_t boneCount)
    {
        // A vertex without any weight follows bone 0 completely. This also keeps the sum below
        // above 0, so the division is defined.
        if (influences.empty())
            influences.emplace_back(1.0f, 0.0f);
        // Pairs compare by their first member, the weight, so the strongest come first.
        std::ranges::sort(influences, std::greater());
        influences.resize(std::min<std::size_t>(influences.size(), 4));
        float sum = 0;
        // The sum covers only those that were kept. Weights of 0.4, 0.2 and four times 0.1 keep
        // 0.8 in total, and are written as 0.5, 0.25, 0.125 and 0.125.
        for (const auto& [weight, bone] : influences)
            sum += weight;
        json result;
        for (std::size_t i = 0; i < influences.size(); ++i)
        {
            const auto [weight, bone] = influences[i];
            if (bone < 0 || bone >= static_cast<float>(boneCount))
                throw std::runtime_error("a vertex names a joint that the skin lacks");
            result["bone" + std::to_string(i)] = static_cast<int>(bone);
            result["weight" + std::to_string(i)] = weight / sum;
        }
        return result;
    }

    /// The values of an attribute for each vertex that is written. They are 0 when the primitive lacks it.
    std::vector<vec4> Attribute(const std::string& name, int width) const
    {
        const std::vector<vec4> stored =
            Has(name) ? mFile.Vectors(mSource.attributes.at(name), width) : std::vector(mPositions.size(), vec4(0));
        // mVertices holds places in the list of positions, so a shorter attribute would be read
        // past its end.
        if (stored.size() != mPositions.size())
            throw std::runtime_error(name + " is not as long as POSITION");
        std::vector<vec4> values;
        for (const std::uint32_t vertex : mVertices)
            values.push_back(stored[vertex]);
        return values;
    }

    // The vertices of the file in the order in which the triangles use them. It may only be called
    // while mVertices still has its first content, that is, from FindTriangles.
    std::vector<std::uint32_t> Corners() const
    {
        if (mSource.indices < 0)
            return mVertices;
        std::vector<std::uint32_t> corners;
        for (const double index : mFile.Numbers(mSource.indices, 1))
        {
            if (index < 0 || index >= static_cast<double>(mPositions.size()))
                throw std::runtime_error("an index names no vertex");
            corners.push_back(static_cast<std::uint32_t>(index));
        }
        return corners;
    }

    /// Finds the triangles and turns them round, since those of the file run counter-clockwise.
    void FindTriangles()
    {
        const std::vector<std::uint32_t> corners = Corners();
        // The second and third corners change places here, for all three modes alike.
        const auto add = [&](std::size_t a, std::size_t b, std::size_t c) {
            mTriangles.insert(mTriangles.end(), {corners[a], corners[c], corners[b]});
        };
        // The condition i + 2 < size drops corners left over at the end and copes with an empty
        // list. In a strip, every second triangle runs the other way, so its last two corners are
        // swapped beforehand: i = 1 passes 1, 3, 2, which is stored as 1, 2, 3.
        if (mSource.mode == TINYGLTF_MODE_TRIANGLES)
            for (std::size_t i = 0; i + 2 < corners.size(); i += 3)
                add(i, i + 1, i + 2);
        else if (mSource.mode == TINYGLTF_MODE_TRIANGLE_STRIP)
            for (std::size_t i = 0; i + 2 < corners.size(); ++i)
                add(i, i + 1 + i % 2, i + 2 - i % 2);
        else if (mSource.mode == TINYGLTF_MODE_TRIANGLE_FAN)
            for (std::size_t i = 0; i + 2 < corners.size(); ++i)
                add(0, i + 1, i + 2);
        else
            throw std::runtime_error("points and lines can't be used");
    }

    // Expects a primitive without normals, where firstCorner and the two places after it form one
    // triangle. The corners are already mirrored and turned round.
    vec3 FlatNormal(std::size_t firstCorner) const
    {
        const auto corner = [&](std::size_t i) { return vec3(mPositions[mVertices[firstCorner + i]]); };
        const vec3 across = glm::cross(corner(1) - corner(0), corner(2) - corner(0));
        // Corners on one line give a product of 0, which has no direction and would normalise to
        // NaN, so such a triangle points up.
        return across == vec3(0) ? vec3(0, 1, 0) : glm::normalize(across);
    }

    // Both are references, so the file and its model must outlive the primitive.
    const GltfFile& mFile;
    const tinygltf::Primitive& mSource;
    std::vector<vec4> mPositions;
    std::vector<std::uint32_t> mVertices;  // those of the file, in the order in which they are written
    std::vector<std::uint32_t> mTriangles; // places in that order
};

json BindPoses(const GltfFile& file, const tinygltf::Skin& skin)
{
    const auto numbers =
        skin.inverseBindMatrices < 0 ? std::vector<double>() : file.Numbers(skin.inverseBindMatrices, 16);
    // Without this check, the loop over the joints would read past the end of the numbers.
    if (skin.inverseBindMatrices >= 0 && numbers.size() < skin.joints.size() * 16)
        throw std::runtime_error("the skin has fewer bind matrices than joints");
    const engine::mat4 mirror = engine::Matrix(vec3(0), engine::IDENTITY, {-1, 1, 1});
    json poses = json::array();
    for (std::size_t joint = 0; joint < skin.joints.size(); ++joint)
    {
        engine::mat4 pose(1);
        // glTF stores matrices column by column, so numbers 12 to 14 land in pose[3], the
        // position. Without bind matrices, each pose stays the identity.
        for (int i = 0; i < 16 && !numbers.empty(); ++i)
            pose[i / 4][i % 4] = static_cast<float>(numbers[joint * 16 + i]);
        // Mirroring on both sides moves the matrix itself into the mirrored space: a translation
        // of (2, 3, 4) becomes (-2, 3, 4), and an identity stays one.
        pose = mirror * pose * mirror;
        poses.push_back({{"x", JsonOf(pose[0], 4)},
                         {"y", JsonOf(pose[1], 4)},
                         {"z", JsonOf(pose[2], 4)},
                         {"position", JsonOf(pose[3], 4)}});
    }
    return poses;
}

} // namespace

json ImportMesh(const GltfFile& file, const tinygltf::Mesh& source, int skinIndex)
{
    std::vector<Primitive> primitives;
    for (const tinygltf::Primitive& primitive : source.primitives)
        primitives.emplace_back(file, primitive);
    // What one of them has, all need.
    const auto isUsed = [&](const char* attribute)
    { return std::ranges::any_of(primitives, [&](const Primitive& one) { return one.Has(attribute); }); };
    // A negative index means a mesh without a skin, which gets neither weights nor bind poses.
    const tinygltf::Skin* skin = skinIndex < 0 ? nullptr : &GltfFile::At(file.Model().skins, skinIndex, "skin");

    json mesh{{"vertices", json::array()}, {"indices", json::array()}};
    for (const Primitive& primitive : primitives)
    {
        // All primitives pass through the same steps, even those that lack an attribute another
        // one has. If one were skipped, the later entries of that list would belong to the wrong
        // vertices.
        primitive.AddShape(mesh);
        if (isUsed("TEXCOORD_0"))
            primitive.AddCoordinates(mesh["coordinates"], "TEXCOORD_0");
        if (isUsed("TEXCOORD_1"))
            primitive.AddCoordinates(mesh["coordinates2"], "TEXCOORD_1");
        if (isUsed("COLOR_0"))
            primitive.AddColors(mesh["colors"]);
        if (skin)
            primitive.AddWeights(mesh["boneWeights"], skin->joints.size());
    }
    if (skin)
        mesh["bindPoses"] = BindPoses(file, *skin);
    return mesh;
}
