#pragma once

#include <string>

namespace engine
{

/// Reserves a folder for this process. The hold ends with the object, or with the process, however that ends.
class FolderHold
{
public:
    /// Tests false when another process has the folder, or when there is no such folder.
    explicit FolderHold(const std::string& folder);
    FolderHold(const FolderHold&) = delete;
    FolderHold& operator=(const FolderHold&) = delete;
    ~FolderHold();

    explicit operator bool() const { return mFolder >= 0; }

private:
    int mFolder;
};

} // namespace engine
