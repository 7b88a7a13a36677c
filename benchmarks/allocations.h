#pragma once

#include <cstdint>

/// How often this thread has called `new`. The script machine has a heap of its own, which is not counted.
std::int64_t Allocations();
