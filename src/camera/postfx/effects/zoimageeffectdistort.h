#pragma once

#include "camera/postfx/zoimageeffectvolumecomponent.h"

/// Lets the picture waver, as through hot air. It is also drawn while effects with a lower id are active.
class ZoImageEffectDistort : public ZoImageEffectVolumeComponent
{
public:
    ZoImageEffectDistort();
    ~ZoImageEffectDistort() override;

    /// Switches the distortion on or off. The two densities are swapped: the x density is set for y, and the other way
    /// round.
    bool SetDistort(bool isdistort, float timeFactor = 0.5f, float strength = 0.2f, float xDensity = 0.4f,
                    float yDensity = 0);
    // The renderers that want the distortion. While there are any, that of the game's camera is on.
    void AddRenderer(engine::Renderer* renderer);
    void RemoveRenderer(engine::Renderer* renderer);
    void resetDistortMaskRender();

    bool Update() override;
    void Setup(engine::Camera* camera) override;
    bool CanRender(std::int32_t mask) override;
    void Release() override;

    Parameter<float> DistortTimeFactor{0.5f, true}, DistortStrength{0.2f, true};
    Parameter<float> DistortYDensity{1, true}, DistortXDensity{1, true};

private:
    void SetValues(engine::Material& material) override;

    std::vector<engine::Ref<engine::Renderer>> mDistortMaskRenderers;
};
