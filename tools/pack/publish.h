#pragma once

#include <string>

/// Makes a packed game, which is no small package, the newest version in the folder that a web server gives out:
///
///     TREE/_default/version.txt    what the clients ask for
///     TREE/7/Lua.bundle            the files that version 7 has changed; the others stay where they are
///
/// The version file comes last and in one step, so the tree can be served meanwhile. Throws with the reason.
void Publish(const std::string& packed, const std::string& tree);
