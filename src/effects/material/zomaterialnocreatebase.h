#pragma once

#include "effects/material/zomaterial.h"

/// The base of kinds that write values on the renderers' own materials. Everything else with these materials shows the
/// values too.
class ZoMaterialNoCreateBase : public ZoMaterial
{
public:
    void ResetCurMaterialsToOld() override;

protected:
    using ZoMaterial::UpdateMaterialProperty;
    using ZoMaterial::ZoMaterial;

    void RecoverEachRendererOldMaterial(engine::Renderer* renderer, RenderMatInfo* info) override;
    void UpdateMaterialProperty() override;

    virtual bool CanSetMaterialProperty() const;
    virtual void SetEachRendererNewProperty(engine::Renderer* renderer, RenderMatInfo* info);
    /// Writes the kind's values, in every frame.
    virtual void SetNewMatInfo(RenderMatInfo* info);
    /// Writes the values that stay after the effect.
    virtual void RecoverOldMatInfo(RenderMatInfo* info);
};
