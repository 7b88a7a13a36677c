/*
 * Implements the parts of the node helpers that need no template: adding components, attaching and
 * copying nodes, removing children, and setting layers. CreateChild copies a template and leaves
 * pose, parent and layer to SetChildIdentity, which in turn uses SetLayer for the whole subtree.
 */
#include "foundation/nodes/zodraxtools.h"

#include "foundation/config/commonutility.h"
#include "foundation/nodes/transformextensions.h"

using engine::Component;
using engine::Node;
using engine::Ref;

Component* ZoDraxTools::GetOrAddComponent(Node* node, const engine::Type* type)
{
    if (!node || !type)
        return nullptr;
    Component* component = node->Get(*type);
    if (!component)
        component = node->Add(*type);
    if (!component)
        ZoLogMan::LogError({"Failed to add component on \"", node->Name(), "\" : ", type->FullName()});
    return component;
}

Component* ZoDraxTools::GetOrAddComponent(Node* node, const std::string& typeName)
{
    // A lookup that gives null ends in a null result, without a log entry.
    return GetOrAddComponent(node, CommonUtility::GetType(typeName));
}

bool ZoDraxTools::SetChildIdentity(Node* parent, Node* child, bool changeLayer)
{
    if (!child)
        return false;
    // Without a parent the local pose is the world pose. It comes first, for what the new parent switches on.
    Transform& transform = child->GetTransform();
    TransformExtensions::SetLocalPosition(transform, engine::vec3(0));
    transform.LocalRotation(engine::IDENTITY);
    TransformExtensions::SetLocalScale(transform, engine::vec3(1));
    const bool changes = child->Parent() != parent;
    if (changes)
        child->Parent(parent, false);
    // The layer is taken over even when the parent was already the right one. A node put at the
    // root keeps its own.
    if (parent && changeLayer)
        SetLayer(child, parent->Layer());
    return changes;
}

Ref<Node> ZoDraxTools::CreateChild(Node* parent, Object* original, bool changeLayer)
{
    Ref<Node> copy = engine::Cast<Node>(ZoStelletUtil::Instantiate(original));
    if (copy)
        SetChildIdentity(parent, copy, changeLayer);
    return copy;
}

void ZoDraxTools::DestroyAllChildren(Node* node, bool withSelf)
{
    if (!node)
        return;
    // Keeps the node alive while its children are switched off and detached.
    const Ref<Node> self = node;
    // Walks a copy, because detaching a child changes the node's own list.
    for (const Ref<Node>& child : std::vector(node->Children()))
    {
        child->Activate(false);
        // Destroy takes effect only at the end of the frame, so detaching is what empties the list
        // at once.
        child->Parent(nullptr);
        Destroy(child);
    }
    if (withSelf)
    {
        node->Parent(nullptr);
        Destroy(node);
    }
}

void ZoDraxTools::SetLayer(Node* node, int layer)
{
    if (!node)
        return;
    node->Layer(layer);
    for (const Ref<Node>& child : node->Children())
        SetLayer(child, layer);
}

bool ZoDraxTools::IsChild(const Transform* parent, const Transform* child)
{
    return parent && child && child->GetNode()->IsBelow(parent->GetNode());
}
