/*
 * Turns trees of nodes from JSON into packed fields, and packed fields back into live nodes.
 * Packing first numbers the nodes by their paths and then writes the tree, so that references can
 * point forward. Reading makes the nodes and components first, remembers where each component's
 * record lies, and fills the components afterwards. Both directions must visit nodes in the same
 * order, parent before children, because a reference stores only the node's number.
 */
#include "engine/assets/nodetree.h"

#include "engine/assets/assetkind.h"
#include "engine/assets/jsonpacker.h"
#include "engine/assets/scenefile.h"

#include <nlohmann/json.hpp>

namespace engine
{

namespace
{

struct NodeFields
{
    std::string name, tag;
    bool active = true;
    std::int32_t layer = 0;
    vec3 position{0}, euler{0}, scale{1};
    // All zeros is not a rotation, so it stands for a field left out, and ReadNode then takes the
    // angles.
    quat rotation{0, 0, 0, 0}; // [x, y, z, w], in place of the angles

    void Describe(Fields& f)
    {
        f("name", name);
        f("active", active);
        f("layer", layer);
        f("tag", tag);
        f("position", position);
        f("euler", euler);
        f("rotation", rotation);
        f("scale", scale);
    }
};

// Reading a field through the packer also writes it, so describing the fields and the components
// is what packs the node. The node made here only gives the components an owner to be added to,
// and is dropped on return.
void PackNode(JsonPacker& json)
{
    NodeFields fields;
    fields.Describe(json);
    const Ref<Node> node = Make<Node>(fields.name);
    json.Each("components",
              [&]
              {
                  std::string type;
                  json("type", type);
                  Component* component = Type::Find(type) ? node->Add(type) : nullptr;
                  if (!component)
                      json.Fail("there is no component class \"" + type + "\"");
                  bool enabled = true;
                  json("enabled", enabled);
                  component->Describe(json);
              });
    json.Each("children", [&] { PackNode(json); });
}

/// Nodes come first, then their components' fields, so that every reference finds its node.
class TreeReader
{
public:
    explicit TreeReader(PackedReader& content) : mContent(content) {}

    void ReadNode(Node& node)
    {
        NodeFields fields;
        fields.Describe(mContent);
        node.Name(std::move(fields.name));
        node.Tag(fields.tag);
        node.Layer(fields.layer);
        node.Activate(fields.active);
        const quat rotation = fields.rotation == quat(0, 0, 0, 0) ? FromEuler(fields.euler) : fields.rotation;
        node.GetTransform().SetLocal(fields.position, rotation, fields.scale);
        // The index here has to equal the number that NumberNodes gave, so the node is entered
        // before its children are read.
        mContent.nodes.push_back(&node);

        mContent.Each("components", [&] { ReadComponent(node); });
        mContent.Each("children",
                      [&]
                      {
                          const Ref<Node> child = Make<Node>();
                          child->Parent(&node, false);
                          ReadNode(*child);
                      });
    }

    void ReadFields()
    {
        for (const auto& [component, place] : mComponents)
        {
            // Fields are found by name, so Describe can start at the beginning of the record
            // although type and enabled stand there.
            mContent.Enter(place);
            component->Describe(mContent);
            mContent.Leave();
        }
    }

private:
    void ReadComponent(Node& node)
    {
        std::string type;
        bool enabled = true;
        mContent("type", type);
        mContent("enabled", enabled);
        if (Component* component = node.Add(type))
        {
            component->Enable(enabled);
            // Only the place is kept, as a reference among the fields may point to a node that
            // hasn't been read yet.
            mComponents.emplace_back(component, mContent.Here());
        }
    }

    PackedReader& mContent;
    std::vector<std::pair<Component*, PackedReader::Place>> mComponents;
};

/// Empty for what has none; a wrong one is told of when the node's fields are read.
std::string NameOfNode(const nlohmann::json& node)
{
    const auto name = node.find("name");
    return name != node.end() && name->is_string() ? name->get<std::string>() : "";
}

/// Before any reference misses a component that is only misspelt.
void CheckComponents(const nlohmann::json& node, const std::string& path, const JsonPacker& json)
{
    const auto components = node.find("components");
    if (components == node.end() || !components->is_array())
        return;
    for (const nlohmann::json& component : *components)
        if (const auto type = component.find("type"); type != component.end() && type->is_string())
            if (const auto& name = type->get_ref<const std::string&>(); !Type::Find(name))
                json.Fail((path.empty() ? "" : path + ": ") + "there is no component class \"" + name + "\"");
}

// Numbers go up in the order of the visit. The root of a template has the empty path, so a root
// with child Door and grandchild Handle gives "" 0, "Door" 1 and "Door/Handle" 2. Siblings with
// the same name share a path but not a number, which is why the map allows duplicates.
void NumberNodes(const nlohmann::json& node, const std::string& path, JsonPacker& json, std::uint32_t& number)
{
    json.nodes.insert({path, {number++, &node}});
    CheckComponents(node, path, json);
    const auto children = node.find("children");
    if (children == node.end() || !children->is_array())
        return;
    for (const nlohmann::json& child : *children)
        NumberNodes(child, (path.empty() ? "" : path + "/") + NameOfNode(child), json, number);
}

Ref<Object> Load(AssetFile& file)
{
    const Ref<Node> root = Make<Node>();
    file.Enter(root);
    PackedReader content(file.Content()->Text());
    NodeTree::Read(content, *root);
    return root;
}

const bool nodesEntered = AssetKind::Enter({"node", {".prefab"}, Load, nullptr, NodeTree::Pack});
const bool scenesEntered = AssetKind::Enter({"scene", {".varne"}, nullptr, nullptr, NodeTree::PackScene});

} // namespace

void NodeTree::Pack(JsonPacker& json)
{
    std::uint32_t number = 0;
    NumberNodes(json.Json(), "", json, number);
    PackNode(json);
}

void NodeTree::Read(PackedReader& content, Node& root)
{
    TreeReader reader(content);
    reader.ReadNode(root);
    reader.ReadFields();
}

void NodeTree::PackScene(JsonPacker& json)
{
    // One count runs through all roots, as ReadScene enters them in one list of nodes: if the
    // first root has two descendants, the second root is number 3.
    std::uint32_t number = 0;
    if (const auto roots = json.Json().find("roots"); roots != json.Json().end() && roots->is_array())
        for (const nlohmann::json& root : *roots)
            NumberNodes(root, NameOfNode(root), json, number);
    json.Each("roots", [&] { PackNode(json); });
    SceneFile::settings(json);
}

std::vector<Ref<Node>> NodeTree::ReadScene(PackedReader& content)
{
    std::vector<Ref<Node>> roots;
    TreeReader reader(content);
    content.Each("roots",
                 [&]
                 {
                     roots.push_back(Make<Node>());
                     reader.ReadNode(*roots.back());
                 });
    // Waits for the last root, so that components can refer to nodes under other roots.
    reader.ReadFields();
    return roots;
}

} // namespace engine
