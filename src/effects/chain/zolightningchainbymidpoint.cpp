/*
 * Feeds the values of a chain attack into the midpoint lightning and draws it with one
 * displacement for all axes. Begin sets the values and restarts the arc, while UpdateInfo only
 * stores them for the next SetLine.
 */
#include "effects/chain/zolightningchainbymidpoint.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace
{

const auto midPointRegistered =
    engine::Register<ZoLightningChainByMidPoint>("ZoLightningChainByMidPoint").Base<engine::Component>();

} // namespace

void ZoLightningChainByMidPoint::Begin(const ZoLightningParam& param)
{
    HOOK_VOID(this, param);
    SetParam(param);
    Restart();
}

void ZoLightningChainByMidPoint::UpdateInfo(const ZoLightningParam& param)
{
    HOOK_VOID(this, param);
    SetParam(param);
}

void ZoLightningChainByMidPoint::Describe(engine::Fields& f)
{
    MidPointArc::Describe(f);
    f("Displacement", Displacement);
}

// NoTarget and NoTargetExtendLength are not part of the request, so they keep the values they had.
void ZoLightningChainByMidPoint::SetParam(const ZoLightningParam& param)
{
    HOOK_VOID(this, param);
    StartWidth = param.StartWidth;
    EndWidth = param.EndWidth;
    StepLength = param.StepLength;
    Displacement = param.Displacement;
    SegmentTime = param.SegmentTime;
    StartPos = param.StartPos;
    EndPos = param.EndPos;
}

void ZoLightningChainByMidPoint::SetLine()
{
    HOOK_VOID(this);
    // The one number fills all three axes: 15 becomes (15, 15, 15).
    DrawArc(engine::vec3(Displacement));
}
