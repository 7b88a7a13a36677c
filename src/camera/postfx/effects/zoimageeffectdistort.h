#pragma once

#include "camera/postfx/zoimageeffectvolumecomponent.h"

/// The picture wavers, as through hot air. No other effect keeps it from drawing.
class ZoImageEffectDistort : public ZoImageEffectVolumeComponent
{
public:
    ZoImageEffectDistort();
    ~ZoImageEffectDistort() override;

    /// The x density goes to the y parameter, and the reverse.
    bool SetDistort(bool isdistort, float timeFactor = 0.5f, float strength = 0.2f, float xDensity = 0.4f,
                    float yDensity = 0);
    // The game camera's distortion follows whether any are left.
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
