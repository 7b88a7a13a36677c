/*
 * Turns a vector into a JSON object with the single key "Items" and back, through nlohmann::json.
 */
#pragma once

#include "engine/services/text.h"

#include <nlohmann/json.hpp>

/// Lists as JSON: {"Items":[1,2]}. Other texts throw. The client itself uses nlohmann::json.
class JsonUtilityArrays
{
public:
    template <class T>
    static std::vector<T> FromJson(const std::string& json)
    {
        // Malformed text, a missing key and elements of a wrong kind each throw an exception of
        // the JSON library.
        return nlohmann::json::parse(json).at("Items").get<std::vector<T>>();
    }

    template <class T>
    static std::string ToJson(const std::vector<T>& items, bool prettyPrint = false)
    {
        nlohmann::json list = nlohmann::json::array();
        // The library keeps fractions as double, so a float goes through its short text first.
        for (const T& item : items)
            if constexpr (std::is_same_v<T, float>)
                list.push_back(engine::Read<double>(engine::Text(item)).value()); // 0.1, not 0.10000000149
            else
                list.push_back(item);
        // An indent of -1 puts everything on one line.
        return nlohmann::json{{"Items", list}}.dump(prettyPrint ? 4 : -1);
    }
};
