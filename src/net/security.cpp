/*
 * Creates cipher, hash and compression objects by name or number and runs them over Octets
 * buffers. Security::Create looks for a prototype in a map and clones it. The ciphers change the
 * buffer in place on Update, while the hashes only collect its bytes in mContext until Final
 * writes the digest and empties the context. The macro has to stand before the OpenSSL headers to
 * have an effect.
 */
#define OPENSSL_SUPPRESS_DEPRECATED // the protocol asks for RC4
#include "net/security.h"

#include "engine/services/digest.h"
#include "engine/services/text.h"

#include <unordered_map>

namespace YELK::Common::Security
{

namespace
{

std::span<const std::byte> Plain(const Octets& bytes)
{
    return std::as_bytes(bytes.Valid());
}

void Collect(Octets& context, const Octets& bytes)
{
    context.insert(context.get_size(), bytes);
}

using Registry = std::unordered_map<std::string, engine::Ref<Security>>;

const Registry& Prototypes()
{
    // Built on first use and never deleted, so lookups still work while other statics are being
    // destroyed.
    static const Registry& prototypes = *new Registry(
        []
        {
            const std::pair<const char*, engine::Ref<Security>> all[] = {
                {"RANDOM", engine::Make<Random>()},
                {"NULLSECURITY", engine::Make<NullSecurity>()},
                {"ARCFOURSECURITY", engine::Make<ARCFourSecurity>()},
                {"MD5HASH", engine::Make<MD5Hash>()},
                {"HMAC_MD5HASH", engine::Make<HMAC_MD5Hash>()},
                {"COMPRESSARCFOURSECURITY", engine::Make<CompressARCFourSecurity>()},
                {"DECOMPRESSARCFOURSECURITY", engine::Make<DecompressARCFourSecurity>()},
            };
            Registry registry;
            for (const auto& [name, prototype] : all)
            {
                // Each prototype has two keys, its name in lower case and its type number as text.
                // Create lowers its argument too, so "MD5HASH" and "md5hash" find the same one.
                registry.emplace(engine::ToLower(name), prototype);
                registry.emplace(std::to_string(prototype->type), prototype);
            }
            return registry;
        }());
    return prototypes;
}

} // namespace

engine::Ref<Security> Security::Create(const std::string& name)
{
    const auto found = Prototypes().find(engine::ToLower(name));
    return found == Prototypes().end() ? engine::Make<NullSecurity>() : found->second->Clone();
}

Octets& Random::Update(Octets& bytes)
{
    const int size = bytes.get_size();
    // The whole capacity is filled, then the old size is restored: with 16 bytes in a capacity of
    // 64, 64 random bytes are made and 16 stay valid.
    const engine::Bytes secret = engine::SecretBytes(static_cast<std::size_t>(bytes.get_capacity()));
    return bytes.replace(secret).resize(size);
}

engine::Ref<Security> ARCFourSecurity::Clone() const
{
    const auto clone = engine::Make<ARCFourSecurity>(*this);
    clone->mState.x = clone->mState.y = 0;
    return clone;
}

void ARCFourSecurity::SetParameter(const Octets& key)
{
    // The RC4 key setup repeats the key over 256 steps, which takes at least one byte.
    if (key.get_size() == 0)
        throw std::invalid_argument("an empty key");
    RC4_set_key(&mState, key.get_size(), key.Valid().data());
}

Octets& ARCFourSecurity::Update(Octets& bytes)
{
    const auto valid = bytes.Valid();
    // Input and output are the same bytes. The state moves on with each one, so both ends must
    // process the same bytes in the same order.
    RC4(&mState, valid.size(), valid.data(), valid.data());
    return bytes;
}

Octets& MD5Hash::Update(Octets& bytes)
{
    Collect(mContext, bytes);
    return bytes;
}

Octets& MD5Hash::Final(Octets& digest)
{
    digest.replace(engine::Md5(Plain(mContext)));
    mContext.clear();
    return digest;
}

engine::Ref<Octets> MD5Hash::Digest(const Octets& bytes)
{
    const auto digest = engine::Make<Octets>();
    // Hashes only the bytes given and leaves mContext alone.
    digest->replace(engine::Md5(Plain(bytes)));
    return digest;
}

void HMAC_MD5Hash::SetParameter(const Octets& key)
{
    mKey.replace(key);
    // Bytes collected under the former key must not enter a digest made with the new one.
    mContext.clear();
}

Octets& HMAC_MD5Hash::Update(Octets& bytes)
{
    Collect(mContext, bytes);
    return bytes;
}

Octets& HMAC_MD5Hash::Final(Octets& digest)
{
    digest.replace(engine::HmacMd5(Plain(mKey), Plain(mContext)));
    mContext.clear();
    return digest;
}

Octets& CompressARCFourSecurity::Update(Octets& bytes)
{
    // Compression comes first, because RC4 output looks random and would hardly shrink.
    mCompress.Final(bytes);
    return mArc4.Update(bytes);
}

Octets& DecompressARCFourSecurity::Update(Octets& bytes)
{
    // The reverse order of CompressARCFourSecurity: the data must be decrypted before it can be
    // unpacked.
    mArc4.Update(bytes);
    mDecompress.Update(bytes);
    return bytes;
}

} // namespace YELK::Common::Security
