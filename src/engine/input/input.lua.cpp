/*
 * Offers Input, Screen and the key codes to scripts. Queries that take an argument, such as a key
 * or a button, become operations, and those without one become properties. The answers are those
 * of the current frame, since the functions behind them read what was taken over at its start.
 */
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "script/class.h"

namespace engine
{

namespace
{

// The numbers repeat those of the enumeration Key, so a change there has to be made here too. The
// constant exists only so that the names are entered during static initialization; it stands above
// keyCodes because constants of one source file are built in their order.
const bool keysAreNamed = Enumeration::Enter<Key>({{"None", 0},
                                                   {"Backspace", 8},
                                                   {"Tab", 9},
                                                   {"Return", 13},
                                                   {"Escape", 27},
                                                   {"Space", 32},
                                                   {"Delete", 127},
                                                   {"Up", 273},
                                                   {"Down", 274},
                                                   {"Right", 275},
                                                   {"Left", 276},
                                                   {"Home", 278},
                                                   {"End", 279},
                                                   {"LeftShift", 304},
                                                   {"LeftControl", 306}});
const script::Enumeration<Key> keyCodes("Key"); // a letter's code is string.byte("w")

void Describe(script::Members<Input>& c)
{
    c.Operation("IsKeyHeld", &Input::IsKeyHeld);
    c.Operation("KeyWentDown", &Input::KeyWentDown);
    c.Operation("KeyWentUp", &Input::KeyWentUp);
    c.Operation("IsButtonHeld", &Input::IsButtonHeld);
    c.Operation("ButtonWentDown", &Input::ButtonWentDown);
    c.Operation("ButtonWentUp", &Input::ButtonWentUp);
    c.Operation("Axis", &Input::Axis);
    c.Property("Pointer", &Input::Pointer);
    c.Property("Wheel", &Input::Wheel);
    c.Property("FingersDown", &Input::FingersDown);
}
const script::Class<Input> offeredInput("Input", Describe);

void Describe(script::Members<Screen>& c)
{
    c.Property("Width", &Screen::Width);
    c.Property("Height", &Screen::Height);
}
const script::Class<Screen> offeredScreen("Screen", Describe);

} // namespace

} // namespace engine
