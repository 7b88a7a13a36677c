#pragma once

#include "engine/services/encoding.h"

/// Loose script files are Base64 text of a few random bytes and the script in UTF-16LE.
class ZoLuaEncryptUtil
{
public:
    static inline std::int32_t HeadLength = 5;

    /// Puts the random bytes before a script in UTF-16LE. The result still has to be turned into Base64.
    static engine::Bytes Encrypt(std::span<const std::byte> plain);
    /// The script of such a file, in UTF-8. It throws for text that is no Base64.
    static std::string Decrypt(std::string_view text);
};
