/*
 * Draws the midpoint lightning with a displacement of its own for each axis, read from its
 * described fields, so that one axis can be kept calm with a zero.
 */
#include "effects/chain/zolightningchainbymidpointdetail.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace
{

const auto detailRegistered =
    engine::Register<ZoLightningChainByMidPointDetail>("ZoLightningChainByMidPointDetail").Base<engine::Component>();

} // namespace

void ZoLightningChainByMidPointDetail::Describe(engine::Fields& f)
{
    MidPointArc::Describe(f);
    f("Displacement", Displacement);
}

void ZoLightningChainByMidPointDetail::SetLine()
{
    HOOK_VOID(this);
    DrawArc(Displacement);
}
