#pragma once

#include <nlohmann/json_fwd.hpp>

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

/// Throws for a field of the object that is none of these, since a misspelt one would be passed over. The error begins
/// with `place`.
void RefuseUnknownFields(const nlohmann::json& object, std::initializer_list<std::string_view> known,
                         const std::string& place = "");

/// An error's words for a name that means nothing: there is no node "Skni"; known are Head, Skin.
std::string NoSuch(const std::string& what, const std::string& name, const std::vector<std::string>& known);
