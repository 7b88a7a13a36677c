#pragma once

namespace engine
{

class Node;

/// For whoever draws in the order of the hierarchy, and may stand far above the children that changed places.
struct SiblingOrder
{
    static inline void (*changed)(const Node& parent) = nullptr;
};

} // namespace engine
