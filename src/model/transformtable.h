#pragma once

#include "engine/core/transform.h"

#include <unordered_map>

/// Finds transforms by the names of their nodes. Of several with the same name the first one counts.
class TransformTable
{
public:
    void Add(engine::Transform& transform);
    /// Adds the node and all below it, inactive ones too.
    void AddBelow(const engine::Node& node);
    void Clear();

    engine::Transform* Find(const std::string& name) const;
    /// All transforms, in the order in which they were added.
    const std::vector<engine::Ref<engine::Transform>>& All() const { return mInOrder; }

private:
    std::vector<engine::Ref<engine::Transform>> mInOrder;
    std::unordered_map<std::string, std::size_t> mPlaces;
};
