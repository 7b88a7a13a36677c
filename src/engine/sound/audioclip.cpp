/*
 * Registers the asset kind for .ogg and .mp3 files: the bytes are decoded to a SoundFile, from
 * which the loader takes length and samples for an AudioClip.
 */
#include "engine/sound/audioclip.h"

#include "engine/assets/assetkind.h"
#include "engine/core/type.h"
#include "engine/sound/soundfile.h"

namespace engine
{

namespace
{

Ref<Counted> DecodeAudioClip(const SharedBytes& content)
{
    return Make<SoundFile>(&content);
}

Ref<Object> LoadAudioClip(AssetFile& file)
{
    // The cast holds because this loader is entered together with DecodeAudioClip below.
    const auto& sound = static_cast<const SoundFile&>(*file.Decoded());
    return Make<AudioClip>(sound.seconds, sound.samples);
}

const auto audioClipType = Register<AudioClip>("AudioClip");
const bool soundKind = AssetKind::Enter("sound", {".ogg", ".mp3"}, LoadAudioClip, DecodeAudioClip);

} // namespace

void AudioClip::Dead()
{
    mSamples = nullptr;
    Asset::Dead();
}

} // namespace engine
