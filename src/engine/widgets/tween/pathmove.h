#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"
#include "engine/widgets/tween/easing.h"

namespace engine
{

/// Moves its node from where it stands through points of the world, without turning it. Before easing, the speed is
/// even.
class PathMove : public Component
{
public:
    struct Options
    {
        std::vector<vec3> path;
        float time = 1, delay = 0; // seconds of game time
        EaseType easetype = EaseType::linear;
    };

    /// Starts a move, in place of one that the node is making.
    static void Begin(Node& node, Options options);
    /// Stops the node where it is.
    static void Stop(Node& node, bool includeChildren);

    void EachFrame();

private:
    void Measure();
    vec3 PointAt(float share) const;

    Options mOptions;
    std::vector<float> mDistances; // along the path to each point; empty until the move has started
    float mElapsed = 0;
};

} // namespace engine
