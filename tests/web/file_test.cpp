/*
 * Checks reading, writing, copying, listing and joining of files and folders against a real file
 * system. The fixture makes a new temporary folder for each test, In() builds paths inside it, and
 * the destructor deletes it with its contents. Expected contents are read back by path, apart from
 * the File object that wrote them. The last two tests also change state that belongs to the
 * process: the application's folders and the preferences.
 */
#include "engine/core/application.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/core/preferences.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <system_error>

#include <stdlib.h>

using engine::File;
using engine::Folders;

namespace
{

struct FileTest : testing::Test
{
    FileTest()
    {
        // mkdtemp() overwrites the six X in place, so the name must be a writable string that ends
        // with them.
        std::string name = testing::TempDir() + "file_test.XXXXXX";
        folder = ::mkdtemp(name.data());
    }
    ~FileTest() override { Folders::Delete(folder); }

    std::string In(const std::string& name) const { return folder + "/" + name; }
    std::string folder;
};

TEST_F(FileTest, EachModeTreatsAnExistingFileInItsWay)
{
    struct Case
    {
        File::Mode mode;
        std::string content;
    };
    // Starting from ten digits, Write overwrites the first four and keeps the rest, Create empties
    // the file first, and Append adds at the end for 14 bytes.
    for (const Case& test : {Case{File::Mode::Write, "abcd456789"}, Case{File::Mode::Create, "abcd"},
                             Case{File::Mode::Append, "0123456789abcd"}})
    {
        File::Replace(In("a"), "0123456789");
        File file(In("a"), test.mode);
        file.Write("abcd");
        // The length must already count the bytes just written, before Close() is called.
        EXPECT_EQ(file.Length(), static_cast<std::int64_t>(test.content.size()));
        file.Close();
        EXPECT_EQ(File::ReadAll(In("a")), test.content);

        File(In("new"), test.mode).Close();
        EXPECT_EQ(File::ReadAll(In("new")), "");
        File::Delete(In("new"));
    }
}

TEST_F(FileTest, ReadsAndWritesInTurn)
{
    File file(In("a"), File::Mode::Create);
    file.Write("0123456789");
    // From 2, reading two bytes moves to 4, writing "xy" there moves to 6, and reading again gives
    // "67" and moves to 8. Cutting the length to 9 then leaves one byte, "8".
    file.Position(2);
    char two[2];
    EXPECT_EQ(file.Read(two, 2), 2u);
    EXPECT_EQ(std::string_view(two, 2), "23");
    file.Write("xy");
    EXPECT_EQ(file.Position(), 6);
    EXPECT_EQ(file.Read(two, 2), 2u);
    EXPECT_EQ(std::string_view(two, 2), "67");
    file.Length(9);
    EXPECT_EQ(file.Read(two, 2), 1u);
    EXPECT_EQ(File::ReadAll(In("a")), "0123xy678") << "open twice at once";
}

TEST_F(FileTest, ErrorsNamePathAndReason)
{
    const auto message = [](auto&& work) -> std::string
    {
        try
        {
            work();
        }
        catch (const std::system_error& error)
        {
            return error.what();
        }
        return "";
    };
    EXPECT_EQ(message([&] { File(In("none"), File::Mode::Read); }), In("none") + ": No such file or directory");
    EXPECT_EQ(message([&] { File(In("no/folder"), File::Mode::Create); }),
              In("no/folder") + ": No such file or directory");
    EXPECT_NE(message([&] { Folders::Files(In("none")); }).find(In("none")), std::string::npos);
    EXPECT_NE(message([&] { File::Delete(folder); }), "") << "a folder is no file";
    // /dev/full reports a full device once bytes reach it. Write() keeps this one byte back, so
    // the error shows up at Close(), which therefore must be able to throw.
    File full("/dev/full", File::Mode::Write);
    full.Write("x");
    EXPECT_EQ(message([&] { full.Close(); }), "/dev/full: No space left on device");
    EXPECT_NE(message([&] { full.Write("x"); }), "") << "closed";
}

TEST_F(FileTest, CopyAndRenameReplace)
{
    File::Replace(In("a"), "new");
    File::Replace(In("b"), "old");
    // Opened before the copy, so it holds the old file; Copy() has to put a new file in its place
    // rather than overwrite the contents.
    File reader(In("b"), File::Mode::Read);
    File::Copy(In("a"), In("b"));
    char old[3];
    EXPECT_EQ(reader.Read(old, 3), 3u);
    EXPECT_EQ(std::string_view(old, 3), "old") << "who has the replaced file open goes on reading it";
    File::Rename(In("b"), In("c"));
    File::Delete(In("a"));
    // Deleting a file that is already gone is no error.
    File::Delete(In("a"));
    EXPECT_EQ(Folders::Files(folder), std::vector{In("c")});
    EXPECT_EQ(File::ReadAll(In("c")), "new");

    File::ReadOnly(In("c"), true);
    EXPECT_TRUE(File::IsReadOnly(In("c")));
    File::ReadOnly(In("c"), false);
    EXPECT_FALSE(File::IsReadOnly(In("c")));
}

TEST_F(FileTest, ListsInNameOrder)
{
    Folders::Create(In("sub/deep"));
    Folders::Create(In("empty"));
    for (const char* name : {"b.png", "a.png", "a.txt", "sub/c.png", "sub/deep/d&1 图.png"})
        File::Replace(In(name), "");
    EXPECT_EQ(Folders::Files(folder, "*.png"), (std::vector{In("a.png"), In("b.png")}));
    EXPECT_EQ(Folders::Files(folder, "*.png", true),
              (std::vector{In("a.png"), In("b.png"), In("sub/c.png"), In("sub/deep/d&1 图.png")}));
    EXPECT_EQ(Folders::Subfolders(folder), (std::vector{In("empty"), In("sub")}));
    Folders::Delete(In("sub"));
    EXPECT_FALSE(Folders::Exists(In("sub")));
    EXPECT_FALSE(File::Exists(In("empty"))) << "a folder is no file";
}

TEST_F(FileTest, JoinStaysInsideTheFolder)
{
    EXPECT_EQ(Folders::Join("/data", "a&b/c..d.bundle"), "/data/a&b/c..d.bundle");
    EXPECT_EQ(Folders::Join("/data/", "a\\b"), "/data/a/b");
    // The explicit length keeps the zero byte and the "b" after it in the last name.
    for (const std::string& name :
         {std::string(), std::string("/etc/x"), std::string("../x"), std::string("a/../../x"), std::string("a\\..\\x"),
          std::string(".."), std::string("\\x"), std::string("C:\\x"), std::string("a\0b", 3)})
        EXPECT_THROW(Folders::Join("/data", name), std::system_error) << name;
}

TEST_F(FileTest, PathsOfAnotherSystemWork)
{
    engine::Application::SetFolders(folder, folder);
    File::Replace("C:\\a.txt", "x");
    EXPECT_EQ(File::ReadAll(folder + "\\a.txt"), "x");
}

TEST_F(FileTest, PreferencesOutliveAGameThatIsEndedWhilePaused)
{
    engine::Application::SetFolders(folder, folder);
    engine::Preferences::SetInt("volume", 7);
    // Pausing has to save: Clear() empties what is in memory, so the 7 can only come back from
    // what Load() reads.
    engine::Application::Pause(true);
    engine::Preferences::Clear();
    engine::Preferences::Load();
    EXPECT_EQ(engine::Preferences::GetInt("volume"), 7);
    engine::Preferences::Clear();
    engine::Application::Pause(false);
}

} // namespace
