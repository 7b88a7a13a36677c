#pragma once

#include <memory_resource>
#include <string>

/// Memory that is used again, for what a frame makes and drops all the time. Main thread only.
namespace engine
{

/// A pool for small objects and the nodes of maps. It is never freed, so static objects may use it up to their end.
std::pmr::memory_resource& BlockPool();

/// A string that reuses the memory of earlier ones. For paths and names in requests, which are copied from hand to
/// hand.
class PooledString : public std::string
{
public:
    PooledString() = default;
    PooledString(const char* text) { Assign(text); }
    PooledString(const std::string& text) { Assign(text); }
    PooledString(const PooledString& other) : std::string() { Assign(other); }
    PooledString(PooledString&& other) noexcept { swap(other); }
    PooledString& operator=(PooledString other) noexcept
    {
        swap(other);
        return *this;
    }
    ~PooledString();

private:
    void Assign(std::string_view text);
};

} // namespace engine
