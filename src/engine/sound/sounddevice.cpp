/*
 * Plays voices through OpenAL, either on the default device, fed by a thread of its own, or on a
 * loopback device whose sound Mix returns. Start puts a voice on a list under mLock; Feed works
 * through a copy of that list and takes out the voices that report their end. There is at most one
 * device at a time, and opening another closes the one before it.
 */
#include "engine/sound/sounddevice.h"

#include "engine/sound/audiolistener.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/alext.h>

#include <chrono>

namespace engine
{

// Owns the OpenAL device and its context. Either may be null after a failure, which Use checks
// through the context.
struct SoundDevice::Context
{
    Context(ALCdevice* opened, const ALCint* attributes)
        : device(opened), context(opened ? alcCreateContext(opened, attributes) : nullptr)
    {
    }
    ~Context()
    {
        if (context)
        {
            // A context must not be destroyed while it is current, and a device can be closed only
            // once its contexts are gone.
            alcMakeContextCurrent(nullptr);
            alcDestroyContext(context);
        }
        if (device)
            alcCloseDevice(device);
    }

    ALCdevice* const device;
    ALCcontext* const context;
};

std::unique_ptr<SoundDevice> SoundDevice::sCurrent;

bool SoundDevice::Open()
{
    // The old context's destructor leaves no context current, so it has to run before the new one
    // is made current.
    Close();
    if (!Use(std::make_unique<Context>(alcOpenDevice(nullptr), nullptr)))
        return false;
    // The thread has its own copy of the pointer, because sCurrent is already null while the
    // destructor waits for the thread.
    sCurrent->mThread = std::jthread([device = Current()](std::stop_token stop) { device->Work(stop); });
    return true;
}

bool SoundDevice::OpenLoopback()
{
    Close();
    constexpr ALCint FORMAT[] = {ALC_FORMAT_CHANNELS_SOFT,
                                 ALC_STEREO_SOFT, //
                                 ALC_FORMAT_TYPE_SOFT,
                                 ALC_FLOAT_SOFT, //
                                 ALC_FREQUENCY,
                                 LOOPBACK_RATE,
                                 0};
    return Use(std::make_unique<Context>(alcLoopbackOpenDeviceSOFT(nullptr), FORMAT));
}

bool SoundDevice::Use(std::unique_ptr<Context> context)
{
    if (!context->context || !alcMakeContextCurrent(context->context))
        return false;
    sCurrent.reset(new SoundDevice(std::move(context)));
    return true;
}

void SoundDevice::Close()
{
    sCurrent = nullptr;
}

SoundDevice::SoundDevice(std::unique_ptr<Context> context) : mContext(std::move(context))
{
    alDistanceModel(AL_NONE); // sources work their loudness out themselves
    Volume(AudioListener::Volume());
}

SoundDevice::~SoundDevice()
{
    // Assigning an empty jthread asks the old one to stop and joins it, so nothing feeds the
    // voices while they are closed. The context is still there, as members go after this body.
    mThread = {};
    for (const Ref<Voice>& voice : mVoices)
        voice->Close();
}

Ref<Voice> SoundDevice::Start(Voice::Part part, const Voice::Settings& settings)
{
    ALuint source = 0;
    alGenSources(1, &source);
    // A failed alGenSources leaves the 0 in place.
    if (source == 0)
        return nullptr;
    const Ref<Voice> voice = Make<Voice>(source, std::move(part), settings);
    const std::lock_guard guard(mLock);
    mVoices.push_back(voice);
    // Set under the lock, the flag also covers a voice that comes while the thread is feeding: the
    // next wait sees it and returns at once.
    mHasNewVoice = true;
    mStarted.notify_one();
    return voice;
}

void SoundDevice::StopAll()
{
    const std::lock_guard guard(mLock);
    // The voices stay on the list; Feed is what takes them out.
    for (const Ref<Voice>& voice : mVoices)
        voice->Stop();
}

void SoundDevice::Volume(float volume)
{
    alListenerf(AL_GAIN, volume);
}

void SoundDevice::Work(std::stop_token stop)
{
    using namespace std::chrono;
    const auto start = steady_clock::now();
    while (!stop.stop_requested())
    {
        Feed(duration<double>(steady_clock::now() - start).count());
        std::unique_lock guard(mLock);
        const auto takeNewVoice = [this] { return std::exchange(mHasNewVoice, false); };
        // With no voices the thread sleeps until one starts or a stop is requested; otherwise it
        // feeds again after 15 ms at the latest.
        if (mVoices.empty())
            mStarted.wait(guard, stop, takeNewVoice);
        else
            mStarted.wait_for(guard, stop, milliseconds(15), takeNewVoice);
    }
}

void SoundDevice::Feed(double now)
{
    {
        const std::lock_guard guard(mLock);
        // The copy holds references, so no voice goes away while it is fed, and the frame's thread
        // waits for the lock only briefly, even if reading samples takes long.
        mBeingFed = mVoices;
    }
    for (const Ref<Voice>& voice : mBeingFed)
        if (!voice->Feed(now))
        {
            voice->Close();
            const std::lock_guard guard(mLock);
            std::erase(mVoices, voice);
        }
    // Lets go of finished voices now instead of at the next round.
    mBeingFed.clear();
}

std::vector<vec2> SoundDevice::Mix(int frames)
{
    constexpr int AT_ONCE = 1024;
    std::vector<vec2> mixed(static_cast<std::size_t>(frames));
    for (int done = 0; done < frames; done += AT_ONCE)
    {
        const int count = std::min(AT_ONCE, frames - done);
        // Voices are fed before each block, by a clock that counts rendered frames and not real
        // time. 2500 frames go in blocks of 1024, 1024 and 452.
        Feed(mMixedSeconds);
        alcRenderSamplesSOFT(mContext->device, mixed.data() + done, count);
        mMixedSeconds += static_cast<double>(count) / LOOPBACK_RATE;
    }
    return mixed;
}

} // namespace engine
