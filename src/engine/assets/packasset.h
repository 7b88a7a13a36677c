#pragma once

#include "engine/assets/bundlefile.h"

namespace engine
{

/// Turns a content file into what a bundle holds for it. Throws for what the game could not read, naming the field.
/// `settings` is the text of the file beside it, "x.png.json" for "x.png".
BundleWriter::Asset PackAsset(std::string path, std::string source, std::string settings = "");

} // namespace engine
