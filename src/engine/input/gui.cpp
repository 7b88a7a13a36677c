/*
 * Runs the components' Gui callbacks, collects the labels and buttons they ask for in one shared
 * list and hands that to DrawGui. Requests count only while a pass is running; outside it a label
 * is dropped and a button reports false. A click needs both ends of a touch, so each pass first
 * notes where new touches began, in the one frame that shows them as begun.
 */
#include "engine/input/gui.h"

#include "engine/core/component.h"
#include "engine/core/frame.h"
#include "engine/input/guidrawing.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"

#include <algorithm>
#include <optional>

namespace engine
{

namespace
{

std::vector<Gui::Item> guiItems;
std::vector<vec2> guiTouchStarts; // by the touch's index
std::optional<std::string> wantedPress;
bool isInGuiPass = false;

void NoteTouchStarts()
{
    for (const Touch& touch : Input::Touches())
        if (const auto index = static_cast<std::size_t>(touch.index); touch.phase == Touch::Phase::Began)
        {
            // If the first touch noted has index 2, this makes three places; the unused ones get a
            // spot outside the screen.
            guiTouchStarts.resize(std::max(guiTouchStarts.size(), index + 1), vec2(-1));
            guiTouchStarts[index] = touch.position;
        }
}

bool IsClicked(const Rect& rect)
{
    const auto isInside = [&](const vec2& pixel)
    {
        // Touches count y from the bottom and rectangles from the top: on a screen 1080 high, a
        // touch at 1000 lies 80 below the top.
        const float y = Screen::Size().y - pixel.y;
        return pixel.x >= rect.x && pixel.x < rect.Right() && y >= rect.y && y < rect.y + rect.height;
    };
    const auto clicks = [&](const Touch& touch)
    {
        const auto index = static_cast<std::size_t>(touch.index);
        return touch.phase == Touch::Phase::Ended && index < guiTouchStarts.size() && isInside(touch.position) &&
               isInside(guiTouchStarts[index]);
    };
    return std::ranges::any_of(Input::Touches(), clicks);
}

void AddGuiItem(const Rect& rect, const std::string& text, const GuiStyle* style, bool isButton)
{
    const Color &tint = Gui::color, own = style ? style->textColor : WHITE;
    guiItems.push_back({rect, text, Color{own.r * tint.r, own.g * tint.g, own.b * tint.b, own.a * tint.a},
                        style && style->fontSize > 0 ? style->fontSize : GuiStyle::DEFAULT_FONT_SIZE,
                        style && style->isBold, isButton, tint});
}

} // namespace

void Gui::Label(const Rect& rect, const std::string& text, const GuiStyle* style)
{
    if (isInGuiPass)
        AddGuiItem(rect, text, style, false);
}

bool Gui::Button(const Rect& rect, const std::string& text, const GuiStyle* style)
{
    if (!isInGuiPass)
        return false;
    AddGuiItem(rect, text, style, true);
    // Only the first button that matches is pressed, because the wish is used up here.
    if (wantedPress && text.starts_with(*wantedPress))
    {
        wantedPress.reset();
        return true;
    }
    return IsClicked(rect);
}

void Gui::RunPass()
{
    NoteTouchStarts();
    guiItems.clear();
    isInGuiPass = true;
    const std::vector<Component*>& enabled = Frame::GuiComponents();
    // The copy holds references of its own, so a callback may change the list of enabled
    // components without upsetting this loop.
    for (const Ref<Component>& component : std::vector<Ref<Component>>(enabled.begin(), enabled.end()))
        try
        {
            color = WHITE;
            // An earlier callback of the same pass may have switched this component off.
            if (component->IsActiveAndEnabled())
                component->Calls().gui(*component);
        }
        catch (...)
        {
            ReportException();
        }
    isInGuiPass = false;
    // A wish that met no button lapses with this pass.
    wantedPress.reset();
    if (!guiItems.empty())
        DrawGui(guiItems, fontPath);
}

std::span<const Gui::Item> Gui::Items()
{
    // The span looks into the list itself, so it holds only until the next pass clears that.
    return guiItems;
}

void Gui::Press(std::string textStart)
{
    wantedPress = std::move(textStart);
}

} // namespace engine
