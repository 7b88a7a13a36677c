/*
 * Stores flights out and back, which share one set of values. Each Describe lets the base handle
 * the sound and then calls DescribeFlight with the versions at which its own kind gained two of
 * the fields. As that one method both reads and writes, its order is the file's layout, and a
 * further field needs a version test of its own. The editor's rows are shared in the same way and
 * entered once for each class.
 */
#include "attack/data/flightrecords.h"

#include "attack/moves/zoattackactionmovebase.h"
#include "foundation/editing/zopropertyutil.h"
#include "foundation/storednames.h"
#include "script/hook.h"

namespace
{

// DescribeStoredName checks texts against these names, so a new member must be entered here before
// the packer accepts it. The names for FlyType belong to ZoMoveMode and are not entered here.
const bool useTypeNames = engine::Enumeration::Enter<ZoAttackFlyUseType>({{"Self", 0}, {"Scene", 1}});
const bool directionNames =
    engine::Enumeration::Enter<ZoAttackFlyTargetType>({{"EmitterToTarget", 0}, {"TargetToEmitter", 1}});

std::vector<ZoProperty> FlightProperties()
{
    using enum ZoEditorFieldTypes;
    constexpr auto readOnly = ZoPropertyShowType::ReadOnly;
    return {{"EffectName", "特效名字", NameOfObject},
            {"FlyCount", "飞行数量"},
            {"FlyDelayTime", "延迟时间(多个时用)(秒)"},
            {"FlySpeed", "飞行速度（米/秒）"},
            {"FlyMaxTime", "最大飞行时间（秒）"},
            {"EmitterUseType", "自身点", AttackFlyUseType, readOnly},
            {"EmitterBindPoint", "自身骨骼绑点名", AttackEmitterBindPoint, readOnly},
            {"EmitterAttachHangerName", "自身挂件名称", AttachHanger, readOnly},
            {"TargetUseType", "目标点", AttackFlyUseType, readOnly},
            {"TargetBindPoint", "目标骨骼绑点名", AttackTargetBindPoint, readOnly},
            {"FlyType", "飞行曲线方式", AttackFlyType, readOnly},
            {"FlyTargetType", "飞行方式", AttackFlyTargetType, readOnly},
            {"FlyAcc", "飞行加速度（米/秒）"},
            {"FlyAngelVel", "旋转角速度（弧度/秒）"},
            {"FlyRadius", "螺旋线初始半径（米）"},
            {"Gravity", "抛物线重力"},
            {"AngleZAxisStart", "多向抛物线Z轴起始角"},
            {"AngleZAxisEnd", "多向抛物线Z轴终止角"},
            {"AngleXAxisStart", "多向抛物线X轴起始角"},
            {"AngleXAxisEnd", "多向抛物线X轴终止角"},
            {"DistanceOffset", "随机偏移距离"},
            {"Offset", "默认场景目标位置"}};
}
const bool flyProperties = ZoPropertyUtil::Enter<ZoAttackFlyData>(FlightProperties());
const bool flyBackProperties = ZoPropertyUtil::Enter<ZoAttackFlyBackData>(FlightProperties());

} // namespace

// The two numbers are the first versions whose files hold the hanger name and the offset. They
// differ by kind: a file of version 13 has an Offset in its outward flights but none in its
// flights back.
void FlightValues::DescribeFlight(engine::Fields& f, std::uint32_t hangerSince, std::uint32_t offsetSince)
{
    f("EffectName", EffectName);
    f("EmitterBindPoint", EmitterBindPoint);
    if (f.Since(hangerSince))
        f("EmitterAttachHangerName", EmitterAttachHangerName);
    DescribeStoredName<ZoAttackFlyUseType>(f, "EmitterUseType", EmitterUseType);
    f("TargetBindPoint", TargetBindPoint);
    DescribeStoredName<ZoAttackFlyUseType>(f, "TargetUseType", TargetUseType);
    DescribeStoredName<ZoMoveMode>(f, "FlyType", FlyType);
    DescribeStoredName<ZoAttackFlyTargetType>(f, "FlyTargetType", FlyTargetType);
    f("FlyCount", FlyCount);
    f("FlyDelayTime", FlyDelayTime);
    f("FlySpeed", FlySpeed);
    f("FlyAcc", FlyAcc);
    f("FlyMaxTime", FlyMaxTime);
    f("FlyAngelVel", FlyAngelVel);
    f("FlyRadius", FlyRadius);
    // In older files nothing is read here, and a fresh record keeps its 9.8.
    if (f.Since(8))
        f("Gravity", Gravity);
    // Both start angles come before both end angles, unlike in the editor's rows, which go axis by
    // axis. Swapping them would mix up the angles of existing files.
    if (f.Since(11))
    {
        f("AngleZAxisStart", AngleZAxisStart);
        f("AngleXAxisStart", AngleXAxisStart);
        f("AngleZAxisEnd", AngleZAxisEnd);
        f("AngleXAxisEnd", AngleXAxisEnd);
    }
    if (f.Since(offsetSince))
        f("Offset", Offset);
    // Stands after Offset although its version test is the highest, so files from before version
    // 15 simply end earlier.
    if (f.Since(15))
        f("DistanceOffset", DistanceOffset);
}

void ZoAttackFlyData::Describe(engine::Fields& f)
{
    ZoAttackActionComponentData::Describe(f);
    DescribeFlight(f, 6, 13);
}

std::vector<std::string> ZoAttackFlyData::GetEffectPathName() const
{
    HOOK_OVER(ZoAttackActionComponentData::GetEffectPathName(), this);
    // One path, however many projectiles FlyCount asks for.
    return {EffectName};
}

void ZoAttackFlyBackData::Describe(engine::Fields& f)
{
    ZoAttackActionComponentData::Describe(f);
    // With 0 the hanger name is read from files of every version.
    DescribeFlight(f, 0, 14);
}

std::vector<std::string> ZoAttackFlyBackData::GetEffectPathName() const
{
    HOOK_OVER(ZoAttackActionComponentData::GetEffectPathName(), this);
    return {EffectName};
}
