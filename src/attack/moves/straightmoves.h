#pragma once

#include "attack/moves/zoattackactionmovebase.h"

/// A straight flight at the target, at a steady speed.
class ZoAttackActionLinearMove : public ZoAttackActionMoveBase
{
public:
    using ZoAttackActionMoveBase::ZoAttackActionMoveBase;

    void StartMove(const vec3& vHost, const vec3& vTarget) override;
    bool TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos) override;

private:
    float mfSpeed = 0;
};

/// A straight flight at the target that speeds up from rest.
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

/// A fall from high above a place near the target, down to the target's height.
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

/// A flight that leaves sideways, turns to the target, and speeds up while it heads there. It has no time limit, and no
/// ZoMoveMode stands for it.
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
