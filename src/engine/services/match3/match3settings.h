/*
 * Two plain data records: debug keys with time scales, and a reward amount. Their defaults are
 * neutral: hotkeys off, no key bound, both time scales at 1 and an amount of 0.
 */
#pragma once

#include "engine/core/object.h"
#include "engine/input/key.h"

namespace engine
{

// The records that the match-3 kit keeps as assets.

struct Match3DebugSettings : Object
{
    struct Values
    {
        bool enableHotkeys = false;
        Key Win = Key::None, Lose = Key::None, Restart = Key::None;
        Key SubSwitch = Key::None, Back = Key::None, Regen = Key::None;
        float TimeScaleUI = 1, TimeScaleItems = 1;
    };
    void Describe(Fields& f) override;

    Values values;
};

struct Match3WinReward : Object
{
    void Describe(Fields& f) override;

    std::int32_t amount = 0;
};

} // namespace engine
