#pragma once

#include "engine/core/component.h"
#include "engine/widgets/tween/spring.h"

namespace engine
{

/// Springs its node to a place, then disables itself. The target of a running one may be moved.
class SpringPosition : public Component
{
public:
    vec3 target{0};
    float strength = 10;
    bool worldSpace = false;
    bool ignoreTimeScale = false;

    /// Starts the node's own, or a new one.
    static SpringPosition* Begin(Node& node, const vec3& target, float strength);
    static void Stop(Node& node);

    void Disabled();
    void EachFrame();
    void Describe(Fields& f) override;

private:
    Spring::Way mWay;
};

} // namespace engine
