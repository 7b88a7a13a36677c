#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// A character plays one action at a time on each layer; that of the highest one is its current action.
enum class ZoACTIONLAYER
{
    NONE = 0,
    STANDBY_LAYER = 1,
    STRIKE_LAYER = 10,
    MOVE_LAYER = 20,
    SKILL_LAYER = 30,
    INSTANT_SKILL_LAYER = 40,
    BUFF_LAYER = 50,
    NO_DISPLACE_CONTROL_LAYER = 60,
    DISPLACE_CONTROL_LAYER = 70,
    DEATH_LAYER = 80,
    SPECIAL_ONE_LAYER = 90,
    SPECIAL_TWO_LAYER = 100,
    SPECIAL_THREE_LAYER = 110,
    MULTI_PLAY_LAYER = 120, ///< any number side by side
    MAX = 121
};

/// The kinds of elements. A value is one kind, never a combination. A new kind is also entered with its name in
/// zoactiondef.cpp, its label in kindtags.cpp, its record in ZoActionData::CreateActionData and its element in
/// createactionbase.cpp.
enum class ZoActionDataType
{
    None = 0,
    SceneEffect = 1,
    ActorEffect = 2,
    ActionSound = 4,
    AnimationQueue = 8,
    StartOpration = 16,
    CameraShake = 32,
    CameraCurve = 64,
    MaterialEffect = 128,
    Visible = 256,
    AttachSurround = 512,
    AttachHoming = 1024,
    EntityShake = 2048,
    EntityAttachAction = 4096,
    PostProcessColorGrading = 8192,
    DynamicBone = 262144,
    EyeMovements = 524288,
    AttackAction = 1048576,
    ChestShake = 2097152,
    Max = 2097153
};

/// What an editor shows for the members of an enumeration: pairs of a name and its label, in the order of a menu.
struct ActionLabels : std::vector<std::pair<std::string_view, std::string_view>>
{
    using vector::vector;

    /// The label of a name; empty for a name without an entry.
    std::string_view Of(std::string_view name) const;
};

class ZoActionDef
{
public:
    enum class ENTITY_EFFECT_ENUM
    {
        DISSOLVE = 0,
        FRESNEL = 1,
        FRESNEL_GASFIELD = 2,
        PBS_CARTOON_HOLOGRAPHIC = 3,
        PBS_CARTOON_HOLOGRAPHIC_FADE = 4
    };

    static constexpr float MaxAnimationWeight = 1;
    static constexpr float MaxCorrectTime = 0;
    static constexpr std::string_view AnimationMixUpName = "_mixup", AnimationMixDownName = "_mixdown";
    /// While it is set, actions start no animations.
    static inline bool DebugNoAction = false;

    static const ActionLabels AnimationLayerType, ActionLayerType, AnimationMixType, ActionBranchDic, ActionPriorityDic,
        RoleEffectRelativeModelTypeDic, EntityEffectMaterialTypeDic;

    /// The length of one pass of an action with this life time.
    static float FixCorrectTime(float time);
    /// The index of the layer's channel in the player; -1 for a layer without one.
    static std::int32_t GetIndexOfActionLayer(ZoACTIONLAYER layer);
};
