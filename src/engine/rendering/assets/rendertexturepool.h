#pragma once

namespace engine
{

/// Once a frame: lets go of those that were given back and that nobody has taken for a while; when the screen has
/// changed its size, of all that the last frame did not use.
void DropIdleRenderTextures();

} // namespace engine
