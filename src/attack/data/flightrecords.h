#pragma once

#include "attack/data/zoattackactioncomponentdata.h"
#include "foundation/editing/zoeditorattributes.h"

/// Whether an end of a flight, or a hit, follows an entity (Self) or stands in the scene.
enum class ZoAttackFlyUseType
{
    Self = 0,
    Scene = 1
};

enum class ZoAttackFlyTargetType
{
    EmitterToTarget = 0,
    TargetToEmitter = 1
};

/// Projectiles that leave one after the other. Metres and seconds.
struct FlightValues
{
    std::string EffectName;
    std::string EmitterUseType = "Self"; // a ZoAttackFlyUseType
    std::string EmitterBindPoint = "default";
    std::string EmitterAttachHangerName;
    std::string TargetUseType = "Self";
    std::string TargetBindPoint = "default";
    std::string FlyType = "enumLinearMove";        // a ZoMoveMode
    std::string FlyTargetType = "EmitterToTarget"; // a ZoAttackFlyTargetType
    std::int32_t FlyCount = 1;
    float FlyDelayTime = 0; // between two projectiles
    float FlySpeed = 1;
    float FlyAcc = 0;
    float FlyMaxTime = 2;
    // For the helix. The speed is in radians a second.
    float FlyAngelVel = 25.132742f;
    float FlyRadius = 1.5f;
    float Gravity = 9.8f;
    // The bounds of a tilted arc's two angles, in degrees.
    float AngleZAxisStart = 90, AngleXAxisStart = 90, AngleZAxisEnd = 90, AngleXAxisEnd = 90;
    /// Where a flight into the scene ends, as seen from the caster, if the request names no place.
    engine::vec3 Offset{0};
    float DistanceOffset = 0; // how far a tilted arc may miss its target

protected:
    void DescribeFlight(engine::Fields& f, std::uint32_t hangerSince, std::uint32_t offsetSince);
};

struct FlightBackValues : FlightValues
{
    FlightBackValues() { FlyTargetType = "TargetToEmitter"; }
};

class ZoAttackFlyData : public AttackRecord<ZoAttackActionType::FlyEffect, FlightValues>
{
public:
    static inline const ZoDisplayNameAttribute DisplayName{"飞行效果"};

    void Describe(engine::Fields& f) override;
    std::vector<std::string> GetEffectPathName() const override;
};

/// The second leg of a flight: it leaves when a projectile of the first has landed.
class ZoAttackFlyBackData : public AttackRecord<ZoAttackActionType::FlyBackEffect, FlightBackValues>
{
public:
    static inline const ZoDisplayNameAttribute DisplayName{"飞行返回效果"};

    void Describe(engine::Fields& f) override;
    std::vector<std::string> GetEffectPathName() const override;
};
