#pragma once

#include "engine/core/transform.h"
#include "entity/flock/zoflockconfig.h"

class ZoSheep;

/// Animals that wander in their zones, or keep around a master. Whatever they are, each is called a sheep.
class ZoFlock : public engine::Counted
{
public:
    /// The actor pool has no more models of one path.
    static constexpr std::size_t MOST_SHEEP = 500;

    ZoFlock(engine::Ref<ZoFlockConfig> config, engine::Transform* bindMaster);
    ~ZoFlock() override;

    /// New sheep, in place of those that it has.
    void InitFlock();
    void Tick(float seconds);
    void KillFlock();
    void RemoveBut(int index);
    void Release();

    std::int64_t GetFlockID() const;
    std::string GetModelPath() const;
    ENUM_FLOCK_PROCESS_TYPE GetProcessType() const;
    // None without a record, and for a place outside the list.
    const std::vector<engine::Ref<ZoFlockParamBase>>* GetFlockParams() const;
    const std::vector<engine::Ref<ZoFlockZoneConfig>>* GetFlockZones() const;
    ZoFlockParamBindMaster* GetBindMasterParam() const;
    ZoFlockSpeedConfig* GetSpeedConfig(int index) const;

    /// At height 0; the origin for a zone that there is not.
    engine::vec3 GetRandomPoint(int index) const;
    /// The origin without a master.
    engine::vec3 GetMasterPos() const;
    const std::vector<engine::Ref<ZoSheep>>& Sheeps() const { return mSheeps; }

private:
    void MakeBoundSheep();
    void MakeZoneSheep();

    engine::Ref<ZoFlockConfig> mConfig;
    std::vector<engine::Ref<ZoSheep>> mSheeps;
    engine::Ref<engine::Transform> mBindMaster;
};
