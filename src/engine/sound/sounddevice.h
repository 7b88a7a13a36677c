#pragma once

#include "engine/sound/voice.h"

#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

namespace engine
{

/// The machine's sound output, with the thread that feeds its voices. There is one or none; without it the game is
/// silent and otherwise the same.
class SoundDevice
{
public:
    /// Opens the machine's own device. False when it has none.
    static bool Open();
    /// Opens a device without speakers and thread, whose sound is fetched with Mix. For tests.
    static bool OpenLoopback();
    static void Close();
    static SoundDevice* Current() { return sCurrent.get(); }

    ~SoundDevice();

    /// Plays a part of a sound. Null when all voices are taken.
    Ref<Voice> Start(Voice::Part part, const Voice::Settings& settings);
    void StopAll();
    void Volume(float volume);

    static constexpr int LOOPBACK_RATE = 44100;
    /// The next frames of a loopback device, each with left and right.
    std::vector<vec2> Mix(int frames);

private:
    struct Context;

    explicit SoundDevice(std::unique_ptr<Context> context);
    static bool Use(std::unique_ptr<Context> context);
    void Work(std::stop_token stop);
    void Feed(double now);

    static std::unique_ptr<SoundDevice> sCurrent;

    std::unique_ptr<Context> mContext;
    std::mutex mLock; // never held while decoding
    std::condition_variable_any mStarted;
    std::vector<Ref<Voice>> mVoices;
    bool mHasNewVoice = false;
    std::vector<Ref<Voice>> mBeingFed;
    double mMixedSeconds = 0;
    std::jthread mThread;
};

} // namespace engine
