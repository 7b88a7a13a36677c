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
    bool CanPlay = true; // shows at once; the manager clears it and decides itself
    engine::Ref<ZoEntity> Entity;
    bool ContainsAttach = true; // the model's attachments and the entities hung on it too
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

    std::int32_t CopyTime = 0; // how often it was passed on to a hung entity

    /// The blocks, `globalDark` and `CopyTime` stay.
    void Reset();
    bool CanHideEntity() const;
    /// Only when the fade block asks for it.
    void HideEntity() const;
    /// For a hung entity.
    MaterialParam Clone() const;
};
