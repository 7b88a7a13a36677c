/*
 * Holds the material of an effect and copies the picture through it. Mat gives null once the
 * component is destroyed and Set then does nothing, so a late call from a subclass needs no check.
 */
#include "camera/postfx/legacy/imageeffectbase.h"

#include "engine/rendering/assets/rendertexture.h"
#include "script/hook.h"

engine::Material* ImageEffectBase::Mat()
{
    HOOK(this);
    return IsDestroyed() ? nullptr : mMat.Get();
}

void ImageEffectBase::LoadResources()
{
    HOOK_VOID(this);
}

void ImageEffectBase::Set(engine::PropertyId property, engine::PropertyValue value)
{
    if (engine::Material* const material = Mat())
        material->Set(property, std::move(value));
}

void ImageEffectBase::Image(engine::RenderTexture* source, engine::RenderTexture* destination)
{
    HOOK_VOID(this, source, destination);
    engine::RenderTexture::Copy(source, destination, Mat());
}

void ImageEffectBase::Dead()
{
    mMat.Release();
    Component::Dead();
}
