#include "engine/assets/assets.h"

#include "engine/assets/assetslot.h"
#include "engine/core/console.h"
#include "engine/core/copy.h"
#include "engine/core/node.h"

#include <algorithm>
#include <unordered_map>

namespace engine
{

namespace
{

/// The objects of a template, and how often each one is held from inside it. The slot's own hold counts too.
using Holds = std::unordered_map<Object*, int>;

void AddTree(Node& node, Holds& holds)
{
    ++holds[&node];
    ++holds[&node.GetTransform()]; // besides its place among the components
    for (const Ref<Component>& component : node.Components())
        ++holds[component.Identity()];
    for (const Ref<Node>& child : node.Children())
        AddTree(*child, holds);
}

/// Whether only its slot holds an asset. Somebody may also hold just a node or component inside a template.
bool IsUnused(const Ref<Object>& asset)
{
    Node* root = dynamic_cast<Node*>(asset.Get());
    if (!root)
        return asset->Holders() == 1;

    Holds holds;
    AddTree(*root, holds);
    for (const auto& [object, count] : holds)
        VisitReferences(*object,
                        [&](Ref<Object>& reference)
                        {
                            if (const auto inside = holds.find(reference.Identity()); inside != holds.end())
                                ++inside->second;
                        });
    return std::all_of(holds.begin(), holds.end(), [](const auto& one) { return one.first->Holders() == one.second; });
}

} // namespace

Ref<Object> Assets::Find(std::string_view path)
{
    if (AssetSlot* slot = AssetSlot::Find(path))
        return slot->Load();
    if (sEmptyReferences.emplace(path).second)
        Console::Warning("an asset names " + std::string(path) + ", which nothing open has");
    return nullptr;
}

void Assets::UnloadUnused()
{
    sIsSweepWanted = true;
}

void Assets::Sweep()
{
    if (!std::exchange(sIsSweepWanted, false))
        return;
    const std::vector<Ref<AssetSlot>> slots = AssetSlot::All();
    for (bool isMoreFree = true; isMoreFree;)
    {
        isMoreFree = false;
        for (const Ref<AssetSlot>& slot : slots)
            if (slot->Kind() && slot->Loaded() && IsUnused(slot->Loaded()))
            {
                slot->Unload();
                isMoreFree = true;
            }
        SweepMarked(); // lets go of what the destroyed ones held
    }
}

} // namespace engine
