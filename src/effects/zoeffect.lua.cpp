/*
 * Binds the effect class, the effect pool and two enumerations to scripts under the names given as
 * strings. Each class has a Describe function that lists its members, and the constant after it
 * hands that function over together with the class name. The enumerations work in two steps: their
 * value names are entered first, then a constant binds the type. All of this is driven by the
 * initialisation of the constants.
 */
#include "effects/zoeffectpool.h"
#include "effects/zoeffectsetting.h"
#include "entity/zoactorentity.h"
#include "script/class.h"

namespace
{

// Both functions are named Describe. The parameter type decides which overload a script::Class
// constant takes, so it must match that constant's template argument.
void Describe(script::Members<ZoEffect>& c)
{
    c.Operation("InitClass", &ZoEffect::InitClass);
    c.Operation("InitSetting", &ZoEffect::InitSetting);
    c.Operation("SetEffectParentToEffectPool", &ZoEffect::SetEffectParentToEffectPool);
    c.Operation("SetFixedRotationFlag", &ZoEffect::SetFixedRotationFlag);
    c.Operation("GetFixedRotationFlag", &ZoEffect::GetFixedRotationFlag);
    c.Field("RelativeEntity", &ZoEffect::RelativeEntity);
    c.Field("RelativeModelType", &ZoEffect::RelativeModelType);
    c.Field("SubRelativeAttacher", &ZoEffect::SubRelativeAttacher);
    c.Field("RelativeBindPoint", &ZoEffect::RelativeBindPoint);
    c.Field("DisplayLevel", &ZoEffect::DisplayLevel);
    c.Field("EffectLv", &ZoEffect::EffectLv);
    c.Field("FollowBindPoint", &ZoEffect::FollowBindPoint);
    c.Field("FollowScale", &ZoEffect::FollowScale);
    c.Field("EntityGUID", &ZoEffect::EntityGUID);
    // These three are given a getter and no setter, unlike the fields above, which are bound by
    // member pointer.
    c.Property("EffectSetting", [](ZoEffect& effect) { return effect.EffectSetting(); });
    c.Property("AutoDestroy", [](ZoEffect& effect) { return effect.AutoDestroy; });
    c.Property("PlayState", [](ZoEffect& effect) { return effect.PlayState; });
}
const script::Class<ZoEffect> effects("ZoEffect", Describe);

void Describe(script::Members<ZoEffectPool>& c)
{
    c.Constructor<>();
    c.Operation("SetEffectAndSoundLv", &ZoEffectPool::SetEffectAndSoundLv);
    c.Operation("GetEffectAndSoundLv", &ZoEffectPool::GetEffectAndSoundLv);
    c.Operation("SetEffectParentToEffectPool", &ZoEffectPool::SetEffectParentToEffectPool);
    // PreCacheEffect and LoadEffect each exist as a plain method and as a template, so a bare
    // member pointer would be ambiguous. The lambdas call the plain overload.
    c.Operation("PreCacheEffect", [](ZoEffectPool& pool, const std::string& path, LOADPRIORITY priority,
                                     ASSET_STAY_TYPE stay) { pool.PreCacheEffect(path, priority, stay); });
    c.Operation("LoadEffect", [](ZoEffectPool& pool, const ZoEntityParam& param) { return pool.LoadEffect(param); });
    c.Operation("CacheEffect", &ZoEffectPool::CacheEffect);
    c.Operation("GetDebugInfo", &ZoEffectPool::GetDebugInfo);
    c.Operation("SavePool", &ZoEffectPool::SavePool);
}
const script::Class<ZoEffectPool> effectPool("ZoEffectPool", Describe);

// The constant gives the call a place to run during initialisation. Initialisers in one source
// file run from top to bottom, so the names are entered before displayLevels is constructed.
const bool displayLevelNames = engine::Enumeration::Enter<EFFECT_DISPLAY_LEVEL>(
    {{"DISPLAY_NONE", 0}, {"DISPLAY_LEVEL_ONE", 1}, {"DISPLAY_LEVEL_TWO", 2}});
const script::Enumeration<EFFECT_DISPLAY_LEVEL> displayLevels("EFFECT_DISPLAY_LEVEL");

const bool debugTypeNames = engine::Enumeration::Enter<DEBUG_EFFECT_TYPE>({{"DEBUG_EFFECT_NONE", 0},
                                                                           {"DEBUG_EFFECT_NO_EFFECT", 1},
                                                                           {"DEBUG_EFFECT_FORCE_LOW", 2},
                                                                           {"DEBUG_EFFECT_LOW_FIRST", 3}});
const script::Enumeration<DEBUG_EFFECT_TYPE> debugTypes("DEBUG_EFFECT_TYPE");

} // namespace
