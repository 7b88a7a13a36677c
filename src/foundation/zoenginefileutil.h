#pragma once

#include <string>

/// Where things live: the folders of the run, the layout of the content and the rules between the kinds of paths.
class ZoEngineFileUtil
{
public:
    /// What follows the last '/' or '&'.
    static std::string GetFileNameByPathName(const std::string& pathName);

    static bool FileExists(const std::string& path);
    /// Makes a read-only file writable; true when it was one.
    static bool SetFileAttributes(const std::string& path);
};
