#pragma once

#include "engine/assets/asset.h"
#include "engine/sound/samples.h"

namespace engine
{

/// A sound out of an .ogg or .mp3 file. Many sources may play it at once.
class AudioClip : public Asset
{
public:
    enum class LoadState
    {
        Loading,
        Loaded,
        Failed
    };

    /// Without samples the clip is silence of that length.
    explicit AudioClip(double seconds, Ref<engine::Samples> samples = nullptr)
        : mSeconds(seconds), mSamples(std::move(samples))
    {
    }

    /// The length in seconds.
    double Length() const { return mSeconds; }
    const Ref<engine::Samples>& Samples() const { return mSamples; }

    /// Clips out of content are always loaded.
    LoadState state = LoadState::Loaded;

protected:
    void Dead() override;

private:
    double mSeconds;
    Ref<engine::Samples> mSamples;
};

} // namespace engine
