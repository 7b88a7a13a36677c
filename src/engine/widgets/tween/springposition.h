#pragma once

#include "engine/core/component.h"
#include "engine/widgets/tween/spring.h"

#include <optional>

namespace engine
{

/// Moves its node to a place like a spring, then disables itself. The target may change meanwhile.
class SpringPosition : public Component
{
public:
    vec3 target{0};
    float strength = 10;
    bool worldSpace = false;
    bool ignoreTimeScale = false;
    std::optional<vec3> lastPlace; // where it has left the node; if set, it stops when somebody else moves that

    /// Starts the spring on that node, which is added when there is none.
    static SpringPosition* Begin(Node& node, const vec3& target, float strength);
    static void Stop(Node& node);
    /// Puts the node at once where its spring would take it.
    static void Finish(Node& node);

    void Disabled();
    void EachFrame();
    void Describe(Fields& f) override;

private:
    /// Somebody else has moved the node.
    bool IsOvertaken() const;
    void Place(const vec3& position);

    Spring::Way mWay;
};

} // namespace engine
