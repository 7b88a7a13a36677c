#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

#include <span>
#include <string>

namespace engine
{

struct GuiStyle : Counted
{
    static constexpr int DEFAULT_FONT_SIZE = 13;

    int fontSize = DEFAULT_FONT_SIZE;
    bool isBold = false;
    Color textColor = WHITE;
};

/// Labels and buttons over the finished picture, for developers' overlays. A component asks for them anew in every
/// frame, from its `Gui` callback. Rectangles are pixels of the screen from its TOP left.
class Gui
{
public:
    struct Item
    {
        Rect rect;
        std::string text;
        Color textColor;
        int fontSize;
        bool isBold;
        bool isButton;
        Color faceColor;
    };

    /// Tints texts and buttons; white at the start of each component's callback.
    static inline Color color = WHITE;
    /// Among the built-in resources. Without the font nothing is drawn.
    static inline std::string fontPath;

    /// Lines by line feed, cut at the rectangle; no wrapping, no symbols.
    static void Label(const Rect& rect, const std::string& text, const GuiStyle* style = nullptr);
    /// True in the frame in which a touch that began inside is lifted inside. The UI below gets the touch too.
    static bool Button(const Rect& rect, const std::string& text, const GuiStyle* style = nullptr);

    /// Calls the components and draws what they ask for.
    static void RunPass();

    /// For tests: what the last pass showed, and a click in the next one on the first button whose text begins so.
    static std::span<const Item> Items();
    static void Press(std::string textStart);
};

} // namespace engine
