#pragma once

#include "engine/core/component.h"
#include "entity/zoentityparam.h"
#include "model/modeltypes.h"

/// A character of a cut-scene, which is loaded before the cut-scene starts. It may show the player's own character.
class PreLoadMod : public engine::Component
{
public:
    PreLoadMod();
    ~PreLoadMod() override;

    std::string ModPath;
    bool isHostPlayer = false;
    bool isHostHighMod = true; // it wears the player's body and head; otherwise it copies all parts of the player
    bool isModOverride = true; // the player's model is loaded, not ModPath
    bool isHideInit = false;
    /// True when loading is over, also when it has failed. GetEntity then gives null.
    bool isLoaded = false;
    /// Called when loading is over, also when it has failed.
    engine::Callback<void()> modelLoaded;

    /// Sets how the player looks. With a count of 0 colours a skin is not dyed.
    void SetHostPlayerInfo(const std::string& modPath, ZoActorEntity* entity, const std::string& skinPath,
                           const std::string& headPath, int bodyCount, const engine::Color& bodyColor1,
                           const engine::Color& bodyColor2, int headCount, const engine::Color& headColor1,
                           const engine::Color& headColor2);
    /// Loads the character. With `sync` the game waits for it.
    void LoadModel(bool sync, bool hasShadow);
    void LoadModelForEditor();
    void OnModelLoaded(const ZoEntityMessageParam& message);
    /// The character; null until it has loaded.
    ZoActorEntity* GetEntity() const;
    /// Puts the character below this node. This happens only once after each load.
    void ResetTransform();
    /// Gives the character back, loaded or not.
    void DestroyModel();

    void Describe(engine::Fields& f) override;

private:
    void Load(LOAD_ASYNC mode, int layer);
    const std::string& PathToLoad() const;
    void DressAsHost(ZoActorEntity& entity);
    void Finish();
    void ReleaseEntity();
    void Dead() override;

    engine::Ref<ZoActorEntity> mEntity;
    /// Grows with each request; a request sees by it that it is over before the pool has answered.
    std::uint32_t mRequests = 0;
    bool mIsWaiting = false;
    bool mIsSetParent = false, mHasShadow = true, mIsLoadFromEditor = false;

    std::string mHostModPath, mHostSkinPath, mHostHeadPath;
    engine::Ref<ZoActorEntity> mHostEntity;
    engine::Ref<FashionDyeingInfo> mHostBodyFashionDyeingInfo, mHostHeadFashionDyeingInfo;
};
