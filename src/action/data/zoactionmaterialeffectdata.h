#pragma once

#include "action/data/entityeffectdata.h"
#include "action/data/zoactiondata.h"

/// Changes the character's look for a while. Of its five sets of values only the current one is stored.
class ZoActionMaterialEffectData : public ActionDataKind<ZoActionMaterialEffectData, ZoActionDataType::MaterialEffect>
{
public:
    using Effect = ZoActionDef::ENTITY_EFFECT_ENUM;

    DissolveData Dissolve;
    FresnelData Fresnel;
    FresnelGasfieldData FresnelGasfield;
    PBSCartoonHolographicData Holographicfield;
    PBSCartoonHolographicFadeData HolographicFadeField;

    Effect CurEffectType() const { return mCurEffectType; }
    /// Chooses the kind of effect. With a value that is no kind the current set of values stays.
    void CurEffectType(Effect effect);
    std::string CurEffectTypeStr() const;
    /// Chooses the kind of effect by its name. False for a text that names none.
    bool CurEffectTypeStr(std::string_view name);
    IEntityEffectData* GetCurEffectData();

    void Describe(engine::Fields& f) override;

private:
    void Copy(const ZoActionData& sameKind) override;
    void Clear() override;

    Effect mCurEffectType = Effect::DISSOLVE, mCurrentSet = Effect::DISSOLVE;
};
