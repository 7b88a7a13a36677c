#pragma once

#include "engine/assets/bundle.h"
#include "engine/assets/packasset.h"

#include <filesystem>
#include <fstream>
#include <map>

/// A folder of its own for a test, with bundles made from content texts.
class Content
{
public:
    using Files = std::map<std::string, std::string>; // by path below Assets/Resources/, or by the whole one

    static std::string AssetPath(const std::string& path)
    {
        return path.starts_with("Assets/") ? path : "Assets/Resources/" + path;
    }

    Content()
    {
        std::string name = (std::filesystem::temp_directory_path() / "content-XXXXXX").string();
        mFolder = ::mkdtemp(name.data());
    }
    ~Content() { std::filesystem::remove_all(mFolder); }

    std::string Path(const std::string& name) const { return mFolder + "/" + name; }

    std::string Write(const std::string& name, const std::string& content) const
    {
        std::filesystem::create_directories(std::filesystem::path(Path(name)).parent_path());
        std::filesystem::remove(Path(name)); // writing over a file makes some systems wait for the disk
        std::ofstream(Path(name), std::ios::binary) << content;
        return Path(name);
    }

    std::string WriteBundle(const std::string& name, const Files& files) const
    {
        engine::BundleWriter writer(name);
        for (const auto& [path, text] : files)
            writer.Add(engine::PackAsset(AssetPath(path), text));
        return Write(name, writer.Finish());
    }

private:
    std::string mFolder;
};
