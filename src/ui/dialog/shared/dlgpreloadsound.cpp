/*
 * Collects the sounds that tweeners below its node name without their folder, requests them and
 * keeps the holds until it is destroyed.
 */
#include "ui/dialog/shared/dlgpreloadsound.h"

#include "foundation/contentlayout.h"
#include "script/hook.h"
#include "ui/anim/tweens/effecttweens.h"

namespace
{

const auto preloadSoundType = engine::Register<DlgPreloadSound>("DlgPreloadSound").Base<engine::Component>();

} // namespace

void DlgPreloadSound::First()
{
    HOOK_VOID(this);
    constexpr auto& FOLDER = ContentLayout::UI_SOUND_PATH_ROOT;
    mSoundPaths.clear();
    for (const TweenFinishSound* const sound : GetNode()->GetAllBelow<TweenFinishSound>(true))
        if (!sound->soundName.empty() && !sound->soundName.starts_with(FOLDER))
            mSoundPaths[FOLDER + sound->soundName];
    // The requests start after the walk, and the map's keys are full paths, so a sound that five
    // tweeners name is asked for once.
    for (auto& [path, hold] : mSoundPaths)
        hold.Request(path, {this, &DlgPreloadSound::OnSoundLoaded});
}

void DlgPreloadSound::OnSoundLoaded(const std::string& name, const engine::Ref<engine::Object>& obj)
{
    HOOK_VOID(this, name, obj);
}

void DlgPreloadSound::Destroyed()
{
    HOOK_VOID(this);
    mSoundPaths.clear();
}
