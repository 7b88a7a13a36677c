#pragma once

#include "camera/postfx/effectasset.h"
#include "engine/core/component.h"

/// An effect of cut-scenes, for a camera's node: the finished picture goes through its material. Without the shader it
/// passes unchanged, and setters do nothing.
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
