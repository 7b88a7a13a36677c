#pragma once

#include <vector>

namespace engine
{

class Object;

/// Every object in memory, including destroyed ones that somebody still holds. For tests that look for leaks.
std::vector<const Object*> ObjectsInMemory();

} // namespace engine
