/*
 * Packs picture files as zstd-compressed pixels and unpacks them again. A packed picture is a
 * small head with its size, followed by the compressed pixels. A file that cannot be decoded, or
 * whose pixels stay too large, passes through unchanged, so unpacking looks for the mark and hands
 * unmarked bytes to the ordinary decoder.
 */
#include "engine/rendering/assets/packedpicture.h"

#include <zstd.h>
#include <zstd_errors.h>

#include <cstring>
#include <new>

namespace engine
{

namespace
{

struct PackedPictureHead
{
    static constexpr std::string_view MARK = "ZPC1";

    char mark[4] = {};
    std::uint16_t width = 0, height = 0;
    std::uint32_t hasAlpha = 0;
};
// The head is copied as raw bytes both ways, so padding would change the format: 4 + 2 + 2 + 4 =
// 12.
static_assert(sizeof(PackedPictureHead) == 12);

std::optional<Picture> DecodePictureFile(std::string_view file)
{
    return Picture::Decode({reinterpret_cast<const std::uint8_t*>(file.data()), file.size()});
}

} // namespace

std::string PackPicture(std::string file)
{
    const std::optional<Picture> picture = DecodePictureFile(file);
    if (!picture)
        return file;
    PackedPictureHead head{.width = static_cast<std::uint16_t>(picture->width),
                           .height = static_cast<std::uint16_t>(picture->height),
                           .hasAlpha = picture->hasAlpha};
    head.MARK.copy(head.mark, sizeof head.mark);

    // The space sets the limit: a file of 1000 bytes may become at most 1500 bytes of compressed
    // pixels.
    std::string pixels(file.size() * 3 / 2, '\0');
    const std::size_t size = ZSTD_compress(pixels.data(), pixels.size(), picture->pixels.data(), picture->pixels.size(),
                                           ZSTD_CLEVEL_DEFAULT);
    if (ZSTD_isError(size)) // the pixels don't fit
        return file;
    return std::string(reinterpret_cast<const char*>(&head), sizeof head).append(pixels, 0, size);
}

std::optional<Picture> UnpackPicture(std::string_view packed)
{
    PackedPictureHead head;
    if (packed.size() < sizeof head || !packed.starts_with(head.MARK))
        return DecodePictureFile(packed);
    std::memcpy(&head, packed.data(), sizeof head);
    packed.remove_prefix(sizeof head);

    const std::size_t size = std::size_t{4} * head.width * head.height;
    // Both checks come before the allocation, whose size the head decides.
    if (!Picture::MayHave(head.width, head.height) || ZSTD_getFrameContentSize(packed.data(), packed.size()) != size)
        return {};
    Picture picture{head.width, head.height, Pixels(size), head.hasAlpha != 0};
    const std::size_t unpacked = ZSTD_decompress(picture.pixels.data(), size, packed.data(), packed.size());
    if (ZSTD_getErrorCode(unpacked) == ZSTD_error_memory_allocation)
        throw std::bad_alloc();
    // An error code never equals the size, so this covers damaged data too.
    if (unpacked != size)
        return {};
    return picture;
}

} // namespace engine
