/*
 * Checks that a file's kind follows from its ending in either case, and that an unknown ending or
 * a bare one gives none.
 */
#include "engine/assets/assetkind.h"

#include <gtest/gtest.h>

using engine::AssetKind;

namespace
{

TEST(AssetKind, IsFoundByTheEndOfAFileName)
{
    ASSERT_TRUE(AssetKind::OfFile("Assets/Resources/Config/x.txt"));
    EXPECT_EQ(AssetKind::OfFile("Assets/Resources/Config/x.txt")->name, "text");
    EXPECT_EQ(AssetKind::OfFile("Lua/ZoLuaMain.lua.BYTES"), AssetKind::Find("text"));
    EXPECT_FALSE(AssetKind::OfFile("Assets/Resources/x.unknown"));
    EXPECT_FALSE(AssetKind::OfFile(".txt"));
}

} // namespace
