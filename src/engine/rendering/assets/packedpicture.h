#pragma once

#include "engine/rendering/assets/picture.h"

#include <string_view>

/// A picture as the packer leaves it for the game: the pixels as they lie in memory, compressed. That is ten times
/// quicker to decode than PNG and, for flat art, no larger.
namespace engine
{

/// From a PNG, JPEG or TGA file. A photograph, which would grow by half or more, stays as it is, and so does what is no
/// picture.
std::string PackPicture(std::string file);
/// Whatever PackPicture gave; nothing when it is no picture.
std::optional<Picture> UnpackPicture(std::string_view packed);

} // namespace engine
