#include "foundation/zotracert.h"

#include "script/hook.h"

void ZoTraceRt::Reset()
{
    HOOK_VOID(this);
    const engine::vec2 uv = hituv;
    *this = ZoTraceRt();
    hituv = uv;
}

void ZoTraceRt::SetTraceRTInfo(double objectid, std::uint32_t hitentity, float hitdist)
{
    HOOK_VOID(this, objectid, hitentity, hitdist);
    if (mIndex < 0 || mIndex >= MOST_OBJECTS)
        return;
    hitobjectID[mIndex] = objectid;
    hitobjectType[mIndex] = hitentity;
    hitobjectDist[mIndex] = hitdist;
    ++mIndex;
}
