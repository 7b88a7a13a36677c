#pragma once

#include "attack/data/zoattackactioncomponentdata.h"
#include "attack/runtime/zoattackactionparam.h"
#include "engine/core/callback.h"

class ZoAttackActionEvent;
class ZoAttackActionImplement;
class ZoEntity;

enum class AttackActionTriggerType
{
    None = 0,
    Wait = 1, // it waits for its first tick
    Action = 2,
    Finish = 3
};

/// A runtime: plays one record for one attack. Whatever it shows may end in a script that removes the attack, so
/// whoever calls it holds both.
class ZoAttackActionCompImplement : public engine::Counted
{
public:
    using Notice = engine::Callback<void(ZoAttackActionCompImplement*)>;

    ZoAttackActionCompImplement();
    ~ZoAttackActionCompImplement() override;

    /// Makes a runtime; null for a type that is no kind.
    static engine::Ref<ZoAttackActionCompImplement> CreateAttackActionComp(ZoAttackActionType type,
                                                                           ZoAttackActionImplement* attack);

    AttackActionTriggerType TriggerType = AttackActionTriggerType::None;
    float LocalTime = 0;
    engine::Ref<ZoAttackActionComponentData> Data;
    ZoAttackActionImplement* AttackAction = nullptr;
    Notice FinishCallback; // called once

    // The target, the caster and the request of the attack.
    ZoEntity* TargetEntity() const;
    ZoEntity* EmitterEntity() const;
    const ZoAttackActionParam& Param() const;

    /// Its record, if that is of this class; otherwise null.
    template <class T>
    T* GetData() const
    {
        return dynamic_cast<T*>(Data.Get());
    }
    bool IsPlaying() const;
    void ClearEvent();
    bool CanPlayHitEffect(EffectLV level) const;

    virtual void SetData(ZoAttackActionComponentData* data);
    /// Plays on. False when it does not play.
    virtual bool Update(float seconds);
    virtual void UpdateTriggerCondition(float seconds);
    virtual void OnTrigger();
    /// Lets the runtime trigger in its next tick. False when it plays already.
    virtual bool BeginAction();
    virtual void Release();
    virtual void OnFinished();
    /// Ends all that it shows.
    virtual void OnReset();
    /// For the editor: whether the record lacks an effect.
    virtual bool HasMissing();
    virtual void PreCacheAction();

protected:
    void PreCacheEffect(const std::string& path) const;

    std::vector<engine::Ref<ZoAttackActionEvent>> mMoveList;

private:
    void DropData();
};
