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
    /// The main way: an asset path of the content, taken in the current language. False when there is no such table.
    bool LoadData(const std::string& pathName);
    /// "Update/MultiPackage/MultiPackage"
    bool LoadDataFromResource(const std::string& resourcePath);
    /// From the newest folder that holds the file: those of the updates, then the application's own.
    bool LoadDataFromStreamingAssetsSynchronous(const std::string& filePath);
    /// The same on a later frame, once the resource manager runs.
    void LoadDataFromStreamingAssets(const std::string& filePath);

    /// Good until the table changes. A missing key gives none from a text and the empty text from a database.
    const std::string* GetString(const std::string& key);
    /// A key that is there already keeps its value, with an error line.
    void Add(const std::string& key, const std::string& value);
    /// Of a database only the keys fetched so far.
    std::int32_t Count() const { return static_cast<std::int32_t>(mDictStrings.size()); }
    /// In the order in which the keys came.
    std::vector<std::pair<std::string, std::string>> GetDicStrs() const;
    bool IsLoadedFromStreamingAssets() const { return mIsLoadedFromStreamingAssets; }
    void Clear();

    /// Writes the table as a text that LoadData reads back.
    bool SaveFileToPath(const std::string& filePath);

    /// Where the database of a table stands; the empty text, with an error line, for a path that leads out of the
    /// database folder.
    static std::string GetDBFilePathByAssetPath(const std::string& pathName);

private:
    void OnLoaded(const std::string& filePath, const engine::Ref<engine::Object>& file);
    void Read(std::string_view text, const std::string& path);
    const std::string* Fetch(const std::string& key);
    /// Null when the key is there already.
    const std::string* Enter(std::string key, std::string value);

    std::unordered_map<std::string, std::string> mDictStrings;
    std::vector<std::string> mOrder; // of the keys
    bool mIsLoadedFromStreamingAssets = false;
    bool mIsUseDB = false;
    std::string mDBPath;
};
