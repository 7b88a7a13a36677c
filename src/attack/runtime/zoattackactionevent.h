#pragma once

#include "attack/moves/zoattackactionmovebase.h"
#include "attack/runtime/startedloops.h"
#include "effects/effecthold.h"
#include "entity/entityhold.h"
#include "foundation/zomathutil.h"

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

    // The projectile flies from a bind point of one entity to that of another. The positions are where the two points
    // were last. Without an entity they are the places to use instead; ZoMathUtil::INVALID_VECTOR3 stands for none.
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
    const ZoSoundParam* SoundParam = nullptr; // the sound of the launch, which belongs to the record

    ZoMoveMode Mode() const { return mMode; }
    float DelayTime = 0; // seconds from its first tick to its launch
    void MaxFlyTime(float seconds) { mFlyData.mfMaxFlyTime = seconds; }
    void SetFlyParam(float speed, float acceleration, float angleVel, float radius, float gravity, float angleZStart,
                     float angleXStart, float angleZEnd, float angleXEnd, float distanceOffset);

    void TickMove(float seconds);
    bool IsFinished() const;
    /// Whether it has hit. It is true only the first time that somebody asks.
    bool IsHit();
    void HitTarget();
    /// How far from the target it has landed.
    vec3 GetOffsetPos() const;
    /// Places the effect, unless a value is not finite.
    void SetTransform(const vec3& position, const vec3& direction);

    void RemoveEffect();
    void Clear();
    void OnReset();
    void OnDestroy();

    /// Finds the position of a bind point; if the entity lacks the point, its own position. "RangeBJ" stands for the
    /// hang point that is nearest to `curPos`. False when the entity can't tell, since its model has not loaded.
    static bool GetPosition(ZoEntity* entity, vec3& position, const vec3& curPos, const std::string& bindPoint,
                            const std::string& hangerName);
    /// The transform of a bind point. It is null for "default", and unless both entities are in use.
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
    engine::Ref<ZoAttackActionMoveBase> mMove; // null for a mode without a path
    EffectHold<> mFlyEffect;
    EntityHold mTargetEntity, mCastEntity;
    ZoMoveMode mMode;
    FlyDataParam mFlyData;
    StartedLoops mLoops;
    ZoEffectParam mEffectParam;
};
