/*
 * Holds what a hit shows and keeps old stored records readable. The table enters the properties by
 * name, with their labels and the kinds of their fields, while Describe hands on the members in a
 * fixed order, later additions behind version checks. Save refreshes the hash of ActionName before
 * the base class does its part, so the hash that goes with the record belongs to the present name.
 */
#include "attack/data/zoattackhitdata.h"

#include "foundation/editing/zopropertyutil.h"
#include "foundation/storednames.h"
#include "frame/zoengineutil.h"
#include "script/hook.h"

namespace
{

// The bool is there so that Enter runs during static initialisation; nothing reads it.
const bool hitProperties = ZoPropertyUtil::Enter<ZoAttackHitData>(
    {{"EffectName", "受击特效名字", ZoEditorFieldTypes::NameOfObject},
     {"MaxHitTime", "受击最大持续时间(秒)"},
     {"FlyDelayTime", "受击延迟时间(秒)", ZoEditorFieldTypes::Null, ZoPropertyShowType::ReadOnly},
     {"TargetUseType", "受击目标点", ZoEditorFieldTypes::AttackFlyUseType},
     {"TargetBindPoint", "受击目标绑点名", ZoEditorFieldTypes::AttackTargetBindPoint},
     {"IsFollowBindPoint", "是否跟随绑点"},
     {"IsResetAction", "是否重播受击动作"},
     {"ActionName", "受击动作条名字"},
     {"IsHitShader", "是否播放受击闪白效果"},
     {"HitShaderTime", "受击闪白效果时间"},
     {"ActionRange", "受击范围(用于草等)"},
     {"ActionStrength", "受击强度(用于草等)"},
     {"MineAttacker", "是否自身周围ture自身，false目标"},
     {"HitElementType", "受击元素类型", ZoEditorFieldTypes::HitElementType},
     {"ActionNameHashCode"}});

} // namespace

std::string ZoAttackHitData::TargetUseType() const
{
    return engine::EnumName(mTargetUseType);
}

void ZoAttackHitData::TargetUseType(const std::string& name)
{
    // The lookup comes before the assignment, so a text that throws leaves the old value in place.
    mTargetUseType = engine::EnumNamed<ZoAttackFlyUseType>(name);
}

std::string ZoAttackHitData::HitElementType() const
{
    return engine::EnumName(mHitElementType);
}

void ZoAttackHitData::HitElementType(const std::string& name)
{
    mHitElementType = engine::EnumNamed<HIT_ELEMENT_TYPE>(name);
}

void ZoAttackHitData::Describe(engine::Fields& f)
{
    ZoAttackActionComponentData::Describe(f);
    f("EffectName", EffectName);
    f("TargetBindPoint", TargetBindPoint);
    DescribeStoredName(f, "TargetUseType", mTargetUseType);
    f("FlyDelayTime", FlyDelayTime);
    f("MaxHitTime", MaxHitTime);
    f("ActionName", ActionName);
    f.Byte("IsHitShader", IsHitShader);
    f("HitShaderTime", HitShaderTime);
    f("ActionRange", ActionRange);
    f("ActionStrength", ActionStrength);
    f.Byte("MineAttacker", MineAttacker);
    if (f.Since(2))
        f.Byte("IsFollowBindPoint", IsFollowBindPoint);
    if (f.Since(4))
        f.Byte("IsResetAction", IsResetAction);
    if (f.Since(5))
        DescribeStoredName(f, "HitElementType", mHitElementType);
    // Version 10 must be tested before 9, because a version 10 record passes both tests. Version
    // 10 takes the stored hash and returns; version 9 drops an integer, version 8 has none to
    // drop, and both then get the hash from ActionName.
    if (f.Since(10))
        return f("ActionNameHashCode", mActionNameHashCode);
    if (f.Since(9))
        f.Dropped<std::int32_t>();
    mActionNameHashCode = ZoEngineUtil::GetStringHashCode(ActionName);
}

bool ZoAttackHitData::Save(ZoBinaryFile* file)
{
    HOOK_OVER(ZoAttackActionComponentData::Save(file), this, file);
    // ActionName is a public member that can change without its hash, which is out of date until
    // this point.
    if (file)
        mActionNameHashCode = ZoEngineUtil::GetStringHashCode(ActionName);
    return ZoAttackActionComponentData::Save(file);
}

std::vector<std::string> ZoAttackHitData::GetEffectPathName() const
{
    HOOK_OVER(ZoAttackActionComponentData::GetEffectPathName(), this);
    // The list has one entry even when EffectName is empty.
    return {EffectName};
}
