/*
 * Resets the global rendering settings and lets scenes store and load their part of them.
 */
#include "engine/rendering/renderstate.h"

#include "engine/assets/scenefile.h"
#include "engine/core/fields.h"
#include "engine/core/type.h"

#include <cmath>

namespace engine
{

namespace
{

const auto fogModes = Enumeration::Enter<FogMode>({{"Linear", 1}});
// The assignment runs during static initialization; the constant exists only to carry it.
const bool enteredRenderState = (SceneFile::settings = &RenderState::DescribeScene, true);

} // namespace

void Fog::Describe(Fields& f)
{
    f("on", on);
    f("mode", mode);
    f("color", color);
    f("start", start);
    f("end", end);
}

void RenderState::DescribeScene(Fields& f)
{
    if (f.IsReading())
    {
        // Otherwise values of the previous scene would remain.
        fog = {};
        sky = nullptr;
        lightMaps.clear();
    }
    f("fog", fog);
    f("sky", sky);
    f("lightMaps", lightMaps);
}

void RenderState::Reset()
{
    values.Clear();
    keywords = {};
    fog = {};
    sky = nullptr;
    lightMaps.clear();
    isCullingInverted = false;
    // These repeat the initial values in the header and must match them.
    pixelLights = 4;
    maximumLevel = 300;
}

float GammaToLinear(float value)
{
    // The sRGB curve, straight near black: 0.5 gives about 0.214.
    return value <= 0.04045f ? value / 12.92f : std::pow((value + 0.055f) / 1.055f, 2.4f);
}

} // namespace engine
