#pragma once

#include "model/modeltypes.h"
#include "resources/assethold.h"

class ZoEntity;

namespace engine
{
class PropertyHolder;
class Texture;
} // namespace engine

/// The look that an element, fire or frost, gives to an actor or to one of its attachments: shader values, and an
/// effect that plays with them.
class ElementEffectInfo : public engine::Counted
{
public:
    ZoMODEL_TYPE Type = ZoMODEL_TYPE::SKELETON;
    std::string HangerName;
    bool IsMeshEmissionEffect = false;
    bool Dirty = false; // the shader values have changed and are not applied yet
    std::string EffectPathName, EffectBindPoint;
    std::string TexturePathName, TextureNBPathName;
    engine::Color TintColor1, TintColor2;
    float ShaderRimWidth = 0;
    std::int32_t ShaderLerpType = 0;
    engine::Color ShaderRimColor;
    float ShaderIlluminate = 0, ShaderSpecIlluminate = 0, ShaderSpecIlluminateFactor = 0;
    std::uint32_t EffectID = 0; // of the effect that it has started

    /// All but the effect's id.
    void Copy(const ElementEffectInfo& other);
    bool IsElementType(ZoMODEL_TYPE type, const std::string& hanger, bool isMeshEmission) const;

    bool CanAdd() const;
    void RemoveEffect(ZoEntity* entity);
    /// Unless the same effect is to go on.
    void RemoveLastEffect(ZoEntity* entity, const std::string& newEffectPath);

    /// Loaded when first asked for, and held until the path changes or the description goes.
    engine::Texture* GetMainTexture();
    engine::Texture* GetNBTexture();
    /// Into a material or a renderer's block; a number that is not finite is left out.
    void WriteNumbers(engine::PropertyHolder& holder) const;
    /// The numbers and the textures.
    void WriteShaderValues(engine::PropertyHolder& holder);

private:
    AssetHold mMainTexture, mNBTexture;
};
