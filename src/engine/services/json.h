#pragma once

#include "engine/services/text.h"

#include <nlohmann/json.hpp>

#include <array>
#include <stdexcept>

/// Include this only in .cpp files: the library is large.
namespace engine
{

/// A JSON value. Objects keep their members in the order given.
using Json = nlohmann::ordered_json;

struct JsonError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// Reads a JSON object. Any other text throws.
inline Json ReadJson(std::string_view text)
{
    constexpr int DEEPEST = 100;        // the library copies by recursion
    constexpr int MOST_MEMBERS = 10000; // and looks through an object's members for each new one
    std::array<int, DEEPEST + 2> members{};
    const auto refuseLarge = [&](int depth, Json::parse_event_t event, Json&)
    {
        if (depth > DEEPEST)
            throw JsonError("this JSON is nested too deeply");
        if (event == Json::parse_event_t::object_start)
            members[depth + 1] = 0;
        else if (event == Json::parse_event_t::key && ++members[depth] > MOST_MEMBERS)
            throw JsonError("an object of this JSON has too many members");
        return true;
    };
    Json json = Json::parse(text, refuseLarge, false);
    if (!json.is_object())
        throw JsonError("this is no JSON object");
    return json;
}

/// The value as a text without white space. Damaged UTF-8 is mended.
inline std::string WriteJson(const Json& json)
{
    return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

/// A float by its 7 digits: 6.1, not 6.099999904632568.
inline Json JsonNumber(float value)
{
    return std::isfinite(value) ? Json(Read<double>(Text(value)).value()) : Json();
}

inline void Take(const Json& value, std::string& variable)
{
    if (!value.is_string())
        throw JsonError("a JSON member is no text");
    variable = value.get<std::string>();
}
inline void Take(const Json& value, std::int32_t& variable)
{
    const bool fits = value.is_number_unsigned() ? value.get<std::uint64_t>() <= INT32_MAX
                                                 : value.is_number_integer() && value.get<std::int64_t>() >= INT32_MIN;
    if (!fits)
        throw JsonError("a JSON member is no whole number of 32 bits");
    variable = value.get<std::int32_t>();
}

/// Sets a variable from a member of an object. A member that is missing or null leaves it as it is; one of another kind
/// throws.
template <class T>
void TakeMember(const Json& object, const char* name, T& variable)
{
    if (const auto member = object.find(name); member != object.end() && !member->is_null())
        Take(*member, variable);
}

} // namespace engine
