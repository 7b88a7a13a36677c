/*
 * Makes the flight path for a mode and holds what the paths share: the clock, the straight step,
 * the start area and some vector helpers. A path's StartMove calls the one here to reset the
 * clock, then sets its place and m_bIsMoving itself. Its TickMove asks FliesOn whether to go on,
 * takes a step, and clears m_bIsMoving when it lands. StartPoint joins CalcRange and GetRandOff to
 * pick a random start when an area is set.
 */
#include "attack/moves/zoattackactionmovebase.h"

#include "attack/moves/curvedmoves.h"
#include "attack/moves/parabolicmoves.h"
#include "attack/moves/straightmoves.h"
#include "engine/core/type.h"
#include "foundation/zomathutil.h"
#include "script/hook.h"

using engine::quat;
using engine::vec3;

namespace
{

// The numbers repeat those of ZoMoveMode and have to be changed together with them.
const bool moveModeNames = engine::Enumeration::Enter<ZoMoveMode>({{"enumLinearMove", 0},
                                                                   {"enumParabolicMove", 1},
                                                                   {"enumMissileMove", 2},
                                                                   {"enumMeteoricMove", 3},
                                                                   {"enumHelixMove", 4},
                                                                   {"enumCurvedMove", 5},
                                                                   {"enumAccMove", 6},
                                                                   {"enumOnTarget", 7},
                                                                   {"enumLink", 8},
                                                                   {"enumRandMove", 9},
                                                                   {"enumCustomParabolicMove", 10},
                                                                   {"enumCustomMissileMove", 11},
                                                                   {"enumCustomMeteoricMove", 12},
                                                                   {"enumOnTargetFix", 13},
                                                                   {"enumMoveModeNum", 14}});

} // namespace

engine::Ref<ZoAttackActionMoveBase> ZoAttackActionMoveBase::CreateMoveMethod(ZoMoveMode mode)
{
    HOOK(mode);
    using enum ZoMoveMode;
    switch (mode)
    {
    case enumLinearMove:
        return engine::Make<ZoAttackActionLinearMove>(mode);
    case enumParabolicMove:
        return engine::Make<ZoAttackActionParabolicMove>(mode);
    case enumHelixMove:
        return engine::Make<ZoAttackActionHelixMove>(mode);
    case enumCurvedMove:
        return engine::Make<ZoAttackActionCurvedMove>(mode);
    case enumAccMove:
        return engine::Make<ZoAttackActionAccMove>(mode);
    case enumCustomParabolicMove:
        return engine::Make<ZoAttackActionMultiDirParabolicMove>(mode);
    case enumCustomMeteoricMove:
        return engine::Make<ZoAttackActionMeteoricMove>(mode);
    // Modes such as enumMissileMove and enumMeteoricMove end up here, so a caller has to expect
    // null.
    default:
        return nullptr;
    }
}

// The flight

void ZoAttackActionMoveBase::StartMove(const vec3& vHost, const vec3& vTarget)
{
    HOOK_VOID(this, vHost, vTarget);
    m_CurrTime = 0;
}

bool ZoAttackActionMoveBase::TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos)
{
    HOOK(this, dwDeltaTime, vHostPos, vTargetPos);
    m_CurrTime += dwDeltaTime;
    // With a limit of 2 and ticks of 0.5 seconds, the fourth call ends the flight, wherever the
    // projectile is.
    if (m_CurrTime < m_dwMaxFlyTime)
        return false;
    m_bIsMoving = false;
    m_CurrTime = 0;
    return true;
}

void ZoAttackActionMoveBase::OnReset()
{
    HOOK_VOID(this);
    // Place and clock stay as they are; a path that asks FliesOn reports its end in the next tick.
    m_bIsMoving = false;
}

void ZoAttackActionMoveBase::Clear()
{
    HOOK_VOID(this);
}

bool ZoAttackActionMoveBase::FliesOn(float seconds)
{
    // The qualified name avoids the virtual call, which would lead back into the path's own
    // TickMove without end. The result is not enough for the caller: it is true only when time
    // runs out, whereas m_bIsMoving is also false after a landing. The two places are fillers, as
    // the clock does not use them.
    ZoAttackActionMoveBase::TickMove(seconds, m_vPos, m_vPos);
    return m_bIsMoving;
}

float ZoAttackActionMoveBase::StepTowards(vec3& point, const vec3& target, float length)
{
    // Taken before the step, so on arrival it still holds the last stretch and not zero.
    m_vMoveDir = target - point;
    const float distance = glm::length(m_vMoveDir);
    // A step of 0.5 with 0.3 to go becomes 0.3, which puts the point on the target.
    if (length >= distance)
    {
        length = distance;
        m_bIsMoving = false;
    }
    // Avoids a division by zero when the point is already there; it then stays where it is.
    if (distance > ZoMathUtil::FLOAT_EPSILON)
        point += m_vMoveDir / distance * length;
    return length;
}

// The area

vec3 ZoAttackActionMoveBase::StartPoint(const vec3& vHost, const vec3& vTarget)
{
    if (!m_bArea)
        return vHost;
    // Has to run before GetRandOff, which scales its draw by the three ranges set here.
    CalcRange(engine::Normalised(vTarget - vHost));
    return vHost + GetRandOff();
}

void ZoAttackActionMoveBase::CalcRange(const vec3& vDir)
{
    HOOK_VOID(this, vDir);
    vec3 forward(vDir.x, 0, vDir.z);
    // A direction that is almost vertical has no usable level part, so the area is lined up with
    // the z axis.
    if (glm::length(forward) < 0.01f)
        forward = {0, 0, 1};
    m_vXRange = glm::cross(UP, forward) * m_vSize.x;
    m_vYRange = UP * m_vSize.y;
    m_vZRange = forward * m_vSize.z;
    m_fSquare = glm::dot(m_vSize, m_vSize);
    m_fSquareH = ZoMathUtil::SqrMagnitudeH(m_vSize);
}

vec3 ZoAttackActionMoveBase::GetRandOff() const
{
    HOOK(this);
    const auto draw = ZoMathUtil::SymmetricRandom;
    vec3 share(0);
    // A shape that is none of the three keeps a share of zero, and the flight leaves from the host
    // itself.
    if (m_Shape == BOX || m_Shape == BALL)
    {
        // A ball draws again until the point is inside: (0.8, 0.1, 0.8) has a square sum of 1.29
        // and is rejected, while a box keeps it.
        do
            share = {draw(), draw(), draw()};
        while (m_Shape == BALL && glm::dot(share, share) > 1);
    }
    else if (m_Shape == CYLINDER)
    {
        // The height is drawn once, outside the loop, because only the level part can fall outside
        // the circle.
        const float height = draw();
        do
            share = {draw(), height, draw()};
        while (ZoMathUtil::SqrMagnitudeH(share) > 1);
    }
    return m_vXRange * share.x + m_vYRange * share.y + m_vZRange * share.z;
}

bool ZoAttackActionMoveBase::IsPosInRange(const vec3& vPos) const
{
    HOOK(this, vPos);
    // The place is measured from the centre of the area, along the world axes. Ball and cylinder
    // compare with squares that CalcRange sets, so it must have run since the size last changed;
    // the box reads m_vSize directly.
    switch (m_Shape)
    {
    case BOX:
        return glm::all(glm::lessThanEqual(glm::abs(vPos), m_vSize));
    case BALL:
        return glm::dot(vPos, vPos) <= m_fSquare;
    case CYLINDER:
        return std::abs(vPos.y) <= m_vSize.y && ZoMathUtil::SqrMagnitudeH(vPos) <= m_fSquareH;
    default:
        return true;
    }
}

// Vectors

float ZoAttackActionMoveBase::Normalize(const vec3& v) const
{
    HOOK(this, v);
    const float length = glm::length(v);
    return ZoMathUtil::FloatEqual(length, 0) ? 0 : length;
}

void ZoAttackActionMoveBase::AxisAngleToQuad(const vec3& vecAxis, float vAngle, quat& rotation) const
{
    HOOK_VOID(this, vecAxis, vAngle, rotation);
    // The angle is in radians and the axis must have length 1; otherwise the quaternion is not a
    // pure rotation and RotateVec would distort the vector.
    rotation = glm::angleAxis(vAngle, vecAxis);
}

quat ZoAttackActionMoveBase::ConvertFromAxisAngle(const vec3& vecAxis, float vAngle) const
{
    HOOK(this, vecAxis, vAngle);
    quat rotation(0, 0, 0, 0);
    AxisAngleToQuad(vecAxis, vAngle, rotation);
    return rotation;
}

vec3 ZoAttackActionMoveBase::RotateVec(const quat& q, const vec3& v) const
{
    HOOK(this, q, v);
    // A unit quaternion keeps the length, on which ZoAttackActionMissibleMove relies when it turns
    // its heading tick after tick.
    return q * v;
}
