#pragma once

#include "engine/core/callback.h"
#include "engine/core/math.h"

/// A skill's hit, for the scenery around it. Each hit has an object of its own, by which listeners tell hits apart.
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

/// Hands hits to whoever wants to know of them.
class ZoScnSkillAffectedObjEventSender
{
public:
    static inline engine::Event<ZoScnSkillAffectedObjParam*> eventSender;
    static void OnEvent(ZoScnSkillAffectedObjParam* param);
};
