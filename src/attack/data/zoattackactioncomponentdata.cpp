/*
 * Holds what all entries of an attack have in common: the factory, the sound, and the steps of
 * reset and copy. The base deals with the sound first and then calls ResetValues or CopyValues,
 * which AttackRecord implements for its plain struct of values. A new kind needs a member in the
 * enumeration, a name in the table and a case in the factory.
 */
#include "attack/data/zoattackactioncomponentdata.h"

#include "attack/data/chainrecords.h"
#include "attack/data/flightrecords.h"
#include "attack/data/zoattackhitdata.h"
#include "engine/core/type.h"
#include "foundation/recordfields.h"
#include "script/hook.h"

namespace
{

// Attack files store these numbers, so a member must keep its number once files use it.
const bool attackTypeNames = engine::Enumeration::Enter<ZoAttackActionType>({{"None", 0},
                                                                             {"FlyEffect", 1},
                                                                             {"HitEffect", 2},
                                                                             {"FlyBackEffect", 3},
                                                                             {"LightningChainEffect", 4},
                                                                             {"IronChainEffect", 5}});

} // namespace

engine::Ref<ZoAttackActionComponentData> ZoAttackActionComponentData::CreateAttackActionData(ZoAttackActionType type)
{
    HOOK(type);
    using enum ZoAttackActionType;
    switch (type)
    {
    case FlyEffect:
        return engine::Make<ZoAttackFlyData>();
    case HitEffect:
        return engine::Make<ZoAttackHitData>();
    case FlyBackEffect:
        return engine::Make<ZoAttackFlyBackData>();
    case LightningChainEffect:
        return engine::Make<ZoAttackLightningChainData>();
    case IronChainEffect:
        return engine::Make<ZoAttackIronChainData>();
    // Takes None, and also numbers cast from a file that match no member.
    default:
        return nullptr;
    }
}

void ZoAttackActionComponentData::Describe(engine::Fields& f)
{
    // The derived records call this first, so the sound leads each entry's fields.
    f("Sound", Sound);
}

void ZoAttackActionComponentData::OnResetClass()
{
    HOOK_VOID(this);
    Sound.OnResetClass();
    // AttackType and Implement are left alone: a record keeps its kind when it is used again.
    ResetValues();
}

bool ZoAttackActionComponentData::CloneData(const ZoAttackActionComponentData* other)
{
    HOOK(this, other);
    // The order matters. A null leaves the record untouched, and the sound is copied before
    // CopyValues compares the kinds.
    return other && Sound.CloneData(&other->Sound) && CopyValues(*other);
}

bool ZoAttackActionComponentData::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this);
}

bool ZoAttackActionComponentData::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version);
}

std::vector<std::string> ZoAttackActionComponentData::GetEffectPathName() const
{
    HOOK(this);
    return {};
}

ZoAttackActionType ZoAttackActionTypeNameAttribute::GetTypeFlag(const engine::Counted* object)
{
    HOOK(object);
    // The cast gives null for a null object too, which then counts as None.
    const auto* record = dynamic_cast<const ZoAttackActionComponentData*>(object);
    return record ? record->AttackType : ZoAttackActionType::None;
}
