#pragma once

#include <string>

/// Warns as CheckTree does, and refuses a packed scene in which something has a light map that the scene lacks, or a
/// mesh on which none can lie.
void CheckScene(const std::string& path, std::string_view scene);
