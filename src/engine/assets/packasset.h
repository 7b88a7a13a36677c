#pragma once

#include "engine/assets/bundlefile.h"

namespace engine
{

/// Turns a content file into what a bundle holds for it. `settings` is the text of the file beside it, "x.png.json" for
/// "x.png". What the game could not read throws an error with the field's name.
BundleWriter::Asset PackAsset(std::string path, std::string source, std::string settings = "");

} // namespace engine
