#pragma once

#include "devtools/profiler/zoeffectprofileraction.h"

#include <deque>

/// Plays a queue of actions one at a time, for a front end that fills the queue and gives each action `PlayEffect` to
/// finish with. Its result file is empty.
class ZoEffectProfilerBehaviour : public engine::Component
{
public:
    using OnUpdate = engine::Callback<void()>;
    using OnFinishedOne = engine::Callback<void(int played)>;
    using OnSaveDataToExcel = engine::Callback<void()>;

    std::deque<engine::Ref<ZoEffectProfilerAction>> mEffectOriLst; // those that wait
    OnFinishedOne FinishedOneCallBack;
    OnSaveDataToExcel SaveDataToExcelCallBack;

    void LoadEffects();
    /// Begins the next action that can; after the last one it writes the file.
    void PlayEffectOnebyOne();
    /// Ends the current action, and goes on.
    void PlayEffect();
    /// Among the played ones.
    ZoEffectProfilerAction* GetActionInPlayLst(const std::string& name) const;
    /// Of those that wait.
    int GetCount() const;
    void Clear();

    void SaveDataToTxt();
    std::string GetExcelPath() const;
    void Export2Text(ZoEditTextFile& file) const;

    engine::Steps First();
    void EachFrame();
    void Gui();

protected:
    void Dead() override;

private:
    OnUpdate mOnUpdate;
    std::vector<engine::Ref<ZoEffectProfilerAction>> mActionQueue; // the played ones
    bool mIsFinish = false;
    engine::Ref<ZoEffectProfilerAction> mCurAction;
};
