#pragma once

#include <cstdint>
#include <ctime>
#include <string>

namespace engine
{

/// The clocks. Only the main thread may use them, apart from UtcTicks, UtcSeconds, Local and Milliseconds.
class Time
{
public:
    /// The real seconds since the start. They are never scaled, capped or paused.
    static double Real();
    /// The length of this frame in seconds, capped at LargestFrame and scaled; 0 in the first frame.
    static float Frame() { return sFrame; }
    /// The length of this frame in seconds, capped at LargestFrame but not scaled.
    static float UnscaledFrame() { return sUnscaledFrame; }
    /// The sum of all frame times since the start.
    static double Game() { return sGame; }
    /// The sum of all frame times since the last scene change.
    static double SinceSceneLoad() { return sGame - sSceneStart; }
    /// The number of this frame, from 1 on; 0 before the first one.
    static int FrameNumber() { return sFrameNumber; }

    static float Scale() { return sScale; }
    /// Sets how fast game time passes, kept within 0 to 100. NaN changes nothing.
    static void Scale(float scale);
    static float FixedStep() { return sFixedStep; }
    static void FixedStep(float seconds) { sFixedStep = seconds; }
    static float LargestFrame() { return sLargestFrame; }
    static void LargestFrame(float seconds) { sLargestFrame = seconds; }
    static float LargestParticleStep() { return sLargestParticleStep; }
    static void LargestParticleStep(float seconds) { sLargestParticleStep = seconds; }

    // Any thread may call these.
    static std::int64_t UtcTicks();   // steps of 100 ns since the year 1
    static std::int64_t UtcSeconds(); // seconds since 1970
    static std::tm Local();
    static std::int64_t Milliseconds(); // since the start; setting the system's clock doesn't change it

    /// Stops the clocks, which then only change by SetUtcSeconds and Advance. For tests.
    static void ByHand(bool on);
    static bool IsByHand();
    static void SetUtcSeconds(double seconds);
    static void Advance(double seconds);

    /// The steps of 100 ns from the year 1 to 1970.
    static constexpr std::int64_t TICKS_TO_1970 = 621355968000000000;

private:
    friend class Frame;
    friend class Scenes;

    static void Begin(double seconds); // starts a frame of that length

    static inline float sFrame = 0, sUnscaledFrame = 0;
    static inline double sGame = 0, sSceneStart = 0;
    static inline int sFrameNumber = 0;
    static inline float sScale = 1, sFixedStep = 0.02f, sLargestFrame = 0.333f, sLargestParticleStep = 0.03f;
};

} // namespace engine
