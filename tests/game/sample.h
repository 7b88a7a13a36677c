#pragma once

#include "assets/content.h"
#include "localserver.h"
#include "tools/pack/packer.h"
#include "tools/pack/publish.h"

#include <gtest/gtest.h>

#include <cstdlib>

/// A copy of the sample game's content, which a test may change before it packs it, and the servers that go with it.
class SampleTest : public testing::Test
{
protected:
    SampleTest()
    {
        std::filesystem::copy("content", folder.Path("content"), std::filesystem::copy_options::recursive);
        folder.Write("content/Lua/Settings.lua",
                     "return {host = '127.0.0.1', account = 'player1', password = 'secret', port = " +
                         std::to_string(server.Port()) + "}");
    }
    ~SampleTest() override
    {
        if (HasFailure()) // what the programs said last
            std::system(("tail -v -n 200 " + folder.Path("*/ZoLog/Console.txt")).c_str());
    }

    /// Into the folder "game".
    void Pack() { EXPECT_TRUE(Packer(folder.Path("content"), folder.Path("game"), package).Pack()); }
    /// The content as it is now, with the sample's patch over it, becomes that version of the content server, which
    /// starts with the first. Without it the game skips its update.
    void Serve(int version = 2)
    {
        using Copy = std::filesystem::copy_options;
        for (const std::string& from : {folder.Path("content"), std::string("patch")})
            std::filesystem::copy(from, folder.Path("patched"), Copy::recursive | Copy::overwrite_existing);
        EXPECT_TRUE(Packer(folder.Path("patched"), folder.Path("next"), {.resourceVersion = version}).Pack());
        Publish(folder.Path("next"), folder.Path("served"));
        if (contentServer)
            return;
        contentServer.emplace("tools/contentserver.py", std::vector{folder.Path("served")});
        platform.Tell("SLB:" + ContentAddress());
        platform.Tell("CDN:" + ContentAddress());
    }
    std::string ContentAddress() const { return "http://127.0.0.1:" + std::to_string(contentServer->Port()); }
    /// For the program's --settings.
    std::string WriteSettings() const
    {
        return folder.Write("settings.txt", "ServerPlatformURL:" + PlatformAddress() + "\n" +
                                                (contentServer ? "CDNAddress:" + ContentAddress() : "SkipUpdate:true"));
    }
    /// For a shell: runs the program itself on the script.
    std::string Command(const std::string& script, const std::string& dataFolder = "data") const
    {
        const auto program = std::filesystem::canonical("/proc/self/exe").parent_path() / "../src/game";
        return program.string() + " --headless --script " + script + " --content " + folder.Path("game") + " --data " +
               folder.Path(dataFolder) + " --settings " + WriteSettings() + " --settings " +
               folder.Write("more.txt", "");
    }
    std::string PlatformAddress() const
    {
        return "http://127.0.0.1:" + std::to_string(platform.Port()) + "/opc/init/env";
    }

    Content folder;
    PackageOptions package;
    std::optional<LocalServer> contentServer;
    LocalServer platform{"tools/webservice.py"};
    LocalServer server{"tools/gameserver.py", {"--account", "player1:secret", "--account", "player2:secret"}};
};
