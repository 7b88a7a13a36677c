#pragma once

#include "engine/rendering/assets/material.h"

#include <vector>

namespace engine
{
class Node;
}

/// Materials are shared, and outlast the map that shows them. So whoever writes into those of a map notes them here
/// first, and the end of the map makes them as they were.
class MapMaterials
{
public:
    /// Those of all renderers below the node.
    void Note(const engine::Node& node);
    void PutBack();

private:
    struct Entry
    {
        engine::Ref<engine::Material> material, before;
    };
    std::vector<Entry> mEntries;
};
