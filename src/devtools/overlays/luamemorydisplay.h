#pragma once

#include "engine/core/component.h"

/// A button that shows the size of the scripts' heap and how fast it grows, and collects it when pressed.
class LuaMemoryDisplay : public engine::Component
{
public:
    void EachFrame();
    void Gui();

private:
    float mLastMemory = 0, mAddPerSecond = 0; // kilobytes
    float mCurAddTime = 0;                    // seconds of game time since the last sample
};
