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

/// What holds for the whole picture, whoever draws.
class RenderState
{
public:
    /// Global shader values. A material's own value comes before them.
    static inline PropertyBlock values;
    static inline engine::Keywords keywords;

    // Each loaded scene brings these along.
    static inline engine::Fog fog;
    static inline Ref<Material> sky; // none: the background colour shows
    static inline std::vector<Ref<Texture>> lightMaps;

    static inline bool isCullingInverted = false;
    static inline int pixelLights = 4;
    /// 200 takes the cheaper variant of shaders that have one.
    static inline int maximumLevel = 300;

    /// The three that a scene stores; what it leaves out takes its default.
    static void DescribeScene(Fields& f);
    /// All as at the start of the program; for tests.
    static void Reset();
};

/// The linear value of a colour channel as pictures store it.
float GammaToLinear(float value);

} // namespace engine
