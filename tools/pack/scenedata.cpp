/*
 * Turns the JSON text of a scene's records into five binary files in the same folder. ReadRecords
 * sorts the records into one list per ScnDataType, and ConvertSceneData writes each list as a
 * section into the file that KINDS names for it. The number of a kind is at once its ScnDataType,
 * its place in KINDS and its place in the array, so these must stay in step.
 */
#include "tools/pack/scenedata.h"

#include "engine/assets/jsonpacker.h"
#include "engine/core/type.h"
#include "foundation/files/zobinaryfile.h"
#include "scene/data/paths/zoscndatabezier.h"
#include "tools/pack/recorded.h"

#include <nlohmann/json.hpp>

#include <array>

namespace
{

using Records = std::vector<engine::Ref<ZoScnData>>;
using Version = ZoScnDataVersion;

struct Kind
{
    const char* file;
    // Stands at the head of the kind's section, before the number of records.
    std::uint32_t version;
};

/// The file for each kind of record, by ScnDataType. Kinds without a file of their own are stored among the creatures.
constexpr Kind KINDS[] = {{"creature", 1},
                          {"bezier", Version::BEZIER_DATA_VERSION},
                          {"region", Version::CLIENT_REGION_DATA_VERSION},
                          {"creature", Version::MULTI_DATA_VERSION},
                          {"creature", Version::MULTI_DATA_VERSION},
                          {"creature", Version::MULTI_DATA_VERSION},
                          {"dynobjgen", Version::DYNAMIC_DATA_VERSION},
                          {"areas", Version::AREA_DATA_VERSION},
                          {"creature", Version::CREATURE_DATA_VERSION},
                          {"creature", Version::BEZIEREFFECT_DATA_VERSION}};

std::array<Records, std::size(KINDS)> ReadRecords(const std::string& text)
{
    // The last two arguments make the parser throw on malformed text and skip comments in it.
    const nlohmann::json json = nlohmann::json::parse(text, nullptr, true, true);
    engine::JsonPacker fields(json);
    std::array<Records, std::size(KINDS)> records;
    for (std::size_t kind = 0; kind < records.size(); ++kind)
    {
        const auto type = static_cast<ScnDataType>(kind);
        // The name of the enumeration value is the key of the kind's list in the JSON.
        const std::string name = engine::Enumeration::Of(typeid(type))->Text(static_cast<std::int32_t>(kind));
        fields.List(name.c_str(), records[kind],
                    [&](engine::Ref<ZoScnData>& record)
                    {
                        // The record must exist before its fields can be read into it, and its
                        // class depends on the kind.
                        record = ZoScnData::CreateScnDataByType(type);
                        record->DatSet = {0};
                        fields(nullptr, *record);
                        if (const auto path = engine::Cast<ZoScnDataBezier>(record); path && path->PathMoveCurve)
                        {
                            path->GeneratePathMoveSamples();
                            // A path with a single point or no segments may well have no samples;
                            // only one that should have some is refused.
                            if (path->LstPathMoveSamples.empty() && path->GetPointNum() > 1 && path->GetSegNum() > 0)
                                throw std::runtime_error("the path " + std::to_string(path->ID) + " is too long");
                        }
                    });
    }
    fields.Finish();
    return records;
}

// A section is the version, a 32-bit count and then the records, so an empty list still gives a
// version and a zero.
void WriteSection(ZoBinaryFile& file, const Records& records, std::uint32_t version)
{
    file.Writer()->Write(version);
    file.Writer()->Write(static_cast<std::int32_t>(records.size()));
    for (const auto& record : records)
        if (!record->SaveClient(&file))
            throw std::runtime_error("the record " + std::to_string(record->ID) + " can't be stored");
}

} // namespace

std::vector<ContentFile> ConvertSceneData(ContentFile file)
{
    const auto records = ReadRecords(file.text);
    // "a/b/scene.json" gives "a/b/". Without a slash, rfind gives npos, which wraps to 0 when 1 is
    // added, so the folder is empty.
    const std::string folder = file.path.substr(0, file.path.rfind('/') + 1);
    std::vector<ContentFile> files;
    for (const std::string name : {"bezier", "region", "dynobjgen", "areas", "creature"})
    {
        const auto write = [&](ZoBinaryFile& data)
        {
            for (std::size_t kind = 0; kind < records.size(); ++kind)
            {
                // Empty kinds are left out of the creature file, whose sections carry their
                // number. The other files have one section without a number, which is written even
                // when it has no records.
                if (KINDS[kind].file != name || (name == "creature" && records[kind].empty()))
                    continue;
                // With records of kinds 0 and 8 only, the file holds 0 and its section, then 8 and
                // its section.
                if (name == "creature") // which has several sections
                    data.Writer()->Write(static_cast<std::int16_t>(kind));
                WriteSection(data, records[kind], KINDS[kind].version);
            }
            return true;
        };
        files.push_back({folder + name + ".bytes", Recorded(write)});
    }
    return files;
}
