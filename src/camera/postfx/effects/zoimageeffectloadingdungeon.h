#pragma once

#include "camera/postfx/effects/zoimageeffectsingletexbase.h"

/// Lets the picture appear out of the dark, cell by cell of a honeycomb. The effect ends by itself.
class ZoImageEffectLoadingDungeon : public ZoImageEffectSingleTexBase
{
public:
    static constexpr float SHOWTIME = 1;

    ZoImageEffectLoadingDungeon();

    bool SetLoadingDungeon(bool isActive);
    bool Update() override;
    void ResetParam() override;

    const char* GetShaderTexPropertyName() const override { return "_HoneyCombTex"; }
    const char* GetTexPath() const override { return "Assets&Resources&Texture&TexForShader&LoadingDungeonSD.png"; }

private:
    void SetValues(engine::Material& material) override;

    float mElapsed = 0;
};
