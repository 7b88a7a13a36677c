#pragma once

#include "engine/core/transform.h"
#include "entity/flock/zoflockconfig.h"

class ZoSheep;

/// A flock of animals that wander in their zones or stay around a master. Here each of them is called a sheep, whatever
/// it is.
class ZoFlock : public engine::Counted
{
public:
    /// The most animals of a flock. The actor pool does not lend more of one model.
    static constexpr std::size_t MOST_SHEEP = 500;

    ZoFlock(engine::Ref<ZoFlockConfig> config, engine::Transform* bindMaster);
    ~ZoFlock() override;

    /// Makes all sheep anew.
    void InitFlock();
    void Tick(float seconds);
    /// Tells the sheep to die. Only those that follow a master do.
    void KillFlock();
    /// Removes all sheep but one.
    void RemoveBut(int index);
    void Release();

    std::int64_t GetFlockID() const;
    std::string GetModelPath() const;
    ENUM_FLOCK_PROCESS_TYPE GetProcessType() const;
    // Null without a record, or for an index outside the list.
    const std::vector<engine::Ref<ZoFlockParamBase>>* GetFlockParams() const;
    const std::vector<engine::Ref<ZoFlockZoneConfig>>* GetFlockZones() const;
    ZoFlockParamBindMaster* GetBindMasterParam() const;
    ZoFlockSpeedConfig* GetSpeedConfig(int index) const;

    /// A random point in a zone, at height 0; the origin when there is no such zone.
    engine::vec3 GetRandomPoint(int index) const;
    /// The position of the master; the origin without one.
    engine::vec3 GetMasterPos() const;
    const std::vector<engine::Ref<ZoSheep>>& Sheeps() const { return mSheeps; }

private:
    void MakeBoundSheep();
    void MakeZoneSheep();

    engine::Ref<ZoFlockConfig> mConfig;
    std::vector<engine::Ref<ZoSheep>> mSheeps;
    engine::Ref<engine::Transform> mBindMaster;
};
