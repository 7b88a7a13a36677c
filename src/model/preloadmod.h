#pragma once

#include "engine/core/component.h"
#include "entity/zoentityparam.h"
#include "model/modeltypes.h"

/// A character of a cut-scene, which is loaded before the cut-scene starts. It may stand for the player's own one.
class PreLoadMod : public engine::Component
{
public:
    PreLoadMod();
    ~PreLoadMod() override;

    std::string ModPath;
    bool isHostPlayer = false;
    bool isHostHighMod = true; // wears the player's body and head; else it copies all of the player's parts
    bool isModOverride = true; // loads the player's model instead of ModPath
    bool isHideInit = false;
    /// Both also tell of a load that has failed; GetEntity then gives none.
    bool isLoaded = false;
    engine::Callback<void()> modelLoaded;

    /// A count of 0 leaves that skin undyed.
    void SetHostPlayerInfo(const std::string& modPath, ZoActorEntity* entity, const std::string& skinPath,
                           const std::string& headPath, int bodyCount, const engine::Color& bodyColor1,
                           const engine::Color& bodyColor2, int headCount, const engine::Color& headColor1,
                           const engine::Color& headColor2);
    void LoadModel(bool sync, bool hasShadow);
    void LoadModelForEditor();
    void OnModelLoaded(const ZoEntityMessageParam& message);
    /// None until it has loaded.
    ZoActorEntity* GetEntity() const;
    /// Puts the character under this node, once for each load.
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
    std::uint32_t mRequests = 0; // tells a request that it is over before the pool has answered
    bool mIsWaiting = false;
    bool mIsSetParent = false, mHasShadow = true, mIsLoadFromEditor = false;

    std::string mHostModPath, mHostSkinPath, mHostHeadPath;
    engine::Ref<ZoActorEntity> mHostEntity;
    engine::Ref<FashionDyeingInfo> mHostBodyFashionDyeingInfo, mHostHeadFashionDyeingInfo;
};
