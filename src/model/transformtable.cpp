/*
 * Keeps transforms in a list and their names in a map that holds places in this list.
 */
#include "model/transformtable.h"

#include "engine/core/node.h"

void TransformTable::Add(engine::Transform& transform)
{
    // The size before adding is the place that the transform gets, so the third has 2. A later one
    // with a known name is missing from All too.
    if (mPlaces.try_emplace(transform.Name(), mInOrder.size()).second)
        mInOrder.emplace_back(&transform);
}

void TransformTable::AddBelow(const engine::Node& node)
{
    Add(node.GetTransform());
    for (const engine::Ref<engine::Node>& child : node.Children())
        AddBelow(*child);
}

void TransformTable::Clear()
{
    mInOrder.clear();
    mPlaces.clear();
}

engine::Transform* TransformTable::Find(const std::string& name) const
{
    const auto found = mPlaces.find(name);
    return found == mPlaces.end() ? nullptr : mInOrder[found->second].Get();
}
