/*
 * Turns shader names into asset paths by a table and keeps the shaders found under their names.
 * Find asks the cache first, then GetShaderPathByName, and stores whatever the load returns, null
 * included. The table has one row for a shader and all its clip variants; names and files of the
 * variants are built from that row, so that path lookup and ClipVariantsOf cannot disagree. The
 * cache is static and thus shared by all callers.
 */
#include "ui/toolkit/uishaderfinder.h"

#include "engine/services/text.h"
#include "foundation/zomacroconf.h"
#include "script/hook.h"

namespace
{

using Finder = UIShaderFinder;

/// A shader and its clip variants, which have an ending more in both name and file.
struct ShaderFamily
{
    const char* name;
    const char* pathFormat;
    const char* file;
    // The number of variants with a numbered ending; 0 means none.
    int softClips = 0; // " 1" to " 3"
    bool hasTextureClip = false;
    // Stands before variant names only, not before their files. A row can empty it, and then its
    // first variant is named like "Unlit/Additive UVMove 1".
    const char* variantPrefix = "Hidden/";

    // With three soft clips and a texture clip this gives " 1", " 2", " 3" and " (TextureClip)",
    // in that order.
    std::vector<std::string> Endings() const
    {
        std::vector<std::string> endings;
        for (int count = 1; count <= softClips; ++count)
            endings.push_back(" " + std::to_string(count));
        if (hasTextureClip)
            endings.emplace_back(" (TextureClip)");
        return endings;
    }
    // The parentheses are needed: prefix and name are both plain character pointers, which cannot
    // be added to each other.
    std::string VariantName(const std::string& ending) const { return variantPrefix + (name + ending); }
};

constexpr const char *STANDARD = Finder::WIVEL_SHADER_PATH_FORMAT, *OWN = Finder::CUSTOM_UI_SHADER_PATH_FORMAT;

// Names are compared exactly. "Unlit/Transparent Colored (Top)" and "Unlit/Transparent
// Colored(Top)" differ by one space and lead to different folders.
constexpr ShaderFamily SHADER_FAMILIES[] = {
    {"Unlit/Transparent Colored", STANDARD, "Unlit - Transparent Colored", 3, true},
    {"Unlit/Transparent Colored (Top)", STANDARD, "Unlit - Transparent Colored (Top)", 3},
    {"Unlit/Transparent Colored Alpha", STANDARD, "Unlit - Transparent Colored Alpha", 1},
    {"Unlit/Transparent Colored (Packed) (TextureClip)", STANDARD,
     "Unlit - Transparent Colored (Packed) (TextureClip)"},
    {"Unlit/Premultiplied Colored", STANDARD, "Unlit - Premultiplied Colored", 3, true},
    {"Unlit/Transparent Masked", STANDARD, "Unlit - Transparent Masked", 3},
    {"Unlit/Transparent Packed", STANDARD, "Unlit - Transparent Packed", 3},
    {"Unlit/Text", STANDARD, "Unlit - Text", 3, true},

    {"Unlit/Transparent Colored ZWrite", OWN, "Unlit - Transparent Colored ZWrite"},
    {"Unlit/Transparent Colored(Top)", OWN, "Unlit - Transparent Colored(Top)", 3},
    {"Unlit/Transparent Colored 3D Texture", OWN, "Unlit - Transparent Colored 3D Texture", 3},
    {"Unlit/Transparent Colored 3D Texture Opaque", OWN, "Unlit - Transparent Colored 3D Texture Opaque", 3},
    {"Unlit/Text ZWrite", OWN, "Unlit - Text ZWrite"},
    {"Unlit/Text Dynamic (Top)", OWN, "Dynamic Font (Top)"},
    {"Unlit/Additive UVMove", OWN, "Unlit - Additive UVMove", 3, false, ""},
    {"Unlit/Additive UVMove ZWrite", OWN, "Unlit - Additive UVMove ZWrite"},
    {"Unlit/UIEffect MoveBlink", OWN, "Unlit - UIEffect MoveBlink"},
    {"Unlit/UIEffect MoveConvex", OWN, "Unlit - UIEffect MoveConvex"},
    {"Unlit/UIEffect MoveConvexFlash", OWN, "Unlit - UIEffect MoveConvexFlash"},
    {"Mobile/Particles/Additive(Top)", OWN, "Mobile-Particle-Add(Top)"},
    {"Zo/UI/UI_Portrait", OWN, "UI_Portrait"},
    {"Zo/UI/UI_mask", OWN, "UI_Mask"},
};

} // namespace

// A cached null that never had a shader has no identity and is returned at once. A reference whose
// shader has gone is null too but still has its identity, so it falls through to a new load.
engine::Shader* UIShaderFinder::Find(const std::string& name)
{
    HOOK(name);
    // A shader that went with its bundle, as in a restart, is looked for again.
    if (const auto known = msPathShaderCacheDict.find(name);
        known != msPathShaderCacheDict.end() && (known->second || !known->second.Identity()))
        return known->second;
    const std::string path = GetShaderPathByName(name);
    const engine::Ref<engine::Shader> shader = path.empty() ? nullptr : ZoMacroConf::GetShader(path);
    return msPathShaderCacheDict[name] = shader;
}

// For "Hidden/Unlit/Text 2" the row "Unlit/Text" matches with the ending " 2", and the path ends
// in "WivelShaders&Unlit - Text 2.shader".
std::string UIShaderFinder::GetShaderPathByName(const std::string& name)
{
    HOOK(name);
    for (const ShaderFamily& family : SHADER_FAMILIES)
    {
        if (name == family.name)
            return engine::Format(family.pathFormat, {family.file});
        for (const std::string& ending : family.Endings())
            if (name == family.VariantName(ending))
                return engine::Format(family.pathFormat, {family.file + ending});
    }
    // Only the part after the last slash names the file. Without a slash, rfind returns npos, and
    // adding 1 wraps to 0, so the whole name is taken.
    return engine::Format(CUSTOM_UI_SHADER_PATH_FORMAT2, {name.substr(name.rfind('/') + 1)});
}

void UIShaderFinder::ClearCache()
{
    HOOK_VOID();
    msPathShaderCacheDict.clear();
}

// Only a row's base name matches. An unknown name, or the name of a variant itself, gives an empty
// list.
std::vector<std::string> UIShaderFinder::ClipVariantsOf(const std::string& name)
{
    std::vector<std::string> variants;
    for (const ShaderFamily& family : SHADER_FAMILIES)
        if (name == family.name)
            for (const std::string& ending : family.Endings())
                variants.push_back(family.VariantName(ending));
    return variants;
}
