#pragma once

#include "tools/pack/convert.h"

#include <filesystem>

/// A text that changes with a file: its path, size and time.
std::string Signature(const std::filesystem::path& file);

/// Runs a conversion that takes long and depends only on the file itself. The result is kept beside the program, and is
/// found again by the digest of the program and the file. A second packing at the same time waits for it.
std::vector<ContentFile> ConvertOnce(ContentFile file, std::vector<ContentFile> (*convert)(ContentFile file));
