/*
 * Copies the settings of a chain and prepares the line renderer that a beam is drawn with.
 */
#include "effects/chain/chainparams.h"

#include "engine/rendering/renderers/ribbonrenderer.h"
#include "script/hook.h"

void ZoChainParam::SetPos(const engine::vec3& start, const engine::vec3& end)
{
    HOOK_VOID(this, start, end);
    StartPos = start;
    EndPos = end;
}

void ZoChainParam::SetParamInfo(const ZoChainParam& other)
{
    HOOK_VOID(this, other);
    *this = other;
}

// A line renderer that is already there is used again, so a restart restyles the same line and
// adds no second one. Its points are left alone; the caller sets them.
engine::LineRenderer* PrepareBeamLine(engine::Node& node, float startWidth, float endWidth, const engine::Color& start,
                                      const engine::Color& end)
{
    engine::LineRenderer* line = node.Get<engine::LineRenderer>();
    if (!line)
        line = node.Add<engine::LineRenderer>();
    line->shadowCasting = engine::ShadowCasting::Off;
    line->receivesShadows = false;
    line->startColor = start;
    line->endColor = end;
    line->startWidth = startWidth;
    line->endWidth = endWidth;
    return line;
}
