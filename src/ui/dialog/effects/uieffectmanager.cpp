/*
 * Takes requests for dialog effects through a filter, a load and the creation of an instance.
 * AddEffect finds or makes the record of the asset path, then creates the effect at once if the
 * asset is there, or queues it until OnEffectLoaded passes the asset to CreateAll. Instances come
 * from the pool or, with the pool off, are made singly. A record can go once no effect waits or
 * plays and the pool counts no instance. Callbacks may re-enter the manager, which is why records
 * are held by a Ref while effects are created.
 */
#include "ui/dialog/effects/uieffectmanager.h"

#include "foundation/config/commonutility.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"

using engine::Ref;

// One asset

void EffectRes::AddToCreateEffect(UIEffect* effect)
{
    HOOK_VOID(this, effect);
    mToCreateEffects.emplace_back(effect);
}

void EffectRes::CreateAll(const Ref<engine::Object>& asset)
{
    HOOK_VOID(this, asset);
    // A callback may have this record released and dropped from the map, so the reference keeps it
    // alive until the loop ends.
    const Ref<EffectRes> keep = this;
    // Set before the effects are created, so that a request made inside a callback finds the asset
    // and needs no second load. A null asset is passed on too, and the waiting effects still get
    // their Create.
    Res = asset;
    for (const Ref<UIEffect>& effect : std::exchange(mToCreateEffects, {})) // a callback may ask for it again
        effect->Create(this);
}

void EffectRes::AddActiveEffect(UIEffect* effect)
{
    HOOK_VOID(this, effect);
    mActiveEffects.emplace_back(effect);
}

void EffectRes::RemoveActiveEffect(UIEffect* effect)
{
    HOOK_VOID(this, effect);
    std::erase(mActiveEffects, effect);
}

int EffectRes::GetActiveEffectCount() const
{
    HOOK(this);
    return static_cast<int>(mActiveEffects.size());
}

bool EffectRes::CanRelease() const
{
    HOOK(this);
    return mToCreateEffects.empty() && mActiveEffects.empty();
}

void EffectRes::Clear()
{
    HOOK_VOID(this);
    // An effect can hold a Ref to its record while the record holds one to the effect. Emptying
    // both lists breaks that circle.
    mToCreateEffects.clear();
    mActiveEffects.clear();
}

// Requests

bool UIEffectManager::AddEffect(const std::string& name, ZoDlgObjectBase* bind, const DelegateAddEffect& callback,
                                const script::Value& param, bool changeLayer)
{
    HOOK(this, name, bind, callback, param, changeLayer);
    // The filter sees the name as the caller gave it, before any root is added. An empty name
    // passes it and ends in the next branch.
    if (!CanLoadEffect(name))
    {
        callback(engine::Make<UIEffect>(name, bind, callback, param, changeLayer));
        return false;
    }
    if (!bind || name.empty())
    {
        callback(nullptr);
        return false;
    }
    const bool isPath = ZoEngineFileUtil::IsUpdatePath(name) || name.starts_with(ZoEngineFileUtil::msResourcesPath);
    // A short name and its full path lead to the same key, and so share one record and one load.
    const std::string path = isPath ? name : ZoEngineFileUtil::UI_EFFECT_PATH_ROOT + name;
    return AddEffect(path, engine::Make<UIEffect>(path, bind, callback, param, changeLayer));
}

bool UIEffectManager::AddEffect(const std::string& path, UIEffect* effect)
{
    HOOK(this, path, effect);
    Ref<EffectRes>& entry = mEffectResDic[path];
    if (!entry)
        entry = engine::Make<EffectRes>(path);
    const Ref<EffectRes> record = entry;
    if (record->Res)
    {
        effect->Create(record);
        return true;
    }
    // The effect must be queued before the asset is asked for, because GetAsset can call back
    // before it returns and CreateAll would then miss it.
    record->AddToCreateEffect(effect);
    // While a load is under way, further requests only join the queue and are served by the same
    // CreateAll.
    if (!record->hold.IsWaiting())
        GetAsset(path, {this, &UIEffectManager::OnEffectLoaded});
    return true;
}

void UIEffectManager::GetAsset(const std::string& path, const AssetCallback& callback)
{
    HOOK_VOID(this, path, callback);
    const auto record = mEffectResDic.find(path);
    if (ZoResourceMan* const resources = ZoEngineRoot::ResMgr();
        resources && record != mEffectResDic.end() && resources->HasAsset(path))
        Ref(record->second)->hold.Request(path, callback, LOADPRIORITY::HIGH);
    else
        callback(path, CommonUtility::GetAsset(path, false));
}

void UIEffectManager::OnEffectLoaded(const std::string& path, const Ref<engine::Object>& asset)
{
    HOOK_VOID(this, path, asset);
    // If the record was released during the load, the late asset is ignored.
    if (const auto record = mEffectResDic.find(path); record != mEffectResDic.end())
        record->second->CreateAll(asset);
}

Ref<engine::Node> UIEffectManager::GetEffect(const std::string& path, EffectRes& effectRes)
{
    HOOK(this, path, effectRes);
    return mIsUseEffectPool ? mEffectPool.GetEffectFromPool(path, effectRes)
                            : ZoDraxTools::CreateChild(nullptr, effectRes.Res);
}

void UIEffectManager::ReleaseEffect(const std::string& path, engine::Node* node)
{
    HOOK_VOID(this, path, node);
    // With the pool on, the asset stays loaded after its last effect, until a clearing call or
    // ReleaseAsset lets it go.
    if (mIsUseEffectPool)
        return mEffectPool.ReleaseEffectToPool(path, node);
    ZoDraxTools::Destroy(node);
    const auto record = mEffectResDic.find(path);
    // The effect must have left the active list by now, or CanRelease refuses. The pool is asked
    // as well, since it may still have instances from before it was switched off.
    if (record != mEffectResDic.end() && record->second->CanRelease() && mEffectPool.GetEffectNum(path) == 0)
        ReleaseAsset(path);
}

void UIEffectManager::ReleaseAsset(const std::string& path)
{
    HOOK_VOID(this, path);
    mEffectPool.ReleasePoolByResName(path);
    // The record leaves the map before it is cleared, so a later request for the path starts with
    // a new one.
    if (const auto record = mEffectResDic.extract(path))
    {
        record.mapped()->Clear();
        record.mapped()->hold.Release(); // ended effects still know the record
    }
}

// The filter

void UIEffectManager::SetEffectList(std::vector<std::string> effectList)
{
    HOOK_VOID(this, effectList);
    mEffectList = std::move(effectList);
}

void UIEffectManager::SetIsLoadEffects(std::vector<bool> isLoadEffects)
{
    HOOK_VOID(this, isLoadEffects);
    mIsLoadEffects = std::move(isLoadEffects);
}

bool UIEffectManager::CanLoadEffect(const std::string& name) const
{
    HOOK(this, name);
    return CanLoadEffectByIndex(GetEffectIndex(name));
}

int UIEffectManager::GetEffectIndex(const std::string& name) const
{
    HOOK(this, name);
    // The entry has to contain the name, not the other way round: with the entries "fire_big" and
    // "fire", the name "fire" gives index 0. An empty name would match any entry, so it is turned
    // into -1 below.
    const auto found = std::ranges::find_if(mEffectList, [&](const std::string& entry)
                                            { return entry.find(name) != std::string::npos; });
    return name.empty() || found == mEffectList.end() ? -1 : static_cast<int>(found - mEffectList.begin());
}

bool UIEffectManager::CanLoadEffectByIndex(int index) const
{
    HOOK(this, index);
    // An index of -1 becomes the largest size_t and fails the range test, so unlisted names are
    // allowed. So are entries beyond the end of the flags.
    const auto place = static_cast<std::size_t>(index);
    return place >= mIsLoadEffects.size() || mIsLoadEffects[place];
}

// Clearing

void UIEffectManager::UseEffectPool(bool isUse)
{
    HOOK_VOID(this, isUse);
    mIsUseEffectPool = isUse;
}

void UIEffectManager::SetEffectTimeoutTime(float seconds)
{
    HOOK_VOID(this, seconds);
    mEffectPool.SetEffectTimeoutTime(seconds);
}

void UIEffectManager::SetClearEffectTimeoutMaxNum(int count)
{
    HOOK_VOID(this, count);
    mEffectPool.SetClearEffectTimeoutMaxNum(count);
}

void UIEffectManager::ClearTimeoutEffect(bool isForce)
{
    HOOK_VOID(this, isForce);
    // Idle instances go first, because an asset whose instances still count in the pool is not
    // released.
    mEffectPool.ClearTimeoutEffect(isForce);
    ClearTimeoutEffectRes();
}

void UIEffectManager::ClearTimeoutEffectRes()
{
    HOOK_VOID(this);
    // ReleaseAsset takes entries out of the map, so the loop runs over a copy.
    for (const auto& [path, record] : std::map(mEffectResDic))
        if (record->CanRelease() && mEffectPool.GetEffectNum(path) == 0)
            ReleaseAsset(path);
}

void UIEffectManager::Release()
{
    HOOK_VOID(this);
    mEffectPool.ReleasePool();
    for (const auto& [path, record] : std::map(mEffectResDic))
        ReleaseAsset(path);
}
