#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

#include <vector>

class ZoScnDataArea;

/// A quadtree over x and z that finds the areas near a point.
class ZoAreasTree
{
public:
    using Areas = std::vector<engine::Ref<ZoScnDataArea>>;

    ZoAreasTree();
    ~ZoAreasTree();

    /// A node with fewer areas, or that narrow, is not split.
    void Build(const Areas& areas, int minareasinnode = 16, float minnodesize = 16);
    void Release();
    void Remove(const Areas& areas);

    /// Around all areas and the origin.
    engine::Box AABB() const;
    /// The areas that may hold a point; none outside the tree.
    const Areas* Near(const engine::vec3& pos) const;

private:
    struct Node;
    static constexpr int MAX_DEPTH = 12;

    void Split(std::size_t node, int depth);

    int mMinAreasInNode = 16;
    float mMinNodeSize = 16;
    std::vector<Node> mNodes; // the root first
};
