/*
 * Enters the names and numbers of the entity enumerations and offers seven of them to scripts. All
 * of it happens while the program's static objects are initialized, without a call from elsewhere.
 * Objects in one source file are initialized in the order of their definition, so the names are
 * entered before the script objects below are made. Keep that order.
 */
#include "entity/entitytypes.h"
#include "script/class.h"

namespace
{

using Names = engine::Enumeration;

// The pairs are written by hand, so a change to an enumeration in the header has to be repeated
// here. The chain stops at the first Enter that gives false, and the enumerations after it are
// then not entered.
const bool entityTypesEntered =
    Names::Enter<ENTITY_COMP_TYPE>(
        {{"MODEL", 0}, {"ANIMATOR", 1}, {"EFFECT_MAN", 2}, {"SHAKE_COMP", 3}, {"RAGDOLL", 4}}) &&
    Names::Enter<ZoENTITY_LOAD_STATE>(
        {{"NONE", 0}, {"LOADING", 1}, {"LOADING_FAILED", 2}, {"LOADED", 3}, {"DELETE", 4}}) &&
    Names::Enter<ResStatus>({{"NONE", 0}, {"OK", 1}, {"ERROR", 2}, {"WAIT", 3}}) &&
    Names::Enter<ZoENTITY_LOAD_TYPE>({{"WAITING", 0}, {"NO_WAITING", 1}}) &&
    Names::Enter<ENTITY_TYPE>({{"NONE", 0},
                               {"HOSTPLAYER", 1},
                               {"PLAYER", 2},
                               {"NPC", 3},
                               {"BOSS_MONSTER", 4},
                               {"MONSTER", 5},
                               {"MATTER", 6},
                               {"MAX", 7}}) &&
    Names::Enter<EffectLV>({{"NONE", -1}, {"NORMAL", 0}, {"LESS", 1}, {"NO_PLAY", 2}}) &&
    Names::Enter<EFFECT_PLAY_STATE>({{"IN_USE", 0},
                                     {"NEED_RELEASE_BY_OTHER", 1},
                                     {"TO_BE_SET_AUTODESTROY", 2},
                                     {"AUTODESTROY", 3},
                                     {"IN_CACHE", 4}}) &&
    Names::Enter<ZoMODEL_TYPE>({{"NONE", -1},
                                {"SKELETON", 0},
                                {"SKIN", 1},
                                {"ATTACH", 2},
                                {"ANIMATION", 3},
                                {"NODE", 4},
                                {"DYNCOV", 5},
                                {"ENTITY", 6},
                                {"EDITER_SKINSET", 7},
                                {"EDITER_END", 7},
                                {"SKIN_LOAD", 8}}) &&
    Names::Enter<SkinModelType>({{"Body", 0}, {"Hair", 1}, {"Head", 2}, {"All", 3}});

// ENTITY_COMP_TYPE and ZoENTITY_LOAD_STATE are entered above but get no script object here.
const script::Enumeration<ResStatus> resStatuses("ResStatus");
const script::Enumeration<ZoENTITY_LOAD_TYPE> entityLoadTypes("ZoENTITY_LOAD_TYPE");
const script::Enumeration<ENTITY_TYPE> entityTypes("ENTITY_TYPE");
const script::Enumeration<EffectLV> effectLevels("EffectLV");
const script::Enumeration<EFFECT_PLAY_STATE> effectPlayStates("EFFECT_PLAY_STATE");
// The number 7 has two names here, EDITER_SKINSET and EDITER_END, so a number alone does not tell
// which was meant.
const script::Enumeration<ZoMODEL_TYPE> modelTypes("ZoMODEL_TYPE");
const script::Enumeration<SkinModelType> skinSlots("SkinModelType");

} // namespace
