#pragma once

#include "effects/zoeffectparam.h"
#include "entity/zoentitycomponent.h"

#include <map>

/// The effects that belong to an actor, by their ids. They go back to their pool when the actor goes back to its own.
class ZoEntityEffectComponent : public ZoEntityComponent
{
public:
    ZoEntityEffectComponent() : ZoEntityComponent(ENTITY_COMP_TYPE::EFFECT_MAN) {}

    /// Starts an effect on the actor and gives its id, or 0. The effect is placed at once, or when the actor has
    /// loaded.
    std::uint32_t AddEffect(ZoEffectParam param);
    /// Starts the same effects as on another entity, but only those whose particles are born on its body. Those of its
    /// elements come with SetElementInfo.
    void CopyEntityEffect(ZoEntityEffectComponent* srceffectman);

    /// The request of an effect that waits for the actor to load; all zeros for an unknown id.
    ZoEffectParam GetEffectInAdditionLst(std::uint32_t guid) const;
    /// The request of a playing effect; all zeros for an unknown id.
    ZoEffectParam GetEffectInPlayingLst(std::uint32_t guid) const;
    ZoEffect* GetEffectByGUID(std::uint32_t guid) const;

    /// Gives the effect back to its pool. False when it does not belong to this actor.
    bool RemoveEffect(ZoEffect* effect);
    /// Gives the effect with this id back to its pool. False when it does not belong to this actor.
    bool RemoveEffectByGUID(std::uint32_t guid);
    /// Lets the effect play on where it is, without an owner. False when it does not belong to this actor.
    bool LeaveEffect(ZoEffect* effect);
    /// Lets the effect with this id play on where it is, without an owner. False when it does not belong to this actor.
    bool LeaveEffectByGUID(std::uint32_t guid);

    void SetAllEffectVisible(bool isVisible);
    void SetSpecialParticleRender();

    void OnEntityLoaded() override;
    /// When a weapon has loaded, places those effects again whose bind points may be on it.
    void OnWeaponStelletLoaded();
    /// Called before the model or a weapon goes: the effects on its nodes wait hidden in their pool, or they would go
    /// with it.
    void LeaveStellet(const engine::Node* node);
    /// Called after any change of what the actor is made of: moves the effects whose bind points have come or gone.
    /// Those of a weapon that was taken off stay hidden until there is another.
    void ReturnToStellet();
    void OnReset() override;
    void OnDestroy() override;
    /// Does nothing; scripts may hook it.
    void OnNotFollowBindCallBack();

private:
    using Requests = std::pmr::map<std::uint32_t, ZoEffectParam>;

    /// A copy to walk over, since whatever is done to an effect may change the lists.
    static std::vector<ZoEffectParam> CopyOf(const Requests& list);
    Requests::node_type TakeOut(std::uint32_t guid)
    {
        return (mAdditionEffectLst.contains(guid) ? mAdditionEffectLst : mPlayingEffectLst).extract(guid);
    }

    Requests mAdditionEffectLst{&engine::BlockPool()}; // those that wait for the actor to load
    Requests mPlayingEffectLst{&engine::BlockPool()};
};
