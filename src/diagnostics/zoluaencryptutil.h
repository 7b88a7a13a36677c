#pragma once

#include "engine/services/encoding.h"

/// Loose script files are Base64 text of a few random bytes and the script in UTF-16LE.
class ZoLuaEncryptUtil
{
public:
    static inline std::int32_t HeadLength = 5;

    /// The bytes before Base64; the plain bytes are UTF-16LE.
    static engine::Bytes Encrypt(std::span<const std::byte> plain);
    /// The script in UTF-8. Throws for text that is no Base64.
    static std::string Decrypt(std::string_view text);
};
