/*
 * Gives the client's shader properties one shared set of ids, built from their names once at
 * start-up, and the setters that take them. The ids are inline variables, so the program has one
 * of each, however many sources include them. Their order of initialization against static objects
 * in other sources isn't fixed, so such an object shouldn't read them in its constructor.
 */
#pragma once

#include "engine/rendering/assets/material.h"

/// The shader properties that the client writes, and setters that skip a missing material, a number that is not finite
/// and, with `check`, a property that the material lacks. A name serves as an id.
class ZoMaterialUtil
{
public:
    using Id = engine::PropertyId;

    static inline const Id Property_GlobalDarkID = "_GlobalDark";
    static inline const Id Property_BlendFactorID = "_BlendFactor";
    static inline const Id Property_FlashMapID = "_FlashMap";
    // The string is what reaches the shader, not the constant's name; its letters, with their
    // case, must stay as the shader declares them.
    static inline const Id Property_FlashID = "_flash";
    static inline const Id Property_DissolveRandFactorID = "_DissolveRandFactor";
    static inline const Id Property_ChannelTexID = "_ChannelTex";
    static inline const Id Property_AlphaID = "_alpha";
    static inline const Id Property_MainTexID = "_MainTex";
    static inline const Id Property_BlinkA_AlphaID = "_BlinkA_Alpha";
    static inline const Id Property_RimWidthID = "_WRimWidth";
    static inline const Id Property_LerpTypeID = "_WExcessiveType";
    static inline const Id Property_RimColorID = "_WRimColor";
    static inline const Id Property_TintColor1ID = "_tintColor1";
    static inline const Id Property_TintColor2ID = "_tintColor2";
    static inline const Id Property_IlluminateID = "_WIlluminate";
    // This string and the next are spelled unlike their constants, so neither can be derived from
    // the other.
    static inline const Id Property_SpecIlluminateID = "_Specularlluminate";
    static inline const Id Property_SpecIlluminateFactorID = "_SpecularlluminateFactor";
    static inline const Id Property_ProcessID = "_Process";
    static inline const Id Property_BlendTexID = "_BlendTex";
    static inline const Id Property_RampTexID = "_toonramp";
    // The same string as Property_ProcessID: a write through either one lands in the same
    // property, and the later write wins.
    static inline const Id Property_Process = "_Process";
    // A property of its own, apart from the two numbered tint colours above, which are spelled
    // with a small t.
    static inline const Id Property_TintColor = "_TintColor";
    static inline const Id Property_Gloss = "_Gloss";
    static inline const Id Property_Normal = "_Normal";
    static inline const Id Property_Grow = "_Grow";
    static inline const Id s_SrcBlend = "_SrcBlend";
    static inline const Id s_DstBlend = "_DstBlend";
    static inline const Id Property_MoveTexID = "_MoveTex";
    static inline const Id Property_NoiseTexID = "_NoiseTex";
    static inline const Id Property_ProgressID = "_Progress";
    static inline const Id Property_ThresholdID = "_Threshold";
    static inline const Id Property_BlendPraID = "_BlendPra";
    static inline const Id Property_FadeProgressID = "_FadeProgress";
    static inline const Id Property_EmissionStrengthID = "_EmissionStrength";
    static inline const Id Property_CustomLightDirID = "_CustomLightDir";

    /// The shader passes that mark a character.
    static inline const Id Pass_Outline = "CustomOutline", Pass_BlockOutline = "CustomBlockOutline";

    // By default a material without the property is passed over, which lets one call go over a
    // mixed set of materials. Pass false to write without that test.
    static void SetTexture(engine::Material* material, Id name, engine::Texture* texture, bool check = true);
    static void SetColor(engine::Material* material, Id name, const engine::Color& color, bool check = true);
    // Infinity and NaN are dropped, for instance from a division by a zero duration, and the last
    // good value stays.
    static void SetFloat(engine::Material* material, Id name, float value, bool check = true);
    static void SetInt(engine::Material* material, Id name, std::int32_t value, bool check = true);
    static void SetVector(engine::Material* material, Id name, const engine::vec4& value, bool check = true);
};
