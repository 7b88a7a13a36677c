/*
 * Makes textures, materials, renderers, cameras and lights available to scripts. Each constant
 * Class object joins a script name to a Describe function, and its type chooses among the
 * overloads of that name. The objects are built during static initialization, so nothing here has
 * to be called.
 */
#include "engine/rendering/renderers/renderer.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/light.h"
#include "script/class.h"

namespace engine
{

namespace
{

using Name = const std::string&;

void Describe(script::Members<Texture>& c)
{
    c.Property("Width", &Texture::Width);
    c.Property("Height", &Texture::Height);
}
const script::Class<Texture> textures("Texture", Describe);

void Describe(script::Members<Material>& c)
{
    // Reading and writing are overloads of one name in C++. The lambdas choose between them by
    // their arguments and give scripts separate Get and Set names.
    c.Operation("GetFloat", [](Material& m, Name name) { return m.Float(name); });
    c.Operation("SetFloat", [](Material& m, Name name, float value) { m.Float(name, value); });
    c.Operation("GetColor", [](Material& m, Name name) { return m.Color(name); });
    c.Operation("SetColor", [](Material& m, Name name, const Color& value) { m.Color(name, value); });
    c.Operation("GetVector", [](Material& m, Name name) { return m.Vector(name); });
    c.Operation("SetVector", [](Material& m, Name name, const vec4& value) { m.Vector(name, value); });
    c.Operation("GetTexture", [](Material& m, Name name) { return m.Texture(name); });
    c.Operation("SetTexture", [](Material& m, Name name, Texture* value) { m.Texture(name, value); });
    // The same name stands for two overloads, first the getter and then the setter.
    c.Property("MainColor", &Material::MainColor, &Material::MainColor);
    c.Property("MainTexture", &Material::MainTexture, &Material::MainTexture);
}
const script::Class<Material> materials("Material", Describe);

void Describe(script::Members<Renderer>& c)
{
    c.Property("SharedMaterial", &Renderer::SharedMaterial, &Renderer::SharedMaterial);
    // Reading this has an effect: the getter clones all materials of the renderer the first time.
    // SharedMaterial reads without cloning.
    c.Property("Material", &Renderer::Material, &Renderer::Material);
    c.Property("Bounds", &Renderer::Bounds);
    c.Property("IsSeen", &Renderer::IsSeen);
}
// The list of the same name in renderer.cpp is also local to its file, so the two don't clash.
const script::Class<Renderer> renderers("Renderer", Describe);

void Describe(script::Members<Camera>& c)
{
    c.Operation("Main", &Camera::Main);
    c.Operation("WorldToScreen", &Camera::WorldToScreen);
    c.Operation("ScreenToWorld", &Camera::ScreenToWorld);
    c.Operation("ScreenToRay", &Camera::ScreenToRay);
    // These are bound as data members, with no getter or setter of the class in between.
    c.Field("fieldOfView", &Camera::fieldOfView);
    c.Field("background", &Camera::background);
    c.Field("cullingMask", &Camera::cullingMask);
}
const script::Class<Camera> cameras("Camera", Describe);

void Describe(script::Members<Light>& c)
{
    c.Operation("Main", &Light::Main);
    c.Field("color", &Light::color);
    c.Field("intensity", &Light::intensity);
}
const script::Class<Light> lights("Light", Describe);

} // namespace

} // namespace engine
