#pragma once

#include "engine/core/math.h"
#include "resources/loadtypes.h"

class ZoBinaryFile;

/// The sound of one component of a skill attack, as the attack's data file stores it.
class ZoSoundParam
{
public:
    /// False, with a line in the log, when there is no such asset. An empty path plays nothing and is no failure.
    bool PlaySound(const engine::vec3& position) const;
    /// Also gives the id by which a loop is stopped; 0 when nothing plays.
    bool PlaySound(const engine::vec3& position, std::int32_t& id) const;
    /// Of a looping record: stops one sound of its path.
    void StopSound() const;
    /// Always with the normal priority, and for as long as the asset is used.
    void PreLoad(LOADPRIORITY priority, ASSET_STAY_TYPE stayType) const;

    void Describe(engine::Fields& f);
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool CloneData(const ZoSoundParam* other);
    void OnResetClass();

    std::string SoundPath;
    float Volume = 1;
    float Pitch = 1; // only stored
    bool Loop = false;
    bool Is3DLevel = true;
    float LimitDuration = -1;
    std::int32_t LimitNum = -1;
};
