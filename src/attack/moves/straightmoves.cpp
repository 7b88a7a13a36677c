/*
 * Flies projectiles without a precomputed curve: each tick looks at the target's present place and
 * takes one step. The steady and the accelerating flight share StepTowards, which stops them
 * exactly on the target, while the fall and the turning flight have their own steps and end tests.
 * A last step still returns false; the tick after it finds m_bIsMoving cleared and returns true.
 */
#include "attack/moves/straightmoves.h"

#include "engine/core/random.h"
#include "script/hook.h"

#include <glm/gtc/constants.hpp>

void ZoAttackActionLinearMove::StartMove(const vec3& vHost, const vec3& vTarget)
{
    HOOK_OVER_VOID(ZoAttackActionMoveBase::StartMove(vHost, vTarget), this, vHost, vTarget);
    ZoAttackActionMoveBase::StartMove(vHost, vTarget);
    // Leaves from the host itself; the start area has no effect on this path.
    m_vPos = vHost;
    m_vMoveDir = engine::Normalised(vTarget - vHost);
    // A copy for this flight, so a later SetFlySpeed counts only from the next launch.
    mfSpeed = m_fFlySpeed;
    m_bIsMoving = true;
}

bool ZoAttackActionLinearMove::TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos)
{
    HOOK_OVER(ZoAttackActionMoveBase::TickMove(dwDeltaTime, vHostPos, vTargetPos), this, dwDeltaTime, vHostPos,
              vTargetPos);
    if (!FliesOn(dwDeltaTime))
        return true;
    StepTowards(m_vPos, vTargetPos, mfSpeed * dwDeltaTime);
    return false;
}

void ZoAttackActionAccMove::StartMove(const vec3& vHost, const vec3& vTarget)
{
    HOOK_OVER_VOID(ZoAttackActionMoveBase::StartMove(vHost, vTarget), this, vHost, vTarget);
    ZoAttackActionMoveBase::StartMove(vHost, vTarget);
    m_fSpeed = 0;
    m_vPos = StartPoint(vHost, vTarget);
    m_vMoveDir = engine::Normalised(vTarget - m_vPos);
    m_bIsMoving = true;
}

bool ZoAttackActionAccMove::TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos)
{
    HOOK_OVER(ZoAttackActionMoveBase::TickMove(dwDeltaTime, vHostPos, vTargetPos), this, dwDeltaTime, vHostPos,
              vTargetPos);
    if (!FliesOn(dwDeltaTime))
        return true;
    // Accelerate gives the distance at the mean speed of the tick. From rest with m_fAcc 10, ticks
    // of 0.1 seconds fly 0.05 and then 0.15.
    StepTowards(m_vPos, vTargetPos, Accelerate(m_fSpeed, m_fAcc, dwDeltaTime));
    return false;
}

void ZoAttackActionMeteoricMove::StartMove(const vec3& vHost, const vec3& vTarget)
{
    HOOK_OVER_VOID(ZoAttackActionMoveBase::StartMove(vHost, vTarget), this, vHost, vTarget);
    ZoAttackActionMoveBase::StartMove(vHost, vTarget);
    // The host plays no part in the place: the fall starts above where the target is at the
    // launch.
    m_vPos = vTarget + UP * HEIGHT;
    if (m_bOneOfCluser)
    {
        // Scatters the start over a level disc, so the height above the target stays HEIGHT.
        const float angle = glm::two_pi<float>() * engine::Random::Float();
        const float distance = m_fRadius * engine::Random::Float();
        m_vPos += vec3(std::cos(angle), 0, std::sin(angle)) * distance;
    }
    m_vMoveDir = -UP;
    m_bIsMoving = true;
}

bool ZoAttackActionMeteoricMove::TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos)
{
    HOOK_OVER(ZoAttackActionMoveBase::TickMove(dwDeltaTime, vHostPos, vTargetPos), this, dwDeltaTime, vHostPos,
              vTargetPos);
    if (!FliesOn(dwDeltaTime))
        return true;
    m_vMoveDir = vTargetPos - m_vPos;
    m_vPos += engine::Normalised(m_vMoveDir) * (m_fFlySpeed * dwDeltaTime);
    // The step is not cut to the distance, so the height decides the end. Straight above the
    // target in steps of 3, the heights are 10, 7, 4, 1 and then -2, which is set to 0.
    if (m_vPos.y <= vTargetPos.y)
    {
        m_vPos.y = vTargetPos.y;
        m_bIsMoving = false;
    }
    return false;
}

void ZoAttackActionMissibleMove::StartMove(const vec3& vHost, const vec3& vTarget)
{
    HOOK_OVER_VOID(ZoAttackActionMoveBase::StartMove(vHost, vTarget), this, vHost, vTarget);
    ZoAttackActionMoveBase::StartMove(vHost, vTarget);
    m_vPos = StartPoint(vHost, vTarget);
    const vec3 flat = engine::Normalised({vTarget.x - m_vPos.x, 0, vTarget.z - m_vPos.z});
    // A quarter turn about the upright axis: with the target along +z it leaves along +x.
    m_vMoveDir = RotateVec(ConvertFromAxisAngle(UP, glm::half_pi<float>()), flat);
    m_fCurVel = LAUNCH_SPEED;
    m_bIsMoving = true;
}

bool ZoAttackActionMissibleMove::TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos)
{
    HOOK_OVER(ZoAttackActionMoveBase::TickMove(dwDeltaTime, vHostPos, vTargetPos), this, dwDeltaTime, vHostPos,
              vTargetPos);
    // FliesOn would count the time and end the flight at m_dwMaxFlyTime, so the flag is read
    // directly.
    if (!m_bIsMoving)
        return true;
    const vec3 way = vTargetPos - m_vPos, course = engine::Normalised(way);
    const float distance = glm::length(way), step = std::min(m_fCurVel * dwDeltaTime, distance);
    m_bIsMoving = step < distance;
    // Both vectors have to be of length 1 for the product to be a cosine; m_vMoveDir is therefore
    // kept as a direction here, not as the whole way.
    if (glm::dot(course, m_vMoveDir) > ON_COURSE)
    {
        m_fCurVel += ACCELERATION * dwDeltaTime;
        m_vPos += course * step;
        m_vMoveDir = course;
    }
    else
    {
        m_vPos += m_vMoveDir * step;
        // The axis stands across heading and way, so a positive angle turns towards the target. At
        // 60 ticks a second each turn is 4.5 degrees; a far target at 90 degrees comes within the
        // 15 degrees after about 17 ticks.
        const vec3 axis = engine::Normalised(glm::cross(m_vMoveDir, way));
        m_vMoveDir = RotateVec(ConvertFromAxisAngle(axis, TURN_SPEED * dwDeltaTime), m_vMoveDir);
    }
    return false;
}
