#pragma once

#include "engine/core/math.h"

namespace engine
{
class LineRenderer;
class Node;
} // namespace engine

/// A chain or a strand that grows from its start to its end, both in the world.
struct ZoChainParam
{
    float StartWidth = 0, EndWidth = 0;
    float SetpLength = 0; // of a link, or between two samples
    float MoveTime = 0;   // seconds until it reaches its end
    engine::vec3 StartPos{0}, EndPos{0};

    void SetParamInfo(const ZoChainParam& other);
    void SetPos(const engine::vec3& start, const engine::vec3& end);
};

/// A jagged lightning between two points in the world.
struct ZoLightningParam
{
    float StartWidth = 0, EndWidth = 0;
    float StepLength = 0;   // the smallest push aside
    float Displacement = 0; // the first one
    float SegmentTime = 0;  // seconds between two drawings
    engine::vec3 StartPos{0}, EndPos{0};
};

/// The node's line renderer, or a new one, without shadows.
engine::LineRenderer* PrepareBeamLine(engine::Node& node, float startWidth, float endWidth, const engine::Color& start,
                                      const engine::Color& end);
