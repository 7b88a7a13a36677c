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

    /// The index-th of a zone.
    ZoSheep(ZoFlock* flock, int zoneIndex, int index);
    /// At that distance and so many degrees from the master.
    ZoSheep(ZoFlock* flock, float radius, float angle);
    ~ZoSheep() override;

    /// Puts it into the world and asks for its model.
    void InitSheep();
    void OnEntityLoaded(const ZoEntityMessageParam& message);
    void Tick(float seconds);
    void Killed();
    /// From then on it belongs to no flock.
    void Release();

    /// One step towards its destination; true when it is there.
    bool TickMove(float seconds);
    vec3 GetPos() const;
    /// On the ground, where there is one.
    void SetPos(const vec3& point);
    void ResetPos();
    void SetDestPos(const vec3& point);
    void SetDir(const vec3& direction);
    static float DistanceH(const vec3& a, const vec3& b);
    vec3 GetRandomPoint(int index) const;
    vec3 GetSheepBindPos() const;

    /// For a place outside the flock's list the speeds stay.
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
    static constexpr float maxDeltaTime = 0.5f; // of a step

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
