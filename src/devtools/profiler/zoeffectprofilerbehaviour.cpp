/*
 * Plays waiting actions one after another. First begins after a delay, and EachFrame drives the
 * current action through mOnUpdate. When the action calls PlayEffect, it is released, put among
 * the played ones and reported, and PlayEffectOnebyOne looks for the next. Once none is left, the
 * game speed is reset and the file is written.
 */
#include "devtools/profiler/zoeffectprofilerbehaviour.h"

#include "devtools/profiler/effectprofiling.h"
#include "diagnostics/zologman.h"
#include "foundation/files/zoedittextfile.h"
#include "frame/zoengineutil.h"

namespace
{

const auto profilerBehaviourType =
    engine::Register<ZoEffectProfilerBehaviour>("ZoEffectProfilerBehaviour").Base<engine::Component>();

} // namespace

// Its life

engine::Steps ZoEffectProfilerBehaviour::First()
{
    co_await engine::Seconds(EffectProfiling::START_DELAY);
    // The queue should be filled by now: when it is empty, the file is written at once.
    PlayEffectOnebyOne();
}

void ZoEffectProfilerBehaviour::EachFrame()
{
    HOOK_VOID(this);
    mOnUpdate();
}

void ZoEffectProfilerBehaviour::Gui()
{
    HOOK_VOID(this);
    EffectProfiling::DrawNotice(mIsFinish);
}

void ZoEffectProfilerBehaviour::Dead()
{
    mOnUpdate = nullptr; // the actions hold it
    mCurAction = nullptr;
    mEffectOriLst.clear();
    mActionQueue.clear();
    FinishedOneCallBack = nullptr;
    SaveDataToExcelCallBack = nullptr;
    Component::Dead();
}

// The actions

void ZoEffectProfilerBehaviour::LoadEffects()
{
    HOOK_VOID(this);
}

void ZoEffectProfilerBehaviour::PlayEffectOnebyOne()
{
    HOOK_VOID(this);
    // Goes past null actions and those that can't begin, until one starts or the queue is empty.
    while (!mEffectOriLst.empty())
    {
        const engine::Ref<ZoEffectProfilerAction> action = std::move(mEffectOriLst.front());
        mEffectOriLst.pop_front();
        if (!action)
        {
            ZoLogMan::LogError("act is null ");
            continue;
        }
        mOnUpdate = {action, &ZoEffectProfilerAction::Tick};
        if (action->Begin())
        {
            mCurAction = action;
            return;
        }
        mOnUpdate = nullptr;
        // An action without an effect counts as played too, but FinishedOneCallBack is not called
        // for it.
        mActionQueue.push_back(action);
    }
    Clear();
    SaveDataToTxt();
}

void ZoEffectProfilerBehaviour::PlayEffect()
{
    HOOK_VOID(this);
    // Taken out first, so that a second call for the same action doesn't release or report it
    // again.
    if (const engine::Ref<ZoEffectProfilerAction> action = std::exchange(mCurAction, nullptr))
    {
        // When the action calls from its Tick, this clears the very callback that is running. The
        // local reference keeps the action alive for the lines below.
        mOnUpdate = nullptr;
        action->Release();
        // A name is kept once. Playing "A", "B" and another "A" reports 1, 2 and 2.
        if (!GetActionInPlayLst(action->FrameData.Path))
            mActionQueue.push_back(action);
        FinishedOneCallBack(static_cast<int>(mActionQueue.size()));
    }
    PlayEffectOnebyOne();
}

ZoEffectProfilerAction* ZoEffectProfilerBehaviour::GetActionInPlayLst(const std::string& name) const
{
    HOOK(this, name);
    for (std::size_t i = 0; i < mActionQueue.size(); ++i)
        if (const engine::Ref<ZoEffectProfilerAction> action = mActionQueue[i]; action->IsProfilerAction(name))
            return action;
    return nullptr;
}

int ZoEffectProfilerBehaviour::GetCount() const
{
    HOOK(this);
    // The action that is playing has already left this queue and isn't counted.
    return static_cast<int>(mEffectOriLst.size());
}

void ZoEffectProfilerBehaviour::Clear()
{
    HOOK_VOID(this);
    // The delay and the timers of the actions run on game time, so a changed speed would otherwise
    // last beyond the profiling.
    ZoEngineUtil::SetTimeScale(1);
}

// The result

void ZoEffectProfilerBehaviour::SaveDataToTxt()
{
    HOOK_VOID(this);
    EffectProfiling::Save(GetExcelPath() + ".txt", [this](ZoEditTextFile& file) { Export2Text(file); });
}

std::string ZoEffectProfilerBehaviour::GetExcelPath() const
{
    HOOK(this);
    return EffectProfiling::Folder() + "effectprofiler";
}

void ZoEffectProfilerBehaviour::Export2Text(ZoEditTextFile& file) const
{
    HOOK_VOID(this, file);
}
