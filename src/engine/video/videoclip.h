#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/sharedbytes.h"
#include "engine/sound/samples.h"

namespace engine
{

/// The content of an .mp4 file. It stays compressed; players decode it as they go.
struct VideoFile : Counted
{
    /// Reads the file, on any thread. It throws when the file has no pictures that can be decoded.
    explicit VideoFile(Ref<const SharedBytes> content);

    Ref<const SharedBytes> content;
    double seconds = 0;
    Ref<Samples> sound; // null for a silent video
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
