#pragma once

#include "engine/core/node.h"

namespace engine
{

enum class LightShadows
{
    None,
    Hard,
    Soft
};

enum class LightMode
{
    Automatic,
    PerPixel,
    PerVertex
};

/// Shines along its node's forward axis, everywhere alike.
class Light : public Component
{
public:
    engine::Color color = WHITE;
    float intensity = 1;
    std::uint32_t cullingMask = ~0u; // whose shadows it casts
    LightShadows shadows = LightShadows::None;
    float shadowStrength = 1;
    LightMode mode = LightMode::Automatic;

    /// The first enabled one, in order of creation; the one with shadows comes first. None without any.
    static Light* Main();
    static const std::vector<Light*>& All();

    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;
};

} // namespace engine
