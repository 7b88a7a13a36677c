/*
 * Holds five sets of values for a material effect and works on the current one. mCurEffectType is
 * the kind that was asked for, while mCurrentSet changes only to a real kind, so that it can serve
 * as an index. Describe and Copy settle the kind first and then pass the work on to the set it
 * selects.
 */
#include "action/data/zoactionmaterialeffectdata.h"

#include "engine/core/enumname.h"
#include "engine/core/fields.h"
#include "foundation/files/binaryreader.h"
#include "script/hook.h"

void ZoActionMaterialEffectData::CurEffectType(Effect effect)
{
    mCurEffectType = effect;
    if (effect >= Effect::DISSOLVE && effect <= Effect::PBS_CARTOON_HOLOGRAPHIC_FADE)
        mCurrentSet = effect;
}

std::string ZoActionMaterialEffectData::CurEffectTypeStr() const
{
    return engine::EnumName(mCurEffectType);
}

bool ZoActionMaterialEffectData::CurEffectTypeStr(std::string_view name)
{
    if (!engine::SetByName(mCurEffectType, name))
        return false;
    mCurrentSet = mCurEffectType;
    return true;
}

IEntityEffectData* ZoActionMaterialEffectData::GetCurEffectData()
{
    HOOK(this);
    // The enum value is the index, so this order must be that of the enum, beginning with
    // DISSOLVE.
    IEntityEffectData* const sets[] = {&Dissolve, &Fresnel, &FresnelGasfield, &Holographicfield, &HolographicFadeField};
    return sets[static_cast<std::size_t>(mCurrentSet)];
}

void ZoActionMaterialEffectData::Describe(engine::Fields& f)
{
    ZoActionData::Describe(f);
    // Files before version 42 do not name the kind. Reading then takes DISSOLVE, not the kind that
    // the record had before.
    Effect effect = f.IsReading() ? Effect::DISSOLVE : mCurEffectType;
    if (f.Since(42))
        f("CurEffectType", effect);
    CurEffectType(effect);
    // CurEffectType takes over a real kind into mCurrentSet, so the two differ only when the value
    // is none.
    if (f.IsReading() && effect != mCurrentSet)
    {
        f.Refuse("CurEffectType", "there is no such kind");
        throw EndOfData(); // nobody knows how long its values are
    }
    if (IEntityEffectData* const values = f.Form(LINES) ? nullptr : GetCurEffectData())
        values->Describe(f);
}

void ZoActionMaterialEffectData::Copy(const ZoActionData& sameKind)
{
    // GetCurEffectData is not const, hence the cast. Both kinds are copied before it is called, so
    // that source and target select the same set.
    auto& source = const_cast<ZoActionMaterialEffectData&>(static_cast<const ZoActionMaterialEffectData&>(sameKind));
    mCurEffectType = source.mCurEffectType;
    mCurrentSet = source.mCurrentSet;
    if (IEntityEffectData* const values = GetCurEffectData())
        values->CloneData(source.GetCurEffectData());
}

void ZoActionMaterialEffectData::Clear()
{
    if (IEntityEffectData* const values = GetCurEffectData())
        values->OnResetClass();
}
