#pragma once

#include <functional>

namespace engine
{

/// Runs the function at the start of the next frame, before any component's step; any thread may post. They run in the
/// order posted, and one that throws ends alone.
void PostToMain(std::function<void()> function);
/// For the frame.
void RunPosted();
/// For tests: what waits is thrown away.
void ForgetPosted();

} // namespace engine
