#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine
{

/// Folders and paths, for any thread. Errors are thrown as std::system_error.
class Folders
{
public:
    static bool Exists(const std::string& path);
    /// With its parents; an existing one is fine.
    static void Create(const std::string& path);
    /// With all that it holds; a missing one is as good as deleted.
    static void Delete(const std::string& path);

    /// The paths of the files whose names match a pattern like "*.png", in name order; on demand to full depth.
    static std::vector<std::string> Files(const std::string& folder, const std::string& pattern = "*",
                                          bool withSubfolders = false);
    /// The paths of the direct subfolders, in name order.
    static std::vector<std::string> Subfolders(const std::string& folder);

    /// For names that come from outside: throws for an absolute name and for one with "..", which could lead out of
    /// the folder.
    static std::string Join(std::string_view folder, std::string_view name);

    /// A path as the system knows it: with '/', and "C:\" leading to the persistent data folder.
    static std::string Resolve(std::string path);
};

} // namespace engine
