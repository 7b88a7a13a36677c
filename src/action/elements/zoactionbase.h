#pragma once

#include "action/data/zoactiondata.h"

class ZoActorEntity;
class ZoLogicActionBar;

/// Makes one record of an action happen to the character that plays it. It fires once in each pass, when the bar's
/// clock reaches its time: by BeginAction in the first pass of a play, by LoopBeginAction in later ones. A stop reaches
/// every element of the bar, fired or not, and may come twice.
class ZoActionBase : public engine::Counted, public Recyclable
{
public:
    bool Enable = false;          // it has begun and not stopped
    bool IsNewActionData = false; // it plays a record of the bar's present action
    float LocalTime = 0;          // the bar's
    float PlayTriggerTime = 0;
    ZoActionDataType ActionType = ZoActionDataType::None;
    ZoLogicActionBar* ActionBar = nullptr;
    engine::Ref<ZoActionData> ActionData;

    /// None for what is no kind.
    static engine::Ref<ZoActionBase> CreateActionBase(ZoActionDataType type);

    ZoActorEntity* ActorEntity() const;
    bool IsTypeAction(ZoActionDataType type) const;
    /// Null without a record of that kind.
    template <class Kind>
    Kind* GetData() const
    {
        return ActionData ? ActionData->As<Kind>() : nullptr;
    }
    void CheckTrigger();

    virtual void SetData(ZoActionData* data);
    /// At the start: what lies before that time counts as fired.
    virtual void SetLocalTime(float localTime);
    virtual void Start();
    virtual bool OnResetSpeed(float speedRatio);
    /// False when it can't play; it does not try again.
    virtual bool BeginAction();
    virtual void OnStopImmediately();
    virtual void OnStop();
    virtual void OnDestroy();
    virtual void OnStopPlayAction();
    /// A looping action has wrapped.
    virtual void LoopTrigger();
    virtual bool LoopBeginAction();
    virtual void Update();
    /// The editor holds the action at this time.
    virtual void SetActionLocalTime(float time);
    /// The current action is to put the attachments in their places.
    virtual void ChangeHanger();
    virtual void PreLoad(LOADPRIORITY priority, ASSET_STAY_TYPE stayType);
    virtual bool CanPlay();
    /// For the editor: an asset that it names is not there.
    virtual bool HasMissing();
    virtual void SetDirty();
    /// Its bar has become the character's current action, or is it no more.
    virtual void OnActionActived(bool active);
    /// Shows once more what it shows; true when it had something to do.
    virtual bool CheckAction();

protected:
    /// The actor, when it has loaded.
    ZoActorEntity* LoadedActor() const;

    bool mTriggered = false;     // in this pass
    bool mFirstTriggered = true; // this pass is the first
};
