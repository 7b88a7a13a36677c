#pragma once

namespace engine
{

/// Frees the textures in the pool that nobody has taken for a while. When the screen has changed its size, it frees all
/// that the last frame did not use. It is called once a frame.
void DropIdleRenderTextures();

} // namespace engine
