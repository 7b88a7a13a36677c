/*
 * Holds the outcome of one trace: Reset fills three parallel lists with zeros, and SetTraceRTInfo
 * writes the same slot in all of them before it moves mIndex on.
 */
#include "foundation/zotracert.h"

#include "script/hook.h"

#include <limits>

void ZoTraceRt::Reset()
{
    HOOK_VOID(this);
    hitPos = engine::vec3(0);
    hitNormal = {0, 1, 0};
    // Starts at the largest float, so that no finite distance compares as farther.
    hitDist = std::numeric_limits<float>::max();
    hitEntity = ESENT_TYPE::ESENT_NONE;
    hitobjectID.assign(MOST_OBJECTS, 0);
    hitobjectDist.assign(MOST_OBJECTS, 0);
    hitobjectType.assign(MOST_OBJECTS, 0);
    StartSolid = false;
    mIndex = 0;
}

void ZoTraceRt::SetTraceRTInfo(double objectid, std::uint32_t hitentity, float hitdist)
{
    HOOK_VOID(this, objectid, hitentity, hitdist);
    if (mIndex >= MOST_OBJECTS || hitobjectID.size() < MOST_OBJECTS || hitobjectDist.size() < MOST_OBJECTS ||
        hitobjectType.size() < MOST_OBJECTS)
        return; // scripts may have put shorter lists there
    hitobjectID[mIndex] = objectid;
    hitobjectType[mIndex] = hitentity;
    hitobjectDist[mIndex] = hitdist;
    ++mIndex;
}
