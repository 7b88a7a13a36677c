/*
 * Pictures are encoded, packed and unpacked again here, and decoders are fed with damaged or
 * oversized files. Helpers build the input in memory: striped pictures, a PNG put together by hand
 * and JPEG files with altered tables. A reader may refuse a file, but a picture that it returns
 * must have the pixels that its size promises.
 */
#include "engine/rendering/assets/packedpicture.h"

#include <gtest/gtest.h>
#include <zlib.h>

#include <random>

using namespace engine;

namespace
{

std::string FileOf(const std::vector<std::uint8_t>& bytes)
{
    return {bytes.begin(), bytes.end()};
}

Picture Stripes(bool hasAlpha)
{
    Picture picture = Picture::Filled(64, 48, hasAlpha ? 0x10203040 : 0x102030ff);
    picture.hasAlpha = hasAlpha;
    // The red byte rises by one every 2000 bytes, which is 500 pixels, and ends at 6. As 500 is no
    // multiple of the width of 64, the steps fall inside rows.
    for (std::size_t i = 0; i < picture.pixels.size(); i += 4)
        picture.pixels[i] = static_cast<std::uint8_t>(i / 2000);
    return picture;
}

TEST(PackedPicture, KeepsEveryPixel)
{
    for (const bool hasAlpha : {true, false})
    {
        const Picture picture = Stripes(hasAlpha);
        const std::string packed = PackPicture(FileOf(picture.Png()));
        // The packed form begins with its mark, then width 64 and height 48 with the low byte
        // first. The length of 8 is given because the text contains zero bytes.
        EXPECT_TRUE(packed.starts_with(std::string("ZPC1\x40\0\x30\0", 8)));
        const std::optional<Picture> unpacked = UnpackPicture(packed);
        ASSERT_TRUE(unpacked);
        EXPECT_EQ(unpacked->width, 64);
        EXPECT_EQ(unpacked->hasAlpha, hasAlpha);
        EXPECT_EQ(unpacked->pixels, picture.pixels);
    }
}

TEST(PackedPicture, LeavesAPhotographAsItIs)
{
    Picture photograph = Picture::Filled(64, 64, 0);
    // Noise from a fixed seed is the same in every run.
    std::ranges::generate(photograph.pixels, std::mt19937(1));
    const std::string file = FileOf(photograph.Jpeg());
    // Packing hands the JPEG file back unchanged, and unpacking must therefore read plain files
    // too.
    EXPECT_EQ(PackPicture(file), file);
    EXPECT_EQ(UnpackPicture(file).value().height, 64);
}

TEST(PackedPicture, GivesAWholePictureOrNoneWhateverTheDamage)
{
    const std::string packed = PackPicture(FileOf(Stripes(true).Png()));
    for (std::size_t at = 0; at < packed.size(); ++at)
    {
        // Every shorter beginning must be refused, even if only the last byte is lacking.
        EXPECT_FALSE(UnpackPicture(packed.substr(0, at))) << at;
        for (const char byte : {'\0', '\x7F', '\xFF'})
        {
            std::string damaged = packed;
            damaged[at] = byte;
            // Changed bytes may still give a picture, so only the agreement between size and
            // pixels is checked. A refusal counts as an empty picture.
            const Picture picture = UnpackPicture(damaged).value_or(Picture());
            EXPECT_EQ(picture.pixels.size(), 4u * picture.width * picture.height) << at;
        }
    }
}

/// A grey PNG of one bit a pixel. Its reader asks for no checksums.
std::string GreyPng(std::uint32_t width, std::uint32_t height, std::size_t unpackedSize)
{
    const auto number = [](std::uint32_t value)
    {
        std::string bytes;
        // PNG numbers have their high byte first: 513 becomes 0, 0, 2, 1.
        for (int shift = 24; shift >= 0; shift -= 8)
            bytes += static_cast<char>(value >> shift);
        return bytes;
    };
    const auto chunk = [&](const std::string& name, const std::string& data)
    { return number(static_cast<std::uint32_t>(data.size())) + name + data + number(0); };
    const std::string rows(unpackedSize, '\0');
    std::string packed(::compressBound(rows.size()), '\0');
    // Goes in as the room available and comes out as the length used, which is why only that much
    // of the buffer is written to the file.
    uLongf size = packed.size();
    ::compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(rows.data()),
               rows.size());
    return "\x89PNG\r\n\x1a\n" + chunk("IHDR", number(width) + number(height) + std::string("\x01\0\0\0\0", 5)) +
           chunk("IDAT", packed.substr(0, size)) + chunk("IEND", "");
}

TEST(Picture, ReadsNothingTooLargeAndNoOtherFormat)
{
    const auto read = [](const std::string& file) {
        return Picture::Decode({reinterpret_cast<const std::uint8_t*>(file.data()), file.size()});
    };
    // A row has one filter byte before its pixels: 4096 / 8 + 1 = 513.
    EXPECT_TRUE(read(GreyPng(4096, 64, 513 * 64)));
    EXPECT_FALSE(read(GreyPng(4104, 4096, 514 * 4096)));                   // too many pixels
    // Eight rows of two bytes would do, but the data unpacks to 300 MiB.
    EXPECT_FALSE(read(GreyPng(8, 8, std::size_t{300} << 20)));             // far more data than pixels
    EXPECT_FALSE(read("P5 64 64 65535\n" + std::string(64 * 64, '\x7f'))); // a grey map, cut off
    EXPECT_FALSE(read("P6 1 1 255\nabc"));

    std::string photograph = FileOf(Stripes(false).Jpeg());
    EXPECT_TRUE(read(photograph));
    // The table states a length of 784 bytes: 2 for itself, 1 for its kind, 16 counts and 765
    // codes. Three counts of 255 make those 765, where a table has room for 256.
    const std::string codes = std::string("\xff\xc4\x03\x10\0", 5) + std::string(9, '\0') + "\xff\xff\xff" +
                              std::string(4, '\0') + std::string(3 * 255, '\x7f'); // more than a table can have
    EXPECT_FALSE(read(photograph.insert(photograph.find("\xff\xda"), codes)));
}

TEST(Picture, IsReadAlikeWhateverStoodInTheMemoryBefore)
{
    std::vector<std::uint8_t> file = Stripes(false).Jpeg();
    for (std::size_t at = 0; at + 1 < file.size(); ++at)
        if (file[at] == 0xff && file[at + 1] == 0xc4)
            file[at + 1] = 0xfe; // its tables of codes are comments now
    for (const std::uint32_t before : {0x01010101u, 0x7f7f7f7fu, 0xfefefefeu})
    {
        // The picture is dropped at once, so memory that the decoder gets next may still hold this
        // pattern.
        Picture::Filled(70, 70, before);
        EXPECT_TRUE(Picture::Decode(file)) << before;
    }
}

} // namespace
