#pragma once

#include <vector>

namespace engine
{

class Object;

/// For tests that look for leaks: every object in memory, also the destroyed ones that somebody still holds.
std::vector<const Object*> ObjectsInMemory();

} // namespace engine
