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

const bool enteredScnRegionEvent =
    engine::Enumeration::Enter<REGION_EVENT_TYPE>({{"EVENT_NULL", 0},
                                                   {"EVENT_CHANGE_ENVIRONMENT", 1},
                                                   {"EVENT_CAMERA_LOCK", 2},
                                                   {"EVENT_CAMERA_ANIMATION", 3},
                                                   {"EVENT_DYNBUILDING_ELEMENT", 4},
                                                   {"EVENT_TRIGGER_BUFF", 5},
                                                   {"EVENT_ACTIVE_CONTROLLER", 6},
                                                   {"EVENT_PLAY_BACKMUSIC", 7},
                                                   {"EVENT_TASK", 8},
                                                   {"EVENT_EXCLUSIVE_NPC", 9},
                                                   {"EVENT_TELEPORT", 10},
                                                   {"EVENT_FOG", 11},
                                                   {"EVENT_CAMERA_SKY_CONTROL", 12},
                                                   {"EVENT_CAMERA_SHAKE", 13},
                                                   {"EVENT_OPEN_CLIENT_LINK", 14},
                                                   {"EVENT_PATHMOVE_START", 15},
                                                   {"EVENT_CAMERA_FPS", 16}}) &&
    engine::Enumeration::Enter<REGION_EVENT_TRIGGER_TYPE>({{"NO_LIMIT", 0}, {"WORLD_ONCE", 1}, {"LIFE_ONCE", 2}});

template <class Kind>
engine::Ref<ZoScnRegionEvent> Make()
{
    return engine::Make<Kind>();
}

/// By type.
constexpr engine::Ref<ZoScnRegionEvent> (*MAKERS[])() = {nullptr,
                                                         Make<ZoSREChangeEnvironment>,
                                                         Make<ZoSRECameraLock>,
                                                         Make<ZoSRECameraAnimation>,
                                                         Make<ZoSREDynamicBuildingEvent>,
                                                         Make<ZoSREPlayerTriggerBuff>,
                                                         Make<ZoSREActiveController>,
                                                         Make<ZoSREPlayBackMusic>,
                                                         Make<ZoSRETask>,
                                                         Make<ZoSREExclusiveNpc>,
                                                         Make<ZoSRETeleport>,
                                                         Make<ZoSREFog>,
                                                         Make<ZoSRECameraAndSkyControl>,
                                                         Make<ZoSRECameraShake>,
                                                         Make<ZoSREOpenClientLink>,
                                                         Make<ZoSREPathMoveStart>,
                                                         Make<ZoSRECameraFPS>};

/// Scripts are not offered these kinds, but their fixes name them.
template <class Kind>
bool Name(const char* name)
{
    engine::Register<Kind>{name};
    return true;
}
const bool namedRegionEvents = Name<ZoSREDynamicBuildingEvent>("ZoSREDynamicBuildingEvent") &&
                               Name<ZoSREPlayerTriggerBuff>("ZoSREPlayerTriggerBuff") &&
                               Name<ZoSREActiveController>("ZoSREActiveController") && Name<ZoSRETask>("ZoSRETask") &&
                               Name<ZoSREExclusiveNpc>("ZoSREExclusiveNpc") && Name<ZoSRETeleport>("ZoSRETeleport") &&
                               Name<ZoSREFog>("ZoSREFog") && Name<ZoSREOpenClientLink>("ZoSREOpenClientLink") &&
                               Name<ZoSREPathMoveStart>("ZoSREPathMoveStart") && Name<ZoSRECameraFPS>("ZoSRECameraFPS");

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
    const auto number = static_cast<std::size_t>(type);
    return number > 0 && number < std::size(MAKERS) ? MAKERS[number]() : nullptr;
}

void ZoScnRegionEvent::CloneData(const ZoScnRegionEvent* source)
{
    HOOK_VOID(this, source);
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
    if (!f.Since(4))
        return;
    f("EventID", EventID);
    f("EventTriggerType", EventTriggerType);
}
