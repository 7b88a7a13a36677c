#pragma once

#include "action/zologicactionbar.h"

class ZoLogicActionBarMan;

/// One layer of a character's actions: the bar that plays, those that follow it, and finished ones for the next play of
/// their action. A bar is in one of these places at most, and in none while it is being stopped.
class ZoLogicActionBarChannel : public engine::Counted
{
public:
    using Bar = engine::Ref<ZoLogicActionBar>;

    static constexpr std::size_t MAX_QUEUED = 3;

    ZoLogicActionBarChannel(ZoACTIONLAYER layer, ZoLogicActionBarMan& parent) : Layer(layer), mParent(parent) {}

    ZoACTIONLAYER Layer;
    Bar ActiveAct;
    std::vector<Bar> QueuedActs;
    Bar CacheAct; // the bar that waits until the character has loaded

    Bar GetActionBar(const ZoActionParam& param, ZoEntityComponent* owner);
    /// A finished bar that has the request's action already, or one from the pool.
    Bar GetActionBarFromCache(const ZoActionParam& param, ZoEntityComponent* owner);
    std::size_t FinishedCount() const { return mCachedActs.size(); }

    bool CanPlayAction(const ZoActionParam& param) const;
    bool IsActionPlaying(std::uint32_t nameHash) const;
    bool CanAddToQueueAction(std::uint32_t nameHash) const;
    bool QueueAction(const Bar& bar);
    /// Plays the bar in place of all that plays or waits. If the same action is playing and is not to restart, that one
    /// goes on instead.
    bool PlayAction(const Bar& bar, bool restart);
    void StartCacheAction();
    void PlayActionOnLoad();
    void Update(float deltaTime);

    /// Stops the action with this name. The next bar of the queue takes its place.
    bool StopAction(std::uint32_t nameHash, bool immediately);
    void StopAllAction(bool immediately);
    /// Stops the active bar if it loops, and removes all bars that wait.
    void StopAllLoopAction();
    /// Stops everything. If the active bar plays the action with this name, the next action may start at the same share
    /// of its time.
    void OnReset(std::uint32_t lastNameHash);
    void ResetCachedAct(bool immediately);
    void ResetActiveAct(std::uint32_t lastNameHash, bool immediately);
    void RemoveQueuedActs();
    void OnActionChanged();
    void OnDestroy();

protected:
    /// Stops the bar and keeps it for the next play.
    void Finish(const Bar& bar, bool immediately);

    // By these a step notices what scripts did in the middle of it.
    std::uint32_t mResets = 0, mDestructions = 0;

private:
    void Keep(const Bar& bar, std::uint32_t destructions);
    void Activate(Bar bar);
    void StartQueuedAct();
    void StopActs(bool activeToo, bool immediately);

    std::vector<Bar> mCachedActs;
    float mLastActNormalize = 0;
    ZoLogicActionBarMan& mParent;
};

/// Runs any number of bars side by side, each to its end.
class ZoLogicActionBarMultiPlayChannel : public ZoLogicActionBarChannel
{
public:
    using ZoLogicActionBarChannel::ZoLogicActionBarChannel;

    const std::vector<Bar>& Playing() const { return actionList; }

    void PlayMultiAction(ZoEntityActionData* action, const ZoActionParam& param, ZoEntityComponent* owner);
    void Update(float deltaTime);
    /// Stops all at once.
    void OnReset();
    void OnDestroy();

private:
    std::vector<Bar> actionList;
};
