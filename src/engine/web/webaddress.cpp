/*
 * Splits a web address into its parts with libcurl's URL parser. The constructor first lets Escape
 * treat what follows the host, so that spaces and the like do not reach the parser, and then
 * fetches the parts one at a time through Part.
 */
#include "engine/web/webaddress.h"

#include <cctype>
#include <cstdio>
#include <memory>
#include <stdexcept>

#include <curl/curl.h>

namespace engine
{

namespace
{

std::string Part(CURLU* address, CURLUPart part)
{
    char* text = nullptr;
    // A part that is missing, such as the query, gives an empty text. A missing port gives the
    // usual one of the scheme, 443 for https.
    if (::curl_url_get(address, part, &text, CURLU_DEFAULT_PORT) != CURLUE_OK)
        return "";
    const std::unique_ptr<char, decltype(&::curl_free)> owner(text, ::curl_free);
    return text;
}

bool IsEscape(std::string_view text)
{
    return text.size() >= 3 && std::isxdigit(static_cast<unsigned char>(text[1])) &&
           std::isxdigit(static_cast<unsigned char>(text[2]));
}

} // namespace

WebAddress::WebAddress(std::string_view text)
{
    const std::unique_ptr<CURLU, decltype(&::curl_url_cleanup)> address(::curl_url(), ::curl_url_cleanup);
    if (const CURLUcode error = ::curl_url_set(address.get(), CURLUPART_URL, Escape(text).c_str(), 0))
        throw std::invalid_argument(std::string("no web address: ") + ::curl_url_strerror(error));
    scheme = Part(address.get(), CURLUPART_SCHEME);
    if (scheme != "http" && scheme != "https")
        throw std::invalid_argument("no web address: " + scheme);
    host = Part(address.get(), CURLUPART_HOST);
    port = std::stoi(Part(address.get(), CURLUPART_PORT));
    path = Part(address.get(), CURLUPART_PATH);
    if (const std::string query = Part(address.get(), CURLUPART_QUERY); !query.empty())
        path += "?" + query;
}

bool WebAddress::IsThisMachine() const
{
    return host == "localhost" || host.starts_with("127.") || host == "[::1]";
}

// Leaves everything up to the end of the host alone and goes byte by byte from the first '/', '?'
// or '#' behind it, or from the start when there is no "://". So "/a b%20%zz#c" becomes
// "/a%20b%20%25zz%23c": the complete escape stays, while the '%' without two hex digits is escaped
// itself.
std::string WebAddress::Escape(std::string_view text)
{
    // '[' and ']' may stand only around a host.
    static constexpr std::string_view ALLOWED = "-._~:/?@!$&'()*+,;=";
    const std::size_t host = text.find("://");
    const std::size_t path = host == std::string_view::npos ? 0 : text.find_first_of("/?#", host + 3);
    std::string escaped(text.substr(0, path));
    for (std::size_t i = escaped.size(); i < text.size(); ++i)
    {
        const auto byte = static_cast<unsigned char>(text[i]);
        if (std::isalnum(byte) || ALLOWED.find(text[i]) != std::string_view::npos ||
            (byte == '%' && IsEscape(text.substr(i))))
            escaped += text[i];
        else
        {
            // Room for '%', two digits and the closing zero.
            char code[4];
            std::snprintf(code, sizeof code, "%%%02X", byte);
            escaped += code;
        }
    }
    return escaped;
}

} // namespace engine
