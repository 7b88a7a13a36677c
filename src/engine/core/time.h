#pragma once

#include <cstdint>
#include <ctime>
#include <string>

namespace engine
{

/// The clocks. All but the wall clock and the stopwatch belong to the main thread.
class Time
{
public:
    /// Seconds since the start, never scaled, capped or paused.
    static double Real();
    /// Seconds of this frame: capped and scaled, 0 in the first frame.
    static float Frame() { return sFrame; }
    static float UnscaledFrame() { return sUnscaledFrame; }
    /// Sum of the frame times, since the start and since the last scene switch.
    static double Game() { return sGame; }
    static double SinceSceneLoad() { return sGame - sSceneStart; }
    /// 0 while the start scene wakes, then from 1.
    static int FrameNumber() { return sFrameNumber; }

    static float Scale() { return sScale; }
    /// Kept within 0 to 100; what is no number changes nothing.
    static void Scale(float scale);
    static float FixedStep() { return sFixedStep; }
    static void FixedStep(float seconds) { sFixedStep = seconds; }
    static float LargestFrame() { return sLargestFrame; }
    static void LargestFrame(float seconds) { sLargestFrame = seconds; }
    static float LargestParticleStep() { return sLargestParticleStep; }
    static void LargestParticleStep(float seconds) { sLargestParticleStep = seconds; }

    // Any thread.
    static std::int64_t UtcTicks();   // 100 ns since the year 1
    static std::int64_t UtcSeconds(); // since 1970
    static std::tm Local();
    static std::int64_t Milliseconds(); // monotonic

    /// For tests: the clocks stand until they are set again or moved on.
    static void ByHand(bool on);
    static bool IsByHand();
    static void SetUtcSeconds(double seconds);
    static void Advance(double seconds);

    /// 100 ns steps between the years 1 and 1970.
    static constexpr std::int64_t TICKS_TO_1970 = 621355968000000000;

private:
    friend class Frame;
    friend class Scenes;

    static void Begin(double seconds); // a frame that long

    static inline float sFrame = 0, sUnscaledFrame = 0;
    static inline double sGame = 0, sSceneStart = 0;
    static inline int sFrameNumber = 0;
    static inline float sScale = 1, sFixedStep = 0.02f, sLargestFrame = 0.333f, sLargestParticleStep = 0.03f;
};

} // namespace engine
