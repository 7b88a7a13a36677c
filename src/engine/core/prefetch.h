#pragma once

#include <cstddef>

namespace engine
{

/// Tells the processor to fetch an object that is needed soon; it may be null. For loops over thousands of objects,
/// which would otherwise wait for the memory of each one.
template <class T>
void Prefetch(const T* object)
{
    constexpr std::size_t CACHE_LINE = 64;
    for (std::size_t offset = 0; object && offset < sizeof(T); offset += CACHE_LINE)
        __builtin_prefetch(reinterpret_cast<const char*>(object) + offset);
}

} // namespace engine
