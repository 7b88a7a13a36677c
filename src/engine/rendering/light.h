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

/// A light from far away: it shines along its node's forward axis, everywhere with the same strength.
class Light : public Component
{
public:
    engine::Color color = WHITE;
    float intensity = 1;
    std::uint32_t cullingMask = ~0u; // the layers that throw shadows
    LightShadows shadows = LightShadows::None;
    float shadowStrength = 1;
    LightMode mode = LightMode::Automatic;

    /// The light that counts: the first enabled one, or the first one with shadows if there are any. Null without a
    /// light.
    static Light* Main();

    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;
};

} // namespace engine
