#pragma once

#include "attack/runtime/zoattackactionparam.h"
#include "engine/core/counted.h"
#include "entity/entityhold.h"

#include <deque>
#include <map>
#include <vector>

class ZoAttackActionImplement;

/// Owns all attacks that are shown. A finished one waits, loaded, for the next request that names its file.
class ZoAttackActionMan : public engine::Watched
{
public:
    using Attack = engine::Ref<ZoAttackActionImplement>;

    /// The id of the last request.
    static inline std::int32_t AttActionParamHash = 0;

    ZoAttackActionMan();
    ~ZoAttackActionMan() override;

    /// Queues an attack, which starts with the next update. Gives the id of the request.
    std::int32_t AddAttackAction(ZoAttackActionParam param);
    /// Loads an attack in advance. It does nothing for a file that was asked for before.
    void PreLoad(const ZoAttackActionParam& param);
    /// Removes the request or the attack with this id, if there is one.
    void RemoveAttackAction(std::int32_t id);
    /// Removes a request whose attack has not started yet. False when there is none.
    bool RemoveAttackActionParam(std::int32_t id);

    // These start an attack at once.
    Attack PlayAttackAction(const ZoAttackActionParam& param);
    Attack PlayAttackActionInEditor(const ZoAttackActionParam& param);
    /// An attack for the request: one that waits with its file loaded, or a new one.
    Attack GetPreLoadAttackAction(const ZoAttackActionParam& param);

    void Update(float seconds);
    /// Lets finished attacks wait for the next request of their file.
    void DestroyInValid();
    /// Drops the queued requests and the attacks that wait. Those that play go on.
    void OnLeaveScene();
    void Destroy();

    std::size_t PlayingCount() const { return mAttackActionList.size(); }

private:
    struct Request
    {
        ZoAttackActionParam param;
        EntityHold caster, target;
        std::int32_t Id() const { return param.GetHashCode(); }
    };

    /// How many attacks may start in one update: a reaction that starts its own attack again would never let it end.
    static constexpr int MAX_STARTS = 2000;

    Attack TakeOut(std::size_t index);

    std::deque<Request> mParamLst;
    std::vector<Attack> mAttackActionList;
    std::size_t mNextToTick = 0; // follows the list when that loses an attack during a tick
    std::map<std::string, std::deque<Attack>> mPreLoadDic;
};
