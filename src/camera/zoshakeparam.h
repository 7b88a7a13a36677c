#pragma once

#include <cstdint>

enum class CameraShakeType
{
    Random = 0,
    UpAndDown = 1,
    LeftAndRight = 2,
    ForwordAndBack = 3
};

/// Asks a camera or an entity to shake. Times are milliseconds of real time.
struct ZoShakeParam
{
    std::uint32_t MaxTime = 0;    // how long it shakes
    std::uint32_t PeriodTime = 0; // between two swings
    CameraShakeType ShakeMode = CameraShakeType::Random;
    float Amplitude = 0; // how far the first swing goes, in metres along the parent's axes
    float WeakValue = 0; // how much shorter each swing gets
    bool Loop = false;
};
