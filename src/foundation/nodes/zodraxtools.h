#pragma once

#include "diagnostics/zologman.h"
#include "foundation/nodes/zostelletutil.h"

/// Finds, adds and removes components, and hangs nodes under others. Searches look at inactive nodes only when asked
/// to; an absent node gives none.
class ZoDraxTools
{
public:
    using Node = engine::Node;
    using Object = engine::Object;
    using Component = engine::Component;
    using Transform = engine::Transform;

    /// The node's component of a class, which is added when there is none. A text is the full name of the class.
    static Component* GetOrAddComponent(Node* node, const engine::Type* type);
    static Component* GetOrAddComponent(Node* node, const std::string& typeName);
    template <class T>
    static T* GetOrAddComponent(Node* node)
    {
        return static_cast<T*>(GetOrAddComponent(node, &engine::TypeOf<T>()));
    }

    /// The component of the node itself.
    template <class T>
    static T* GetComponent(Node* node, bool withInactive = false)
    {
        return node && (withInactive || node->IsActive()) ? node->Get<T>() : nullptr;
    }
    template <class T>
    static T* GetComponentInChildren(Node* node, bool withInactive = false, bool withSelf = true)
    {
        const std::vector<T*> found = GetComponentsInChildren<T>(node, withInactive, withSelf);
        return found.empty() ? nullptr : found.front();
    }
    template <class T>
    static std::vector<T*> GetComponentsInChildren(Node* node, bool withInactive = false, bool withSelf = true)
    {
        return node ? Others(node, node->GetAllBelow<T>(withInactive), withSelf) : std::vector<T*>();
    }
    template <class T>
    static std::vector<T*> GetComponentsInParent(Node* node, bool withInactive = false, bool withSelf = true)
    {
        return node ? Others(node, node->GetAllAbove<T>(withInactive), withSelf) : std::vector<T*>();
    }
    /// The nearest component above; a root is searched itself even without `withSelf`.
    template <class T>
    static T* FindInParents(Node* node, bool withInactive = false, bool withSelf = true)
    {
        if (!withSelf && node && node->Parent())
            node = node->Parent();
        return node ? node->GetAbove<T>(withInactive) : nullptr;
    }
    /// The component of the child with that name or path; if there is no such child, of the first node below with that
    /// name.
    template <class T>
    static T* GetComponentInChildrenByName(Node* node, const std::string& name, bool withInactive = false,
                                           bool log = false)
    {
        const auto missing = [log](const LogText& text) -> T*
        {
            if (log)
                ZoLogMan::LogError(text);
            return nullptr;
        };
        if (!node)
            return missing("parent == null");
        if (name.empty())
            return missing("string.IsNullOrEmpty(name)");
        if (const Node* child = node->Find(name))
        {
            T* found = child->Get<T>();
            return found ? found : missing({"UI: ", name, " does not have the component!"});
        }
        for (T* found : GetComponentsInChildren<T>(node, withInactive, false))
            if (found->GetNode()->Name() == name)
                return found;
        return missing({"UI: ", node->Name(), " does not have the element called ", name, " !"});
    }

    /// Removes all components of a class at the end of the frame, but never the transform.
    template <class T>
    static void RemoveComponents(Node* node)
    {
        if (node)
            Remove(node->GetAll<T>());
    }
    template <class T>
    static void RemoveComponentsInChildren(Node* node, bool withInactive = false, bool withSelf = true)
    {
        Remove(GetComponentsInChildren<T>(node, withInactive, withSelf));
    }
    /// Switches a component on or off. A node without one gets one, which is enabled.
    template <class T>
    static void ToggleEnableBehaviour(Node* node)
    {
        if (T* component = node ? node->Get<T>() : nullptr)
            component->Enable(!component->IsEnabled());
        else if (node)
            node->Add<T>();
    }

    /// Puts a node below a parent, or at the root without one, with an identity pose. True when its parent has changed.
    static bool SetChildIdentity(Node* parent, Node* child, bool changeLayer = true);
    /// Puts a copy of a template below a parent; null for a template that is no node.
    static engine::Ref<Node> CreateChild(Node* parent, Object* original, bool changeLayer = true);
    /// Destroys all children. The node has none any more when this returns.
    static void DestroyAllChildren(Node* node, bool withSelf = false);
    /// Sets the layer of the node and of all below it, those of effects too.
    static void SetLayer(Node* node, int layer);
    /// Whether a transform is below another one; it counts as below itself.
    static bool IsChild(const Transform* parent, const Transform* child);

    template <class T>
    static auto Instantiate(const T& object)
    {
        return ZoStelletUtil::Instantiate(object);
    }
    /// Makes a node at the root of the active scene, and with a list of classes also a component of each.
    static engine::Ref<Node> NewStellet(const std::string& name = "") { return ZoStelletUtil::NewStellet(name); }
    static engine::Ref<Node> NewStellet(const std::string& name, const std::vector<const engine::Type*>& components)
    {
        return ZoStelletUtil::NewStellet(name, components);
    }
    /// Destroys an object at the end of the frame, or at once.
    static void Destroy(Object* object, bool immediate = false) { ZoStelletUtil::Destroy(object, immediate); }

private:
    template <class T>
    static std::vector<T*> Others(const Node* node, std::vector<T*> components, bool withSelf)
    {
        if (!withSelf)
            std::erase_if(components, [node](const T* component) { return component->GetNode() == node; });
        return components;
    }
    template <class T>
    static void Remove(const std::vector<T*>& components)
    {
        for (T* component : components)
            if (static_cast<const Component*>(component) != &component->GetTransform())
                Destroy(component);
    }
};
