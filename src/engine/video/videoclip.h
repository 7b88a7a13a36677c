#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/sharedbytes.h"
#include "engine/sound/samples.h"

namespace engine
{

/// What an .mp4 file holds. It stays packed; players decode it as they go.
struct VideoFile : Counted
{
    /// Any thread. Throws when the file has no pictures that can be decoded.
    explicit VideoFile(Ref<const SharedBytes> content);

    Ref<const SharedBytes> content;
    double seconds = 0;
    Ref<Samples> sound; // none for a silent one
};

class VideoClip : public Asset
{
public:
    explicit VideoClip(Ref<VideoFile> file) : mFile(std::move(file)) {}

    const Ref<VideoFile>& File() const { return mFile; }

protected:
    void Dead() override;

private:
    Ref<VideoFile> mFile;
};

} // namespace engine
