#pragma once

#include "engine/core/component.h"
#include "engine/sound/audioclip.h"

namespace engine
{

class Voice;

/// A sound that a source plays in place of a clip, while its owner moves its position on: the sound of a video.
struct SoundTrack : Counted
{
    Ref<Samples> samples;
    double position = 0;
    bool isRunning = false;
};

/// Plays a clip at its node. It keeps its own place in the clip, by real time, and a sound device only makes that
/// heard: every answer is the same without one.
class AudioSource : public Component
{
public:
    AudioSource();
    ~AudioSource() override;

    bool isLooping = false;
    bool isMuted = false;
    bool playsWhenEnabled = false;
    float pitch = 1;        // speed and height of the sound; 0 stands still
    float spatialBlend = 0; // 0 sounds the same everywhere, 1 comes from the node's place
    int priority = 128;     // from 0 to 256; when there are too many sounds, the lowest number is heard first
    // The loudness falls in a straight line between these two distances.
    float minDistance = 10, maxDistance = 30;
    float dopplerLevel = 0; // only kept

    /// The volume, from 0 to 1.
    float Volume() const { return mVolume; }
    void Volume(float volume);

    AudioClip* Clip() const { return mClip; }
    /// Sets the clip. Another clip stops the source.
    void Clip(AudioClip* clip);
    /// Plays a track in place of a clip. It has to be called again when the track's position has jumped.
    void Track(Ref<SoundTrack> track);

    /// The position in the clip, in seconds.
    double Position() const { return mPosition; }
    void Position(double seconds);

    /// Plays from the position. A source that already plays starts again from 0.
    void Play();
    void Stop();
    void Pause();
    void Resume();
    /// Whether the source plays. It also does while its clip loads, and when nobody can hear it.
    bool IsPlaying() const;

    /// How loud the source is at that distance from the ear, before the listener's volume.
    float Loudness(float distance) const;

    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

protected:
    void Dead() override;

private:
    friend class Mixer;

    enum class State
    {
        Stopped,
        Playing,
        Paused
    };

    void Enter(State state);
    /// Moves the position on to a time of the mixer's clock.
    void Advance(double now);
    void HandleEnd();
    float Speed() const;
    /// The samples to be heard now; null for none.
    Samples* Audible() const;
    void Silence();

    Ref<AudioClip> mClip;
    Ref<SoundTrack> mTrack;
    Ref<Voice> mVoice;
    State mState = State::Stopped;
    float mVolume = 1;
    double mPosition = 0;
    double mPositionTime = 0; // when the position was last moved on, by the mixer's clock
};

} // namespace engine
