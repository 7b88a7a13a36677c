#pragma once

#include "engine/core/object.h"

#include <string>
#include <unordered_map>
#include <vector>

/// A table of texts by key, read from lines "key=value". When content comes from bundles it stands in an SQLite file
/// instead, and each key is fetched when it is first asked for.
class StringsMap : public engine::Watched
{
public:
    /// Reads a table of the content by its asset path, in the current language: the usual way. False when there is no
    /// such table.
    bool LoadData(const std::string& pathName);
    /// Reads a table that is built into the application, such as "Update/MultiPackage/MultiPackage".
    bool LoadDataFromResource(const std::string& resourcePath);
    /// Reads a table from the newest folder that holds the file: those of the updates, then the application's own.
    bool LoadDataFromStreamingAssetsSynchronous(const std::string& filePath);
    /// Does the same on a later frame. The resource manager must be running.
    void LoadDataFromStreamingAssets(const std::string& filePath);

    /// The text of a key, which is valid until the table changes. For a missing key a table from a text gives null, and
    /// one from a database gives the empty text.
    const std::string* GetString(const std::string& key);
    /// Adds a text. A key that is there already keeps its text, which is logged as an error.
    void Add(const std::string& key, const std::string& value);
    /// The number of keys; of a database only those that were fetched so far.
    std::int32_t Count() const { return static_cast<std::int32_t>(mDictStrings.size()); }
    /// All keys and texts, in the order in which they came.
    std::vector<std::pair<std::string, std::string>> GetDicStrs() const;
    bool IsLoadedFromStreamingAssets() const { return mIsLoadedFromStreamingAssets; }
    void Clear();

    /// Writes the table as a text that LoadData reads back.
    bool SaveFileToPath(const std::string& filePath);

    /// The path of a table's database. It is empty, with an error in the log, for a path that leads out of the database
    /// folder.
    static std::string GetDBFilePathByAssetPath(const std::string& pathName);

private:
    void OnLoaded(const std::string& filePath, const engine::Ref<engine::Object>& file);
    void Read(std::string_view text, const std::string& path);
    const std::string* Fetch(const std::string& key);
    /// Adds a text, and gives it; null when the key is there already.
    const std::string* Enter(std::string key, std::string value);

    std::unordered_map<std::string, std::string> mDictStrings;
    std::vector<std::string> mOrder; // the keys in the order in which they came
    bool mIsLoadedFromStreamingAssets = false;
    bool mIsUseDB = false;
    std::string mDBPath;
};
