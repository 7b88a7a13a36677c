#pragma once

#include <string>

namespace engine
{

/// Opens an address in the system's browser: http and https only, all else is an error line.
class WebLinks
{
public:
    static void Open(const std::string& address);

    /// For tests: takes the addresses in the browser's place.
    static inline void (*browser)(const std::string& address) = nullptr;
};

} // namespace engine
