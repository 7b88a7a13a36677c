/*
 * Puts random bytes before a script and drops as many when reading; both sides take the count from
 * HeadLength.
 */
#include "foundation/ciphers/zoluaencryptutil.h"

#include "engine/services/digest.h"
#include "script/hook.h"

using engine::Bytes;

Bytes ZoLuaEncryptUtil::Encrypt(std::span<const std::byte> plain)
{
    HOOK(plain);
    Bytes wrapped = engine::SecretBytes(static_cast<std::size_t>(HeadLength));
    wrapped.insert(wrapped.end(), plain.begin(), plain.end());
    return wrapped;
}

std::string ZoLuaEncryptUtil::Decrypt(std::string_view text)
{
    HOOK(text);
    const Bytes wrapped = engine::FromBase64(text);
    // With 3 bytes, head is 3 and the script empty; subspan must not start past the end.
    const std::size_t head = std::min(wrapped.size(), static_cast<std::size_t>(HeadLength));
    return engine::Decode(std::span(wrapped).subspan(head), engine::Encoding::UTF16LE);
}
