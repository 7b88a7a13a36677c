#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

/// Bundle files can have other names on the device and on the servers than in the bundle map: a table shipped with the
/// application replaces parts of them.
class ZoBundleCoder
{
public:
    static ZoBundleCoder& Get();
    /// Forgets the table; the next Get reads it again.
    static void Destroy();

    /// What a bundle's file is called in this run.
    static std::string FileName(const std::string& name);

    ZoBundleCoder();
    bool HasCoder() const;
    std::string Encode(const std::string& name) const;

    /// Gives the name as it is: coded names are never turned back.
    std::string Decode(const std::string& name) const;
    std::optional<std::string> GetCoderTableString() const;
    void InterweaveCodeTable();
    std::string GetCodeTable() const;

private:
    static inline std::unique_ptr<ZoBundleCoder> mInstance;

    /// Parts of names and their replacements; each works on what those before it have left.
    std::vector<std::pair<std::string, std::string>> mCoderTable;
};
