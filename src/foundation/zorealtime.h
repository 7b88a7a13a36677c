#pragma once

#include <cstdint>

/// A clock that is moved on once a frame and counts the frames of each half second, for the effect profiler. All else
/// uses engine::Time.
class ZoRealtime
{
public:
    void Start();
    void Update();

    /// Frames per second, counted over the last whole half second.
    float FPS() const { return mFPS; }
    /// Seconds between the last two updates, by the game's time scale.
    float DeltaTime() const { return deltaTime; }
    float MilliDeltaTime() const { return deltaTime * 1000; }
    /// Seconds since the start of the program.
    float RealTime() const { return realTime; }

private:
    float realTime = 0, deltaTime = 0;
    float mUpdateInterval = 0.5f;
    float mLastTimeRec = 0;
    std::int32_t mFrameCnt = 0;
    float mFPS = 0;
};
