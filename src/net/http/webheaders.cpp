/*
 * Keeps headers in a plain list of name and value pairs that is searched from the front without
 * regard to case. Adding and reading share one search, which gives the size of the list when no
 * name matches.
 */
#include "net/http/webheaders.h"

#include "engine/services/text.h"

#include <algorithm>
#include <cctype>

namespace HttpProc
{

std::size_t WebHeaders::Find(std::string_view name) const
{
    const auto found =
        std::ranges::find_if(mAll, [&](const auto& header) { return engine::EqualsIgnoringCase(header.first, name); });
    return static_cast<std::size_t>(found - mAll.begin());
}

bool WebHeaders::Add(std::string_view name, std::string_view value)
{
    const auto isNameCharacter = [](unsigned char c) {
        return std::isalnum(c) ||
               std::string_view("!#$%&'*+-.^_`|~").find(static_cast<char>(c)) != std::string_view::npos;
    };
    // A line break inside a value would end the header early and make the rest a line of its own.
    const auto breaksLine = [](char c) { return c == '\r' || c == '\n' || c == '\0'; };
    if (name.empty() || !std::ranges::all_of(name, isNameCharacter) || std::ranges::any_of(value, breaksLine))
        return false;
    const std::size_t place = Find(name);
    // Adding "a" and later "b" under one name leaves "a,b" in the first one's place, under the
    // name's first spelling.
    if (place == mAll.size())
        mAll.emplace_back(name, value);
    else
        mAll[place].second.append(",").append(value);
    return true;
}

std::string WebHeaders::Get(std::string_view name) const
{
    const std::size_t place = Find(name);
    return place == mAll.size() ? "" : mAll[place].second;
}

} // namespace HttpProc
