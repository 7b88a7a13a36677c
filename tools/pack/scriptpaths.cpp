#include "tools/pack/scriptpaths.h"

#include "engine/services/regex.h"
#include "engine/services/text.h"
#include "foundation/config/stringsmapreader.h"
#include "tools/pack/convert.h"

#include <nlohmann/json.hpp>

using nlohmann::json;

namespace
{

void TakePath(const std::string& field, const std::string& text, std::vector<ScriptPath>& paths)
{
    // Also with one of the first two words misspelt; texts for players such as "Tom&Jerry&Co.Ltd" are none.
    static const engine::Regex PATH("^(Assets&[^&]+|[^&]+&Resources)&");
    if (text.find('&') != text.npos && PATH.Matches(text))
        paths.push_back({field, text});
}

void TakeFields(const std::string& text, std::vector<ScriptPath>& paths)
{
    const json content = text.find('&') == text.npos ? json() : json::parse(text, nullptr, false, true);
    if (!content.is_structured())
        return;
    const json fields = content.flatten();
    for (const auto& [place, value] : fields.items())
        if (value.is_string())
            TakePath(place.substr(1), value, paths);
}

void TakeLines(const std::string& table, std::vector<ScriptPath>& paths)
{
    StringsMapReader reader(std::as_bytes(std::span(table)));
    while (const auto line = reader.ReadLine())
        if (const std::size_t cut = line->find('='); cut != line->npos && !line->starts_with("//"))
            TakePath(std::string(engine::Trim(line->substr(0, cut))), std::string(engine::Trim(line->substr(cut + 1))),
                     paths);
}

} // namespace

std::vector<ScriptPath> FindScriptPaths(const ContentFile& file)
{
    std::vector<ScriptPath> paths;
    if (file.path.ends_with(".txt"))
        TakeLines(file.text, paths);
    else
        TakeFields(file.text, paths);
    TakeFields(file.settings, paths);
    return paths;
}
