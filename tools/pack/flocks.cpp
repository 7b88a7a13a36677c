/*
 * Turns the flocks written as JSON into one binary file. Each WrittenFlock fills a ZoFlockConfig;
 * its "param" entries are read through WrittenFlockEntry, because the type of such a record
 * depends on the entry's own "paramType". The file holds the number of flocks and then the flocks
 * in the order of the JSON.
 */
#include "tools/pack/flocks.h"

#include "engine/assets/jsonpacker.h"
#include "entity/flock/zoflockconfig.h"
#include "foundation/files/zobinaryfile.h"
#include "tools/pack/recorded.h"

#include <nlohmann/json.hpp>

namespace
{

struct WrittenFlockEntry
{
    engine::Ref<ZoFlockParamBase> param;

    void Describe(engine::Fields& f)
    {
        auto type = ENUM_FLOCK_STATE_TYPE::NONE;
        f("paramType", type);
        // The type has to be known before any other field is read, since the record that it
        // selects reads them. No record for it means a refusal.
        param = ZoFlockConfig::GetFlockParam(static_cast<int>(type));
        if (param)
            param->Describe(f);
        else
            f.Refuse("paramType", "an entry needs one");
    }
};

struct WrittenFlock
{
    engine::Ref<ZoFlockConfig> config = engine::Make<ZoFlockConfig>();

    void Describe(engine::Fields& f)
    {
        std::vector<WrittenFlockEntry> entries;
        config->DescribeHead(f);
        f("zones", config->zones);
        f("speeds", config->speeds);
        f("param", entries);
        for (const WrittenFlockEntry& entry : entries)
            config->param.push_back(entry.param);
    }
};

} // namespace

std::vector<ContentFile> ConvertFlocks(ContentFile file)
{
    const nlohmann::json content = nlohmann::json::parse(file.text, nullptr, true, true);
    engine::JsonPacker json(content);
    std::vector<WrittenFlock> flocks;
    json("flocks", flocks);
    json.Finish();
    const auto write = [&flocks](ZoBinaryFile& record)
    {
        record.Writer()->Write(static_cast<std::int32_t>(flocks.size()));
        // Stops at the first flock that can't be saved, and passes the failure on to Recorded.
        return std::ranges::all_of(flocks, [&](const auto& flock) { return flock.config->EditSaveBytes(&record); });
    };
    return {{file.Beside("FlockConfigBytes.bytes"), Recorded(write)}};
}
