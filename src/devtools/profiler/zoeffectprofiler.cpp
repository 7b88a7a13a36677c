/*
 * Measures the frame rate while growing numbers of copies of each effect play. Created collects
 * the effects and First starts after a delay; PlayEffectOnebyOne then queues the runs of one
 * effect. A run that ends calls PlayEffect, which removes its copies and starts the next run or
 * the next effect, until none is left and the file is written. Meanwhile EachFrame ticks the runs
 * and files a sample under the path of the current one.
 */
#include "devtools/profiler/zoeffectprofiler.h"

#include "devtools/profiler/effectprofiling.h"
#include "diagnostics/zologman.h"
#include "effects/zoeffectsetting.h"
#include "engine/assets/assets.h"
#include "engine/assets/resources.h"
#include "engine/core/application.h"
#include "foundation/files/zoedittextfile.h"
#include "foundation/nodes/zostelletutil.h"

using engine::Ref;

namespace
{

const auto effectProfilerType = engine::Register<ZoEffectProfiler>("ZoEffectProfiler").Base<engine::Component>();

} // namespace

// Its life

void ZoEffectProfiler::Created()
{
    HOOK_VOID(this);
    engine::Application::screenSleep = -1;
    mRealTime.Start();
    // An empty list, so EachFrame records nothing until the first run has put its copies here.
    mCurEffect.emplace();
    // The map is static and outlives the component; without this the results of an earlier
    // profiler would be mixed in.
    mEffectMap.clear();
    LoadEffects();
}

engine::Steps ZoEffectProfiler::First()
{
    co_await engine::Seconds(EffectProfiling::START_DELAY);
    PlayEffectOnebyOne();
}

void ZoEffectProfiler::EachFrame()
{
    HOOK_VOID(this);
    // This may end a run and start the next, so Record files the sample under the run that is
    // shown by then.
    mOnUpdate();
    mRealTime.Update();
    if (mCurEffect && !mCurEffect->empty())
        Record();
}

void ZoEffectProfiler::Gui()
{
    HOOK_VOID(this);
    EffectProfiling::DrawNotice(mIsFinish);
}

void ZoEffectProfiler::Dead()
{
    mOnUpdate.Clear(); // the runs hold it
    mActionQueue.clear();
    mTemplates.clear();
    Component::Dead();
}

// The runs

void ZoEffectProfiler::LoadEffects()
{
    HOOK_VOID(this);
    for (const Ref<engine::Node>& effect : engine::Resources::LoadAll<engine::Node>("Effect/"))
        if (effect->Get<ZoEffectSetting>())
            mTemplates.push_back(effect);
}

void ZoEffectProfiler::PlayEffectOnebyOne()
{
    HOOK_VOID(this);
    // Without a single effect the file is still written, with a count of 0.
    if (mTemplates.empty())
    {
        Clear();
        return SaveDataToTxt();
    }
    const Ref<engine::Node> effect = std::move(mTemplates.front());
    mTemplates.pop_front();
    const ZoPlayEffectAction::OnFinish goOn{this, &ZoEffectProfiler::PlayEffect};
    for (int num = 1; num <= MAX_INSTANCES; ++num)
    {
        const auto run = engine::Make<ZoPlayEffectAction>(num, effect, GetNode(), goOn);
        // The runs of the effect are all ticked from now on, but a run can't finish before Play
        // has set its flag and put its timer back to 0.
        mOnUpdate += {run, &ZoPlayEffectAction::Tick};
        mActionQueue.push_back(run);
    }
    StartNextRun();
}

void ZoEffectProfiler::PlayEffect()
{
    HOOK_VOID(this);
    // The old copies go before new ones come, so that the copies of two runs are not mixed.
    Clear();
    if (mActionQueue.empty())
        PlayEffectOnebyOne();
    else
        StartNextRun();
}

void ZoEffectProfiler::StartNextRun()
{
    // The queue must not be empty here; both callers make sure of that.
    const Ref<ZoPlayEffectAction> run = std::move(mActionQueue.front());
    mActionQueue.pop_front();
    mCurPath = run->Key();
    mCurNum = run->Num();
    mCurEffect = run->Play();
}

void ZoEffectProfiler::Record()
{
    // From the end, where the running one nearly always stands.
    const auto known =
        std::ranges::find(mEffectMap.rbegin(), mEffectMap.rend(), mCurPath, &EffectMap::value_type::first);
    // A new path gets its entry at the end. Effects with the same name share their entries,
    // because the path is made of the name and the number of copies.
    auto& [path, frames] =
        known != mEffectMap.rend() ? *known : mEffectMap.emplace_back(mCurPath, std::vector<FrameData>());
    frames.push_back({.Path = path, .Fps = mRealTime.FPS(), .Num = mCurNum});
}

void ZoEffectProfiler::Clear()
{
    HOOK_VOID(this);
    // Leaves nothing behind, so EachFrame stops recording and a second call returns at once. That
    // happens after the last run, where PlayEffect and PlayEffectOnebyOne both clear.
    const auto instances = std::exchange(mCurEffect, std::nullopt);
    if (!instances)
        return;
    for (const Ref<engine::Node>& instance : *instances)
        ZoStelletUtil::Destroy(instance);
    ZoLogMan::LogError({"release effect ", mCurPath});
    // Comes after the copies are destroyed, since they use assets that may now be free.
    engine::Assets::UnloadUnused();
}

// The result

std::string ZoEffectProfiler::GetExcelPath() const
{
    HOOK(this);
    return EffectProfiling::Folder() + "result";
}

void ZoEffectProfiler::SaveDataToTxt()
{
    HOOK_VOID(this);
    if (EffectProfiling::Save(GetExcelPath() + ".txt", [this](ZoEditTextFile& file) { Export2Text(file); }))
        mIsFinish = true;
}

void ZoEffectProfiler::Export2Text(ZoEditTextFile& file) const
{
    HOOK_VOID(this, file);
    // Counts runs, not effects: three effects with different names, whose copies were all
    // recorded, give 15.
    file.SaveValueLine("Count", mEffectMap.size());
    for (std::size_t i = 0; i < mEffectMap.size(); ++i)
        GetAverageData(mEffectMap[i].second).EditSave(file);
}

FrameData ZoEffectProfiler::GetAverageData(const std::vector<FrameData>& frames) const
{
    HOOK(this, frames);
    if (frames.empty())
        return {};
    FrameData mean{.Path = frames.back().Path, .Num = frames.back().Num};
    for (const FrameData& frame : frames)
    {
        mean.DrawCalls += frame.DrawCalls;
        mean.Verts += frame.Verts;
        mean.Triangles += frame.Triangles;
        mean.Fps += frame.Fps;
        // Memory keeps its highest value, while the other numbers are averaged: frames with 60 and
        // 30 FPS give 45.
        mean.Memory = std::max(mean.Memory, frame.Memory);
    }
    // Can't be 0 after the test above. As an int it keeps the whole-number divisions signed.
    const int count = static_cast<int>(frames.size());
    mean.DrawCalls /= count;
    mean.Verts /= count;
    mean.Triangles /= count;
    mean.Fps /= static_cast<float>(count);
    mean.Memory /= 1024;
    return mean;
}
