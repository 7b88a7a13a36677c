/*
 * Builds region events from their type number and moves their data to and from files. One static
 * table ties each type to a script name, a class name and a maker; both the script enumeration and
 * CreateEvent read it. An event made that way is then filled by one of the load calls or by
 * CloneData. Loading and saving for server and client differ only in the flag handed on with the
 * record.
 */
#include "scene/data/events/zoscnregionevent.h"

#include "engine/core/type.h"
#include "foundation/recordfields.h"
#include "scene/data/events/cameraevents.h"
#include "scene/data/events/environmentevents.h"
#include "scene/data/events/gameplayevents.h"
#include "scene/data/zoscndata.h"
#include "script/hook.h"

namespace
{

struct KnownEvent
{
    REGION_EVENT_TYPE type;
    const char* name;
    engine::Ref<ZoScnRegionEvent> (*make)();
};

/// Hot fixes go by the class's name, also for kinds that scripts are not offered.
template <class Event>
KnownEvent EventOf(const char* name, const char* className)
{
    // Registering is a side effect of building the table, so a class without an entry is not
    // registered here either. The type number comes from the class itself and cannot disagree with
    // what the maker builds.
    engine::Register<Event>{className};
    return {Event::TYPE, name, []() -> engine::Ref<ZoScnRegionEvent> { return engine::Make<Event>(); }};
}

const std::vector<KnownEvent> KNOWN_EVENTS = {
    EventOf<ZoSREChangeEnvironment>("EVENT_CHANGE_ENVIRONMENT", "ZoSREChangeEnvironment"),
    EventOf<ZoSRECameraLock>("EVENT_CAMERA_LOCK", "ZoSRECameraLock"),
    EventOf<ZoSRECameraAnimation>("EVENT_CAMERA_ANIMATION", "ZoSRECameraAnimation"),
    EventOf<ZoSREDynamicBuildingEvent>("EVENT_DYNBUILDING_ELEMENT", "ZoSREDynamicBuildingEvent"),
    EventOf<ZoSREPlayerTriggerBuff>("EVENT_TRIGGER_BUFF", "ZoSREPlayerTriggerBuff"),
    EventOf<ZoSREActiveController>("EVENT_ACTIVE_CONTROLLER", "ZoSREActiveController"),
    EventOf<ZoSREPlayBackMusic>("EVENT_PLAY_BACKMUSIC", "ZoSREPlayBackMusic"),
    EventOf<ZoSRETask>("EVENT_TASK", "ZoSRETask"),
    EventOf<ZoSREExclusiveNpc>("EVENT_EXCLUSIVE_NPC", "ZoSREExclusiveNpc"),
    EventOf<ZoSRETeleport>("EVENT_TELEPORT", "ZoSRETeleport"),
    EventOf<ZoSREFog>("EVENT_FOG", "ZoSREFog"),
    EventOf<ZoSRECameraAndSkyControl>("EVENT_CAMERA_SKY_CONTROL", "ZoSRECameraAndSkyControl"),
    EventOf<ZoSRECameraShake>("EVENT_CAMERA_SHAKE", "ZoSRECameraShake"),
    EventOf<ZoSREOpenClientLink>("EVENT_OPEN_CLIENT_LINK", "ZoSREOpenClientLink"),
    EventOf<ZoSREPathMoveStart>("EVENT_PATHMOVE_START", "ZoSREPathMoveStart"),
    EventOf<ZoSRECameraFPS>("EVENT_CAMERA_FPS", "ZoSRECameraFPS")};

engine::Enumeration::Members NamesOfEvents()
{
    // EVENT_NULL has a name for scripts but no class to make, so it is added here and not in the
    // table.
    engine::Enumeration::Members names{{"EVENT_NULL", 0}};
    for (const KnownEvent& kind : KNOWN_EVENTS)
        names.emplace_back(kind.name, static_cast<std::int32_t>(kind.type));
    return names;
}

// Must stand after the table: statics of one source file are set up from top to bottom, and
// NamesOfEvents would find no entries if this came first. The trigger types are entered only if
// the first call returns true.
const bool enteredScnRegionEvent =
    engine::Enumeration::Enter<REGION_EVENT_TYPE>(NamesOfEvents()) &&
    engine::Enumeration::Enter<REGION_EVENT_TRIGGER_TYPE>({{"NO_LIMIT", 0}, {"WORLD_ONCE", 1}, {"LIFE_ONCE", 2}});

} // namespace

void ZoScnRegionEventReq::Reset()
{
    HOOK_VOID(this);
    *this = ZoScnRegionEventReq();
}

void ZoScnRegionEventReq::CloneData(const ZoScnRegionEventReq* source)
{
    HOOK_VOID(this, source);
    if (source)
        *this = *source;
}

bool ZoScnRegionEventReq::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version);
}

bool ZoScnRegionEventReq::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this);
}

void ZoScnRegionEventReq::Describe(engine::Fields& f)
{
    f("PlayerLevel", PlayerLevel);
    f("BuffIDReq", BuffIDReq);
    f("BuffLvlReq", BuffLvlReq);
    f("TaskIDReq", TaskIDReq);
    f("TaskStatusReq", TaskStatusReq);
    f("NoRepeatReq", NoRepeatReq);
    f("RelLogicReq", RelLogicReq);
}

engine::Ref<ZoScnRegionEvent> ZoScnRegionEvent::CreateEvent(REGION_EVENT_TYPE type)
{
    HOOK(type);
    // A type without an entry gives null: 11 makes a ZoSREFog, while 0 (EVENT_NULL) and 17 find
    // nothing.
    const auto kind = std::ranges::find(KNOWN_EVENTS, type, &KnownEvent::type);
    return kind != KNOWN_EVENTS.end() ? kind->make() : nullptr;
}

void ZoScnRegionEvent::CloneData(const ZoScnRegionEvent* source)
{
    HOOK_VOID(this, source);
    // The check protects the cast in RegionEventKind::Copy, which relies on both objects being of
    // the same class. EventID and EventTriggerType stay as they are, since the base class's
    // assignment copies nothing.
    if (source && source->EventType == EventType)
        Copy(*source);
}

bool ZoScnRegionEvent::LoadForServer(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version, ZoScnData::SERVER);
}

bool ZoScnRegionEvent::LoadForClient(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version, ZoScnData::CLIENT);
}

bool ZoScnRegionEvent::SaveForServer(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this, ZoScnData::SERVER);
}

bool ZoScnRegionEvent::SaveForClient(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this, ZoScnData::CLIENT);
}

void ZoScnRegionEvent::Update(float seconds)
{
    HOOK_VOID(this, seconds);
}

void ZoScnRegionEvent::Describe(engine::Fields& f)
{
    // Data before version 4 holds neither field, so a newly made event keeps ID 0 and NO_LIMIT.
    if (!f.Since(4))
        return;
    f("EventID", EventID);
    f("EventTriggerType", EventTriggerType);
}
