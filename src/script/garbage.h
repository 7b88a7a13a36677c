#pragma once

#include <cstddef>

namespace script
{

/// Counts memory behind objects that scripts have got and will mostly drop, such as what the network receives. Lua's
/// collector sees only its own heap: without this it would let them pile up until that has doubled.
void CountGarbage(std::size_t bytes) noexcept;

} // namespace script
