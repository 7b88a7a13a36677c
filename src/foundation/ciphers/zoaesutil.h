#pragma once

#include "engine/services/encoding.h"

/// Encrypts and decrypts with AES, with a key from the build settings. Both functions throw unless the key has a valid
/// length: 16, 24 or 32 bytes. The client itself enciphers nothing with it: the server's link uses
/// YELK::Common::Security, and signed texts ZoRSA.
class ZoAESUtil
{
public:
    static inline std::string KEY = "wotrix47";
    static inline std::string IV = "a1b2c3d4e5f60718a1b2c3d4e5f60718"; // hexadecimal

    static engine::Bytes AESEncrypt(std::span<const std::byte> plain);
    /// The plain bytes, followed by zeros up to the length of the cipher text.
    static engine::Bytes AESDecrypt(std::span<const std::byte> cipher);
};
