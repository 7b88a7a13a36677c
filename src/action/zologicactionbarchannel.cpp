/*
 * Runs one layer of actions: a request gets a finished bar or one from the pool, and the bar then
 * plays, queues or waits until the character has loaded. Update moves the active bar on and starts
 * the next queued one when the place is free. Stopped bars go through Finish into mCachedActs,
 * ready for the next request, until OnDestroy gives them back. Hooks and bar calls can run scripts
 * that change the channel midway, so a bar leaves its place before it is stopped, and mResets and
 * mDestructions are compared before one is stored.
 */
#include "action/zologicactionbarchannel.h"

#include "action/zologicactionbarman.h"
#include "diagnostics/zologman.h"
#include "engine/core/enumname.h"
#include "entity/zodraxhelperutil.h"
#include "script/hook.h"

namespace
{

// Moves the bar out before the erase, so the caller holds it while the others close up in their
// order. The place must not be end().
ZoLogicActionBarChannel::Bar TakeBarOut(std::vector<ZoLogicActionBarChannel::Bar>& bars,
                                        std::vector<ZoLogicActionBarChannel::Bar>::iterator place)
{
    ZoLogicActionBarChannel::Bar bar = std::move(*place);
    bars.erase(place);
    return bar;
}

} // namespace

// Bars

ZoLogicActionBarChannel::Bar ZoLogicActionBarChannel::GetActionBar(const ZoActionParam& param, ZoEntityComponent* owner)
{
    HOOK(this, param, owner);
    return GetActionBarFromCache(param, owner);
}

ZoLogicActionBarChannel::Bar ZoLogicActionBarChannel::GetActionBarFromCache(const ZoActionParam& param,
                                                                            ZoEntityComponent* owner)
{
    HOOK(this, param, owner);
    // A busy bar is passed over even if its action matches, and so is one without action data.
    const auto finished = std::ranges::find_if(mCachedActs,
                                               [&](const Bar& bar)
                                               {
                                                   const ZoEntityActionData* action = bar->ActionData();
                                                   return !bar->IsBusy() && action &&
                                                          action->ActionNameHashCode() == param.actNameHashCode;
                                               });
    Bar bar = finished == mCachedActs.end() ? ZoDraxHelperUtil::GetActionBarClass() : TakeBarOut(mCachedActs, finished);
    bar->SetParam(param, owner);
    return bar;
}

void ZoLogicActionBarChannel::Finish(const Bar& bar, bool immediately)
{
    // Taken before Reset, since scripts that run in it may destroy the channel.
    const std::uint32_t destructions = mDestructions;
    bar->Reset(immediately);
    Keep(bar, destructions);
    if (!mParent.IsClosed())
        mParent.CheckAction(); // the stop may have ended an animation that is the current action's by now
}

void ZoLogicActionBarChannel::Keep(const Bar& bar, std::uint32_t destructions)
{
    // If destructions was 2 when the stop began and OnDestroy ran meanwhile, mDestructions is 3,
    // and the bar must not land in a cache that has just been emptied.
    if (destructions == mDestructions)
        mCachedActs.push_back(bar);
    else // its model has gone meanwhile
        bar->GiveBack();
}

// Requests

bool ZoLogicActionBarChannel::CanPlayAction(const ZoActionParam& param) const
{
    HOOK(this, param);
    // The extra Bar holds a reference during the call, in case a script clears ActiveAct. An idle
    // channel accepts the request; bars that wait have no say.
    return !ActiveAct || Bar(ActiveAct)->CanPlayAction(param);
}

bool ZoLogicActionBarChannel::IsActionPlaying(std::uint32_t nameHash) const
{
    HOOK(this, nameHash);
    return ActiveAct && Bar(ActiveAct)->IsActionBar(nameHash);
}

bool ZoLogicActionBarChannel::CanAddToQueueAction(std::uint32_t nameHash) const
{
    HOOK(this, nameHash);
    if (QueuedActs.size() >= MAX_QUEUED)
        return false;
    // Compares with the last in the queue, not with earlier ones or the active bar: after A and B,
    // another A may follow but another B may not.
    if (QueuedActs.empty() || !Bar(QueuedActs.back())->IsActionBar(nameHash))
        return true;
    ZoLogMan::LogError({"Do not queue the same action more than once! channel: ", engine::EnumName(Layer)});
    return false;
}

// On false the bar still belongs to the caller, who has to give it back. On true it waits for
// StartQueuedAct, even in an idle channel.
bool ZoLogicActionBarChannel::QueueAction(const Bar& bar)
{
    const std::uint32_t resets = mResets;
    HOOK(this, bar);
    // mResets is compared last, after the calls that may run scripts: a bar requested before a
    // reset must not turn up in the queue after it.
    if (!bar || !bar->ActionData() || !CanAddToQueueAction(bar->ActionData()->ActionNameHashCode()) ||
        resets != mResets)
        return false;
    QueuedActs.push_back(bar);
    return true;
}

// True means the bar is taken care of, be it active, waiting, kept or given back; false leaves it
// with the caller.
bool ZoLogicActionBarChannel::PlayAction(const Bar& bar, bool restart)
{
    const std::uint32_t resets = mResets, destructions = mDestructions;
    HOOK(this, bar, restart);
    if (!bar || !bar->ActionData())
        return false;
    if (!restart && IsActionPlaying(bar->ActionData()->ActionNameHashCode()))
    {
        bar->GiveBack();
        return true;
    }

    const std::uint32_t last = bar->Param().lastactNameHashCode;
    // A reset that came in through a hook has done this work already, so one reset is expected by
    // now either way.
    if (resets == mResets)
        OnReset(last);
    const bool loaded = mParent.IsEntityLoaded();
    // The exchange uses the share up, so it serves one bar. While the character loads, it is left
    // for the PlayAction that StartCacheAction makes later.
    if (loaded && last != 0 && mLastActNormalize != 0)
        bar->SetActClipTimeInNormalize(std::exchange(mLastActNormalize, 0));

    // With resets at 7, the reset above makes 8. A script that plays another bar during it makes
    // 9, and this older request then goes to the cache.
    if (mResets != resets + 1 || ActiveAct) // a script played another one or gave the character back; that came later
        Keep(bar, destructions);
    else if (loaded)
        Activate(bar);
    else
        CacheAct = bar;
    return true;
}

void ZoLogicActionBarChannel::Activate(Bar bar)
{
    // Set before Start, so that whatever Start sets off finds the bar in its place.
    ActiveAct = bar;
    bar->Start();
}

void ZoLogicActionBarChannel::StartQueuedAct()
{
    if (!ActiveAct && !QueuedActs.empty() && !mParent.IsClosed())
        Activate(TakeBarOut(QueuedActs, QueuedActs.begin()));
}

void ZoLogicActionBarChannel::StartCacheAction()
{
    HOOK_VOID(this);
    // Emptied first: PlayAction resets the channel, which would otherwise stop the very bar it is
    // about to play.
    if (CacheAct)
        PlayAction(std::exchange(CacheAct, nullptr), false);
}

void ZoLogicActionBarChannel::PlayActionOnLoad()
{
    HOOK_VOID(this);
}

void ZoLogicActionBarChannel::Update(float deltaTime)
{
    HOOK_VOID(this, deltaTime);
    if (const Bar bar = ActiveAct)
    {
        bar->Update(deltaTime);
        // The comparison keeps a bar that was replaced during its own Update from ending its
        // successor.
        if (bar->LifeOver() && ActiveAct == bar)
        {
            ResetActiveAct(0, false);
            // ResetActiveAct has reported the change already, but before a queued bar could start.
            // The flag makes the manager pick again later in its Update.
            mParent.ActionChanged = true;
        }
    }
    StartQueuedAct();
}

// Stopping

bool ZoLogicActionBarChannel::StopAction(std::uint32_t nameHash, bool immediately)
{
    HOOK(this, nameHash, immediately);
    if (nameHash == 0)
        return false;
    if (CacheAct && Bar(CacheAct)->IsActionBar(nameHash))
    {
        ResetCachedAct(immediately);
        OnActionChanged();
        return true;
    }
    if (IsActionPlaying(nameHash))
        ResetActiveAct(0, immediately);
    // Runs even if no bar had this name. Queued bars with the name stay.
    StartQueuedAct();
    return true;
}

void ZoLogicActionBarChannel::StopAllAction(bool immediately)
{
    HOOK_VOID(this, immediately);
    StopActs(true, immediately);
}

void ZoLogicActionBarChannel::StopAllLoopAction()
{
    HOOK_VOID(this);
    StopActs(ActiveAct && Bar(ActiveAct)->IsLoop(), false);
}

void ZoLogicActionBarChannel::StopActs(bool activeToo, bool immediately)
{
    if (CacheAct)
    {
        ResetCachedAct(immediately);
        OnActionChanged();
    }
    if (activeToo)
        ResetActiveAct(0, immediately);
    RemoveQueuedActs();
}

void ZoLogicActionBarChannel::OnReset(std::uint32_t lastNameHash)
{
    ++mResets; // also when a script stands for the rest
    HOOK_VOID(this, lastNameHash);
    ResetCachedAct(false);
    ResetActiveAct(lastNameHash, true);
    RemoveQueuedActs();
}

void ZoLogicActionBarChannel::ResetCachedAct(bool immediately)
{
    HOOK_VOID(this, immediately);
    if (CacheAct)
        Finish(std::exchange(CacheAct, nullptr), immediately);
}

void ZoLogicActionBarChannel::ResetActiveAct(std::uint32_t lastNameHash, bool immediately)
{
    HOOK_VOID(this, lastNameHash, immediately);
    const Bar bar = std::exchange(ActiveAct, nullptr);
    // Returns before mLastActNormalize is written, so a saved share survives while a bar waits for
    // loading.
    if (!bar)
        return;
    mLastActNormalize = lastNameHash != 0 && bar->IsActionBar(lastNameHash) ? bar->GetActionLocalTimePercent() : 0;
    Finish(bar, immediately);
    OnActionChanged();
}

void ZoLogicActionBarChannel::RemoveQueuedActs()
{
    HOOK_VOID(this);
    // With A and B queued and C added while A stops, the loop takes A and B and leaves C.
    for (std::size_t left = QueuedActs.size(); left > 0 && !QueuedActs.empty(); --left) // not what is queued meanwhile
        Finish(TakeBarOut(QueuedActs, QueuedActs.begin()), false);
}

void ZoLogicActionBarChannel::OnActionChanged()
{
    HOOK_VOID(this);
    mParent.OnActionChanged();
}

void ZoLogicActionBarChannel::OnDestroy()
{
    HOOK_VOID(this);
    // The reset moves bars into mCachedActs under the old count; the raised count then turns away
    // bars whose stop is still under way, and the cache is emptied last.
    OnReset(0);
    ++mDestructions;
    mLastActNormalize = 0;
    for (const Bar& bar : std::exchange(mCachedActs, {}))
        bar->GiveBack();
}

// Side by side

void ZoLogicActionBarMultiPlayChannel::PlayMultiAction(ZoEntityActionData* action, const ZoActionParam& param,
                                                       ZoEntityComponent* owner)
{
    const std::uint32_t resets = mResets;
    HOOK_VOID(this, action, param, owner);
    const Bar bar = GetActionBar(param, owner);
    if (!bar->SetActionData(action, true) || resets != mResets)
        return bar->GiveBack();
    actionList.push_back(bar);
    bar->Start();
}

void ZoLogicActionBarMultiPlayChannel::Update(float deltaTime)
{
    HOOK_OVER_VOID(ZoLogicActionBarChannel::Update(deltaTime), this, deltaTime);
    // Backwards, so erasing the current bar shifts none still to come. If 3 bars are reset during
    // the first step, i becomes 1, the size is 0 and the pass ends.
    for (std::size_t i = actionList.size(); i-- > 0 && i < actionList.size();)
    {
        const Bar bar = actionList[i];
        bar->Update(deltaTime);
        // The erase finds nothing if a script has taken the bar out already, so it is not finished
        // twice.
        if (bar->LifeOver() && std::erase(actionList, bar) > 0)
            Finish(bar, false);
    }
}

void ZoLogicActionBarMultiPlayChannel::OnReset()
{
    ++mResets;
    HOOK_VOID(this);
    // Runs until the list is empty, so bars added during the stops go too.
    while (!actionList.empty())
        Finish(TakeBarOut(actionList, actionList.begin()), true);
}

void ZoLogicActionBarMultiPlayChannel::OnDestroy()
{
    HOOK_OVER_VOID(ZoLogicActionBarChannel::OnDestroy(), this);
    // Finish puts these bars into the cache, so this comes before the base class empties it.
    OnReset();
    ZoLogicActionBarChannel::OnDestroy();
}
