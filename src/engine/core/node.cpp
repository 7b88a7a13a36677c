/*
 * Maintains the tree of nodes and their components: parents, scenes, activity, messages, searches,
 * copies and destruction. A node stands in its parent's list of children or, as a root, in its
 * scene's list; one with neither is a template, which is built without being announced. Changes
 * follow one pattern: first the links and flags of the whole subtree are brought up to date, then
 * its components are gathered into a list of references and told. Callbacks may therefore change
 * or destroy parts of the tree while the list is walked, and code after a callback checks again
 * what it relies on.
 */
#include "engine/core/node.h"

#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/copy.h"
#include "engine/core/scene.h"
#include "engine/core/siblingorder.h"

#include <algorithm>

namespace engine
{

namespace
{

/// Emptied lists of components, so that showing and moving nodes allocates nothing. There are several, since walks may
/// nest.
std::vector<std::vector<Ref<Component>>>& SpareComponentLists()
{
    static auto* const spares = new std::vector<std::vector<Ref<Component>>>; // outlasts every node
    return *spares;
}

// Clearing lets go of the components but keeps the allocated space for the next walk.
void GiveBack(std::vector<Ref<Component>> components)
{
    components.clear();
    SpareComponentLists().push_back(std::move(components));
}

// Reports an exception here, so that one failing receiver does not keep the message from the
// others.
void Tell(Component& component, const Type::Operation& operation, const Message& message)
{
    try
    {
        operation.run(component, message);
    }
    catch (...)
    {
        ReportException();
    }
}

} // namespace

Node::Node(std::string name) : mTransform(Make<Transform>())
{
    Object::Name(std::move(name));
    // Every node has its transform from the start, as the first component; Add refuses to make
    // another.
    Attach(mTransform, TypeOf<Transform>());
}

Node::~Node()
{
    // A template goes without any callback; others may still hold its parts.
    for (const Ref<Component>& component : mComponents)
        component->mNode = nullptr;
    // Children that others hold outlive this node and must not go on pointing to it.
    for (const Ref<Node>& child : mChildren)
        child->Link(nullptr);
}

Ref<Node> Node::New(std::string name, std::initializer_list<const Type*> components)
{
    Ref<Node> node = Make<Node>(std::move(name));
    // The node enters the scene first, so each component settles in a live node as it is added, in
    // the order given.
    node->Enter(Scenes::Active());
    for (const Type* type : components)
        node->Add(*type);
    return node;
}

// Takes only a root that is in no scene yet; for others it does nothing.
void Node::Enter(Scene& scene)
{
    if (mScene || mParent || IsDestroyed())
        return;
    MoveTo(&scene);
    Settle();
}

const std::string& Node::Tag() const
{
    static const std::string untagged = "Untagged";
    return mTag.empty() ? untagged : mTag;
}

Node* Node::Child(int index) const
{
    return index >= 0 && index < ChildCount() ? mChildren[static_cast<std::size_t>(index)].Get() : nullptr;
}

// A node counts as below itself, which also lets Parent refuse to put a node under itself. A null
// ancestor gives false.
bool Node::IsBelow(const Node* ancestor) const
{
    const Node* node = this;
    while (node && node != ancestor)
        node = node->mParent;
    return node && ancestor;
}

// Activity

void Node::Activate(bool on)
{
    if (mActiveFlag == on || IsDestroyed())
        return;
    mActiveFlag = on;
    Settle();
}

void Node::SettleFlags()
{
    const bool active = mActiveFlag && (!mParent || mParent->mActive);
    // Nothing below can change when this flag stays, since a child depends only on its own flag
    // and its parent's result. A child switched on under an inactive parent stays inactive until
    // the parent turns active.
    if (active == mActive)
        return;
    mActive = active;
    for (const Ref<Node>& child : mChildren)
        child->SettleFlags();
}

void Node::Settle()
{
    // All flags of the subtree are final before the first component is told. A template gets its
    // flags too but tells nobody.
    SettleFlags();
    if (!mScene)
        return;
    std::vector<Ref<Component>> components = ComponentsBelow();
    for (const Ref<Component>& component : components)
        component->Settle();
    GiveBack(std::move(components));
}

std::vector<Ref<Component>> Node::ComponentsBelow()
{
    std::vector<Ref<Component>> components;
    if (auto& spares = SpareComponentLists(); !spares.empty())
    {
        // Takes the spare out of the pool, so that a nested walk gets another one. Callers return
        // the list with GiveBack; a list lost to an exception costs just its space.
        components = std::move(spares.back());
        spares.pop_back();
    }
    Walk([&](Node& node) { components.insert(components.end(), node.mComponents.begin(), node.mComponents.end()); });
    return components;
}

// Place in the tree

void Node::MoveTo(Scene* scene)
{
    const Ref<Node> keep = this; // its scene may be its only holder
    // Only roots stand in a scene's own list; a child is held by its parent and needs just the new
    // scene pointer.
    if (mScene != scene && !mParent)
    {
        if (mScene)
            std::erase_if(mScene->mRoots, [this](const auto& root) { return root.Identity() == this; });
        if (scene)
            scene->mRoots.push_back(this);
    }
    Walk([scene](Node& node) { node.mScene = scene; });
}

// Leaves mScene as it is, so that Parent can still make the node a root of the same scene. Erasing
// drops the list's hold on the node, so a caller that goes on using it needs a reference of its
// own.
void Node::Detach()
{
    auto* siblings = mParent ? &mParent->mChildren : mScene ? &mScene->mRoots : nullptr;
    // From the end: new nodes stand there, and whoever empties a long list begins there.
    for (std::size_t i = siblings ? siblings->size() : 0; i-- > 0;)
        if ((*siblings)[i].Identity() == this)
        {
            siblings->erase(siblings->begin() + static_cast<std::ptrdiff_t>(i));
            break;
        }
    Link(nullptr);
}

// Sets the parent of the node and that of its transform together, so that the two trees agree. The
// lists of children are the caller's work.
void Node::Link(Node* parent)
{
    mParent = parent;
    mTransform->Link(parent ? parent->mTransform.Identity() : nullptr);
}

void Node::Parent(Node* parent, bool keepWorld)
{
    if (parent == mParent || IsDestroyed())
        return;
    // Asked twice, since the callbacks that run in between may destroy the new parent or move it
    // below this node.
    const auto isImpossible = [&] { return parent && (parent->IsDestroyed() || parent->IsBelow(this)); };
    if (isImpossible())
    {
        Console::Error("the node " + Name() + " can't go under " + parent->Name());
        return;
    }
    const Ref<Node> keep = this;
    Call(&ComponentCalls::parentChanging);
    if (IsDestroyed() || isImpossible())
        return;

    // Read only after the callbacks, which may have moved the node themselves.
    const Ref<Node> oldParent = mParent;
    const bool wasInWorld = mScene;
    Transform& transform = *mTransform;
    // The place in the world must be taken before the links change, as it follows from the old
    // parents.
    const mat4 world = keepWorld ? transform.LocalToWorld() : mat4(1);
    const quat rotation = keepWorld ? transform.Rotation() : IDENTITY;

    Detach();
    Link(parent);
    // Without a new parent the node stays in its scene and becomes a root there; otherwise it
    // follows the parent, even out of every scene when that is a template.
    Scene* const scene = parent ? parent->mScene : mScene;
    if (parent)
        parent->mChildren.push_back(this);
    else if (mScene)
        mScene->mRoots.push_back(this);
    if (scene != mScene)
        Walk([scene](Node& node) { node.mScene = scene; });

    transform.Changed();
    if (keepWorld)
    {
        const mat4 back = parent ? parent->GetTransform().WorldToLocal() : mat4(1);
        const quat turn =
            glm::normalize(parent ? glm::inverse(parent->GetTransform().Rotation()) * rotation : rotation);
        // The transpose undoes the turn, which leaves the scale on the diagonal; skew beside it is
        // dropped. At world scale 2 and x = 8, under an unturned parent of scale 4 at the origin,
        // the local scale becomes 0.5 and x becomes 2.
        const glm::mat3 local = glm::transpose(glm::mat3_cast(turn)) * glm::mat3(back * world);
        transform.SetLocal(TransformPoint(back, vec3(world[3])), turn, {local[0][0], local[1][1], local[2][2]});
    }

    // The new parent may be inactive where the old one was active, or the other way round.
    SettleFlags();
    if (!mScene && !wasInWorld) // a template that grows has nobody to tell
        return;
    std::vector<Ref<Component>> components = ComponentsBelow();
    for (const Ref<Component>& component : components)
        component->Settle();
    // A second loop, so that all components have settled before the first hears of the new parent.
    // Those not yet created are left out.
    for (const Ref<Component>& component : components)
        if (component->mCreated && component->mCalls->parentChanged)
            component->Run(component->mCalls->parentChanged);
    GiveBack(std::move(components));
    if (oldParent)
        oldParent->Call(&ComponentCalls::childrenChanged);
    if (parent)
        parent->Call(&ComponentCalls::childrenChanged);
}

int Node::SiblingIndex() const
{
    const auto* siblings = mParent ? &mParent->mChildren : mScene ? &mScene->mRoots : nullptr;
    if (!siblings)
        return 0;
    // The remembered index counts only while that slot still holds this node; any shift of the
    // list shows up here and renews the indices of all siblings.
    if (mLastSiblingIndex >= siblings->size() || (*siblings)[mLastSiblingIndex].Identity() != this)
        for (std::uint32_t i = 0; i < siblings->size(); ++i) // all at once, since a sort asks them all
            (*siblings)[i]->mLastSiblingIndex = i;
    return static_cast<int>(mLastSiblingIndex);
}

void Node::SiblingIndex(int index)
{
    auto* siblings = mParent ? &mParent->mChildren : mScene ? &mScene->mRoots : nullptr;
    if (!siblings || siblings->empty())
        return;
    const auto from = siblings->begin() + SiblingIndex();
    // An index outside the list means its first or last place.
    const auto to = siblings->begin() + std::clamp(index, 0, static_cast<int>(siblings->size()) - 1);
    if (from == to)
        return;
    // In A, B, C, D, moving A to 2 gives B, C, A, D, and moving D to 1 gives A, D, B, C; the
    // others keep their order.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    // Roots have no parent to tell, so their new order stays without a notice.
    if (!mParent)
        return;
    if (SiblingOrder::changed)
        SiblingOrder::changed(*mParent);
    mParent->Call(&ComponentCalls::childrenChanged);
}

// Moves the whole tree to the scene of kept nodes, but only for a root and only while playing.
// Activity does not change, so nothing has to settle.
void Node::Keep()
{
    if (!mParent && mScene && Application::isPlaying)
        MoveTo(&Scenes::Kept());
}

// Components

void Node::Attach(const Ref<Component>& component, const Type& type)
{
    component->mNode = this;
    component->mCalls = &type.Calls();
    mComponents.push_back(component);
}

Component* Node::Add(const Type& type)
{
    if (IsDestroyed())
        return nullptr;
    const Ref<Component> component = Cast<Component>(type.Make());
    // The cast gives null for a class that is no component or that can't be made.
    if (!component || type.Is(TypeOf<Transform>()))
    {
        Console::Error("no component can be made of the class " + type.FullName());
        return nullptr;
    }
    Attach(component, type);
    component->Settle();
    return component;
}

Component* Node::Add(std::string_view fullTypeName)
{
    if (const Type* type = Type::Find(fullTypeName))
        return Add(*type);
    Console::Error("unknown component class " + std::string(fullTypeName));
    return nullptr;
}

Component* Node::Get(const Type& type) const
{
    for (const Ref<Component>& component : mComponents)
        if (type.IsClassOf(component.Get()))
            return component;
    return nullptr;
}

void Node::Call(ComponentCalls::Call ComponentCalls::*call)
{
    // By index and with a reference held, since a callback may add components or destroy this one.
    // Those added meanwhile are called too, once they are created.
    for (std::size_t i = 0; i < mComponents.size(); ++i)
    {
        const Ref<Component> component = mComponents[i];
        if (component->mCreated && component->mCalls->*call)
            component->Run(component->mCalls->*call);
    }
}

void Node::Send(std::string_view operation, const Message& message, bool wantsReceiver)
{
    bool received = false;
    // Walks a copy, so components added by a receiver miss this message, and those destroyed
    // meanwhile are skipped.
    for (const Ref<Component>& component : std::vector(mComponents))
    {
        const Type* type = Type::Of(*component);
        const Type::Operation* found = type ? type->FindOperation(operation) : nullptr;
        if (!found || component->IsDestroyed())
            continue;
        // Set before the call, so a receiver that throws still counts as one.
        received = true;
        Tell(*component, *found, message);
    }
    if (!received && wantsReceiver)
        Console::Error("nobody on the node " + Name() + " receives " + std::string(operation));
}

void Node::SendBelow(std::string_view operation, const Message& message)
{
    // Each class is looked up once: a list sends this through all its cells while they move.
    std::vector<std::pair<const std::type_info*, const Type::Operation*>> classes;
    const auto find = [&](const Component& component)
    {
        const std::type_info& info = typeid(component);
        const auto known = std::ranges::find(classes, &info, [](const auto& entry) { return entry.first; });
        if (known != classes.end())
            return known->second;
        const Type* const type = Type::Of(info);
        // A class without the operation is remembered as null, so that it isn't looked up again
        // either.
        return classes.emplace_back(&info, type ? type->FindOperation(operation) : nullptr).second;
    };
    std::vector<std::pair<Ref<Component>, const Type::Operation*>> receivers;
    Walk(
        [&](const Node& node)
        {
            for (const Ref<Component>& component : node.mComponents)
                if (const Type::Operation* const found = find(*component))
                    receivers.emplace_back(component, found);
        });
    // Sent only after the walk, because a receiver may change the tree. The references keep the
    // components valid, and the destroyed ones are left out.
    for (const auto& [component, found] : receivers)
        if (!component->IsDestroyed())
            Tell(*component, *found, message);
}

// Searches

Node* Node::Find(std::string_view path) const
{
    const std::size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    for (const Ref<Node>& child : mChildren)
        if (child->Name() == name)
        {
            if (slash == std::string_view::npos)
                return child;
            // For "Arm/Hand", a first Arm without a Hand does not end the search: the next child
            // named Arm is tried. Inactive nodes are found too.
            if (Node* found = child->Find(path.substr(slash + 1)))
                return found;
        }
    return nullptr;
}

// The pointers hold nothing, so the list is good only until the tree changes. Kept roots come
// last, which makes FindInWorld prefer the loaded scenes.
std::vector<Node*> Node::WorldRoots()
{
    std::vector<Node*> roots;
    for (const Scene* scene : Scenes::Loaded())
        roots.insert(roots.end(), scene->Roots().begin(), scene->Roots().end());
    roots.insert(roots.end(), Scenes::Kept().Roots().begin(), Scenes::Kept().Roots().end());
    return roots;
}

namespace
{

/// The first node that fits, depth first.
template <class Test>
Node* FindActive(Node& node, const Test& fits)
{
    // Nothing below an inactive node is active, so the whole branch can be left out.
    if (!node.IsActive())
        return nullptr;
    if (fits(node))
        return &node;
    for (const Ref<Node>& child : node.Children())
        if (Node* found = FindActive(*child, fits))
            return found;
    return nullptr;
}

} // namespace

std::vector<Node*> Node::FindAllInWorld()
{
    std::vector<Node*> all;
    // The test notes each node and then answers false, so the search never stops early and visits
    // all active ones.
    for (Node* root : WorldRoots())
        FindActive(*root, [&](Node& node) { return all.push_back(&node), false; });
    return all;
}

Node* Node::FindInWorld(std::string_view name)
{
    for (Node* root : WorldRoots())
        if (Node* found = FindActive(*root, [&](const Node& node) { return node.Name() == name; }))
            return found;
    return nullptr;
}

std::vector<Node*> Node::FindAllWithTag(std::string_view tag)
{
    std::vector<Node*> found = FindAllInWorld();
    // Nodes with an empty tag answer to "Untagged" and are found by that word.
    std::erase_if(found, [&](const Node* node) { return node->Tag() != tag; });
    return found;
}

// Copies

namespace
{

/// Copies the bare tree. Its fields are filled afterwards, when every reference into it finds its copy.
Ref<Node> CopyTree(const Node& source, Copies& copies)
{
    Ref<Node> copy = Make<Node>(source.Name());
    copies[&source] = copy;
    copy->Activate(source.IsActiveItself());
    copy->Layer(source.Layer());
    copy->Tag(source.Tag());
    // The new node already has a transform, so it is only paired with the original and not added
    // again.
    copies[&source.GetTransform()] = Ref<Object>(&copy->GetTransform());
    for (const Ref<Component>& component : source.Components())
    {
        if (component.Identity() == &source.GetTransform())
            continue;
        const Type* type = Type::Of(*component);
        if (Component* twin = type ? copy->Add(*type) : nullptr)
        {
            twin->Enable(component->IsEnabled());
            copies[component.Identity()] = Ref<Object>(twin);
        }
    }
    // The world place is not kept: the local values are filled in later by CopyOf and must not be
    // converted here.
    for (const Ref<Node>& child : source.Children())
        CopyTree(*child, copies)->Parent(copy, false);
    return copy;
}

Ref<Node> CopyOf(const Node& source)
{
    Copies copies;
    Ref<Node> copy = CopyTree(source, copies);
    // Runs once every original has its twin, so references between any two parts of the tree can
    // be led to the copies. Nodes are skipped, as CopyTree has set their values already.
    for (const auto& [original, twin] : copies)
        if (dynamic_cast<const Component*>(original))
            CopyFields(const_cast<Object&>(*original), *twin, copies);
    return copy;
}

} // namespace

Ref<Object> Node::Copied() const
{
    Ref<Node> copy = CopyOf(*this);
    // Enters the scene last, so that the components go live with their fields filled.
    copy->Enter(Scenes::Active());
    return copy;
}

Ref<Node> CloneUnder(const Node* source, Node& parent)
{
    if (!source || source->IsDestroyed())
        return nullptr;
    Ref<Node> copy = CopyOf(*source);
    copy->Layer(parent.Layer());
    copy->GetTransform().LocalPosition(vec3(0));
    copy->GetTransform().LocalRotation(IDENTITY);
    copy->GetTransform().LocalScale(vec3(1));
    // Placed under the parent only when layer and transform are set, since this step may bring the
    // copy into a scene and wake its components.
    copy->Parent(&parent, false);
    return copy;
}

void Node::Dead()
{
    // Under a dying parent the node needs no detaching, as the parent has emptied its list already
    // and is not told.
    if (!mParent || !mParent->IsDestroyed())
    {
        const Ref<Node> parent = mParent;
        Detach();
        if (parent)
            parent->Call(&ComponentCalls::childrenChanged);
    }
    Link(nullptr);
    // Cleared only after Detach, which finds the list of a root through the scene.
    mScene = nullptr;
    mActive = false;
    // What a callback of the dying tree has put here meanwhile goes too.
    for (const Ref<Component>& component : std::exchange(mComponents, {}))
    {
        // The components go before the children and still know their node while they are
        // destroyed; the link is cut afterwards for those that others hold.
        DestroyNow(component);
        component->mNode = nullptr;
    }
    for (const Ref<Node>& child : std::exchange(mChildren, {}))
        DestroyNow(child);
}

} // namespace engine
