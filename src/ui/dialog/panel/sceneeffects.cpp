/*
 * Lays blur and depth of field over the scene for dialogs, with one stack of looks for each
 * effect. The first SwitchOn saves the camera's state at the bottom of the stack, and later ones
 * push theirs on top; the top is what the camera shows. SwitchOff removes an owner's look wherever
 * it lies and applies the top again. Between calls a stack is either empty or holds the camera's
 * look and at least one dialog's.
 */
#include "ui/dialog/panel/sceneeffects.h"

#include "camera/postfx/zoimageeffect.h"

namespace
{

struct SceneLook
{
    const void* owner;
    bool isOn;
    float value; // the blur's intensity, or the distance of the focus
};

/// The camera's own state at the bottom, then the dialogs' in the order of their coming; empty without dialogs.
std::vector<SceneLook> blurLooks, focusLooks;

// The list must not be empty. Its address tells which of the two effects to set.
void ApplyNewestLook(const std::vector<SceneLook>& looks)
{
    ZoImageEffect* const effect = ZoImageEffect::Main();
    const SceneLook look = looks.back();
    if (effect && &looks == &blurLooks)
        effect->SetBlur(look.isOn, static_cast<int>(look.value));
    else if (effect)
        effect->DepthOfField(look.isOn, look.value);
}

bool IsSeen(const std::vector<SceneLook>& looks)
{
    const ZoImageEffect* const effect = ZoImageEffect::Main();
    return effect && (&looks == &blurLooks ? effect->isBlur() : effect->isDepthOfField());
}

} // namespace

bool SceneEffects::IsAvailable()
{
    return ZoImageEffect::Main();
}

void SceneEffects::SwitchOn(const void* owner, const DlgPanelSetting::BackgroundEffectSetting& setting)
{
    const ZoImageEffect* const effect = ZoImageEffect::Main();
    const bool blurs = setting.BackgroundEffect == BackgroundEffectType::Blur;
    std::vector<SceneLook>& looks = blurs ? blurLooks : focusLooks;
    // Without an image effect nothing is recorded, since there is no camera state to save.
    if (!effect || setting.BackgroundEffect == BackgroundEffectType::None ||
        std::ranges::count(looks, owner, &SceneLook::owner))
        return;
    // The camera's look must be read before the dialog's is applied, or the dialog's would later
    // be restored as the camera's. Its null owner marks it.
    if (looks.empty())
        looks.push_back(blurs ? SceneLook{nullptr, effect->isBlur(), static_cast<float>(effect->blurIteration())}
                              : SceneLook{nullptr, effect->isDepthOfField(), effect->depthOfFieldDistance()});
    // An intensity of 1500 is stored as 1000.
    looks.push_back(
        {owner, true,
         blurs ? static_cast<float>(std::clamp(setting.BlurIntensity, -1000, 1000)) : setting.DepthOfFieldDistance});
    ApplyNewestLook(looks);
}

void SceneEffects::SwitchOff(const void* owner)
{
    for (std::vector<SceneLook>* const looks : {&blurLooks, &focusLooks})
        if (std::erase_if(*looks, [owner](const SceneLook& look) { return look.owner == owner; }))
        {
            looks->front().isOn &= IsSeen(*looks); // a script may have ended its own effect meanwhile
            ApplyNewestLook(*looks);
            // Only the camera's look is left and has just been applied. Dropping it makes the next
            // SwitchOn read the state afresh.
            if (looks->size() == 1)
                looks->clear();
        }
}

int SceneEffects::dlgSettingBlurTimes()
{
    // The camera's look is not counted: three entries mean two dialogs. The cast comes before the
    // subtraction, as an unsigned 0 - 1 would wrap around.
    return std::max(static_cast<int>(blurLooks.size()) - 1, 0);
}
