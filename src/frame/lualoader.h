#pragma once

#include "script/loader.h"

/// Finds the game's scripts: in the packed content when the game runs from bundles, otherwise as loose files. A plain
/// file (".lua") goes before a wrapped one (".lua.bytes").
class LuaLoader : public script::Loader
{
public:
    static void CreateInstance();

    LuaLoader();

    std::optional<std::string> ReadFile(const std::string& fileName) override;
    void Dispose() override;

private:
    void AddBytesSearchPath();
    /// The path of a wrapped loose file; empty when there is none.
    std::string FindBytesFile(const std::string& fileName) const;
    std::optional<std::string> ReadZipFile(const std::string& fileName) const;
    static std::string ProcessFileName(const std::string& pre, const std::string& fileName);

    std::vector<std::string> bytesSearchPaths; // folders of the packed content, "Assets&...&"
};
