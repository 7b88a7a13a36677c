#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

#include <cstdint>

/// What a sweep hit.
struct HIT_ENVTYPE
{
    static constexpr std::uint32_t HIT_NULL = 0;
    static constexpr std::uint32_t HIT_HMAP = 1;
    static constexpr std::uint32_t HIT_BRUSH = 2;
};

/// For scripts.
struct TRACE_PURPOSE
{
    static constexpr std::uint32_t PURPOSE_PICK = 0;
    static constexpr std::uint32_t PURPOSE_MOVE = 1;
};

/// Kinds of things that a trace may check.
struct CKTRACE
{
    static constexpr std::uint32_t CKTRACE_TERRAIN = 1;
    static constexpr std::uint32_t CKTRACE_SCENEOBJ = 2;
    static constexpr std::uint32_t CKTRACE_SCENE = CKTRACE_TERRAIN | CKTRACE_SCENEOBJ;
    static constexpr std::uint32_t CKTRACE_NPC = 4;
    static constexpr std::uint32_t CKTRACE_PLAYER = 8;
    static constexpr std::uint32_t CKTRACE_CHARACTEROBJECT = 16;
};

/// A box that moves along a line through the world, and the first thing it meets.
struct EnvTraceInfo : engine::Counted
{
    engine::vec3 Start{0};
    engine::vec3 Extent{0};
    engine::vec3 Delta{0};
    engine::vec3 TerStart{0};    // what must stay above the ground: the middle of the box's bottom
    std::uint32_t CheckFlag = 0; // brushes with one of these flags are passed over

    float Fraction = 0; // of the movement, up to the hit
    engine::vec3 HitNormal{0};
    bool StartSolid = false;
    std::uint32_t ClsFlag = 0; // of the brush
    std::uint32_t HitEnv = HIT_ENVTYPE::HIT_NULL;
};
