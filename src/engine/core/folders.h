#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine
{

/// Work with folders and paths, from any thread. Errors are thrown as std::system_error.
class Folders
{
public:
    static bool Exists(const std::string& path);
    /// Makes a folder and the parents that it lacks. An existing folder is fine.
    static void Create(const std::string& path);
    /// Deletes a folder with everything in it. Nothing happens when it is missing.
    static void Delete(const std::string& path);

    /// The paths of the files whose names match a pattern like "*.png", in name order.
    static std::vector<std::string> Files(const std::string& folder, const std::string& pattern = "*",
                                          bool withSubfolders = false);
    /// The paths of the direct subfolders, in name order.
    static std::vector<std::string> Subfolders(const std::string& folder);

    /// Joins a folder and a name that comes from outside. It throws for an absolute name and for one with "..", which
    /// could lead out of the folder.
    static std::string Join(std::string_view folder, std::string_view name);

    /// A path as the system knows it: with '/' in place of '\', and the persistent data folder in place of "C:".
    static std::string Resolve(std::string path);
};

} // namespace engine
