#pragma once

#include <string>

namespace engine
{
class Node;
}

/// Warns of what a node tree names in vain, and the game would pass over: sprites that their atlas lacks, parts that
/// its clips move, a figure's own clip, the bones of a chain, and a normal map on a mesh that can't show it.
void CheckTree(const std::string& path, const engine::Node& tree);
