#pragma once

namespace engine
{

class AudioSource;

/// Moves all sources that play on, and gives the device's voices to the most important ones.
class Mixer
{
public:
    /// The mixer's clock: real seconds, without the time for which the application was paused.
    static double Now();

    // The frame calls these.
    /// Moves the sources on early in the frame, and stops those at their end.
    static void Advance();
    /// Sends to the device what the sources play now, after the late callbacks.
    static void Output();
    static void Pause(bool on);

    /// Lets only this source be heard, until it is destroyed or null takes its place.
    static void Solo(AudioSource* source);

    /// The value, kept within 0 to 1. NaN gives 0.
    static float Level(float value) { return value > 0 ? (value < 1 ? value : 1) : 0; }

private:
    friend class AudioSource;

    static void Add(AudioSource& source);
    static void Remove(AudioSource& source);

    struct Candidate;
    static Candidate Weigh(AudioSource& source);
    static void Sound(const Candidate& candidate);
};

} // namespace engine
