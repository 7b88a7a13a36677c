#pragma once

#include "engine/core/fields.h"

class ZoBinaryFile;

/// How a character turns eyes and head to what it looks at. Model files and actions store such settings.
class ZoEyeMovementsParam : public engine::Counted
{
public:
    /// Stands for a value that is not set.
    static constexpr float INVALID_VALUE = -999999;

    bool enableParam = false; // without it none of these values is used
    float mainWeight = INVALID_VALUE;
    float neckHorizontalWeight = INVALID_VALUE, neckVerticalWeight = INVALID_VALUE;
    float headTilt = INVALID_VALUE, neckTilt = INVALID_VALUE;
    float headSpeedForSwitchingTarget = INVALID_VALUE, headSpeedForFollowingTarget = INVALID_VALUE;

    void Reset();
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool CloneData(const ZoEyeMovementsParam* other);
    void Describe(engine::Fields& f);
};
