/*
 * Keeps the players of the scene's bezier effects by record ID and drives them. Init matches them
 * to the current data set, Tick passes them the host's position, Update repeats that about once a
 * second, and UnLoad retires them. Retired players are reset and put in a list, from which
 * GetEffectPlayer takes the oldest before it makes a new one.
 */
#include "scene/data/paths/zoscnbeziereffectman.h"

#include "scene/data/paths/zoscndatabeziereffect.h"
#include "scene/zoscene.h"
#include "script/hook.h"

#include <utility>

void ZoScnBezierEffectMan::Init()
{
    HOOK_VOID(this);
    // After a change of the data set, those go on that are on show and still have their record and their path.
    for (const auto& [id, player] : std::map(mEffectPlayerMap))
    {
        const auto record = engine::Cast<ZoScnDataBezierEffect>(mScene.GetScnData(ScnDataType::SDT_BEZIEREFFECT, id));
        if (record && !player->EffectObjects().empty() && mScene.GetScnData(ScnDataType::SDT_BEZIER, record->BezierID))
            continue;
        mEffectPlayerMap.erase(id);
        player->Reset();
        mCachedLstEffectPlayer.push_back(player);
    }
    // A player retired above whose record still exists is replaced here. The loop walks a copy of
    // the records, so it does not depend on the scene's own dictionary staying unchanged.
    for (const auto& [id, record] : ZoScene::ScnDataDict(*mScene.GetScnDataDict(ScnDataType::SDT_BEZIEREFFECT, false)))
    {
        if (mEffectPlayerMap.contains(id))
            continue;
        const auto player = GetEffectPlayer(engine::Cast<ZoScnDataBezierEffect>(record));
        mEffectPlayerMap[id] = player;
        player->LoadEffect();
    }
}

void ZoScnBezierEffectMan::UnLoad()
{
    HOOK_VOID(this);
    // The map is emptied first, so whatever Reset sets off finds no players in it.
    for (const auto& [id, player] : std::exchange(mEffectPlayerMap, {}))
    {
        player->Reset();
        mCachedLstEffectPlayer.push_back(player);
    }
    // Without a position Update stops ticking until Tick is called from outside again.
    mHostPos.reset();
}

void ZoScnBezierEffectMan::Tick(const engine::vec3& hostPos)
{
    HOOK_VOID(this, hostPos);
    mHostPos = hostPos;
    mSinceTick = 0;
    for (auto next = mEffectPlayerMap.begin(); next != mEffectPlayerMap.end();)
    {
        const auto [id, player] = *next;
        player->Tick(hostPos);
        // Found anew by ID because the old iterator may be invalid: after 7 the loop goes on with
        // 8, even if 8 was only just added.
        next = mEffectPlayerMap.upper_bound(id); // a script may have changed the map
    }
}

void ZoScnBezierEffectMan::Update(float seconds)
{
    HOOK_VOID(this, seconds);
    mSinceTick += seconds;
    // Tick gets a copy, so its position outlasts an UnLoad during the tick. With steps of 0.4
    // seconds the third one triggers it, and counting restarts at 0.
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
    for (const auto& [id, player] : std::map(mEffectPlayerMap))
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
