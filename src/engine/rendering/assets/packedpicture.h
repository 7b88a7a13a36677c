#pragma once

#include "engine/rendering/assets/picture.h"

#include <string_view>

/// A picture as the packer leaves it for the game: the pixels as they lie in memory, compressed. That is ten times
/// quicker to decode than PNG and, for flat art, no larger.
namespace engine
{

/// Packs a PNG, JPEG or TGA file. Other files stay as they are, and so do photographs, which would grow by half or
/// more.
std::string PackPicture(std::string file);
/// Reads what PackPicture has given. Nothing when that is no picture.
std::optional<Picture> UnpackPicture(std::string_view packed);

} // namespace engine
