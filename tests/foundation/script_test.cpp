/*
 * Runs Lua scripts against the foundation classes and lets the script's own asserts check the
 * results. The test writes a small record file and passes its path to the script, which reads the
 * same bytes from disk, from memory and through the call that takes either. Later steps move a
 * reader from one file object to another and then read language, rotation and package values.
 */
#include "foundation/files/zobinaryfile.h"
#include "foundation/temporaryfolder.h"
#include "script/state.h"

namespace
{

TEST(FoundationScripts, ReadRecordFilesAndLanguages)
{
    const TemporaryFolder folder;
    // A little-endian record: the integer 1 read as a bool, the length 2 that counts the closing
    // zero, then "a" with that zero. The size 10 must be given, since a C string would end after
    // its first byte.
    engine::File::Replace(folder / "a.bytes", std::string("\1\0\0\0\2\0\0\0a\0", 10));
    script::State& state = script::State::Create();
    state.Global("path", folder / "a.bytes");
    state.Run(R"(
        local function check(file)
            assert(file:ReadBool() == true and file:ReadString() == "a" and file:GetRemainSize() == 0)
            assert(not pcall(file.ReadInt32, file))
        end
        local file = ZoBinaryFile(1)
        assert(file:Open(path, OPEN_MODE.OPEN_READ) and file.FileName == "a.bytes")
        check(file)
        assert(file:OpenMem("\1\0\0\0\2\0\0\0a\0", OPEN_MODE.OPEN_READ) and file.FileName == "")
        check(file)
        for _, pathOrBytes in ipairs {path, "\1\0\0\0\2\0\0\0a\0"} do
            assert(file:OpenRead(pathOrBytes))
            check(file)
        end
        file:Close()

        -- A reader that was replaced ends with its bytes all the same.
        for _, finish in ipairs {function() file:Close() end, function() file = nil collectgarbage() end} do
            assert(file:OpenMem(string.rep("\1", 400), OPEN_MODE.OPEN_READ))
            local other = ZoBinaryFile(1)
            other.Reader, file.Reader = file.Reader, nil
            assert(other:ReadBool())
            finish()
            assert(other:GetRemainSize() == 0 and not pcall(other.ReadInt32, other))
        end

        ZoLanguage.MultiLanguageDict = { EN = 5 }
        assert(ZoLanguage.MultiLanguageDict.EN == 5 and ZoLanguage.LAN_DEFAULT == "ZH_CN")
        local x, y, z, w = ZoEngine.ZoVarneUtil.LookRotation(0, 0, 1, 0, 1, 0)
        assert(x == 0 and y == 0 and z == 0 and w == 1)
        assert(ZoMultiPackage.Get():GetMultiPackString("none") == nil)
    )");
    script::State::Close();
}

} // namespace
