/*
 * Describes the stored fields of the events that act on buildings, buffs, controllers, characters,
 * travel and links, and enters the names of their enumerations. Each Describe runs the base class
 * first and then its own fields, with version checks where fields were added later. The building
 * event is the one with parts of its own: it holds a list of material properties, which needs care
 * both when it is read and when it is copied.
 */
#include "scene/data/events/gameplayevents.h"

#include "engine/core/fields.h"
#include "engine/core/type.h"
#include "foundation/recordfields.h"
#include "scene/data/zoscndata.h"

namespace
{

using engine::Enumeration;

// Runs during static initialisation. The tables are joined by && so that one constant enters all
// three; a table is entered only if those before it gave true. Names and numbers must agree with
// the enumerations in the header, so a new enumerator needs a line here as well.
const bool enteredGameplayevents =
    Enumeration::Enter<DYNAMIC_BUILDING_EVENT_TYPE>({{"DYN_PLAYANIMATION", 0},
                                                     {"DYN_DISSOLVE", 1},
                                                     {"DYN_ANTISOLVENT", 2},
                                                     {"DYN_FADEIN", 3},
                                                     {"DYN_FADEOUT", 4},
                                                     {"DYN_ACTIVE", 5},
                                                     {"DYN_UNACTIVE", 6},
                                                     {"DYN_CHANGEPROP", 7},
                                                     {"DYN_STOPANIMATION", 8}}) &&
    Enumeration::Enter<DISSOLVE_COMMON_TYPE>({{"Diffuse", 0}, {"Specular", 1}}) &&
    Enumeration::Enter<TELEPORTTYPE>({{"TELEPORTTYPE_HOME", 0}, {"TELEPORTTYPE_NORMAL", 1}});

} // namespace

void ZoSREDynamicBuildingEvent::Copy(const ZoScnRegionEvent& sameKind)
{
    RegionEventKind::Copy(sameKind);
    // Copying a Ref gives another reference to the same object. Each property is therefore cloned,
    // or a change made through one event would show in the other. The entries must not be null.
    for (engine::Ref<ZoMaterialProperty>& property : Propertys)
        property = property->Clone();
}

void ZoSREDynamicBuildingEvent::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    f("DynEventType", DynEventType);
    f("DynBuildingName", DynBuildingName);
    f("AnimationName", AnimationName);
    f("DissolveType", DissolveType);
    f("DissolveColor", DissolveColor);
    f("DissolveTexPathName", DissolveTexPathName);
    f("DissolveTime", DissolveTime);
    // A file of version 2 has neither fade field, and one of version 8 has both but no
    // DissolveMaterialPathName.
    if (f.Since(3))
    {
        f("FadeTime", FadeTime);
        f("IsFadeIn", IsFadeIn);
    }
    if (f.Since(9))
        f("DissolveMaterialPathName", DissolveMaterialPathName);
    // The material properties need the client's form and version 13 at least. A client file of
    // version 12 and a server file of version 13 both end here.
    if (f.Form(ZoScnData::SERVER) || !f.Since(13))
        return;
    f("MatPropTransTime", MatPropTransTime);
    // The callback below appends to Propertys, which can move its elements in memory, so the walk
    // goes over a copy of the references.
    auto walked = Propertys; // what is read joins those that are there
    f.List("Propertys", walked,
           [&](engine::Ref<ZoMaterialProperty>& property)
           {
               // When reading, the new property goes into Propertys and into the walked slot at
               // once. Both refer to one object, so what DescribePart fills in is what the event
               // keeps.
               if (f.IsReading())
                   property = Propertys.emplace_back(engine::Make<ZoMaterialProperty>());
               DescribePart(f, nullptr, *property);
           });
}

void ZoSREPlayerTriggerBuff::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    f("BuffSkillID", BuffSkillID);
    f("BuffSkillLvl", BuffSkillLvl);
    // With a file of version 14 or older the pet's buff stays at id 0 and level 0 in a new event.
    if (f.Since(15))
    {
        f("PetBuffSkillID", PetBuffSkillID);
        f("PetBuffSkillLvl", PetBuffSkillLvl);
    }
}

void ZoSREActiveController::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    f("ControllerID", ControllerID);
}

void ZoSREExclusiveNpc::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    NpcKeys.Describe(f, "NpcKeys");
}

void ZoSRETeleport::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    f("DungeonId", DungeonId);
    f("TeleportType", TeleportType);
    f("HomeIndex", HomeIndex);
}

void ZoSREOpenClientLink::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    f("LinkID", LinkID);
}

void ZoSREPathMoveStart::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    f("PathID", PathID);
    f("InvalidBuffID", InvalidBuffID);
}
