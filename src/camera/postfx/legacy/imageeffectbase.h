#pragma once

#include "camera/postfx/effectasset.h"
#include "engine/core/component.h"

/// The base of effects for cut-scenes. Put the component on the node of a camera, and the finished picture is drawn
/// through its material. Without its shader the picture is not changed, and setters do nothing.
class ImageEffectBase : public engine::Component
{
public:
    engine::Material* Mat();
    virtual void LoadResources();

    void Image(engine::RenderTexture* source, engine::RenderTexture* destination);

protected:
    explicit ImageEffectBase(const char* shaderName) : mMat(shaderName) {}

    void Set(engine::PropertyId property, engine::PropertyValue value);
    void Dead() override;

private:
    EffectMaterial mMat;
};
