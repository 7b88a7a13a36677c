/*
 * Tests line-based text files: encoding marks, line ends, colors, and lines of the form `name:
 * value`. Tests write through one file object, then compare the raw bytes or read them through
 * another object. A reader goes through the lines in order, so the loading calls have to follow
 * the order of the lines. By default a line that does not match stays for the next call, and
 * CLEAR_LINE drops it.
 */
#include "foundation/recordtext.h"
#include "foundation/temporaryfolder.h"

using engine::AsBytes;
using engine::Encoding;
using engine::File;
using MISS_OPT = ZoEditTextFile::MISS_OPT;

namespace
{

struct TextFileTest : testing::Test
{
    /// What a file holds, less its mark, when `write` is through with it.
    template <class Write>
    std::string Written(Write&& write)
    {
        ZoEditTextFile file;
        EXPECT_TRUE(file.Open(path, OPEN_MODE::OPEN_WRITE_CREATE));
        write(file);
        file.Close();
        // The file is closed first so that all its text is on disk. The three bytes dropped are
        // the UTF-8 mark.
        return File::ReadAll(path).substr(3);
    }

    TemporaryFolder folder;
    std::string path = folder / "a.txt";
};

template <class File = ZoEditTextFile>
File Reading(std::string_view text)
{
    File file;
    EXPECT_TRUE(file.OpenRead(AsBytes(text)));
    return file;
}

TEST_F(TextFileTest, BeginsWithTheEncodingsMarkOnce)
{
    struct Case
    {
        Encoding encoding;
        std::string_view content;
    };
    using namespace std::string_view_literals;
    // The first literal is split after the mark so that `a` is not taken as another hex digit, and
    // the sv suffix keeps the zeros of the UTF-16 text.
    for (const Case& test : {Case{Encoding::UTF8, "\xEF\xBB\xBF"
                                                  "a\nb\n"},
                             Case{Encoding::UTF16LE, "\xFF\xFE"
                                                     "a\0\n\0b\0\n\0"sv}})
    {
        ZoTextFile file(test.encoding);
        ASSERT_TRUE(file.Open(path, OPEN_MODE::OPEN_WRITE_CREATE));
        file.WriteLine("a");
        // Opened again without a Close: the first line must still reach the file, and appending
        // must not add a second mark.
        ASSERT_TRUE(file.Open(path, OPEN_MODE::OPEN_APPEND));
        file.WriteLine("b");
        file.Close();
        EXPECT_EQ(File::ReadAll(path), test.content);
        ZoTextFile reader; // the mark tells it the encoding
        ASSERT_TRUE(reader.OpenRead(path));
        EXPECT_EQ(reader.ReadLine(), "a");
        EXPECT_EQ(reader.ReadLine(), "b");
        EXPECT_EQ(reader.ReadLine(), std::nullopt);
    }
}

TEST(TextFile, EndsLinesAtEveryMark)
{
    using Lines = std::vector<std::string>;
    const auto lines = [](std::string_view text)
    {
        auto file = Reading<ZoTextFile>(text);
        Lines result;
        while (const auto line = file.ReadLine("##"))
            result.push_back(*line);
        return result;
    };
    EXPECT_EQ(lines("a\r\nb\rc\n"), (Lines{"a", "b", "c"}));
    EXPECT_EQ(lines("\n"), Lines{""});
    EXPECT_EQ(lines(""), Lines());
    // The text passed to ReadLine is cut out of the line and does not end it.
    EXPECT_EQ(lines("a##b##c\n\nd"), (Lines{"abc", "", "d"}));
    // FE FF marks big-endian UTF-16, so 62 18 is U+6218, which takes three bytes in UTF-8.
    EXPECT_EQ(lines("\xFE\xFF\x62\x18"), Lines{"\xE6\x88\x98"});
}

TEST(TextFile, ThatCannotBeReadEnds)
{
    std::byte block[8];
    ZoTextFile file;
    ASSERT_TRUE(file.OpenWriter(block));
    // A file open for writing gives one empty line and then none, so a loop over ReadLine ends.
    EXPECT_EQ(file.ReadLine(), "");
    EXPECT_EQ(file.ReadLine(), std::nullopt);
}

TEST_F(TextFileTest, KeepsColors)
{
    const engine::Color tiny{1, 0.00001f, 0.5f, 1};
    // '-' separates the parts, so 0.00001 must not be written as 1E-05. For the same reason -1
    // loses its sign and is read back as 1.
    EXPECT_EQ(Written(
                  [&](ZoEditTextFile& file) {
                      file.SaveColor(tiny), file.SaveColor({-1, 0, 0, 1});
                  }),
              "1-0.00001-0.5-1\n-1-0-0-1\n");
    ZoTextFile file;
    EXPECT_EQ(file.ReadColor(), engine::BLACK);
    ASSERT_TRUE(file.OpenRead(path));
    EXPECT_EQ(file.ReadColor(), tiny);
    EXPECT_EQ(file.ReadColor(), (engine::Color{1, 0, 0, 1}));
    // Too few parts give white, a file that is not open gives black, and a part that is no number
    // throws.
    EXPECT_EQ(Reading<ZoTextFile>("1-2-3").ReadColor(), engine::WHITE);
    EXPECT_THROW(Reading<ZoTextFile>("1-2-3-x").ReadColor(), std::invalid_argument);
}

TEST_F(TextFileTest, WritesEachLineInItsForm)
{
    const engine::DateTime date({2024, 3, 5, 7, 8, 9});
    const std::string text = Written(
        [&](ZoEditTextFile& file)
        {
            file.SaveValueLine("F", 1 / 3.0f);
            file.SaveValueLine("E", 0.00001f);
            file.SaveValueLine("B", true);
            file.SaveStrLine("P", "a\"\nb");
            file.SaveVector3Line("V", {1, 0.5f, -3});
            file.SaveQuaternionLine("Q", engine::IDENTITY);
            file.SaveDateLine("T", date);
            file.SaveValueListLine("L", std::vector<std::string>{"a", "b", "c"});
            file.SaveValueListLine("N", std::vector<int>());
            file.SaveStrLine("Marker", "");
        });
    // The line break is left out of P, but the inner quote is not escaped, so reading P back stops
    // after `a`.
    EXPECT_EQ(text, "F: 0.3333333\nE: 1E-05\nB: True\nP: \"a\"b\"\nV: (1, 0.5, -3)\nQ: (0, 0, 0, 1)\n"
                    "T: 2024,3,5 7:8:9\nL: {a, b, c}\nN: {}\nMarker: \"\"\n");

    ZoEditTextFile file;
    ASSERT_TRUE(file.OpenRead(path));
    EXPECT_FLOAT_EQ(file.LoadValueLine<float>("F"), 0.3333333f);
    EXPECT_FLOAT_EQ(file.LoadValueLine<float>("E"), 0.00001f);
    EXPECT_TRUE(file.LoadValueLine<bool>("B"));
    EXPECT_EQ(file.LoadStrLine("P"), "a");
    EXPECT_EQ(file.LoadVector3Line("V"), engine::vec3(1, 0.5f, -3));
    EXPECT_EQ(file.LoadQuaternionLine("Q"), engine::IDENTITY);
    EXPECT_EQ(file.LoadDateLine("T"), date);
    EXPECT_EQ(file.LoadValueListLine<std::string>("L"), (std::vector<std::string>{"a", "b", "c"}));
    // An empty list is a value and not a miss, so the default {1} is not used.
    EXPECT_EQ(file.LoadValueListLine<int>("N", MISS_OPT::SETDEFAULT, {1}), std::vector<int>());
    EXPECT_TRUE(file.SkipLine("Marker"));
    EXPECT_EQ(file.LoadNeatLine(), "");
}

TEST(EditTextFile, LeavesALineThatMisses)
{
    auto file = Reading("A: 1\nB: 2\n\nC : 5\nD: 1 2 x\nE: 2024,13,1 0:0:0\nF: 4, 7\nG:\nH: a b\n any: the rest \n");
    EXPECT_EQ(file.LoadValueLine<int>("B"), 0);
    EXPECT_EQ(file.LoadValueLine<int>("A"), 1);
    EXPECT_EQ(file.LoadValueLine<int>("B"), 2);
    EXPECT_EQ(file.LoadValueLine<int>("C", MISS_OPT::SETDEFAULT, 7), 7); // the blank line
    // The space before the colon keeps this line from counting as C. The throw leaves it in place,
    // and CLEAR_LINE then drops it, which lets D come next.
    EXPECT_THROW(file.LoadValueLine<int>("C", MISS_OPT::THROW), std::exception);
    EXPECT_EQ(file.LoadValueLine<int>("C", MISS_OPT::CLEAR_LINE), 0);
    // The numbers before the bad part are returned, but the line still counts as a miss and stays.
    EXPECT_EQ(file.LoadVector3Line("D"), engine::vec3(1, 2, 0));
    EXPECT_EQ(file.LoadNeatLine(), "D: 1 2 x");
    EXPECT_EQ(file.LoadDateLine("E", MISS_OPT::CLEAR_LINE), engine::DateTime());
    EXPECT_EQ(file.LoadValueListLine<int>("F", MISS_OPT::CLEAR_LINE), std::vector<int>());
    // G matches with an empty value, so it gives 0 and is used up; H then gives just its first
    // word.
    EXPECT_EQ(file.LoadValueLine<int>("G"), 0);
    EXPECT_EQ(file.LoadValueLine<std::string>("H"), "a");
    EXPECT_EQ(file.LoadStringValueLine(""), "the rest");
    EXPECT_EQ(file.LoadStringValueLine(""), std::nullopt);
    EXPECT_THROW(ZoEditTextFile::ParseValueByStr<int>("1.5"), std::invalid_argument);
}

// A record whose field without a name is left out of the text and whose points show up there as a
// count.
struct TextRecord
{
    std::string name = "n";
    std::vector<engine::vec3> points{{1, 2, 3}};
    std::int32_t unnamed = 5;
    void Describe(engine::Fields& f) { f("Name", name), f(nullptr, unnamed), f("Count", points); }
};

TEST_F(TextFileTest, TakesARecordsDescription)
{
    TextRecord record;
    EXPECT_EQ(Written([&](ZoEditTextFile& file) { EXPECT_TRUE(SaveRecordText(&file, record)); }),
              "Name: \"n\"\nCount: 1\n");
}

} // namespace
