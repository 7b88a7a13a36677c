#pragma once

#include <cstdint>

/// How often this thread has called `new`. The script machine has a heap of its own, which is not counted. Always 0
/// under the address sanitizer, whose own `new` finds more faults.
std::int64_t Allocations();
