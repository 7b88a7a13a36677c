#pragma once

#include "effects/zoeffectparam.h"
#include "entity/zoentitycomponent.h"

#include <map>

/// The effects that belong to an actor, by their ids. They go back to their pool when the actor goes back to its own.
class ZoEntityEffectComponent : public ZoEntityComponent
{
public:
    ZoEntityEffectComponent() : ZoEntityComponent(ENTITY_COMP_TYPE::EFFECT_MAN) {}

    /// The effect's id, or 0. It is placed at once, or when the actor has loaded.
    std::uint32_t AddEffect(ZoEffectParam param);
    /// Those of the other entity whose particles are born on its body.
    void CopyEntityEffect(ZoEntityEffectComponent* srceffectman);

    // The requests of waiting and of playing effects; all zeros for an id that is not there.
    ZoEffectParam GetEffectInAdditionLst(std::uint32_t guid) const;
    ZoEffectParam GetEffectInPlayingLst(std::uint32_t guid) const;
    ZoEffect* GetEffectByGUID(std::uint32_t guid) const;

    // These give the effect back to its pool. False for one that is not in the lists.
    bool RemoveEffect(ZoEffect* effect);
    bool RemoveEffectByGUID(std::uint32_t guid);
    // These let it play on where it is, without an owner.
    bool LeaveEffect(ZoEffect* effect);
    bool LeaveEffectByGUID(std::uint32_t guid);

    void SetAllEffectVisible(bool isVisible);
    void SetSpecialParticleRender();

    void OnEntityLoaded() override;
    /// Places all again: their bind points may be the weapon's.
    void OnWeaponStelletLoaded();
    void OnReset() override;
    void OnDestroy() override;
    /// Empty: scripts may hook it.
    void OnNotFollowBindCallBack();

private:
    using Requests = std::pmr::map<std::uint32_t, ZoEffectParam>;

    /// To walk: whatever is done to an effect may come back and change the lists.
    static std::vector<ZoEffectParam> CopyOf(const Requests& list);
    Requests::node_type TakeOut(std::uint32_t guid)
    {
        return (mAdditionEffectLst.contains(guid) ? mAdditionEffectLst : mPlayingEffectLst).extract(guid);
    }

    Requests mAdditionEffectLst{&engine::BlockPool()}; // wait for the actor to load
    Requests mPlayingEffectLst{&engine::BlockPool()};
};
