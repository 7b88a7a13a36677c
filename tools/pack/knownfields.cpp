/*
 * Looks up each field name of an object in a list and throws at the first that is not in it, with
 * a message that gives the place, the field and all the known names.
 */
#include "tools/pack/knownfields.h"

#include "engine/services/text.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <stdexcept>

void RefuseUnknownFields(const nlohmann::json& object, std::initializer_list<std::string_view> known,
                         const std::string& place)
{
    for (const auto& field : object.items())
        if (std::ranges::find(known, field.key()) == known.end())
            throw std::runtime_error(place + "unknown field \"" + field.key() + "\"; known are " +
                                     engine::Join(std::vector<std::string>(known.begin(), known.end()), ", "));
}
