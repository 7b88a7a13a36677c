/*
 * Implements the byte buffer as a vector whose whole length is the capacity, with a separate count
 * of the valid bytes at its front. Changes check their range first, then make room, then move
 * bytes and set the count, so that a refused range leaves the buffer as it was. Growth goes
 * through one function that rounds the size up. Emptying goes through the virtual reset, which
 * lets a stream put back its read position as well.
 */
#include "net/octets/octets.h"

#include "diagnostics/zologman.h"
#include "net/octets/octetsstream.h"
#include "net/octets/octetsstreamle.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <iostream>
#include <stdexcept>

namespace YELK::Common
{

namespace
{

constexpr int SMALLEST_CAPACITY = 16;
constexpr int LARGEST_CAPACITY = 1 << 30;

/// A part of an array. It throws when the part lies outside of it.
Octets::View Part(Octets::View array, int pos, int size)
{
    // The sum is made in std::size_t, since two large ints could overflow.
    if (pos < 0 || size < 0 || static_cast<std::size_t>(pos) + static_cast<std::size_t>(size) > array.size())
        throw std::out_of_range("the range lies outside the buffer");
    return array.subspan(static_cast<std::size_t>(pos), static_cast<std::size_t>(size));
}

} // namespace

Octets::Octets(const void* address, int size)
{
    if (size < 0 || (!address && size > 0))
        throw std::out_of_range("no memory of that size");
    replace(View(static_cast<const std::uint8_t*>(address), static_cast<std::size_t>(size)));
}

Octets::Octets(Bytes&& array, int length)
{
    Part(array, 0, length);
    mBuffer = std::move(array);
    mCount = length;
}

// A size of 100 gives 128 bytes, and 0 or less gives 16. The limit is itself a power of two, so
// rounding up never passes it and the capacity fits an int.
Octets::Bytes Octets::roundup(int size)
{
    if (size > LARGEST_CAPACITY)
        throw std::length_error("a buffer cannot grow that large");
    return Bytes(std::bit_ceil(static_cast<std::size_t>(std::max(size, SMALLEST_CAPACITY))));
}

// Copies only the valid bytes, so the new size must not be below their count.
void Octets::Grow(int size)
{
    Bytes larger = roundup(size);
    std::copy_n(mBuffer.begin(), mCount, larger.begin());
    mBuffer.swap(larger);
}

void Octets::GrowTo(std::size_t size)
{
    // Larger sizes are cut to one above the limit, which roundup refuses. Cast directly,
    // 3000000000 would turn negative and give a buffer of 16 bytes.
    Grow(static_cast<int>(std::min<std::size_t>(size, LARGEST_CAPACITY + 1u)));
}

Octets& Octets::resize(int size)
{
    if (size < 0)
        throw std::out_of_range("a negative size");
    reserve(size);
    mCount = size;
    return *this;
}

Octets& Octets::replace(View array, int pos, int size)
{
    const View part = Part(array, pos, size);
    reserve(size); // never moves the storage when it is itself the source
    if (size > 0)
        std::memmove(mBuffer.data(), part.data(), part.size());
    // This also sets the count to 0, so the new count has to come after it.
    reset(false); // a stream reads from the start again
    mCount = size;
    return *this;
}

Octets& Octets::insert(int from, View array, int pos, int size)
{
    const View part = Part(array, pos, size);
    Part(Valid(), from, 0);
    if (size == 0)
        return *this;
    // The copy lies in other storage, so the second call does not come here again.
    if (part.data() >= mBuffer.data() && part.data() < mBuffer.data() + mBuffer.size())
        return insert(from, Bytes(part.begin(), part.end())); // its own bytes are about to move
    // Taken before Append raises the count. Inserting 2 bytes at 1 into 4 valid ones moves the 3
    // behind from 1 to 3.
    const int behind = mCount - from;
    Append(part.size());
    // Found only after Append, which may have moved the storage.
    std::uint8_t* gap = mBuffer.data() + from;
    std::memmove(gap + size, gap, static_cast<std::size_t>(behind));
    std::memcpy(gap, part.data(), part.size());
    return *this;
}

Octets& Octets::erase(int from, int to)
{
    if (from < 0 || from > to || to > mCount)
        throw std::out_of_range("the range lies outside the buffer");
    std::copy(mBuffer.begin() + to, mBuffer.begin() + mCount, mBuffer.begin() + from);
    mCount -= to - from;
    return *this;
}

// Exchanges only the storage and the count. The read position of a stream and `isFromPool` stay
// where they are.
void Octets::swap(Octets& other)
{
    mBuffer.swap(other.mBuffer);
    std::swap(mCount, other.mCount);
}

// The limit is the capacity, not the count, so a position behind the valid bytes can be read too.
std::uint8_t Octets::get_byte(int pos) const
{
    return Part(mBuffer, pos, 1).front();
}

void Octets::set_byte(int pos, std::uint8_t byte)
{
    Part(mBuffer, pos, 1);
    mBuffer[static_cast<std::size_t>(pos)] = byte;
}

// A read position equal to the count is allowed and gives the address just behind the last valid
// byte.
const void* Octets::get_buffer_ptr() const
{
    return Part(Valid(), get_position(), 0).data();
}

engine::Bytes Octets::Encode(std::string_view text, bool isSingle)
{
    return engine::Encode(text, isSingle ? engine::Encoding::LATIN1 : engine::Encoding::UTF16LE);
}

std::string Octets::Decode(View bytes, bool isSingle)
{
    std::string text =
        engine::Decode(std::as_bytes(bytes), isSingle ? engine::Encoding::LATIN1 : engine::Encoding::UTF16LE);
    // If there are only zeros, the search gives npos, and npos + 1 is 0, so the whole text goes.
    // Zeros between other characters stay.
    text.erase(text.find_last_not_of('\0') + 1);
    return text;
}

std::string Octets::get_string_single(int pos, int len) const
{
    return Decode(Part(mBuffer, pos, len), true);
}

std::string Octets::get_string_double(int pos, int len) const
{
    return Decode(Part(mBuffer, pos, len), false);
}

void Octets::SetString(const engine::Bytes& encoded)
{
    const View bytes = Raw(encoded);
    mBuffer.assign(bytes.begin(), bytes.end());
    reset(false); // a stream reads from the start again
    // The storage is now exactly as long as the text, not a power of two. The next growth rounds
    // it up again.
    mCount = get_capacity();
}

engine::Ref<Octets> Octets::wrap(Bytes&& array, int length)
{
    return engine::Make<Octets>(std::move(array), length);
}

engine::Ref<Octets> Octets::wrap(Bytes&& array)
{
    const int length = static_cast<int>(array.size());
    return wrap(std::move(array), length);
}

engine::Ref<Octets> Octets::wrap(std::string_view text, const std::string& encodingName)
{
    const engine::Bytes encoded = engine::Encode(text, encodingName);
    const View bytes = Raw(encoded);
    return wrap(Bytes(bytes.begin(), bytes.end()));
}

// The sign gives the order: {9} against {1, 1} is -1 by length, and {1, 5} against {1, 2} is 3 by
// the first unequal byte.
int Octets::CompareTo(const Octets& other) const
{
    if (mCount != other.mCount)
        return mCount - other.mCount;
    const auto [mine, its] = std::mismatch(mBuffer.begin(), mBuffer.begin() + mCount, other.mBuffer.begin());
    return mine == mBuffer.begin() + mCount ? 0 : *mine - *its;
}

int Octets::GetHashCode() const
{
    if (mBuffer.empty())
        return 0;
    // Unsigned, so that it wraps around without undefined behaviour. The bytes 1 and 2 give 32 and
    // then 32 * 31 + 2 = 994.
    std::uint32_t hash = 1;
    for (const std::uint8_t byte : Valid())
        hash = hash * 31 + byte;
    return static_cast<int>(hash);
}

engine::Ref<OctetsStream> Octets::unmarshal_OctetsStream()
{
    // On a stream the virtual call takes the next bytes with their length and moves the read
    // position; a plain buffer converts itself.
    return unmarshal_Octets()->to_OctetsStream();
}

engine::Ref<OctetsStreamLE> Octets::unmarshal_OctetsStreamLE()
{
    return unmarshal_Octets()->to_OctetsStreamLE();
}

engine::Ref<OctetsStream> Octets::to_OctetsStream() const
{
    return engine::Make<OctetsStream>(*this);
}

engine::Ref<OctetsStreamLE> Octets::to_OctetsStreamLE() const
{
    return engine::Make<OctetsStreamLE>(*this);
}

void Octets::main(const std::vector<std::string>&)
{
    Octets octets;
    octets.set_string_single("ddd");
    std::cout << octets.to_string_single() << "\n";
    // The buffer goes from "ddd" to "dddabc" and then to "0123dddabc", so the last line printed is
    // 10.
    octets.insert(octets.get_size(), *wrap("abc", "UTF-8")).insert(0, *wrap("0123", "UTF-8"));
    std::cout << octets.to_string_single() << "\n" << octets.get_size() << std::endl;
}

void Octets::dump() const
{
    std::string numbers;
    for (const std::uint8_t byte : Valid())
        numbers += std::to_string(byte) + " ";
    ZoLogMan::LogError(numbers);
}

} // namespace YELK::Common
