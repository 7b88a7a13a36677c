#pragma once

#include <string>

namespace engine
{

/// Opens an address in the system's browser. Anything but http and https gives an error line.
class WebLinks
{
public:
    static void Open(const std::string& address);

    /// Called in place of the browser. For tests.
    static inline void (*browser)(const std::string& address) = nullptr;
};

} // namespace engine
