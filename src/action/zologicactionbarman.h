#pragma once

#include "action/zoactiondef.h"
#include "action/zoactionparam.h"
#include "engine/core/counted.h"
#include "entity/recyclable.h"
#include "resources/loadtypes.h"

#include <array>

class ZoActionManData;
class ZoActorEntity;
class ZoEntityActionData;
class ZoEntityModel;
class ZoLogicActionBar;
class ZoLogicActionBarChannel;
class ZoLogicActionBarMultiPlayChannel;
struct ZoEntityMessageParam;

/// A character's action player. It plays the actions of its model, each on the channel of its layer. Elements may end
/// in scripts that ask for more or give the character back, so whoever calls it holds it.
class ZoLogicActionBarMan : public engine::Counted, public Recyclable
{
public:
    using Bar = engine::Ref<ZoLogicActionBar>;
    /// The channels by the index of their layer. Each is made when its layer is first asked for.
    using Channels = std::array<engine::Ref<ZoLogicActionBarChannel>, 15>;

    ZoLogicActionBarMan();
    ~ZoLogicActionBarMan() override;

    ZoEntityModel* Parent = nullptr;
    engine::Ref<ZoActionManData> ActionManData;
    Bar CurActiveAct;           // the active bar of the highest layer
    bool ActionChanged = false; // a bar has ended in this frame
    bool Pause = false;

    // For the model.
    void SetEntityModel(ZoEntityModel* model);
    bool SetData(ZoActionManData* data);
    void Update(float deltaTime);
    /// Stops everything at once.
    void OnReset();
    /// Stops everything, and lets go of the model's actions.
    void Destroy();
    void OnResetClass();
    /// Lets waiting actions start when the actor has loaded. The player listens to the actor until it goes back to its
    /// pool.
    void ListenToActor();
    void OnEntityLoaded(const ZoEntityMessageParam& message);
    void StartCacheAction();
    bool IsEntityLoaded() const;
    /// Whether it is being reset or destroyed; it starts nothing then.
    bool IsClosed() const { return mClosing > 0; }

    // Requests
    bool PlayAction(ZoActionParam param);
    bool QueueAction(ZoActionParam param);
    bool PlayChannelAction(ZoLogicActionBarChannel* channel, const Bar& bar, bool restart);
    bool QueueChannelAction(ZoLogicActionBarChannel* channel, const Bar& bar);
    /// Shows the last pose of the actions that are marked for it.
    void PlayActionOnLoad();
    void PauseAction(bool pause);
    bool PreLoadData(const std::string& nameEnd, LOAD_ASYNC loadType);
    /// Does nothing, and is always true.
    bool PreLoadByBranch(std::int32_t branch, LOADPRIORITY priority, ASSET_STAY_TYPE stayType);

    // These do not stop the actions of MULTI_PLAY_LAYER, which play side by side.
    bool StopActionByName(std::uint32_t nameHash, bool immediately);
    void StopChannelAction(ZoACTIONLAYER layer);
    void StopChannelAction(ZoACTIONLAYER layer, bool onlyLoop);
    void StopChannelActionImmediately(ZoACTIONLAYER layer);
    void StopAllChannelAction(bool immediately);
    void StopChannelExceptDeath();

    // The current action
    ZoLogicActionBar* GetCurActiveChannelAction() const;
    void OnActionChanged();
    void DoChangeHanger();
    /// Lets the current action restore what it shows, since others may have changed it. Those below it restore their
    /// animations and what they hide, where the current one leaves room for that.
    void CheckAction();

    // Queries
    /// The bar that plays this action now, on a layer with one action at a time; null when there is none.
    ZoLogicActionBar* GetAction(std::uint32_t nameHash) const;
    bool HasAction(std::uint32_t nameHash) const;
    ZoEntityActionData* GetActionInListByHashCode(std::uint32_t nameHash) const;
    ZoEntityActionData* GetActionByName(const std::string& name) const;
    ZoEntityActionData* GetActionInListByIndex(std::int32_t index) const;
    /// How many seconds the named action lasts in all, playing or not; 0 when the model lacks it.
    float GetActionLiftTime(const std::string& name) const;
    /// The length of a looping action's first animation; 0 for any other action, and for death.
    float LoopActionClipTime(const std::string& name) const;
    bool IsMoveActionRun() const;
    float MoveLeftTime() const;
    const Channels& GetActionChannelMap() const { return mActionChannelArray; }
    const ZoLogicActionBarMultiPlayChannel& MultiPlayChannel() const;

    // For the action editor: zologicactionbarmanediting.cpp
    void SetSearchText(const std::string& text);
    std::string GetSearchText() const;
    /// From now on the list is filtered by the text.
    void DoSearch();
    std::vector<std::string> GetActionNameListByFilter();
    /// Turns an index in the filtered list into one among all actions; -1 outside the list.
    std::int32_t GetSearchIndexToRealIndex(std::int32_t index);
    void SetUniName(ZoEntityActionData* action, std::string name);
    /// Copies the action over the one of the same name, or adds a copy.
    void SetActionData(ZoEntityActionData* action);
    ZoEntityActionData* CloneData(std::int32_t index);
    ZoEntityActionData* AddAction(const ZoActionParam& param, bool withAnimation);
    std::int32_t RemoveAction(std::int32_t index);
    void Sort(bool increasing);
    ZoLogicActionBar* PlayActionForEditor(const std::string& name, ZoActorEntity* target);
    void QueueActionForEditor(std::int32_t index, ZoActorEntity* target);
    void StopActionForEditor(std::int32_t index);

private:
    /// The action for a request: its special variant if the model has that. The request then names the action that was
    /// found.
    engine::Ref<ZoEntityActionData> Resolve(ZoActionParam& param) const;
    ZoLogicActionBarChannel* FindChannel(ZoACTIONLAYER layer) const;
    ZoLogicActionBarChannel* OpenChannel(ZoACTIONLAYER layer);
    template <class Visit>
    void ForEachChannel(Visit visit);
    template <class HandOver>
    bool Submit(ZoLogicActionBarChannel& channel, ZoEntityActionData& action, const ZoActionParam& param,
                HandOver handOver);
    ZoActorEntity* Actor() const;
    void StopListening();
    ZoLogicActionBar& NewEditorBar(const ZoActionParam& param);

    Channels mActionChannelArray;
    engine::Ref<ZoLogicActionBarMultiPlayChannel> mMultiPlayChannel;
    std::int32_t mClosing = 0;
    std::uint32_t mResets = 0, mPicks = 0; // by these a step notices what scripts did in the middle of it

    std::vector<Bar> mEditorBars;
    std::string mCurSearchText, mSearchText;
    std::vector<std::int32_t> searchIndexToRealIndex;
};
