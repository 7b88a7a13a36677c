/*
 * Keeps one OpenAL source supplied with a short queue of decoded pieces. The steering calls only
 * set source properties or move an atomic state. Feed, called repeatedly by the device's thread,
 * reads that state, takes back played buffers, has Refill decode and queue new ones, and restarts
 * a source that ran dry. Close comes last and ends all use of the source.
 */
#include "engine/sound/voice.h"

#include "engine/core/console.h"

#include <AL/al.h>

namespace engine
{

Voice::Voice(unsigned source, Part part, const Settings& settings)
    : mSource(source), mPart(std::move(part)), mSettings(settings)
{
    alGenBuffers(PIECES, mBuffers.data());
    alSourcei(mSource, AL_SOURCE_RELATIVE, AL_TRUE);
    Apply();
}

bool Voice::Plays(const Part& part) const
{
    return mState == State::Steered && part.samples == mPart.samples && part.isLooping == mPart.isLooping &&
           part.isPositioned == mPart.isPositioned;
}

void Voice::Set(const Settings& settings)
{
    if (std::exchange(mSettings, settings) != settings)
        Apply();
}

void Voice::Apply()
{
    alSourcef(mSource, AL_GAIN, mSettings.gain);
    alSourcef(mSource, AL_PITCH, mSettings.pitch);
    // The device's axes are right-handed.
    alSource3f(mSource, AL_POSITION, mSettings.direction.x, mSettings.direction.y, -mSettings.direction.z);
}

void Voice::Stop()
{
    // The state only moves forward. A failed exchange reloads `state`, so the loop ends when the
    // voice is Stopping, by this call or another, or Closed.
    State state = mState;
    while (state < State::Stopping && !mState.compare_exchange_weak(state, State::Stopping))
        continue;
}

void Voice::PlayOut()
{
    // A loop has no end to play to, so it is stopped instead. The exchange works only from
    // Steered, so an earlier Stop is not undone.
    State steered = State::Steered;
    if (mPart.isLooping)
        Stop();
    else
        mState.compare_exchange_strong(steered, State::PlayingOut);
}

bool Voice::Feed(double now)
{
    constexpr double DYING_AWAY = 0.06; // longer than the device takes to reach a new gain
    const State state = mState;
    if (state == State::Stopping)
    {
        // A negative time means the gain has not been lowered yet. Silenced at 2.00, the voice is
        // kept until 2.06; one that never queued a piece is over at once.
        if (mSilentSince < 0)
        {
            mSilentSince = now;
            alSourcef(mSource, AL_GAIN, 0);
        }
        return mQueued > 0 && now - mSilentSince < DYING_AWAY;
    }

    // Asked first: a source that has run dry counts all its pieces as played, also those queued afterwards.
    const bool isDry = Ask(AL_SOURCE_STATE) != AL_PLAYING;
    std::array<unsigned, PIECES> played;
    alSourceUnqueueBuffers(mSource, Ask(AL_BUFFERS_PROCESSED), played.data());
    Refill();
    const bool hasMore = Ask(AL_BUFFERS_QUEUED) > 0;
    if (isDry && hasMore)
        alSourcePlay(mSource);
    // A steered voice stays alive even after its last piece, until Stop or PlayOut.
    return hasMore || state == State::Steered;
}

void Voice::Refill()
{
    const auto channels = static_cast<std::size_t>(mPart.samples->channels);
    const bool isStereo = channels == 2 && !mPart.isPositioned;
    std::array<std::int16_t, 2 * PIECE_FRAMES> piece;
    // At 44100 Hz a piece lasts about 93 ms, so a full queue bridges nearly half a second without
    // a call.
    for (auto queued = static_cast<std::size_t>(Ask(AL_BUFFERS_QUEUED)); queued < PIECES && !mHasEnded; ++queued)
    {
        std::size_t count = Decode(std::span(piece).first(channels * PIECE_FRAMES));
        mHasEnded = count < channels * PIECE_FRAMES;
        if (count == 0)
            return;
        if (channels == 2 && !isStereo)
        {
            // Mixing down in place works because the write at i never passes the reads at 2i and
            // 2i + 1.
            count /= 2;
            for (std::size_t i = 0; i < count; ++i)
                piece[i] = static_cast<std::int16_t>((piece[2 * i] + piece[2 * i + 1]) / 2);
        }
        if (mQueued == 0 && mPart.start > 0) // the middle of a wave would click
            for (std::size_t i = 0; i < std::min(count, FADE_IN); ++i)
                piece[i] = static_cast<std::int16_t>(piece[i] * static_cast<int>(i) / static_cast<int>(FADE_IN));
        // Buffers come back in the order they were queued, so with fewer than PIECES queued the
        // next one in the ring is free. Piece 7 takes buffer 2.
        const unsigned buffer = mBuffers[mQueued++ % PIECES];
        alBufferData(buffer, isStereo ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, piece.data(),
                     static_cast<ALsizei>(count * sizeof piece[0]), mPart.samples->rate);
        alSourceQueueBuffers(mSource, 1, &buffer);
    }
}

std::size_t Voice::Decode(std::span<std::int16_t> samples)
{
    std::size_t count = 0;
    try
    {
        if (!mReader)
            mReader = mPart.samples->Open(mPart.start);
        count = mReader->Read(samples);
        // A loop goes on from its beginning within the same piece. A sound without samples gives 0
        // here, which ends the loop instead of repeating it forever.
        for (std::size_t more = 1; mPart.isLooping && count < samples.size() && more > 0; count += more)
        {
            mReader = mPart.samples->Open(0);
            more = mReader->Read(samples.subspan(count));
        }
    }
    catch (const std::exception& error)
    {
        // What was decoded before the failure is still returned. The short count makes Refill
        // treat it as the end of the sound.
        Console::Error(std::string("a sound broke off: ") + error.what());
    }
    return count;
}

int Voice::Ask(int property) const
{
    int value = 0;
    alGetSourcei(mSource, property, &value);
    return value;
}

void Voice::Close()
{
    // The source goes before its buffers, because OpenAL refuses to delete a buffer that is still
    // queued on a source.
    mState = State::Closed;
    alDeleteSources(1, &mSource);
    alDeleteBuffers(PIECES, mBuffers.data());
    mReader = nullptr;
}

} // namespace engine
