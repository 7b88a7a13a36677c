#pragma once

#include <string>

class ZoAssetItem;

/// The folders of the three updaters. The game takes a file from "Update/" first, then from "UpdateInGame/", then from
/// "UpdateBeforeGame/", and last from the application itself.
class UpdateFolders
{
public:
    /// Deletes an item's file, and then the folders that are empty. A failure is logged.
    static void DeleteFile(const std::string& folder, const ZoAssetItem& item);
    /// Deletes what an earlier package has fetched before or in the game, since it would hide the files of a later
    /// package. This has to be called before anything is loaded or fetched.
    static void DropFilesOfEarlierPackages();
};
