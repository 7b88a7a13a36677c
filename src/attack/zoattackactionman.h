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

    /// It starts with the next update. Gives the request's id.
    std::int32_t AddAttackAction(ZoAttackActionParam param);
    /// Has one wait for the first request; nothing for a file that was asked for before.
    void PreLoad(const ZoAttackActionParam& param);
    /// A request or an attack; an id that is neither does nothing.
    void RemoveAttackAction(std::int32_t id);
    bool RemoveAttackActionParam(std::int32_t id);

    // At once.
    Attack PlayAttackAction(const ZoAttackActionParam& param);
    Attack PlayAttackActionInEditor(const ZoAttackActionParam& param);
    /// One that waits, or a new one.
    Attack GetPreLoadAttackAction(const ZoAttackActionParam& param);

    void Update(float seconds);
    /// Parks the finished ones.
    void DestroyInValid();
    /// Those that play go on.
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

    /// In one update; a reaction that starts its own attack again would never let it end.
    static constexpr int MAX_STARTS = 2000;

    Attack TakeOut(std::size_t index);

    std::deque<Request> mParamLst;
    std::vector<Attack> mAttackActionList;
    std::size_t mNextToTick = 0; // follows the list when that loses an attack during a tick
    std::map<std::string, std::deque<Attack>> mPreLoadDic;
};
