/*
 * Helpers for scene nodes: depth-first search by name, lookup by path, layer changes over a whole
 * hierarchy, and creation, copying and destruction. The searches by name below a node share
 * FindBelow and differ in how they treat an empty name or a miss. Found nodes and transforms come
 * back as plain pointers, which do not keep them alive, while new nodes and copies come back as
 * Ref.
 */
#include "diagnostics/zostelletutil.h"

#include "engine/core/application.h"
#include "engine/core/scene.h"
#include "engine/services/text.h"
#include "script/hook.h"

using engine::Node;
using engine::Object;
using engine::Ref;
using engine::Transform;

namespace
{

// Checks the node, then finishes each child's whole branch before the next child. A deep match
// under the first child thus wins over the second child itself.
Node* FindBelow(Node* node, const std::string& name)
{
    if (!node || node->Name() == name)
        return node;
    for (const Ref<Node>& child : node->Children())
        if (Node* found = FindBelow(child, name))
            return found;
    return nullptr;
}

} // namespace

Node* ZoStelletUtil::GetStelletByName(Node* node, const std::string& name)
{
    HOOK(node, name);
    // An empty name is stopped here, as FindBelow would take it for the name of a nameless node.
    return name.empty() ? nullptr : FindBelow(node, name);
}

Transform* ZoStelletUtil::GetStelletTransform(Node* node, const std::string& name)
{
    HOOK(node, name);
    const Node* found = FindBelow(node, name);
    return found ? &found->GetTransform() : nullptr;
}

Transform* ZoStelletUtil::GetBindPoint(Node* node, const std::string& name)
{
    HOOK(node, name);
    if (!node)
        return nullptr;
    // No search is made for an empty name or "default" in any case, such as "Default", so a node
    // really called that is not found. Null then falls back to the node itself, just as a failed
    // search does.
    const Node* found = name.empty() || engine::EqualsIgnoringCase(name, "default") ? nullptr : FindBelow(node, name);
    return &(found ? found : node)->GetTransform();
}

void ZoStelletUtil::SetLayer(Node* node, int layer, bool force)
{
    HOOK_VOID(node, layer, force);
    if (!node || layer < 0 || layer > 31)
        return;
    impStelletlayer(node, layer, force);
    // Children are visited even if the node kept its layer, so ordinary nodes below an effect
    // still change.
    for (const Ref<Node>& child : node->Children())
        SetLayer(child, layer, force);
}

void ZoStelletUtil::impStelletlayer(Node* node, int layer, bool force)
{
    HOOK_VOID(node, layer, force);
    // The present layer decides, not the new one: a node moved to layer 8 or 9 stays there on
    // later calls unless force is set.
    if (force || !IsEffectLayer(node->Layer()))
        node->Layer(layer);
}

Ref<Object> ZoStelletUtil::Instantiate(Object* object)
{
    HOOK(object);
    return object ? object->Copied() : nullptr;
}

Ref<Node> ZoStelletUtil::NewStellet()
{
    HOOK();
    return Node::New();
}

Ref<Node> ZoStelletUtil::NewStellet(const std::string& name)
{
    HOOK(name);
    // Without a name the node is left with what Node::New gives it; the overload with components
    // passes even an empty name on.
    return name.empty() ? NewStellet() : Node::New(name);
}

Ref<Node> ZoStelletUtil::NewStellet(const std::string& name, const std::vector<const engine::Type*>& components)
{
    HOOK(name, components);
    Ref<Node> node = Node::New(name);
    // Added in list order; null types are skipped.
    for (const engine::Type* type : components)
        if (type)
            node->Add(*type);
    return node;
}

void ZoStelletUtil::Destroy(Object* object, bool immediate)
{
    HOOK_VOID(object, immediate);
    if (immediate)
        engine::DestroyNow(object);
    else
        engine::Destroy(object);
}

void ZoStelletUtil::DontDestroyOnLoad(Object* object)
{
    HOOK_VOID(object);
    if (object && engine::Application::isPlaying)
        object->Keep();
}

std::vector<Node*> ZoStelletUtil::GetDontDestroyOnLoadStellets()
{
    HOOK();
    std::vector<Node*> kept;
    for (const Ref<Node>& root : engine::Scenes::Kept().Roots())
        if (root->IsActive())
            kept.push_back(root);
    return kept;
}

Node* ZoStelletUtil::FindRootStellet(const std::string& name)
{
    HOOK(name);
    for (const Ref<Node>& root : engine::Scenes::Active().Roots())
        if (root->Name() == name)
            return root;
    return nullptr;
}

Node* ZoStelletUtil::FindChildByPath(const std::string& path)
{
    HOOK(path);
    if (path.empty())
        return nullptr;
    const std::vector<std::string_view> names = engine::Split(path, '/');
    Node* node = FindRootStellet(std::string(names[0]));
    // For "Root/Child/Leaf", names[0] has picked the root, i = 1 looks for Child in it and i = 2
    // for Leaf in that. An empty part, as in "Root//Leaf", or a missing node sets null, which ends
    // the loop.
    for (std::size_t i = 1; node && i < names.size(); ++i)
        node = names[i].empty() ? nullptr : node->Find(names[i]);
    return node;
}
