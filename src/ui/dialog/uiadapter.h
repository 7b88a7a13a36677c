#pragma once

#include "engine/core/math.h"

/// What kind of screen the game runs on. All but the scale is decided once, on first use.
class UIAdapter
{
public:
    static constexpr float PAD_PHONE_WH_RATIO = 1.6f, PAD_PHONE_WH_RATIO_DIFF_MIN = 0.01f;

    static void InitUIAdapter();
    static bool IsPhone();
    static bool IsScaleByHeight();
    static float GetScreenWidthHeightRatio();
    /// The screen's present size in a layout's units.
    static engine::vec2 ScreenInUIUnits();

private:
    static inline float msWidthHeightRatio = 0;
    static inline bool msIsPhone = false, msIsInited = false;
};
