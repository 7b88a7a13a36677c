#pragma once

#include "camera/postfx/zoimageeffectvolumecomponent.h"

/// An effect whose shader takes one texture, loaded when the effect is first drawn.
class ZoImageEffectSingleTexBase : public ZoImageEffectVolumeComponent
{
public:
    bool ActiveEffect(bool isActive);
    void Setup(engine::Camera* camera) override;

    virtual const char* GetShaderTexPropertyName() const = 0;
    virtual const char* GetTexPath() const = 0;

protected:
    using ZoImageEffectVolumeComponent::ZoImageEffectVolumeComponent;
};
