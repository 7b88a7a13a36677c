#pragma once

#include <functional>

namespace engine
{

/// Runs a function at the start of the next frame, before any component's callback. Any thread may call it. Functions
/// run in the order posted, and an exception ends only the one that threw it.
void PostToMain(std::function<void()> function);
/// Runs what was posted. The frame calls it.
void RunPosted();
/// Throws away what was posted and has not run yet. For tests.
void ForgetPosted();

} // namespace engine
