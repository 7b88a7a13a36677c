/*
 * Passes requests to play, queue, preload, stop and query actions on to the action player that
 * belongs to the actor's model. Playing and stopping go through HeldActions, which holds actor,
 * model and player until the request ends; the queries ask ActionMan() directly. PlayAction and
 * QueueAction also need a loaded actor that is in use, whereas stopping needs just a player.
 * Without a player a request has no effect, and those with a result report false, 0 or no text.
 */
#include "entity/zoactorentity.h"

#include "action/zologicactionbarchannel.h"
#include "action/zologicactionbarman.h"
#include "engine/core/enumname.h"
#include "engine/services/text.h"
#include "frame/zoengineutil.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"

namespace
{

/// Holds the player of an actor's actions, and all that it points to, while a request runs: a script that is called
/// meanwhile may give the actor back.
class HeldActions
{
public:
    // Takes the references in the order of declaration, so the actor, declared first, is let go
    // last. The player is null for an actor without a model, so the object has to be tested before
    // -> is used.
    explicit HeldActions(ZoActorEntity& actor) : mActor(&actor), mModel(actor.Model()), mPlayer(actor.ActionMan()) {}

    explicit operator bool() const { return mPlayer != nullptr; }
    ZoLogicActionBarMan* operator->() const { return mPlayer; }

private:
    engine::Ref<ZoActorEntity> mActor;
    engine::Ref<ZoEntityModel> mModel;
    engine::Ref<ZoLogicActionBarMan> mPlayer;
};

std::string ActionLayerLabel(ZoACTIONLAYER layer)
{
    return std::string(ZoActionDef::ActionLayerType.Of(engine::EnumName(layer)));
}

} // namespace

ZoLogicActionBarMan* ZoActorEntity::ActionMan() const
{
    return mModel ? mModel->ActionBarMan() : nullptr;
}

// Playing

bool ZoActorEntity::CanPlayAction() const
{
    HOOK(this);
    return mModel && IsLoaded() && InUse; // an actor in its pool starts none
}

void ZoActorEntity::PreparePlayAction(ZoActionParam& param) const
{
    HOOK_VOID(this, param);
    // Overwrites the level that the caller put into param, so it has to run before param is moved
    // into the player.
    param.SetEffectLv(GetEffectLvForPlay());
}

bool ZoActorEntity::PlayAction(ZoActionParam param)
{
    HOOK(this, param);
    if (!CanPlayAction())
        return false;
    PreparePlayAction(param);
    const HeldActions player(*this);
    // InUse is asked a second time because a script may have run since CanPlayAction and returned
    // the actor to its pool. The held references keep the objects alive, but they don't make the
    // actor fit to play.
    return player && InUse && player->PlayAction(std::move(param));
}

bool ZoActorEntity::QueueAction(ZoActionParam param)
{
    HOOK(this, param);
    // In the bind pose there is no animation to wait for, so the action starts at once. PlayAction
    // makes its own checks and sets the effect level itself.
    if (IsInBindPose())
        return PlayAction(std::move(param));
    if (!CanPlayAction())
        return false;
    PreparePlayAction(param);
    const HeldActions player(*this);
    return player && InUse && player->QueueAction(std::move(param));
}

void ZoActorEntity::PlayAnimationOnLoad()
{
    HOOK_VOID(this);
    // CanPlayAction isn't asked, so this doesn't depend on IsLoaded().
    if (const HeldActions player{*this}; player && InUse)
        player->PlayActionOnLoad();
}

bool ZoActorEntity::ResetActionAnimSpeed(std::uint32_t actnamehashcode, float speed)
{
    HOOK(this, actnamehashcode, speed);
    const HeldActions player(*this);
    // The Ref keeps the bar alive through ResetSpeed even if the player lets go of it meanwhile. A
    // hash without a bar ends in false.
    const engine::Ref bar = player ? player->GetAction(actnamehashcode) : nullptr;
    return bar && bar->ResetSpeed(speed);
}

bool ZoActorEntity::PreLoadAction(const std::string& actionname, LOAD_ASYNC loadtype)
{
    HOOK(this, actionname, loadtype);
    const HeldActions player(*this);
    // Needs neither InUse nor a finished load, so an actor can preload actions before it may play
    // them.
    return player && player->PreLoadData(actionname, loadtype);
}

bool ZoActorEntity::PreLoadActionByBranch(std::int32_t branch, LOADPRIORITY priority, ASSET_STAY_TYPE staytype)
{
    HOOK(this, branch, priority, staytype);
    return ActionMan() && ActionMan()->PreLoadByBranch(branch, priority, staytype);
}

// Stopping

bool ZoActorEntity::StopActionByNameHashCode(std::uint32_t actnamehashcode, bool immediately)
{
    HOOK(this, actnamehashcode, immediately);
    const HeldActions player(*this);
    // InUse isn't asked here or in the stops below, so an actor that has just gone out of use can
    // still be stopped.
    return player && player->StopActionByName(actnamehashcode, immediately);
}

bool ZoActorEntity::StopActionByName(const std::string& actname)
{
    HOOK(this, actname);
    // This version fixes immediately to false; a caller who needs true has to hash the name and
    // use the version above.
    return StopActionByNameHashCode(ZoEngineUtil::GetStringHashCode(actname), false);
}

void ZoActorEntity::StopChannelActionImmediately(ZoACTIONLAYER layer)
{
    HOOK_VOID(this, layer);
    if (const HeldActions player{*this})
        player->StopChannelActionImmediately(layer);
}

void ZoActorEntity::StopChannelAction(ZoACTIONLAYER layer)
{
    HOOK_VOID(this, layer);
    if (const HeldActions player{*this})
        player->StopChannelAction(layer);
}

void ZoActorEntity::StopChannelAction(ZoACTIONLAYER layer, bool onlyStopLoopAction)
{
    HOOK_VOID(this, layer, onlyStopLoopAction);
    if (const HeldActions player{*this})
        player->StopChannelAction(layer, onlyStopLoopAction);
}

void ZoActorEntity::StopAllChannelAction(bool immediately)
{
    HOOK_VOID(this, immediately);
    if (const HeldActions player{*this})
        player->StopAllChannelAction(immediately);
}

void ZoActorEntity::StopChannelExceptDeath()
{
    HOOK_VOID(this);
    if (const HeldActions player{*this})
        player->StopChannelExceptDeath();
}

// Queries

bool ZoActorEntity::IsActionPlaying(std::uint32_t actnamehashcode) const
{
    HOOK(this, actnamehashcode);
    const ZoLogicActionBar* const bar = ActionMan() ? ActionMan()->GetAction(actnamehashcode) : nullptr;
    // A bar can still be found after its life is over, so finding one isn't enough to call the
    // action playing.
    return bar && !bar->LifeOver();
}

bool ZoActorEntity::HasAction(std::uint32_t actnamehashcode) const
{
    HOOK(this, actnamehashcode);
    return ActionMan() && ActionMan()->HasAction(actnamehashcode);
}

float ZoActorEntity::GetMoveLeftTime() const
{
    HOOK(this);
    return ActionMan() ? ActionMan()->MoveLeftTime() : 0;
}

float ZoActorEntity::GetActionLiftTime(const std::string& actName) const
{
    HOOK(this, actName);
    return ActionMan() ? ActionMan()->GetActionLiftTime(actName) : 0;
}

float ZoActorEntity::LoopActionClipTime(const std::string& actName) const
{
    HOOK(this, actName);
    return ActionMan() ? ActionMan()->LoopActionClipTime(actName) : 0;
}

std::string ZoActorEntity::GetActionInfo(int& lineNum) const
{
    HOOK(this, lineNum);
    const bool loaded = IsLoaded();
    // An actor that isn't loaded reports one line with empty text. A loaded one starts at 0 and
    // counts the lines added below.
    lineNum = loaded ? 0 : 1;
    std::string text;
    if (!loaded || !ActionMan())
        return text;
    for (const auto& channel : ActionMan()->GetActionChannelMap())
    {
        // A channel without an active action is left out, together with whatever it has queued.
        if (!channel || !channel->ActiveAct)
            continue;
        text += "layer: " + ActionLayerLabel(channel->Layer) + "(" + engine::EnumName(channel->Layer) +
                "), cur action: " + channel->ActiveAct->ActionData()->ActName();
        // Queued actions join their channel's line: a channel that plays one action and has two
        // waiting adds 1 to lineNum, not 3.
        for (const auto& queued : channel->QueuedActs)
            text += " queue action: " + queued->ActionData()->ActName();
        text += '\n';
        ++lineNum;
    }
    return text;
}

std::string ZoActorEntity::GetActiveActionInfo() const
{
    HOOK(this);
    const ZoLogicActionBar* const bar = IsLoaded() && ActionMan() ? ActionMan()->GetCurActiveChannelAction() : nullptr;
    // A bar without data is treated like no bar, since the data is dereferenced below.
    if (!bar || !bar->ActionData())
        return "";
    const ZoEntityActionData& action = *bar->ActionData();
    return ActionLayerLabel(action.ActionLayer()) + "-" + action.ActName() + " loop=" + engine::Text(action.IsLoop);
}
