#pragma once

#include "engine/core/node.h"

class AABB;

namespace engine
{
class Material;
class Renderer;
} // namespace engine

/// Creates, finds, copies and destroys scene nodes. "Below" means the node itself first, then depth first in child
/// order, inactive nodes included. An absent node or object gives none.
class ZoStelletUtil
{
public:
    using Node = engine::Node;
    using Object = engine::Object;

    /// The layers of effects: their nodes keep them when a whole hierarchy changes its layer.
    static bool IsEffectLayer(int layer) { return layer == 8 || layer == 9; }

    /// The renderers below, without those of effects.
    static std::vector<engine::Renderer*> GetStelletRenderer(Node* node);
    /// Copies of all materials below; the renderers keep their own.
    static std::vector<engine::Ref<engine::Material>> CloneMaterials(Node* node);

    /// Fills the box with the renderers below, each in its own space; effects are left out.
    static void GetStelletAABB(Node* node, AABB& box);
    static void MergeAABB(engine::Renderer* renderer, AABB& box);
    /// A box around the renderers below, those of effects too, as seen from the node's position. A box that is still
    /// flat gives way to that of the next renderer.
    static engine::Box GetStelletBounds(Node* node);

    /// The first node below with exactly that name.
    static Node* GetStelletByName(Node* node, const std::string& name);
    /// The transform of the first node below with exactly that name.
    static engine::Transform* GetStelletTransform(Node* node, const std::string& name);
    /// The transform at which effects and attachments hang: the node's own one for an empty name, for "default" and for
    /// an unknown one.
    static engine::Transform* GetBindPoint(Node* node, const std::string& name);

    /// Sets the layer of the node and of all below it. Nodes of effects keep theirs, unless `force` is set. A layer
    /// outside 0 to 31 changes nothing.
    static void SetLayer(Node* node, int layer, bool force = false);
    /// Like SetLayer, but for the node alone.
    static void impStelletlayer(Node* node, int layer, bool force);

    /// Copies an object. The copy of a node stands at the root of the active scene.
    static engine::Ref<Object> Instantiate(Object* object);
    template <class T>
    static engine::Ref<T> Instantiate(const engine::Ref<T>& object)
    {
        return engine::Cast<T>(Instantiate(static_cast<Object*>(object.Get())));
    }
    static engine::Ref<Node> NewStellet();
    static engine::Ref<Node> NewStellet(const std::string& name);
    static engine::Ref<Node> NewStellet(const std::string& name, const std::vector<const engine::Type*>& components);
    /// Destroys an object at the end of the frame, or at once; outside play mode always at once.
    static void Destroy(Object* object, bool immediate = false);
    /// Lets an object survive scene loads. This works only in play mode.
    static void DontDestroyOnLoad(Object* object);
    /// The active roots that outlive scene loads.
    static std::vector<Node*> GetDontDestroyOnLoadStellets();

    /// Finds a root of the active scene by its name.
    static Node* FindRootStellet(const std::string& name);
    /// Finds a node by a path of exact names: "Root/Child/Grandchild".
    static Node* FindChildByPath(const std::string& path);
};
