#pragma once

#include <memory>

/// Frees a manager that has ended. A script may have ended it from inside one of its own operations, so while a script
/// runs, its memory stays until the next frame.
void Retire(std::shared_ptr<void> manager);
