#pragma once

#include <string>

/// Fills the persistent data folder with the packed content that lies beside the application; for tools and tests.
class ZoBundleCopy
{
public:
    /// Replaces the files at the folder's top level. False, with everything as it was, when there is nothing to copy.
    static bool CopyBundle();
    /// Copies the matching files of a folder and of its direct subfolders, all into one folder.
    static void DeepCopyFolderFiles(const std::string& source, const std::string& destination,
                                    const std::string& pattern);
};
