/*
 * Replaces the global `new` and `delete` to count allocations for each thread, so that a test can
 * compare the count before and after a piece of code.
 */
#include "allocations.h"

#include <cstdlib>
#include <new>

namespace
{
thread_local std::int64_t allocations = 0;
}

std::int64_t Allocations()
{
    return allocations;
}

#ifndef __SANITIZE_ADDRESS__

[[gnu::noinline]] void* operator new(std::size_t size)
{
    // Counted before the attempt, so a call that throws counts too.
    ++allocations;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}

/// What the standard's memory resources and their containers call.
[[gnu::noinline]] void* operator new(std::size_t size, std::align_val_t alignment)
{
    ++allocations;
    // A size of 20 with an alignment of 16 becomes (20 + 15) / 16 * 16 = 32.
    const auto unit = static_cast<std::size_t>(alignment); // the size must be a multiple of it
    if (void* memory = std::aligned_alloc(unit, (size + unit - 1) / unit * unit))
        return memory;
    throw std::bad_alloc();
}

[[gnu::noinline]] void operator delete(void* memory) noexcept
{
    std::free(memory);
}

[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept
{
    std::free(memory);
}

[[gnu::noinline]] void operator delete(void* memory, std::align_val_t) noexcept
{
    std::free(memory);
}

[[gnu::noinline]] void operator delete(void* memory, std::size_t, std::align_val_t) noexcept
{
    std::free(memory);
}

#endif
