#pragma once

#include "engine/rendering/assets/material.h"

#include <vector>

namespace engine
{
class Node;
}

/// Keeps the materials of a map as they were. Materials are shared and outlast the map, so whoever writes into them
/// notes them here first, and the end of the map puts their values back.
class MapMaterials
{
public:
    /// Notes the materials of all renderers below the node.
    void Note(const engine::Node& node);
    void PutBack();

private:
    struct Entry
    {
        engine::Ref<engine::Material> material, before;
    };
    std::vector<Entry> mEntries;
};
