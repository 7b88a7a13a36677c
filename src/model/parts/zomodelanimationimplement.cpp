/*
 * Checks that a model has an animation record and looks up a clip's data in it by name or by hash;
 * without a record both lookups give null.
 */
#include "model/parts/zomodelanimationimplement.h"

#include "model/data/zoanimationdata.h"
#include "script/hook.h"

bool ZoModelAnimationImplement::Load()
{
    HOOK_OVER(ZoModelImplement::Load(), this);
    const bool hasRecord = GetData<ZoAnimationData>() != nullptr;
    // The state is set before NotifyTypeLoaded, so listeners find the outcome. A missing record is
    // announced too, not only a success.
    State = hasRecord ? MODEL_PART_LOAD_STATE::LOADING_SUCCEED : MODEL_PART_LOAD_STATE::LOADING_DATA_FAILED;
    NotifyTypeLoaded();
    return hasRecord;
}

ZoAnimationStateData* ZoModelAnimationImplement::GetAnimDataByClipName(const std::string& clipName) const
{
    HOOK(this, clipName);
    const auto* const record = GetData<ZoAnimationData>();
    return record ? record->GetAnimStateDataByClipName(clipName) : nullptr;
}

ZoAnimationStateData* ZoModelAnimationImplement::GetAnimDataByClipNameHash(std::uint32_t hash) const
{
    HOOK(this, hash);
    const auto* const record = GetData<ZoAnimationData>();
    return record ? record->GetAnimStateDataByClipNameHash(hash) : nullptr;
}
