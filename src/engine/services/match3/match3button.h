#pragma once

#include "engine/core/node.h"

namespace engine
{

/// A button of the match-3 game. It needs a box collider.
class Match3Button : public Component
{
public:
    enum class Action
    {
        Pause,
        GoOn,
        Restart,
        Leave,
        Bomb,
        ExplodeArea
    };
    Action action = Action::Pause;
    Ref<Node> lit; // shows while it is pressed, and that a boost waits

    void Press(bool isPressed);
    void Describe(Fields& f) override;
};

} // namespace engine
