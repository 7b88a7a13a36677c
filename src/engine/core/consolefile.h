#pragma once

#include <string>

namespace engine
{

/// From now on every line of the console goes into this file too, also those that a quiet console does not show. The
/// file is emptied first. An empty path, or one that can't be written, ends that.
void KeepConsoleIn(const std::string& path);

} // namespace engine
