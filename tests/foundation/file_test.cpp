/*
 * Opens files through ZoBinaryFile in three writing modes and for reading, compares what is left
 * on disk, and checks which paths are refused.
 */
#include "foundation/files/zobinaryfile.h"
#include "foundation/temporaryfolder.h"

using engine::File;

namespace
{

TEST(ZoFile, OpensInEveryMode)
{
    struct Case
    {
        OPEN_MODE mode;
        std::string content;
    };
    const TemporaryFolder folder;
    const std::string path = folder / "a.bytes";
    // OPEN_WRITE overwrites from the start and keeps the rest, so abcd over ten digits leaves
    // 456789 behind it; OPEN_WRITE_CREATE empties the file first.
    for (const Case& test : {Case{OPEN_MODE::OPEN_WRITE, "abcd456789"}, Case{OPEN_MODE::OPEN_WRITE_CREATE, "abcd"},
                             Case{OPEN_MODE::OPEN_APPEND, "0123456789abcd"}})
    {
        File::Replace(path, "0123456789");
        // Each of these modes has to open a file marked read-only.
        File::ReadOnly(path, true);
        ZoBinaryFile file;
        ASSERT_TRUE(file.Open(path, test.mode));
        EXPECT_EQ(file.FileName(), "a.bytes");
        file.Writer()->Write(engine::AsBytes("abcd"));
        file.Close();
        EXPECT_EQ(file.FilePath() + file.FileName(), "");
        EXPECT_EQ(File::ReadAll(path), test.content);
        ASSERT_TRUE(file.OpenRead(path));
        EXPECT_EQ(file.GetRemainSize(), static_cast<std::int64_t>(test.content.size()));
        EXPECT_THROW(file.Writer()->Write(true), std::exception); // the closed one of before
    }
}

TEST(ZoFile, TellsWhatItCannotOpen)
{
    const TemporaryFolder folder;
    ZoBinaryFile file;
    EXPECT_FALSE(file.OpenRead(folder / "missing"));
    EXPECT_FALSE(file.OpenRead(folder.path));
    // The parent folder is not created, and without a successful open for writing the writer stays
    // null.
    EXPECT_FALSE(file.OpenWrite(folder / "missing/a", OPEN_MODE::OPEN_WRITE));
    EXPECT_EQ(file.Writer(), nullptr);
}

} // namespace
