/*
 * Finds, lists, makes and deletes folders, and builds paths. Resolve turns a path as the program
 * writes it into a real one before std::filesystem sees it. Join puts a name behind a folder and
 * throws when the name could lead elsewhere.
 */
#include "engine/core/folders.h"

#include "engine/core/application.h"

#include <algorithm>
#include <filesystem>

#include <fnmatch.h>

namespace engine
{

namespace fs = std::filesystem;

namespace
{

template <class Iterator, class Test>
std::vector<std::string> List(const std::string& folder, Test test)
{
    std::vector<std::string> paths;
    for (const fs::directory_entry& entry : Iterator(Folders::Resolve(folder)))
        if (test(entry))
            paths.push_back(entry.path().string());
    // The system lists entries in no fixed order, so sorting keeps the result the same between
    // runs.
    std::sort(paths.begin(), paths.end());
    return paths;
}

bool LeadsOut(std::string_view name)
{
    // Refuses absolute paths, drive letters and a zero byte, at which C functions would end the
    // name.
    if (name.empty() || name.front() == '/' || (name.size() > 1 && name[1] == ':') ||
        name.find('\0') != std::string_view::npos)
        return true;
    const fs::path path(name);
    // Compares whole parts of the path: "a/../b" is refused, "a..b" is not.
    return std::find(path.begin(), path.end(), "..") != path.end();
}

} // namespace

bool Folders::Exists(const std::string& path)
{
    // With an error code, a path that can't be examined gives false instead of an exception.
    std::error_code ignored;
    return fs::is_directory(Resolve(path), ignored);
}

void Folders::Create(const std::string& path)
{
    fs::create_directories(Resolve(path));
}

void Folders::Delete(const std::string& path)
{
    fs::remove_all(Resolve(path));
}

std::vector<std::string> Folders::Files(const std::string& folder, const std::string& pattern, bool withSubfolders)
{
    // Only the last part of the path is matched, also for files in subfolders.
    const auto matches = [&](const fs::directory_entry& entry)
    { return entry.is_regular_file() && ::fnmatch(pattern.c_str(), entry.path().filename().c_str(), 0) == 0; };
    return withSubfolders ? List<fs::recursive_directory_iterator>(folder, matches)
                          : List<fs::directory_iterator>(folder, matches);
}

std::vector<std::string> Folders::Subfolders(const std::string& folder)
{
    return List<fs::directory_iterator>(folder, [](const fs::directory_entry& entry) { return entry.is_directory(); });
}

std::string Folders::Join(std::string_view folder, std::string_view name)
{
    std::string inside(name);
    // Must come before the test, or "..\x" would pass as one harmless part.
    std::replace(inside.begin(), inside.end(), '\\', '/');
    if (LeadsOut(inside))
        throw fs::filesystem_error("a name that leads out of its folder", std::string(name),
                                   std::make_error_code(std::errc::invalid_argument));
    std::string path(folder);
    if (!path.ends_with('/'))
        path += '/';
    return path + inside;
}

std::string Folders::Resolve(std::string path)
{
    std::replace(path.begin(), path.end(), '\\', '/');
    // Replaces only "C:", so "C:\save\a.txt" becomes the data folder followed by "/save/a.txt".
    if (path.starts_with("C:/"))
        path.replace(0, 2, Application::PersistentDataFolder());
    return path;
}

} // namespace engine
