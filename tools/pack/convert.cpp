#include "tools/pack/convert.h"

namespace
{

/// "Lua/a/b.lua" becomes "Assets/Resources/LuaGen64/Lua/a/b.lua.bytes".
std::vector<ContentFile> ConvertScript(ContentFile file)
{
    return {{"Assets/Resources/LuaGen64/" + file.path + ".bytes", std::move(file.text)}};
}

struct Conversion
{
    bool (*fits)(const std::string& path);
    std::vector<ContentFile> (*convert)(ContentFile file);
};

constexpr Conversion CONVERSIONS[] = {
    {[](const std::string& path) { return path.starts_with("Lua/") || path.starts_with("Brasc/Lua/"); }, ConvertScript},
};

} // namespace

std::vector<ContentFile> Convert(ContentFile file)
{
    for (const Conversion& conversion : CONVERSIONS)
        if (conversion.fits(file.path))
            return conversion.convert(std::move(file));
    return {std::move(file)};
}
