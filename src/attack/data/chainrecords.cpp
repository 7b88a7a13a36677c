/*
 * Stores the two kinds of beam and passes each change on to the effect that is playing. Loading,
 * cloning and the setters end in the record's own update method, which finds the runtime through
 * Implement and has it take over the new values. Describe serves reading as well as writing, so
 * the order of its calls is the order of the fields in the file, and version tests keep older
 * files readable. The tables at the top enter the names and the editor's labels during static
 * initialisation.
 */
#include "attack/data/chainrecords.h"

#include "attack/runtime/chains.h"
#include "foundation/editing/zopropertyutil.h"
#include "foundation/storednames.h"
#include "script/hook.h"

namespace
{

// The constant is there for its initialiser, which enters the names. DescribeStoredName looks them
// up when it checks a TargetType.
const bool farEndNames =
    engine::Enumeration::Enter<ZoAttackLightTargetType>({{"EmitterToTarget", 0}, {"EmitterToEmitter", 1}});

// IronSetpLength is spelt here as in Describe below; the lightning uses IronStepLength in both of
// its places.
const bool ironProperties = ZoPropertyUtil::Enter<ZoAttackIronChainData>(
    {{"EffectName", "链条特效的路径名", ZoEditorFieldTypes::NameOfObject},
     {"LightEffectName", "闪电链特效的路径名", ZoEditorFieldTypes::NameOfObject},
     {"IronStartWidth", "开始端宽度(米)"},
     {"IronEndWidth", "结尾端宽度(米)"},
     {"IronSetpLength", "贴图分段系数(距离/系数是分段数)"},
     {"TargetType", "连接方式", ZoEditorFieldTypes::AttackLightTargetType, ZoPropertyShowType::ReadOnly},
     {"EmitterBindPoint", "自身绑点", ZoEditorFieldTypes::AttackEmitterBindPoint},
     {"TargetBindPoint", "目标绑点", ZoEditorFieldTypes::AttackTargetBindPoint},
     {"MaxHitTime", "最大持续时间(秒)"},
     {"MoveTime", "移动时间(秒)"}});

const bool lightningProperties = ZoPropertyUtil::Enter<ZoAttackLightningChainData>(
    {{"LightEffectName", "闪电链特效的路径名", ZoEditorFieldTypes::NameOfObject},
     {"IronStartWidth", "开始端宽度(米)"},
     {"IronEndWidth", "结尾端宽度(米)"},
     {"IronStepLength", "贴图分段系数(距离/系数是分段数)"},
     {"IronDisplacement", "闪电振幅"},
     {"EmitterBindPoint", "开始绑点", ZoEditorFieldTypes::AttackEmitterBindPoint},
     {"EmitterAttachHangerName", "开始绑点挂件名称", ZoEditorFieldTypes::AttachHanger, ZoPropertyShowType::ReadOnly},
     {"TargetType", "连接方式", ZoEditorFieldTypes::AttackLightTargetType, ZoPropertyShowType::ReadOnly},
     {"TargetBindPoint", "目标绑点", ZoEditorFieldTypes::AttackTargetBindPoint},
     {"MaxHitTime", "最大持续时间(秒)"},
     {"SegmentTime", "间隔时间(秒)"}});

// Stored is the number type in the file, while the member stays a float. The value passes through
// a local, so a refused one never reaches the record: if a file holds -1 for a width of 0.2, the
// width stays 0.2.
template <class Stored = float>
void DescribeBeamSize(engine::Fields& f, const char* name, float& size)
{
    auto stored = static_cast<Stored>(size);
    f(name, stored);
    // A NaN fails this comparison too, and is refused like 0.
    if (stored > 0)
        size = static_cast<float>(stored);
    else
        f.Refuse(name, "it must be above 0");
}

} // namespace

// The iron chain

void ZoAttackIronChainData::SetSize(float& size, float value)
{
    // Put as a negation so that NaN is turned away as well; a test for value <= 0 would let it
    // through.
    if (!(value > 0))
        return;
    // The reference points at one of this record's own fields, so the update below already sees
    // the new value.
    size = value;
    UpdateIronChain();
}

void ZoAttackIronChainData::MoveTime(float seconds)
{
    _MoveTime = seconds;
    UpdateIronChain();
}

void ZoAttackIronChainData::UpdateIronChain()
{
    HOOK_VOID(this);
    // Without a runtime the cast gives null and nothing happens. The Ref holds the runtime for the
    // length of the call.
    if (const engine::Ref running = dynamic_cast<ZoAttackIronChainImplement*>(Implement))
        running->UpdateIronChain();
}

void ZoAttackIronChainData::Describe(engine::Fields& f)
{
    ZoAttackActionComponentData::Describe(f);
    f("EffectName", EffectName);
    f("LightEffectName", LightEffectName);
    DescribeBeamSize(f, "IronStartWidth", _IronStartWidth);
    DescribeBeamSize(f, "IronEndWidth", _IronEndWidth);
    // Before version 3 the step was stored as a whole number. Its bits can't be read as a float:
    // an integer 2 would turn into about 2.8e-45, which is still above 0 and would be accepted. So
    // it is read as an integer and then converted, and 2 becomes 2.0.
    if (f.Since(3))
        DescribeBeamSize(f, "IronSetpLength", _IronSetpLength);
    else
        DescribeBeamSize<std::int32_t>(f, "IronSetpLength", _IronSetpLength);
    // Older files lack this text, and the record keeps what it had, which is "EmitterToTarget"
    // after a reset.
    if (f.Since(12))
        DescribeStoredName<ZoAttackLightTargetType>(f, "TargetType", TargetType);
    f("EmitterBindPoint", EmitterBindPoint);
    f("TargetBindPoint", TargetBindPoint);
    f("MaxHitTime", MaxHitTime);
    f("MoveTime", _MoveTime);
    // Writing leaves the record as it was, so only reading has something new to show.
    if (f.IsReading())
        UpdateIronChain();
}

bool ZoAttackIronChainData::CloneData(const ZoAttackActionComponentData* other)
{
    HOOK_OVER(ZoAttackActionComponentData::CloneData(other), this, other);
    const bool isCopied = ZoAttackActionComponentData::CloneData(other);
    // Runs even when the copy gave false, because the sound may have changed by then.
    UpdateIronChain();
    return isCopied;
}

std::vector<std::string> ZoAttackIronChainData::GetEffectPathName() const
{
    HOOK_OVER(ZoAttackActionComponentData::GetEffectPathName(), this);
    // The place tells which effect a path belongs to: first the chain, then its lightning. An
    // empty name therefore keeps its place.
    return {EffectName, LightEffectName};
}

// The lightning

void ZoAttackLightningChainData::SetSize(float& size, float value)
{
    if (!(value > 0))
        return;
    size = value;
    UpdateLightningChain();
}

void ZoAttackLightningChainData::SegmentTime(float seconds)
{
    _SegmentTime = seconds;
    UpdateLightningChain();
}

void ZoAttackLightningChainData::UpdateLightningChain()
{
    HOOK_VOID(this);
    if (const engine::Ref running = dynamic_cast<ZoAttackLightningChainImplement*>(Implement))
        running->UpdateLightningChainImp();
}

void ZoAttackLightningChainData::Describe(engine::Fields& f)
{
    ZoAttackActionComponentData::Describe(f);
    f("LightEffectName", LightEffectName);
    DescribeBeamSize(f, "IronStartWidth", _IronStartWidth);
    DescribeBeamSize(f, "IronEndWidth", _IronEndWidth);
    // The member is the one that the iron chain uses too, but here it is read as a float whatever
    // the version.
    DescribeBeamSize(f, "IronStepLength", _IronSetpLength);
    DescribeBeamSize(f, "IronDisplacement", _Displacement);
    f("EmitterBindPoint", EmitterBindPoint);
    // The hanger name lies between the two bind points. Asking for it in a file older than version
    // 6 would shift all fields after it.
    if (f.Since(6))
        f("EmitterAttachHangerName", EmitterAttachHangerName);
    if (f.Since(12))
        DescribeStoredName<ZoAttackLightTargetType>(f, "TargetType", TargetType);
    f("TargetBindPoint", TargetBindPoint);
    f("MaxHitTime", MaxHitTime);
    f("SegmentTime", _SegmentTime);
    if (f.IsReading())
        UpdateLightningChain();
}

bool ZoAttackLightningChainData::CloneData(const ZoAttackActionComponentData* other)
{
    HOOK_OVER(ZoAttackActionComponentData::CloneData(other), this, other);
    const bool isCopied = ZoAttackActionComponentData::CloneData(other);
    UpdateLightningChain();
    return isCopied;
}

std::vector<std::string> ZoAttackLightningChainData::GetEffectPathName() const
{
    HOOK_OVER(ZoAttackActionComponentData::GetEffectPathName(), this);
    return {"", LightEffectName}; // two places, as an iron chain has
}
