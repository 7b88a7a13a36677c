#include "engine/rendering/renderstate.h"

#include "engine/assets/scenefile.h"
#include "engine/core/fields.h"
#include "engine/core/type.h"

namespace engine
{

namespace
{

const auto fogModes = Enumeration::Enter<FogMode>({{"Linear", 1}});
const bool entered = (SceneFile::settings = &RenderState::DescribeScene, true);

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
    pixelLights = 4;
    maximumLevel = 300;
}

} // namespace engine
