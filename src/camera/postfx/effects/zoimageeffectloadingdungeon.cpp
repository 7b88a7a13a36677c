/*
 * Plays an effect of fixed length that switches itself off. SetLoadingDungeon puts the clock back
 * to zero, Update moves it on while the effect is active, and SetValues hands it to the shader.
 */
#include "camera/postfx/effects/zoimageeffectloadingdungeon.h"

#include "camera/postfx/zoimageeffect.h"
#include "engine/core/time.h"
#include "script/hook.h"

ZoImageEffectLoadingDungeon::ZoImageEffectLoadingDungeon()
    : ZoImageEffectSingleTexBase(LOAD_DUNGEON, "Assets&Resources&shader&ImageEffect&LoadingDungeon.shader")
{
}

bool ZoImageEffectLoadingDungeon::SetLoadingDungeon(bool isActive)
{
    HOOK(this, isActive);
    if (!ActiveEffect(isActive))
        return false;
    mElapsed = 0;
    return true;
}

bool ZoImageEffectLoadingDungeon::Update()
{
    HOOK_OVER(ZoImageEffectSingleTexBase::Update(), this);
    constexpr float LONGEST_STEP = 0.03f; // the long frames of a load do not skip it
    if (!IsActive())
        return false;
    // A frame of 0.5 s adds only 0.03, so the effect can last longer than SHOWTIME in real time.
    mElapsed += std::min(engine::Time::Frame(), LONGEST_STEP);
    if (mElapsed <= SHOWTIME)
        return true;
    // Going through the main component also clears its cached wish, so support that comes back
    // does not start the effect again.
    if (ZoImageEffect* const main = ZoImageEffect::Main())
        main->SetLoadingDungeon(false);
    SetActive(false); // it may belong to another camera
    ResetParam();
    return false;
}

void ZoImageEffectLoadingDungeon::ResetParam()
{
    HOOK_OVER_VOID(ZoImageEffectSingleTexBase::ResetParam(), this);
    mElapsed = 0;
}

void ZoImageEffectLoadingDungeon::SetValues(engine::Material& material)
{
    static const engine::PropertyId TIME = "_TimeX";
    material.Float(TIME, mElapsed);
}
