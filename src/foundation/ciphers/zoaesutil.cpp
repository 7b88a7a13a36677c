/*
 * Encrypts and decrypts bytes with AES, reading the key as raw characters and the IV from
 * hexadecimal, so both directions must run with the same two strings.
 */
#include "foundation/ciphers/zoaesutil.h"

#include "engine/services/cipher.h"
#include "engine/services/digest.h"
#include "platform/buildsettings.h"
#include "script/hook.h"

using engine::AsBytes;
using engine::Bytes;

static const bool entered =
    BuildSettings::Enter("AesKey", ZoAESUtil::KEY) && BuildSettings::Enter("AesIV", ZoAESUtil::IV);

Bytes ZoAESUtil::AESEncrypt(std::span<const std::byte> plain)
{
    HOOK(plain);
    return engine::AesEncrypt(plain, AsBytes(KEY), engine::FromHex(IV));
}

Bytes ZoAESUtil::AESDecrypt(std::span<const std::byte> cipher)
{
    HOOK(cipher);
    Bytes plain = engine::AesDecrypt(cipher, AsBytes(KEY), engine::FromHex(IV));
    // The result has the length of the input, so it doesn't show where the plain bytes ended.
    plain.resize(cipher.size());
    return plain;
}
