/*
 * Converts the head of a version file between JSON text and a plain struct. ZoVersionBase calls
 * Read when loading, and fills a struct and calls Text when saving.
 */
#include "update/versions/zoversionjson.h"

#include "engine/services/json.h"

ZoVersionJson ZoVersionJson::Read(const std::string& text)
{
    const engine::Json json = engine::ReadJson(text);
    ZoVersionJson head;
    engine::TakeMember(json, "GameID", head.GameID);
    engine::TakeMember(json, "GameVersion", head.GameVersion);
    engine::TakeMember(json, "BranchVersion", head.BranchVersion);
    engine::TakeMember(json, "ResourceVersion", head.ResourceVersion);
    engine::TakeMember(json, "ForceUpdate", head.ForceUpdate);
    engine::TakeMember(json, "BundleTotalCount", head.BundleTotalCount);
    // Handled apart from the other keys: a missing size, or one that is no integer, leaves 0 and
    // doesn't fail the load.
    if (const auto size = json.find("BundleTotalSize"); size != json.end() && size->is_number_integer())
        head.BundleTotalSize = size->get<std::int64_t>();
    return head;
}

std::string ZoVersionJson::Text() const
{
    // The indented form spreads over several lines. LoadFileHead joins them again, so the line
    // breaks carry no meaning.
    return engine::Json{{"GameID", GameID},
                        {"GameVersion", GameVersion},
                        {"BranchVersion", BranchVersion},
                        {"ResourceVersion", ResourceVersion},
                        {"FileVersion", FileVersion},
                        {"ForceUpdate", ForceUpdate},
                        {"BundleTotalSize", BundleTotalSize},
                        {"BundleTotalCount", BundleTotalCount}}
        .dump(4);
}
