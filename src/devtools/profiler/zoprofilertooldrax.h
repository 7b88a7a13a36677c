#pragma once

#include "engine/core/component.h"

#include <array>
#include <climits>

enum class TEST_MEMORY_TYPE
{
    TEST_MEMORY_NONE = 0,
    TEST_MEMORY_NO_GC = 1,
    TEST_MEMORY_AUTO_GC = 2 // garbage is collected before each measurement
};

/// Measures for the profiler dialog: always the frame rate, and on request either its average or the memory of the
/// scripts. It goes by game time, so at half speed the rate looks twice as high.
class ZoProfilerToolDrax : public engine::Component
{
public:
    static constexpr int STANDARD_MAX_FPS = 60, FPS_STAGE_NUM = 12;

    /// Starts the test of the average frame rate, or stops it. A frame counts as slow when the rate falls below the
    /// threshold.
    void TestAverageFPS(float threshold);
    bool IsFpsTesting() const { return mIsFpsTesting; }
    void ClearFPSInfo();
    void TestMemory(TEST_MEMORY_TYPE type);
    void ClearTestMemoryInfo();

    std::string GetFPSDesc() const;
    std::string GetTestResultInfo();
    /// Copies the text that GetTestResultInfo gave last.
    void CopyTestResultToSystemClipboard() const;

    void EachFrame();
    void CalcFPS(float seconds);
    void CalcMemory(float seconds);

private:
    static constexpr int STAGE_WIDTH = STANDARD_MAX_FPS / FPS_STAGE_NUM;
    static constexpr float mUpdateInterval = 200; // how long the rate is averaged, in milliseconds

    void CountTestFrame(float milliseconds);
    void CloseWindow();
    std::string AverageText() const;
    std::string MemoryText() const;

    // The frames since the rate was worked out last, and that rate
    std::uint64_t mFrameCnt = 0;
    float mLastTimeRec = 0;
    int mFPS = 0;

    // The average test
    bool mIsFpsTesting = false;
    float mAverageFPS = 0, mTotalFPSFrameCnt = 0, mTotalFPSTimeRec = 0;
    int mInputLowFPS = 0;
    float mLowFPSTime = 0; // a frame that takes longer, in seconds, is slow
    int mLowFPSCount = 0;
    float mBeginTimeStamp = 0, mEndTimeStamp = 0;
    int mBeginFrameCount = 0, mEndFrameCount = 0;
    int mFPSMax = 0, mFPSLeast = 0;
    std::array<int, FPS_STAGE_NUM> mFPSStageFrameCount{}, mFPSStageFrameCountMaxValue{};

    // The memory test, in kilobytes
    TEST_MEMORY_TYPE mTestMemoryType = TEST_MEMORY_TYPE::TEST_MEMORY_NONE;
    float mLastMemory = 0, mAddPerSecond = 0, mMemoryMax = 0;
    float mLastTestMemoryRec = 0; // milliseconds

    std::string mTestResultInfo;
};
