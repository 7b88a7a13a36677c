#pragma once

#include "engine/core/math.h"

namespace engine
{

/// What the game draws on, and the panel or window over which that picture is stretched.
class Screen
{
public:
    struct Panel
    {
        int width = 1920, height = 1080;
        int notch = 0; // pixels
        bool hasCutOut = false;
        bool isLandscapeLeft = true;
        float dotsPerInch = 0; // 0: unknown
    };
    /// The window keeps its size up to date; the screen follows from the next frame on.
    static Panel panel;

    /// The size in pixels. It is at least 1 and stays the same throughout a frame.
    static int Width() { return sWidth; }
    static int Height() { return sHeight; }
    static vec2 Size() { return vec2(sWidth, sHeight); }

    /// Sets the size from the next frame on. When the window is resized later, the screen keeps its share of the panel.
    static void SetResolution(int width, int height);
    /// Gives the panel and the screen this size at once. For a display that opens, and for tests.
    static void Resize(int width, int height);

    static vec2 FromPanel(const vec2& pixel);
    static vec2 ToPanel(const vec2& pixel);

    /// Takes over a new size. It is called at the start of a frame.
    static void BeginFrame();

private:
    static inline int sWidth = 1920, sHeight = 1080;
    static inline glm::dvec2 sShareOfPanel{1};
};

} // namespace engine
