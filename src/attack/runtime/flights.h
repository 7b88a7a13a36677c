#pragma once

#include "attack/runtime/zoattackactioncompimplement.h"

struct FlightValues;

/// Launches the projectiles of a record and ticks them until the last has landed.
class ZoAttackFlightBase : public ZoAttackActionCompImplement
{
public:
    /// Only a damaged file asks for more projectiles than this; the others are left out.
    static constexpr std::int32_t MAX_FLY_COUNT = 1000;

    /// Makes a projectile. `index` says how many have left before it.
    void FlyToTarget(std::int32_t index);

    bool Update(float seconds) override;
    void OnTrigger() override;
    bool HasMissing() override;
    void PreCacheAction() override;

private:
    /// The values of the record; null without a record of its kind.
    virtual const FlightValues* Flight() const = 0;
    /// Where a projectile goes that follows no target.
    virtual engine::vec3 ScenePoint(const FlightValues& flight, const ZoEntity* caster) const = 0;
    virtual void OnLanded(const ZoAttackActionEvent&) {}

    void SetEnds(ZoAttackActionEvent& event, const FlightValues& flight) const;
};

/// The flight that an attack begins with. It tells the attack of each landing.
class ZoAttackFlyImplement : public ZoAttackFlightBase
{
public:
    Notice PartFinishCallback;
    engine::vec3 Offset{0}; // how far from the target the last projectile has landed

    void OnPartFinished();

    /// With a full effect pool it finishes without a projectile.
    void OnTrigger() override;
    void OnFinished() override;

private:
    const FlightValues* Flight() const override;
    engine::vec3 ScenePoint(const FlightValues& flight, const ZoEntity* caster) const override;
    void OnLanded(const ZoAttackActionEvent& event) override;
};

/// The flight back. It begins with each landing of a flight, unless it still plays. Its own landings are no hits.
class ZoAttackFlyBackImplement : public ZoAttackFlightBase
{
private:
    const FlightValues* Flight() const override;
    engine::vec3 ScenePoint(const FlightValues& flight, const ZoEntity* caster) const override;
};
