/*
 * Describes the look of an element on a body or a hanging part: an attached effect, two textures
 * and a group of shader values. The effect is tracked by EffectID, where 0 means that none is
 * running; CanAdd and the Remove methods depend on this. WriteShaderValues passes the numbers and
 * textures to a property holder and leaves alone whatever has no usable value.
 */
#include "model/elementeffectinfo.h"

#include "effects/material/zomaterialutil.h"
#include "engine/core/finite.h"
#include "engine/rendering/assets/property.h"
#include "entity/zoentity.h"
#include "script/hook.h"

namespace
{

engine::Texture* HeldElementTexture(AssetHold& hold, const std::string& path)
{
    if (path.empty())
        return nullptr; // the weapon goes on with the last one, which stays held
    // This runs at each write of the shader values, so the asset is loaded only when the path has
    // changed. The texture belongs to the hold; the caller gets a plain pointer.
    if (hold.Path() != path)
        hold.Load(path);
    return hold.Get<engine::Texture>();
}

} // namespace

// Copies the settings but neither EffectID nor the held textures. The target keeps the ID of its
// own running effect, which it needs to remove it, and loads textures by the new paths when they
// are next asked for. A new setting has to be added here by hand.
void ElementEffectInfo::Copy(const ElementEffectInfo& other)
{
    HOOK_VOID(this, other);
    Type = other.Type;
    HangerName = other.HangerName;
    IsMeshEmissionEffect = other.IsMeshEmissionEffect;
    Dirty = other.Dirty;
    EffectPathName = other.EffectPathName;
    EffectBindPoint = other.EffectBindPoint;
    TexturePathName = other.TexturePathName;
    TextureNBPathName = other.TextureNBPathName;
    TintColor1 = other.TintColor1;
    TintColor2 = other.TintColor2;
    ShaderRimWidth = other.ShaderRimWidth;
    ShaderLerpType = other.ShaderLerpType;
    ShaderRimColor = other.ShaderRimColor;
    ShaderIlluminate = other.ShaderIlluminate;
    ShaderSpecIlluminate = other.ShaderSpecIlluminate;
    ShaderSpecIlluminateFactor = other.ShaderSpecIlluminateFactor;
}

bool ElementEffectInfo::IsElementType(ZoMODEL_TYPE type, const std::string& hanger, bool isMeshEmission) const
{
    HOOK(this, type, hanger, isMeshEmission);
    // On the body the hanger is ignored: with Type SKELETON any hanger name matches, while with
    // ATTACH it must equal HangerName.
    const bool isOnBody = Type == ZoMODEL_TYPE::SKELETON || Type == ZoMODEL_TYPE::ENTITY;
    return type == Type && (isOnBody || hanger == HangerName) && isMeshEmission == IsMeshEmissionEffect;
}

bool ElementEffectInfo::CanAdd() const
{
    HOOK(this);
    return !EffectPathName.empty() && EffectID == 0;
}

void ElementEffectInfo::RemoveEffect(ZoEntity* entity)
{
    HOOK_VOID(this, entity);
    // The ID is set to 0 before the entity is called, so a second call does nothing and CanAdd can
    // allow a new effect. Without an entity the ID is kept for a later call.
    if (entity && EffectID != 0)
        entity->RemoveEffect(std::exchange(EffectID, 0));
}

void ElementEffectInfo::RemoveLastEffect(ZoEntity* entity, const std::string& newEffectPath)
{
    HOOK_VOID(this, entity, newEffectPath);
    // An effect whose path stays the same goes on playing. EffectPathName must still be the old
    // path here, so this has to come before Copy brings in the new one.
    if (newEffectPath.empty() || newEffectPath != EffectPathName)
        RemoveEffect(entity);
}

engine::Texture* ElementEffectInfo::GetMainTexture()
{
    HOOK(this);
    return HeldElementTexture(mMainTexture, TexturePathName);
}

engine::Texture* ElementEffectInfo::GetNBTexture()
{
    HOOK(this);
    return HeldElementTexture(mNBTexture, TextureNBPathName);
}

void ElementEffectInfo::WriteNumbers(engine::PropertyHolder& holder) const
{
    using Util = ZoMaterialUtil;
    const std::pair<engine::PropertyId, engine::PropertyValue> values[] = {
        {Util::Property_RimWidthID, ShaderRimWidth},
        {Util::Property_LerpTypeID, static_cast<float>(ShaderLerpType)},
        {Util::Property_TintColor1ID, TintColor1},
        {Util::Property_TintColor2ID, TintColor2},
        {Util::Property_RimColorID, ShaderRimColor},
        {Util::Property_IlluminateID, ShaderIlluminate},
        {Util::Property_SpecIlluminateID, ShaderSpecIlluminate},
        {Util::Property_SpecIlluminateFactorID, ShaderSpecIlluminateFactor}};
    for (const auto& [id, value] : values)
        if (engine::IsFinite(engine::PropertyHolder::AsVector(value)))
            holder.Set(id, value);
}

void ElementEffectInfo::WriteShaderValues(engine::PropertyHolder& holder)
{
    WriteNumbers(holder);
    if (engine::Texture* const texture = GetMainTexture())
        holder.Texture(ZoMaterialUtil::Property_MainTexID, texture);
    if (engine::Texture* const texture = GetNBTexture())
        holder.Texture(ZoMaterialUtil::Property_ChannelTexID, texture);
}
