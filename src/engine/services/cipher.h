#pragma once

#include "engine/services/encoding.h"

#include <memory>

typedef struct evp_pkey_st EVP_PKEY;

/// Ciphers and signatures. Keys and data that don't fit throw std::runtime_error.
namespace engine
{

/// AES in CBC mode with PKCS #7 padding. The key has 16, 24 or 32 bytes, the initialisation vector 16.
Bytes AesEncrypt(std::span<const std::byte> plain, std::span<const std::byte> key, std::span<const std::byte> iv);
Bytes AesDecrypt(std::span<const std::byte> cipher, std::span<const std::byte> key, std::span<const std::byte> iv);

/// An RSA key, with its private half or without; PKCS #1 v1.5 throughout.
class RsaKey
{
public:
    static RsaKey Make(int bits);
    /// Reads an `RSAKeyValue` element with Modulus and Exponent. A private key has P, Q, DP, DQ, InverseQ and D too.
    static RsaKey FromXml(std::string_view xml);
    std::string ToXml(bool withPrivate) const;

    /// Signs the SHA-1 digest of the bytes.
    Bytes Sign(std::span<const std::byte> bytes) const;
    bool Verify(std::span<const std::byte> bytes, std::span<const std::byte> signature) const;
    Bytes Encrypt(std::span<const std::byte> plain) const;
    Bytes Decrypt(std::span<const std::byte> cipher) const;

private:
    explicit RsaKey(EVP_PKEY* key);

    std::shared_ptr<EVP_PKEY> mKey;
};

// Ed25519, over the bytes themselves. The private key is a PEM text, as `openssl genpkey -algorithm ed25519` writes
// it; the public key is the one line between the marks of its PEM.
Bytes SignEd25519(std::string_view privateKey, std::span<const std::byte> bytes);
bool VerifyEd25519(std::string_view publicKey, std::span<const std::byte> bytes, std::span<const std::byte> signature);

} // namespace engine
