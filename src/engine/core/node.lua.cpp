#include "engine/core/node.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "script/class.h"

namespace engine
{

namespace
{

void Describe(script::Members<Object>& c)
{
    c.Operation("Destroy", [](Object& object) { Destroy(&object); });
    c.Operation("Clone", [](Object& object) { return object.Copied(); });
    c.Operation("InstanceId", &Object::InstanceId);
    c.Operation("Keep", &Object::Keep);
    c.Property("Name", &Object::Name, &Object::Name);
}
const script::Class<Object> objects("Object", Describe);

void Describe(script::Members<Node>& c)
{
    c.Maker([](const std::string& name) { return Node::New(name); }, script::Default(""));
    c.Operation("Activate", &Node::Activate);
    /// Counted from 1, like every list; null when there is none.
    c.Operation("Child", [](Node& node, int index) { return index > 0 ? node.Child(index - 1) : nullptr; });
    c.Operation("Find", &Node::Find);
    c.Operation("FindInWorld", [](std::string_view name) { return Node::FindInWorld(name); });
    c.Operation("AddComponent", [](Node& node, const Type& type) { return node.Add(type); });
    /// The first component of a class, or of one derived from it: `node:GetComponent(Light)`. Null when there is none.
    c.Operation("GetComponent", [](Node& node, const Type& type) { return node.Get(type); });
    c.Operation("Send", [](Node& node, const std::string& operation) { node.Send(operation); });
    c.Property("Parent", &Node::Parent, [](Node& node, Node* parent) { node.Parent(parent); });
    c.Property("Layer", &Node::Layer, &Node::Layer);
    c.Property("Tag", &Node::Tag, &Node::Tag);
    c.Property("Transform", &Node::GetTransform);
    c.Property("IsActive", &Node::IsActive);
    c.Property("IsActiveItself", &Node::IsActiveItself);
    c.Property("Children", &Node::Children);
    c.Property("Components", &Node::Components);
}
const script::Class<Node> nodes("Node", Describe);

void Describe(script::Members<Component>& c)
{
    /// The first component of that class on the same node.
    c.Operation("GetComponent", [](Component& component, const Type& type)
                { return component.GetNode() ? component.GetNode()->Get(type) : nullptr; });
    c.Property("Node", &Component::GetNode);
    c.Property("Transform", &Component::GetTransform);
    c.Property("Enabled", &Component::IsEnabled, &Component::Enable);
    c.Property("IsActiveAndEnabled", &Component::IsActiveAndEnabled);
}
const script::Class<Component> components("Component", Describe);

void Describe(script::Members<Transform>& c)
{
    c.Property("Position", &Transform::Position, &Transform::Position);
    c.Property("Rotation", &Transform::Rotation, &Transform::Rotation);
    c.Property("Euler", &Transform::Euler, &Transform::Euler);
    c.Property("Scale", &Transform::Scale);
    c.Property("LocalPosition", &Transform::LocalPosition, &Transform::LocalPosition);
    c.Property("LocalRotation", &Transform::LocalRotation, &Transform::LocalRotation);
    c.Property("LocalEuler", &Transform::LocalEuler, &Transform::LocalEuler);
    c.Property("LocalScale", &Transform::LocalScale, &Transform::LocalScale);
    c.Property("Forward", &Transform::Forward, &Transform::Forward);
    c.Property("Right", &Transform::Right);
    c.Property("Up", &Transform::Up);
    c.Property("Parent", &Transform::Parent, [](Transform& transform, Transform* parent) { transform.Parent(parent); });
    c.Operation("LookAt", &Transform::LookAt);
    c.Operation("ToWorld", &Transform::ToWorld);
    c.Operation("ToLocal", &Transform::ToLocal);
    // In plain numbers, for what runs every frame: nothing is allocated.
    c.Operation(
        "GetPosition",
        [](Transform& transform, float& x, float& y, float& z)
        {
            const vec3 position = transform.Position();
            x = position.x, y = position.y, z = position.z;
        },
        script::Out<1, 2, 3>());
    c.Operation("SetPosition", [](Transform& transform, float x, float y, float z) { transform.Position({x, y, z}); });
    /// In degrees, like the property Euler.
    c.Operation("SetEuler", [](Transform& transform, float x, float y, float z) { transform.Euler({x, y, z}); });
}
const script::Class<Transform> transforms("Transform", Describe);

void Describe(script::Members<Time>& c)
{
    c.Operation("Real", &Time::Real);
    c.Operation("Frame", &Time::Frame);
    c.Operation("Game", &Time::Game);
    c.Operation("FrameNumber", &Time::FrameNumber);
    c.Property("Scale", &Time::Scale, &Time::Scale);
}
const script::Class<Time> time("Time", Describe);

void Describe(script::Members<Scenes>& c)
{
    c.Operation("Load", &Scenes::Load);
}
const script::Class<Scenes> scenes("Scenes", Describe);

/// What makes and takes apart rotations; the value itself is `quat`.
struct Rotation
{
};
void Describe(script::Members<Rotation>& c)
{
    c.Operation("FromEuler", &FromEuler);
    c.Operation("ToEuler", &ToEuler);
    c.Operation("LookRotation", &LookRotation, script::Default(vec3(0, 1, 0)));
    c.Operation("AngleAxis", &AngleAxis);
    c.Operation("FromTo", &FromTo);
    c.Operation("Blend", script::pick<const quat&, const quat&, float>(&Slerp));
}
const script::Class<Rotation> rotations("Rotation", Describe);

} // namespace

} // namespace engine
