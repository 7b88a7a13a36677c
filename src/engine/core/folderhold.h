#pragma once

#include <string>

namespace engine
{

/// Keeps a folder for this process. When it has ended, however that came, others can have the folder.
class FolderHold
{
public:
    /// Holds nothing when another process has the folder, or when there is none.
    explicit FolderHold(const std::string& folder);
    FolderHold(const FolderHold&) = delete;
    ~FolderHold();

    explicit operator bool() const { return mFolder >= 0; }

private:
    int mFolder;
};

} // namespace engine
