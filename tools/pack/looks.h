#pragma once

#include <string>

namespace engine
{
class Node;
}

/// Warns of characters that should look at the player and have no head to turn.
void CheckLooks(const std::string& path, const engine::Node& tree);
