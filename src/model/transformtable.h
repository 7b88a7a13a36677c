#pragma once

#include "engine/core/transform.h"

#include <unordered_map>

/// Transforms by the names of their nodes. The first one of a name stays.
class TransformTable
{
public:
    void Add(engine::Transform& transform);
    /// The node itself and all below it, inactive ones included.
    void AddBelow(const engine::Node& node);
    void Clear();

    engine::Transform* Find(const std::string& name) const;
    /// In the order in which they were added.
    const std::vector<engine::Ref<engine::Transform>>& All() const { return mInOrder; }

private:
    std::vector<engine::Ref<engine::Transform>> mInOrder;
    std::unordered_map<std::string, std::size_t> mPlaces;
};
