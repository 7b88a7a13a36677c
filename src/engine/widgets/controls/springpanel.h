#pragma once

#include "engine/core/component.h"
#include "engine/widgets/tween/spring.h"

namespace engine
{

/// Springs a panel's node to a local position while its clip region stays where it is, then disables itself.
class SpringPanel : public Component
{
public:
    vec3 target{0};
    float strength = 10;
    /// After the last change of position; not when the spring is stopped or replaced.
    Callback<void()> onFinished;

    /// Starts the node's own, or a new one, without a finish callback. A scroll view there loses its momentum.
    static SpringPanel* Begin(Node& node, const vec3& target, float strength);
    static void Stop(Node& node);

    void EachFrame();
    void Describe(Fields& f) override;

protected:
    void Dead() override;

private:
    Spring::Way mWay;
    int mBegun = 0; // whoever hears of a move may begin the next spring
};

} // namespace engine
