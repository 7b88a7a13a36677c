#pragma once

#include "engine/sound/voice.h"

#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

namespace engine
{

/// Where sound comes out, with the thread that feeds its voices. There is one, or none: then the game is silent and
/// runs the same.
class SoundDevice
{
public:
    /// The machine's own; false when it has none.
    static bool Open();
    /// One without speakers and without a thread, whose sound is fetched with Mix.
    static bool OpenLoopback();
    static void Close();
    static SoundDevice* Current() { return sCurrent.get(); }

    ~SoundDevice();

    /// None when all voices are taken.
    Ref<Voice> Start(Voice::Part part, const Voice::Settings& settings);
    void StopAll();
    void Volume(float volume);

    static constexpr int LOOPBACK_RATE = 44100;
    /// The next frames of a loopback device: left and right.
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
