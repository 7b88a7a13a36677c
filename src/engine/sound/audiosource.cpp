/*
 * Keeps a source's state and its position in a clip, which follows the mixer's clock and not what
 * the device has played. The state changes only in Enter, which also adds the source to the
 * mixer's list or takes it out, so it is on that list just while it is Playing. The mixer calls
 * Advance on listed sources, and later reads Audible, Loudness and the position to give them
 * voices or silence them.
 */
#include "engine/sound/audiosource.h"

#include "engine/core/fields.h"
#include "engine/sound/mixer.h"
#include "engine/sound/voice.h"

#include <cmath>

namespace engine
{

namespace
{

const auto audioSourceType = Register<AudioSource>("AudioSource");

} // namespace

AudioSource::AudioSource() = default;

AudioSource::~AudioSource()
{
    // The mixer's list holds raw pointers, so the source has to leave it before it is gone.
    Stop();
}

void AudioSource::Volume(float volume)
{
    mVolume = Mixer::Level(volume);
}

void AudioSource::Clip(AudioClip* clip)
{
    if (clip == mClip.Identity())
        return;
    Stop();
    mClip = clip;
}

void AudioSource::Track(Ref<SoundTrack> track)
{
    // Without a voice, the mixer starts a new one at the track's position on its next output,
    // which is how a jump gets heard.
    Silence();
    mTrack = std::move(track);
}

void AudioSource::Position(double seconds)
{
    if (!mClip)
        return;
    Silence();
    mPosition = seconds > 0 ? std::min(seconds, mClip->Length()) : 0;
    // Otherwise the next Advance would also add the time that passed before the jump.
    mPositionTime = Mixer::Now();
    if (mState == State::Playing)
        HandleEnd();
}

void AudioSource::Play()
{
    if (!IsActiveAndEnabled() || (!mClip && !mTrack))
        return;
    // Stop sets the position to 0. A paused source skips this and keeps its position, which is
    // what lets Resume call Play.
    if (mState == State::Playing)
        Stop();
    Enter(State::Playing);
    // The position may have been set to the clip's end while the source stood still.
    HandleEnd();
}

void AudioSource::Stop()
{
    Enter(State::Stopped);
    mPosition = 0;
}

void AudioSource::Pause()
{
    if (mState == State::Playing)
        Enter(State::Paused);
}

void AudioSource::Resume()
{
    if (mState == State::Paused)
        Play();
}

bool AudioSource::IsPlaying() const
{
    return mState == State::Playing && (mClip ? mClip->state != AudioClip::LoadState::Failed : mTrack != nullptr);
}

void AudioSource::Enter(State state)
{
    if (state == mState)
        return;
    if (mState == State::Playing)
        Mixer::Remove(*this);
    mState = state;
    Silence();
    if (state != State::Playing)
        return;
    mPositionTime = Mixer::Now();
    Mixer::Add(*this);
}

void AudioSource::Advance(double now)
{
    // The time is taken over even when a return follows, so time spent loading is not added to the
    // position later.
    const double passed = std::max(now - std::exchange(mPositionTime, now), 0.0);
    if (!IsPlaying())
        return Stop();
    if (!mClip || mClip->state == AudioClip::LoadState::Loading)
        return;
    mPosition += passed * Speed();
    HandleEnd();
}

void AudioSource::HandleEnd()
{
    if (!mClip || mPosition < mClip->Length())
        return;
    if (isLooping)
    {
        // Keeps what ran past the end: 10.5 s in a clip of 4 s goes on at 2.5 s. With a length of
        // 0, fmod would give NaN.
        mPosition = mClip->Length() > 0 ? std::fmod(mPosition, mClip->Length()) : 0;
        return;
    }
    if (mVoice) // the device is a little behind, so it plays the rest
        std::exchange(mVoice, nullptr)->PlayOut();
    // The voice has been let go by now, so the Silence within Enter does not cut it off.
    Stop();
}

float AudioSource::Speed() const
{
    constexpr float FASTEST = 1e6f;
    // A negative or NaN pitch gives 0. The cap matters for an infinite one, which times 0 passed
    // seconds would make the position NaN.
    return pitch > 0 ? std::min(pitch, FASTEST) : 0;
}

Samples* AudioSource::Audible() const
{
    if (mClip)
        return mClip->state == AudioClip::LoadState::Loaded && Speed() > 0 ? mClip->Samples().Get() : nullptr;
    return mTrack && mTrack->isRunning ? mTrack->samples.Get() : nullptr;
}

void AudioSource::Silence()
{
    if (mVoice)
        std::exchange(mVoice, nullptr)->Stop();
}

float AudioSource::Loudness(float distance) const
{
    if (isMuted)
        return 0;
    // With distances 10 and 30, a source at 20 gets 0.5; a spatialBlend of 0.5 then lifts that to
    // 0.75 of the volume. The middle case needs maxDistance above minDistance, or it would divide
    // by 0.
    const float near = distance <= minDistance ? 1
                       : maxDistance > minDistance
                           ? Mixer::Level((maxDistance - distance) / (maxDistance - minDistance))
                           : 0;
    return mVolume * std::lerp(1.0f, near, Mixer::Level(spatialBlend));
}

void AudioSource::Enabled()
{
    if (playsWhenEnabled)
        Play();
}

void AudioSource::Disabled()
{
    Stop();
}

void AudioSource::Describe(Fields& f)
{
    f("clip", mClip);
    f("volume", mVolume);
    f("loop", isLooping);
    f("mute", isMuted);
    f("playWhenEnabled", playsWhenEnabled);
    f("pitch", pitch);
    f("spatialBlend", spatialBlend);
    f("priority", priority);
    f("minDistance", minDistance);
    f("maxDistance", maxDistance);
    f("dopplerLevel", dopplerLevel);
    // The field is described directly, past the setter, so its range is enforced again here.
    Volume(mVolume);
}

void AudioSource::Dead()
{
    Stop();
    mClip = nullptr;
    mTrack = nullptr;
    Component::Dead();
}

} // namespace engine
