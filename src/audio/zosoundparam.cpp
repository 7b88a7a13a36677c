/*
 * Plays, stops, preloads and stores the sound of one record. Playing turns the record into a
 * request of type SOUND_ACTION and hands it to the audio manager; stopping finds the sound again
 * by its path and that same type. One description of the fields names what belongs to the stored
 * record, including the fields that only newer versions have.
 */
#include "audio/zosoundparam.h"

#include "audio/zoaudioman.h"
#include "foundation/recordfields.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"
#include "script/hook.h"

bool ZoSoundParam::PlaySound(const engine::vec3& position) const
{
    std::int32_t id = 0;
    return PlaySound(position, id);
}

bool ZoSoundParam::PlaySound(const engine::vec3& position, std::int32_t& id) const
{
    HOOK(this, position, id);
    // Set before the early returns, so that the caller never reads an old id when nothing plays.
    id = 0;
    ZoAudioMan* const sounds = ZoEngineRoot::SoundMan();
    if (SoundPath.empty() || !sounds)
        return true;
    if (!ZoEngineRoot::ResMgr()->HasAsset(SoundPath))
    {
        ZoLogMan::LogMsg({"hit comp play sound error: ", SoundPath});
        return false;
    }

    ZoAudioParam request(ZO_SOUND_TYPE::SOUND_ACTION);
    request.Loop(Loop);
    request.ResPathName = SoundPath;
    request.Level3D(Is3DLevel ? 1 : 0);
    request.Volume(Volume);
    request.Position = position;
    request.LimitNum(LimitNum);
    request.LimitDuration(LimitDuration);
    // This gets the request only once it is filled in, and before it is played, so it sees the
    // final path and limits.
    sounds->ApplySequenceRange(request);
    id = sounds->PlaySound(request);
    return true;
}

// A sound that doesn't loop is left to end by itself. The type must match the one that PlaySound
// puts into its request.
void ZoSoundParam::StopSound() const
{
    HOOK_VOID(this);
    if (ZoAudioMan* const sounds = ZoEngineRoot::SoundMan(); sounds && Loop)
        sounds->StopSoundByName(SoundPath, ZO_SOUND_TYPE::SOUND_ACTION);
}

void ZoSoundParam::PreLoad(LOADPRIORITY priority, ASSET_STAY_TYPE stayType) const
{
    HOOK_VOID(this, priority, stayType);
    if (ZoResourceMan* const resources = ZoEngineRoot::ResMgr(); resources && !SoundPath.empty())
        resources->PreloadAsset(SoundPath, nullptr, LOADPRIORITY::NORMAL, ASSET_STAY_TYPE::USE_LIFE);
}

void ZoSoundParam::Describe(engine::Fields& f)
{
    f("SoundPath", SoundPath);
    f.Byte("Loop", Loop);
    f("Volume", Volume);
    f("Pitch", Pitch);
    f.Byte("Is3DLevel", Is3DLevel);
    // A record of version 6 skips both limits, so they keep the values they had, which are -1 in a
    // fresh record.
    if (f.Since(7))
    {
        f("LimitNum", LimitNum);
        f("LimitDuration", LimitDuration);
    }
}

bool ZoSoundParam::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version);
}

bool ZoSoundParam::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this);
}

// With null it returns false and leaves this record as it was.
bool ZoSoundParam::CloneData(const ZoSoundParam* other)
{
    HOOK(this, other);
    if (other)
        *this = *other;
    return other != nullptr;
}

// Assigns a fresh record, which brings back the defaults from the header, such as volume 1, 3D on
// and both limits at -1.
void ZoSoundParam::OnResetClass()
{
    HOOK_VOID(this);
    *this = {};
}
