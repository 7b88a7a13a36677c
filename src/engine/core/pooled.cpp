#include "engine/core/pooled.h"

#include <vector>

namespace engine
{

namespace
{

/// The capacity of the strings that are used again. Longer texts get memory of their own.
constexpr std::size_t POOLED_LENGTH = 127;

std::vector<std::string>& SpareStrings()
{
    static auto* const spares = new std::vector<std::string>; // outlasts every static string
    return *spares;
}

} // namespace

std::pmr::memory_resource& BlockPool()
{
#ifdef __SANITIZE_ADDRESS__
    return *std::pmr::new_delete_resource(); // a pool would hide from it what is leaked, or used after its end
#else
    static auto* const pool = new std::pmr::unsynchronized_pool_resource;
    return *pool;
#endif
}

PooledString::~PooledString()
{
    if (capacity() == POOLED_LENGTH)
        swap(SpareStrings().emplace_back());
}

void PooledString::Assign(std::string_view text)
{
    if (text.size() > capacity() && text.size() <= POOLED_LENGTH)
    {
        if (std::vector<std::string>& spares = SpareStrings(); spares.empty())
            reserve(POOLED_LENGTH);
        else
        {
            swap(spares.back());
            spares.pop_back();
        }
    }
    assign(text);
}

} // namespace engine
