#pragma once

namespace engine
{

class Node;

/// Tells that the children of a node have changed places. The widgets set it, since a panel far above draws them in
/// that order.
struct SiblingOrder
{
    static inline void (*changed)(const Node& parent) = nullptr;
};

} // namespace engine
