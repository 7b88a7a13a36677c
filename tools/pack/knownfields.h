#pragma once

#include <nlohmann/json_fwd.hpp>

#include <initializer_list>
#include <string>
#include <string_view>

/// Throws for a field of the object that is none of these, since a misspelt one would be passed over. The error begins
/// with `place`.
void RefuseUnknownFields(const nlohmann::json& object, std::initializer_list<std::string_view> known,
                         const std::string& place = "");
