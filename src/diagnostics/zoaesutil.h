#pragma once

#include "engine/services/encoding.h"

/// AES under a key that the build settings give. Both operations throw while it has no valid length: 16, 24 or 32
/// bytes.
class ZoAESUtil
{
public:
    static inline std::string KEY = "wotrix47";
    static inline std::string IV = "a1b2c3d4e5f60718a1b2c3d4e5f60718"; // hexadecimal

    static engine::Bytes AESEncrypt(std::span<const std::byte> plain);
    /// As long as the cipher text: zeros follow the plain bytes.
    static engine::Bytes AESDecrypt(std::span<const std::byte> cipher);
};
