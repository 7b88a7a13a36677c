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

    /// Those below, less those of effects.
    static std::vector<engine::Renderer*> GetStelletRenderer(Node* node);
    /// Copies of all materials below; the renderers keep their own.
    static std::vector<engine::Ref<engine::Material>> CloneMaterials(Node* node);

    /// Fills the box with the renderers below, each in its own space; effects are left out.
    static void GetStelletAABB(Node* node, AABB& box);
    static void MergeAABB(engine::Renderer* renderer, AABB& box);
    /// Around the renderers below, effects too, as seen from the node's position. Flat ones that come first give way to
    /// the next one.
    static engine::Box GetStelletBounds(Node* node);

    /// The first below of exactly that name.
    static Node* GetStelletByName(Node* node, const std::string& name);
    static engine::Transform* GetStelletTransform(Node* node, const std::string& name);
    /// Where effects and attachments hang: the node's own transform for an empty name, "default" and an unknown one.
    static engine::Transform* GetBindPoint(Node* node, const std::string& name);

    /// On the node and all below it; a layer outside 0 to 31 changes nothing.
    static void SetLayer(Node* node, int layer, bool force = false);
    static void impStelletlayer(Node* node, int layer, bool force);

    static engine::Ref<Object> Instantiate(Object* object);
    template <class T>
    static engine::Ref<T> Instantiate(const engine::Ref<T>& object)
    {
        return engine::Cast<T>(Instantiate(static_cast<Object*>(object.Get())));
    }
    static engine::Ref<Node> NewStellet();
    static engine::Ref<Node> NewStellet(const std::string& name);
    static engine::Ref<Node> NewStellet(const std::string& name, const std::vector<const engine::Type*>& components);
    /// At the end of the frame, or at once; outside play mode always at once.
    static void Destroy(Object* object, bool immediate = false);
    /// Only in play mode.
    static void DontDestroyOnLoad(Object* object);
    /// The active roots that outlive scene loads.
    static std::vector<Node*> GetDontDestroyOnLoadStellets();

    /// Among the roots of the active scene.
    static Node* FindRootStellet(const std::string& name);
    /// "Root/Child/Grandchild", by exact names.
    static Node* FindChildByPath(const std::string& path);
};
