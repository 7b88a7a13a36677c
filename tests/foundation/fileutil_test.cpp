/*
 * Checks the path and file helpers. A table runs text rules that convert between paths and names
 * joined by &, and a second test copies, lists and deletes files in a temporary folder, where
 * later steps build on the files left by earlier ones.
 */
#include "engine/core/console.h"
#include "foundation/temporaryfolder.h"
#include "foundation/zoenginefileutil.h"

using engine::File;
using Util = ZoEngineFileUtil;

namespace
{

TEST(FileUtil, TurnsPathsIntoEachOther)
{
    struct Case
    {
        std::string (*rule)(const std::string&);
        const char *from, *to;
    };
    // What happens to unfitting text depends on the rule: GetPathNameByPath gives an empty text
    // without an Assets folder, while GetClipNameByCompleteName returns an .fbx name without @
    // unchanged. A load path loses its extension below Resources and keeps it elsewhere.
    for (const Case& test :
         {Case{Util::GetResourcesLoadPathByName, "Assets&Resources&Model&a&b.bytes", "Model/a/b"},
          Case{Util::GetResourcesLoadPathByName, "Assets&Resources", ""},
          Case{Util::GetResourcesLoadPathByName, "Assets&Other&a.txt", "Assets/Other/a.txt"},
          Case{Util::GetPathNameByPath, "C:\\p\\Assets\\Resources\\a.txt", "Assets&Resources&a.txt"},
          Case{Util::GetPathNameByPath, "C:/p/a.txt", ""},
          Case{Util::GetPathNameInAssets, "D:/p/Assets/Resources/UI/a.png", "Resources&UI&a"},
          Case{Util::GetPathNameInAssets, "D:/p/Assets/", ""}, Case{Util::GetFileNameByPathName, "x&y/a.txt", "a.txt"},
          Case{Util::GetFileNameWithoutExtentByPathName, "a.txt", "a.txt"},
          Case{Util::GetFileNameWithoutExtentByPathName, "x&a.txt", "a"},
          Case{Util::GetFileDirByPathName, "x&y&a.txt", "x/y"}, Case{Util::GetFileDirByPathName, "a.txt", ""},
          Case{Util::GetLowPathName, "Effect&fx.png", "Effect&fx_Low.png"}, Case{Util::GetLowPathName, ".png", ".png"},
          Case{Util::GetClipNameByCompleteName, "a&hero@run.FBX", "run"},
          Case{Util::GetClipNameByCompleteName, "a&hero.fbx", "a&hero.fbx"},
          Case{Util::GetClipNameByCompleteName, "a&run.anim", "run.anim"},
          Case{Util::GetScenePathByPathName, "Scene&s01.varne", "Scene/s01"}})
        EXPECT_EQ(test.rule(test.from), test.to) << test.from;

    // The unit changes only above 1048576: one byte more is 1048577 / 1048576, written as
    // 1.000001m.
    EXPECT_EQ(Util::ParseSize(1048576), "1024k");
    EXPECT_EQ(Util::ParseSize(1048577), "1.000001m");
    // The case of the file name counts: en matches the code EN, but the upper-case name falls back
    // to COMMON.
    EXPECT_EQ(Util::GetCurrentLanguageByFileName("ui_language_en.bundle", {"ZH_CN", "EN"}), "EN");
    EXPECT_EQ(Util::GetCurrentLanguageByFileName("UI_Language_EN.bundle", {"ZH_CN", "EN"}), "COMMON");
    // The text follows its length as four little-endian bytes; the explicit 7 keeps std::string
    // from stopping at the first zero byte.
    EXPECT_EQ(engine::AsText(Util::ConvertStringToBytes("abc", engine::Encoding::UTF8)), std::string("\3\0\0\0abc", 7));
}

TEST(FileUtil, CopiesInOneStep)
{
    const TemporaryFolder folder;
    const std::string source = folder / "a.txt", copy = folder / "new/b.txt";
    std::string message = "none";
    File::Replace(source, "content");
    EXPECT_TRUE(Util::CopyFile(source, copy, message));
    // Resolves only because the copy above made the folder new, and must not empty the source.
    EXPECT_TRUE(Util::CopyFile(source, folder / "new/../a.txt", message)); // onto itself
    EXPECT_FALSE(Util::CopyFile(source, "b.txt", message));
    EXPECT_EQ(message, "none");
    EXPECT_EQ(Util::ReadText(source) + Util::ReadText(copy), "contentcontent");

    EXPECT_FALSE(Util::CopyFile(folder / "missing", copy, message));
    EXPECT_NE(message, "none");
    // A failed copy leaves the earlier target intact.
    EXPECT_EQ(Util::ReadText(copy), "content");
    EXPECT_EQ(Util::GetFileMD5(copy), "9a0364b9e99bb480dd25e1f0284c8555");
    EXPECT_EQ(Util::GetFileLength(copy), 7);
    EXPECT_EQ(Util::GetAllFileInPath(folder.path), (std::vector{source, copy}));
    EXPECT_EQ(Util::GetAllFileInPath(folder / "none"), std::nullopt);

    Util::SetFileReadOnly(copy, true);
    EXPECT_TRUE(Util::DeleteFile(copy));
    // A missing file counts as deleted here, but not for DeleteFileSafety.
    EXPECT_TRUE(Util::DeleteFile(copy));
    EXPECT_FALSE(Util::DeleteFileSafety(copy));
    EXPECT_FALSE(Util::DeleteFile(folder / "new"));
}

} // namespace
