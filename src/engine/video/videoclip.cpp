/*
 * Registers .mp4 files as an asset kind and turns their bytes into a VideoFile, which a VideoClip
 * then holds. Reading opens the picture stream just for the length, and makes the sound only where
 * there is some.
 */
#include "engine/video/videoclip.h"

#include "engine/assets/assetkind.h"
#include "engine/core/type.h"
#include "engine/video/moviesound.h"
#include "engine/video/moviestream.h"

namespace engine
{

namespace
{

Ref<Counted> DecodeVideoClip(const SharedBytes& content)
{
    return Make<VideoFile>(&content);
}

Ref<Object> LoadVideoClip(AssetFile& file)
{
    return Make<VideoClip>(Cast<VideoFile>(file.Decoded()));
}

const auto videoClipType = Register<VideoClip>("VideoClip");
const bool videoKind = AssetKind::Enter("video", {".mp4"}, LoadVideoClip, DecodeVideoClip);

} // namespace

VideoFile::VideoFile(Ref<const SharedBytes> bytes) : content(std::move(bytes))
{
    const MovieStream pictures(content, MovieStream::Kind::Pictures);
    seconds = pictures.Seconds();
    // Written as a negation so that NaN is refused too.
    if (!(seconds > 0))
        throw std::runtime_error("the video has no length");
    if (pictures.HasSoundBeside())
        sound = Make<MovieSound>(content);
}

void VideoClip::Dead()
{
    mFile = nullptr;
    Asset::Dead();
}

} // namespace engine
