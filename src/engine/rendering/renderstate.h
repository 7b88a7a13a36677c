#pragma once

#include "engine/rendering/assets/material.h"

namespace engine
{

enum class FogMode
{
    Linear = 1 // the only one in use
};

struct Fog
{
    bool on = false;
    FogMode mode = FogMode::Linear;
    engine::Color color{0.5f, 0.5f, 0.5f, 1};
    float start = 0, end = 300;

    void Describe(Fields& f);
};

/// The settings that hold for all cameras and things alike.
class RenderState
{
public:
    /// Global values for shaders. A material's own value goes first.
    static inline PropertyBlock values;
    static inline engine::Keywords keywords;

    // Each loaded scene sets these.
    static inline engine::Fog fog;
    static inline Ref<Material> sky; // null: the background colour shows
    static inline std::vector<Ref<Texture>> lightMaps;

    static inline bool isCullingInverted = false;
    static inline int pixelLights = 4;
    /// The level up to which shaders may use their passes. 200 chooses cheaper ones where a shader has them.
    static inline int maximumLevel = 300;

    /// Describes fog, sky and light maps, which a scene stores. What the scene leaves out gets its default.
    static void DescribeScene(Fields& f);
    /// Sets everything back to the values at the start of the program. For tests.
    static void Reset();
};

/// The linear value of a colour channel as pictures store it.
float GammaToLinear(float value);

} // namespace engine
