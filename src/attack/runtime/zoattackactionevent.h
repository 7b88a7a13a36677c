#pragma once

#include "attack/moves/zoattackactionmovebase.h"
#include "attack/runtime/startedloops.h"
#include "effects/effecthold.h"
#include "entity/entityhold.h"

/// What a projectile hands to its flight path.
struct FlyDataParam
{
    float mfFlySpeed = 0, mfFlyAccSpeed = 0, mfMaxFlyTime = 0;
    float mFlyAngleVel = 0, mFlyRadius = 0, mGravity = 0;
    float mAngleZAxisStart = 0, mAngleXAxisStart = 0, mAngleZAxisEnd = 0, mAngleXAxisEnd = 0;
    float mDistanceOffset = 0;
};

/// One projectile: it waits for its turn, then carries an effect along a flight path. However it ends, it counts as a
/// hit.
class ZoAttackActionEvent : public engine::Counted
{
public:
    using vec3 = engine::vec3;

    enum class MoveEventState
    {
        enumWait = 0,
        enumFlying = 1,
        enumHit = 2,
        enumFinished = 3
    };

    explicit ZoAttackActionEvent(ZoMoveMode mode);

    // Each end is a bind point of an entity. The position is where that was last, or stands in for one that there never
    // was; ZoMathUtil::INVALID_VECTOR3 for none.
    ZoEntity* CastEntity() const { return mCastEntity.Get(); }
    void CastEntity(ZoEntity* entity) { mCastEntity = entity; }
    ZoEntity* TargetEntity() const { return mTargetEntity.Get(); }
    void TargetEntity(ZoEntity* entity) { mTargetEntity = entity; }
    vec3 CasterPos = ZoMathUtil::INVALID_VECTOR3, TargetPos = ZoMathUtil::INVALID_VECTOR3;
    std::string CasterBindPoint, CasterAttachHangerName, TargetBindPoint, TargetAttachHangerName;

    std::string EffectName;
    EffectLV EffectLv = EffectLV::NORMAL;
    ASSET_STAY_TYPE StayType = ASSET_STAY_TYPE::USE_LIFE;
    LOADPRIORITY Priority = LOADPRIORITY::LOW;
    const ZoSoundParam* SoundParam = nullptr; // of the launch; the record's

    ZoMoveMode Mode() const { return mMode; }
    float DelayTime = 0; // seconds from its first tick
    void MaxFlyTime(float seconds) { mFlyData.mfMaxFlyTime = seconds; }
    void SetFlyParam(float speed, float acceleration, float angleVel, float radius, float gravity, float angleZStart,
                     float angleXStart, float angleZEnd, float angleXEnd, float distanceOffset);

    void TickMove(float seconds);
    bool IsFinished() const;
    /// True once.
    bool IsHit();
    void HitTarget();
    /// How far from the target it has landed.
    vec3 GetOffsetPos() const;
    /// Ignores what is not finite.
    void SetTransform(const vec3& position, const vec3& direction);

    void RemoveEffect();
    void Clear();
    void OnReset();
    void OnDestroy();

    /// False when the entity can't tell; for a bind point that it lacks, its own position. "RangeBJ" is the hang point
    /// that is nearest to `curPos`.
    static bool GetPosition(ZoEntity* entity, vec3& position, const vec3& curPos, const std::string& bindPoint,
                            const std::string& hangerName);
    /// None for "default", and unless both are in use.
    static engine::Transform* GetTransformByID(std::uint32_t entityId, std::uint32_t casterId,
                                               const std::string& bindPoint);

private:
    void Launch();
    void PlaceEffect();
    void StartPath();
    void Fly(float seconds);
    void End();

    MoveEventState mState = MoveEventState::enumWait;
    bool mHit = false;
    float mdwCurSpan = 0;
    engine::Ref<ZoAttackActionMoveBase> mMove; // none for a mode without a path
    EffectHold<> mFlyEffect;
    EntityHold mTargetEntity, mCastEntity;
    ZoMoveMode mMode;
    FlyDataParam mFlyData;
    StartedLoops mLoops;
    ZoEffectParam mEffectParam;
};
