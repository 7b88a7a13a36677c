#pragma once

#include "engine/core/node.h"
#include "entity/flock/zoflock.h"

#include <optional>

/// Starts and ends the flocks of the flock file by their ids. They outlive scenes, so a map's script removes its own.
class ZoFlockMan : public engine::Counted
{
public:
    static constexpr char FlockConfigBytes[] = "Assets&Resources&Config&FlockConfigBytes.bytes";

    static ZoFlockMan& GetInstance();

    /// Of a damaged file the flocks before the damage stay. Those that live keep their old records.
    bool LoadAllFlockConfig();
    /// The first call reads the file.
    engine::Ref<ZoFlockConfig> GetFlockConfig(std::int64_t id);

    /// Nothing happens for one that lives already.
    void AddFlockByID(std::int64_t flockID, engine::Transform* bindMaster);
    engine::Ref<ZoFlock> GetFlockByID(std::int64_t flockID) const;
    /// Sheep that follow a master die, and lie there until the flock is removed.
    void KillFlockByID(std::int64_t flockID);
    void RemoveFlockByID(std::int64_t flockID);
    void RemoveAllFlock();

    void Tick(float seconds);
    void Destroy();
    /// The node above all sheep.
    engine::Node* GetRootObj();

private:
    bool Read(ZoBinaryFile& file);

    std::optional<std::vector<engine::Ref<ZoFlockConfig>>> mFlockConfigs;
    std::vector<engine::Ref<ZoFlock>> mFlocks;
    engine::Ref<engine::Node> mRootObj;
};
