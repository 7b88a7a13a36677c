#pragma once

#include "engine/core/node.h"

/// Creates, finds, copies and destroys scene nodes. "Below" means the node itself first, then depth first in child
/// order, inactive nodes included. An absent node or object gives none.
class ZoStelletUtil
{
public:
    using Node = engine::Node;
    using Object = engine::Object;

    /// The layers of effects: their nodes keep them when a whole hierarchy changes its layer.
    static bool IsEffectLayer(int layer) { return layer == 8 || layer == 9; }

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
