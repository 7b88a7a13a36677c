#pragma once

#include "devtools/profiler/framedata.h"
#include "devtools/profiler/zoplayeffectaction.h"
#include "foundation/zorealtime.h"

#include <deque>

/// Plays every effect among the built-in resources, first one copy of it, then two, and so on up to five. The mean
/// frame rate of each run is written into a file: `./play --effect-profiler`.
class ZoEffectProfiler : public engine::Component
{
public:
    using OnUpdate = engine::Event<>;
    /// The frames of each run, in the order in which the runs were first seen.
    using EffectMap = std::vector<std::pair<std::string, std::vector<FrameData>>>;

    static inline EffectMap mEffectMap;

    void LoadEffects();
    /// Starts with the next effect. After the last one it writes the file.
    void PlayEffectOnebyOne();
    /// Ends the run and starts the next one.
    void PlayEffect();
    void Clear();

    void SaveDataToTxt();
    /// The path of the result file, without its extension.
    std::string GetExcelPath() const;
    void Export2Text(ZoEditTextFile& file) const;
    FrameData GetAverageData(const std::vector<FrameData>& frames) const;

    void Created();
    engine::Steps First();
    void EachFrame();
    void Gui();

protected:
    void Dead() override;

private:
    static constexpr int MAX_INSTANCES = 5;

    void StartNextRun();
    void Record();

    OnUpdate mOnUpdate;
    ZoRealtime mRealTime;
    std::deque<engine::Ref<engine::Node>> mTemplates;
    std::deque<engine::Ref<ZoPlayEffectAction>> mActionQueue;
    /// The copies that are shown; nothing between two runs.
    std::optional<std::vector<engine::Ref<engine::Node>>> mCurEffect;
    std::string mCurPath;
    int mCurNum = 0;
    bool mIsFinish = false;
};
