#pragma once

#include "engine/services/encoding.h"

#include <memory>
#include <stdexcept>

namespace engine
{

class File;

/// Lower case, two digits a byte.
std::string Hex(std::span<const std::byte> bytes);
/// Digits of either case; throws for anything else.
Bytes FromHex(std::string_view digits);
Bytes Md5(std::span<const std::byte> bytes);
/// From where the file stands to its end, however large.
Bytes Md5(File& file);
/// Of bytes that come piece by piece.
class Md5Stream
{
public:
    Md5Stream();
    void Add(std::span<const std::byte> bytes);
    Bytes End();

private:
    std::unique_ptr<void, void (*)(void*)> mState;
};
Bytes Sha1(std::span<const std::byte> bytes);
Bytes HmacMd5(std::span<const std::byte> key, std::span<const std::byte> bytes);

std::string ToBase64(std::span<const std::byte> bytes);
/// White space is ignored; anything else that doesn't fit throws.
Bytes FromBase64(std::string_view text);

/// From the system's secure source.
Bytes SecretBytes(std::size_t count);
/// 32 lower-case digits, no hyphens.
std::string NewGuid();

} // namespace engine
