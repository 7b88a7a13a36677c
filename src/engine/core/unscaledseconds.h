#pragma once

#include "engine/core/steps.h"
#include "engine/core/time.h"

namespace engine
{

/// `co_await UnscaledSeconds(2)`: as Seconds, but they also pass while the game's time stands still.
inline Steps UnscaledSeconds(float seconds)
{
    float waited = 0;
    do
        co_await NextFrame();
    while ((waited += Time::UnscaledFrame()) < seconds);
}

} // namespace engine
