#pragma once

#include "engine/core/node.h"
#include "entity/flock/zoflock.h"

#include <optional>

/// Starts and ends the flocks of the flock file by their ids. Flocks stay when the map is left, so the script of a map
/// removes its flocks.
class ZoFlockMan : public engine::Counted
{
public:
    static constexpr char FlockConfigBytes[] = "Assets&Resources&Config&FlockConfigBytes.bytes";

    static ZoFlockMan& GetInstance();

    /// Reads the flock file anew. Flocks that live already keep their old records. False for a damaged file, of which
    /// the records before the damage are kept.
    bool LoadAllFlockConfig();
    /// The record of a flock. The first call reads the file.
    engine::Ref<ZoFlockConfig> GetFlockConfig(std::int64_t id);

    /// Starts a flock. `bindMaster` is the master that it follows, if it is of that kind. A flock that lives already is
    /// not changed.
    void AddFlockByID(std::int64_t flockID, engine::Transform* bindMaster);
    engine::Ref<ZoFlock> GetFlockByID(std::int64_t flockID) const;
    /// Lets animals that follow a master die. They lie there until the flock is removed.
    void KillFlockByID(std::int64_t flockID);
    void RemoveFlockByID(std::int64_t flockID);
    void RemoveAllFlock();

    void Tick(float seconds);
    void Destroy();
    /// The node that all sheep stand below.
    engine::Node* GetRootObj();

private:
    bool Read(ZoBinaryFile& file);

    std::optional<std::vector<engine::Ref<ZoFlockConfig>>> mFlockConfigs;
    std::vector<engine::Ref<ZoFlock>> mFlocks;
    engine::Ref<engine::Node> mRootObj;
};
