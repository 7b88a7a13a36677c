/*
 * Imports a glTF file as pictures, materials, meshes, clips and prefabs. GltfImport goes through
 * the pictures and the clips first and then builds node trees, which ask for meshes and materials
 * as they meet them. Made collects the results by path in mMade, so that what several nodes share
 * is made once. The settings beside the file can change materials and clips, and can replace the
 * single prefab of the whole file by several named ones.
 */
#include "tools/pack/gltf/gltf.h"

#include "engine/animation/clip.h"
#include "engine/assets/nosuch.h"
#include "tools/pack/gltf/gltffile.h"
#include "tools/pack/knownfields.h"

#include <algorithm>

using engine::vec3;
using engine::vec4;
using nlohmann::json;

namespace
{

json AssetAt(const std::string& path)
{
    return {{"asset", path}};
}

// Numbers that are missing keep their value from otherwise, and those after the fourth are
// ignored: {1, 2, 3} over vec4(0) gives (1, 2, 3, 0).
vec4 VectorOr(const std::vector<double>& numbers, vec4 otherwise)
{
    for (std::size_t i = 0; i < std::min<std::size_t>(numbers.size(), 4); ++i)
        otherwise[static_cast<int>(i)] = static_cast<float>(numbers[i]);
    return otherwise;
}

/// A node's position, rotation and scale, as the fields of a node tree.
json PlaceOf(const tinygltf::Node& node)
{
    vec4 position = VectorOr(node.translation, vec4(0)), scale = VectorOr(node.scale, vec4(1));
    vec4 rotation = VectorOr(node.rotation, {0, 0, 0, 1});
    if (node.matrix.size() == 16)
    {
        engine::mat4 matrix;
        // Both glTF and glm store a matrix column by column, so the numbers can be copied as they
        // come.
        std::ranges::copy(node.matrix, &matrix[0].x);
        const glm::mat3 axes(matrix);
        position = matrix[3];
        // The columns of the matrix are the node's axes, and their lengths are its scale.
        scale = {glm::length(axes[0]), glm::length(axes[1]), glm::length(axes[2]), 0};
        // A negative determinant means that the axes are mirrored, which no rotation can express,
        // so x takes the minus. The rotation below is made from z and y alone and isn't disturbed:
        // the axes (-2, 0, 0), (0, 1, 0), (0, 0, 1) give the scale (-2, 1, 1) and no rotation.
        scale.x *= glm::determinant(axes) < 0 ? -1 : 1;
        rotation = engine::AsKey(engine::LookRotation(engine::Normalised(axes[2]), engine::Normalised(axes[1])));
    }
    return {{"position", JsonOf(MirroredPoint(position), 3)},
            {"rotation", JsonOf(MirroredRotation(rotation), 4)},
            {"scale", JsonOf(scale, 3)}};
}

class GltfImport
{
public:
    explicit GltfImport(const ContentFile& file)
        : mFile(file), mModel(mFile.Model()), mStem(file.path.substr(0, file.path.rfind('.'))),
          mSettings(file.settings.empty() ? json::object() : json::parse(file.settings, nullptr, true, true)),
          mMeshNames(GltfFile::Names(mModel.meshes, "Mesh")), mImageNames(GltfFile::Names(mModel.images, "Picture")),
          mMaterialNames(GltfFile::Names(mModel.materials, "Material"))
    {
        RefuseUnknownFields(mSettings, {"material", "materials", "clips", "prefabs"}, "settings: ");
        CheckNames("materials", mMaterialNames, "material");
        // Nodes outside the scene have no path and are left out, so settings that name one are
        // refused.
        for (int node = 0; node < std::ssize(mModel.nodes); ++node)
            if (!mFile.PathOf(node).empty())
                mPaths[mFile.NameOf(node)] = mFile.PathOf(node);
    }

    std::vector<ContentFile> Run()
    {
        // Pictures are imported even if no material uses them.
        for (int image = 0; image < std::ssize(mModel.images); ++image)
            PicturePath(image);
        AddClips();
        // Without "prefabs", the whole file becomes one prefab beside it, with the file's name.
        // The empty recipe means all meshes and no added components.
        if (!mSettings.contains("prefabs") && !mFile.Roots().empty())
            AddTree(mStem, json::object());
        const json prefabs = Setting("prefabs");
        // All recipes are checked before the first prefab is made, because "like" lets one recipe
        // read another.
        for (const auto& [name, recipe] : prefabs.items())
            CheckRecipe("settings: prefabs/" + name, recipe);
        for (const auto& [name, recipe] : prefabs.items())
        {
            mPlace = "settings: prefabs/" + name;
            AddTree(mStem + "/" + name, WithInherited(recipe, prefabs));
        }

        std::vector<ContentFile> files;
        // Moves the files out of mMade, so an import can run only once.
        for (auto& [path, file] : mMade)
            files.push_back(std::move(file));
        return files;
    }

private:
    // A missing setting gives an empty object, which callers can go through or merge without
    // asking first.
    json Setting(const std::string& name) const
    {
        json setting = mSettings.value(name, json::object());
        if (!setting.is_object())
            throw std::runtime_error("settings: " + name + ": an object {...} is expected");
        return setting;
    }

    /// A mistyped name in the settings is an error, like one in any other content.
    void CheckNames(const char* setting, const std::vector<std::string>& known, const char* what) const
    {
        // Needs a variable, since items() only refers to the object and would outlast a temporary
        // one.
        const json named = Setting(setting);
        for (const auto& [name, value] : named.items())
            if (std::ranges::find(known, name) == known.end())
                throw std::runtime_error("settings: " + std::string(setting) + ": " +
                                         engine::NoSuch(what, name, known));
    }

    static void CheckRecipe(const std::string& place, const json& recipe)
    {
        if (!recipe.is_object())
            throw std::runtime_error(place + ": an object {...} is expected");
        const json meshes = recipe.value("meshes", json::array()),
                   components = recipe.value("components", json::object());
        if (!std::ranges::all_of(meshes, &json::is_string))
            throw std::runtime_error(place + "/meshes: [\"node\", ...] is expected");
        if (recipe.contains("like") && !recipe["like"].is_string())
            throw std::runtime_error(place + "/like: a text is expected");
        if (!components.is_object() || !std::ranges::all_of(components, &json::is_array))
            throw std::runtime_error(place + "/components: {\"node\": [...]} is expected");
    }

    /// The path of a file, which is made when it is first needed.
    template <class F>
    std::string Made(const std::string& path, F&& make)
    {
        // A path that is already there is returned without calling make, so the same path must
        // always stand for the same content.
        if (mMade.contains(path))
            return path;
        try
        {
            mMade[path] = {path, make()};
        }
        catch (const std::exception& exception)
        {
            // make may call Made itself, as a material does for its textures. The names then line
            // up from the outside in, such as "Wood.mat: bark.png: ...".
            throw std::runtime_error(path.substr(path.rfind('/') + 1) + ": " + exception.what());
        }
        return path;
    }

    std::string PicturePath(int image)
    {
        const std::string bytes = mFile.PackedImage(image);
        // No bytes means that the picture is a file of its own. Its path is enough then, and
        // nothing is made.
        if (bytes.empty())
            return mFile.ImageFile(image);
        // The first bytes decide about the kind, and with it about the extension.
        const bool isPng = bytes.starts_with("\x89PNG");
        if (!isPng && !bytes.starts_with("\xff\xd8"))
            throw std::runtime_error("the picture \"" + mImageNames[image] + "\" is neither PNG nor JPEG");
        return Made(mStem + "/" + mImageNames[image] + (isPng ? ".png" : ".jpg"), [&] { return bytes; });
    }

    /// The path of a texture. A picture inside the file gets the settings of its sampler.
    std::string TexturePath(int index)
    {
        const tinygltf::Texture& texture = GltfFile::At(mModel.textures, index, "texture");
        const std::string path = PicturePath(texture.source);
        // Only a picture from inside the file is found in mMade. One that stands beside it has its
        // own settings, and the sampler is ignored.
        if (const auto made = mMade.find(path); made != mMade.end() && texture.sampler >= 0)
        {
            const tinygltf::Sampler& sampler = GltfFile::At(mModel.samplers, texture.sampler, "sampler");
            json settings = json::object();
            if (sampler.magFilter == TINYGLTF_TEXTURE_FILTER_NEAREST)
                settings["filter"] = "Point";
            if (sampler.wrapS == TINYGLTF_TEXTURE_WRAP_CLAMP_TO_EDGE && sampler.wrapT == sampler.wrapS)
                settings["wrap"] = "Clamp";
            made->second.settings = settings.dump();
        }
        return path;
    }

    json MaterialFields(const tinygltf::Material& source, const std::string& name)
    {
        json material = json::object();
        const auto& surface = source.pbrMetallicRoughness;
        // White is left out. Other colours are converted, because glTF gives this factor in linear
        // space.
        if (const vec4 color = VectorOr(surface.baseColorFactor, vec4(1)); color != vec4(1))
            material["_Color"] = JsonOf(InGamma(color), 4);
        if (surface.baseColorTexture.index >= 0)
            material["_MainTex"] = AssetAt(TexturePath(surface.baseColorTexture.index));
        if (source.normalTexture.index >= 0)
            material["_Normal"] = AssetAt(TexturePath(source.normalTexture.index));
        // What is merged later wins: first the values of the file, then "material" for all, then
        // the entry for this one in "materials". A null in the settings removes a field, so
        // "_Normal": null drops the normal map.
        material.merge_patch(Setting("material"));
        material.merge_patch(Setting("materials").value(name, json::object()));
        if (!material.contains("shader") && !material.contains("shaderName"))
            material["shaderName"] = "Diffuse";
        return material;
    }

    std::string MaterialPath(int index)
    {
        const tinygltf::Material source =
            index < 0 ? tinygltf::Material() : GltfFile::At(mModel.materials, index, "material");
        // A primitive without a material has the index -1. All of these share one material with
        // default values.
        const std::string name = index < 0 ? "(none)" : mMaterialNames[index];
        return Made(mStem + "/" + name + ".mat", [&] { return MaterialFields(source, name).dump(); });
    }

    /// The path of a node's mesh. Each skin needs a mesh of its own, since bind poses are part of it.
    std::string MeshPath(const tinygltf::Node& node)
    {
        const tinygltf::Mesh& mesh = GltfFile::At(mModel.meshes, node.mesh, "mesh");
        // The search always finds something, as the node itself is in the list. The first node
        // with the mesh gets the plain name, and other skins are marked: "Body.mesh" for skin 0,
        // then "Body (skin 2).mesh".
        const int firstSkin = std::ranges::find(mModel.nodes, node.mesh, &tinygltf::Node::mesh)->skin;
        const std::string mark = node.skin == firstSkin ? "" : " (skin " + std::to_string(node.skin) + ")";
        return Made(mStem + "/" + mMeshNames[node.mesh] + mark + ".mesh",
                    [&] { return ImportMesh(mFile, mesh, node.skin).dump(); });
    }

    void AddClips()
    {
        const std::vector<std::string> names = GltfFile::Names(mModel.animations, "Clip");
        CheckNames("clips", names, "animation");
        for (std::size_t i = 0; i < names.size(); ++i)
            Made(mStem + "/" + names[i] + ".anim",
                 [&]
                 {
                     json clip = ImportClip(mFile, mModel.animations[i]);
                     // The settings come second, so their values replace those of the imported
                     // clip.
                     clip.merge_patch(Setting("clips").value(names[i], json::object()));
                     return clip.dump();
                 });
    }

    json WithInherited(json recipe, const json& all) const
    {
        RefuseUnknownFields(recipe, {"like", "meshes", "components"}, mPlace + ": ");
        if (!recipe.contains("like"))
            return recipe;
        const std::string name = recipe["like"];
        // Inheritance has one level only, which also rules out prefabs that inherit from each
        // other in a circle.
        if (!all.contains(name) || all[name].contains("like"))
            throw std::runtime_error(mPlace + "/like: there is no plain prefab \"" + name + "\"");
        const json& model = all[name];
        // Own "meshes" replace the inherited list as a whole, while components are added up.
        if (!recipe.contains("meshes") && model.contains("meshes"))
            recipe["meshes"] = model["meshes"];
        const json inherited = model.value("components", json::object());
        for (const auto& [node, components] : inherited.items())
        {
            // Puts the inherited components in place and then appends the prefab's own: [A] from
            // the model and [B] here give [A, B]. If the recipe had none for this node, own is
            // null and the loop does nothing.
            json own = std::exchange(recipe["components"][node], components);
            for (json& component : own)
                recipe["components"][node].push_back(std::move(component));
        }
        return recipe;
    }

    const std::string& PathOfNamed(const std::string& node) const
    {
        const auto found = mPaths.find(node);
        if (found != mPaths.end())
            return found->second;
        std::vector<std::string> known;
        for (const auto& [name, path] : mPaths)
            if (!name.empty())
                known.push_back(name);
        throw std::runtime_error(mPlace + ": " + engine::NoSuch("node", node, known));
    }

    /// Turns every {"node": name} into {"node": path}.
    void ResolveNodes(json& fields) const
    {
        // An object with such a "node" isn't searched any deeper. This must run only once on the
        // same fields, since a second run would look up the path as if it were a name.
        if (fields.is_object() && fields.contains("node") && fields["node"].is_string())
            fields["node"] = PathOfNamed(fields["node"]);
        else if (fields.is_structured())
            for (json& field : fields)
                ResolveNodes(field);
    }

    json GivenComponents(const json& recipe, const std::string& node) const
    {
        // Works on a copy, so the recipe keeps its names.
        json components = recipe.value("components", json::object()).value(node, json::array());
        ResolveNodes(components);
        return components;
    }

    void AddRenderer(int index, json& components, json& boneNames)
    {
        const tinygltf::Node& node = mModel.nodes[index];
        const json mesh = AssetAt(MeshPath(node));
        // One material for each primitive, in their order and with repetitions, so that the two
        // lists match.
        json materials = json::array();
        for (const tinygltf::Primitive& primitive : mModel.meshes[node.mesh].primitives)
            materials.push_back(AssetAt(MaterialPath(primitive.material)));
        if (node.skin < 0)
        {
            components.push_back({{"type", "MeshFilter"}, {"mesh", mesh}});
            components.push_back({{"type", "MeshRenderer"}, {"materials", materials}});
            return;
        }
        json bones = json::array(), names = json::array();
        // Bones and names keep the order of the skin's joints, because glTF vertices refer to
        // joints by their place in that list. The paths are final here, as ResolveNodes has
        // already been through the given components.
        for (const int joint : GltfFile::At(mModel.skins, node.skin, "skin").joints)
        {
            if (mFile.PathOf(joint).empty())
                throw std::runtime_error("the joint \"" + mFile.NameOf(joint) + "\" is not in the scene");
            bones.push_back({{"node", mFile.PathOf(joint)}});
            names.push_back(mFile.NameOf(joint));
        }
        components.push_back(
            {{"type", "SkinnedMeshRenderer"}, {"mesh", mesh}, {"materials", materials}, {"bones", bones}});
        boneNames.push_back({{"RenderName", mFile.NameOf(index)}, {"BoneList", names}});
    }

    /// The fields of these nodes and those below. A node that is only there for a mesh is left out together with that.
    json Nodes(const std::vector<int>& indices, const json& recipe, json& boneNames)
    {
        json list = json::array();
        for (const int index : indices)
        {
            const tinygltf::Node& source = mModel.nodes[index];
            const std::string& name = mFile.NameOf(index);
            json components = GivenComponents(recipe, name);
            // Without a "meshes" list all meshes are drawn, otherwise just those of the nodes
            // named in it.
            if (source.mesh >= 0 && (!recipe.contains("meshes") || std::ranges::count(recipe["meshes"], json(name))))
                AddRenderer(index, components, boneNames);
            // A node with children stays even when its mesh isn't wanted, since they are placed
            // relative to it.
            if (source.mesh >= 0 && components.empty() && source.children.empty())
                continue;
            json node = PlaceOf(source);
            node.update(
                {{"name", name}, {"components", components}, {"children", Nodes(source.children, recipe, boneNames)}});
            list.push_back(std::move(node));
        }
        return list;
    }

    void AddTree(const std::string& stem, const json& recipe)
    {
        const json given = recipe.value("components", json::object());
        // Only checks the names. Nodes looks up the recipe by the nodes that it meets, so a
        // mistyped one would have no effect and no error.
        for (const auto& [node, components] : given.items())
            PathOfNamed(node);
        for (const json& node : recipe.value("meshes", json::array()))
            PathOfNamed(node);

        // The empty name stands for the root of the prefab, which is no node of the file.
        json boneNames = json::array(), components = GivenComponents(recipe, "");
        // Must come before the check of boneNames, which is filled on the way by the skinned
        // meshes.
        const json children = Nodes(mFile.Roots(), recipe, boneNames);
        if (!boneNames.empty())
            components.push_back({{"type", "ZoModelSkinConfig"}, {"BoneNameList", boneNames}});
        const json root{{"name", stem.substr(stem.rfind('/') + 1)}, {"components", components}, {"children", children}};
        Made(stem + ".prefab", [&] { return root.dump(); });
    }

    // mModel refers into mFile, and the names are taken from mModel, so this order of declaration
    // has to stay.
    const GltfFile mFile;
    const tinygltf::Model& mModel;
    const std::string mStem;
    const json mSettings;
    const std::vector<std::string> mMeshNames, mImageNames, mMaterialNames;
    std::map<std::string, std::string> mPaths{{"", ""}}; // of the nodes, by name
    std::string mPlace;                                  // in the settings, of the prefab that is being made
    std::map<std::string, ContentFile> mMade;
};

} // namespace

std::vector<ContentFile> ConvertGltf(ContentFile file)
{
    return GltfImport(file).Run();
}
