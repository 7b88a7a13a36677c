#pragma once

#include "net/octets/octets.h"

#include <array>

/// The compression between the server and its clients: the codes of MPPC (RFC 2118) as one endless stream of blocks.
/// Each block ends with an end code and zero bits up to the next byte. The history of 8192 bytes carries over from
/// block to block, and starts over after a block that filled it.
namespace YELK::Common::Security
{

constexpr int MPPC_HIST_LEN = 8192;

class Compress
{
public:
    /// Adds bytes. Blocks are put behind the output only when the history is full.
    void Update(Octets::View bytes, Octets& output);
    /// Replaces the bytes by their blocks, with all that was still pending.
    void Final(Octets& bytes);

private:
    void CompressBlock(int size, Octets& output);

    std::array<std::uint8_t, MPPC_HIST_LEN> mHistory{};
    std::array<int, 256> mHash{}; // by byte: where a step last started on it
    int mPosition = 0;            // in the history, of the pending bytes
    int mPending = 0;
};

class Decompress
{
public:
    /// Replaces the bytes by what can be decoded with them. A code that is cut off waits for the next call.
    void Update(Octets& bytes);
    /// The peer sent what no compressor writes. What came before it was delivered, nothing after it is.
    bool IsBad() const { return mBad; }

private:
    /// From one bit of the rest to another; returns the first that is not decoded.
    std::size_t Decode(std::size_t at, std::size_t end, Octets& output);

    static constexpr int SPARE = 8; // copies are made in steps of eight bytes

    std::array<std::uint8_t, MPPC_HIST_LEN + SPARE> mHistory{};
    int mPosition = 0;
    Octets::Bytes mRest; // what is not decoded yet
    int mBit = 0;        // in its first byte
    bool mBad = false;
};

} // namespace YELK::Common::Security
