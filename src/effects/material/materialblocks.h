#pragma once

#include "effects/material/materialtypes.h"
#include "engine/core/counted.h"
#include "engine/core/math.h"
#include "scene/data/zomaterialproperty.h"

#include <string>
#include <vector>

namespace engine
{
class Material;
}

// What each kind of material effect reads of a request. Without arguments a block is all zeros; times are seconds.

struct FadeParam
{
    FadeParam() = default;
    explicit FadeParam(bool isFadeIn) : IsFadeIn(isFadeIn) {}

    bool IsFadeIn = false;
    bool CanHideEntity = false; // the end of the effect, of whatever kind, makes the entity invisible
    bool HideWhenEnd = false;   // the end of a fade switches the model's renderer off
};

struct HighLightParam
{
    static constexpr const char* BingTexPath = "Assets&Resources&Texture&Flash&Bing.tga";
    static constexpr const char* HuoTexPath = "Assets&Resources&Texture&Flash&Huo.tga";
    static constexpr const char* DuTexPath = "Assets&Resources&Texture&Flash&Du.tga";
    static constexpr const char* DianTexPath = "Assets&Resources&Texture&Flash&Dian.tga";
    static constexpr const char* BaiTexPath = "Assets&Resources&Texture&Flash&NONE.tga";
    static constexpr const char* FlashKeyword = "FLASH";

    HIT_ELEMENT_TYPE highLightType = HIT_ELEMENT_TYPE::NONE;
    float intensity = 0;

    void Reset();
};

struct ModelDissolveParam
{
    static constexpr const char* DissolveTexture = "Assets&Resources&Model&TexForReflect&dissolvePatternUniform.png";

    ModelDissolveParam() = default;
    explicit ModelDissolveParam(MODEL_ELEMENT_TYPE type);

    float DissolveTime = 0;
    engine::Color TintColor;     // the colour of the model behind the edge
    engine::Color DissolveColor; // the colour of the edge
    float BeginRange = 0;        // how wide the edge is
    float BlackSize = 0;         // how wide the band behind it is
    float Illuminate = 0;
    DISSOLVE_TYPE DissolveType = DISSOLVE_TYPE::RANDOM;
    bool HideOnDissolveFinish = false;
    bool Revert = false; // the model comes into view instead of going
    float StartFactor = 0, DownFactor = 0;
    engine::Color BlendColor;

    /// Takes both colours from the configuration; black where it has none.
    void SetInfoByType(MODEL_ELEMENT_TYPE type);
};

struct SceneDissolveParam
{
    std::string DissolveMaterialPath;
    std::string DissolveEndTexturePath; // the main texture after the effect; may be empty

    void Reset();
};

struct ChangePropertyParam
{
    std::vector<engine::Ref<ZoMaterialProperty>> propertys; // copies of the request share the records
};

struct TranparentBlinkParam
{
    float BlinkASpeed = 0, BlinkAStart = 0, BlinkARange = 0;
};

struct BlendTexParam
{
    BlendTexParam() = default;
    explicit BlendTexParam(MODEL_ELEMENT_TYPE) : BlendTexValue(2), BlendTexAlpha(0.6f), TransTime(0.5f) {}

    std::string BlendTex;
    float BlendTexValue = 0, BlendTexAlpha = 0;
    float TransTime = 0;     // seconds to blend in
    float DisappearTime = 0; // seconds to blend out after a stop
};

struct ScreenDarkParam
{
    bool IsUseEffect = false;
    std::string EffectPathName;
    std::int32_t EffectType = 0; // 1 shrinks, 2 grows, any other keeps the size 1
    float BiggestSize = 0, SmallestSize = 0, TimeOfChange = 0;
    engine::Color TextureColor;
    float BiggestAlpha = 0, SmallestAlpha = 0;

    void Reset();
    void SetInUse(bool inuse); // sets IsUseEffect
};

struct ShieldParam
{
    engine::Color rimColor;
    float rimPower = 0;
    engine::Color rimColor1;
    float rimPower1 = 0;

    void WriteTo(engine::Material* material) const;
};

struct FresnelEffectParam
{
    FresnelEffectParam() = default;
    explicit FresnelEffectParam(MODEL_ELEMENT_TYPE)
        : FresnelColor{0.5f, 0.5f, 0.5f, 1}, FresnelThreshold(3), FresnelFlickerFromColor(engine::BLACK),
          FresnelFlickerToColor(engine::WHITE), FresnelFlickerTimeScale(1)
    {
    }

    engine::Color FresnelColor;
    float FresnelThreshold = 0;
    bool IsFresnelVertexColor = false, IsFresnelFlicker = false;
    engine::Color FresnelFlickerFromColor, FresnelFlickerToColor;
    float FresnelFlickerTimeScale = 0;
    bool CanRemoveFresnel = false; // else it is never paused, stopped or over until its channel is reset
};

struct RedCrystalShieldParam
{
    static constexpr const char* MoveTexture =
        "Assets&Resources&Effect&ShareRes&Texture&CommonTexture2&0liuguang025.png";
    static constexpr const char* NoiseTexture = "Assets&Resources&Effect&ShareRes&Texture&CommonTexture5&00wenli31.tga";

    engine::Color color;
    float heatTimeX = 0, heatTimeY = 0; // how fast the distortion moves
    float strengthX = 0, strengthY = 0;
};

struct ZoMaterialDissolveBornParam
{
    static constexpr const char* BlendTexture = "Assets&Resources&Effect&ShareRes&Texture&CommonTexture5&BlendTest.png";

    engine::Color ColorA, ColorB;
    float DissolveTime = 0;
};

struct ZoMaterialFresnelGasfieldParam
{
    float LastTime = 0;
    engine::Color FresnelColor;
    bool IsVexrtexColor = false; // it is stored but not used
};

struct ZoMaterialScanParam
{
    float LastTime = 0, DelayTime = 0;
};

struct ModelHolographicParam
{
    engine::Color RimColor, BlendColor;
    bool IsFadeIn = false;
    float FadeTime = 0;
};

struct ZoMaterialTransparentParam
{
    engine::Color color;
};

struct PBSCartoonHolographicParam
{
    bool showHolographic = false;
    float emissionValue = 0, holographicValue = 0, noHolographicValue = 0;
};

struct PBSCartoonHolographicFadeParam
{
    bool showFade = false;
};
