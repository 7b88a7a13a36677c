#pragma once

#include <string>

namespace engine
{
class Node;
}

/// Warns of components on a figure that do nothing, since it lacks the bones that they move.
void CheckFigure(const std::string& path, const engine::Node& figure);
