/*
 * Signs text files, checks their signatures and enciphers texts, with RSA keys taken from key
 * texts. Signing and checking both cut the decoded text at the first marker and work on the bytes
 * before it, so they agree on what the content is. Verify, VerifyByText, Sign, Encrypt and Decrypt
 * run their work inside Try, directly or through WithKeyFile, so an exception ends as a log entry
 * and an empty or false result. VerifySignedHash, EncryptString and DecryptString let exceptions
 * through to their caller.
 */
#include "foundation/ciphers/zorsa.h"

#include "diagnostics/zologman.h"
#include "engine/core/file.h"
#include "engine/services/cipher.h"
#include "engine/services/digest.h"
#include "engine/services/text.h"
#include "script/hook.h"

#include <cstdio>
#include <filesystem>
#include <stdexcept>

using engine::AsBytes;
using engine::File;
using engine::RsaKey;

namespace
{

// The line break belongs to the marker, so the Base64 starts right behind a match and no stray
// character gets into it.
constexpr std::string_view MARKER = "-----BEGIN SIGNED TEXT BLOCK-----\n";
constexpr std::string_view STRENGTH = "<BitStrength>", STRENGTH_END = "</BitStrength>";

struct KeyText
{
    std::string strength, xml;

    // Splits at the end tag: "<BitStrength>1024</BitStrength><RSAKeyValue>..." gives "1024" as
    // strength and the rest, from "<RSAKeyValue>" on, as xml. A text without the end tag throws.
    explicit KeyText(const std::string& text)
    {
        const std::size_t end = text.find(STRENGTH_END);
        if (end == std::string::npos)
            throw std::runtime_error("the key text has no bit strength");
        strength = engine::Replace(text.substr(0, end), STRENGTH, "");
        xml = text.substr(end + STRENGTH_END.size());
    }
};

std::string ReadText(const std::string& path)
{
    return engine::DecodeFile(AsBytes(File::ReadAll(path)));
}

/// Runs what may fail; a failure is logged and gives none.
template <class F>
auto Try(bool threadcall, F work) -> std::optional<decltype(work())>
try
{
    // A result of false still fills the optional; it stays empty just when an exception was
    // caught. Callers merge the two cases with value_or(false).
    return work();
}
catch (const std::exception& exception)
{
    ZoLogMan::LogException(exception, threadcall);
    return std::nullopt;
}

// Reads and splits the key file for Encrypt and Decrypt, then hands its parts to work. A missing
// or empty key file gives none without a log entry, while a malformed one throws inside run and is
// logged.
std::optional<std::string> WithKeyFile(const std::string& text, const std::string& keypath,
                                       std::string (*work)(const std::string&, std::int32_t, const std::string&))
{
    const auto run = [&]() -> std::optional<std::string>
    {
        const std::string keytext = File::Exists(keypath) ? ReadText(keypath) : "";
        if (keytext.empty())
            return std::nullopt;
        const KeyText key(keytext);
        // The strength must be a number even though the two work functions ignore it.
        const std::optional<std::int32_t> strength = engine::Read<std::int32_t>(key.strength);
        if (!strength)
            throw std::runtime_error("the key's bit strength is no number");
        return work(text, *strength, key.xml);
    };
    // Try wraps run's optional in a second one; value_or flattens them, so a missing key file and
    // a caught exception look the same to the caller.
    return Try(false, run).value_or(std::nullopt);
}

} // namespace

bool ZoRSA::Verify(const std::string& filename, const std::string& keypath)
{
    HOOK(filename, keypath);
    return Try(false, [&] { return VerifyByText(filename, ReadText(keypath)); }).value_or(false);
}

bool ZoRSA::VerifyByText(const std::string& filename, const std::string& keytext, bool threadcall)
{
    HOOK(filename, keytext, threadcall);
    const auto verify = [&]
    {
        const std::string text = ReadText(filename);
        const std::size_t end = text.find(MARKER);
        // Refuses a text without a marker, with nothing before or behind it, or an empty key text.
        // These cases give false without a log entry, because nothing is thrown.
        if (end == std::string::npos || end == 0 || end + MARKER.size() == text.size() || keytext.empty())
            return false;
        const Bytes signature = engine::FromBase64(std::string_view(text).substr(end + MARKER.size()));
        // The signature covers the content up to the marker but not the marker itself, just as
        // Sign makes it.
        return VerifySignedHash(AsBytes(std::string_view(text).substr(0, end)), signature, keytext);
    };
    return Try(threadcall, verify).value_or(false);
}

bool ZoRSA::VerifySignedHash(std::span<const std::byte> data, std::span<const std::byte> signature,
                             const std::string& keytext)
{
    HOOK(data, signature, keytext);
    return RsaKey::FromXml(KeyText(keytext).xml).Verify(data, signature);
}

bool ZoRSA::Sign(const std::string& filename, const std::string& keypath)
{
    HOOK(filename, keypath);
    if (!File::Exists(keypath))
        return false;
    const auto sign = [&]
    {
        const std::string text = ReadText(filename);
        // Without a marker find gives npos and substr takes the whole text, so a first signing and
        // a repeated one run the same way.
        const std::string content = text.substr(0, text.find(MARKER));
        const std::optional<Bytes> signature = HashAndSignBytes(AsBytes(content), ReadText(keypath));
        // The byte order mark is put in front after signing and is not among the signed bytes.
        // When signing fails, the file stays as it was.
        if (signature)
            File::Replace(filename, "\xEF\xBB\xBF" + content + std::string(MARKER) + engine::ToBase64(*signature));
        return signature.has_value();
    };
    return Try(false, sign).value_or(false);
}

std::optional<engine::Bytes> ZoRSA::HashAndSignBytes(std::span<const std::byte> data, const std::string& keytext)
{
    HOOK(data, keytext);
    return Try(false, [&] { return RsaKey::FromXml(KeyText(keytext).xml).Sign(data); });
}

bool ZoRSA::CreateAndSaveKeyToFile(std::int32_t bitStrength)
{
    HOOK(bitStrength);
    const RsaKey key = RsaKey::Make(bitStrength);
    const std::string strength = std::string(STRENGTH) + std::to_string(bitStrength) + std::string(STRENGTH_END);

    // An empty file of the owner's own comes first, so that the private key is at no time open to others.
    constexpr const char* PRIVATE = "primary.txt";
    if (!saveFile(PRIVATE, ""))
        return false;
    std::filesystem::permissions(PRIVATE, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    // The public file is written only after the private one succeeded, so a failure there leaves
    // no public key without its partner. Both texts start with the same strength tag.
    return saveFile(PRIVATE, strength + key.ToXml(true)) && saveFile("public.txt", strength + key.ToXml(false));
}

bool ZoRSA::saveFile(const std::string& path, const std::string& text)
try
{
    HOOK(path, text);
    File file(path, File::Mode::Create);
    file.Write(text);
    file.Close();
    return true;
}
catch (const std::exception& exception)
{
    std::printf("%s\n", exception.what());
    return false;
}

std::optional<std::string> ZoRSA::Encrypt(const std::string& text, const std::string& keypath)
{
    HOOK(text, keypath);
    return WithKeyFile(text, keypath, EncryptString);
}

std::optional<std::string> ZoRSA::Decrypt(const std::string& text, const std::string& keypath)
{
    HOOK(text, keypath);
    return WithKeyFile(text, keypath, DecryptString);
}

std::string ZoRSA::EncryptString(const std::string& text, std::int32_t keySize, const std::string& keyXml)
{
    HOOK(text, keySize, keyXml);
    return engine::ToBase64(RsaKey::FromXml(keyXml).Encrypt(AsBytes(text)));
}

std::string ZoRSA::DecryptString(const std::string& text, std::int32_t keySize, const std::string& keyXml)
{
    HOOK(text, keySize, keyXml);
    return std::string(engine::AsText(RsaKey::FromXml(keyXml).Decrypt(engine::FromBase64(text))));
}

bool ZoRSA::VerifyByTextProvider(const std::string& filename, const std::string& keytext)
{
    HOOK(filename, keytext);
    // The flag changes just how a caught exception is logged; the check itself is that of
    // VerifyByText.
    return VerifyByText(filename, keytext, true);
}

bool ZoRSA::VerifyHashByProvider(std::span<const std::byte> data, std::span<const std::byte> signature,
                                 const std::string& keytext)
{
    HOOK(data, signature, keytext);
    return VerifySignedHash(data, signature, keytext);
}
