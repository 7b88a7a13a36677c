/*
 * Links the numbers that scripts use for hangers, bones and hang points with their names. The
 * table BONE_DEFINITIONS serves both ways: at start-up its rows are entered as members of the
 * enumeration, and GetBoneNameByID takes the number as an index into it. A row's position is thus
 * its id and has to agree with BONE_DEFINE_ID.
 */
#include "model/zomodelbonedef.h"

#include "engine/core/type.h"
#include "script/hook.h"

namespace
{

using Def = ZoModelBoneDef;

struct BoneDefinition
{
    const char* enumerator;
    // Not unique: ids 2 and 36 both give "Rider", so a name does not lead back to one id.
    const char* name;
};

/// The names by their ids, from 0 on.
const BoneDefinition BONE_DEFINITIONS[] = {
    {"LeftHandHanger", Def::LeftHandHanger},
    {"RightHandHanger", Def::RightHandHanger},
    {"RideHanger", Def::RideHanger},
    {"StandHanger", Def::StandHanger},
    {"HugHanger", Def::HugHanger},
    {"WingHanger", Def::WingHanger},
    {"LookPoint", Def::LookPoint},
    {"NAME", Def::NAME},
    {"CENTROID", Def::CENTROID},
    {"HEAD", Def::HEAD},
    {"FOOT", Def::FOOT},
    {"PrefixHH", Def::PrefixHH},
    {"PrefixCC", Def::PrefixCC},
    {"PrefixBJ", Def::PrefixBJ},
    {"RangeBJ", Def::RangeBJ},
    {"HHLeftHandWeapon", Def::HHLeftHandWeapon},
    {"HHRightHandWeapon", Def::HHRightHandWeapon},
    {"HHRightBackWeapon", Def::HHRightBackWeapon},
    {"HHBackDunPai", Def::HHBackDunPai},
    {"HHHead", Def::HHHead},
    {"HHRide", Def::HHRide},
    {"HHStand", Def::HHStand},
    {"HHShenti", Def::HHShenti},
    {"HHBind", Def::HHBind},
    {"HHFuKong", Def::HHFuKong},
    {"CCWeapon", Def::CCWeapon},
    {"CCWeaponEffect", Def::CCWeaponEffect},
    {"CCWeaponBase", Def::CCWeaponBase},
    {"CCWeaponBase1", Def::CCWeaponBase1},
    {"WeaponEffectStart", Def::WeaponEffectStart},
    {"WeaponEffectEnd", Def::WeaponEffectEnd},
    {"CCDunPai", Def::CCDunPai},
    {"CCRide", Def::CCRide},
    {"CCStand", Def::CCStand},
    {"CCBind", Def::CCBind},
    {"CCSpine", Def::CCSpine},
    {"MulitiRideHanger_RideHanger", Def::MulitiRideHanger[0]},
    {"MulitiRideHanger_Ride1", Def::MulitiRideHanger[1]},
    {"MulitiRideHanger_Ride2", Def::MulitiRideHanger[2]},
    {"MulitiRideHanger_Ride3", Def::MulitiRideHanger[3]},
    {"MulitiRideHanger_Ride4", Def::MulitiRideHanger[4]},
    {"HHMulitiRide_Ride0", Def::HHMulitiRide[0]},
    {"HHMulitiRide_Ride1", Def::HHMulitiRide[1]},
    {"HHMulitiRide_Ride2", Def::HHMulitiRide[2]},
    {"HHMulitiRide_Ride3", Def::HHMulitiRide[3]},
    {"HHMulitiRide_Ride4", Def::HHMulitiRide[4]},
    {"BuffVisualHanger", Def::BuffVisualHanger},
    {"HHLeftBackWeapon", Def::HHLeftBackWeapon},
    {"HHServant", Def::HHServant},
    {"CCServant", Def::CCServant},
    {"ServantHanger", Def::ServantHanger},
    {"HHWing", Def::HHWing},
    {"CustomHanger", Def::CustomHanger},
};

// Exists for its initialiser, which runs once when the program's statics are set up. NONE is
// entered by hand because it has no row.
const bool boneIdsEntered = []
{
    engine::Enumeration::Members members{{"NONE", -1}};
    // Must loop by reference, as the value is the row's distance from the start of the table:
    // RideHanger, the third row, gets 2.
    for (const BoneDefinition& definition : BONE_DEFINITIONS)
        members.emplace_back(definition.enumerator, &definition - BONE_DEFINITIONS);
    return engine::Enumeration::Enter<BONE_DEFINE_ID>(std::move(members));
}();

} // namespace

// The keys are names, not ids. BuffVisualHanger has no entry, so a lookup has to allow for a miss.
const std::map<std::string, std::string> ZoModelBoneDef::AttachHangerDic = {
    {LeftHandHanger, "左手武器"}, {RightHandHanger, "右手武器"}, {RideHanger, "坐骑"},
    {StandHanger, "站立点"},      {HugHanger, "拥抱点"},         {WingHanger, "翅膀点"},
    {ServantHanger, "魔灵点"},    {CustomHanger, "自定义点"},    {HHBackDunPai, "披风点"}};

std::string ZoModelBoneDef::GetBoneNameByID(BONE_DEFINE_ID id)
{
    HOOK(id);
    // Made unsigned, -1 becomes the largest value, so one comparison turns away NONE and numbers
    // past the end. With 53 rows, 52 gives "Custom" and 53 an empty string.
    const auto index = static_cast<std::size_t>(id);
    return index < std::size(BONE_DEFINITIONS) ? BONE_DEFINITIONS[index].name : "";
}
