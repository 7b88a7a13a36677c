#pragma once

#include <set>
#include <string>
#include <vector>

/// The folder of readable content, for conversions that need other files too. A file that is taken is only material,
/// and becomes no asset itself.
class ContentFolder
{
public:
    explicit ContentFolder(std::string folder) : mFolder(std::move(folder)) {}

    /// Where a file of the content stands.
    std::string PlaceOf(const std::string& path) const { return mFolder + "/" + path; }
    bool Has(const std::string& path) const;
    /// The paths of the files in a folder, in alphabetical order, without hidden ones and the copies that editors keep.
    std::vector<std::string> Files(const std::string& folder, bool withSubfolders = false) const;
    /// The content of a file, without a byte-order mark. Throws when it is missing.
    std::string Read(const std::string& path) const;
    /// The content of a file, which then becomes no asset itself.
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
    ContentFolder* folder = nullptr; // the folder from which it was read

    /// The path of a file that is named relative to this one, such as "parts/a.png" or "../b.bin". Throws for one
    /// outside the content.
    std::string Beside(const std::string& name) const;
    /// Prints a line about what is probably a mistake. The packing goes on.
    void Warn(const std::string& reason) const;
};

/// Makes assets of a content file. Most files keep their path and content, but scripts, tables and data files become
/// others. A new kind of data file is entered in the list at the end of convert.cpp.
std::vector<ContentFile> Convert(ContentFile file);
