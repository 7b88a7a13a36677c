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

    /// The tint of texts and buttons. It is white at the start of each component's callback.
    static inline Color color = WHITE;
    /// The path of the font in the built-in resources. Without the font nothing is drawn.
    static inline std::string fontPath;

    /// Draws a text. It breaks only at line feeds and is cut off at the rectangle; symbols stay plain text.
    static void Label(const Rect& rect, const std::string& text, const GuiStyle* style = nullptr);
    /// Draws a button. True in the frame in which a touch that began inside it is lifted inside. The UI below gets the
    /// touch too.
    static bool Button(const Rect& rect, const std::string& text, const GuiStyle* style = nullptr);

    /// Runs the `Gui` callbacks and draws what they ask for.
    static void RunPass();

    /// What the last pass showed. For tests.
    static std::span<const Item> Items();
    /// Clicks, in the next pass, the first button whose text begins with this one. For tests.
    static void Press(std::string textStart);
};

} // namespace engine
