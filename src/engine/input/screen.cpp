/*
 * Keeps the size of the game's picture as a share of the panel and converts positions between the
 * two.
 */
#include "engine/input/screen.h"

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

constexpr double LARGEST_SCREEN_SIDE = 16384;

glm::dvec2 PanelSize()
{
    // A panel without width or height counts as one pixel, which keeps the divisions by it
    // defined.
    return {std::max(Screen::panel.width, 1), std::max(Screen::panel.height, 1)};
}

int ScreenSide(double pixels)
{
    return static_cast<int>(std::clamp(std::round(pixels), 1.0, LARGEST_SCREEN_SIDE));
}

} // namespace

constinit Screen::Panel Screen::panel;

void Screen::SetResolution(int width, int height)
{
    // Half of a panel 1920 wide is a share of 0.5; if the panel grows to 2560, the next BeginFrame
    // makes the screen 1280 wide.
    sShareOfPanel = glm::dvec2(width, height) / PanelSize();
}

void Screen::Resize(int width, int height)
{
    panel.width = width;
    panel.height = height;
    sShareOfPanel = glm::dvec2(1);
    BeginFrame();
}

vec2 Screen::FromPanel(const vec2& pixel)
{
    return glm::dvec2(pixel) * glm::dvec2(Size()) / PanelSize();
}

vec2 Screen::ToPanel(const vec2& pixel)
{
    return glm::dvec2(pixel) * PanelSize() / glm::dvec2(Size());
}

void Screen::BeginFrame()
{
    const glm::dvec2 size = PanelSize() * sShareOfPanel;
    sWidth = ScreenSide(size.x);
    sHeight = ScreenSide(size.y);
}

} // namespace engine
