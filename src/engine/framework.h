#pragma once

namespace engine
{

/// Gives the frame what the engine's rooms do in each of its phases. A program that runs frames calls it once, first.
void EnterFrameWork();

} // namespace engine
