#include "scene/data/paths/zoscnbeziereffectman.h"

#include "scene/data/paths/zoscndatabeziereffect.h"
#include "scene/zoscene.h"
#include "script/hook.h"

void ZoScnBezierEffectMan::Init()
{
    HOOK_VOID(this);
    const auto& records = *mScene.GetScnDataDict(ScnDataType::SDT_BEZIEREFFECT, false);
    const auto& paths = *mScene.GetScnDataDict(ScnDataType::SDT_BEZIER, false);
    // After a change of the data set, those go on that are on show and still have their record and their path.
    for (const auto& [id, player] : decltype(mEffectPlayerMap)(mEffectPlayerMap))
    {
        const auto record = records.find(id);
        if (record != records.end() && !player->EffectObjects().empty() &&
            paths.contains(static_cast<const ZoScnDataBezierEffect&>(*record->second).BezierID))
            continue;
        mEffectPlayerMap.erase(id);
        player->Reset();
        mCachedLstEffectPlayer.push_back(player);
    }
    for (const auto& [id, record] : records)
    {
        if (mEffectPlayerMap.contains(id))
            continue;
        const auto player = GetEffectPlayer(static_cast<ZoScnDataBezierEffect*>(record.Get()));
        mEffectPlayerMap[id] = player;
        player->LoadEffect();
    }
}

void ZoScnBezierEffectMan::UnLoad()
{
    HOOK_VOID(this);
    for (const auto& [id, player] : mEffectPlayerMap)
    {
        player->Reset();
        mCachedLstEffectPlayer.push_back(player);
    }
    mEffectPlayerMap.clear();
    mHostPos.reset();
}

void ZoScnBezierEffectMan::Tick(const engine::vec3& hostPos)
{
    HOOK_VOID(this, hostPos);
    mHostPos = hostPos;
    mSinceTick = 0;
    for (const auto& [id, player] : mEffectPlayerMap)
        player->Tick(hostPos);
}

void ZoScnBezierEffectMan::Update(float seconds)
{
    HOOK_VOID(this, seconds);
    mSinceTick += seconds;
    if (mHostPos && mSinceTick >= 1)
        Tick(engine::vec3(*mHostPos));
}

void ZoScnBezierEffectMan::ShowByID(std::uint32_t id, bool isShow)
{
    HOOK_VOID(this, id, isShow);
    if (const auto found = mEffectPlayerMap.find(id); found != mEffectPlayerMap.end())
        found->second->Show(isShow);
}

void ZoScnBezierEffectMan::ShowAll(bool isShow)
{
    HOOK_VOID(this, isShow);
    for (const auto& [id, player] : mEffectPlayerMap)
        player->Show(isShow);
}

engine::Ref<ZoScnBezierEffectPlayer> ZoScnBezierEffectMan::GetEffectPlayer(ZoScnDataBezierEffect* effect)
{
    HOOK(this, effect);
    if (mCachedLstEffectPlayer.empty())
        return engine::Make<ZoScnBezierEffectPlayer>(effect);
    const auto player = mCachedLstEffectPlayer.front();
    mCachedLstEffectPlayer.erase(mCachedLstEffectPlayer.begin());
    player->ResetEffectData(effect);
    return player;
}
