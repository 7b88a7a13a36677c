/*
 * Measures the frame rate over short windows and, on request, runs one of two tests: an average
 * rate with its spread over stages, or the memory of the scripts. EachFrame hands the frame time
 * to CalcFPS and CalcMemory; each adds it to its own sum and works out its values once that sum
 * exceeds mUpdateInterval. Starting either test ends the other, because both share
 * mTestResultInfo. GetTestResultInfo builds that text and must run before
 * CopyTestResultToSystemClipboard, which copies it as it stands.
 */
#include "devtools/profiler/zoprofilertooldrax.h"

#include "devtools/overlays/megabytes.h"
#include "devtools/profiler/dlgprofiler.h"
#include "engine/core/time.h"
#include "frame/zoengineutil.h"
#include "frame/zoluamanager.h"
#include "frame/zomainframe.h"

namespace
{

const auto profilerToolType = engine::Register<ZoProfilerToolDrax>("ZoProfilerToolDrax").Base<engine::Component>();

/// The frame rate, rounded up; 0 when no time has passed.
int FramesASecond(float frames, float milliseconds)
{
    // For example, 12 frames in 204 ms give 58.8, which becomes 59.
    return engine::ToInt<int>(std::ceil(frames / milliseconds * 1000));
}

} // namespace

void ZoProfilerToolDrax::EachFrame()
{
    HOOK_VOID(this);
    CalcFPS(engine::Time::Frame());
    CalcMemory(engine::Time::Frame());
}

// The frame rate

void ZoProfilerToolDrax::CalcFPS(float seconds)
{
    HOOK_VOID(this, seconds);
    const float milliseconds = seconds * 1000;
    ++mFrameCnt;
    mLastTimeRec += milliseconds;
    if (mIsFpsTesting)
        CountTestFrame(milliseconds);
    // The window closes on the first frame that takes the sum past 200 ms. At 16 ms a frame that
    // is the 13th, with 208 ms, and the rate is 62.5, rounded up to 63.
    if (mLastTimeRec > mUpdateInterval)
        CloseWindow();
}

// Judges a single frame, while CloseWindow judges the mean of a window. One long frame thus counts
// as slow even if the rate shown hardly moves.
void ZoProfilerToolDrax::CountTestFrame(float milliseconds)
{
    if (milliseconds > mLowFPSTime * 1000)
    {
        ++mLowFPSCount;
        const ZoMainFrame* const frame = ZoMainFrame::Get();
        if (const engine::Ref<DlgProfiler> dialog = frame ? frame->ProfilerUI() : nullptr)
            dialog->PlayWarningTween();
    }
    // Stage 0 takes frames longer than 200 ms, stage 1 those longer than 100 ms, and so on; the
    // last stage takes the rest. A frame of 30 ms passes the limit for 30 FPS (33.3 ms) but not
    // the one for 35 (28.6 ms), so it lands in stage 6, shown as 31-35.
    std::size_t stage = 0;
    while (stage + 1 < FPS_STAGE_NUM && !(milliseconds > 1000 / static_cast<float>((stage + 1) * STAGE_WIDTH)))
        ++stage;
    ++mFPSStageFrameCount[stage];
}

void ZoProfilerToolDrax::CloseWindow()
{
    const auto frames = static_cast<float>(std::exchange(mFrameCnt, 0));
    const float milliseconds = std::exchange(mLastTimeRec, 0.0f);
    mFPS = FramesASecond(frames, milliseconds);
    if (!mIsFpsTesting)
        return;
    // The totals grow by whole windows, so frames of a window still open when the test stops are
    // not part of the average.
    mTotalFPSFrameCnt += frames;
    mTotalFPSTimeRec += milliseconds;
    mFPSMax = std::max(mFPSMax, mFPS);
    mFPSLeast = std::min(mFPSLeast, mFPS);
    // Rates 1 to 5 belong to stage 0 and 56 to 60 to stage 11. The clamp puts faster rates into
    // stage 11 as well, which keeps the index inside the array.
    const auto stage = static_cast<std::size_t>(std::clamp((mFPS - 1) / STAGE_WIDTH, 0, FPS_STAGE_NUM - 1));
    mFPSStageFrameCountMaxValue[stage] = std::max(mFPSStageFrameCountMaxValue[stage], mFPS);
}

void ZoProfilerToolDrax::TestAverageFPS(float threshold)
{
    HOOK_VOID(this, threshold);
    mTestResultInfo.clear();
    ClearTestMemoryInfo();
    const auto now = static_cast<float>(engine::Time::Game());
    if (std::exchange(mIsFpsTesting, false))
    {
        // A value other than 0 also tells GetTestResultInfo that a finished test is there to show.
        // It stays until ClearFPSInfo.
        mAverageFPS = static_cast<float>(FramesASecond(mTotalFPSFrameCnt, mTotalFPSTimeRec));
        mEndFrameCount = engine::Time::FrameNumber();
        mEndTimeStamp = now;
        return;
    }
    // Must come before the assignments below, because it resets the flag, the slow limit and the
    // start values that they set.
    ClearFPSInfo();
    mIsFpsTesting = true;
    mInputLowFPS = engine::ToInt<int>(threshold);
    // A threshold of 30 makes every frame slow that takes longer than a thirtieth of a second.
    mLowFPSTime = 1 / threshold;
    mBeginFrameCount = engine::Time::FrameNumber();
    mBeginTimeStamp = now;
    mFPSStageFrameCount = mFPSStageFrameCountMaxValue = {};
}

void ZoProfilerToolDrax::ClearFPSInfo()
{
    HOOK_VOID(this);
    mIsFpsTesting = false;
    // The stage arrays are not reset here; TestAverageFPS empties them when a test starts.
    mAverageFPS = mTotalFPSFrameCnt = mTotalFPSTimeRec = mLowFPSTime = mBeginTimeStamp = mEndTimeStamp = 0;
    mLowFPSCount = mBeginFrameCount = mEndFrameCount = mFPSMax = 0;
    // Starts at the top so that the first window of a test sets the minimum.
    mFPSLeast = INT_MAX;
}

// The scripts' heap

void ZoProfilerToolDrax::TestMemory(TEST_MEMORY_TYPE type)
{
    HOOK_VOID(this, type);
    mTestMemoryType = type;
    mTestResultInfo.clear();
    // Switching the memory test off leaves a frame rate test and its results alone.
    if (type == TEST_MEMORY_TYPE::TEST_MEMORY_NONE)
        return;
    ClearFPSInfo();
    mLastTestMemoryRec = mMemoryMax = mLastMemory = mAddPerSecond = 0;
}

void ZoProfilerToolDrax::ClearTestMemoryInfo()
{
    HOOK_VOID(this);
    mTestMemoryType = TEST_MEMORY_TYPE::TEST_MEMORY_NONE;
}

void ZoProfilerToolDrax::CalcMemory(float seconds)
{
    HOOK_VOID(this, seconds);
    // The sum grows inside the condition, and only while a memory test runs, since the first half
    // ends the check otherwise.
    if (mTestMemoryType == TEST_MEMORY_TYPE::TEST_MEMORY_NONE ||
        !((mLastTestMemoryRec += seconds * 1000) > mUpdateInterval))
        return;
    // In seconds, and above 0.2 because of the check before, so the division below never meets a
    // zero.
    const float window = std::exchange(mLastTestMemoryRec, 0.0f) / 1000;
    ZoLuaManager* const scripts = ZoLuaManager::Get();
    if (!scripts)
        return;
    if (mTestMemoryType == TEST_MEMORY_TYPE::TEST_MEMORY_AUTO_GC)
        scripts->LuaGC();
    const float memory = scripts->GetLuaMemory();
    // A rise from 1000 to 1050 KB within 0.25 s gives 200 KB/s. The value is negative when the
    // memory has shrunk.
    mAddPerSecond = (memory - std::exchange(mLastMemory, memory)) / window;
    mMemoryMax = std::max(mMemoryMax, memory);
}

// Texts

std::string ZoProfilerToolDrax::GetFPSDesc() const
{
    HOOK(this);
    return "当前FPS: " + engine::Text(mFPS);
}

std::string ZoProfilerToolDrax::GetTestResultInfo()
{
    HOOK(this);
    if (mTestMemoryType != TEST_MEMORY_TYPE::TEST_MEMORY_NONE)
        return mTestResultInfo = MemoryText();
    if (mAverageFPS != 0)
        return mTestResultInfo = AverageText();
    const float seconds = static_cast<float>(engine::Time::Game()) - mBeginTimeStamp;
    return mTestResultInfo = mIsFpsTesting ? engine::Format("当前记录时长: {0:F3}s", {seconds}) : "";
}

std::string ZoProfilerToolDrax::AverageText() const
{
    const int frames = mEndFrameCount - mBeginFrameCount;
    // A test that starts and stops within the same frame has no frames, and then each share is 0.
    const auto percent = [frames](int count)
    { return frames == 0 ? 0 : static_cast<float>(count) / static_cast<float>(frames) * 100; };

    std::string text =
        engine::Format("记录时长: {0:F3}s\n平均FPS: {1}\n统计总帧数: {2}\n最低FPS:{3}, 最高FPS:{4}\n"
                       "每{5}帧分为1段，每段占比:\n",
                       {mEndTimeStamp - mBeginTimeStamp, mAverageFPS, frames, mFPSLeast, mFPSMax, STAGE_WIDTH});
    for (std::size_t i = 0; i < FPS_STAGE_NUM; ++i)
        text += engine::Format("{0}:({1}-{2}) {3:F3}% Max:{4}  ",
                               {i + 1, i * STAGE_WIDTH + 1, (i + 1) * STAGE_WIDTH, percent(mFPSStageFrameCount[i]),
                                mFPSStageFrameCountMaxValue[i]});
    return text + engine::Format("\n\n低于{0}FPS的帧数:{1}, 占比:{2:F3}%",
                                 {mInputLowFPS, mLowFPSCount, percent(mLowFPSCount)});
}

std::string ZoProfilerToolDrax::MemoryText() const
{
    const bool collects = mTestMemoryType == TEST_MEMORY_TYPE::TEST_MEMORY_AUTO_GC;
    return engine::Format("{0}\n当前内存: {1}MB\n内存峰值：{2}MB\n内存增速：{3} MB/s",
                          {collects ? "Lua内存(调用GC):" : "Lua内存(不调用GC):", Megabytes(mLastMemory),
                           Megabytes(mMemoryMax), Megabytes(mAddPerSecond)});
}

void ZoProfilerToolDrax::CopyTestResultToSystemClipboard() const
{
    HOOK_VOID(this);
    ZoEngineUtil::CopyTextToSystemClipboard(mTestResultInfo);
}
