#pragma once

#include <optional>
#include <string>

/// Makes a packed game, which is no small package, the newest version in the folder that a web server gives out:
///
///     TREE/_default/version.txt        what the clients ask for
///     TREE/_default/version.txt.sig    its signature, when there is a key
///     TREE/7/Lua.bundle                the files that version 7 has changed; the others stay where they are
///
/// The version file comes last and in one step, so the tree can be served meanwhile. The key is the PEM text of an
/// Ed25519 one. Clients that know its public half take nothing that isn't signed, so a signed tree stays signed. Throws
/// with the reason.
void Publish(const std::string& packed, const std::string& tree, const std::optional<std::string>& key = {});
