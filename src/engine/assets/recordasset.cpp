/*
 * Loads and packs assets that consist of a single object. Both ways go through MakeRecord, which
 * reads the class name and makes the object, whose own Describe then handles the fields from the
 * same source.
 */
#include "engine/assets/assetkind.h"
#include "engine/assets/jsonpacker.h"
#include "engine/assets/packedfields.h"
#include "engine/core/type.h"

#include <stdexcept>

namespace engine
{

namespace
{

/// Records are the fields of one registered class, which they name: {"type": "VolumeProfile", ...}.
Ref<Object> MakeRecord(Fields& f)
{
    std::string name;
    f("type", name);
    const Type* type = Type::Find(name);
    // An unknown name and a type whose Make gives null both end in the exception below.
    const Ref<Object> record = type ? type->Make() : nullptr;
    if (!record)
        throw std::runtime_error("type: there is no class \"" + name + "\"");
    return record;
}

Ref<Object> LoadRecordAsset(AssetFile& file)
{
    PackedReader content(file.Content()->Text());
    const Ref<Object> record = MakeRecord(content);
    file.Enter(record);
    record->Describe(content);
    return record;
}

void Pack(JsonPacker& json)
{
    MakeRecord(json)->Describe(json);
}

const bool enteredRecordasset = AssetKind::Enter({"record", {".asset"}, LoadRecordAsset, nullptr, Pack});

} // namespace

} // namespace engine
