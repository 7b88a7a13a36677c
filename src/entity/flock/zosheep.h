#pragma once

#include "engine/core/transform.h"
#include "entity/flock/zosheepfsm.h"

class ZoActorEntity;
struct ZoEntityMessageParam;
class ZoFlock;

/// One animal of a flock: a node that walks on the ground and carries an actor. It does nothing until its model is
/// there.
class ZoSheep : public engine::Counted
{
public:
    using vec3 = engine::vec3;

    /// An animal of a zone; `index` is its number there.
    ZoSheep(ZoFlock* flock, int zoneIndex, int index);
    /// An animal beside a master, at this distance in metres and this angle in degrees.
    ZoSheep(ZoFlock* flock, float radius, float angle);
    ~ZoSheep() override;

    /// Puts the animal into the world and starts loading its model.
    void InitSheep();
    void OnEntityLoaded(const ZoEntityMessageParam& message);
    void Tick(float seconds);
    void Killed();
    /// Takes it out of the world and out of its flock.
    void Release();

    /// Goes one step towards the destination. True when it is there.
    bool TickMove(float seconds);
    vec3 GetPos() const;
    /// Puts it on the ground at this position. Without a ground the height counts.
    void SetPos(const vec3& point);
    void ResetPos();
    void SetDestPos(const vec3& point);
    void SetDir(const vec3& direction);
    static float DistanceH(const vec3& a, const vec3& b);
    vec3 GetRandomPoint(int index) const;
    vec3 GetSheepBindPos() const;

    /// Takes one of the flock's speeds. An index outside the list changes nothing.
    void SetSpeedConfig(int speedConfigIndex);
    void SetSheepRunSpeed(float runSpeed);
    void PlayAction(const std::string& actName, float animSpeed);
    void StopAction();

    ZoFlock* Flock() const { return mFlock; }
    std::string GetSheepName() const;
    float AnimSpeed() const { return mAnimSpeed; }
    int ZoneIndex() const { return mZoneIndex; }
    bool IsLoaded() const { return isLoaded; }

private:
    static constexpr float maxDeltaTime = 0.5f; // the longest step in seconds

    ZoFlock* mFlock;
    engine::Ref<engine::Transform> transform;
    bool isLoaded = false;
    vec3 mDestPos{0}, mFacing{0};
    float mMoveSpeed = 0, mAnimSpeed = 1;
    ZoSheepFSM mFsm{*this};

    engine::Ref<ZoActorEntity> mEntity;
    int mZoneIndex = 0;
    vec3 mBornPos{0}, mBindOffset{0};
    std::string mName;
};
