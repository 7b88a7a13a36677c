#pragma once

#include "devtools/profiler/zoeffectprofileraction.h"

#include <deque>

/// Plays a queue of actions one at a time, for a front end. The front end fills the queue, and each action must call
/// PlayEffect when it has finished. The result file is empty.
class ZoEffectProfilerBehaviour : public engine::Component
{
public:
    using OnUpdate = engine::Callback<void()>;
    using OnFinishedOne = engine::Callback<void(int played)>;
    using OnSaveDataToExcel = engine::Callback<void()>;

    std::deque<engine::Ref<ZoEffectProfilerAction>> mEffectOriLst; // the actions that wait
    OnFinishedOne FinishedOneCallBack;
    OnSaveDataToExcel SaveDataToExcelCallBack;

    void LoadEffects();
    /// Starts the next action that can start. After the last one it writes the file.
    void PlayEffectOnebyOne();
    /// Ends the current action and goes on with the next one.
    void PlayEffect();
    /// The action with this name among those that have played; null when there is none.
    ZoEffectProfilerAction* GetActionInPlayLst(const std::string& name) const;
    /// How many actions wait.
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
    std::vector<engine::Ref<ZoEffectProfilerAction>> mActionQueue; // the actions that have played
    bool mIsFinish = false;
    engine::Ref<ZoEffectProfilerAction> mCurAction;
};
