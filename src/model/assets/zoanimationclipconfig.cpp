/*
 * Keeps a list of animation clips and finds one by its name with a linear search.
 */
#include "model/assets/zoanimationclipconfig.h"

#include "engine/animation/clip.h"
#include "engine/core/fields.h"
#include "script/hook.h"

namespace
{
const auto clipConfigRegistered = engine::Register<ZoAnimationClipConfig>("ZoAnimationClipConfig");
}

ZoAnimationClipConfig::ZoAnimationClipConfig() = default;
ZoAnimationClipConfig::~ZoAnimationClipConfig() = default;

engine::Clip* ZoAnimationClipConfig::GetAnimationClipByName(const std::string& name) const
{
    HOOK(this, name);
    // Empty places in the list are skipped. Of several clips with the same name the first is
    // given, so their order matters.
    for (engine::Clip* const clip : ClipArray)
        if (clip && clip->Name() == name)
            return clip;
    return nullptr;
}

void ZoAnimationClipConfig::Destroyed()
{
    HOOK_VOID(this);
    ClipArray.clear();
}

void ZoAnimationClipConfig::Describe(engine::Fields& f)
{
    f("ClipArray", ClipArray);
}
