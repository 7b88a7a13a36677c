/*
 * Wraps OpenSSL for AES in CBC mode, RSA and Ed25519, and converts RSA keys from and to XML.
 * Library objects sit in owning pointers, so that they are released when Check throws. Both
 * directions of AES share one routine, and the signatures of RSA and Ed25519 share another pair,
 * which gets no digest for Ed25519 because that scheme does its own hashing. Failed calls become
 * exceptions, but a signature that doesn't match is an ordinary false.
 */
#include "engine/services/cipher.h"

#include "engine/services/digest.h"

#include <openssl/core_names.h>
#include <openssl/err.h>
#include <openssl/evp.h>
#include <openssl/param_build.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>
#include <pugixml.hpp>

#include <stdexcept>

namespace engine
{

namespace
{

// The release function is part of the type, so an owning pointer is made from the object alone and
// can't be paired with the wrong function.
template <class T, void (*release)(T*)>
struct Releaser
{
    void operator()(T* object) const { release(object); }
};
template <class T, void (*release)(T*)>
using Owned = std::unique_ptr<T, Releaser<T, release>>;

using Number = Owned<BIGNUM, BN_clear_free>;
using KeyContext = Owned<EVP_PKEY_CTX, EVP_PKEY_CTX_free>;
using DigestContext = Owned<EVP_MD_CTX, EVP_MD_CTX_free>;

unsigned char* Raw(Bytes& bytes)
{
    return reinterpret_cast<unsigned char*>(bytes.data());
}

const unsigned char* Raw(std::span<const std::byte> bytes)
{
    return reinterpret_cast<const unsigned char*>(bytes.data());
}

// Reports the oldest error in OpenSSL's queue, if there is one, and empties the rest. Otherwise a
// later failure could be explained by a leftover of this one.
void Check(bool succeeded, const char* what)
{
    if (succeeded)
        return;
    char reason[256] = "";
    if (const unsigned long error = ERR_get_error())
        ERR_error_string_n(error, reason, sizeof reason);
    ERR_clear_error();
    throw std::runtime_error(std::string(what) + " " + reason);
}

// The key's length chooses the AES variant. Both lengths are checked here because OpenSSL gets
// bare pointers and would read past the end of shorter data.
Bytes RunAes(std::span<const std::byte> input, std::span<const std::byte> key, std::span<const std::byte> iv,
             bool encrypts)
{
    const EVP_CIPHER* cipher = key.size() == 16   ? EVP_aes_128_cbc()
                               : key.size() == 24 ? EVP_aes_192_cbc()
                               : key.size() == 32 ? EVP_aes_256_cbc()
                                                  : nullptr;
    if (!cipher)
        throw std::runtime_error("an AES key has 16, 24 or 32 bytes, not " + std::to_string(key.size()));
    if (iv.size() != 16)
        throw std::runtime_error("an AES initialisation vector has 16 bytes");

    const Owned<EVP_CIPHER_CTX, EVP_CIPHER_CTX_free> context(EVP_CIPHER_CTX_new());
    // Padding adds 1 to 16 bytes, so one block more is enough: 20 bytes become 32, and 16 become
    // 32 as well.
    Bytes output(input.size() + 16);
    int size = 0, rest = 0;
    // The calls depend on each other, and the chain stops at the first that fails. The last one
    // writes behind what the update gave: of 20 plain bytes, 16 come out first and the padded rest
    // after them.
    Check(EVP_CipherInit_ex(context.get(), cipher, nullptr, Raw(key), Raw(iv), encrypts) &&
              EVP_CipherUpdate(context.get(), Raw(output), &size, Raw(input), static_cast<int>(input.size())) &&
              EVP_CipherFinal_ex(context.get(), Raw(output) + size, &rest),
          encrypts ? "AES encryption failed" : "the AES cipher text is damaged");
    output.resize(static_cast<std::size_t>(size + rest));
    return output;
}

struct KeyPart
{
    const char* element;
    const char* parameter;
};
// ToXml takes these by position, with the modulus first, so their order matters.
constexpr KeyPart PUBLIC[] = {{"Modulus", OSSL_PKEY_PARAM_RSA_N}, {"Exponent", OSSL_PKEY_PARAM_RSA_E}};
constexpr KeyPart PRIVATE[] = {{"P", OSSL_PKEY_PARAM_RSA_FACTOR1},
                               {"Q", OSSL_PKEY_PARAM_RSA_FACTOR2},
                               {"DP", OSSL_PKEY_PARAM_RSA_EXPONENT1},
                               {"DQ", OSSL_PKEY_PARAM_RSA_EXPONENT2},
                               {"InverseQ", OSSL_PKEY_PARAM_RSA_COEFFICIENT1},
                               {"D", OSSL_PKEY_PARAM_RSA_D}};

KeyContext ContextOf(const std::shared_ptr<EVP_PKEY>& key)
{
    return KeyContext(EVP_PKEY_CTX_new_from_pkey(nullptr, key.get(), nullptr));
}

Bytes SignatureOf(std::span<const std::byte> bytes, const EVP_MD* digest, EVP_PKEY* key)
{
    const DigestContext context(EVP_MD_CTX_new());
    // This is the largest size a signature of this key can have. Signing puts the real one into
    // `size`, to which the buffer is then cut.
    Bytes signature(static_cast<std::size_t>(EVP_PKEY_get_size(key)));
    std::size_t size = signature.size();
    // Signing in a single call is needed for Ed25519, which can't take its message in pieces.
    Check(EVP_DigestSignInit(context.get(), nullptr, digest, nullptr, key) > 0 &&
              EVP_DigestSign(context.get(), Raw(signature), &size, Raw(bytes), bytes.size()) > 0,
          "the key can't sign");
    signature.resize(size);
    return signature;
}

bool Fits(std::span<const std::byte> signature, std::span<const std::byte> bytes, const EVP_MD* digest, EVP_PKEY* key)
{
    const DigestContext context(EVP_MD_CTX_new());
    Check(EVP_DigestVerifyInit(context.get(), nullptr, digest, nullptr, key) > 0, "bad key");
    // Only 1 means a match. A wrong signature gives 0 and a malformed one may give a negative
    // number, and both count as false.
    const bool fits = EVP_DigestVerify(context.get(), Raw(signature), signature.size(), Raw(bytes), bytes.size()) == 1;
    // A mismatch can leave errors in the queue, which the next failing Check would report as its
    // own.
    ERR_clear_error();
    return fits;
}

using Ed25519Key = Owned<EVP_PKEY, EVP_PKEY_free>;

// Takes ownership before it checks, so that a key of another kind is freed when Check throws. Null
// is refused as well.
Ed25519Key Ed25519(EVP_PKEY* key)
{
    Ed25519Key owned(key);
    Check(key && EVP_PKEY_get_id(key) == EVP_PKEY_ED25519, "no Ed25519 key");
    return owned;
}

} // namespace

Bytes AesEncrypt(std::span<const std::byte> plain, std::span<const std::byte> key, std::span<const std::byte> iv)
{
    return RunAes(plain, key, iv, true);
}

Bytes AesDecrypt(std::span<const std::byte> cipher, std::span<const std::byte> key, std::span<const std::byte> iv)
{
    return RunAes(cipher, key, iv, false);
}

RsaKey::RsaKey(EVP_PKEY* key) : mKey(key, EVP_PKEY_free)
{
    // The member already owns the key here, so a throw releases it. For null the deleter runs too,
    // which EVP_PKEY_free ignores.
    Check(key, "no RSA key");
}

RsaKey RsaKey::Make(int bits)
{
    return RsaKey(EVP_RSA_gen(static_cast<std::size_t>(bits)));
}

RsaKey RsaKey::FromXml(std::string_view xml)
{
    pugi::xml_document document;
    if (!document.load_buffer(xml.data(), xml.size()))
        throw std::runtime_error("the RSA key is no XML");
    const pugi::xml_node root = document.child("RSAKeyValue");
    // The element D alone decides: with it, all six private parts are required, without it the
    // others are ignored and the key is public.
    const bool isPrivate = root.child("D");

    // The builder keeps pointers to these numbers until the parameters are made, so they have to
    // live at least that long.
    std::vector<Number> numbers;
    const Owned<OSSL_PARAM_BLD, OSSL_PARAM_BLD_free> builder(OSSL_PARAM_BLD_new());
    const auto add = [&](const KeyPart& part)
    {
        const Bytes bytes = FromBase64(root.child_value(part.element));
        // A missing element reads as empty text and so ends up here as well.
        if (bytes.empty())
            throw std::runtime_error(std::string("the RSA key lacks its ") + part.element);
        numbers.emplace_back(BN_bin2bn(Raw(bytes), static_cast<int>(bytes.size()), nullptr));
        Check(OSSL_PARAM_BLD_push_BN(builder.get(), part.parameter, numbers.back().get()), "bad RSA key");
    };
    for (const KeyPart& part : PUBLIC)
        add(part);
    if (isPrivate)
        for (const KeyPart& part : PRIVATE)
            add(part);

    const Owned<OSSL_PARAM, OSSL_PARAM_free> parameters(OSSL_PARAM_BLD_to_param(builder.get()));
    const KeyContext context(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
    EVP_PKEY* key = nullptr;
    Check(EVP_PKEY_fromdata_init(context.get()) > 0 &&
              EVP_PKEY_fromdata(context.get(), &key, isPrivate ? EVP_PKEY_KEYPAIR : EVP_PKEY_PUBLIC_KEY,
                                parameters.get()) > 0,
          "bad RSA key");
    // The constructor takes over the key that the library allocated.
    return RsaKey(key);
}

std::string RsaKey::ToXml(bool withPrivate) const
{
    const int size = EVP_PKEY_get_size(mKey.get());
    std::string xml = "<RSAKeyValue>";
    const auto add = [&](const KeyPart& part, int length)
    {
        // Null asks the library to allocate the number, which is then owned and cleared on
        // release.
        BIGNUM* value = nullptr;
        Check(EVP_PKEY_get_bn_param(mKey.get(), part.parameter, &value), "the RSA key has no such part");
        const Number number(value);
        // Length 0 means as short as the number allows: an exponent of 65537 takes the three bytes
        // 1, 0, 1. Otherwise leading zeros fill the number up to the given length.
        Bytes bytes(static_cast<std::size_t>(length ? length : BN_num_bytes(value)));
        BN_bn2binpad(value, Raw(bytes), static_cast<int>(bytes.size()));
        const std::string name = part.element;
        xml += "<" + name + ">" + ToBase64(bytes) + "</" + name + ">";
    };
    add(PUBLIC[0], size);
    add(PUBLIC[1], 0);
    // D is as long as the modulus and the other parts half as long, rounded up: for 2048 bits, 256
    // and 128 bytes.
    if (withPrivate)
        for (const KeyPart& part : PRIVATE)
            add(part, part.element == std::string_view("D") ? size : (size + 1) / 2);
    return xml + "</RSAKeyValue>";
}

Bytes RsaKey::Sign(std::span<const std::byte> bytes) const
{
    return SignatureOf(bytes, EVP_sha1(), mKey.get());
}

bool RsaKey::Verify(std::span<const std::byte> bytes, std::span<const std::byte> signature) const
{
    return Fits(signature, bytes, EVP_sha1(), mKey.get());
}

Bytes RsaKey::Encrypt(std::span<const std::byte> plain) const
{
    const KeyContext context = ContextOf(mKey);
    Bytes cipher(static_cast<std::size_t>(EVP_PKEY_get_size(mKey.get())));
    std::size_t size = cipher.size();
    Check(EVP_PKEY_encrypt_init(context.get()) > 0 &&
              EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) > 0 &&
              EVP_PKEY_encrypt(context.get(), Raw(cipher), &size, Raw(plain), plain.size()) > 0,
          "RSA encryption failed");
    cipher.resize(size);
    return cipher;
}

Bytes RsaKey::Decrypt(std::span<const std::byte> cipher) const
{
    const KeyContext context = ContextOf(mKey);
    // The plain text is shorter than the modulus, so this is room enough, and `size` tells how
    // much of it was used.
    Bytes plain(static_cast<std::size_t>(EVP_PKEY_get_size(mKey.get())));
    std::size_t size = plain.size();
    Check(EVP_PKEY_decrypt_init(context.get()) > 0 &&
              EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) > 0,
          "the RSA key can't decrypt");
    // Newer versions of the library answer a wrong key with random bytes, unless told not to; older ones don't know it.
    EVP_PKEY_CTX_ctrl_str(context.get(), "rsa_pkcs1_implicit_rejection", "0");
    ERR_clear_error();
    Check(EVP_PKEY_decrypt(context.get(), Raw(plain), &size, Raw(cipher), cipher.size()) > 0, "RSA decryption failed");
    plain.resize(size);
    return plain;
}

Bytes SignEd25519(std::string_view privateKey, std::span<const std::byte> bytes)
{
    // Reads the PEM text in place, without a copy, so the text has to outlive this object.
    const Owned<BIO, BIO_free_all> text(BIO_new_mem_buf(privateKey.data(), static_cast<int>(privateKey.size())));
    // The temporary key lives until the whole expression is done, so the bare pointer holds while
    // signing.
    return SignatureOf(bytes, nullptr, Ed25519(PEM_read_bio_PrivateKey(text.get(), nullptr, nullptr, nullptr)).get());
}

bool VerifyEd25519(std::string_view publicKey, std::span<const std::byte> bytes, std::span<const std::byte> signature)
{
    const Bytes key = FromBase64(publicKey);
    // Decoding moves this pointer forward, so it is a separate one. Unlike the private key, the
    // public one is Base64 of its binary form, without PEM lines.
    const unsigned char* start = Raw(key);
    return Fits(signature, bytes, nullptr, Ed25519(d2i_PUBKEY(nullptr, &start, static_cast<long>(key.size()))).get());
}

} // namespace engine
