#include "engine/services/digest.h"

#include "engine/core/file.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <memory>

namespace engine
{

namespace
{

unsigned char* DigestBytes(Bytes& bytes)
{
    return reinterpret_cast<unsigned char*>(bytes.data());
}

void CheckDigest(int isGood)
{
    if (!isGood)
        throw std::runtime_error("the digest failed");
}

Bytes Digest(const EVP_MD* kind, std::span<const std::byte> bytes)
{
    Bytes digest(EVP_MAX_MD_SIZE);
    unsigned length = 0;
    CheckDigest(EVP_Digest(bytes.data(), bytes.size(), DigestBytes(digest), &length, kind, nullptr));
    digest.resize(length);
    return digest;
}

constexpr std::string_view BASE64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

} // namespace

std::string Hex(std::span<const std::byte> bytes)
{
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const std::byte one : bytes)
        for (const int shift : {4, 0})
            text += "0123456789abcdef"[std::to_integer<int>(one) >> shift & 15];
    return text;
}

Bytes FromHex(std::string_view digits)
{
    Bytes bytes(digits.size() / 2);
    for (std::size_t i = 0; i < digits.size(); i += 2)
    {
        std::uint8_t value = 0;
        const char* const end = digits.data() + std::min(i + 2, digits.size());
        if (end != digits.data() + i + 2 || std::from_chars(end - 2, end, value, 16).ptr != end)
            throw std::invalid_argument("no bytes in hexadecimal digits");
        bytes[i / 2] = std::byte{value};
    }
    return bytes;
}

Bytes Md5(std::span<const std::byte> bytes)
{
    return Digest(EVP_md5(), bytes);
}

Bytes Md5(File& file)
{
    Md5Stream digest;
    Bytes block(64 * 1024);
    while (const std::size_t count = file.Read(block.data(), block.size()))
        digest.Add(std::span(block).first(count));
    return digest.End();
}

Md5Stream::Md5Stream() : mState(EVP_MD_CTX_new(), [](void* state) { EVP_MD_CTX_free(static_cast<EVP_MD_CTX*>(state)); })
{
    CheckDigest(EVP_DigestInit_ex(static_cast<EVP_MD_CTX*>(mState.get()), EVP_md5(), nullptr));
}

void Md5Stream::Add(std::span<const std::byte> bytes)
{
    CheckDigest(EVP_DigestUpdate(static_cast<EVP_MD_CTX*>(mState.get()), bytes.data(), bytes.size()));
}

Bytes Md5Stream::End()
{
    Bytes result(16);
    CheckDigest(EVP_DigestFinal_ex(static_cast<EVP_MD_CTX*>(mState.get()), DigestBytes(result), nullptr));
    return result;
}

Bytes Sha1(std::span<const std::byte> bytes)
{
    return Digest(EVP_sha1(), bytes);
}

Bytes HmacMd5(std::span<const std::byte> key, std::span<const std::byte> bytes)
{
    Bytes digest(16);
    unsigned length = 0;
    if (!HMAC(EVP_md5(), key.data(), static_cast<int>(key.size()), reinterpret_cast<const unsigned char*>(bytes.data()),
              bytes.size(), DigestBytes(digest), &length))
        throw std::runtime_error("the keyed digest failed");
    return digest;
}

std::string ToBase64(std::span<const std::byte> bytes)
{
    std::string text;
    for (std::size_t i = 0; i < bytes.size(); i += 3)
    {
        const std::size_t count = std::min<std::size_t>(3, bytes.size() - i);
        std::uint32_t group = 0;
        for (std::size_t j = 0; j < 3; ++j)
            group = group << 8 | (j < count ? std::to_integer<std::uint32_t>(bytes[i + j]) : 0);
        for (std::size_t j = 0; j < 4; ++j)
            text += j <= count ? BASE64[group >> (18 - 6 * j) & 63] : '=';
    }
    return text;
}

Bytes FromBase64(std::string_view text)
{
    const auto fail = [] { throw std::invalid_argument("the text is not Base64"); };
    Bytes bytes;
    std::uint32_t group = 0;
    int count = 0, padding = 0;
    for (const char c : text)
    {
        if (c == ' ' || c == '\t' || c == '\r' || c == '\n')
            continue;
        const std::size_t value = c == '=' ? 0 : BASE64.find(c);
        if (value == std::string_view::npos || (c == '=' ? count < 2 : padding > 0) || (padding && count == 0))
            fail();
        padding += c == '=';
        group = group << 6 | static_cast<std::uint32_t>(value);
        if (++count < 4)
            continue;
        for (int i = 0; i < 3 - padding; ++i)
            bytes.push_back(static_cast<std::byte>(group >> (16 - 8 * i)));
        group = 0;
        count = 0;
    }
    if (count)
        fail();
    return bytes;
}

Bytes SecretBytes(std::size_t count)
{
    Bytes bytes(count);
    if (count && RAND_bytes(DigestBytes(bytes), static_cast<int>(count)) != 1)
        throw std::runtime_error("the system gives no secret bytes");
    return bytes;
}

std::string NewGuid()
{
    Bytes bytes = SecretBytes(16);
    bytes[6] = (bytes[6] & std::byte{0x0F}) | std::byte{0x40};
    bytes[8] = (bytes[8] & std::byte{0x3F}) | std::byte{0x80};
    return Hex(bytes);
}

} // namespace engine
