#pragma once

#include <set>
#include <string>
#include <vector>

/// The folder of readable content, for conversions that need more than their own file. What they take from it is their
/// material, and no asset of its own.
class ContentFolder
{
public:
    explicit ContentFolder(std::string folder) : mFolder(std::move(folder)) {}

    bool Has(const std::string& path) const;
    /// The paths of the files in a folder, in order.
    std::vector<std::string> Files(const std::string& folder) const;
    /// Throws when it is missing.
    std::string Read(const std::string& path) const;
    std::string Take(const std::string& path);
    bool IsTaken(const std::string& path) const { return mTaken.contains(path); }

private:
    std::string mFolder;
    std::set<std::string> mTaken;
};

/// A file as the game asks for it: "Assets/Resources/Config/x.txt".
struct ContentFile
{
    std::string path;
    std::string text;
    std::string settings = {};       // JSON, as in "x.png.json" beside "x.png"
    ContentFolder* folder = nullptr; // where it was read

    /// The path of a file named from this one's folder: "parts/a.png", "../b.bin". Throws for one outside the content.
    std::string Beside(const std::string& name) const;
};

/// What a content file becomes, where that is more than the same path: scripts, and tables that are stored as databases
/// too. New kinds of data files are entered in the list at the end of convert.cpp.
std::vector<ContentFile> Convert(ContentFile file);
