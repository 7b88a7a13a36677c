#pragma once

namespace engine
{

/// Once a frame: lets go of those that were given back and that nobody has taken for a while.
void DropIdleRenderTextures();

} // namespace engine
