/*
 * Plays a UI sound, given by full path or by bare name, in one of two ways. Until the game data is
 * ready, the clip is fetched and played directly; afterwards the sound manager plays it, provided
 * that the asset exists. An empty name or a clip that can't be fetched leads to silence, not to an
 * error.
 */
#include "ui/dialog/shared/uisoundman.h"

#include "audio/zoaudioman.h"
#include "engine/sound/audioclip.h"
#include "engine/widgets/wiveltools.h"
#include "foundation/config/commonutility.h"
#include "foundation/contentlayout.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"

void UISoundMan::PlaySound(const std::string& soundPath)
{
    HOOK_VOID(this, soundPath);
    if (soundPath.empty())
        return;
    constexpr auto& FOLDER = ContentLayout::UI_SOUND_PATH_ROOT;
    const std::string path = soundPath.starts_with(FOLDER) ? soundPath : FOLDER + soundPath;
    ZoResourceMan* const resources = ZoEngineRoot::ResMgr();
    if (!resources || !resources->IsGameDataInit()) // the start's dialogs come before any bundle
    {
        if (const auto clip = engine::Cast<engine::AudioClip>(CommonUtility::GetAsset(path, false)))
            engine::WivelTools::PlaySound(clip);
    }
    else if (ZoAudioMan* const sounds = ZoEngineRoot::SoundMan(); sounds && resources->HasAsset(path))
        sounds->PlaySound(ZO_SOUND_TYPE::SOUND_UI, path);
}
