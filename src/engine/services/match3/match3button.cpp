/*
 * Shrinks a button to 0.92 of its size while it is pressed and switches its lit node along with
 * it.
 */
#include "engine/services/match3/match3button.h"

#include "engine/core/fields.h"

namespace engine
{

namespace
{

const auto registeredMatch3Button = Register<Match3Button>("Match3Button");
// The numbers follow the order of Action, so both lists have to change together.
const auto namedActions = Enumeration::Enter<Match3Button::Action>(
    {{"Pause", 0}, {"GoOn", 1}, {"Restart", 2}, {"Leave", 3}, {"Bomb", 4}, {"ExplodeArea", 5}});

constexpr float PRESSED = 0.92f;

} // namespace

void Match3Button::Describe(Fields& f)
{
    f("action", action);
    f("lit", lit);
}

void Match3Button::Press(bool isPressed)
{
    GetTransform().LocalScale(vec3(isPressed ? PRESSED : 1));
    if (lit)
        lit->Activate(isPressed);
}

} // namespace engine
