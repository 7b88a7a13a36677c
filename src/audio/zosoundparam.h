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
    /// Stops one sound with this path, but only if the record loops.
    void StopSound() const;
    /// Starts loading the sound. It ignores both arguments: the priority is always normal, and the asset stays for as
    /// long as it is used.
    void PreLoad(LOADPRIORITY priority, ASSET_STAY_TYPE stayType) const;

    void Describe(engine::Fields& f);
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool CloneData(const ZoSoundParam* other);
    void OnResetClass();

    std::string SoundPath;
    float Volume = 1;
    float Pitch = 1; // it is stored but not used
    bool Loop = false;
    bool Is3DLevel = true;
    float LimitDuration = -1;
    std::int32_t LimitNum = -1;
};
