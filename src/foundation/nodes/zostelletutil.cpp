/*
 * Searches, measures, copies, creates and destroys scene nodes through static methods that keep no
 * state of their own. Searches by name share the recursive FindBelow, while searches by path start
 * from the roots of the active scene. The two ways of measuring skip renderers without a solid
 * shape, but only the AABB leaves out effect layers. Each method begins with its hook line, ahead
 * of its own checks, so methods that call one another pass through the hooks of both.
 */
#include "foundation/nodes/zostelletutil.h"

#include "diagnostics/zologman.h"
#include "engine/core/application.h"
#include "engine/core/scene.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "engine/services/text.h"
#include "foundation/zomathutil.h"
#include "script/hook.h"
#include "world/geometry/aabb.h"

using engine::Box;
using engine::MeshRenderer;
using engine::Node;
using engine::Object;
using engine::Ref;
using engine::Renderer;
using engine::SkinnedMeshRenderer;
using engine::Transform;

namespace
{

// Goes down one branch completely before it tries the next. If A has the children B and X, and B
// has a child X too, the X below B is found first.
Node* FindBelow(Node* node, const std::string& name)
{
    // A null node ends the search here as well, because returning it means "not found".
    if (!node || node->Name() == name)
        return node;
    for (const Ref<Node>& child : node->Children())
        if (Node* found = FindBelow(child, name))
            return found;
    return nullptr;
}

/// Lines, trails and particles have no measure.
bool HasSolidShape(const Renderer* renderer)
{
    return dynamic_cast<const MeshRenderer*>(renderer) || dynamic_cast<const SkinnedMeshRenderer*>(renderer);
}

} // namespace

std::vector<Renderer*> ZoStelletUtil::GetStelletRenderer(Node* node)
{
    HOOK(node);
    if (!node)
        return {};
    std::vector<Renderer*> renderers = node->GetAllBelow<Renderer>(true);
    // Only the layer of the renderer's own node counts: a renderer on layer 0 stays in the list
    // even if its parent is on layer 8.
    std::erase_if(renderers, [](const Renderer* renderer) { return IsEffectLayer(renderer->GetNode()->Layer()); });
    return renderers;
}

std::vector<Ref<engine::Material>> ZoStelletUtil::CloneMaterials(Node* node)
{
    HOOK(node);
    std::vector<Ref<engine::Material>> copies;
    if (!node)
        return copies;
    // An empty material slot is logged and skipped. The result can therefore be shorter than the
    // number of slots, and an index into it need not match a slot.
    for (const Renderer* renderer : node->GetAllBelow<Renderer>(true))
        for (const Ref<engine::Material>& material : renderer->SharedMaterials())
            if (material)
                copies.push_back(Instantiate(material));
            else
                ZoLogMan::LogException(
                    {"The Material you want to instantiate is null (stellet name: ", node->Name(), ")"});
    return copies;
}

void ZoStelletUtil::GetStelletAABB(Node* node, AABB& box)
{
    HOOK_VOID(node, box);
    if (!node)
        return;
    // MergeAABB only adds to the box, so old contents must go first. For a null node the box stays
    // as the caller passed it.
    box.Clear();
    for (Renderer* renderer : node->GetAllBelow<Renderer>(true))
        MergeAABB(renderer, box);
}

void ZoStelletUtil::MergeAABB(Renderer* renderer, AABB& box)
{
    HOOK_VOID(renderer, box);
    if (!renderer || IsEffectLayer(renderer->GetNode()->Layer()) || !HasSolidShape(renderer))
        return;
    // A skinned mesh supplies local bounds directly. The bounds of other renderers are converted
    // back through their own transform, so that both kinds reach the merge in local space.
    const auto* skinned = dynamic_cast<const SkinnedMeshRenderer*>(renderer);
    const Box local = skinned ? skinned->LocalBounds()
                              : ZoMathUtil::InverseTransformBounds(&renderer->GetTransform(), renderer->Bounds());
    box.Merge(local.Minimum(), local.Maximum());
}

Box ZoStelletUtil::GetStelletBounds(Node* node)
{
    HOOK(node);
    Box bounds;
    if (!node)
        return bounds;
    for (const Renderer* renderer : node->GetAllBelow<Renderer>(true))
    {
        if (!HasSolidShape(renderer))
            continue;
        // The first usable box replaces the starting one. Enclosing it instead would stretch the
        // result to include the starting box.
        if (ZoMathUtil::IsBoundsInvalide(bounds))
            bounds = renderer->Bounds();
        else
            bounds.Enclose(renderer->Bounds());
    }
    // Only the position is subtracted; rotation and scale stay as they are in the world. A centre
    // at x = 12 with the node at x = 10 becomes 2, and the extents do not change.
    bounds.centre -= node->GetTransform().Position();
    return bounds;
}

Node* ZoStelletUtil::GetStelletByName(Node* node, const std::string& name)
{
    HOOK(node, name);
    // Without this check an empty name would match a node whose name is empty.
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
    // "default" is compared without regard to case and before any search, so a node below that
    // bears this name is not looked up.
    const Node* found = name.empty() || engine::EqualsIgnoringCase(name, "default") ? nullptr : FindBelow(node, name);
    return &(found ? found : node)->GetTransform();
}

void ZoStelletUtil::SetLayer(Node* node, int layer, bool force)
{
    HOOK_VOID(node, layer, force);
    if (!node || layer < 0 || layer > 31)
        return;
    // An effect node that keeps its layer does not stop the descent. With layer 5 and no force, a
    // root on 0, its child on 8 and a grandchild on 0 end up on 5, 8 and 5.
    impStelletlayer(node, layer, force);
    for (const Ref<Node>& child : node->Children())
        SetLayer(child, layer, force);
}

void ZoStelletUtil::impStelletlayer(Node* node, int layer, bool force)
{
    HOOK_VOID(node, layer, force);
    // The test looks at the node's present layer, not the new one. A node moved to layer 8 thus
    // resists later changes without force. The range of the new layer is checked in SetLayer, not
    // here.
    if (node && (force || !IsEffectLayer(node->Layer())))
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
    return name.empty() ? NewStellet() : Node::New(name);
}

Ref<Node> ZoStelletUtil::NewStellet(const std::string& name, const std::vector<const engine::Type*>& components)
{
    HOOK(name, components);
    Ref<Node> node = Node::New(name);
    // Components are added in list order, and null types are skipped.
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
    // If several roots share the name, the first in root order wins.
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
    // Only the first root of that name is followed; there is no return to a second one if the rest
    // of the path fails there.
    Node* node = FindRootStellet(std::string(names[0]));
    // For "Root/A/B" the steps are A below Root, then B below A. An empty part sets the node to
    // null, which ends the loop.
    for (std::size_t i = 1; node && i < names.size(); ++i)
        node = names[i].empty() ? nullptr : node->Find(names[i]);
    return node;
}
