#include "engine/rendering/assets/packedpicture.h"

#include <gtest/gtest.h>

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
    std::ranges::generate(photograph.pixels, std::mt19937(1));
    const std::string file = FileOf(photograph.Jpeg());
    EXPECT_EQ(PackPicture(file), file);
    EXPECT_EQ(UnpackPicture(file).value().height, 64);
}

TEST(PackedPicture, GivesAWholePictureOrNoneWhateverTheDamage)
{
    const std::string packed = PackPicture(FileOf(Stripes(true).Png()));
    for (std::size_t at = 0; at < packed.size(); ++at)
    {
        EXPECT_FALSE(UnpackPicture(packed.substr(0, at))) << at;
        for (const char byte : {'\0', '\x7F', '\xFF'})
        {
            std::string damaged = packed;
            damaged[at] = byte;
            const Picture picture = UnpackPicture(damaged).value_or(Picture());
            EXPECT_EQ(picture.pixels.size(), 4u * picture.width * picture.height) << at;
        }
    }
}

} // namespace
