#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

#include <cstdint>

/// What a sweep hit: nothing, the ground, or a brush.
struct HIT_ENVTYPE
{
    static constexpr std::uint32_t HIT_NULL = 0;
    static constexpr std::uint32_t HIT_HMAP = 1;
    static constexpr std::uint32_t HIT_BRUSH = 2;
};

/// What a trace is for. Only scripts use these numbers.
struct TRACE_PURPOSE
{
    static constexpr std::uint32_t PURPOSE_PICK = 0;
    static constexpr std::uint32_t PURPOSE_MOVE = 1;
};

/// Kinds of things that a trace may check. The client's own traces don't ask for a kind: EnvTraceInfo::CheckFlag has
/// the brushes' own flags.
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
    engine::vec3 Start{0};       // the centre of the box
    engine::vec3 Extent{0};      // half its sizes
    engine::vec3 Delta{0};       // the whole movement
    engine::vec3 TerStart{0};    // the middle of the box's bottom, which must stay above the ground
    std::uint32_t CheckFlag = 0; // brushes with one of these flags are passed over

    float Fraction = 0; // how much of the movement is done at the hit, from 0 to 1
    engine::vec3 HitNormal{0};
    bool StartSolid = false;                      // the box starts inside something
    std::uint32_t ClsFlag = 0;                    // the flags of the brush that was hit
    std::uint32_t HitEnv = HIT_ENVTYPE::HIT_NULL; // a number of HIT_ENVTYPE
};
