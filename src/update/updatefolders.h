#pragma once

#include <string>

class ZoAssetItem;

/// The folders of the three updaters: the game takes a file from "Update/" first, then from "UpdateInGame/", then from
/// "UpdateBeforeGame/", and only then the application's own.
class UpdateFolders
{
public:
    /// Deletes an item's file, and the folders that this leaves empty. A failure is logged.
    static void DeleteFile(const std::string& folder, const ZoAssetItem& item);
    /// What an earlier package has fetched before or in the game would hide what a later one ships. To be called before
    /// anything is loaded or fetched.
    static void DropFilesOfEarlierPackages();
};
