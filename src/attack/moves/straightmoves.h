#pragma once

#include "attack/moves/zoattackactionmovebase.h"

/// At the target, at one speed.
class ZoAttackActionLinearMove : public ZoAttackActionMoveBase
{
public:
    using ZoAttackActionMoveBase::ZoAttackActionMoveBase;

    void StartMove(const vec3& vHost, const vec3& vTarget) override;
    bool TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos) override;

private:
    float mfSpeed = 0;
};

/// At the target, from rest.
class ZoAttackActionAccMove : public ZoAttackActionMoveBase
{
public:
    using ZoAttackActionMoveBase::ZoAttackActionMoveBase;

    void SetFlyAccSpeed(float acc) override { m_fAcc = acc; }
    void StartMove(const vec3& vHost, const vec3& vTarget) override;
    bool TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos) override;

private:
    float m_fAcc = 0, m_fSpeed = 0;
};

/// From high above a place near the target, until it is down at the target's height.
class ZoAttackActionMeteoricMove : public ZoAttackActionMoveBase
{
public:
    using ZoAttackActionMoveBase::ZoAttackActionMoveBase;

    void StartMove(const vec3& vHost, const vec3& vTarget) override;
    bool TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos) override;

private:
    static constexpr float HEIGHT = 10;

    float m_fRadius = 12;
};

/// Leaves sideways, turns to the target, and speeds up while it heads there. It has no time limit, and no mode names
/// it.
class ZoAttackActionMissibleMove : public ZoAttackActionMoveBase
{
public:
    using ZoAttackActionMoveBase::ZoAttackActionMoveBase;

    void StartMove(const vec3& vHost, const vec3& vTarget) override;
    bool TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos) override;

private:
    static constexpr float LAUNCH_SPEED = 5, ACCELERATION = 20;
    static constexpr float TURN_SPEED = 4.712389f; // 270 degrees a second
    static constexpr float ON_COURSE = 0.9659258f; // the cosine of 15 degrees

    float m_fCurVel = 0;
};
