#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

class ZoAttackActionMoveParam;

/// The modes without a remark have no flight path.
enum class ZoMoveMode
{
    enumLinearMove = 0,    // straight
    enumParabolicMove = 1, // an upright arc
    enumMissileMove = 2,
    enumMeteoricMove = 3,
    enumHelixMove = 4,  // round the straight line
    enumCurvedMove = 5, // away first, then round to the target
    enumAccMove = 6,    // straight, from rest
    enumOnTarget = 7,
    enumLink = 8,
    enumRandMove = 9,
    enumCustomParabolicMove = 10, // an arc that is tilted and may miss
    enumCustomMissileMove = 11,
    enumCustomMeteoricMove = 12, // from above
    enumOnTargetFix = 13,
    enumMoveModeNum = 14
};

/// The flight path of one projectile: given its parameters, started, and then ticked with the place where the target
/// is now. World space, metres, seconds and radians.
class ZoAttackActionMoveBase : public engine::Counted
{
public:
    using vec3 = engine::vec3;
    using quat = engine::quat;

    explicit ZoAttackActionMoveBase(ZoMoveMode mode) : mMode(mode) {}

    /// Makes the flight path of a mode; null for a mode without one.
    static engine::Ref<ZoAttackActionMoveBase> CreateMoveMethod(ZoMoveMode mode);

    ZoMoveMode Mode() const { return mMode; }
    void MoveParam(const ZoAttackActionMoveParam* param) { m_pMoveParam = param; }
    void SetFlySpeed(float fSpeed) { m_fFlySpeed = fSpeed; }
    void SetMaxFlyTime(float dwTime) { m_dwMaxFlyTime = dwTime; }
    void SetGravity(float fGravity) { m_fGravity = fGravity; }
    // Each path takes those that it has a use for. The four angles are degrees.
    virtual void SetAngleZAxisStart(float) {}
    virtual void SetAngleXAxisStart(float) {}
    virtual void SetAngleZAxisEnd(float) {}
    virtual void SetAngleXAxisEnd(float) {}
    virtual void SetFlyAccSpeed(float) {}
    virtual void SetFlyAngelVel(float) {}
    virtual void SetFlyRadius(float) {}
    virtual void SetOffSetDistance(float) {}

    virtual void StartMove(const vec3& vHost, const vec3& vTarget);
    /// Flies on for some seconds. True when the flight is over: in the tick after its last step, or in that in which
    /// its time runs out.
    virtual bool TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos);
    virtual void OnReset();
    virtual void Clear();

    const vec3& GetPos() const { return m_vPos; }
    /// The direction of the flight, as a vector of any length.
    const vec3& GetMoveDir() const { return m_vMoveDir; }
    /// How far from the target it lands.
    const vec3& GetOffSet() const { return m_vOffSet; }

    // The area round the start point from which a flight may leave.
    void CalcRange(const vec3& vDir);
    vec3 GetRandOff() const;
    bool IsPosInRange(const vec3& vPos) const;

    /// The length of a vector; 0 for a very short one.
    float Normalize(const vec3& v) const;
    void AxisAngleToQuad(const vec3& vecAxis, float vAngle, quat& rotation) const;
    quat ConvertFromAxisAngle(const vec3& vecAxis, float vAngle) const;
    vec3 RotateVec(const quat& q, const vec3& v) const;

protected:
    static constexpr vec3 UP{0, 1, 0};

    enum Shape
    {
        BOX = 0,
        BALL = 1,
        CYLINDER = 2
    };

    /// Lets the time go on. True when there is another step to fly.
    bool FliesOn(float seconds);
    /// Moves the point straight at the target, and ends the flight when it gets there. Gives the length of the step.
    float StepTowards(vec3& point, const vec3& target, float length);
    /// Changes the speed, and gives the distance that was flown meanwhile.
    static float Accelerate(float& speed, float acceleration, float seconds)
    {
        const float before = std::exchange(speed, speed + acceleration * seconds);
        return (before + speed) * seconds * 0.5f;
    }
    vec3 StartPoint(const vec3& vHost, const vec3& vTarget);

    vec3 m_vPos{0}, m_vMoveDir{0}, m_vOffSet{0};
    float m_fFlySpeed = 0, m_fGravity = 0;
    float m_dwMaxFlyTime = 2, m_CurrTime = 0;
    bool m_bIsMoving = false;
    bool m_bOneOfCluser = true; // meteors are scattered

    bool m_bArea = false;
    std::int32_t m_Shape = BOX;
    vec3 m_vSize{0}; // half the size of the area: sideways, upward and forward

private:
    vec3 m_vXRange{0}, m_vYRange{0}, m_vZRange{0};
    float m_fSquare = 0, m_fSquareH = 0;
    ZoMoveMode mMode;
    const ZoAttackActionMoveParam* m_pMoveParam = nullptr;
};
