#pragma once

#include "entity/entitytypes.h"
#include "foundation/zomathutil.h"
#include "resources/loadtypes.h"

#include <string>

/// The request to show one attack. It is a value: copies share its id, by which the attack is removed.
class ZoAttackActionParam
{
public:
    /// An empty request, which has no id.
    ZoAttackActionParam() = default;
    explicit ZoAttackActionParam(std::string attName);

    /// Raises the level of the effects. A lower level than the present one is ignored.
    void SetEffectLv(EffectLV level);
    std::int32_t GetHashCode() const { return mHashCode; }

    std::string AttName; // the asset path of its file
    std::uint32_t CastEntityID = 0, TargetEntityID = 0;
    engine::vec3 TargetPos = ZoMathUtil::INVALID_VECTOR3; // the target of flights into the scene
    EffectLV EffectLv = EffectLV::NORMAL;
    LOADPRIORITY Priority = LOADPRIORITY::NORMAL;
    ASSET_STAY_TYPE StayType = ASSET_STAY_TYPE::USE_LIFE;
    bool ShowEffect = true; // it is stored but not used

    // For its hits.
    bool hidehiteffect = false;
    bool HideRoleEffect = false;      // no effect and no flash on the target
    bool UsingBeginTargetPos = false; // hits in the scene show at BeginTargetPos
    engine::vec3 BeginTargetPos{0};
    std::string AudioPathName; // a further sound for each hit
    float SoundPlayDistance = 1000;
    float hitlimittime = 0.2f; // seconds before the target's reaction may start anew

private:
    std::int32_t mHashCode = 0;
};
