#pragma once

#include "attack/data/zoattackactiondata.h"
#include "attack/runtime/zoattackactioncompimplement.h"
#include "entity/entityhold.h"
#include "resources/assethold.h"

enum class ATTACK_ACTION_PLAY_STATE
{
    INIT_ACTION = 0,
    PRECACHE_DATA = 1,
    LOADING_DATA = 2,
    PLAYING = 3,
    FINISHED = 4
};

/// One attack while it is shown: a request, its file, and a runtime for each record. Flights and chains begin with it;
/// hits and flights back with each landing. It is finished when none of them plays, and can then be played again.
class ZoAttackActionImplement : public engine::Counted
{
public:
    using Runtime = ZoAttackActionCompImplement;

    explicit ZoAttackActionImplement(ZoAttackActionParam param);
    ~ZoAttackActionImplement() override;

    ATTACK_ACTION_PLAY_STATE PlayState = ATTACK_ACTION_PLAY_STATE::INIT_ACTION;
    float LocalTime = 0;
    ZoAttackActionParam Param;
    engine::Ref<ZoAttackActionData> ActionData;

    std::string GetAttackActionName() const;
    void SetEffectLv(EffectLV level);
    // These are null once the entity has gone back to its pool.
    ZoEntity* GetEmitterEntity();
    ZoEntity* GetTargetEntity();
    /// Where the target is, or was last; without a target, the place that the request names.
    engine::vec3 TargetPlace();

    /// Shows the attack, as soon as its file is there.
    void Play();
    /// Loads its file, and then its effects and sounds.
    void PreLoadData();
    void PreCacheAction();
    void BeginAction();
    void Update(float seconds);
    /// Ends all that the attack shows, and keeps its file and its runtimes.
    void OnReset();
    /// Ends the attack, and gives its file back too.
    void Release();

    bool IsStop() const;
    bool CanPlayCachedAction() const;
    bool IsAllAttackActionFinished() const;
    bool HasMissing();

    // Called by its runtimes.
    void OnPartFlyFinished(Runtime* flight);
    void OnFlyFinished(Runtime* runtime);

    /// Begins all runtimes of a class. True when at least one has begun.
    template <class T>
    bool BeginAction()
    {
        bool hasBegun = false;
        ForEachRuntime([&](Runtime& runtime) { hasBegun |= dynamic_cast<T*>(&runtime) && runtime.BeginAction(); });
        return hasBegun;
    }
    /// The first runtime of that class; null without one.
    template <class T>
    T* GetAction() const
    {
        for (const engine::Ref<Runtime>& runtime : mLstImplement)
            if (T* const wanted = dynamic_cast<T*>(runtime.Get()))
                return wanted;
        return nullptr;
    }

    // Its file
    void OnLoadData(const std::string& name, const engine::Ref<engine::Object>& object);
    /// Takes the data of a file, and makes the runtimes anew.
    bool SetData(ZoAttackActionData* data);
    /// Reads a file for this attack alone. A failure releases the attack.
    bool LoadDataFromBytes(const std::string& name, engine::Object* asset);
    bool LoadData(std::span<const std::byte> bytes);

    // For the editor
    void Replay();
    bool SaveData(const std::string& name);
    bool AddAttackActionComponent(ZoAttackActionType type);
    bool RemoveAttackActionComponent(std::int32_t index);

private:
    using enum ATTACK_ACTION_PLAY_STATE;

    void LoadAttackActionData();
    void BeginOrPreCache();
    void ListenTo(Runtime& runtime) const;
    ZoAttackActionData& MadeData();
    /// Calls `step` for each runtime. Such a call may empty the list.
    template <class Step>
    void ForEachRuntime(Step step)
    {
        for (std::size_t i = 0; i < mLstImplement.size(); ++i)
            step(*engine::Ref(mLstImplement[i]));
    }

    std::vector<engine::Ref<Runtime>> mLstImplement;
    EntityHold mCastEntity, mTargetEntity;
    engine::vec3 mTargetPlace = ZoMathUtil::INVALID_VECTOR3;
    AssetHold mFile;
    // They do not hold the attack, which holds the runtimes that get them.
    Runtime::Notice mOnFinished = [this](Runtime* runtime) { OnFlyFinished(runtime); };
    Runtime::Notice mOnLanded = [this](Runtime* flight) { OnPartFlyFinished(flight); };
};
