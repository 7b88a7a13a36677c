#pragma once

#include "engine/core/steps.h"
#include "engine/core/time.h"

namespace engine
{

/// Waits for seconds that also pass while the game's time stands still: `co_await UnscaledSeconds(2)`.
inline Steps UnscaledSeconds(float seconds)
{
    float waited = 0;
    do
        co_await NextFrame();
    while ((waited += Time::UnscaledFrame()) < seconds);
}

} // namespace engine
