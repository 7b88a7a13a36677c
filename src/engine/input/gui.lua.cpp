/*
 * Offers GuiStyle and Gui to scripts. A script gives a rectangle as four numbers, which the
 * lambdas put together before they call Gui, and it can construct a GuiStyle to pass as the last
 * argument.
 */
#include "engine/input/gui.h"
#include "script/class.h"

namespace engine
{

namespace
{

void Describe(script::Members<GuiStyle>& c)
{
    c.Constructor<>();
    c.Field("fontSize", &GuiStyle::fontSize);
    c.Field("isBold", &GuiStyle::isBold);
    c.Field("textColor", &GuiStyle::textColor);
}
const script::Class<GuiStyle> offeredGuiStyle("GuiStyle", Describe);

// Gui.Label(x, y, width, height, text, style)
void Describe(script::Members<Gui>& c)
{
    // Used when a script leaves out the style; with null, Gui takes white, the default size and
    // normal weight.
    const script::Default noStyle(static_cast<GuiStyle*>(nullptr));
    c.Field("color", &Gui::color);
    c.Operation(
        "Label",
        [](float x, float y, float width, float height, const std::string& text, GuiStyle* style) {
            Gui::Label({x, y, width, height}, text, style);
        },
        noStyle);
    c.Operation(
        "Button",
        [](float x, float y, float width, float height, const std::string& text, GuiStyle* style) {
            return Gui::Button({x, y, width, height}, text, style);
        },
        noStyle);
}
const script::Class<Gui> offeredGui("Gui", Describe);

} // namespace

} // namespace engine
