#pragma once

#include "engine/core/transform.h"

#include <initializer_list>
#include <span>

namespace engine
{

class Scene;

/// A named place in the world with components and ordered children. A tree that belongs to no scene is a template: it
/// can be read, changed and cloned, and none of its components ever runs.
class Node : public Object
{
public:
    /// Makes a living node at the root of the active scene.
    static Ref<Node> New(std::string name = "", std::initializer_list<const Type*> components = {});
    /// Makes a template. It comes to life when it is cloned or put under a node of a scene.
    explicit Node(std::string name = "");
    ~Node() override;

    Transform& GetTransform() const { return *mTransform; }

    /// The node's own flag, even when one above it is inactive.
    bool IsActiveItself() const { return mActiveFlag; }
    /// Whether the node and all nodes above it are active.
    bool IsActive() const { return mActive; }
    void Activate(bool on);

    int Layer() const { return mLayer; }
    void Layer(int layer) { mLayer = layer & 31; }
    const std::string& Tag() const;
    void Tag(std::string_view tag) { mTag = tag; }

    Node* Parent() const { return mParent; }
    /// Moves the node to the end of the parent's children, or to the root of the scene for null. It keeps its place in
    /// the world unless told otherwise. A node can't go under itself: that gives an error line.
    void Parent(Node* parent, bool keepWorld = true);
    int ChildCount() const { return static_cast<int>(mChildren.size()); }
    Node* Child(int index) const;
    const std::vector<Ref<Node>>& Children() const { return mChildren; }
    int SiblingIndex() const;
    void SiblingIndex(int index);
    bool IsBelow(const Node* ancestor) const; // also true for the node itself

    /// The first direct child of that name, or the first node at a path like "A/B/C"; null when there is none. Inactive
    /// nodes count too.
    Node* Find(std::string_view path) const;
    /// The first active node of that name: in the scene, or else among the kept nodes.
    static Node* FindInWorld(std::string_view name);
    /// All active nodes: those of the scene, then the kept ones.
    static std::vector<Node*> FindAllInWorld();
    static std::vector<Node*> FindAllWithTag(std::string_view tag);

    /// Adds a component. On an active node it is created and enabled before the call returns.
    template <class T>
    T* Add()
    {
        return static_cast<T*>(Add(TypeOf<T>()));
    }
    /// Adds a component by its class. An abstract or unknown class gives null and an error line.
    Component* Add(const Type& type);
    Component* Add(std::string_view fullTypeName);

    /// The first component of a class, or of one derived from it, in the order added; null when there is none.
    template <class T>
    T* Get() const
    {
        for (const Ref<Component>& component : mComponents)
            if (T* found = dynamic_cast<T*>(component.Get()))
                return found;
        return nullptr;
    }
    Component* Get(const Type& type) const;
    template <class T>
    std::vector<T*> GetAll() const
    {
        std::vector<T*> found;
        Collect(found);
        return found;
    }
    /// Searches the node itself, then all nodes below it, each child with its own children before the next.
    template <class T>
    T* GetBelow(bool withInactive = false) const
    {
        if (withInactive || mActive)
            if (T* found = Get<T>())
                return found;
        for (const Ref<Node>& child : mChildren)
            if (T* found = withInactive || child->mActive ? child->GetBelow<T>(withInactive) : nullptr)
                return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAllBelow(bool withInactive = false) const
    {
        std::vector<T*> found;
        CollectBelow(found, withInactive);
        return found;
    }
    /// Searches the node itself, then its ancestors.
    template <class T>
    T* GetAbove(bool withInactive = false) const
    {
        for (const Node* node = this; node; node = node->mParent)
            if (withInactive || node->mActive)
                if (T* found = node->Get<T>())
                    return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAllAbove(bool withInactive = false) const
    {
        std::vector<T*> found;
        for (const Node* node = this; node; node = node->mParent)
            if (withInactive || node->mActive)
                node->Collect(found);
        return found;
    }
    template <class T>
    static T* FindInWorld()
    {
        for (Node* root : WorldRoots())
            if (T* found = root->IsActive() ? root->GetBelow<T>() : nullptr)
                return found;
        return nullptr;
    }
    template <class T>
    static std::vector<T*> FindAllInWorld()
    {
        std::vector<T*> found;
        for (Node* root : WorldRoots())
            if (root->IsActive())
                root->CollectBelow(found, false);
        return found;
    }
    const std::vector<Ref<Component>>& Components() const { return mComponents; }

    /// Calls the operation of that name on every component of the node that has one. `wantsReceiver` makes it an error
    /// line when none has.
    void Send(std::string_view operation, const Message& message = {}, bool wantsReceiver = false);
    void SendBelow(std::string_view operation, const Message& message = {});

    /// The scene that the node lives in, or the group of kept nodes; null for a template.
    Scene* GetScene() const { return mScene; }
    void Keep() override;
    Ref<Object> Copied() const override;

    /// Puts a template tree into a scene. Its components are created and enabled before the call returns.
    void Enter(Scene& scene);

private:
    friend class Component;
    friend class Destroyer;
    friend class Scene;
    friend class Scenes;
    friend class Transform;

    template <class T>
    void Collect(std::vector<T*>& found) const
    {
        for (const Ref<Component>& component : mComponents)
            if (T* match = dynamic_cast<T*>(component.Get()))
                found.push_back(match);
    }
    template <class T>
    void CollectBelow(std::vector<T*>& found, bool withInactive) const
    {
        if (!withInactive && !mActive)
            return;
        Collect(found);
        for (const Ref<Node>& child : mChildren)
            child->CollectBelow(found, withInactive);
    }
    static std::vector<Node*> WorldRoots();

    template <class F>
    void Walk(F&& visit)
    {
        visit(*this);
        for (std::size_t i = 0; i < mChildren.size(); ++i)
            mChildren[i]->Walk(visit);
    }
    void Attach(const Ref<Component>& component, const Type& type);
    void MoveTo(Scene* scene);
    void Detach();
    void Link(Node* parent);
    /// Brings the activity of the whole tree up to date, then runs the callbacks that follow from it.
    void Settle();
    void SettleFlags();
    std::vector<Ref<Component>> ComponentsBelow();
    void Call(ComponentCalls::Call ComponentCalls::*call);
    void Dead() override;

    Ref<Transform> mTransform;
    std::vector<Ref<Component>> mComponents; // the transform first
    std::vector<Ref<Node>> mChildren;
    Node* mParent = nullptr;
    Scene* mScene = nullptr;
    std::string mTag; // empty for "Untagged"
    int mLayer = 0;
    mutable std::uint32_t mLastSiblingIndex = 0;
    bool mActiveFlag = true;
    bool mActive = true;
};

template <class T>
T* Component::Get() const
{
    return GetNode() ? GetNode()->Get<T>() : nullptr;
}

/// Copies a template, a living node or another object; null gives null. References within the copied tree point to the
/// copies. The copy of a node stands at the root of the active scene. Its components are created and enabled before the
/// call returns.
template <class T>
Ref<T> Clone(const Ref<T>& source)
{
    return source ? Cast<T>(source->Copied()) : nullptr;
}
/// Copies a node as a child of `parent`, with the parent's layer and an identity pose.
Ref<Node> CloneUnder(const Node* source, Node& parent);

} // namespace engine
