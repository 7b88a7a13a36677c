#pragma once

#include "engine/services/encoding.h"

#include <memory>
#include <stdexcept>

namespace engine
{

class File;

/// The bytes in lower-case hexadecimal, two digits each.
std::string Hex(std::span<const std::byte> bytes);
/// The bytes of a hexadecimal text in either case. Anything else throws.
Bytes FromHex(std::string_view digits);
Bytes Md5(std::span<const std::byte> bytes);
/// The digest of a file from its present position to its end, however large it is.
Bytes Md5(File& file);
/// The MD5 digest of bytes that come piece by piece.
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
/// The bytes of a Base64 text. White space is ignored; anything else that doesn't fit throws.
Bytes FromBase64(std::string_view text);

/// Random bytes that nobody can guess, for keys.
Bytes SecretBytes(std::size_t count);
/// A new identifier: 32 lower-case hexadecimal digits without hyphens.
std::string NewGuid();

} // namespace engine
