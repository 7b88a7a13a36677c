/*
 * Switches the effect and, on setup, binds one texture to its material, under the property name
 * and from the path that the subclass gives.
 */
#include "camera/postfx/effects/zoimageeffectsingletexbase.h"

#include "script/hook.h"

bool ZoImageEffectSingleTexBase::ActiveEffect(bool isActive)
{
    HOOK(this, isActive);
    return Switch(isActive) && IsActive();
}

void ZoImageEffectSingleTexBase::Setup(engine::Camera* camera)
{
    HOOK_OVER_VOID(ZoImageEffectVolumeComponent::Setup(camera), this, camera);
    ZoImageEffectVolumeComponent::Setup(camera);
    if (engine::Material* const material = IsActive() ? GetMaterial() : nullptr)
        material->Texture(GetShaderTexPropertyName(), LoadAsset<engine::Texture>(GetTexPath()));
}
