#pragma once

#include "engine/assets/resources.h"
#include "engine/assets/textasset.h"
#include "engine/services/digest.h"
#include "localserver.h"
#include "resources/packedgame.h"

#include <gmock/gmock.h>

#include <csignal>
#include <sys/resource.h>

using Texts = std::vector<std::string>;
using Files = Content::Files; // content by name

inline std::string Md5Of(const std::string& text)
{
    return engine::Hex(engine::Md5(engine::AsBytes(text)));
}

/// A version file of game version 2 and branch 1. "x_EN.bundle" belongs to that language.
inline std::string VersionText(int resourceVersion, const Files& files, int missingLines = 0)
{
    std::string text = engine::Format(R"({{"GameID": "4102", "GameVersion": 2, "BranchVersion": 1, )"
                                      R"("ResourceVersion": {0}, "BundleTotalCount": {1}}})"
                                      "\n###JSON END###\n",
                                      {resourceVersion, files.size() + missingLines});
    for (const auto& [name, content] : files)
    {
        const std::size_t mark = name.find('_');
        const std::string language = mark == name.npos ? "COMMON" : name.substr(mark + 1, name.find('.') - mark - 1);
        text += engine::Format("{0}:{1}:{2}:{3}:-1\n", {name, content.size(), Md5Of(content), language});
    }
    return text;
}

/// While it lives no file can grow beyond that size.
struct FullDisk
{
    explicit FullDisk(rlim_t size)
    {
        std::signal(SIGXFSZ, SIG_IGN);
        const rlimit limit{size, RLIM_INFINITY};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FullDisk()
    {
        const rlimit none{RLIM_INFINITY, RLIM_INFINITY};
        setrlimit(RLIMIT_FSIZE, &none);
    }
};

/// A game with a root, and texts that are built into its application.
class UpdateTest : public testing::Test, public PackedGame
{
protected:
    UpdateTest()
    {
        BuildIn("Update/Language", "ZH_CN\nEN\nZH_TW\n");
        ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_FILE_AND_CONSOLE, false);
    }
    ~UpdateTest() override
    {
        for (const std::string& path : mBuiltIn)
            engine::Resources::Register(path, nullptr);
    }

    void BuildIn(const std::string& path, const std::string& text)
    {
        engine::Resources::Register(path, engine::Make<engine::TextAsset>(engine::Make<engine::SharedBytes>(text)));
        mBuiltIn.push_back(path);
        ZoVersionInResources::Forget();
    }

    // Below the persistent data folder.
    std::string Stored(const std::string& name) const { return log.Folder() + "/" + name; }
    void Store(const std::string& name, const std::string& text) const
    {
        std::filesystem::create_directories(std::filesystem::path(Stored(name)).parent_path());
        engine::File::Replace(Stored(name), text);
    }
    std::string Read(const std::string& name) const
    {
        return engine::File::Exists(Stored(name)) ? engine::File::ReadAll(Stored(name)) : "(missing)";
    }

private:
    Texts mBuiltIn;
};

/// The same beside tools/contentserver.py.
class ServedTest : public UpdateTest
{
protected:
    ServedTest();
    ~ServedTest() override;

    std::string At(const std::string& name) const
    {
        return "http://127.0.0.1:" + std::to_string(server.Port()) + "/" + name;
    }
    /// Returns its address.
    std::string Serve(const std::string& name, const std::string& text) const
    {
        content.Write("server/" + name, text);
        return At(name);
    }
    /// The names of the files that it was asked for since the last time.
    Texts Asked();
    /// Puts a version and its files where the updaters look for them.
    void Publish(int version, const Files& files, const std::string& list = "version.txt") const;
    void PublishList(const std::string& text, const std::string& list = "version.txt") const;
    /// Puts the list's signature beside it. From then on the clients ask for it.
    void Sign(const std::string& text, const std::string& list = "version.txt") const;
    /// The same, of exactly these bytes.
    void SignBytes(const std::string& bytes, const std::string& list) const;

    LocalServer server{"tools/contentserver.py", {content.Path("server")}};
};
