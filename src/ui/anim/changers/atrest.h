#pragma once

#include "engine/core/node.h"

/// Where a node stands, how large it is and how visible, when nothing brings it in or takes it away any more, be it a
/// tweener or a changer. For whoever notes that only once.
class AtRest
{
public:
    static engine::vec3 Place(const engine::Node& node);
    static engine::vec3 Scale(const engine::Node& node);
    static float Alpha(const engine::Node& node, float now);
};
