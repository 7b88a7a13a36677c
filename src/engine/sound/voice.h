#pragma once

#include "engine/core/math.h"
#include "engine/sound/samples.h"

#include <array>
#include <atomic>

namespace engine
{

/// One sound on the device. The main thread steers it; the device's thread decodes it piece by piece, so that no frame
/// waits for that and a long frame leaves no gap.
class Voice : public Counted
{
public:
    struct Part
    {
        Ref<Samples> samples;
        double start = 0; // seconds
        bool isLooping = false;
        bool isPositioned = false; // which mixes it down to one channel
    };
    struct Settings
    {
        float gain = 1, pitch = 1;
        vec3 direction{0, 0, 1}; // from the ear

        bool operator==(const Settings&) const = default;
    };

    /// Takes over one of the device's sources.
    Voice(unsigned source, Part part, const Settings& settings);

    // The main thread.
    /// Whether it still runs, and with that part from whatever start.
    bool Plays(const Part& part) const;
    void Set(const Settings& settings);
    /// Turns it down, which does not click, and then it goes.
    void Stop();
    /// Nobody steers it any more; it goes at its end.
    void PlayOut();

    // The device.
    /// Tops up what is queued; `now` is the device's clock in seconds. False once the voice is over.
    bool Feed(double now);
    /// Gives source and buffers back.
    void Close();

private:
    enum class State
    {
        Steered,
        PlayingOut,
        Stopping,
        Closed
    };
    static constexpr std::size_t PIECES = 5;
    static constexpr std::size_t PIECE_FRAMES = 4096;

    void Apply();
    void Refill();
    /// Fewer samples than fit only at the end.
    std::size_t Decode(std::span<std::int16_t> samples);
    int Ask(int property) const;

    const unsigned mSource;
    const Part mPart;
    Settings mSettings;
    std::atomic<State> mState = State::Steered;

    // The device's own.
    std::array<unsigned, PIECES> mBuffers{};
    std::size_t mQueued = 0; // pieces, since the start
    std::unique_ptr<SampleReader> mReader;
    bool mHasEnded = false;
    double mSilentSince = -1;
};

} // namespace engine
