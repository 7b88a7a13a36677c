#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <string>

struct AIM_TYPE
{
    static constexpr std::int32_t NONE = 0;
    static constexpr std::int32_t CIRCULAR = 1;
    static constexpr std::int32_t RECTANGLE = 2;
    static constexpr std::int32_t SECTOR = 3;
    static constexpr std::int32_t RING = 4;
};

/// How an aim indicator looks.
struct ZoAimParam
{
    /// All values are zero.
    ZoAimParam() = default;
    /// With the usual values: it can be shown as soon as it has a template.
    explicit ZoAimParam(std::int32_t aimType);

    /// Does nothing; scripts may hook it.
    void Reset();

    std::int32_t AimType = AIM_TYPE::NONE;
    std::string AimPathName; // the template: a flat square with the aim material
    std::string BackGroundPathName;

    // Sizes are in metres, and angles in degrees.
    float Radius = 0, Angle = 0; // of circle and sector
    float RingInsideWidth = 0, RingOutsideWidth = 0;
    float Lenth = 0, Width = 0; // of the rectangle

    engine::Color BackGroundColor, EdgeColor, EdgeGraColor;
    float EdgeWidth = 0, EdgeGraWidth = 0;

    // The fill, and the bar at its front.
    float AnimTime = 0; // milliseconds; 0 for no fill
    engine::Color FrontColor, FrontBarColor;
    float FrontLength = 0, FrontSpeed = 0;
};
