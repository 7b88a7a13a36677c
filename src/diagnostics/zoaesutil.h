#pragma once

#include "engine/services/encoding.h"

#include <array>

/// AES under a key that a deployment sets. Both operations throw while it has no valid length: 16, 24 or 32 bytes.
class ZoAESUtil
{
public:
    static inline std::string KEY = "wotrix47";
    static std::array<std::uint8_t, 16> IV;

    static engine::Bytes AESEncrypt(std::span<const std::byte> plain);
    /// As long as the cipher text: zeros follow the plain bytes.
    static engine::Bytes AESDecrypt(std::span<const std::byte> cipher);
};
