#pragma once

#include "engine/core/math.h"
#include "tools/pack/convert.h"

#include <nlohmann/json.hpp>
#include <tiny_gltf.h>

#include <map>
#include <span>

/// A glTF file, with checked access to its numbers. Anything wrong in it throws.
class GltfFile
{
public:
    explicit GltfFile(const ContentFile& file);

    const tinygltf::Model& Model() const { return mModel; }

    /// The item of a list at an index from the file. Throws for a wrong index.
    template <class T>
    static const T& At(const std::vector<T>& list, int index, const char* what)
    {
        if (index < 0 || index >= std::ssize(list))
            throw std::runtime_error(std::string("there is no ") + what + " " + std::to_string(index));
        return list[static_cast<std::size_t>(index)];
    }

    /// All elements of an accessor, with `width` numbers each. Normalised integers become fractions.
    std::vector<double> Numbers(int accessor, int width) const;
    /// The elements of an accessor as vectors. The numbers that an element lacks are 0.
    std::vector<engine::vec4> Vectors(int accessor, int width) const;
    int WidthOf(int accessor) const;

    /// The bytes of a picture inside the file; empty when the picture is a file of its own.
    std::string PackedImage(int image) const;
    /// The content path of a picture that is a file of its own.
    std::string ImageFile(int image) const;

    // The nodes of the file's main scene. Each gets a name of its own.
    const std::vector<int>& Roots() const { return mRoots; }
    const std::string& NameOf(int node) const { return At(mNodeNames, node, "node"); }
    /// The path of a node in the scene; empty for a node outside it.
    const std::string& PathOf(int node) const { return At(mNodePaths, node, "node"); }

    /// The names of meshes, materials and the like. Each is different and can stand in a path.
    template <class T>
    static std::vector<std::string> Names(const std::vector<T>& list, const std::string& otherwise,
                                          std::string_view forbidden = "/\\&.")
    {
        std::vector<std::string> names;
        for (const T& item : list)
            names.push_back(item.name.empty() ? otherwise : item.name);
        return MadeToDiffer(std::move(names), forbidden);
    }

private:
    static std::vector<std::string> MadeToDiffer(std::vector<std::string> names, std::string_view forbidden);
    void Parse(const ContentFile& file);
    void FindPaths(int node, const std::string& parent, int depth);
    std::span<const unsigned char> View(int view) const;
    std::vector<double> Read(int view, std::size_t offset, std::size_t count, int width, int type,
                             bool isNormalised) const;

    tinygltf::Model mModel;
    std::map<int, std::string> mImageFiles;
    std::vector<int> mRoots;
    std::vector<std::string> mNodeNames, mNodePaths;
};

// These lead from the file's right-handed space to the engine's.
inline engine::vec4 MirroredPoint(const engine::vec4& point)
{
    return {-point.x, point.y, point.z, point.w};
}
inline engine::vec4 MirroredRotation(const engine::vec4& rotation)
{
    return {rotation.x, -rotation.y, -rotation.z, rotation.w};
}

/// The first numbers of a vector, as a list.
nlohmann::json JsonOf(const engine::vec4& vector, int width);
/// A colour of the file, which is linear, as the engine stores colours.
engine::vec4 InGamma(const engine::vec4& color);

/// The content of "x.mesh", with one sub-mesh for each primitive. It has bind poses unless the skin is -1.
nlohmann::json ImportMesh(const GltfFile& file, const tinygltf::Mesh& mesh, int skin);
/// The content of "x.anim", for the root above the scene's nodes.
nlohmann::json ImportClip(const GltfFile& file, const tinygltf::Animation& animation);
