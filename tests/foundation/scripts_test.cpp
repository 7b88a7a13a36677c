/*
 * Checks how scripts meet the engine's file, config, language and signature classes. Scripts hold
 * readers and writers longer than their files, read back a record they wrote, and replace C++
 * methods by name so that C++ callers get the script's answers.
 */
#include "foundation/ciphers/zorsa.h"
#include "foundation/config/zocommonconfigman.h"
#include "foundation/zolanguage.h"
#include "script/fixture.h"

using FilesFromScripts = ScriptTest;

TEST_F(FilesFromScripts, AReaderOrWriterThatOutlivesItsFileIsClosed)
{
    // The reader and writer go into globals, while both files are locals that nothing holds once
    // the chunk ends, so the collection below can take them.
    state.Run(R"(
        local from, to = ZoBinaryFile(), ZoBinaryFile()
        assert(from:OpenMem(("x"):rep(64), OPEN_MODE.OPEN_READ) and to:OpenWriter(("x"):rep(64)))
        reader, writer = from.Reader, to.Writer)");
    state.CollectGarbage();
    EXPECT_NE(ErrorOf("BrascUtil.ReadASCIIString(reader, 1)"), "");
    EXPECT_NE(ErrorOf("writer:WriteInt32(1)"), "");
}

TEST_F(FilesFromScripts, ReadBackWhatTheyWrote)
{
    // The 13 bytes are filled exactly: eight by the integer, five by "ab" in UTF-16LE with its
    // length. One more byte must fail.
    state.Run(R"(
        local file = ZoBinaryFile("UTF-16LE")
        assert(file.CurEncoding == Encoding.UTF16LE and not pcall(ZoBinaryFile, "no such"))
        assert(file:OpenWriter(("\0"):rep(13)))
        file.Writer:WriteInt64(-5)
        file.Writer:WriteString("ab")
        assert(not pcall(file.Writer.WriteByte, file.Writer, 1))
        file:Close()
        assert(file:OpenMem(file.Bytes, OPEN_MODE.OPEN_READ) and file:OpenRead(file.Bytes))
        assert(file.Reader:ReadInt64() == -5 and file.Reader:ReadString() == "ab" and file.Reader:PeekChar() == -1)
        assert(YELK.Common.OctetsStream():marshal({}):get_size() == 0))");
}

TEST_F(FilesFromScripts, HotFixesGetBytesAndGiveTexts)
{
    state.Run(R"(
        hotfix("ZoCommonConfigMan.GetClientConfigText", 3, function(self, key) return key .. "!" end)
        hotfix("ZoLanguage.GetMultiLanguagePath", 3, function() return { "EN" } end)
        hotfix("ZoRSA.VerifySignedHash", 3, function(data, signature) return data .. signature == "ab" end))");
    EXPECT_EQ(ZoCommonConfigMan::Instance().GetClientConfigText("key"), "key!");
    EXPECT_EQ(ZoLanguage::GetMultiLanguagePath(), std::vector<std::string>{"EN"});
    EXPECT_TRUE(ZoRSA::VerifySignedHash(engine::AsBytes("a"), engine::AsBytes("b"), ""));
}
