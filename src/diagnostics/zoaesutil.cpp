/*
 * Encrypts and decrypts bytes with AES. Both directions use the same KEY and IV, so bytes
 * encrypted before either changes can't be read back afterwards.
 */
#include "diagnostics/zoaesutil.h"

#include "engine/services/cipher.h"
#include "script/hook.h"

using engine::AsBytes;
using engine::Bytes;

std::array<std::uint8_t, 16> ZoAESUtil::IV = {0xA1, 0xB2, 0xC3, 0xD4, 0xE5, 0xF6, 0x07, 0x18,
                                              0xA1, 0xB2, 0xC3, 0xD4, 0xE5, 0xF6, 0x07, 0x18};

Bytes ZoAESUtil::AESEncrypt(std::span<const std::byte> plain)
{
    HOOK(plain);
    return engine::AesEncrypt(plain, AsBytes(KEY), std::as_bytes(std::span(IV)));
}

Bytes ZoAESUtil::AESDecrypt(std::span<const std::byte> cipher)
{
    HOOK(cipher);
    Bytes plain = engine::AesDecrypt(cipher, AsBytes(KEY), std::as_bytes(std::span(IV)));
    // The true length is lost here, so a caller has to know where its data ends.
    plain.resize(cipher.size());
    return plain;
}
