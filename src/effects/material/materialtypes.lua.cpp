/*
 * Gives the enumerations of the material effects their names and offers them to scripts. Each one
 * takes two steps: Enter records pairs of name and number for the C++ type, then a
 * script::Enumeration object registers the type under its script name. Both run during static
 * initialization, and since objects of one file are constructed in the order they are written, the
 * names are in place before the type is registered. The bool constants exist so that Enter has an
 * initializer to run in; nothing here reads them.
 */
#include "effects/material/materialtypes.h"

#include "script/class.h"

namespace
{

// The numbers are written out by hand, so a change to the C++ enumeration does not reach this
// table by itself. The types run without gaps from 0 to 27 and MAX is one above the last, 27 + 1 =
// 28: a type appended at the end takes 28 and moves MAX to 29.
const bool materialNames = engine::Enumeration::Enter<ZoMaterialType>({{"None", 0},
                                                                       {"Fresnel", 1},
                                                                       {"RedCrystalShield", 2},
                                                                       {"DissolveBorn", 3},
                                                                       {"Gray", 4},
                                                                       {"Ambient", 5},
                                                                       {"ChangeProperty", 6},
                                                                       {"ModelRim", 7},
                                                                       {"Fade", 8},
                                                                       {"TransparentBlink", 9},
                                                                       {"GoldSilverRank", 10},
                                                                       {"Shield", 11},
                                                                       {"CHILL", 12},
                                                                       {"ReflectDamage", 13},
                                                                       {"ScreenDarkening", 14},
                                                                       {"Immune", 15},
                                                                       {"BlendTex", 16},
                                                                       {"NoMaterialFade", 17},
                                                                       {"Invincible", 18},
                                                                       {"Transparent", 19},
                                                                       {"Dissolve", 20},
                                                                       {"ModelDissolve", 21},
                                                                       {"HighLight", 22},
                                                                       {"FresnelGasfield", 23},
                                                                       {"Scan", 24},
                                                                       {"Holographic", 25},
                                                                       {"PBSCartoonHolographic", 26},
                                                                       {"PBSCartoonHolographicFade", 27},
                                                                       {"MAX", 28}});
const script::Enumeration<ZoMaterialType> materialTypes("ZoMaterialType");

// COUNT is the number of real directions, 0 to 2, and not a direction itself.
const bool dissolveNames =
    engine::Enumeration::Enter<DISSOLVE_TYPE>({{"RANDOM", 0}, {"TOP_2_BOTTOM", 1}, {"BOTTOM_2_TOP", 2}, {"COUNT", 3}});
const script::Enumeration<DISSOLVE_TYPE> dissolveTypes("DISSOLVE_TYPE");

// These names carry the prefix ELEMENT_, unlike those of HIT_ELEMENT_TYPE below.
const bool modelElementNames = engine::Enumeration::Enter<MODEL_ELEMENT_TYPE>({{"ELEMENT_NONE", 0},
                                                                               {"ELEMENT_ICE", 1},
                                                                               {"ELEMENT_FIRE", 2},
                                                                               {"ELEMENT_NATURE", 3},
                                                                               {"ELEMENT_THUNDER", 4},
                                                                               {"ELEMENT_LIGHT", 5},
                                                                               {"ELEMENT_DARK", 6}});
const script::Enumeration<MODEL_ELEMENT_TYPE> modelElementTypes("MODEL_ELEMENT_TYPE");

// Not interchangeable with MODEL_ELEMENT_TYPE: ice, fire and thunder share the numbers 1, 2 and 4,
// but 3 is POISON here and ELEMENT_NATURE there, and 5 and 6 have no name here.
const bool hitElementNames =
    engine::Enumeration::Enter<HIT_ELEMENT_TYPE>({{"NONE", 0}, {"ICE", 1}, {"FIRE", 2}, {"POISON", 3}, {"THUNDER", 4}});
const script::Enumeration<HIT_ELEMENT_TYPE> hitElementTypes("HIT_ELEMENT_TYPE");

} // namespace
