#pragma once

#include "attack/moves/zoattackactionmovebase.h"

/// Further settings that a flight path can be handed; none of the present paths reads any.
class ZoAttackActionMoveParam : public engine::Counted
{
public:
    explicit ZoAttackActionMoveParam(ZoMoveMode mode) : m_nMode(mode) {}

    ZoMoveMode MoveMode() const { return m_nMode; }
    /// Copies everything but the mode. It does nothing if the other one is of another class.
    virtual void Clone(const ZoAttackActionMoveParam* pParam);

private:
    ZoMoveMode m_nMode;
};

struct MissileValues
{
    float m_fInitYaw = 0;
    std::int32_t m_nCurveTime = 400;
    float m_fCurveAmplitude = 1;
    bool m_bAverage = false, m_bHalfAverage = false;
    std::int32_t m_nCurveStayTime = 0;
    float m_fCurveStayAmplitude = 1, m_fAngleSpeedStay = 1;
    bool m_bSelfRotate = false;
};

class ZoAttackActionMissileMoveParam : public ZoAttackActionMoveParam, public MissileValues
{
public:
    using ZoAttackActionMoveParam::ZoAttackActionMoveParam;

    void Clone(const ZoAttackActionMoveParam* pParam) override;
};
