/*
 * Keeps the enabled lights in one list, which Enabled and Disabled maintain and from which
 * Light::Main picks, so a light counts only between those two calls.
 */
#include "engine/rendering/light.h"

#include "engine/core/fields.h"
#include "engine/rendering/creationorder.h"

namespace engine
{

namespace
{

const auto registeredLight = Register<Light>("Light").Base<Component>();
const auto shadowKinds = Enumeration::Enter<LightShadows>({{"None", 0}, {"Hard", 1}, {"Soft", 2}});
const auto lightModes = Enumeration::Enter<LightMode>({{"Automatic", 0}, {"PerPixel", 1}, {"PerVertex", 2}});

// Holds plain pointers that own nothing, so a light must be taken out before it is destroyed.
std::vector<Light*> lights;

} // namespace

Light* Light::Main()
{
    // Shadows beat position: with lights of None, Hard and Soft in the list, the second is
    // returned.
    const auto withShadows =
        std::find_if(lights.begin(), lights.end(), [](auto* light) { return light->shadows != LightShadows::None; });
    if (withShadows != lights.end())
        return *withShadows;
    return lights.empty() ? nullptr : lights.front();
}

void Light::Enabled()
{
    EnterByCreation(lights, this);
}

void Light::Disabled()
{
    std::erase(lights, this);
}

void Light::Describe(Fields& f)
{
    f("color", color);
    f("intensity", intensity);
    f("cullingMask", cullingMask);
    f("shadows", shadows);
    f("shadowStrength", shadowStrength);
    f("mode", mode);
}

} // namespace engine
