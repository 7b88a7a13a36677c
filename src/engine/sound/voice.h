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
        bool isPositioned = false; // comes from a direction, for which it is mixed down to one channel
    };
    struct Settings
    {
        float gain = 1, pitch = 1;
        vec3 direction{0, 0, 1}; // from the ear

        bool operator==(const Settings&) const = default;
    };

    /// Takes over a source of the sound library.
    Voice(unsigned source, Part part, const Settings& settings);

    // The main thread calls these.
    /// Whether the voice still plays this part. The start may be another one.
    bool Plays(const Part& part) const;
    void Set(const Settings& settings);
    /// Ends the voice. Its volume goes down first, so that nothing clicks.
    void Stop();
    /// Lets the voice play to its end by itself.
    void PlayOut();

    // The device calls these.
    /// Decodes more of the sound. `now` is the device's clock in seconds. False once the voice is over.
    bool Feed(double now);
    /// Gives the source and its buffers back to the sound library.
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
    static constexpr std::size_t FADE_IN = 1024; // samples

    void Apply();
    void Refill();
    /// Gives the number of samples, which is smaller than the span only at the end of the sound.
    std::size_t Decode(std::span<std::int16_t> samples);
    int Ask(int property) const;

    const unsigned mSource;
    const Part mPart;
    Settings mSettings;
    std::atomic<State> mState = State::Steered;

    // Only the device's thread uses these.
    std::array<unsigned, PIECES> mBuffers{};
    std::size_t mQueued = 0; // pieces, since the start
    std::unique_ptr<SampleReader> mReader;
    bool mHasEnded = false;
    double mSilentSince = -1;
};

} // namespace engine
