#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

#include <cstdint>
#include <vector>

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
    static constexpr unsigned MOST_OBJECTS = 60;

    ZoTraceRt() { Reset(); }

    engine::vec3 hitPos;
    engine::vec3 hitNormal;
    float hitDist;
    std::uint32_t hitEntity; // see ESENT_TYPE
    std::vector<double> hitobjectID;
    std::vector<float> hitobjectDist;
    std::vector<std::uint32_t> hitobjectType;
    engine::vec2 hituv{0};
    bool StartSolid;
    std::uint32_t mIndex; // how many objects there are

    /// Resets everything but the texture coordinate.
    void Reset();
    /// Notes an object; those after the sixtieth are dropped.
    void SetTraceRTInfo(double objectid, std::uint32_t hitentity, float hitdist);
};
