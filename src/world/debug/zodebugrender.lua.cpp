/*
 * Offers the debug line to scripts, so that a script can make one, set its points and call Update
 * to show them.
 */
#include "world/debug/zodebugrender.h"
#include "engine/rendering/renderers/ribbonrenderer.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoDebugRender>& c)
{
    // The name is a default argument in C++, so the call without it is offered separately.
    c.Constructor<>();
    c.Constructor<std::string>();
    c.Field("PosList", &ZoDebugRender::PosList);
    c.Field("Param", &ZoDebugRender::Param);
    c.Field("IndexList", &ZoDebugRender::IndexList);
    c.Field("Color", &ZoDebugRender::Color);
    c.Field("Width", &ZoDebugRender::Width);
    // No setter is given: the renderer comes from CreateLineRender and goes with Destroy.
    c.Property("LineRender", &ZoDebugRender::LineRender);
    c.Operation("CreateLineRender", &ZoDebugRender::CreateLineRender);
    c.Operation("GetShaderName", &ZoDebugRender::GetShaderName);
    c.Operation("SetPoint", &ZoDebugRender::SetPoint);
    c.Operation("ChangeColor", &ZoDebugRender::ChangeColor);
    c.Operation("Update", &ZoDebugRender::Update);
    c.Operation("Destroy", &ZoDebugRender::Destroy);
    c.Operation("IsDebug", &ZoDebugRender::IsDebug);
}
const script::Class<ZoDebugRender> offeredDebugRender("ZoDebugRender", Describe);

} // namespace
