#pragma once

#include "engine/services/text.h"

/// As the tools show the scripts' heap: three decimals, and a thousand kilobytes to the megabyte.
inline std::string Megabytes(float kilobytes)
{
    return engine::Fixed(kilobytes * 0.001f, 3);
}
