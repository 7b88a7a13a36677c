#pragma once

#include <string>

namespace engine
{

/// Writes every further line of the console into this file too, also lines that a quiet console does not show. The file
/// is emptied first. With an empty path, or one that can't be written, no file is written any more.
void KeepConsoleIn(const std::string& path);

} // namespace engine
