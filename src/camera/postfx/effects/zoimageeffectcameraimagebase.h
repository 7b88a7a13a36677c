/*
 * Defines screen overlays that differ only in their effect id and their picture. The shared base
 * supplies the shader and the name of its texture property, so a new overlay needs just those two
 * things.
 */
#pragma once

#include "camera/postfx/effects/zoimageeffectsingletexbase.h"

/// Lays a picture over the whole view.
class ZoImageEffectCameraImageBase : public ZoImageEffectSingleTexBase
{
public:
    // Must match the property's name in the shader given to the constructor below.
    const char* GetShaderTexPropertyName() const override { return "_CameraImageTex"; }

protected:
    explicit ZoImageEffectCameraImageBase(Id id)
        : ZoImageEffectSingleTexBase(id, "Assets&Resources&shader&ImageEffect&CameraImage.shader")
    {
    }
};

class ZoImageEffectBadHurt : public ZoImageEffectCameraImageBase
{
public:
    ZoImageEffectBadHurt() : ZoImageEffectCameraImageBase(BAD_HURT) {}

    const char* GetTexPath() const override { return "Assets&Resources&Texture&TexForShader&badHurt.tga"; }
};

class ZoImageEffectPoison : public ZoImageEffectCameraImageBase
{
public:
    ZoImageEffectPoison() : ZoImageEffectCameraImageBase(POISON) {}

    const char* GetTexPath() const override { return "Assets&Resources&Texture&TexForShader&RedCrystal_Radiation.tga"; }
};
