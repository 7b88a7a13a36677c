#pragma once

#include "engine/core/node.h"

namespace engine
{

class JsonPacker;
class PackedReader;

/// Node trees as content stores them: templates and scenes.
///
///     {"name": "Door", "active": true, "layer": 5, "position": [0, 0, 0], "euler": [0, 0, 0], "scale": [1, 1, 1],
///      "components": [{"type": "MeshRenderer", "mesh": {"asset": "Assets/Resources/door.mesh"}}], "children": []}
class NodeTree
{
public:
    static void Pack(JsonPacker& json);
    /// Fills an empty node from packed content. Components of unknown classes are left out, with an error line.
    static void Read(PackedReader& content, Node& root);

    /// A scene is {"roots": [...]}, beside the settings that other rooms describe; see SceneFile.
    static void PackScene(JsonPacker& json);
    static std::vector<Ref<Node>> ReadScene(PackedReader& content);
};

} // namespace engine
