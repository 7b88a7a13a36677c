/*
 * Loads and saves the record of a flock: a head, then the lists of zones, params and speeds, each
 * with its count in front. DescribeHead serves both directions, so the order of its calls is the
 * order in the file. The lists carry no marks of their own, which is why loading and saving must
 * go through them in the same order.
 */
#include "entity/flock/zoflockconfig.h"

#include "engine/core/type.h"
#include "foundation/recordfields.h"
#include "script/hook.h"

namespace
{

const bool enteredFlockProcesses =
    engine::Enumeration::Enter<ENUM_FLOCK_PROCESS_TYPE>({{"INORDER", 0}, {"RANDOM", 1}, {"FOLLOW_MASTER", 2}});

// Reads a count and then that many records; a count of zero or less gives an empty list. The first
// bad record ends the loading, and those read before it stay in the list.
template <class T, class Make>
bool LoadFlockList(ZoBinaryFile& file, std::vector<engine::Ref<T>>& list, Make make)
{
    for (std::int32_t i = 0, count = file.Reader()->ReadInt32(); i < count; ++i)
    {
        const engine::Ref<T> record = make(i);
        if (!record || !record->EditLoadBytes(&file) || !file.Reader())
            return false;
        list.push_back(record);
    }
    return true;
}

template <class T>
bool SaveFlockList(ZoBinaryFile& file, std::vector<engine::Ref<T>> list)
{
    if (!file.Writer())
        return false;
    file.Writer()->Write(static_cast<std::int32_t>(list.size()));
    // Stops at the first null or failing record. The full count has been written by then, so the
    // output of a failed save is incomplete.
    return std::ranges::all_of(list, [&file](const auto& record) { return record && record->EditSaveBytes(&file); });
}

} // namespace

bool ZoFlockZoneConfig::EditLoadBytes(ZoBinaryFile* file)
{
    HOOK(this, file);
    return LoadRecord(file, *this);
}

bool ZoFlockZoneConfig::EditSaveBytes(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this);
}

void ZoFlockZoneConfig::Describe(engine::Fields& f)
{
    // The id is a field like the others, so a loaded one replaces the list index that the loader
    // gave to the constructor.
    f("id", id);
    f.ShortText("name", name);
    f("bornPos", bornPos);
    f("length", length);
    f("width", width);
    f("angle", angle);
    f("num", num);
}

bool ZoFlockSpeedConfig::EditLoadBytes(ZoBinaryFile* file)
{
    HOOK(this, file);
    return LoadRecord(file, *this);
}

bool ZoFlockSpeedConfig::EditSaveBytes(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this);
}

void ZoFlockSpeedConfig::Describe(engine::Fields& f)
{
    f("id", id);
    f.ShortText("name", name);
    f("minMoveSpeed", minMoveSpeed);
    f("maxMoveSpeed", maxMoveSpeed);
    f("minAnimSpeed", minAnimSpeed);
    f("maxAnimSpeed", maxAnimSpeed);
}

engine::Ref<ZoFlockParamBase> ZoFlockConfig::GetFlockParam(int type)
{
    HOOK(type);
    // The number may come straight from a file. An enum class can hold any int, so one without an
    // enumerator simply ends up in the default case.
    switch (static_cast<ENUM_FLOCK_STATE_TYPE>(type))
    {
    case ENUM_FLOCK_STATE_TYPE::RANDOM_PATROL:
        return engine::Make<ZoFlockParamRandomPatrol>();
    case ENUM_FLOCK_STATE_TYPE::MOVE_TO_POS:
        return engine::Make<ZoFlockParamMoveToPos>();
    case ENUM_FLOCK_STATE_TYPE::PLAY_ANIM:
        return engine::Make<ZoFlockParamPlayAnim>();
    case ENUM_FLOCK_STATE_TYPE::REBORN:
        return engine::Make<ZoFlockParamReborn>();
    case ENUM_FLOCK_STATE_TYPE::MOVE_TO_ZONE:
        return engine::Make<ZoFlockParamMoveToZone>();
    case ENUM_FLOCK_STATE_TYPE::BIND_MASTER:
        return engine::Make<ZoFlockParamBindMaster>();
    default:
        return nullptr;
    }
}

void ZoFlockConfig::DescribeHead(engine::Fields& f)
{
    f("flockID", flockID);
    f.ShortText("name", name);
    f.ShortText("mapPath", mapPath);
    f.ShortText("modelPath", modelPath);
    f("processType", processType);
}

bool ZoFlockConfig::EditLoadBytes(ZoBinaryFile* file)
{
    HOOK(this, file);
    if (!file || !file->Reader())
        return false;
    // Loading appends to the lists, so a second load into the same record would otherwise double
    // them. After a failed load the old entries are gone.
    zones.clear();
    param.clear();
    speeds.clear();
    RecordReader fields(*file->Reader());
    DescribeHead(fields);
    // The second list reads a type number before each entry to know which class to make.
    // SaveFlockList writes only the count, so each param's EditSaveBytes has to put its type
    // first. The && keeps the order and skips the remaining lists after a failure.
    return LoadFlockList(*file, zones, [](std::int32_t id) { return engine::Make<ZoFlockZoneConfig>(id); }) &&
           LoadFlockList(*file, param, [file](std::int32_t) { return GetFlockParam(file->Reader()->ReadInt32()); }) &&
           LoadFlockList(*file, speeds, [](std::int32_t id) { return engine::Make<ZoFlockSpeedConfig>(id); });
}

bool ZoFlockConfig::EditSaveBytes(ZoBinaryFile* file)
{
    HOOK(this, file);
    if (!file || !file->Writer())
        return false;
    RecordWriter fields(*file->Writer());
    DescribeHead(fields);
    return SaveFlockList(*file, zones) && SaveFlockList(*file, param) && SaveFlockList(*file, speeds);
}
