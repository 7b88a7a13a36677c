/*
 * Holds the data of the events that act on the game itself: dynamic buildings, buffs, controllers,
 * tasks, characters, teleports, links and paths. The base template ties each class to its event
 * type, and Describe gives its stored fields. Only the building event refers to objects of its
 * own, so it alone replaces the way an event is copied.
 */
#pragma once

#include "engine/core/math.h"
#include "scene/data/events/zoscnregionevent.h"
#include "scene/data/zomaterialproperty.h"
#include "scene/data/zoscnidlist.h"

// The numbers are repeated beside the names in the table in gameplayevents.cpp, and the two must
// stay the same.
enum class DYNAMIC_BUILDING_EVENT_TYPE
{
    DYN_PLAYANIMATION = 0,
    DYN_DISSOLVE = 1,
    DYN_ANTISOLVENT = 2,
    DYN_FADEIN = 3,
    DYN_FADEOUT = 4,
    DYN_ACTIVE = 5,
    DYN_UNACTIVE = 6,
    DYN_CHANGEPROP = 7,
    DYN_STOPANIMATION = 8
};

enum class DISSOLVE_COMMON_TYPE
{
    Diffuse = 0,
    Specular = 1
};

enum class TELEPORTTYPE
{
    TELEPORTTYPE_HOME = 0,
    TELEPORTTYPE_NORMAL = 1
};

/// Makes one of the dynamic buildings of the map do something.
class ZoSREDynamicBuildingEvent
    : public RegionEventKind<ZoSREDynamicBuildingEvent, REGION_EVENT_TYPE::EVENT_DYNBUILDING_ELEMENT>
{
public:
    // Decides what the building does. All other fields are described whatever the type is, so a
    // fade event also carries its unused dissolve fields.
    DYNAMIC_BUILDING_EVENT_TYPE DynEventType = DYNAMIC_BUILDING_EVENT_TYPE::DYN_PLAYANIMATION;
    std::string DynBuildingName, AnimationName;
    DISSOLVE_COMMON_TYPE DissolveType = DISSOLVE_COMMON_TYPE::Diffuse;
    engine::Color DissolveColor{0, 0, 0, 0};
    float DissolveTime = 0;
    std::string DissolveTexPathName, DissolveMaterialPathName;
    // Both fade fields need version 3; in older files a new event keeps 0 and false.
    float FadeTime = 0;
    bool IsFadeIn = false;
    // Stored together with Propertys, so it too is missing from server files and from those before
    // version 13.
    float MatPropTransTime = 0;
    std::vector<engine::Ref<ZoMaterialProperty>> Propertys; // not in the server's files

    void Describe(engine::Fields& f) override;

private:
    // Goes beyond the base copy by cloning the properties, so that two events never share one.
    void Copy(const ZoScnRegionEvent& sameKind) override;
};

class ZoSREPlayerTriggerBuff : public RegionEventKind<ZoSREPlayerTriggerBuff, REGION_EVENT_TYPE::EVENT_TRIGGER_BUFF>
{
public:
    std::uint32_t BuffSkillID = 0;
    std::int32_t BuffSkillLvl = 0;
    // The pet has an id and a level apart from the player's, and both need version 15.
    std::uint32_t PetBuffSkillID = 0;
    std::int32_t PetBuffSkillLvl = 0;

    void Describe(engine::Fields& f) override;
};

class ZoSREActiveController : public RegionEventKind<ZoSREActiveController, REGION_EVENT_TYPE::EVENT_ACTIVE_CONTROLLER>
{
public:
    std::uint32_t ControllerID = 0;

    void Describe(engine::Fields& f) override;
};

// Has no fields of its own and so no Describe; its type is all that it adds to the base event.
class ZoSRETask : public RegionEventKind<ZoSRETask, REGION_EVENT_TYPE::EVENT_TASK>
{
};

class ZoSREExclusiveNpc : public RegionEventKind<ZoSREExclusiveNpc, REGION_EVENT_TYPE::EVENT_EXCLUSIVE_NPC>
{
public:
    ZoScnIDList NpcKeys;

    void Describe(engine::Fields& f) override;
};

class ZoSRETeleport : public RegionEventKind<ZoSRETeleport, REGION_EVENT_TYPE::EVENT_TELEPORT>
{
public:
    std::int32_t DungeonId = 0;
    TELEPORTTYPE TeleportType = TELEPORTTYPE::TELEPORTTYPE_HOME;
    // Described for both teleport types, not just for TELEPORTTYPE_HOME.
    std::int32_t HomeIndex = 0;

    void Describe(engine::Fields& f) override;
};

class ZoSREOpenClientLink : public RegionEventKind<ZoSREOpenClientLink, REGION_EVENT_TYPE::EVENT_OPEN_CLIENT_LINK>
{
public:
    std::int32_t LinkID = 0;

    void Describe(engine::Fields& f) override;
};

class ZoSREPathMoveStart : public RegionEventKind<ZoSREPathMoveStart, REGION_EVENT_TYPE::EVENT_PATHMOVE_START>
{
public:
    std::int32_t PathID = 0;
    std::int32_t InvalidBuffID = 0; // a buff that ends the move

    void Describe(engine::Fields& f) override;
};
