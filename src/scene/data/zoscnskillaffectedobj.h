#pragma once

#include "engine/core/callback.h"
#include "engine/core/math.h"

/// A hit of a skill, to which grass and buildings around it react. Each hit is an object of its own, so that listeners
/// can tell two hits apart.
class ZoScnSkillAffectedObjParam : public engine::Counted
{
public:
    ZoScnSkillAffectedObjParam(float effectRadius, float power, const engine::vec3& centerPos)
        : _effectRadius(effectRadius), _power(power), _centerPos(centerPos)
    {
    }

    float _effectRadius, _power;
    engine::vec3 _centerPos;
};

/// Passes the hits that scripts make with OnEvent on to whoever has subscribed. Those of attacks go to the scene alone.
class ZoScnSkillAffectedObjEventSender
{
public:
    static inline engine::Event<ZoScnSkillAffectedObjParam*> eventSender;
    static void OnEvent(ZoScnSkillAffectedObjParam* param);
};
