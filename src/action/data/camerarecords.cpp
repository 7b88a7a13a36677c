/*
 * Setting a camera clip's name also looks up its length in the editor, and the colour record
 * describes its three channel gains after the common fields.
 */
#include "action/data/camerarecords.h"

#include "engine/animation/clip.h"
#include "engine/core/fields.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"
#include "script/hook.h"

void ZoActionCameraAnimationData::AniName(std::string name)
{
    mAnimName = std::move(name);
    SetAnimName();
}

void ZoActionCameraAnimationData::SetAnimName()
{
    HOOK_VOID(this);
    const ZoResourceMan* const resources = ZoEngineRoot::ResMgr();
    // Each of these cases leaves AnimLength at its last value.
    if (!ZoEngineRoot::IsEditor() || !resources || mAnimName.empty() || mAnimName == "null")
        return;
    // The cast yields null for an asset of another type, and then the old length stays as well.
    if (const auto clip = engine::Cast<engine::Clip>(resources->GetObjectInResources(mAnimName)))
        AnimLength = clip->Length();
}

void ZoActionPostProcessColorGradingData::Describe(engine::Fields& f)
{
    ZoActionData::Describe(f);
    f("Red", Red);
    f("Green", Green);
    f("Blue", Blue);
}
