/*
 * Stores, copies and empties the fields that four kinds of model record add to their common base.
 * One Describe per class serves both reading and writing, so its calls fix which fields are stored
 * and in what order. CloneData and ReleaseData let the base class do its part first, and a copy
 * that the base refuses leaves the added fields as they were.
 */
#include "model/data/zomodelrecords.h"

#include "script/hook.h"

void ZoSkeletonData::Describe(engine::Fields& f)
{
    ZoModelCompData::Describe(f);
    // Data of version 38 have no ragdoll path, and the text form leaves it out; in both cases
    // RagdollPath keeps the value it had.
    if (f.Since(39) && !f.Form(TEXT))
        f("RagdollPath", RagdollPath);
}

bool ZoSkeletonData::CloneData(const ZoModelCompData* other)
{
    HOOK_OVER(ZoModelCompData::CloneData(other), this, other);
    if (!ZoModelCompData::CloneData(other))
        return false;
    // The cast is not checked, so other must be a ZoSkeletonData whenever the base accepts it.
    RagdollPath = static_cast<const ZoSkeletonData*>(other)->RagdollPath;
    return true;
}

void ZoSkeletonData::ReleaseData()
{
    HOOK_OVER_VOID(ZoModelCompData::ReleaseData(), this);
    ZoModelCompData::ReleaseData();
    RagdollPath.clear();
}

void ZoAttachData::Describe(engine::Fields& f)
{
    ZoModelCompData::Describe(f);
    f("HangerName", HangerName);
    f("ParentHangPoint", ParentHangPoint);
    f("ChildHangPoint", ChildHangPoint);
    // The reserved space is part of the stored layout, so it has to stay behind the three names.
    f.Reserved(4);
}

bool ZoAttachData::CloneData(const ZoModelCompData* other)
{
    HOOK_OVER(ZoModelCompData::CloneData(other), this, other);
    if (!ZoModelCompData::CloneData(other))
        return false;
    const auto& attachment = static_cast<const ZoAttachData&>(*other);
    HangerName = attachment.HangerName;
    ParentHangPoint = attachment.ParentHangPoint;
    ChildHangPoint = attachment.ChildHangPoint;
    return true;
}

void ZoAttachData::ReleaseData()
{
    HOOK_OVER_VOID(ZoModelCompData::ReleaseData(), this);
    ZoModelCompData::ReleaseData();
    HangerName = ParentHangPoint = ChildHangPoint = "";
    // Set after the base call, so that it is true whatever the base leaves in it.
    CanMulity = true;
}

void ZoNodeData::Describe(engine::Fields& f)
{
    ZoModelCompData::Describe(f);
    f("NodeName", NodeName);
}

bool ZoNodeData::CloneData(const ZoModelCompData* other)
{
    HOOK_OVER(ZoModelCompData::CloneData(other), this, other);
    if (!ZoModelCompData::CloneData(other))
        return false;
    NodeName = static_cast<const ZoNodeData*>(other)->NodeName;
    return true;
}

void ZoNodeData::ReleaseData()
{
    HOOK_OVER_VOID(ZoModelCompData::ReleaseData(), this);
    ZoModelCompData::ReleaseData();
    NodeName.clear();
}

void ZoDynCovData::Describe(engine::Fields& f)
{
    ZoModelCompData::Describe(f);
    f("DynCovName", DynCovName);
}

bool ZoDynCovData::CloneData(const ZoModelCompData* other)
{
    HOOK_OVER(ZoModelCompData::CloneData(other), this, other);
    if (!ZoModelCompData::CloneData(other))
        return false;
    DynCovName = static_cast<const ZoDynCovData*>(other)->DynCovName;
    return true;
}

void ZoDynCovData::ReleaseData()
{
    HOOK_OVER_VOID(ZoModelCompData::ReleaseData(), this);
    ZoModelCompData::ReleaseData();
    DynCovName.clear();
}
