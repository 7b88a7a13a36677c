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
    bool Enable = false;          // the element has begun and has not stopped
    bool IsNewActionData = false; // it has a record of the bar's present action and has not stopped since
    float LocalTime = 0;          // the time of the bar, in seconds
    float PlayTriggerTime = 0;
    ZoActionDataType ActionType = ZoActionDataType::None;
    ZoLogicActionBar* ActionBar = nullptr;
    engine::Ref<ZoActionData> ActionData;

    /// Makes an element; null for a type that is no kind.
    static engine::Ref<ZoActionBase> CreateActionBase(ZoActionDataType type);

    ZoActorEntity* ActorEntity() const;
    bool IsTypeAction(ZoActionDataType type) const;
    /// Its record as one of that kind; null when it is of another.
    template <class Kind>
    Kind* GetData() const
    {
        return ActionData ? ActionData->As<Kind>() : nullptr;
    }
    /// Fires the element if its time has come and it has not fired in this pass.
    void CheckTrigger();

    virtual void SetData(ZoActionData* data);
    /// Sets the time at which the play starts. An element whose time lies before that counts as fired.
    virtual void SetLocalTime(float localTime);
    virtual void Start();
    /// The speed of the action has changed. False when the element can't follow.
    virtual bool OnResetSpeed(float speedRatio);
    /// Called when its time has come in the first pass. False when it can't play; it does not try again.
    virtual bool BeginAction();
    virtual void OnStopImmediately();
    virtual void OnStop();
    virtual void OnDestroy();
    virtual void OnStopPlayAction();
    /// A looping action begins its next pass.
    virtual void LoopTrigger();
    /// Called when its time has come in a later pass.
    virtual bool LoopBeginAction();
    virtual void Update();
    /// The editor holds the action at this time.
    virtual void SetActionLocalTime(float time);
    /// The current action has to put the attachments in their places.
    virtual void ChangeHanger();
    virtual void PreLoad(LOADPRIORITY priority, ASSET_STAY_TYPE stayType);
    virtual bool CanPlay();
    /// For the editor: whether an asset that the element names is missing.
    virtual bool HasMissing();
    virtual void SetDirty();
    /// Its bar has become the character's current action (true), or is that no longer (false).
    virtual void OnActionActived(bool active);
    /// Restores what the element shows, since others may have changed it. True when there was something to do.
    virtual bool CheckAction();

protected:
    /// The actor, when it has loaded.
    ZoActorEntity* LoadedActor() const;

    bool mTriggered = false;     // it has fired in this pass
    bool mFirstTriggered = true; // this pass is the first
};
