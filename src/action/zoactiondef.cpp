/*
 * Registers the names of three enumerations, holds the label tables for editors, and converts life
 * times and layers for the code that plays actions. The registration is a side effect of
 * initialising a constant, so nobody has to call it. The tables are lists of name and label,
 * searched through ActionLabels::Of. Their names are plain text, so the compiler does not notice
 * when an enumerator changes and its entry does not.
 */
#include "action/zoactiondef.h"

#include "engine/core/type.h"
#include "script/hook.h"

#include <algorithm>

namespace
{

// The chain of && stops at the first Enter that gives false, and the enumerations after it are
// then not entered. Names and numbers repeat the enumerators by hand and have to agree with the
// header, down to the spelling: StartOpration is 16 in both places.
const bool actionNamesEntered =
    engine::Enumeration::Enter<ZoACTIONLAYER>({{"NONE", 0},
                                               {"STANDBY_LAYER", 1},
                                               {"STRIKE_LAYER", 10},
                                               {"MOVE_LAYER", 20},
                                               {"SKILL_LAYER", 30},
                                               {"INSTANT_SKILL_LAYER", 40},
                                               {"BUFF_LAYER", 50},
                                               {"NO_DISPLACE_CONTROL_LAYER", 60},
                                               {"DISPLACE_CONTROL_LAYER", 70},
                                               {"DEATH_LAYER", 80},
                                               {"SPECIAL_ONE_LAYER", 90},
                                               {"SPECIAL_TWO_LAYER", 100},
                                               {"SPECIAL_THREE_LAYER", 110},
                                               {"MULTI_PLAY_LAYER", 120},
                                               {"MAX", 121}}) &&
    engine::Enumeration::Enter<ZoActionDataType>({{"None", 0},
                                                  {"SceneEffect", 1},
                                                  {"ActorEffect", 2},
                                                  {"ActionSound", 4},
                                                  {"AnimationQueue", 8},
                                                  {"StartOpration", 16},
                                                  {"CameraShake", 32},
                                                  {"CameraCurve", 64},
                                                  {"MaterialEffect", 128},
                                                  {"Visible", 256},
                                                  {"AttachSurround", 512},
                                                  {"AttachHoming", 1024},
                                                  {"EntityShake", 2048},
                                                  {"EntityAttachAction", 4096},
                                                  {"PostProcessColorGrading", 8192},
                                                  {"DynamicBone", 262144},
                                                  {"EyeMovements", 524288},
                                                  {"AttackAction", 1048576},
                                                  {"ChestShake", 2097152},
                                                  {"Max", 2097153}}) &&
    engine::Enumeration::Enter<ZoActionDef::ENTITY_EFFECT_ENUM>({{"DISSOLVE", 0},
                                                                 {"FRESNEL", 1},
                                                                 {"FRESNEL_GASFIELD", 2},
                                                                 {"PBS_CARTOON_HOLOGRAPHIC", 3},
                                                                 {"PBS_CARTOON_HOLOGRAPHIC_FADE", 4}});

} // namespace

// These keys are not the enumerators of ZoACTIONLAYER: the entry for movement is RunLayer here and
// MOVE_LAYER in the next table.
const ActionLabels ZoActionDef::AnimationLayerType{{"StandbyLayer", "待机层"},
                                                   {"SmallHitLayer", "小受击层"},
                                                   {"RunLayer", "移动层"},
                                                   {"AttackLayer", "移动攻击层"},
                                                   {"DownMoveLayer", "移动下半身层"},
                                                   {"BigHitLayer", "大受击层"},
                                                   {"SkillLayer", "技能层"},
                                                   {"ControlLayer", "无位移控制层"},
                                                   {"DisplaceControlLayer", "有位移控制层"},
                                                   {"MixFaceLayer", "面部融合层"},
                                                   {"DieLayer", "死亡层"}};

// NONE and MAX have no entry, so Of gives an empty label for them.
const ActionLabels ZoActionDef::ActionLayerType{{"STANDBY_LAYER", "待机层级"},
                                                {"STRIKE_LAYER", "受击层级"},
                                                {"MOVE_LAYER", "移动层级"},
                                                {"SKILL_LAYER", "技能层级"},
                                                {"INSTANT_SKILL_LAYER", "瞬发技能层级"},
                                                {"BUFF_LAYER", "buff层级"},
                                                {"NO_DISPLACE_CONTROL_LAYER", "无位移控制层级"},
                                                {"DISPLACE_CONTROL_LAYER", "有位移控制层级"},
                                                {"DEATH_LAYER", "死亡层级"},
                                                {"SPECIAL_ONE_LAYER", "特殊1层级"},
                                                {"SPECIAL_TWO_LAYER", "特殊2层级"},
                                                {"SPECIAL_THREE_LAYER", "特殊3层级"},
                                                {"MULTI_PLAY_LAYER", "可同时播放层级"}};

const ActionLabels ZoActionDef::AnimationMixType{{"None", "不融合"},
                                                 {"MixDownLayer", "融合下半身层"},
                                                 {"MixMiddleLayer", "融合中间层"},
                                                 {"MixUpLayer", "融合上半身层"},
                                                 {"MixFaceLayer", "融合面部层"}};

// The keys are branch numbers written as text, with -1 for all branches, so a number must be
// turned into text before Of can find it.
const ActionLabels ZoActionDef::ActionBranchDic{{"-1", "全系"}, {"0", "第0系"}, {"1", "第1系"}, {"2", "第2系"}};

const ActionLabels ZoActionDef::ActionPriorityDic{
    {"LOW", "最低级"}, {"NORMAL", "普通级"}, {"HIGH", "高级"}, {"HIGHEST", "最高级"}};

const ActionLabels ZoActionDef::RoleEffectRelativeModelTypeDic{
    {"NONE", "不使用"}, {"SKIN", "身体发射"}, {"ATTACH", "挂件发射"}};

// The keys match ENTITY_EFFECT_ENUM name for name; an effect added there needs an entry here for
// its label and one in the registration above for its name.
const ActionLabels ZoActionDef::EntityEffectMaterialTypeDic{{"DISSOLVE", "溶解效果"},
                                                            {"FRESNEL", "Fresnel"},
                                                            {"FRESNEL_GASFIELD", "FRESNEL_GASFIELD"},
                                                            {"PBS_CARTOON_HOLOGRAPHIC", "AI助手全息效果"},
                                                            {"PBS_CARTOON_HOLOGRAPHIC_FADE", "AI助手出现、消失过度"}};

// Compares whole names, case included, from the front, so of two equal names the first counts. An
// entry with an empty label would look the same as a missing one.
std::string_view ActionLabels::Of(std::string_view name) const
{
    const auto found = std::ranges::find(*this, name, &value_type::first);
    return found == end() ? std::string_view() : found->second;
}

// With MaxCorrectTime at 0 a positive time comes back unchanged, so 1.5 stays 1.5, while 0, a
// negative time and NaN give 0. ZoLogicActionBar::Start takes its length from here, and there 0
// means an action that does not run out by itself.
float ZoActionDef::FixCorrectTime(float time)
{
    HOOK(time);
    return time > MaxCorrectTime ? time - MaxCorrectTime : 0;
}

std::int32_t ZoActionDef::GetIndexOfActionLayer(ZoACTIONLAYER layer)
{
    HOOK(layer);
    const auto value = static_cast<std::int32_t>(layer);
    // These two lie outside the steps of ten: NONE gives 0 and STANDBY_LAYER gives 1.
    if (layer == ZoACTIONLAYER::NONE || layer == ZoACTIONLAYER::STANDBY_LAYER)
        return value;
    // STRIKE_LAYER, 10, gives 10 / 10 + 1 = 2 and SPECIAL_THREE_LAYER, 110, gives 12, so the
    // indices follow on from the standby layer without a gap. MULTI_PLAY_LAYER and values between
    // the tens, such as 15, give -1.
    return value > 0 && layer < ZoACTIONLAYER::MULTI_PLAY_LAYER && value % 10 == 0 ? value / 10 + 1 : -1;
}
