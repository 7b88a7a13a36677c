#pragma once

#include "net/mppc.h"

#include <openssl/rc4.h>

/// The ciphers, digests and compressions through which a session's bytes go on their way in and out.
namespace YELK::Common::Security
{

class Security : public engine::Counted
{
public:
    explicit Security(int type) : type(type) {}

    const int type;

    virtual engine::Ref<Security> Clone() const = 0;
    virtual void SetParameter(const Octets&) {}
    virtual void GetParameter(Octets&) const {}
    /// Changes the bytes in place and gives them back.
    virtual Octets& Update(Octets& bytes) { return bytes; }
    virtual Octets& Final(Octets& bytes) { return bytes; }
    /// Whether the other side has sent something after which its stream can't be read any more.
    virtual bool IsBad() const { return false; }

    /// Makes a security by its name in any case, or by its number. An unknown name gives one that changes nothing.
    static engine::Ref<Security> Create(const std::string& name);
    static engine::Ref<Security> Create(int number) { return Create(std::to_string(number)); }
};

/// Fills a buffer's whole storage with random bytes that nobody can guess.
class Random : public Security
{
public:
    Random() : Security(0) {}
    engine::Ref<Security> Clone() const override { return const_cast<Random*>(this); }
    Octets& Update(Octets& bytes) override;
};

class NullSecurity : public Security
{
public:
    NullSecurity() : Security(1) {}
    engine::Ref<Security> Clone() const override { return const_cast<NullSecurity*>(this); }
};

class ARCFourSecurity : public Security
{
public:
    ARCFourSecurity() : Security(2) {}
    engine::Ref<Security> Clone() const override;
    void SetParameter(const Octets& key) override;
    Octets& Update(Octets& bytes) override;

private:
    RC4_KEY mState{};
};

/// The MD5 digest. Update collects bytes, and Final gives their digest.
class MD5Hash : public Security
{
public:
    MD5Hash() : Security(3) {}
    engine::Ref<Security> Clone() const override { return engine::Make<MD5Hash>(*this); }
    Octets& Update(Octets& bytes) override;
    Octets& Final(Octets& digest) override;
    static engine::Ref<Octets> Digest(const Octets& bytes);

private:
    Octets mContext;
};

/// The MD5 digest with a key. After Final the key has to be set again.
class HMAC_MD5Hash : public Security
{
public:
    HMAC_MD5Hash() : Security(4) {}
    engine::Ref<Security> Clone() const override { return engine::Make<HMAC_MD5Hash>(*this); }
    void SetParameter(const Octets& key) override;
    Octets& Update(Octets& bytes) override;
    Octets& Final(Octets& digest) override;

private:
    Octets mKey, mContext;
};

class CompressARCFourSecurity : public Security
{
public:
    CompressARCFourSecurity() : Security(5) {}
    engine::Ref<Security> Clone() const override { return engine::Make<CompressARCFourSecurity>(*this); }
    void SetParameter(const Octets& key) override { mArc4.SetParameter(key); }
    Octets& Update(Octets& bytes) override;

private:
    ARCFourSecurity mArc4;
    Compress mCompress;
};

class DecompressARCFourSecurity : public Security
{
public:
    DecompressARCFourSecurity() : Security(6) {}
    engine::Ref<Security> Clone() const override { return engine::Make<DecompressARCFourSecurity>(*this); }
    void SetParameter(const Octets& key) override { mArc4.SetParameter(key); }
    Octets& Update(Octets& bytes) override;
    bool IsBad() const override { return mDecompress.IsBad(); }

private:
    ARCFourSecurity mArc4;
    Decompress mDecompress;
};

} // namespace YELK::Common::Security
