#pragma once

#include <string>
#include <vector>

namespace engine
{

class Enumeration;

/// An error's words for a name that means nothing: there is no node "Skni"; known are Head, Skin.
std::string NoSuch(const std::string& what, const std::string& name, const std::vector<std::string>& known);
/// The same for the name of an enumeration's member.
std::string NoSuchMember(const std::string& name, const Enumeration& members);

} // namespace engine
