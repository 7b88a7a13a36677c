#pragma once

#include "engine/core/math.h"

namespace engine
{
class LineRenderer;
class Node;
} // namespace engine

/// What a growing chain or strand looks like. It grows from its start to its end, both positions in the world.
struct ZoChainParam
{
    float StartWidth = 0, EndWidth = 0;
    float SetpLength = 0; // the length of a link, or the distance between two points of a strand
    float MoveTime = 0;   // seconds until it reaches its end
    engine::vec3 StartPos{0}, EndPos{0};

    void SetParamInfo(const ZoChainParam& other);
    void SetPos(const engine::vec3& start, const engine::vec3& end);
};

/// A jagged lightning between two points in the world.
struct ZoLightningParam
{
    float StartWidth = 0, EndWidth = 0;
    float StepLength = 0;   // the line is not broken further when the next push aside would be smaller than this
    float Displacement = 0; // how far the middle of the line is pushed aside; later pushes are smaller
    float SegmentTime = 0;  // seconds between two drawings
    engine::vec3 StartPos{0}, EndPos{0};
};

/// Sets up the node's line renderer with these widths and colours, without shadows. A node that has none gets one.
engine::LineRenderer* PrepareBeamLine(engine::Node& node, float startWidth, float endWidth, const engine::Color& start,
                                      const engine::Color& end);
