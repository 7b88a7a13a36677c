/*
 * Loads, saves, copies and resets the values of material effects. The base class does the shared
 * work and reaches the concrete kind through three virtual methods: Describe lists the fields for
 * the record helpers, while Copy and Clear assign a whole object of that kind.
 */
#include "action/data/entityeffectdata.h"

#include "foundation/recordfields.h"
#include "script/hook.h"

void IEntityEffectData::OnResetClass()
{
    HOOK_VOID(this);
    // Clear copies a freshly built object over this one, so the defaults written at the members
    // are also the reset values.
    Clear();
}

bool IEntityEffectData::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version);
}

bool IEntityEffectData::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this);
}

bool IEntityEffectData::SaveText(ZoEditTextFile* file)
{
    HOOK(this, file);
    // Writes nothing and still reports success, so a caller that saves a model as text can go on.
    return true;
}

bool IEntityEffectData::CloneData(const IEntityEffectData* source)
{
    HOOK(this, source);
    // Copy casts its argument to the concrete kind without a check, so the exact types must match
    // before it is called. A null source is turned down first, because typeid needs an object.
    if (!source || typeid(*source) != typeid(*this))
        return false;
    Copy(*source);
    return true;
}

void DissolveData::Describe(engine::Fields& f)
{
    f.Byte("IsDissIn", IsDissIn);
    f("EffectTime", EffectTime);
    f("DissolveColor", DissolveColor);
    f("TintColor", TintColor);
    f("RandFactor", RandFactor);
    f("StartFactor", StartFactor);
    f("ParamFactor", ParamFactor);
    f("Illuminate", Illuminate);
}

void FresnelData::Describe(engine::Fields& f)
{
    f("FresnelColor", FresnelColor);
    f("FresnelThreshold", FresnelThreshold);
    f.Byte("IsFresnelVertexColor", IsFresnelVertexColor);
    f.Byte("IsFresnelFlicker", IsFresnelFlicker);
    f("FresnelFlickerFromColor", FresnelFlickerFromColor);
    f("FresnelFlickerToColor", FresnelFlickerToColor);
    f("FresnelFlickerTimeScale", FresnelFlickerTimeScale);
    // A record before version 44 ends with the time scale and leaves CanRemoveFresnel untouched.
    if (f.Since(44))
        f.Byte("CanRemoveFresnel", CanRemoveFresnel);
}

void FresnelGasfieldData::Describe(engine::Fields& f)
{
    f("TotalTime", TotalTime);
    f("FresnelColor", FresnelColor);
    f.Byte("IsVertexColor", IsVertexColor);
}

void PBSCartoonHolographicData::Describe(engine::Fields& f)
{
    f("TotalTime", TotalTime);
    f.Byte("IsShowHolographic", IsShowHolographic);
    if (f.Since(45))
        f("EmissionValue", EmissionValue);
    // A version 45 record brings EmissionValue but neither of these two, which then keep what they
    // held.
    if (f.Since(46))
    {
        f("HolographicValue", HolographicValue);
        f("NoHolographicValue", NoHolographicValue);
    }
}

void PBSCartoonHolographicFadeData::Describe(engine::Fields& f)
{
    f("TotalTime", TotalTime);
    f.Byte("IsShowFade", IsShowFade);
}
