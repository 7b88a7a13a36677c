/*
 * Directs a character's actions across layers: a request is resolved to an action, given a bar and
 * handed to the channel of the action's layer, or to a separate channel that plays bars side by
 * side. Update drives the channels, and OnActionChanged makes the active bar of the highest one
 * CurActiveAct. Bars requested before the character has loaded wait in their channels until
 * OnEntityLoaded starts them. Scripts can reset the manager in the middle of a request, so
 * requests compare mResets before they hand a bar over.
 */
#include "action/zologicactionbarman.h"

#include "action/data/zoactionanimationdata.h"
#include "action/data/zoactionmandata.h"
#include "action/zologicactionbarchannel.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineroot.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"

#include <ranges>

// The side-by-side channel is made with the manager and stands apart from mActionChannelArray, so
// loops over that array do not reach it.
ZoLogicActionBarMan::ZoLogicActionBarMan()
    : mMultiPlayChannel(engine::Make<ZoLogicActionBarMultiPlayChannel>(ZoACTIONLAYER::MULTI_PLAY_LAYER, *this))
{
}

ZoLogicActionBarMan::~ZoLogicActionBarMan() = default;

// Skips layers that have no channel yet. OpenChannel fills slots but does not resize the array, so
// a visit that opens a channel leaves the loop valid, and a channel opened further up is still
// visited in the same pass.
template <class Visit>
void ZoLogicActionBarMan::ForEachChannel(Visit visit)
{
    for (const auto& channel : mActionChannelArray) // channels come, but never go
        if (channel.Identity())
            visit(*channel.Identity());
}

ZoLogicActionBarChannel* ZoLogicActionBarMan::FindChannel(ZoACTIONLAYER layer) const
{
    // The cast turns a negative index into a huge one, so one comparison refuses both ends: -1
    // becomes the largest size_t and the result is null.
    const auto index = static_cast<std::size_t>(ZoActionDef::GetIndexOfActionLayer(layer));
    return index < mActionChannelArray.size() ? mActionChannelArray[index].Get() : nullptr;
}

ZoLogicActionBarChannel* ZoLogicActionBarMan::OpenChannel(ZoACTIONLAYER layer)
{
    const auto index = static_cast<std::size_t>(ZoActionDef::GetIndexOfActionLayer(layer));
    // Index 0 is refused like one past the end, so no channel is made in that slot.
    if (index == 0 || index >= mActionChannelArray.size())
        return nullptr;
    if (!mActionChannelArray[index])
        mActionChannelArray[index] = engine::Make<ZoLogicActionBarChannel>(layer, *this);
    return mActionChannelArray[index];
}

ZoActorEntity* ZoLogicActionBarMan::Actor() const
{
    return Parent ? Parent->ActorEntity() : nullptr;
}

// Its life

void ZoLogicActionBarMan::SetEntityModel(ZoEntityModel* model)
{
    HOOK_VOID(this, model);
    // Does not move the load callback. StopListening finds the actor through the current Parent,
    // so it has to run before Parent changes if a callback was added.
    Parent = model;
}

bool ZoLogicActionBarMan::SetData(ZoActionManData* data)
{
    HOOK(this, data);
    // Null is refused and leaves the earlier data in place.
    if (!data)
        return false;
    ActionManData = data;
    // The list is copied first, so the loop does not depend on what SetActionData does to the
    // original.
    if (ZoEngineRoot::IsEditor())
        for (const auto& action : std::vector(data->ActionList))
            NewEditorBar(ZoActionParam()).SetActionData(action, true);
    return true;
}

void ZoLogicActionBarMan::Update(float deltaTime)
{
    HOOK_VOID(this, deltaTime);
    // A pause holds the side-by-side bars too, and leaves ActionChanged for later.
    if (Pause)
        return;
    ForEachChannel([&](ZoLogicActionBarChannel& channel) { channel.Update(deltaTime); });
    // Asked after the loop, so several bars that ended in one frame lead to a single further pick,
    // with their queued successors already started.
    if (ActionChanged)
    {
        OnActionChanged();
        ActionChanged = false;
    }
    mMultiPlayChannel->Update(deltaTime);
}

void ZoLogicActionBarMan::OnReset()
{
    HOOK_VOID(this);
    // Held up until the function ends, so scripts that run while bars stop cannot slip new actions
    // in. mResets goes up as well, for a request that was already under way.
    const ScopedCount closing(mClosing);
    ++mResets;
    ForEachChannel([](ZoLogicActionBarChannel& channel) { channel.OnReset(0); });
    mMultiPlayChannel->OnReset();
    CurActiveAct = nullptr;
}

void ZoLogicActionBarMan::Destroy()
{
    HOOK_VOID(this);
    const ScopedCount closing(mClosing);
    ++mResets;
    // Dropped first, so lookups during the teardown find no action.
    ActionManData = nullptr;
    ForEachChannel([](ZoLogicActionBarChannel& channel) { channel.OnDestroy(); });
    mMultiPlayChannel->OnDestroy();
    CurActiveAct = nullptr;
    // The exchange empties the member before the loop, so GiveBack cannot disturb the iteration.
    for (const Bar& bar : std::exchange(mEditorBars, {}))
        bar->GiveBack();
    searchIndexToRealIndex.clear();
}

void ZoLogicActionBarMan::OnResetClass()
{
    HOOK_VOID(this);
    // The order counts: StopListening reaches the actor through Parent, so Parent is cleared after
    // it.
    Destroy();
    StopListening();
    Parent = nullptr;
    ActionChanged = Pause = false;
}

void ZoLogicActionBarMan::ListenToActor()
{
    // Removing first keeps it at one callback when this is called again for the same actor.
    StopListening();
    if (ZoActorEntity* actor = Actor())
        actor->OnLoadResource += EntityLoadCallback(this, &ZoLogicActionBarMan::OnEntityLoaded);
}

void ZoLogicActionBarMan::StopListening()
{
    if (ZoActorEntity* actor = Actor())
        actor->OnLoadResource -= EntityLoadCallback(this, &ZoLogicActionBarMan::OnEntityLoaded);
}

void ZoLogicActionBarMan::OnEntityLoaded(const ZoEntityMessageParam& message)
{
    HOOK_VOID(this, message);
    // Other load types pass by; the waiting bars need the entity itself.
    if (message.IsLoadType(ZoMODEL_TYPE::ENTITY))
        StartCacheAction();
}

void ZoLogicActionBarMan::StartCacheAction()
{
    HOOK_VOID(this);
    if (!IsClosed())
        ForEachChannel([](ZoLogicActionBarChannel& channel) { channel.StartCacheAction(); });
}

bool ZoLogicActionBarMan::IsEntityLoaded() const
{
    HOOK(this);
    const ZoActorEntity* const actor = Actor();
    // Without an actor this is false, and a channel then puts the bar it is to play into CacheAct.
    return actor && actor->IsLoaded();
}

// Requests

engine::Ref<ZoEntityActionData> ZoLogicActionBarMan::Resolve(ZoActionParam& param) const
{
    // The action of specactNameHashCode goes first, that of actNameHashCode is the fallback. With
    // 9 and 5, a list that has 9 yields that action and actNameHashCode becomes 9; otherwise 5 is
    // looked up. The rewrite matters because the search for a finished bar and the queue check go
    // by actNameHashCode.
    ZoEntityActionData* action =
        param.specactNameHashCode ? GetActionInListByHashCode(param.specactNameHashCode) : nullptr;
    if (!action)
        return GetActionInListByHashCode(param.actNameHashCode);
    param.actNameHashCode = param.specactNameHashCode;
    return action;
}

// Gets a bar, sets the action on it and offers it to handOver, whose true means that the channel
// has taken charge of the bar. Otherwise the bar is given back here, so a refused request does not
// lose it.
template <class HandOver>
bool ZoLogicActionBarMan::Submit(ZoLogicActionBarChannel& channel, ZoEntityActionData& action,
                                 const ZoActionParam& param, HandOver handOver)
{
    const Bar bar = channel.GetActionBar(param, Parent);
    if (bar->SetActionData(&action, true) && handOver(bar))
        return true;
    bar->GiveBack();
    return false;
}

bool ZoLogicActionBarMan::PlayAction(ZoActionParam param)
{
    // Read before the hook, so a reset that a script makes there counts as well.
    const std::uint32_t resets = mResets;
    HOOK(this, param);
    if (IsClosed() || (param.actNameHashCode == 0 && param.specactNameHashCode == 0))
        return false;
    // The reference holds the action even if a script drops ActionManData before the bar has it.
    const engine::Ref<ZoEntityActionData> action = Resolve(param);
    if (!action || resets != mResets)
        return false;
    // These actions run beside others, so CanPlayAction is not asked. The result is true even if
    // no bar could be started.
    if (action->ActionLayer() == ZoACTIONLAYER::MULTI_PLAY_LAYER)
    {
        mMultiPlayChannel->PlayMultiAction(action, param, Parent);
        return true;
    }
    ZoLogicActionBarChannel* const channel = OpenChannel(action->ActionLayer());
    // CanPlayAction comes before a bar is fetched, so a refusal costs none. mResets is compared
    // once more at the handover, since getting the bar and setting its data can run scripts.
    return channel && channel->CanPlayAction(param) &&
           Submit(*channel, *action, param,
                  [&](const Bar& bar) { return resets == mResets && PlayChannelAction(channel, bar, param.restart); });
}

bool ZoLogicActionBarMan::QueueAction(ZoActionParam param)
{
    const std::uint32_t resets = mResets;
    HOOK(this, param);
    // Stricter than PlayAction: a request with just specactNameHashCode set is refused.
    if (IsClosed() || param.actNameHashCode == 0)
        return false;
    const engine::Ref<ZoEntityActionData> action = Resolve(param);
    if (!action)
    {
        const ZoActorEntity* const actor = Actor();
        ZoLogMan::LogMsg({"QueueAction no action of name: ", param.actName, " entity:", actor ? actor->PathName() : "",
                          " guid:", actor ? actor->GUID() : 0});
        return false;
    }
    ZoLogicActionBarChannel* const channel = OpenChannel(action->ActionLayer());
    // Goes by the name that Resolve settled on. The channel repeats the check when it gets the
    // bar, as scripts may have queued others by then.
    return channel && channel->CanAddToQueueAction(param.actNameHashCode) &&
           Submit(*channel, *action, param,
                  [&](const Bar& bar) { return resets == mResets && QueueChannelAction(channel, bar); });
}

bool ZoLogicActionBarMan::PlayChannelAction(ZoLogicActionBarChannel* channel, const Bar& bar, bool restart)
{
    // A count of its own, because the hook here can reset the manager too. On false Submit gives
    // the bar back, so the bar must not be kept anywhere on that path.
    const std::uint32_t resets = mResets;
    HOOK(this, channel, bar, restart);
    return channel && bar && resets == mResets && channel->PlayAction(bar, restart);
}

bool ZoLogicActionBarMan::QueueChannelAction(ZoLogicActionBarChannel* channel, const Bar& bar)
{
    const std::uint32_t resets = mResets;
    HOOK(this, channel, bar);
    return channel && bar && resets == mResets && channel->QueueAction(bar);
}

void ZoLogicActionBarMan::PlayActionOnLoad()
{
    HOOK_VOID(this);
    if (!ActionManData)
        return;
    // Works on a copy of the list, because PlayAction can run scripts that change the data.
    for (const auto& action : std::vector(ActionManData->ActionList))
        for (const auto& record : action->LstData)
            if (const auto* animation = record->As<ZoActionAnimationData>(); animation && animation->isOpenAtEnd)
            {
                // A normalized clip time of 1 asks for the end of the clip, so the action is shown
                // as already done.
                ZoActionParam param(action->ActName());
                param.actNameHashCode = action->ActionNameHashCode();
                param.cliptimeInNormalize = 1;
                PlayAction(std::move(param));
            }
}

void ZoLogicActionBarMan::PauseAction(bool pause)
{
    HOOK_VOID(this, pause);
    Pause = pause;
}

bool ZoLogicActionBarMan::PreLoadData(const std::string& nameEnd, LOAD_ASYNC loadType)
{
    HOOK(this, nameEnd, loadType);
    // The temporary reference keeps the data alive during the call.
    return ActionManData && engine::Ref(ActionManData)->PreLoadData(nameEnd, loadType);
}

bool ZoLogicActionBarMan::PreLoadByBranch(std::int32_t branch, LOADPRIORITY priority, ASSET_STAY_TYPE stayType)
{
    HOOK(this, branch, priority, stayType);
    return true;
}

// Stopping

bool ZoLogicActionBarMan::StopActionByName(std::uint32_t nameHash, bool immediately)
{
    HOOK(this, nameHash, immediately);
    // The same name can stop on several layers, and an idle channel may start its next queued bar.
    // Side-by-side bars are not reached. The result does not tell whether a bar was found.
    ForEachChannel([&](ZoLogicActionBarChannel& channel) { channel.StopAction(nameHash, immediately); });
    return true;
}

void ZoLogicActionBarMan::StopChannelAction(ZoACTIONLAYER layer)
{
    HOOK_VOID(this, layer);
    StopChannelAction(layer, false);
}

void ZoLogicActionBarMan::StopChannelAction(ZoACTIONLAYER layer, bool onlyLoop)
{
    HOOK_VOID(this, layer, onlyLoop);
    // A layer without a channel has nothing to stop, so none is opened for it.
    if (ZoLogicActionBarChannel* channel = FindChannel(layer))
    {
        if (onlyLoop)
            channel->StopAllLoopAction();
        else
            channel->StopAllAction(false);
    }
}

void ZoLogicActionBarMan::StopChannelActionImmediately(ZoACTIONLAYER layer)
{
    HOOK_VOID(this, layer);
    if (ZoLogicActionBarChannel* channel = FindChannel(layer))
        channel->StopAllAction(true);
}

void ZoLogicActionBarMan::StopAllChannelAction(bool immediately)
{
    HOOK_VOID(this, immediately);
    // Waiting bars go too, but not the side-by-side ones, which end by themselves or in OnReset
    // and Destroy.
    ForEachChannel([&](ZoLogicActionBarChannel& channel) { channel.StopAllAction(immediately); });
}

void ZoLogicActionBarMan::StopChannelExceptDeath()
{
    HOOK_VOID(this);
    ForEachChannel(
        [](ZoLogicActionBarChannel& channel)
        {
            // The death layer keeps its active bar and its queue.
            if (channel.Layer != ZoACTIONLAYER::DEATH_LAYER)
                channel.StopAllAction(false);
        });
}

// The current action

ZoLogicActionBar* ZoLogicActionBarMan::GetCurActiveChannelAction() const
{
    HOOK(this);
    // The highest index wins: with active bars in channels 2 and 5, the one in 5 is returned. Bars
    // that wait do not count.
    for (const auto& channel : mActionChannelArray | std::views::reverse) // each layer has one channel
        if (channel && channel->ActiveAct)
            return channel->ActiveAct;
    return nullptr;
}

void ZoLogicActionBarMan::OnActionChanged()
{
    HOOK_VOID(this);
    // A nested call raises mPicks further. If this call took 4 and mPicks is 5 at the check, the
    // later pick stands and this one must not undo it.
    const std::uint32_t pick = ++mPicks;
    const Bar next = GetCurActiveChannelAction();
    if (next == CurActiveAct || pick != mPicks)
        return;
    // CurActiveAct changes before the old bar is told, so scripts that run then see the new one.
    // They may change it again, so next is told just if it is still current.
    if (const Bar last = std::exchange(CurActiveAct, next))
        last->OnActionActived(false);
    if (next && next == CurActiveAct)
        next->OnActionActived(true);
    DoChangeHanger();
    CheckAction();
}

void ZoLogicActionBarMan::DoChangeHanger()
{
    HOOK_VOID(this);
    if (const Bar current = CurActiveAct)
        current->ChangeHanger();
}

void ZoLogicActionBarMan::CheckAction()
{
    HOOK_VOID(this);
    if (ZoActionDef::DebugNoAction)
        return;
    const Bar current = CurActiveAct;
    // With active bars in channels 1, 3 and 5, and 5 current, the order is 1 and 3 for Visible,
    // then 5 by its own check, then 3 and 1 for AnimationQueue. Side-by-side bars come after the
    // channels in both rounds.
    const auto checkOthers = [&](const auto& channels, ZoActionDataType kind)
    {
        for (const auto& channel : channels)
            if (const Bar bar = channel ? channel->ActiveAct : nullptr; bar && bar != current)
                bar->CheckElements(kind);
        const std::vector<Bar>& sideBySide = mMultiPlayChannel->Playing();
        // The size is read anew at each step, because CheckElements may change the list; the
        // temporary Bar holds the one being checked.
        for (std::size_t i = 0; i < sideBySide.size(); ++i)
            Bar(sideBySide[i])->CheckElements(kind);
    };
    // The highest action has the last say in what is hidden, and the first choice of an animation.
    checkOthers(mActionChannelArray, ZoActionDataType::Visible);
    if (current)
        current->CheckAction();
    checkOthers(mActionChannelArray | std::views::reverse, ZoActionDataType::AnimationQueue);
}

// Queries

ZoLogicActionBar* ZoLogicActionBarMan::GetAction(std::uint32_t nameHash) const
{
    HOOK(this, nameHash);
    // Looks from the lowest channel up and at active bars alone, so a queued, waiting or
    // side-by-side bar is not found.
    if (nameHash != 0)
        for (const auto& channel : mActionChannelArray)
            if (channel && channel->IsActionPlaying(nameHash))
                return channel->ActiveAct;
    return nullptr;
}

bool ZoLogicActionBarMan::HasAction(std::uint32_t nameHash) const
{
    HOOK(this, nameHash);
    // Asks the data, not the channels: true means that the action exists, whether it plays or not.
    return GetActionInListByHashCode(nameHash) != nullptr;
}

ZoEntityActionData* ZoLogicActionBarMan::GetActionInListByHashCode(std::uint32_t nameHash) const
{
    HOOK(this, nameHash);
    if (ActionManData)
        return ActionManData->GetActionInListByHashCode(nameHash);
    // Also logged when the call comes from HasAction or Resolve.
    ZoLogMan::LogError({"GetActionInList error: ", nameHash, " entity: ", Parent ? Parent->GetModelPath() : ""});
    return nullptr;
}

ZoEntityActionData* ZoLogicActionBarMan::GetActionByName(const std::string& name) const
{
    HOOK(this, name);
    if (ActionManData)
        return ActionManData->GetActionByName(name);
    ZoLogMan::LogError({"GetActionByName error: ", name, " entity: ", Parent ? Parent->GetModelPath() : ""});
    return nullptr;
}

ZoEntityActionData* ZoLogicActionBarMan::GetActionInListByIndex(std::int32_t index) const
{
    HOOK(this, index);
    // Unlike the lookups by name, this is silent when there is no data.
    return ActionManData ? ActionManData->GetActionInListByIndex(index) : nullptr;
}

float ZoLogicActionBarMan::GetActionLiftTime(const std::string& name) const
{
    HOOK(this, name);
    const ZoEntityActionData* const action = GetActionByName(name);
    // 0 stands for an unknown action as well.
    return action ? action->LiftTime : 0;
}

float ZoLogicActionBarMan::LoopActionClipTime(const std::string& name) const
{
    HOOK(this, name);
    const ZoEntityActionData* const action = GetActionByName(name);
    // An action on the death layer yields 0 even with IsLoop set.
    if (!action || !action->IsLoop || action->ActionLayer() == ZoACTIONLAYER::DEATH_LAYER)
        return 0;
    const auto* const animation = action->GetActionData<ZoActionAnimationData>();
    return animation ? animation->AnimTime : 0;
}

bool ZoLogicActionBarMan::IsMoveActionRun() const
{
    HOOK(this);
    const ZoLogicActionBarChannel* const moves = FindChannel(ZoACTIONLAYER::MOVE_LAYER);
    // A move that is queued or waits for loading does not count as running.
    return moves && moves->ActiveAct;
}

float ZoLogicActionBarMan::MoveLeftTime() const
{
    HOOK(this);
    const ZoLogicActionBarChannel* const moves = FindChannel(ZoACTIONLAYER::MOVE_LAYER);
    return moves && moves->ActiveAct ? Bar(moves->ActiveAct)->GetMoveLeftTime() : 0;
}

const ZoLogicActionBarMultiPlayChannel& ZoLogicActionBarMan::MultiPlayChannel() const
{
    // Needs no null check, as the constructor makes the channel.
    return *mMultiPlayChannel;
}
