#pragma once

#include "engine/core/component.h"

/// Shows a button with the memory that the scripts use and how fast it grows. Pressing it collects their garbage.
class LuaMemoryDisplay : public engine::Component
{
public:
    void EachFrame();
    void Gui();

private:
    float mLastMemory = 0, mAddPerSecond = 0; // kilobytes
    float mCurAddTime = 0;                    // seconds of game time since the last sample
};
