#pragma once

#include "model/modeltypes.h"
#include "resources/assethold.h"

class ZoEntity;

namespace engine
{
class PropertyHolder;
class Texture;
} // namespace engine

/// The look that an element, such as fire or frost, gives an actor or one of its attachments: shader values, and an
/// effect that plays meanwhile.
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
    std::uint32_t EffectID = 0; // the id of the effect that it has started

    /// Copies all but the id of the effect.
    void Copy(const ElementEffectInfo& other);
    bool IsElementType(ZoMODEL_TYPE type, const std::string& hanger, bool isMeshEmission) const;

    bool CanAdd() const;
    void RemoveEffect(ZoEntity* entity);
    /// Ends the effect, unless the new one has the same path: then it goes on.
    void RemoveLastEffect(ZoEntity* entity, const std::string& newEffectPath);

    /// The textures. Each is loaded when it is first needed, and held until it gets another path or this object is
    /// destroyed.
    engine::Texture* GetMainTexture();
    engine::Texture* GetNBTexture();
    /// Writes the numbers into a material or the property block of a renderer. Numbers that are not finite are left
    /// out.
    void WriteNumbers(engine::PropertyHolder& holder) const;
    /// Writes the numbers and the textures.
    void WriteShaderValues(engine::PropertyHolder& holder);

private:
    AssetHold mMainTexture, mNBTexture;
};
