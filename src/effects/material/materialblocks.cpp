/*
 * Fills, resets and applies some of the parameter blocks that a request carries. Element colours
 * are looked up in the client configuration by name, while the shield block writes itself to a
 * material.
 */
#include "effects/material/materialblocks.h"

#include "effects/material/zomaterialutil.h"
#include "engine/core/enumname.h"
#include "foundation/config/commonutility.h"
#include "foundation/config/zocommonconfigman.h"
#include "script/hook.h"

namespace
{

// The key is the prefix followed by the name of the enum value, so renaming a value in the code
// also changes which entry is found.
engine::Color ConfiguredElementColor(const std::string& prefix, MODEL_ELEMENT_TYPE type)
{
    const auto text = ZoCommonConfigMan::Instance().GetClientConfigText(prefix + engine::EnumName(type));
    return text ? CommonUtility::GetColor(*text) : engine::BLACK;
}

} // namespace

// The intensity becomes 1 here, whereas a newly made block starts with 0.
void HighLightParam::Reset()
{
    HOOK_VOID(this);
    highLightType = HIT_ELEMENT_TYPE::NONE;
    intensity = 1;
}

// Only these three numbers and the two colours differ from a block made without arguments;
// DissolveTime stays 0 and is left to the caller.
ModelDissolveParam::ModelDissolveParam(MODEL_ELEMENT_TYPE type) : BeginRange(0.06f), BlackSize(1.35f), Illuminate(20)
{
    SetInfoByType(type);
}

void ModelDissolveParam::SetInfoByType(MODEL_ELEMENT_TYPE type)
{
    HOOK_VOID(this, type);
    TintColor = ConfiguredElementColor("TINT_COLOR_", type);
    DissolveColor = ConfiguredElementColor("DISSOVE_COLOR_", type);
}

void SceneDissolveParam::Reset()
{
    HOOK_VOID(this);
    *this = {};
}

// Sizes, alphas, colour and path survive; only the flag and the type go back.
void ScreenDarkParam::Reset()
{
    HOOK_VOID(this);
    IsUseEffect = false;
    EffectType = 0;
}

void ScreenDarkParam::SetInUse(bool inuse)
{
    HOOK_VOID(this, inuse);
    IsUseEffect = inuse;
}

// The names ending in 1 belong to the second rim.
void ShieldParam::WriteTo(engine::Material* material) const
{
    ZoMaterialUtil::SetColor(material, "_RimColor", rimColor);
    ZoMaterialUtil::SetFloat(material, "_RimPower", rimPower);
    ZoMaterialUtil::SetColor(material, "_RimColor1", rimColor1);
    ZoMaterialUtil::SetFloat(material, "_RimPower1", rimPower1);
}
