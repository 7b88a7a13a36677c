#pragma once

#include "engine/core/counted.h"

#include <cstdint>

namespace engine
{
class Fields;
}
class ZoBinaryFile;

/// The kinds of region events. A new kind is also entered in the table of zoscnregionevent.cpp.
enum class REGION_EVENT_TYPE
{
    EVENT_NULL = 0,
    EVENT_CHANGE_ENVIRONMENT = 1,
    EVENT_CAMERA_LOCK = 2,
    EVENT_CAMERA_ANIMATION = 3,
    EVENT_DYNBUILDING_ELEMENT = 4,
    EVENT_TRIGGER_BUFF = 5,
    EVENT_ACTIVE_CONTROLLER = 6,
    EVENT_PLAY_BACKMUSIC = 7,
    EVENT_TASK = 8,
    EVENT_EXCLUSIVE_NPC = 9,
    EVENT_TELEPORT = 10,
    EVENT_FOG = 11,
    EVENT_CAMERA_SKY_CONTROL = 12,
    EVENT_CAMERA_SHAKE = 13,
    EVENT_OPEN_CLIENT_LINK = 14,
    EVENT_PATHMOVE_START = 15,
    EVENT_CAMERA_FPS = 16
};

enum class REGION_EVENT_TRIGGER_TYPE
{
    NO_LIMIT = 0,
    WORLD_ONCE = 1,
    LIFE_ONCE = 2
};

/// The conditions for a region's events. Scripts check them.
class ZoScnRegionEventReq : public engine::Counted
{
public:
    std::int32_t PlayerLevel = 0;
    std::uint32_t BuffIDReq = 0;
    std::int32_t BuffLvlReq = 0;
    std::uint32_t TaskIDReq = 0, TaskStatusReq = 0;
    bool NoRepeatReq = false;
    std::uint32_t RelLogicReq = 0;

    void Reset();
    void CloneData(const ZoScnRegionEventReq* source);
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);

    void Describe(engine::Fields& f);
};

/// Something that happens to those who enter, leave or stay in a region. The client only stores it; scripts carry it
/// out.
class ZoScnRegionEvent : public engine::Counted
{
public:
    const REGION_EVENT_TYPE EventType;
    std::uint32_t EventID = 0;
    REGION_EVENT_TRIGGER_TYPE EventTriggerType = REGION_EVENT_TRIGGER_TYPE::NO_LIMIT;

    /// Makes an event of this kind; null for an unknown one.
    static engine::Ref<ZoScnRegionEvent> CreateEvent(REGION_EVENT_TYPE type);

    /// Copies the fields that are special to the kind. The source must be of the same kind.
    void CloneData(const ZoScnRegionEvent* source);
    // For some kinds the client's files hold more than the server's. All four answer false when the file is not open
    // for that.
    bool LoadForServer(ZoBinaryFile* file, std::uint32_t version);
    bool LoadForClient(ZoBinaryFile* file, std::uint32_t version);
    bool SaveForServer(ZoBinaryFile* file);
    bool SaveForClient(ZoBinaryFile* file);

    void Update(float seconds);

    virtual void Describe(engine::Fields& f);

protected:
    explicit ZoScnRegionEvent(REGION_EVENT_TYPE type) : EventType(type) {}
    ZoScnRegionEvent(const ZoScnRegionEvent&) = default;
    ZoScnRegionEvent& operator=(const ZoScnRegionEvent&) { return *this; }

    virtual void Copy(const ZoScnRegionEvent& sameKind) = 0;
};

/// What the classes of all kinds have in common: they derive from this.
template <class Kind, REGION_EVENT_TYPE type>
class RegionEventKind : public ZoScnRegionEvent
{
public:
    static constexpr REGION_EVENT_TYPE TYPE = type;

protected:
    RegionEventKind() : ZoScnRegionEvent(TYPE) {}

    void Copy(const ZoScnRegionEvent& sameKind) override
    {
        static_cast<Kind&>(*this) = static_cast<const Kind&>(sameKind);
    }
};
