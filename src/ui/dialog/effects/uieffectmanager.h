#pragma once

#include "resources/assethold.h"
#include "ui/dialog/effects/uieffect.h"
#include "ui/dialog/effects/uieffectpool.h"

/// One effect asset, with the effects that wait for it and those that play.
class EffectRes : public engine::Counted
{
public:
    explicit EffectRes(std::string resName) : ResName(std::move(resName)) {}

    const std::string ResName;
    /// The loaded asset; null while it loads, and when that has failed.
    engine::Ref<engine::Object> Res;
    AssetHold hold;

    void AddToCreateEffect(UIEffect* effect);
    void CreateAll(const engine::Ref<engine::Object>& asset);
    void AddActiveEffect(UIEffect* effect);
    void RemoveActiveEffect(UIEffect* effect);
    int GetActiveEffectCount() const;
    bool CanRelease() const;
    void Clear();

private:
    std::vector<engine::Ref<UIEffect>> mToCreateEffects, mActiveEffects;
};

/// Loads the effects of dialogs, each asset once, and holds it for as long as any instance of it is there.
class UIEffectManager : public engine::Watched
{
public:
    /// Loads an effect and hangs it under a dialog object. The callback always comes: with null when the name or the
    /// object is missing, and with an effect that has no instance when the filter refuses it or its asset is missing.
    bool AddEffect(const std::string& name, ZoDlgObjectBase* bind, const DelegateAddEffect& callback,
                   const script::Value& param, bool changeLayer);
    bool AddEffect(const std::string& path, UIEffect* effect);
    void GetAsset(const std::string& path, const AssetCallback& callback);
    void OnEffectLoaded(const std::string& path, const engine::Ref<engine::Object>& asset);
    engine::Ref<engine::Node> GetEffect(const std::string& path, EffectRes& effectRes);
    void ReleaseEffect(const std::string& path, engine::Node* node);
    /// Releases an asset with all its pooled instances, and forgets its record.
    void ReleaseAsset(const std::string& path);

    // The filter: a list of names, and a flag for each. An effect is refused when the first entry that contains its
    // name has a false flag.
    void SetEffectList(std::vector<std::string> effectList);
    void SetIsLoadEffects(std::vector<bool> isLoadEffects);
    bool CanLoadEffect(const std::string& name) const;
    int GetEffectIndex(const std::string& name) const;
    bool CanLoadEffectByIndex(int index) const;

    // The pool of idle instances. Nothing in it is cleared unless somebody asks.
    void UseEffectPool(bool isUse);
    void SetEffectTimeoutTime(float seconds);
    void SetClearEffectTimeoutMaxNum(int count);
    void ClearTimeoutEffect(bool isForce);
    void ClearTimeoutEffectRes();
    void Release();

private:
    std::vector<std::string> mEffectList;
    std::vector<bool> mIsLoadEffects;
    UIEffectPool mEffectPool;
    bool mIsUseEffectPool = true;
    std::map<std::string, engine::Ref<EffectRes>> mEffectResDic;
};
