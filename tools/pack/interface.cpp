/*
 * Converts the sources of the user interface: atlases, fonts and shaders. For an atlas, the
 * pictures of a folder are decoded, arranged in the smallest size tried that holds them, painted
 * into one picture and listed with their places and borders. PaintAtlas fills in the places that
 * SpriteRecords writes, so it has to run first. The resulting files refer to each other by path:
 * the prefab to the material, and the material to the picture and the shader. ShaderFileOf
 * supplies shader paths both for materials and for clip variants, which keeps the two in
 * agreement.
 */
#include "tools/pack/interface.h"

#include "engine/assets/jsonpacker.h"
#include "engine/assets/nosuch.h"
#include "engine/core/file.h"
#include "engine/rendering/assets/picture.h"
#include "engine/services/text.h"
#include "engine/widgets/sprites/uisprite.h"
#include "tools/pack/knownfields.h"
#include "ui/toolkit/uishaderfinder.h"

#include <nlohmann/json.hpp>
#include <stb_rect_pack.h>

#include <cstring>
#include <filesystem>

using engine::Picture;
using nlohmann::json;

namespace
{

/// How often a sprite's edge pixels are repeated around it, so that filtering never reaches a neighbour.
constexpr int SPRITE_RIM = 2;
// Both are lengths of a side in pixels. Sizes are doubled from the smallest, so the largest must
// be reachable that way.
constexpr int SMALLEST_ATLAS = 64, LARGEST_ATLAS = 4096;

// The place is that of the picture's own first pixel; its rim lies outside, from x - SPRITE_RIM
// and y - SPRITE_RIM on.
struct AtlasSprite
{
    std::string name;
    Picture picture;
    int x = 0, y = 0;
};

json ParseWithComments(const std::string& text)
{
    return json::parse(text, nullptr, true, true);
}

// The path found for a shader's name has "&" where the file's path has "/".
std::string ShaderFileOf(const std::string& name)
{
    return engine::Replace(UIShaderFinder::GetShaderPathByName(name), "&", "/");
}

// Decodes the pictures in the order in which the folder lists them. An empty folder is an error,
// as is a file that can't be decoded.
std::vector<AtlasSprite> TakeSprites(ContentFolder& content, const std::string& folder)
{
    std::vector<AtlasSprite> sprites;
    for (const std::string& path : content.Files(folder))
    {
        const std::string bytes = content.Take(path), name = std::filesystem::path(path).stem();
        std::optional<Picture> picture =
            Picture::Decode({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()});
        if (!picture)
            throw std::runtime_error(path + " is no picture");
        // The name leaves out the extension, so panel.png and panel.jpg would clash. SpriteRecords
        // relies on unique names when it strikes off borders.
        if (std::ranges::count(sprites, name, &AtlasSprite::name))
            throw std::runtime_error("two pictures are named " + name);
        sprites.push_back({name, std::move(*picture)});
    }
    if (sprites.empty())
        throw std::runtime_error("there are no pictures in " + folder);
    return sprites;
}

// Tries one size and returns false if any sprite is left over. Places are only set on success, so
// the caller can try again with a larger size.
bool ArrangeSprites(std::vector<AtlasSprite>& sprites, int width, int height)
{
    std::vector<stbrp_rect> rects(sprites.size());
    for (std::size_t i = 0; i < sprites.size(); ++i)
    {
        // The rim is needed on both sides: a picture 28 pixels wide takes up 32.
        rects[i].w = sprites[i].picture.width + 2 * SPRITE_RIM;
        rects[i].h = sprites[i].picture.height + 2 * SPRITE_RIM;
    }
    // With as many nodes as the atlas is wide, stb_rect_pack can't run out of them.
    std::vector<stbrp_node> nodes(width);
    stbrp_context context;
    stbrp_init_target(&context, width, height, nodes.data(), width);
    if (!stbrp_pack_rects(&context, rects.data(), static_cast<int>(rects.size())))
        return false;
    // The packer leaves the rectangles in the order in which they were passed, so rects[i] still
    // belongs to sprites[i].
    for (std::size_t i = 0; i < sprites.size(); ++i)
    {
        sprites[i].x = rects[i].x + SPRITE_RIM;
        sprites[i].y = rects[i].y + SPRITE_RIM;
    }
    return true;
}

void PasteSprite(const AtlasSprite& sprite, Picture& atlas)
{
    const Picture& picture = sprite.picture;
    // The loops also run over the rim, where clamping picks the nearest edge pixel: x = -2 and x =
    // -1 both copy column 0. Writing there stays inside the atlas because ArrangeSprites reserved
    // the space.
    for (int y = -SPRITE_RIM; y < picture.height + SPRITE_RIM; ++y)
        for (int x = -SPRITE_RIM; x < picture.width + SPRITE_RIM; ++x)
            std::memcpy(&atlas.pixels[4 * ((sprite.y + y) * atlas.width + sprite.x + x)],
                        picture.At(std::clamp(x, 0, picture.width - 1), std::clamp(y, 0, picture.height - 1)), 4);
}

/// Paints the smallest atlas that has room for the sprites, and gives them their places.
Picture PaintAtlas(std::vector<AtlasSprite>& sprites)
{
    int width = SMALLEST_ATLAS, height = SMALLEST_ATLAS;
    // Width and height double in turn: 64 x 64, 128 x 64, 128 x 128 and so on. The height only
    // reaches its limit after the width has, so the test of the height covers both.
    while (!ArrangeSprites(sprites, width, height))
    {
        if (height == LARGEST_ATLAS)
            throw std::runtime_error("the pictures do not fit into one atlas");
        (width == height ? width : height) *= 2;
    }
    Picture atlas = Picture::Filled(width, height, 0);
    for (const AtlasSprite& sprite : sprites)
        PasteSprite(sprite, atlas);
    return atlas;
}

// Takes the borders by value, because each one used is erased and what remains at the end belongs
// to no picture.
json SpriteRecords(const std::vector<AtlasSprite>& sprites, json borders)
{
    if (!borders.is_object())
        throw std::runtime_error("borders: an object {...} is expected");
    json records = json::array();
    std::vector<std::string> names;
    for (const AtlasSprite& sprite : sprites)
    {
        names.push_back(sprite.name);
        std::array<int, 4> border{};
        // A sprite without an entry falls back to four zeros, which pass the same checks.
        if (const json given = borders.value(sprite.name, json(border));
            given.size() == border.size() &&
            std::ranges::all_of(given, [](const json& side) { return side.is_number_integer(); }))
            given.get_to(border);
        else
            throw std::runtime_error("borders: " + sprite.name + " needs four whole numbers [...]");
        // Opposite borders may touch but not overlap: in a width of 64, 28 and 28 fit, while 28
        // and 40 fail, since 28 is above 64 - 40 = 24. Negative values are ruled out first.
        if (std::ranges::min(border) < 0 || border[0] > sprite.picture.width - border[2] ||
            border[1] > sprite.picture.height - border[3])
            throw std::runtime_error("borders: those of " + sprite.name + " do not fit into its picture");
        records.push_back({{"name", sprite.name},
                           {"x", sprite.x},
                           {"y", sprite.y},
                           {"width", sprite.picture.width},
                           {"height", sprite.picture.height},
                           {"border", border}});
        borders.erase(sprite.name);
    }
    // Only the first leftover name is reported, together with the names that exist.
    if (!borders.empty())
        throw std::runtime_error("borders: " + engine::NoSuch("picture", borders.begin().key(), names));
    return records;
}

} // namespace

std::vector<ContentFile> ConvertAtlas(ContentFile file)
{
    const json source = ParseWithComments(file.text);
    RefuseUnknownFields(source, {"pictures", "borders", "shader"});
    engine::JsonPacker fields(source);
    std::string pictures, shaderName = engine::UIBasicSprite::DEFAULT_SHADER;
    fields("pictures", pictures);
    fields("shader", shaderName);
    if (pictures.empty())
        fields.Refuse("pictures", "an atlas needs a folder of them");
    std::vector<AtlasSprite> sprites = TakeSprites(*file.folder, file.Beside(pictures));
    const std::vector<std::uint8_t> png = PaintAtlas(sprites).Png();

    // Drops the extension but keeps the folder, so "ui/x.atlas" puts its results beside itself as
    // "ui/x.png" and so on.
    const std::string stem = file.path.substr(0, file.path.rfind('.'));
    const std::string shader = ShaderFileOf(shaderName);
    const json material{{"shader", {{"asset", shader}}}, {"_MainTex", {{"asset", stem + ".png"}}}};
    const json atlas{{"type", "UIAtlas"},
                     {"material", {{"asset", stem + ".mat"}}},
                     {"sprites", SpriteRecords(sprites, source.value("borders", json::object()))}};
    const json node{{"name", std::filesystem::path(stem).filename().string()}, {"components", json::array({atlas})}};
    // The third text of the picture holds its settings. The other two files have none.
    return {{stem + ".png", {png.begin(), png.end()}, R"({"wrap": "Clamp", "mipMaps": false})"},
            {stem + ".mat", material.dump()},
            {stem + ".prefab", node.dump()}};
}

std::vector<ContentFile> ConvertFont(ContentFile file)
{
    const json source = ParseWithComments(file.text);
    engine::JsonPacker fields(source);
    std::string installed;
    fields("file", installed);
    fields.Finish();
    if (installed.empty())
        fields.Refuse("file", "a font needs one");
    // The source holds just a path, and the font's bytes are read from this machine's disk at the
    // time of the conversion.
    return {{file.path.substr(0, file.path.rfind('.')) + ".ttf", engine::File::ReadAll(installed)}};
}

std::vector<ContentFile> WithClipVariants(ContentFile shader)
{
    // The shader itself always comes first, unchanged. Outside the folder of the user interface
    // its text isn't even parsed.
    std::vector<ContentFile> files{shader};
    if (!shader.path.starts_with("Assets/Resources/shader/UI/"))
        return files;
    const std::string name = engine::Shader::Parse(shader.text)->Name();
    // The name is replaced within the text as well, so that each copy declares the variant under
    // whose path it is stored.
    for (const std::string& variant : UIShaderFinder::ClipVariantsOf(name))
        files.push_back({ShaderFileOf(variant), engine::Replace(shader.text, name, variant)});
    return files;
}
