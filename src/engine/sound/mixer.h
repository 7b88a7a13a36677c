#pragma once

namespace engine
{

class AudioSource;

/// Keeps the time of all sources that play, and shares the device's voices out among them.
class Mixer
{
public:
    /// Real seconds, less those for which the application was paused.
    static double Now();

    // For the frame.
    /// Early: moves the sources on, and ends those that have reached their end.
    static void Advance();
    /// After the late steps: makes heard what they have left.
    static void Output();
    static void Pause(bool on);

    /// Kept within 0 to 1; 0 for what is no number.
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
