#pragma once

#include "effects/material/materialblocks.h"
#include "engine/core/node.h"
#include "entity/zoentity.h"

/// The request for a material effect: its kind, its time, whose look it changes, and the block that the kind reads.
struct MaterialParam
{
    MaterialParam() = default;
    explicit MaterialParam(ZoEntity* entity);

    ZoMaterialType MatType = ZoMaterialType::None;
    bool ReStart = false;   // replaces a running effect of its kind
    bool Continued = false; // lasts until it is stopped
    float TotalTime = 0;    // seconds
    engine::Ref<engine::Node> MatObj;
    bool CanPlay = true; // the effect shows at once; a ZoMaterialMan ignores this and decides itself
    engine::Ref<ZoEntity> Entity;
    bool ContainsAttach = true; // also changes the attachments of the model and the entities that hang on it
    bool IsSilver = false;
    float globalDark = 1;

    ::FadeParam FadeParam;
    ::HighLightParam HighLightParam;
    ModelDissolveParam ModelDissParam;
    SceneDissolveParam SceneDissParam;
    ChangePropertyParam ChangePropParam;
    TranparentBlinkParam TransparentBlinkParam;
    ::BlendTexParam BlendTexParam;
    ScreenDarkParam ScreenParam;
    ::ShieldParam ShieldParam;
    ::FresnelEffectParam FresnelEffectParam;
    ::RedCrystalShieldParam RedCrystalShieldParam;
    ZoMaterialDissolveBornParam DissolveBornParam;
    ZoMaterialFresnelGasfieldParam FresnelGasfieldParam;
    ZoMaterialScanParam ScanParam;
    ModelHolographicParam HolographicParam;
    ZoMaterialTransparentParam TransparentParam;
    PBSCartoonHolographicParam PbsCartoonHolographicParam;
    PBSCartoonHolographicFadeParam PbsCartoonHolographicFadeParam;

    std::int32_t CopyTime = 0; // how often the request was passed on from an entity to one that hangs on it
    float Age = 0;             // seconds that it had run when it was passed on

    /// Clears the request, but not the blocks of the kinds, `globalDark` and `CopyTime`.
    void Reset();
    bool CanHideEntity() const;
    /// Hides the entity, but only when the fade block asks for that.
    void HideEntity() const;
    /// A copy to be passed on to an entity that hangs on this one.
    MaterialParam Clone() const;
};
