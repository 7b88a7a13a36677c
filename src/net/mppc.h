#pragma once

#include "net/octets/octets.h"

#include <array>

/// The compression between the server and its clients: the codes of MPPC (RFC 2118) as one endless stream of blocks.
/// Each block ends with an end code and zero bits up to the next byte. The history of 8192 bytes is kept from block to
/// block, and starts again after a block that has filled it.
namespace YELK::Common::Security
{

constexpr int MPPC_HIST_LEN = 8192;

class Compress
{
public:
    /// Adds bytes. Blocks are written behind the output only when the history is full.
    void Update(Octets::View bytes, Octets& output);
    /// Replaces the bytes by their blocks, together with everything that was still pending.
    void Final(Octets& bytes);

private:
    void CompressBlock(int size, Octets& output);

    std::array<std::uint8_t, MPPC_HIST_LEN> mHistory{};
    std::array<int, 256> mHash{}; // for each byte, where a step last started on it
    int mPosition = 0;            // where the pending bytes start in the history
    int mPending = 0;
};

class Decompress
{
public:
    /// Replaces the bytes by what can be decoded so far. A code that is cut off waits for the next call.
    void Update(Octets& bytes);
    /// Whether the other side has sent codes that no compressor writes. Everything before them was delivered, and
    /// nothing after them is.
    bool IsBad() const { return mBad; }

private:
    /// Decodes the rest between two of its bits. Gives the first bit that is not decoded.
    std::size_t Decode(std::size_t at, std::size_t end, Octets& output);

    static constexpr int SPARE = 8; // copies are made in steps of eight bytes

    std::array<std::uint8_t, MPPC_HIST_LEN + SPARE> mHistory{};
    int mPosition = 0;
    Octets::Bytes mRest; // the bytes that are not fully decoded yet
    int mBit = 0;        // the next bit in the first of these bytes
    bool mBad = false;
};

} // namespace YELK::Common::Security
