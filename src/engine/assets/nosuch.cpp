/*
 * Builds the error text for an unknown name and lists the names that would have worked; for an
 * enumeration it gathers the members' names and uses the same wording.
 */
#include "engine/assets/nosuch.h"

#include "engine/core/type.h"
#include "engine/services/text.h"

std::string engine::NoSuch(const std::string& what, const std::string& name, const std::vector<std::string>& known)
{
    return "there is no " + what + " \"" + name + "\"" +
           (known.empty() ? ", and no other" : "; known are " + Join(known, ", "));
}

std::string engine::NoSuchMember(const std::string& name, const Enumeration& members)
{
    std::vector<std::string> names;
    for (const auto& [member, number] : members.All())
        names.push_back(member);
    return NoSuch("member", name, names);
}
