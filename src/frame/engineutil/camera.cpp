// ZoEngineUtil: the game's camera.

#include "camera/postfx/zoimageeffect.h"
#include "camera/zocamera.h"
#include "frame/brascutil.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "script/hook.h"

void ZoEngineUtil::SetCameraCullAndDistance(bool cull, float cullDistance)
{
    HOOK_VOID(cull, cullDistance);
    // The camera pointer may be null, and the setting is then dropped rather than kept for later.
    // A caller that needs it must set it again once a camera exists. The other setters here that
    // ask for the camera work the same way.
    if (ZoCamera* const camera = ZoEngineRoot::ZoCamera())
        camera->SetCullAndDistance(cull, cullDistance);
}

void ZoEngineUtil::SetScnEffectCull(bool open)
{
    HOOK_VOID(open);
    if (ZoCamera* const camera = ZoEngineRoot::ZoCamera())
        camera->SetScnEffectCullLayer(open);
}

void ZoEngineUtil::SetCullLayer(int layer, bool open)
{
    HOOK_VOID(layer, open);
    if (ZoCamera* const camera = ZoEngineRoot::ZoCamera())
        camera->SetCullLayer(layer, open);
}

void ZoEngineUtil::SetBloomBySetting(bool isbloom)
{
    HOOK_VOID(isbloom);
    if (ZoCamera* const camera = ZoEngineRoot::ZoCamera())
        camera->AllowBloom(isbloom);
}

void ZoEngineUtil::SetAntialiasingMode(int antialiasingMode)
{
    HOOK_VOID(antialiasingMode);
    if (ZoCamera* const camera = ZoEngineRoot::ZoCamera())
        camera->SetAntialiasingMode(antialiasingMode);
}

int ZoEngineUtil::GetAntialiasingMode()
{
    HOOK();
    const ZoCamera* const camera = ZoEngineRoot::ZoCamera();
    // Without a camera the answer is 0, which a caller cannot tell from a camera whose mode is 0.
    return camera ? camera->GetAntialiasingMode() : 0;
}

void ZoEngineUtil::SetAntialiasingQuality(int antialiasingQuality)
{
    HOOK_VOID(antialiasingQuality);
    if (ZoCamera* const camera = ZoEngineRoot::ZoCamera())
        camera->SetAntialiasingQuality(antialiasingQuality);
}

int ZoEngineUtil::GetAntialiasingQuality()
{
    HOOK();
    const ZoCamera* const camera = ZoEngineRoot::ZoCamera();
    // As with the mode, 0 also stands for having no camera.
    return camera ? camera->GetAntialiasingQuality() : 0;
}

void ZoEngineUtil::AllowMSAA(bool allowMSAA)
{
    HOOK_VOID(allowMSAA);
    if (ZoCamera* const camera = ZoEngineRoot::ZoCamera())
        camera->AllowMSAA(allowMSAA);
}

bool ZoEngineUtil::IsAllowMSAA()
{
    HOOK();
    const ZoCamera* const camera = ZoEngineRoot::ZoCamera();
    // No camera counts as not allowed.
    return camera && camera->IsAllowMSAA();
}

void ZoEngineUtil::SetCullBySetting(bool iscameracull, float ornamentdistance, float secondornamentdis,
                                    float thirdornamentdis, float grassDis, float effectdis)
{
    HOOK_VOID(iscameracull, ornamentdistance, secondornamentdis, thirdornamentdis, grassDis, effectdis);
    // Pairs a camera layer number with the distance meant for it. A grassDis of 50, for example,
    // ends as SetLayerCullDistances(27, 50). The numbers must agree with the layers the scene
    // objects are put on, so change them together.
    const std::pair<int, float> layers[] = {
        {25, ornamentdistance}, {30, secondornamentdis}, {15, thirdornamentdis}, {27, grassDis}, {8, effectdis}};
    // The reference is held for the whole loop, so all five distances go to the same camera.
    if (const engine::Ref<ZoCamera> camera{ZoEngineRoot::ZoCamera()})
        for (const auto& [layer, distance] : layers)
            camera->SetLayerCullDistances(layer, distance);
}

void ZoEngineUtil::SetSupportImageEffect(int effectType, bool isSupport)
{
    HOOK_VOID(effectType, isSupport);
    const auto type = static_cast<ZoImageEffect::IMAGE_EFFECT_TYPE>(effectType);
    // The choice goes into the shared table first, so it is recorded even when there is no image
    // effect to tell. If one exists, it is then told directly, because writing the table alone
    // does not call it.
    ZoImageEffect::SUPPORT_IMAGE_EFFECT_DIC[type] = isSupport;
    if (ZoImageEffect* const effect = BrascUtil::GetImageEffect())
        effect->ResetImageEffectBySupport(type, isSupport);
}

void ZoEngineUtil::SetZoCameraAllowHDR(bool hdr)
{
    HOOK_VOID(hdr);
    // This is a static flag of the class, so it can be set and read back without a camera. No
    // existing camera is notified here.
    ZoCamera::ZO_ALLOW_HDR = hdr;
}

bool ZoEngineUtil::GetZoCameraAllowHDR()
{
    HOOK();
    return ZoCamera::ZO_ALLOW_HDR;
}
