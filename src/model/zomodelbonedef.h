/*
 * Fixes the names by which a model and the things hung on it find each other, and the numbers that
 * stand for them in scripts. An attachment occupies a hanger and joins a point on the skeleton to
 * a point of its own; all three are passed around as plain text. Code uses the constants directly,
 * while a number becomes a name through GetBoneNameByID.
 */
#pragma once

#include <array>
#include <map>
#include <string>

/// The numbers by which scripts name hangers, bones and hang points.
enum class BONE_DEFINE_ID
{
    // Has no row in the name table, so its name is empty.
    NONE = -1,
    // From here to 52 the value is the row in BONE_DEFINITIONS, without gaps. Add a new id at the
    // end, with its row in the same place; one put in between would shift the names of those after
    // it.
    LeftHandHanger = 0,
    RightHandHanger = 1,
    RideHanger = 2,
    StandHanger = 3,
    HugHanger = 4,
    WingHanger = 5,
    LookPoint = 6,
    NAME = 7,
    CENTROID = 8,
    HEAD = 9,
    FOOT = 10,
    PrefixHH = 11,
    PrefixCC = 12,
    PrefixBJ = 13,
    RangeBJ = 14,
    HHLeftHandWeapon = 15,
    HHRightHandWeapon = 16,
    HHRightBackWeapon = 17,
    HHBackDunPai = 18,
    HHHead = 19,
    HHRide = 20,
    HHStand = 21,
    HHShenti = 22,
    HHBind = 23,
    HHFuKong = 24,
    CCWeapon = 25,
    CCWeaponEffect = 26,
    CCWeaponBase = 27,
    CCWeaponBase1 = 28,
    WeaponEffectStart = 29,
    WeaponEffectEnd = 30,
    CCDunPai = 31,
    CCRide = 32,
    CCStand = 33,
    CCBind = 34,
    CCSpine = 35,
    // Ids 36 to 40 follow MulitiRideHanger and 41 to 45 follow HHMulitiRide by index: 39 is index
    // 3, "Rider_3".
    MulitiRideHanger_RideHanger = 36,
    MulitiRideHanger_Ride1 = 37,
    MulitiRideHanger_Ride2 = 38,
    MulitiRideHanger_Ride3 = 39,
    MulitiRideHanger_Ride4 = 40,
    HHMulitiRide_Ride0 = 41,
    HHMulitiRide_Ride1 = 42,
    HHMulitiRide_Ride2 = 43,
    HHMulitiRide_Ride3 = 44,
    HHMulitiRide_Ride4 = 45,
    // From here on the kinds are mixed, and HHLeftBackWeapon stands far from HHRightBackWeapon at
    // 17. Sorting them would change the numbers scripts use.
    BuffVisualHanger = 46,
    HHLeftBackWeapon = 47,
    HHServant = 48,
    CCServant = 49,
    ServantHanger = 50,
    HHWing = 51,
    CustomHanger = 52
};

/// The names of hangers, bones and hang points that models and their users agree on.
class ZoModelBoneDef
{
public:
    /// The name for a number; empty when the number names nothing.
    static std::string GetBoneNameByID(BONE_DEFINE_ID id);

    // Hangers: the slots that attachments take.
    static constexpr char LeftHandHanger[] = "LeftHand";
    static constexpr char RightHandHanger[] = "RightHand";
    // The same text as the first entry of MulitiRideHanger, so both mean one slot when attachments
    // are looked up by hanger name.
    static constexpr char RideHanger[] = "Rider";
    static constexpr char StandHanger[] = "Stander";
    static constexpr char HugHanger[] = "Hug";
    static constexpr char WingHanger[] = "Wing";
    static constexpr char ServantHanger[] = "Servant";
    static constexpr char CustomHanger[] = "Custom";
    static constexpr char BuffVisualHanger[] = "BuffVisual";

    // Bones.
    static constexpr char LookPoint[] = "LOOK";
    static constexpr char NAME[] = "NAME";
    // HEAD, FOOT and TAIL begin with this text, so compare whole names; a prefix search would
    // match them as well.
    static constexpr char CENTROID[] = "Bip001";
    static constexpr char HEAD[] = "Bip001 Head";
    static constexpr char FOOT[] = "Bip001 Footsteps";
    // TAIL and BONE001 have no number in BONE_DEFINE_ID and can be reached only through these
    // constants.
    static constexpr char TAIL[] = "Bip001 Tail";
    static constexpr char BONE001[] = "Bone001";

    // Hang points on the skeleton, points in an attachment that meet them, and points that attacks aim at.
    static constexpr char PrefixHH[] = "HH_";
    static constexpr char PrefixCC[] = "CC_";
    static constexpr char PrefixBJ[] = "BJ_";
    // Does not begin with PrefixBJ, so a test for that prefix passes it by.
    static constexpr char RangeBJ[] = "RangeBJ";
    static constexpr char HHLeftHandWeapon[] = "HH_LeftHandWeapon";
    static constexpr char HHRightHandWeapon[] = "HH_RightHandWeapon";
    static constexpr char HHLeftBackWeapon[] = "HH_LeftBack";
    static constexpr char HHRightBackWeapon[] = "HH_RightBack";
    // Also a key in AttachHangerDic, although it is a hang point by its form.
    static constexpr char HHBackDunPai[] = "HH_Back_DunPai";
    static constexpr char HHHead[] = "HH_tou";
    static constexpr char HHRide[] = "HH_Ride";
    static constexpr char HHStand[] = "HH_Stand";
    static constexpr char HHShenti[] = "HH_shenti";
    static constexpr char HHBind[] = "HH_Bind";
    static constexpr char HHFuKong[] = "HH_FuKong004";
    // The small s matters, because string comparison tells case apart.
    static constexpr char HHServant[] = "HH_servant";
    // The text speaks of the spine, so searching assets for the constant's name finds nothing.
    static constexpr char HHWing[] = "HH_Spine";
    // Neither this nor HHGroomRide has a number in BONE_DEFINE_ID.
    static constexpr char HHBrideRide[] = "HH_BrideRide";
    static constexpr char HHGroomRide[] = "HH_GroomRide";
    static constexpr char CCWeapon[] = "CC_Weapon";
    // Starts with PrefixHH despite the constant's name, as CCDunPai does, so the prefix does not
    // tell which side a point belongs to.
    static constexpr char CCWeaponEffect[] = "HH_Tip";
    static constexpr char CCWeaponBase[] = "CC_Base";
    static constexpr char CCWeaponBase1[] = "CC_Base001";
    static constexpr char WeaponEffectStart[] = "Effect_Start";
    static constexpr char WeaponEffectEnd[] = "Effect_End";
    static constexpr char CCDunPai[] = "HH_Base_DunPai";
    static constexpr char CCRide[] = "CC_Ride";
    static constexpr char CCStand[] = "CC_Stand";
    static constexpr char CCBind[] = "CC_Bind";
    static constexpr char CCSpine[] = "CC_Spine";
    static constexpr char CCServant[] = "CC_servant";

    // Endings of animation names.
    static constexpr char AnimJJExt[] = "_JJ";
    static constexpr char AnimFZExt[] = "_FZ";
    static constexpr char AnimSJQExt[] = "_SJQ";
    // Also the beginning of AnimSJQExt. Test the end of a name: "x_SJQ" contains "_SJ" but does
    // not end in it.
    static constexpr char AnimSJExt[] = "_SJ";
    static constexpr char AnimGJExt[] = "_GJ";
    static constexpr char AnimTYExt[] = "_TY";

    // The seats of a mount for several riders, and their hang points.
    static constexpr std::array MulitiRideHanger{"Rider", "Rider_1", "Rider_2", "Rider_3", "Rider_4"};
    // Pairs with MulitiRideHanger by index, seat 2 being "Rider_2" on "HH_MultiRide_2", so both
    // arrays need the same length and order.
    static constexpr std::array HHMulitiRide{"HH_MultiRide_0", "HH_MultiRide_1", "HH_MultiRide_2", "HH_MultiRide_3",
                                             "HH_MultiRide_4"};
    /// The names that editors show for the hangers.
    static const std::map<std::string, std::string> AttachHangerDic;
};
