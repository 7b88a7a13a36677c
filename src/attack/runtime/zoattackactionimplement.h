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
    // None once they have gone back to their pool.
    ZoEntity* GetEmitterEntity();
    ZoEntity* GetTargetEntity();
    /// Where the target is, or was last; what the request says when there was none.
    engine::vec3 TargetPlace();

    /// Begins as soon as its file is there.
    void Play();
    /// Loads its file, and then its effects and sounds.
    void PreLoadData();
    void PreCacheAction();
    void BeginAction();
    void Update(float seconds);
    /// Takes back all that it shows, and keeps its file and its runtimes.
    void OnReset();
    /// Its end: it also gives its file back.
    void Release();

    bool IsStop() const;
    bool CanPlayCachedAction() const;
    bool IsAllAttackActionFinished() const;
    bool HasMissing();

    // From its runtimes.
    void OnPartFlyFinished(Runtime* flight);
    void OnFlyFinished(Runtime* runtime);

    /// Whether any of that class began.
    template <class T>
    bool BeginAction()
    {
        bool hasBegun = false;
        ForEachRuntime([&](Runtime& runtime) { hasBegun |= dynamic_cast<T*>(&runtime) && runtime.BeginAction(); });
        return hasBegun;
    }
    /// The first of that class.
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
    /// Makes the runtimes anew.
    bool SetData(ZoAttackActionData* data);
    /// Into data of its own. A failure releases it.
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
    /// A step may empty the list.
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
