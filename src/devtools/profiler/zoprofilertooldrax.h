#pragma once

#include "engine/core/component.h"

#include <array>
#include <climits>

enum class TEST_MEMORY_TYPE
{
    TEST_MEMORY_NONE = 0,
    TEST_MEMORY_NO_GC = 1,
    TEST_MEMORY_AUTO_GC = 2 // a full collection before each sample
};

/// Measures for the profiler dialog: the frame rate, and one test at a time, of its average or of the scripts' heap.
/// It counts in game time, so half speed doubles the rate.
class ZoProfilerToolDrax : public engine::Component
{
public:
    static constexpr int STANDARD_MAX_FPS = 60, FPS_STAGE_NUM = 12;

    /// Starts the test, or stops the one that runs. Frames below the threshold count as slow.
    void TestAverageFPS(float threshold);
    bool IsFpsTesting() const { return mIsFpsTesting; }
    void ClearFPSInfo();
    void TestMemory(TEST_MEMORY_TYPE type);
    void ClearTestMemoryInfo();

    std::string GetFPSDesc() const;
    std::string GetTestResultInfo();
    /// As it was last asked for.
    void CopyTestResultToSystemClipboard() const;

    void EachFrame();
    void CalcFPS(float seconds);
    void CalcMemory(float seconds);

private:
    static constexpr int STAGE_WIDTH = STANDARD_MAX_FPS / FPS_STAGE_NUM;
    static constexpr float mUpdateInterval = 200; // of a window, in milliseconds

    void CountTestFrame(float milliseconds);
    void CloseWindow();
    std::string AverageText() const;
    std::string MemoryText() const;

    // The running window, and the rate of the last one
    std::uint64_t mFrameCnt = 0;
    float mLastTimeRec = 0;
    int mFPS = 0;

    // The average test
    bool mIsFpsTesting = false;
    float mAverageFPS = 0, mTotalFPSFrameCnt = 0, mTotalFPSTimeRec = 0;
    int mInputLowFPS = 0;
    float mLowFPSTime = 0; // seconds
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
