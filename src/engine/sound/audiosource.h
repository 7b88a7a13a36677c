#pragma once

#include "engine/core/component.h"
#include "engine/sound/audioclip.h"

namespace engine
{

class Voice;

/// Sound that a source plays in place of a clip while somebody else keeps its time: that of a video.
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
    float pitch = 1;        // 0 stands still
    float spatialBlend = 0; // 0 plain, 1 positioned
    int priority = 128;     // when voices are short, 0 gets one first and 256 last
    // Between them the loudness falls in a straight line.
    float minDistance = 10, maxDistance = 30;
    float dopplerLevel = 0; // only kept

    /// 0 to 1.
    float Volume() const { return mVolume; }
    void Volume(float volume);

    AudioClip* Clip() const { return mClip; }
    /// Another clip stops the source.
    void Clip(AudioClip* clip);
    /// Call it again when the track's position has jumped.
    void Track(Ref<SoundTrack> track);

    /// Seconds into the clip.
    double Position() const { return mPosition; }
    void Position(double seconds);

    /// From the position; a source that plays already starts again from 0.
    void Play();
    void Stop();
    void Pause();
    void Resume();
    /// Also while the clip's samples load, and whether or not anything is heard.
    bool IsPlaying() const;

    /// Before the listener's volume, at that distance from the ear.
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
    /// Moves the position on to that time of the mixer's clock.
    void Advance(double now);
    void HandleEnd();
    float Speed() const;
    /// What there is to hear now; null for nothing.
    Samples* Audible() const;
    void Silence();

    Ref<AudioClip> mClip;
    Ref<SoundTrack> mTrack;
    Ref<Voice> mVoice;
    State mState = State::Stopped;
    float mVolume = 1;
    double mPosition = 0;
    double mPositionTime = 0; // by the mixer's clock
};

} // namespace engine
