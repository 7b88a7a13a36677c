/*
 * Answers which kind a record has and builds the label lists for the newer and the older set of
 * kinds. Both lists start with the same eight entries and then add their own. The lists are built
 * anew on each call, so a caller may change its copy freely.
 */
#include "action/data/kindtags.h"

#include "script/hook.h"

namespace
{

ActionLabels KindLabelsWith(std::initializer_list<ActionLabels::value_type> more)
{
    ActionLabels labels{{"None", "None"},        {"SceneEffect", "场景特效"},    {"ActorEffect", "角色特效"},
                        {"ActionSound", "声音"}, {"AnimationQueue", "角色动作"}, {"StartOpration", "起始换武器"},
                        {"CameraShake", "震屏"}, {"AttackAction", "Att文件"}};
    // Appended at the end, so the shared labels hold positions 0 to 7 in both lists and position 8
    // is the first that differs: Visible in one, AttachVisible in the other.
    labels.insert(labels.end(), more);
    return labels;
}

} // namespace

ZoActionDataType ZoActionDataTypeNameAttribute::GetTypeFlag(const engine::Counted* object)
{
    HOOK(object);
    // The cast gives null both for a null object and for one that is no record, so both end as
    // None.
    const auto* record = dynamic_cast<const ZoActionData*>(object);
    return record ? record->ActionType : ZoActionDataType::None;
}

ActionLabels ZoActionDataTypeNameAttribute::GetActionTypeName()
{
    HOOK();
    return KindLabelsWith({{"Visible", "隐藏"},
                           {"AttachSurround", "挂件环绕"},
                           {"AttachHoming", "挂件归位手部"},
                           {"EntityAttachAction", "挂件动作"},
                           {"EntityShake", "Debug角色震动"},
                           {"CameraCurve", "Debug相机动画"},
                           {"PostProcessColorGrading", "后处理变色"},
                           {"DynamicBone", "动态骨骼"},
                           {"EyeMovements", "Eye Movements"},
                           {"MaterialEffect", "材质效果"},
                           {"ChestShake", "抖胸"}});
}

ZoActionType ZoActionTypeNameAttribute::GetTypeFlag(const engine::Counted* object)
{
    HOOK(object);
    // The object plays no part in the answer.
    return ZoActionType::None;
}

ActionLabels ZoActionTypeNameAttribute::GetActionTypeName()
{
    HOOK();
    // With the shared eight this makes twelve labels; Material and Max of the older enum have
    // none.
    return KindLabelsWith({{"AttachVisible", "隐藏挂件"},
                           {"AttachSurround", "挂件环绕"},
                           {"AttachHoming", "挂件归位手部"},
                           {"CameraCurve", "Debug相机动画"}});
}
