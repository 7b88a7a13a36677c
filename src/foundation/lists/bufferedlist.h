#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <iterator>
#include <stdexcept>
#include <vector>

/// A list that gives out its backing array, keeps it when cleared, and can copy itself into arrays that it uses again.
/// The slots behind the last element hold empty values. The client itself uses std::vector.
template <class T>
class BufferedList
{
public:
    static constexpr std::int32_t MinimumBufferSize = 32;
    static constexpr std::int32_t ApproximateBufferLevels = 17;

    /// Gives any slot of the backing array, also those behind the last element.
    T& operator[](std::int32_t index) { return mBuffer.at(static_cast<std::size_t>(index)); }
    const T& operator[](std::int32_t index) const { return mBuffer.at(static_cast<std::size_t>(index)); }
    std::int32_t Count() const { return static_cast<std::int32_t>(mSize); }

    void Add(T item)
    {
        Grow();
        mBuffer[mSize++] = std::move(item);
    }
    /// An index behind the end adds the element at the end.
    void Insert(std::int32_t index, T item)
    {
        if (index < 0)
            throw std::out_of_range("index");
        Grow();
        const auto place = mBuffer.begin() + std::min<std::ptrdiff_t>(index, Count());
        std::move_backward(place, mBuffer.begin() + Count(), mBuffer.begin() + Count() + 1);
        *place = std::move(item);
        ++mSize;
    }

    /// Finds the same object, not an equal one.
    std::int32_t IndexOf(const T& item) const
    {
        for (std::size_t i = 0; i < mSize; ++i)
            if (IsSame(mBuffer[i], item))
                return static_cast<std::int32_t>(i);
        return -1;
    }
    bool Contains(const T& item) const { return IndexOf(item) != -1; }
    bool Remove(const T& item)
    {
        const std::int32_t index = IndexOf(item);
        RemoveAt(index);
        return index != -1;
    }
    /// Nothing happens for an index outside the list.
    void RemoveAt(std::int32_t index)
    {
        if (index < 0 || index >= Count())
            return;
        std::move(mBuffer.begin() + index + 1, mBuffer.begin() + Count(), mBuffer.begin() + index);
        Shrink(mSize - 1);
    }
    /// Removes all elements that match, and gives their number.
    template <class Predicate>
    std::int32_t RemoveAll(Predicate matches)
    {
        const std::int32_t before = Count();
        const auto end = std::remove_if(mBuffer.begin(), mBuffer.begin() + before, matches);
        Shrink(static_cast<std::size_t>(end - mBuffer.begin()));
        return before - Count();
    }
    /// Removes the last element and gives it; an empty value for an empty list.
    T Pop()
    {
        if (mSize == 0)
            return T();
        T last = std::move(mBuffer[mSize - 1]);
        Shrink(mSize - 1);
        return last;
    }

    void Clear() { Shrink(0); }
    /// Clears the list, and frees the backing array too.
    void Release()
    {
        mBuffer = {};
        mSize = 0;
    }
    /// Makes room for so many elements, rounded up to a power of two.
    void MakeLargerThan(std::int32_t count)
    {
        const std::int32_t wanted = std::max({count, Count(), MinimumBufferSize});
        if (mBuffer.size() < static_cast<std::size_t>(wanted))
            mBuffer.resize(std::bit_ceil(static_cast<std::size_t>(wanted)));
    }
    /// Sorts by a comparison that gives less than, equal to or greater than 0. Equal elements keep their order.
    template <class Comparison>
    void Sort(Comparison compare)
    {
        std::stable_sort(mBuffer.begin(), mBuffer.begin() + Count(),
                         [&](const T& a, const T& b) { return compare(a, b) < 0; });
    }

    /// The backing array itself; null before the first element.
    std::vector<T>* ToArray() { return mBuffer.empty() ? nullptr : &mBuffer; }
    /// A copy in an array of the next power of two, which the next call uses again. Null for an empty list, and the
    /// backing array itself for more than 65536 elements.
    std::vector<T>* ToApproximateArray()
    {
        if (mSize == 0)
            return nullptr;
        const std::size_t level = std::max<std::size_t>(std::bit_width(mSize - 1), 1);
        if (level >= mApproximateBuffers.size())
            return ToArray();
        std::vector<T>& copy = mApproximateBuffers[level];
        copy.resize(std::size_t{1} << level);
        std::fill(std::copy_n(mBuffer.begin(), mSize, copy.begin()), copy.end(), T());
        return &copy;
    }

    /// Walks the list as it is at each step, so that the list may change meanwhile.
    class Iterator
    {
    public:
        explicit Iterator(const BufferedList& list) : mList(list) {}
        const T& operator*() const { return mList.mBuffer[mIndex]; }
        void operator++() { ++mIndex; }
        bool operator==(std::default_sentinel_t) const { return mIndex >= mList.mSize; }

    private:
        const BufferedList& mList;
        std::size_t mIndex = 0;
    };
    Iterator begin() const { return Iterator(*this); }
    std::default_sentinel_t end() const { return {}; }

private:
    static bool IsSame(const T& a, const T& b)
    {
        if constexpr (requires { a.Identity(); })
            return a.Identity() == b.Identity();
        else
            return a == b;
    }
    void Grow()
    {
        if (mSize == mBuffer.size())
            mBuffer.resize(std::max<std::size_t>(mSize * 2, MinimumBufferSize));
    }
    void Shrink(std::size_t size)
    {
        std::fill(mBuffer.begin() + static_cast<std::ptrdiff_t>(size), mBuffer.begin() + Count(), T());
        mSize = size;
    }

    std::vector<T> mBuffer;
    std::size_t mSize = 0;
    std::array<std::vector<T>, ApproximateBufferLevels> mApproximateBuffers;
};
