/*
 * Reads a glTF file through tinygltf and hands out its numbers, node paths and pictures, throwing
 * where they don't hold together. The constructor's order matters: Parse fills the model, nodes
 * then get distinct names, and a walk down from the scene's roots joins these to paths. Accessors
 * go from Numbers through Read to View, each step checking its own bounds before bytes are
 * touched. While parsing, Neighbours supplies files from the same folder and notes which one each
 * picture came from.
 */
#include "tools/pack/gltf/gltffile.h"

#include "engine/assets/assetkind.h"

#include <glm/gtc/color_space.hpp>

#include <algorithm>
#include <cstring>
#include <set>

namespace
{

constexpr std::size_t MOST_ELEMENTS = 1 << 24;
constexpr std::size_t MOST_ZEROS = 1 << 20; // which take no room in the file
constexpr int DEEPEST_NODE = 256;

/// Gives the parser the files beside the one that it reads.
struct Neighbours
{
    const ContentFile& file;
    std::map<int, std::string>& imageFiles;
    // The path of the file read last. The parser reads a picture's file just before it calls
    // KeepImage, which takes the path from here.
    std::string last = {};

    static bool Exists(const std::string& name, void* self)
    {
        // A file may come without a folder, and then nothing stands beside it. Read needs no such
        // test, as the parser asks here first.
        const ContentFile& file = static_cast<Neighbours*>(self)->file;
        return file.folder && file.folder->Has(file.Beside(name));
    }
    static bool Read(std::vector<unsigned char>* bytes, std::string*, const std::string& name, void* self)
    {
        auto& [file, imageFiles, last] = *static_cast<Neighbours*>(self);
        last = file.Beside(name);
        const bool isAsset = engine::AssetKind::OfFile(last); // a picture
        const std::string text = isAsset ? file.folder->Read(last) : file.folder->Take(last);
        bytes->assign(text.begin(), text.end());
        return true;
    }
    /// Keeps a picture as it is stored.
    static bool KeepImage(tinygltf::Image* image, int index, std::string*, std::string*, int, int,
                          const unsigned char* bytes, int size, void* self)
    {
        auto& neighbours = *static_cast<Neighbours*>(self);
        // A picture with a file of its own leaves only its path, and one in a buffer view already
        // has its bytes in the model. What remains is a picture written into the JSON itself,
        // whose bytes must be copied here.
        if (!image->uri.empty())
            neighbours.imageFiles[index] = neighbours.last;
        else if (image->bufferView < 0)
            image->image.assign(bytes, bytes + size);
        return true;
    }
};

/// From tinygltf 2.9 on there is one callback more, and none may be missing. It serves only for a limit.
template <class Callbacks>
void SetFileSize(Callbacks& files)
{
    if constexpr (requires { files.GetFileSizeInBytes; })
        files.GetFileSizeInBytes = [](std::size_t* size, auto&&...) { return *size = 1, true; };
}

template <class T>
double NumberAt(const unsigned char* bytes, bool isNormalised)
{
    T number;
    // Copied, because the bytes in a buffer needn't be aligned for T.
    std::memcpy(&number, bytes, sizeof number);
    // Signed types reach one step further below zero than above: as a signed byte, 127 becomes 1,
    // while -128 would be about -1.008 and is raised to -1. An unsigned byte of 51 becomes 0.2.
    // Floats ignore the flag.
    if (isNormalised && std::is_integral_v<T>)
        return std::max(number / static_cast<double>(std::numeric_limits<T>::max()), -1.0);
    return number;
}

auto NumberReader(int type) -> double (*)(const unsigned char*, bool)
{
    switch (type)
    {
    case TINYGLTF_COMPONENT_TYPE_BYTE:
        return NumberAt<std::int8_t>;
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
        return NumberAt<std::uint8_t>;
    case TINYGLTF_COMPONENT_TYPE_SHORT:
        return NumberAt<std::int16_t>;
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
        return NumberAt<std::uint16_t>;
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
        return NumberAt<std::uint32_t>;
    case TINYGLTF_COMPONENT_TYPE_FLOAT:
        return NumberAt<float>;
    }
    throw std::runtime_error("there is no component type " + std::to_string(type));
}

} // namespace

GltfFile::GltfFile(const ContentFile& file)
{
    Parse(file);
    if (!mModel.asset.version.starts_with("2."))
        throw std::runtime_error("glTF 2 is needed, not " + mModel.asset.version);

    // A slash in a node's name would look like a step in its path, so "Arm/L" becomes "Arm_L".
    mNodeNames = Names(mModel.nodes, "Node", "/");
    // An empty path means "not reached yet" to FindPaths, and "outside the scene" once the walk is
    // done.
    mNodePaths.resize(mModel.nodes.size());
    // Without a default scene the index is negative, and the first scene is used. A file without
    // scenes has no roots.
    if (!mModel.scenes.empty())
        mRoots = At(mModel.scenes, std::max(mModel.defaultScene, 0), "scene").nodes;
    for (const int root : mRoots)
        FindPaths(root, "", 0);
}

void GltfFile::Parse(const ContentFile& file)
{
    Neighbours neighbours{file, mImageFiles};
    tinygltf::TinyGLTF parser;
    tinygltf::FsCallbacks files{};
    files.FileExists = Neighbours::Exists;
    files.ExpandFilePath = [](const std::string& name, void*) { return name; };
    files.ReadWholeFile = Neighbours::Read;
    files.WriteWholeFile = [](std::string*, const std::string&, const std::vector<unsigned char>&, void*)
    { return false; };
    files.user_data = &neighbours;
    SetFileSize(files);
    parser.SetFsCallbacks(files);
    parser.SetImageLoader(Neighbours::KeepImage, &neighbours);
    std::string errors, warnings;
    const auto size = static_cast<unsigned>(file.text.size());
    bool isRead = false;
    try
    {
        // Binary files start with these four letters; anything else is tried as JSON.
        isRead = file.text.starts_with("glTF")
                     ? parser.LoadBinaryFromMemory(&mModel, &errors, &warnings,
                                                   reinterpret_cast<const unsigned char*>(file.text.data()), size)
                     : parser.LoadASCIIFromString(&mModel, &errors, &warnings, file.text.data(), size, "");
    }
    catch (const std::out_of_range&) // so the parser answers to one without a byte
    {
        throw std::runtime_error("a buffer or picture is empty");
    }
    // Tested before isRead, so that a file can be refused for the extension it needs rather than
    // with the parser's own error.
    for (const std::string& extension : mModel.extensionsRequired)
        if (extension != "KHR_mesh_quantization" && extension != "KHR_materials_unlit")
            throw std::runtime_error("the extension " + extension + " can't be used");
    if (!isRead)
        throw std::runtime_error("no glTF file that can be read: " + errors.substr(0, errors.find('\n')));
}

// The result keeps the order of the list, so an index from the file finds its name. Characters are
// replaced first, as that can make two names alike. "Arm", "Arm", "Arm_2" become "Arm", "Arm_2",
// "Arm_2_2".
std::vector<std::string> GltfFile::MadeToDiffer(std::vector<std::string> names, std::string_view forbidden)
{
    std::set<std::string> taken;
    for (std::string& name : names)
    {
        std::ranges::replace_if(
            name, [&](char c) { return forbidden.find(c) != std::string_view::npos; }, '_');
        const std::string stem = name;
        for (int number = 2; !taken.insert(name).second; ++number)
            name = stem + "_" + std::to_string(number);
    }
    return names;
}

void GltfFile::FindPaths(int node, const std::string& parent, int depth)
{
    // PathOf also throws for a wrong index, which guards the unchecked access below. Each node
    // gets its path before its children are visited, so a loop in the tree ends here too.
    if (!PathOf(node).empty() || depth > DEEPEST_NODE)
        throw std::runtime_error("the node \"" + NameOf(node) + "\" stands in the scene twice, or too deep");
    mNodePaths[node] = parent + NameOf(node);
    for (const int child : mModel.nodes[node].children)
        FindPaths(child, mNodePaths[node] + "/", depth + 1);
}

// The bytes still belong to the model, so the span must not outlive this object.
std::span<const unsigned char> GltfFile::View(int index) const
{
    const tinygltf::BufferView& view = At(mModel.bufferViews, index, "buffer view");
    const std::span<const unsigned char> bytes = At(mModel.buffers, view.buffer, "buffer").data;
    // Subtracting after the first test can't wrap, whereas adding offset and length could. In a
    // buffer of 100 bytes, a view of 20 at 90 fails, as 20 > 10.
    if (view.byteOffset > bytes.size() || view.byteLength > bytes.size() - view.byteOffset)
        throw std::runtime_error("buffer view " + std::to_string(index) + " reaches beyond its buffer");
    return bytes.subspan(view.byteOffset, view.byteLength);
}

std::vector<double> GltfFile::Read(int view, std::size_t offset, std::size_t count, int width, int type,
                                   bool isNormalised) const
{
    // Comes first because it throws for an unknown type, which has no size to reckon with below.
    const auto read = NumberReader(type);
    const std::span<const unsigned char> bytes = View(view);
    const auto size = static_cast<std::size_t>(tinygltf::GetComponentSizeInBytes(static_cast<std::uint32_t>(type)));
    // A stride of 0 means that elements are packed, so the larger number wins: three floats take
    // 12 bytes, or 32 in a view with that stride.
    const std::size_t element = size * width, stride = std::max(mModel.bufferViews[view].byteStride, element);
    // The last element needs only its own bytes, not a whole stride: three of 12 bytes at stride
    // 32 need 2 * 32 + 12 = 76. With no elements, count - 1 would wrap.
    if (count > MOST_ELEMENTS || offset > bytes.size() ||
        (count > 0 && (count - 1) * stride + element > bytes.size() - offset))
        throw std::runtime_error("an accessor reaches beyond buffer view " + std::to_string(view));
    std::vector<double> numbers;
    // Here i counts numbers, not elements. With width 3, stride 32 and floats, number 7 is the
    // second of element 2, at byte 2 * 32 + 4 = 68.
    for (std::size_t i = 0; i < count * width; ++i)
        numbers.push_back(read(&bytes[offset + i / width * stride + i % width * size], isNormalised));
    if (!std::ranges::all_of(numbers, [](double number) { return std::isfinite(number); }))
        throw std::runtime_error("buffer view " + std::to_string(view) + " holds a number that is not finite");
    return numbers;
}

int GltfFile::WidthOf(int accessor) const
{
    return tinygltf::GetNumComponentsInType(
        static_cast<std::uint32_t>(At(mModel.accessors, accessor, "accessor").type));
}

std::vector<double> GltfFile::Numbers(int index, int width) const
{
    const tinygltf::Accessor& accessor = At(mModel.accessors, index, "accessor");
    if (WidthOf(index) != width || accessor.count > (accessor.bufferView < 0 ? MOST_ZEROS : MOST_ELEMENTS))
        throw std::runtime_error("accessor " + std::to_string(index) + " doesn't hold what it is used for");
    // Without a buffer view all elements are 0, until the sparse ones below replace some.
    std::vector<double> numbers = accessor.bufferView < 0
                                      ? std::vector<double>(accessor.count * width)
                                      : Read(accessor.bufferView, accessor.byteOffset, accessor.count, width,
                                             accessor.componentType, accessor.normalized);
    const auto& sparse = accessor.sparse;
    if (!sparse.isSparse)
        return numbers;
    // Never normalised, since these are indices of elements and must stay whole.
    const auto places = Read(sparse.indices.bufferView, sparse.indices.byteOffset, sparse.count, 1,
                             sparse.indices.componentType, false);
    const auto values = Read(sparse.values.bufferView, sparse.values.byteOffset, sparse.count, width,
                             accessor.componentType, accessor.normalized);
    for (std::size_t i = 0; i < places.size(); ++i)
    {
        if (places[i] < 0 || places[i] >= static_cast<double>(accessor.count))
            throw std::runtime_error("accessor " + std::to_string(index) + " replaces an element that it lacks");
        // With width 3, an element at place 5 overwrites numbers 15 to 17. If a place comes twice,
        // the later one stays.
        std::copy_n(&values[i * width], width, &numbers[static_cast<std::size_t>(places[i]) * width]);
    }
    return numbers;
}

// The width must be from 1 to 4, as each element has to fit in a vec4.
std::vector<engine::vec4> GltfFile::Vectors(int accessor, int width) const
{
    const std::vector<double> numbers = Numbers(accessor, width);
    std::vector<engine::vec4> vectors(numbers.size() / width, engine::vec4(0));
    for (std::size_t i = 0; i < numbers.size(); ++i)
        vectors[i / width][static_cast<int>(i % width)] = static_cast<float>(numbers[i]);
    return vectors;
}

std::string GltfFile::PackedImage(int index) const
{
    const tinygltf::Image& image = At(mModel.images, index, "image");
    const auto bytes = image.bufferView >= 0 ? View(image.bufferView) : std::span<const unsigned char>(image.image);
    return {bytes.begin(), bytes.end()};
}

std::string GltfFile::ImageFile(int image) const
{
    // The map holds just the pictures that KeepImage saw with a file. The parser merely warns of a
    // file it can't find, so a missing one is noticed here, when it is asked for.
    const auto found = mImageFiles.find(image);
    if (found == mImageFiles.end())
        throw std::runtime_error("the picture \"" + At(mModel.images, image, "image").uri + "\" is missing");
    return found->second;
}

nlohmann::json JsonOf(const engine::vec4& vector, int width)
{
    // Relies on the four numbers of a vector lying side by side, so the width may be 4 at most.
    return std::vector<float>(&vector.x, &vector.x + width);
}

engine::vec4 InGamma(const engine::vec4& color)
{
    // Alpha passes through unchanged; a linear 0.5 in the other channels becomes about 0.735.
    return glm::convertLinearToSRGB(color);
}
