/*
 * Checks the binary format of record files, from single values up to whole records. The first
 * tests compare written bytes and feed damaged ones to the reader. The later ones use a record
 * whose Describe serves both saving and loading, so the order of its calls is the layout of the
 * file, and form and version decide which fields take part. The last test loads thousands of
 * damaged copies.
 */
#include "engine/services/digest.h"
#include "foundation/files/editslbinary.h"
#include "foundation/recordfields.h"
#include "world/geometry/aabb.h"

#include <gtest/gtest.h>

#include <random>

using engine::Bytes;
using engine::Encoding;
using engine::Fields;

namespace
{

/// The first bytes that `write` puts into a record file, as hexadecimal digits.
template <class Write>
std::string Written(std::size_t count, Write&& write)
{
    // The count has to be exact: with a larger block the extra write below would succeed and the
    // check fail.
    Bytes block(count);
    ZoBinaryFile file(Encoding::UTF16LE);
    EXPECT_TRUE(file.OpenMem(block, OPEN_MODE::OPEN_WRITE_CREATE));
    write(file);
    EXPECT_THROW(file.Writer()->Write(true), std::length_error); // the block is full
    return engine::Hex(block);
}

struct Reading
{
    // Takes int so that a test can mix numbers and letters in one list.
    explicit Reading(std::vector<int> values)
    {
        for (const int value : values)
            bytes.push_back(static_cast<std::byte>(value));
        EXPECT_TRUE(file.OpenRead(bytes));
    }
    Bytes bytes;
    ZoBinaryFile file{Encoding::UTF16LE};
};

TEST(RecordFile, WritesEachValueByteForByte)
{
    // SaveString puts the size in bytes, not letters, into four little-endian bytes before the
    // UTF-16 text: abc has 6. A character outside the basic plane takes two units, hence 4.
    const auto text = [](std::size_t count, const char* value)
    { return Written(count, [=](ZoBinaryFile& file) { EditSLBinary::SaveString(&file, value); }); };
    EXPECT_EQ(text(4, ""), "00000000");
    EXPECT_EQ(text(10, "abc"), "06000000610062006300");
    EXPECT_EQ(text(8, "\xF0\x9F\x98\x80"), "040000003dd800de");
    // The writer itself stores the size in groups of seven bits, lowest first, with the top bit
    // set while more follow: 200 bytes are 72 + 128, so 0x48 with the top bit is c8, then 01.
    const auto shortText = [](std::size_t count, std::size_t letters)
    { return Written(count, [=](ZoBinaryFile& file) { file.Writer()->Write(std::string(letters, 'a')); }); };
    EXPECT_EQ(shortText(7, 3), "06610061006100");
    EXPECT_EQ(shortText(130, 64).substr(0, 4), "8001");
    EXPECT_EQ(shortText(202, 100).substr(0, 4), "c801");
    EXPECT_EQ(Written(4, [](ZoBinaryFile& file) { EditSLBinary::SaveBool(&file, true); }), "01000000");
    EXPECT_EQ(Written(12,
                      [](ZoBinaryFile& file) {
                          EditSLBinary::SaveVector3(&file, {1, 2, 3});
                      }),
              "0000803f0000004000004040");
    EXPECT_EQ(Written(16, [](ZoBinaryFile& file) { EditSLBinary::SaveQuaternion(&file, engine::IDENTITY); }),
              "0000000000000000000000000000803f");
}

TEST(RecordFile, ReadsWhatIsDamagedAsFarAsItMakesSense)
{
    // A size of -1 reads as an empty text and uses up only its four bytes. The next four are a
    // ReadBool and the last one a ReadBoolean, where values other than 1 are true as well.
    Reading none({0xFF, 0xFF, 0xFF, 0xFF, 2, 0, 0, 0, 2});
    EXPECT_EQ(none.file.ReadString(), "");
    EXPECT_EQ(none.file.GetPosition(), 4);
    EXPECT_TRUE(none.file.ReadBool());
    EXPECT_TRUE(none.file.Reader()->ReadBoolean());
    EXPECT_EQ(none.file.Reader()->PeekChar(), -1);
    EXPECT_THROW(none.file.ReadInt32(), EndOfData);

    // The size is far larger than the data, so ReadString takes what is there; the half character
    // at the end becomes the replacement character.
    EXPECT_EQ(Reading({0, 0, 0, 0x7F, 'a', 0, 'b'}).file.ReadString(), "a\xEF\xBF\xBD");
    // The size may take five bytes at most, and in the next line its fifth byte sets bit 31, too
    // much for a signed number.
    EXPECT_THROW(Reading({0x80, 0x80, 0x80, 0x80, 0x80, 0}).file.Reader()->ReadString(), std::runtime_error);
    EXPECT_THROW(Reading({0x80, 0x80, 0x80, 0x80, 0x08}).file.Reader()->ReadString(), std::runtime_error);
    EXPECT_THROW(Reading({4, 'a', 0}).file.Reader()->ReadString(), EndOfData);
}

TEST(RecordFile, GivesPlainValuesWithoutAReader)
{
    Bytes block(1);
    ZoBinaryFile file;
    ASSERT_TRUE(file.OpenWriter(block));
    // A file opened for writing has no reader, so loading gives a default, and the two colour
    // functions differ in theirs.
    EXPECT_EQ(EditSLBinary::LoadColor(&file), engine::WHITE);
    EXPECT_EQ(file.ReadColor(), engine::BLACK);
    EXPECT_EQ(file.GetLength(), 0);
    EXPECT_EQ(EditSLBinary::LoadQuaternion(nullptr), engine::IDENTITY);
    EXPECT_EQ(EditSLBinary::LoadAABB(nullptr).Mins().x, 999999);
    file.Close();
    EXPECT_THROW(file.Writer()->Write(true), std::length_error);
    EXPECT_TRUE(file.OpenRead(std::span<const std::byte>())) << "no bytes are an empty file";
}

struct Part
{
    std::int32_t kind = 0;
    std::string name;
    // The comma operator works from left to right, so the order in the file is fixed.
    void Describe(Fields& f) { f("Kind", kind), f("Name", name); }
    bool operator==(const Part&) const = default;
};

struct Record
{
    enum Forms
    {
        SERVER,
        CLIENT
    };

    // These values are what a loaded record is compared with, so numCounted must match the size of
    // counted.
    std::uint32_t id = 7;
    std::string name = "a name", bone = "HH_Head";
    bool wide = true, narrow = true;
    float time = 0.5f, width = 9;
    std::vector<Part> parts{{1, "x"}};
    std::int32_t numCounted = 2;
    std::vector<Part> counted{{2, "yy"}, {3, ""}};
    std::vector<std::uint32_t> sets{4, 5};
    engine::Box box{{1, 2, 3}, {4, 5, 6}};

    void Describe(Fields& f)
    {
        f("ID", id);
        f("Name", name);
        f.ShortText("Bone", bone);
        f("Wide", wide);
        f.Byte("Narrow", narrow);
        f.Fixed4("Time", time);
        f.Reserved(3);
        // Both conditions must hold when loading as when saving, or the fields after this one
        // would be read from the wrong place.
        if (f.Form(CLIENT) && f.Since(3))
            f("Width", width);
        f("Parts", parts);
        f("NumCounted", numCounted);
        // Takes its length from numCounted, which therefore has to be described before it.
        f.Items(counted, numCounted);
        f("Sets", sets);
        f("Box", box);
    }
    bool operator==(const Record&) const = default;
};

// Differs from the defaults of Record, so equality after loading proves that the fields were read.
// The width of 5 shows whether a load left it alone.
const Record EMPTY{0, "", "", false, false, 0, 5, {}, 0, {}, {}, {}};

Bytes Saved(int form)
{
    // More than the record needs; the rest stays zero.
    Bytes bytes(300);
    Record record;
    ZoBinaryFile file(Encoding::UTF16LE);
    EXPECT_TRUE(file.OpenWriter(bytes));
    EXPECT_TRUE(SaveRecord(&file, record, form));
    return bytes;
}

TEST(Records, AreReadWrittenAndVersionedByOneDescription)
{
    const Bytes newest = Saved(Record::CLIENT), old = Saved(Record::SERVER); // versions below 3 lack the width too
    ZoBinaryFile file(Encoding::UTF16LE);
    Record record = EMPTY;
    // Loading from a file that is not open returns false instead of throwing.
    EXPECT_FALSE(LoadRecord(&file, record));
    ASSERT_TRUE(file.OpenRead(newest));
    ASSERT_TRUE(LoadRecord(&file, record, 3, Record::CLIENT));
    EXPECT_EQ(record, Record());

    record = EMPTY;
    ASSERT_TRUE(file.OpenRead(old));
    ASSERT_TRUE(LoadRecord(&file, record, 2, Record::CLIENT));
    EXPECT_EQ(record.width, 5);
    // The box is described last, so it is right only if the fields before it took the expected
    // number of bytes.
    EXPECT_EQ(record.box, Record().box);
}

TEST(Records, SurviveDamage)
{
    const Bytes good = Saved(Record::CLIENT);
    // A fixed seed repeats the same damage on each run.
    std::mt19937 random(1);
    for (int i = 0; i < 5000; ++i)
    {
        // Keeps 1 to 200 bytes, so that records also break off in the middle.
        Bytes bytes(good.begin(), good.begin() + 1 + random() % 200);
        for (int k = 0; k < 3; ++k)
            bytes[random() % bytes.size()] = static_cast<std::byte>(random() % 2 ? random() : 0xFF);
        ZoBinaryFile file(Encoding::UTF16LE);
        ASSERT_TRUE(file.OpenRead(bytes));
        Record record = EMPTY;
        try
        {
            LoadRecord(&file, record);
        }
        catch (const std::runtime_error&)
        {
        }
        // A damaged count must not create more items than the file has bytes.
        ASSERT_LE(record.parts.size() + record.counted.size() + record.sets.size(), bytes.size());
    }
}

} // namespace
