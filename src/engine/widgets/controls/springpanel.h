#pragma once

#include "engine/core/component.h"
#include "engine/widgets/tween/spring.h"

namespace engine
{

/// Moves a panel's node to a local position like a spring while its clip region stays in place. Then it disables
/// itself.
class SpringPanel : public Component
{
public:
    vec3 target{0};
    float strength = 10;
    /// Called when the node has arrived, but not when the spring is stopped or replaced.
    Callback<void()> onFinished;

    /// Starts the spring on that node, which is added when there is none. Its finish callback is removed, and a scroll
    /// view there loses its momentum.
    static SpringPanel* Begin(Node& node, const vec3& target, float strength);
    static void Stop(Node& node);

    void EachFrame();
    void Describe(Fields& f) override;

protected:
    void Dead() override;

private:
    Spring::Way mWay;
    int mBegun = 0; // a callback of a move may begin the next spring
};

} // namespace engine
