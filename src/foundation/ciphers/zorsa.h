#pragma once

#include "engine/services/encoding.h"

#include <optional>

/// Text files with a signature behind their content:
///
///     content
///     -----BEGIN SIGNED TEXT BLOCK-----
///     Base64 of the RSA signature over the content
///
/// A key text is "<BitStrength>1024</BitStrength>" with the key's XML behind it. Failures are logged and give false or
/// none.
class ZoRSA
{
public:
    using Bytes = engine::Bytes;

    /// Checks the signature of a file. The key text comes from another file.
    static bool Verify(const std::string& filename, const std::string& keypath);
    static bool VerifyByText(const std::string& filename, const std::string& keytext, bool threadcall = false);
    /// Checks a signature. It throws for a text that is no key text.
    static bool VerifySignedHash(std::span<const std::byte> data, std::span<const std::byte> signature,
                                 const std::string& keytext);
    // These do the same on worker threads.
    static bool VerifyByTextProvider(const std::string& filename, const std::string& keytext);
    static bool VerifyHashByProvider(std::span<const std::byte> data, std::span<const std::byte> signature,
                                     const std::string& keytext);

    /// Signs the file. An older signature is replaced.
    static bool Sign(const std::string& filename, const std::string& keypath);
    static std::optional<Bytes> HashAndSignBytes(std::span<const std::byte> data, const std::string& keytext);

    /// Makes a pair of keys, and writes it into the working directory: "primary.txt", which only its owner can read,
    /// and "public.txt".
    static bool CreateAndSaveKeyToFile(std::int32_t bitStrength);
    static bool saveFile(const std::string& path, const std::string& text);

    // Cipher texts are Base64. The key size is not used.
    static std::optional<std::string> Encrypt(const std::string& text, const std::string& keypath);
    static std::optional<std::string> Decrypt(const std::string& text, const std::string& keypath);
    static std::string EncryptString(const std::string& text, std::int32_t keySize, const std::string& keyXml);
    static std::string DecryptString(const std::string& text, std::int32_t keySize, const std::string& keyXml);
};
