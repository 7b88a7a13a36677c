/*
 * Flies projectiles on two bent paths: one swings away before it homes in, the other circles a
 * centre that moves. StartMove sets the start point and the first state, and TickMove lets FliesOn
 * count the time before it moves anything. Both take their sideways directions from AxesAcross,
 * and both end through StepTowards, which clears m_bIsMoving on arrival.
 */
#include "attack/moves/curvedmoves.h"

#include "engine/core/random.h"
#include "script/hook.h"

namespace
{

/// Two axes of any length across a way.
struct AxesAcross
{
    explicit AxesAcross(const engine::vec3& way) : isSteep(std::abs(way.y) > 0.9f)
    {
        // A vertical way crossed with the y axis gives zero, so a steep one is crossed with the x
        // axis. The way is not normalised: (10, 1, 0) is steep here, though it climbs by less than
        // 6 degrees.
        if (isSteep)
        {
            lift = glm::cross(way, {1, 0, 0});
            side = glm::cross(lift, way);
        }
        else
        {
            side = glm::cross({0, 1, 0}, way);
            lift = glm::cross(way, side);
        }
    }

    bool isSteep; // by metres of height, not by angle
    engine::vec3 side, lift;
};

} // namespace

void ZoAttackActionCurvedMove::StartMove(const vec3& vHost, const vec3& vTarget)
{
    HOOK_OVER_VOID(ZoAttackActionMoveBase::StartMove(vHost, vTarget), this, vHost, vTarget);
    ZoAttackActionMoveBase::StartMove(vHost, vTarget);
    m_vPos = StartPoint(vHost, vTarget);
    m_vMoveDir = vTarget - m_vPos;
    using engine::Normalised;
    AxesAcross axes(m_vMoveDir);
    // Taken before the flip below, which would turn this product round to point away from the
    // target.
    const vec3 forward = Normalised(glm::cross(axes.side, axes.lift));
    // Only the steep case can give a lift that points down: a way of (0, 5, -3) gives (0, -3, -5),
    // which becomes (0, 3, 5).
    if (axes.isSteep && axes.lift.y < 0)
        axes.lift = -axes.lift;

    const float aside = engine::Random::Float(-1, 1);
    const float up = engine::Random::Float(0, 1);
    const float ahead = engine::Random::Float(-1, 0);
    m_vVel = Normalised(Normalised(axes.side) * aside + Normalised(axes.lift) * up + forward * ahead) * m_fFlySpeed;
    m_bIsMoving = m_vMoveDir != vec3(0);
    m_bLine = false;
}

bool ZoAttackActionCurvedMove::TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos)
{
    HOOK_OVER(ZoAttackActionMoveBase::TickMove(dwDeltaTime, vHostPos, vTargetPos), this, dwDeltaTime, vHostPos,
              vTargetPos);
    if (!FliesOn(dwDeltaTime))
        return true;
    m_vMoveDir = vTargetPos - m_vPos;
    if (!m_bLine)
        Steer(engine::Normalised(m_vMoveDir), dwDeltaTime);
    // This is no else branch: Steer does not move the projectile in the tick in which it finds the
    // course, so the straight step has to follow at once.
    if (m_bLine)
        StepTowards(m_vPos, vTargetPos, Accelerate(m_fLineSpeed, m_fAcc, dwDeltaTime));
    return false;
}

void ZoAttackActionCurvedMove::Steer(const vec3& course, float seconds)
{
    const vec3 heading = engine::Normalised(m_vVel);
    if (glm::dot(heading, course) > ON_COURSE)
    {
        m_fLineSpeed = glm::length(m_vVel);
        m_bLine = true;
    }
    else if (glm::dot(m_vVel, m_vMoveDir) > 0)
    {
        // The push shrinks as the heading nears the course, so it mostly turns the velocity.
        m_vVel += (course - heading) * m_fAcc * seconds;
        m_vPos += m_vVel * seconds;
    }
    else
    {
        // While it flies away, the push brakes it first: at 5 straight away and m_fAcc 10, 0.1
        // seconds leave a speed of 4 and carry it 0.45 further off.
        const vec3 before = std::exchange(m_vVel, m_vVel + course * m_fAcc * seconds);
        m_vPos += (before + m_vVel) * seconds * 0.5f;
    }
}

void ZoAttackActionHelixMove::StartMove(const vec3& vHost, const vec3& vTarget)
{
    HOOK_OVER_VOID(ZoAttackActionMoveBase::StartMove(vHost, vTarget), this, vHost, vTarget);
    ZoAttackActionMoveBase::StartMove(vHost, vTarget);
    m_vCenter = StartPoint(vHost, vTarget);
    m_vMoveDir = vTarget - m_vCenter;
    const float distance = glm::length(m_vMoveDir);
    // Raises a speed that is too low to arrive in time: 20 metres at 5 with a limit of 2 seconds
    // gives 10.
    m_fSpeed = m_fFlySpeed * m_dwMaxFlyTime < distance ? distance / m_dwMaxFlyTime : m_fFlySpeed;
    m_fAngle = m_fTotalFlyDis = 0;
    Circle(m_fRadius);
    m_bIsMoving = true;
}

bool ZoAttackActionHelixMove::TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos)
{
    HOOK_OVER(ZoAttackActionMoveBase::TickMove(dwDeltaTime, vHostPos, vTargetPos), this, dwDeltaTime, vHostPos,
              vTargetPos);
    if (!FliesOn(dwDeltaTime))
        return true;
    m_fTotalFlyDis += StepTowards(m_vCenter, vTargetPos, Accelerate(m_fSpeed, m_fAcc, dwDeltaTime));
    m_fAngle -= m_fAngleVel * dwDeltaTime;
    const float distance = glm::length(m_vMoveDir); // before the step
    // With a launch radius of 1.5, 5 metres to go and 6 flown, the circle is 1.5 * 5 / 11, about
    // 0.68. The test avoids 0 / 0.
    Circle(distance > 0 ? m_fRadius * distance / (distance + m_fTotalFlyDis) : 0);
    return false;
}

void ZoAttackActionHelixMove::Circle(float radius)
{
    const AxesAcross axes(m_vMoveDir);
    m_vPos = m_vCenter + engine::Normalised(axes.side) * radius * std::cos(m_fAngle) +
             engine::Normalised(axes.lift) * radius * std::sin(m_fAngle);
}
