#pragma once

#include "engine/services/text.h"

/// The memory of the scripts as text, in megabytes with three decimals. Here a megabyte has a thousand kilobytes.
inline std::string Megabytes(float kilobytes)
{
    return engine::Fixed(kilobytes * 0.001f, 3);
}
