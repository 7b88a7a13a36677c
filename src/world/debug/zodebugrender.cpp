/*
 * Keeps a list of points and hands it to a line renderer on a node of its own. The renderer exists
 * only between CreateLineRender and Destroy; outside that time Update and ChangeColor have no
 * effect, while points can still be changed. Destroy leaves the points and Param in place, so the
 * line can be made again.
 */
#include "world/debug/zodebugrender.h"

#include "engine/rendering/renderers/ribbonrenderer.h"
#include "foundation/nodes/zostelletutil.h"
#include "script/hook.h"

ZoDebugRender::ZoDebugRender(std::string name) : mName(std::move(name)) {}

ZoDebugRender::~ZoDebugRender() = default;

engine::LineRenderer* ZoDebugRender::LineRender() const
{
    return mLineRender;
}

engine::LineRenderer* ZoDebugRender::CreateLineRender()
{
    HOOK(this);
    // Param is read when the line is made, so later changes to it don't show on an existing line.
    if (mLineRender)
        return mLineRender;
    const ZoTerrainDebugParam plain;
    const ZoTerrainDebugParam& look = Param ? *Param : plain;
    auto* line = ZoStelletUtil::NewStellet(mName)->Add<engine::LineRenderer>();
    line->SharedMaterial(engine::Make<engine::Material>(engine::Shader::Find(GetShaderName())));
    line->startColor = line->endColor = look.Color;
    line->startWidth = line->endWidth = look.Width;
    mLineRender = line;
    return line;
}

std::string ZoDebugRender::GetShaderName() const
{
    HOOK(this);
    return Param && !Param->ShaderName.empty() ? Param->ShaderName : "Mobile/Particles/Alpha Blended";
}

void ZoDebugRender::SetPoint(int index, const vec3& pos)
{
    HOOK_VOID(this, index, pos);
    // With three points, number 10 adds the fourth; a negative number is ignored.
    if (index >= static_cast<int>(PosList.size()))
        PosList.push_back(pos);
    else if (index >= 0)
        PosList[index] = pos;
}

void ZoDebugRender::ChangeColor(const engine::Color& color)
{
    HOOK_VOID(this, color);
    if (mLineRender)
        mLineRender->startColor = mLineRender->endColor = color;
}

void ZoDebugRender::Update()
{
    HOOK_VOID(this);
    if (mLineRender)
        mLineRender->Points(PosList);
}

void ZoDebugRender::Destroy()
{
    HOOK_VOID(this);
    if (mLineRender)
        ZoStelletUtil::Destroy(mLineRender->GetNode());
    mLineRender = nullptr;
}

bool ZoDebugRender::IsDebug(std::int32_t tflag, DEBUG_FLAG flag)
{
    HOOK(tflag, flag);
    // With `tflag` 5, AREA_DATA (4) gives 4 and is on; CONVEX_DATA (2) gives 0.
    return (tflag & static_cast<std::int32_t>(flag)) > 0;
}
