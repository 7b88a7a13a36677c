#pragma once

#include "engine/assets/sharedbytes.h"
#include "engine/sound/samples.h"

namespace engine
{

/// The first sound track of a video, as stereo.
class MovieSound final : public Samples
{
public:
    explicit MovieSound(Ref<const SharedBytes> content) : Samples(44100, 2), mContent(std::move(content)) {}

    std::unique_ptr<SampleReader> Open(double seconds) const override;

private:
    Ref<const SharedBytes> mContent;
};

} // namespace engine
