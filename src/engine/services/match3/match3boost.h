#pragma once

#include "engine/core/node.h"

namespace engine
{

/// On an explosion: after a while it strikes the square that the client has given it, and those around.
class Match3Boost : public Component
{
public:
    Ref<Node> square;
    float delay = 0.2f, duration = 1; // seconds until it strikes, and until its node goes
    std::int32_t reach = 0;           // in squares to each side

    void Created();
    void EachFrame();
    void Describe(Fields& f) override;

private:
    float mTime = 0;
};

} // namespace engine
