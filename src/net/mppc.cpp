/*
 * Turns bytes into blocks of literals and copies, and back, while both sides fill equal histories.
 * Compress gathers input in its history and codes the pending part in one go, finding copies
 * through the last place where a step began on the same byte. Decompress keeps undecoded input
 * between calls, reads it through a 64-bit window, writes into its own history and hands on what
 * is new there. Both return to position 0 only after a block that filled the history, since
 * otherwise an offset would reach different bytes on each side.
 */
#include "net/mppc.h"

#include "script/octetbytes.h"

#include <algorithm>
#include <bit>
#include <cstring>

namespace YELK::Common::Security
{

namespace
{

/// Writes codes one after the other, the highest bit first.
class BitWriter
{
public:
    explicit BitWriter(std::uint8_t* to) : mTo(to) {}

    // The value must fit in `bits`, or it would spoil the bits before it. At most 7 bits stay
    // pending afterwards; older ones above them are already written and do no harm.
    void Put(std::uint32_t value, int bits)
    {
        mWord = mWord << bits | value;
        mBits += bits;
        for (; mBits >= 8; mBits -= 8)
            *mTo++ = static_cast<std::uint8_t>(mWord >> (mBits - 8));
    }
    void PutLiteral(std::uint8_t byte)
    {
        if (byte < 0x80)
            Put(byte, 8);
        else
            Put(0x100u | (byte & 0x7Fu), 9);
    }
    // Each range starts where the one before it ends, so only the shortest form can hold 0, the
    // end code. Offset 100 becomes 1110 and then 36 in 8 bits.
    void PutOffset(int offset)
    {
        if (offset < 64)
            Put(0b1111u << 6 | static_cast<std::uint32_t>(offset), 10);
        else if (offset < 320)
            Put(0b1110u << 8 | static_cast<std::uint32_t>(offset - 64), 12);
        else
            Put(0b110u << 13 | static_cast<std::uint32_t>(offset - 320), 16);
    }
    // Length 10 has `bits` = 3 and becomes 110 and then 010, which is 10 - 8. The length must be
    // at least 3.
    void PutLength(int length)
    {
        if (length == 3)
            return Put(0, 1);
        const int bits = std::bit_width(static_cast<unsigned>(length)) - 1;
        Put((1u << bits) - 2, bits); // bits - 1 ones and a zero
        Put(static_cast<std::uint32_t>(length) - (1u << bits), bits);
    }
    std::uint8_t* EndBlock()
    {
        PutOffset(0);
        if (mBits > 0)
            Put(0, 8 - mBits);
        return mTo;
    }

private:
    std::uint8_t* mTo;
    std::uint64_t mWord = 0;
    int mBits = 0;
};

/// The next 57 bits or more of the data, the first one highest. That is enough for any copy, or for six literals.
using Window = std::uint64_t;
constexpr int LITERALS_IN_WINDOW = 6;

// Literals start with 0 or 10, copies and the end code with 11.
bool IsLiteral(Window window)
{
    return window < Window{0b11} << 62;
}

/// The length of the next literal: 8 bits, or 9 for a byte from 0x80 on.
std::size_t LiteralBits(Window window)
{
    return 8 + (window >> 63);
}

/// Takes a literal off the window. There is no branch, since nothing tells which length comes next.
std::uint8_t TakeLiteral(Window& window)
{
    // For a high byte the shift drops the leading 1, and the 0 after it takes the place of the
    // byte's top bit, which is then put back.
    const Window isHigh = window >> 63, rest = window << isHigh;
    window = rest << 8;
    return static_cast<std::uint8_t>(isHigh << 7 | rest >> 56);
}

struct Copy
{
    int offset; // 0: the end of the block
    int length; // 0: not a valid one
    int bits;
};

inline Copy ReadCopy(Window window)
{
    Copy copy;
    if (window >> 60 == 0b1111)
        copy = {static_cast<int>(window >> 54 & 0x3F), 0, 10};
    else if (window >> 60 == 0b1110)
        copy = {static_cast<int>(window >> 52 & 0xFF) + 64, 0, 12};
    else
        copy = {static_cast<int>(window >> 48 & 0x1FFF) + 320, 0, 16};
    // The end code has no length behind it, so the bits that follow must not be read as one.
    if (copy.offset == 0)
        return copy;

    window <<= copy.bits;
    const int ones = std::countl_one(window);
    if (ones == 0)
        return {copy.offset, 3, copy.bits + 1};
    // Eleven ones already stand for lengths from 4096 to 8191, and no copy within the history is
    // longer.
    if (ones >= 12)
        return {copy.offset, 0, copy.bits + 12};
    // With 110 010 there are two ones: 1 << 3 gives 8, the next three bits give 2, and the length
    // is 10 in 6 bits.
    const int length = 1 << (ones + 1) | static_cast<int>((window << (ones + 1)) >> (63 - ones));
    return {copy.offset, length, copy.bits + 2 * (ones + 1)};
}

/// Copies bytes from earlier output. It writes up to seven bytes too many, which the next codes replace.
inline void Repeat(std::uint8_t* to, int offset, int length)
{
    const std::uint8_t* from = to - offset;
    const std::uint8_t* const end = to + length;
    // Closer than 8 bytes, a block copy would read bytes that are not written yet. Offset 1 with
    // length 5 repeats the last byte five times.
    if (offset < 8)
        while (to < end)
            *to++ = *from++; // reads what it has just written
    for (; to < end; to += 8, from += 8)
        std::memcpy(to, from, 8);
}

} // namespace

void Compress::Update(Octets::View bytes, Octets& output)
{
    const auto take = [&](int size)
    {
        std::copy_n(bytes.begin(), size, mHistory.begin() + mPosition + mPending);
        bytes = bytes.subspan(static_cast<std::size_t>(size));
        mPending += size;
    };
    // With 8000 bytes coded and 100 pending, 92 more fill the history and force a block.
    // Afterwards there is always room for at least one byte.
    while (bytes.size() >= static_cast<std::size_t>(MPPC_HIST_LEN - mPosition - mPending))
    {
        take(MPPC_HIST_LEN - mPosition - mPending);
        CompressBlock(mPending, output);
        mPosition = 0;
    }
    take(static_cast<int>(bytes.size()));
}

void Compress::Final(Octets& bytes)
{
    Octets output(bytes.get_size());
    Update(bytes.Valid(), output);
    if (mPending > 0)
        CompressBlock(mPending, output);
    bytes.swap(output);
}

void Compress::CompressBlock(int size, Octets& output)
{
    std::array<std::uint8_t, MPPC_HIST_LEN * 9 / 8 + 16> block; // no code takes more than 9 bits a byte
    BitWriter writer(block.data());
    const int end = mPosition + size;
    const std::uint8_t* const last = mHistory.data() + end;
    int at = mPosition;
    while (end - at > 2)
    {
        const std::uint8_t* const here = mHistory.data() + at;
        // The entry may be left from before the history started again. One at or behind `at` is
        // refused; a smaller one points to bytes already replaced in this round, and the
        // comparison decides.
        const int earlier = std::exchange(mHash[*here], at);
        const std::uint8_t* const there = mHistory.data() + earlier;
        if (earlier >= at || std::memcmp(here, there, 3) != 0)
        {
            writer.PutLiteral(*here);
            ++at;
            continue;
        }
        // The match may run on into the bytes being coded. Six times "a" in a fresh history gives
        // one literal and a copy with offset 1 and length 5: 8 + 10 + 4 bits, and 32 with the end
        // code.
        const auto length = static_cast<int>(std::mismatch(here, last, there).first - here);
        writer.PutOffset(at - earlier);
        writer.PutLength(length);
        at += length;
    }
    for (; at < end; ++at)
        writer.PutLiteral(mHistory[static_cast<std::size_t>(at)]);
    const std::uint8_t* const blockEnd = writer.EndBlock();
    output.insert(output.get_size(), Octets::View(block.data(), blockEnd));
    mPosition = end;
    mPending = 0;
}

void Decompress::Update(Octets& bytes)
{
    if (mBad)
    {
        bytes.clear();
        return;
    }
    mRest.insert(mRest.end(), bytes.Valid().begin(), bytes.Valid().end());
    bytes.clear();
    const std::size_t size = mRest.size();
    mRest.resize(size + sizeof(Window)); // so that a whole window can be read anywhere
    const std::size_t at = Decode(static_cast<std::size_t>(mBit), size * 8, bytes);
    mRest.resize(size);
    // Drops whole decoded bytes only; `mBit` remembers how far the first remaining one is used.
    mRest.erase(mRest.begin(), mRest.begin() + static_cast<std::ptrdiff_t>(at / 8));
    mBit = static_cast<int>(at % 8);
}

std::size_t Decompress::Decode(std::size_t at, std::size_t end, Octets& output)
{
    const auto look = [rest = mRest.data(), &at] { return script::ReadBigEndian<Window>(rest + at / 8) << at % 8; };
    std::uint8_t* const history = mHistory.data();
    int position = mPosition;
    const auto deliver = [&]
    {
        output.insert(output.get_size(), Octets::View(history + mPosition, history + position));
        mPosition = position;
        return at;
    };
    while (true)
    {
        Window window = look();
        // Six literals take at most 54 bits and six places, so these two tests cover the whole
        // round.
        if (at + 8 * sizeof window <= end && position + LITERALS_IN_WINDOW <= MPPC_HIST_LEN) [[likely]]
        {
            // Far from both ends, literals need no checks.
            int count = 0;
#pragma GCC unroll 6
            for (; count < LITERALS_IN_WINDOW; ++count)
            {
                if (!IsLiteral(window))
                    break;
                at += LiteralBits(window);
                history[position++] = TakeLiteral(window);
            }
            if (count == LITERALS_IN_WINDOW)
                continue;
        }
        else if (IsLiteral(window))
        {
            // This is also the usual way out: at the end of the data the added zero bytes look
            // like a literal, which no longer fits.
            if (at + LiteralBits(window) > end)
                return deliver();
            mBad = position == MPPC_HIST_LEN;
            if (mBad)
                return deliver();
            at += LiteralBits(window);
            history[position++] = TakeLiteral(window);
            continue;
        }

        // Looks again, because the literals before it may have used up too much of the window for
        // a copy of up to 40 bits.
        const Copy copy = ReadCopy(look());
        if (at + static_cast<std::size_t>(copy.bits) > end)
            return deliver();
        at += static_cast<std::size_t>(copy.bits);
        if (copy.offset == 0)
        {
            // Skips the zero bits that fill up the block's last byte, as from bit 35 to bit 40.
            // The output has to be delivered before the position returns to 0.
            at = (at + 7) / 8 * 8;
            deliver();
            if (position == MPPC_HIST_LEN)
                mPosition = position = 0;
        }
        else if (copy.length == 0 || copy.offset > position || position + copy.length > MPPC_HIST_LEN)
        {
            mBad = true;
            return deliver();
        }
        else
        {
            Repeat(history + position, copy.offset, copy.length);
            position += copy.length;
        }
    }
}

} // namespace YELK::Common::Security
