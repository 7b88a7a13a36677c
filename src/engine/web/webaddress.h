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
    std::string host;   // an IPv6 host is in brackets
    int port = 0;       // the usual one of the scheme when the address names none
    std::string path;   // with the query

    bool IsThisMachine() const;

    /// Escapes the characters that may not stand in an address, also '#'. Escapes that are already there stay.
    static std::string Escape(std::string_view text);
};

} // namespace engine
