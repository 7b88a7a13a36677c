/*
 * Turns a ZoMaterialType into a new object of the class that carries out that material effect.
 * Code that asks for an effect by its type thus needs none of the class headers, which are
 * gathered here.
 */
#include "effects/material/kinds/zomaterialambient.h"
#include "effects/material/kinds/zomaterialblendtex.h"
#include "effects/material/kinds/zomaterialchangeproperty.h"
#include "effects/material/kinds/zomaterialdissolveborn.h"
#include "effects/material/kinds/zomaterialfade.h"
#include "effects/material/kinds/zomaterialfresnel.h"
#include "effects/material/kinds/zomaterialfresnelgasfield.h"
#include "effects/material/kinds/zomaterialgray.h"
#include "effects/material/kinds/zomaterialhighlight.h"
#include "effects/material/kinds/zomaterialinvincible.h"
#include "effects/material/kinds/zomaterialmodeldissolve.h"
#include "effects/material/kinds/zomaterialmodelholographic.h"
#include "effects/material/kinds/zomaterialpbscartoonholographic.h"
#include "effects/material/kinds/zomaterialpbscartoonholographicfade.h"
#include "effects/material/kinds/zomaterialredcrystalshield.h"
#include "effects/material/kinds/zomaterialscan.h"
#include "effects/material/kinds/zomaterialscreendarkening.h"
#include "effects/material/kinds/zomaterialshield.h"
#include "effects/material/kinds/zomaterialtranparentblink.h"
#include "effects/material/kinds/zomaterialtransparent.h"
#include "effects/material/kinds/zonomaterialfade.h"
#include "script/hook.h"

// Each call makes a fresh object that has only been constructed; the request reaches it later
// through Init. A new effect needs its include and its case here. The ZoMaterialAmbient and
// ZoMaterialBlendTex constructors, for example, give the base their own type, so a case and the
// type in the constructor of its class have to agree.
engine::Ref<ZoMaterial> ZoMaterial::CreateMat(ZoMaterialType type)
{
    HOOK(type);
    switch (type)
    {
    case ZoMaterialType::Fresnel:
        return engine::Make<ZoMaterialFresnel>();
    case ZoMaterialType::RedCrystalShield:
        return engine::Make<ZoMaterialRedCrystalShield>();
    case ZoMaterialType::DissolveBorn:
        return engine::Make<ZoMaterialDissolveBorn>();
    case ZoMaterialType::Gray:
        return engine::Make<ZoMaterialGray>();
    case ZoMaterialType::Ambient:
        return engine::Make<ZoMaterialAmbient>();
    case ZoMaterialType::ChangeProperty:
        return engine::Make<ZoMaterialChangeProperty>();
    case ZoMaterialType::Fade:
        return engine::Make<ZoMaterialFade>();
    case ZoMaterialType::TransparentBlink:
        return engine::Make<ZoMaterialTranparentBlink>();
    case ZoMaterialType::Shield:
        return engine::Make<ZoMaterialShield>();
    case ZoMaterialType::ScreenDarkening:
        return engine::Make<ZoMaterialScreenDarkening>();
    case ZoMaterialType::BlendTex:
        return engine::Make<ZoMaterialBlendTex>();
    // This is a class of its own beside ZoMaterialFade, and its name puts the No in front of
    // Material.
    case ZoMaterialType::NoMaterialFade:
        return engine::Make<ZoNoMaterialFade>();
    case ZoMaterialType::Invincible:
        return engine::Make<ZoMaterialInvincible>();
    case ZoMaterialType::Transparent:
        return engine::Make<ZoMaterialTransparent>();
    case ZoMaterialType::ModelDissolve:
        return engine::Make<ZoMaterialModelDissolve>();
    case ZoMaterialType::HighLight:
        return engine::Make<ZoMaterialHighLight>();
    case ZoMaterialType::FresnelGasfield:
        return engine::Make<ZoMaterialFresnelGasfield>();
    case ZoMaterialType::Scan:
        return engine::Make<ZoMaterialScan>();
    // The plain holographic type leads to the Model class; the two PBSCartoon types below have
    // their own classes.
    case ZoMaterialType::Holographic:
        return engine::Make<ZoMaterialModelHolographic>();
    case ZoMaterialType::PBSCartoonHolographic:
        return engine::Make<ZoMaterialPBSCartoonHolographic>();
    case ZoMaterialType::PBSCartoonHolographicFade:
        return engine::Make<ZoMaterialPBSCartoonHolographicFade>();
    // A type without a case gives null, so a caller has to check the result. Because of this
    // default, compilers usually do not warn about a missing case.
    default:
        return nullptr;
    }
}
