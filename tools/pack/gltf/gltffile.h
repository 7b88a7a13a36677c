#pragma once

#include "engine/core/math.h"
#include "tools/pack/convert.h"

#include <nlohmann/json.hpp>
#include <tiny_gltf.h>

#include <map>
#include <span>

/// A glTF file that was read, with checked ways to its numbers. Whatever is wrong in it throws.
class GltfFile
{
public:
    explicit GltfFile(const ContentFile& file);

    const tinygltf::Model& Model() const { return mModel; }

    /// The item that an index in the file means.
    template <class T>
    static const T& At(const std::vector<T>& list, int index, const char* what)
    {
        if (index < 0 || index >= std::ssize(list))
            throw std::runtime_error(std::string("there is no ") + what + " " + std::to_string(index));
        return list[static_cast<std::size_t>(index)];
    }

    /// An accessor's elements one after another, with so many numbers each; normalised integers as fractions.
    std::vector<double> Numbers(int accessor, int width) const;
    /// The same for up to four numbers; the rest are 0.
    std::vector<engine::vec4> Vectors(int accessor, int width) const;
    int WidthOf(int accessor) const;

    /// The bytes of a picture inside the file; empty for one that is a file of its own.
    std::string PackedImage(int image) const;
    /// The content path of one that is.
    std::string ImageFile(int image) const;

    // The nodes of the scene that is shown. Their names are made to differ.
    const std::vector<int>& Roots() const { return mRoots; }
    const std::string& NameOf(int node) const { return At(mNodeNames, node, "node"); }
    /// Empty for a node outside the scene.
    const std::string& PathOf(int node) const { return At(mNodePaths, node, "node"); }

    /// Names that differ and can stand in paths, for a list of meshes, materials and the like.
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

// From the file's right-handed space to the engine's.
inline engine::vec4 MirroredPoint(const engine::vec4& point)
{
    return {-point.x, point.y, point.z, point.w};
}
inline engine::vec4 MirroredRotation(const engine::vec4& rotation)
{
    return {rotation.x, -rotation.y, -rotation.z, rotation.w};
}

/// The first numbers of a vector as a list.
nlohmann::json JsonOf(const engine::vec4& vector, int width);
/// glTF's colours are linear, the engine's are not.
engine::vec4 InGamma(const engine::vec4& color);

/// "x.mesh": one sub-mesh for each primitive, and bind poses unless the skin is -1.
nlohmann::json ImportMesh(const GltfFile& file, const tinygltf::Mesh& mesh, int skin);
/// "x.anim", for the root above the scene's nodes.
nlohmann::json ImportClip(const GltfFile& file, const tinygltf::Animation& animation);
