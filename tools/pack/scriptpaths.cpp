#include "tools/pack/scriptpaths.h"

#include "engine/assets/assetkind.h"
#include "engine/services/regex.h"
#include "engine/services/text.h"
#include "foundation/config/stringsmapreader.h"
#include "tools/pack/convert.h"

#include <nlohmann/json.hpp>

using nlohmann::json;

namespace
{

bool IsPath(const std::string& text)
{
    // Also with one of the first two words misspelt; texts for players such as "Tom&Jerry&Co.Ltd" are none.
    static const engine::Regex PATH("^(Assets[&/][^&/]+|[^&]+&Resources)[&/]");
    return text.find_first_of("&/") != text.npos && PATH.Matches(text);
}

/// Takes the paths below a value. `isAll` says that every text with an asset's extension is one.
void TakeFields(const std::string& place, const json& value, bool isAll, std::vector<ScriptPath>& paths)
{
    const auto below = [&](const std::string& name) { return place.empty() ? name : place + "/" + name; };
    if (value.is_object())
    {
        for (const auto& [name, field] : value.items())
            if (name != "asset") // a reference, which has its '/' and is checked with its bundle
                TakeFields(below(name), field, isAll, paths);
    }
    else if (value.is_array())
    {
        for (std::size_t i = 0; i < value.size(); ++i)
            TakeFields(below(std::to_string(i)), value[i], isAll, paths);
    }
    else if (value.is_string())
        if (const auto& text = value.get_ref<const std::string&>();
            IsPath(text) || (isAll && engine::AssetKind::OfFile(text)))
            paths.push_back({place, text});
}

void TakeFields(const std::string& text, bool isAll, std::vector<ScriptPath>& paths)
{
    if (isAll || text.find_first_of("&/") != text.npos)
        TakeFields("", json::parse(text, nullptr, false, true), isAll, paths);
}

void TakeLines(const std::string& table, std::vector<ScriptPath>& paths)
{
    StringsMapReader reader(std::as_bytes(std::span(table)));
    while (const auto line = reader.ReadLine())
        if (const std::size_t cut = line->find('='); cut != line->npos && !line->starts_with("//"))
            if (std::string value(engine::Trim(line->substr(cut + 1))); IsPath(value))
                paths.push_back({std::string(engine::Trim(line->substr(0, cut))), std::move(value)});
}

/// Takes the paths that a script writes in one piece, without a "%d" to be filled in.
void TakeTexts(std::string_view script, std::vector<ScriptPath>& paths)
{
    static const engine::Regex TEXT("[\"']([^\"'&%]+&[^\"'%]+)[\"']");
    int number = 0;
    for (std::string_view line : engine::Split(script, '\n'))
    {
        ++number;
        line = line.substr(0, line.find("--")); // the rest is a comment
        while (const auto found = TEXT.Find(line))
        {
            if (std::string path(found->at(1)); IsPath(path) && engine::AssetKind::OfFile(path))
                paths.push_back({"line " + engine::Text(number), std::move(path)});
            line.remove_prefix(found->at(0).data() + found->at(0).size() - line.data());
        }
    }
}

} // namespace

std::vector<ScriptPath> FindScriptPaths(const ContentFile& file)
{
    std::vector<ScriptPath> paths;
    if (file.path.ends_with(".txt"))
        TakeLines(file.text, paths);
    else if (file.path.ends_with(".lua"))
        TakeTexts(file.text, paths);
    else if (!file.path.ends_with(".gltf") && !file.path.ends_with(".atlas")) // which name files beside them
        TakeFields(file.text, file.path.ends_with(".mod.json") || file.path.ends_with(".att.json"), paths);
    TakeFields(file.settings, false, paths);
    return paths;
}
