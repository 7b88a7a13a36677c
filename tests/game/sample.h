#pragma once

#include "assets/content.h"
#include "localserver.h"
#include "tools/pack/packer.h"

#include <gtest/gtest.h>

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

    /// Into the folder "game".
    void Pack() { EXPECT_TRUE(Packer(folder.Path("content"), folder.Path("game")).Pack()); }
    std::string PlatformAddress() const
    {
        return "http://127.0.0.1:" + std::to_string(platform.Port()) + "/opc/init/env";
    }

    Content folder;
    LocalServer platform{"tools/webservice.py"};
    LocalServer server{"tools/gameserver.py", {"--account", "player1:secret"}};
};
