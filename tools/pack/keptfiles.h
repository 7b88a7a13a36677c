#pragma once

#include "tools/pack/convert.h"

#include <filesystem>

/// Changes with a file: its path, size and time.
std::string Signature(const std::filesystem::path& file);

/// For a conversion that takes long and looks at nothing but the file itself. What it makes is kept beside the program,
/// and found again by the digest of the program and the file; a second packing at the same time waits for it.
std::vector<ContentFile> ConvertOnce(ContentFile file, std::vector<ContentFile> (*convert)(ContentFile file));
