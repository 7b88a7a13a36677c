#pragma once

namespace engine
{

/// Enters the work that the engine's rooms do in each phase of a frame. A program that runs frames calls this once,
/// before the first.
void EnterFrameWork();

} // namespace engine
