#pragma once

#include "resources/loadtypes.h"

#include <optional>

class AssetHold;

namespace engine
{
class Node;
}

/// What all of the user interface shares: its loads, its names for nodes, its log lines.
class ZoUITools
{
public:
    static constexpr char TEXTURES_PATH[] = "Assets&Resources&Interface&Atlas&Textures";
    /// The pictures that atlases are made of; never loaded.
    static constexpr char ATLAS_SOURCE_PATH[] = "Assets&Resources&Interface&AtlasSource";

    /// While there is a list and the switch is off, only listed textures load from TEXTURES_PATH.
    static inline bool IsLoadUITexture = false;
    static inline std::optional<std::vector<std::string>> ConstTextures;

    // Loading
    static bool CanLoadAsset(const std::string& resPath);
    /// Through the resource manager, on a later frame.
    static bool GetAsset(const std::string& resPath, const AssetCallback& callback);
    /// A refused path is answered at once with none. Before there is a resource manager the built-in resources answer,
    /// at once too.
    static bool GetUIAsset(const std::string& resPath, const AssetCallback& callback);
    /// The same for an owner that leaves the reference to a hold.
    static bool GetUIAsset(AssetHold& hold, const std::string& resPath, const AssetCallback& callback);

    /// The names from the top down, with backslashes in between. The cache keeps a node's first one.
    static std::string GetHierarchy(engine::Node* node, bool useCache);
    static void LogException(const std::string& msg);
};
