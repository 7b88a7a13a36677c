#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

#include <array>
#include <cstdint>
#include <limits>

/// What a trace can hit.
struct ESENT_TYPE
{
    static constexpr std::uint32_t ESENT_NONE = 0;
    static constexpr std::uint32_t ESENT_TERRAIN = 1;
    static constexpr std::uint32_t ESENT_SCENEOBJ = 2;
    static constexpr std::uint32_t ESENT_PLAYER = 3;
    static constexpr std::uint32_t ESENT_NPC = 4;
    static constexpr std::uint32_t ESENT_MATTER = 5;
    static constexpr std::uint32_t ESENT_SUBOBJ = 6;
};

/// The result of a ray trace: the nearest hit, and the objects met along the way.
class ZoTraceRt : public engine::Counted
{
public:
    static constexpr int MOST_OBJECTS = 60;

    engine::vec3 hitPos{0};
    engine::vec3 hitNormal{0, 1, 0};
    float hitDist = std::numeric_limits<float>::max();
    std::uint32_t hitEntity = ESENT_TYPE::ESENT_NONE;
    std::array<double, MOST_OBJECTS> hitobjectID{};
    std::array<float, MOST_OBJECTS> hitobjectDist{};
    std::array<std::uint32_t, MOST_OBJECTS> hitobjectType{};
    engine::vec2 hituv{0};
    bool StartSolid = false;
    std::int32_t mIndex = 0; // how many objects there are

    /// All but the texture coordinate.
    void Reset();
    /// Notes an object; those after the sixtieth are dropped.
    void SetTraceRTInfo(double objectid, std::uint32_t hitentity, float hitdist);
};
