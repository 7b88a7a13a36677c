/*
 * Turns queued requests into running attacks, ticks those, and keeps finished ones for reuse under
 * their file name. A request goes from mParamLst through PlayAttackAction into mAttackActionList.
 * Once stopped, its attack moves to mPreLoadDic, where GetPreLoadAttackAction finds it again.
 * Attacks leave the running list through TakeOut, which keeps the tick position right.
 */
#include "attack/zoattackactionman.h"

#include "attack/runtime/zoattackactionimplement.h"
#include "entity/pool/zoactorentitypool.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

ZoAttackActionMan::ZoAttackActionMan() = default;
ZoAttackActionMan::~ZoAttackActionMan() = default;

std::int32_t ZoAttackActionMan::AddAttackAction(ZoAttackActionParam param)
{
    HOOK(this, param);
    const ZoActorEntityPool* const actors = ZoEngineRoot::ActorEntityPool();
    const auto find = [=](std::uint32_t id) { return actors ? actors->GetEntityByEntityID(id) : nullptr; };
    // The entities are held along with their ids, so that Update can tell whether they still exist
    // when the attack starts.
    const Request request{param, find(param.CastEntityID), find(param.TargetEntityID)};
    mParamLst.push_back(request);
    return request.Id();
}

void ZoAttackActionMan::PreLoad(const ZoAttackActionParam& param)
{
    HOOK_VOID(this, param);
    // This asks for the key, not for a waiting attack: a key stays when its queue runs empty,
    // until Destroy drops the map.
    if (mPreLoadDic.contains(param.AttName))
        return;
    const auto attack = engine::Make<ZoAttackActionImplement>(param);
    mPreLoadDic[param.AttName].push_back(attack);
    attack->PreLoadData();
}

void ZoAttackActionMan::RemoveAttackAction(std::int32_t id)
{
    HOOK_VOID(this, id);
    if (RemoveAttackActionParam(id))
        return;
    for (std::size_t i = 0; i < mAttackActionList.size(); ++i)
        if (mAttackActionList[i]->Param.GetHashCode() == id)
            return TakeOut(i)->Release();
}

bool ZoAttackActionMan::RemoveAttackActionParam(std::int32_t id)
{
    HOOK(this, id);
    const auto found = std::ranges::find(mParamLst, id, &Request::Id);
    if (found == mParamLst.end())
        return false;
    mParamLst.erase(found);
    return true;
}

ZoAttackActionMan::Attack ZoAttackActionMan::PlayAttackAction(const ZoAttackActionParam& param)
{
    HOOK(this, param);
    const Attack attack = GetPreLoadAttackAction(param);
    if (!attack)
        return nullptr;
    mAttackActionList.push_back(attack); // first: what its start sets off may remove it
    attack->Play();
    return attack;
}

ZoAttackActionMan::Attack ZoAttackActionMan::PlayAttackActionInEditor(const ZoAttackActionParam& param)
{
    HOOK(this, param);
    return PlayAttackAction(param);
}

ZoAttackActionMan::Attack ZoAttackActionMan::GetPreLoadAttackAction(const ZoAttackActionParam& param)
{
    HOOK(this, param);
    const auto ready = mPreLoadDic.find(param.AttName);
    if (ready == mPreLoadDic.end() || ready->second.empty())
        return engine::Make<ZoAttackActionImplement>(param);
    const Attack attack = std::move(ready->second.front());
    ready->second.pop_front();
    // A reused attack still carries its previous request. The new one also gives it the id by
    // which RemoveAttackAction finds it.
    attack->Param = param;
    return attack;
}

void ZoAttackActionMan::Update(float seconds)
{
    HOOK_VOID(this, seconds);
    // Requests that a starting attack adds are taken in the same update. Of 2001 requests, 2000
    // start now and one waits for the next update.
    for (int started = 0; started < MAX_STARTS && !mParamLst.empty(); ++started)
    {
        Request request = std::move(mParamLst.front());
        mParamLst.pop_front();
        if (!request.caster.Get())
            request.param.CastEntityID = 0;
        if (!request.target.Get())
            request.param.TargetEntityID = 0;
        PlayAttackAction(request.param);
    }
    if (mAttackActionList.empty())
        return;
    // The copied reference keeps an attack alive that removes itself during its tick. If the one
    // at index 0 does so, TakeOut sets mNextToTick from 1 back to 0, where the next attack now
    // stands.
    for (mNextToTick = 0; mNextToTick < mAttackActionList.size();)
        Attack(mAttackActionList[mNextToTick++])->Update(seconds);
    if (!ZoEngineRoot::IsEditor())
        DestroyInValid();
}

void ZoAttackActionMan::DestroyInValid()
{
    HOOK_VOID(this);
    // Going backwards, a removal shifts only attacks already visited. The size is checked again
    // because OnReset may remove others.
    for (std::size_t i = mAttackActionList.size(); i-- > 0;)
        if (i < mAttackActionList.size() && mAttackActionList[i]->IsStop())
        {
            const Attack attack = TakeOut(i);
            attack->OnReset();
            mPreLoadDic[attack->Param.AttName].push_back(attack);
        }
}

void ZoAttackActionMan::OnLeaveScene()
{
    HOOK_VOID(this);
    mParamLst.clear();
    if (!ZoEngineRoot::IsEditor())
        DestroyInValid();
    // The queues are emptied into a list first, so that nothing a Release sets off can disturb the
    // walk over the map.
    std::vector<Attack> waiting;
    for (auto& [name, attacks] : mPreLoadDic)
        std::ranges::move(std::exchange(attacks, {}), std::back_inserter(waiting));
    for (const Attack& attack : waiting)
        attack->Release();
}

void ZoAttackActionMan::Destroy()
{
    HOOK_VOID(this);
    mParamLst.clear();
    for (const auto& [name, attacks] : std::exchange(mPreLoadDic, {}))
        std::for_each(attacks.rbegin(), attacks.rend(), [](const Attack& attack) { attack->Release(); });
    // The size is read afresh each round, since a Release may itself take attacks out.
    while (!mAttackActionList.empty())
        TakeOut(mAttackActionList.size() - 1)->Release();
}

ZoAttackActionMan::Attack ZoAttackActionMan::TakeOut(std::size_t index)
{
    const Attack attack = std::move(mAttackActionList[index]);
    mAttackActionList.erase(mAttackActionList.begin() + static_cast<std::ptrdiff_t>(index));
    if (index < mNextToTick)
        --mNextToTick;
    return attack;
}
