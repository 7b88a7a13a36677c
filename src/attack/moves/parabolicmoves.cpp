/*
 * Flies projectiles on arcs whose shape is worked out once, in StartMove, from the flight time
 * that TimeOfArc gives. TickMove then adds up the motion along the base of the arc and the lift
 * separately, joins them, and shifts the sum by what the target has moved since the launch.
 * Without an arc, StartMove puts the projectile at its goal with m_bIsMoving false, so the next
 * TickMove reports the end before it uses any arc values.
 */
#include "attack/moves/parabolicmoves.h"

#include "engine/core/random.h"
#include "script/hook.h"

namespace
{

/// How many seconds the arc takes. It is 0 when there is no arc: without speed, or without a way to go.
float TimeOfArc(const engine::vec3& way, float speed)
{
    const float time = speed > 0 ? glm::length(way) / speed : 0;
    // A tiny speed can overflow the quotient to infinity, which would spoil every velocity derived
    // from it.
    return std::isfinite(time) ? time : 0;
}

} // namespace

void ZoAttackActionParabolicMove::StartMove(const vec3& vHost, const vec3& vTarget)
{
    HOOK_OVER_VOID(ZoAttackActionMoveBase::StartMove(vHost, vTarget), this, vHost, vTarget);
    ZoAttackActionMoveBase::StartMove(vHost, vTarget);
    m_vDownPos = m_vPos = StartPoint(vHost, vTarget);
    mPreTargetPos = vTarget;
    const vec3 way = m_vMoveDir = vTarget - m_vPos;
    const float time = TimeOfArc(way, m_fFlySpeed);
    m_bIsMoving = time > 0;
    if (!m_bIsMoving)
    {
        m_vPos = vTarget;
        return;
    }
    mY = m_vPos.y;
    mXVel = way.x / time;
    // Solves height = speed * time - gravity * time² / 2 for the speed. A level way of 20 at speed
    // 10 takes 2 seconds; with gravity 10 it starts upward at 10, is 5 high after one second and
    // back at 0 after two.
    mYVel = way.y / time + time * m_fGravity * 0.5f;
    mZVel = way.z / time;
    m_vDownDir = engine::Normalised({way.x, 0, way.z});
}

bool ZoAttackActionParabolicMove::TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos)
{
    HOOK_OVER(ZoAttackActionMoveBase::TickMove(dwDeltaTime, vHostPos, vTargetPos), this, dwDeltaTime, vHostPos,
              vTargetPos);
    if (!FliesOn(dwDeltaTime))
        return true;
    mY += Accelerate(mYVel, -m_fGravity, dwDeltaTime);
    m_vMoveDir = {mXVel, mYVel, mZVel};

    const float left = glm::length(glm::vec2(vTargetPos.x - m_vDownPos.x, vTargetPos.z - m_vDownPos.z));
    const bool hasPassed = glm::dot(vTargetPos - m_vPos, m_vDownDir) < 0;
    // The last step is cut to what is left: 0.1 seconds at 10 would be 1 metre, but with 0.4 left
    // it moves 0.4 and the flight ends. A target that is already behind gets no step.
    const float step = hasPassed ? 0 : std::min(m_fFlySpeed * dwDeltaTime, left);
    m_bIsMoving = !hasPassed && step < left;
    m_vDownPos += m_vDownDir * step;
    m_vPos = vec3(m_vDownPos.x, mY, m_vDownPos.z) + (vTargetPos - mPreTargetPos);
    return false;
}

void ZoAttackActionMultiDirParabolicMove::StartMove(const vec3& vHost, const vec3& vTarget)
{
    HOOK_OVER_VOID(ZoAttackActionMoveBase::StartMove(vHost, vTarget), this, vHost, vTarget);
    ZoAttackActionMoveBase::StartMove(vHost, vTarget);
    m_vDownPos = m_vPos = StartPoint(vHost, vTarget);
    const float angleZ = engine::Random::Float(mAngleZAxisStart, mAngleZAxisEnd);
    const float angleX = engine::Random::Float(mAngleXAxisStart, mAngleXAxisEnd);
    m_vOffSet.x = engine::Random::Float(-mOffsetDistance, mOffsetDistance);
    m_vOffSet.z = engine::Random::Float(-mOffsetDistance, mOffsetDistance);
    // Unlike in the upright arc, this includes the random offset, so TickMove has to add m_vOffSet
    // before it compares.
    mPreTargetPos = vTarget + m_vOffSet;

    const vec3 way = m_vMoveDir = mPreTargetPos - m_vPos;
    const float time = TimeOfArc(way, m_fFlySpeed);
    m_bIsMoving = time > 0;
    if (!m_bIsMoving)
    {
        m_vPos = mPreTargetPos;
        return;
    }
    // Tilt must come first, since the speeds below are the shares of the way along the two
    // directions it sets.
    Tilt(engine::Normalised(way), angleZ, angleX);
    m_fDeltaUpSpeed = glm::dot(way, m_vUpDir) / time;
    // The extra speed is used up by gravity exactly when the time is over, so arc and straight
    // line meet again at the goal.
    mDisplaceVel = m_fDeltaUpSpeed + time * m_fGravity * 0.5f;
    m_fForwardSpeed = glm::dot(way, m_vForwardDir) / time;
    m_fUpDeltaDisplay = mDisplace = 0;
}

bool ZoAttackActionMultiDirParabolicMove::TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos)
{
    HOOK_OVER(ZoAttackActionMoveBase::TickMove(dwDeltaTime, vHostPos, vTargetPos), this, dwDeltaTime, vHostPos,
              vTargetPos);
    if (!FliesOn(dwDeltaTime))
        return true;
    m_vDownPos += m_vForwardDir * m_fForwardSpeed * dwDeltaTime;
    mDisplace += Accelerate(mDisplaceVel, -m_fGravity, dwDeltaTime);
    m_fUpDeltaDisplay += m_fDeltaUpSpeed * dwDeltaTime;
    // The arc has come down to the straight line, which marks the landing; the lift is set to the
    // line so that the projectile does not sink below it.
    if (mDisplace < m_fUpDeltaDisplay)
    {
        mDisplace = m_fUpDeltaDisplay;
        m_bIsMoving = false;
    }
    // For a target that stands still the bracket is zero, as mPreTargetPos already holds its place
    // plus the offset.
    m_vPos = m_vDownPos + m_vUpDir * mDisplace + (vTargetPos + m_vOffSet - mPreTargetPos);
    m_vMoveDir = m_vForwardDir * m_fForwardSpeed + m_vUpDir * mDisplaceVel;
    return false;
}

void ZoAttackActionMultiDirParabolicMove::Tilt(const vec3& forward, float angleZ, float angleX)
{
    using engine::Normalised;
    const vec3 up = Normalised(glm::cross(forward, Normalised(glm::cross(UP, forward))));
    const vec3 side = Normalised(glm::cross(up, forward));
    const vec3 across = std::cos(angleZ) * side + std::sin(angleZ) * up;
    // Both angles at 90 degrees give an upright arc: across becomes up, and so does m_vUpDir. An
    // angleX of 0 lays the lift along the way itself.
    m_vUpDir = std::cos(angleX) * forward + std::sin(angleX) * across;
    // This lies in the plane of the way and m_vUpDir, at a right angle to the latter, so the two
    // shares add up to the whole way.
    m_vForwardDir = glm::cross(glm::cross(across, forward), m_vUpDir);
}
