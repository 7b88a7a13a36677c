#pragma once

#include <string>
#include <string_view>

namespace engine
{

/// The parts of an http or https address.
struct WebAddress
{
    /// Throws std::invalid_argument when the text is no address.
    explicit WebAddress(std::string_view text);

    std::string scheme; // lower case
    std::string host;   // an IPv6 one in its brackets
    int port = 0;       // the scheme's own when the address names none
    std::string path;   // with the query, as a request line has it

    bool IsThisMachine() const;

    /// Escapes what may not stand in an address, '#' too; escapes that are there stay.
    static std::string Escape(std::string_view text);
};

} // namespace engine
