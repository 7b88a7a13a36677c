/*
 * Holds the current host and gives the plain answers, which mostly pass the call on to the
 * shaders, the transform or the console.
 */
#include "engine/widgets/widgethost.h"

#include "engine/core/console.h"
#include "engine/core/transform.h"
#include "engine/rendering/assets/shader.h"
#include "engine/widgets/wiveltools.h"

namespace engine
{

namespace
{

WidgetHost plainHost;
WidgetHost* currentHost = &plainHost;

} // namespace

WidgetHost& WidgetHost::Current()
{
    return *currentHost;
}

// The pointer is only borrowed, so a host must outlive its time as the current one.
void WidgetHost::Current(WidgetHost* host)
{
    currentHost = host ? host : &plainHost;
}

Shader* WidgetHost::FindShader(const std::string& name)
{
    return Shader::Find(name);
}

std::unique_ptr<WidgetHost::HeldTexture> WidgetHost::LoadTexture(const std::string&)
{
    // The plain host loads nothing: callers get a holder whose texture they still have to check.
    return std::make_unique<HeldTexture>();
}

void WidgetHost::SetPosition(Transform& transform, const vec3& position)
{
    transform.Position(position);
}

std::string WidgetHost::PathOf(Node* node)
{
    return WivelTools::GetHierarchy(node);
}

void WidgetHost::LogError(const std::string& text)
{
    Console::Error(text);
}

void WidgetHost::LogException(const std::string& text)
{
    Console::Exception(text);
}

} // namespace engine
