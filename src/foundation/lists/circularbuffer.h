/*
 * Implements a ring over a vector that gets its full size in the constructor. Elements are
 * addressed by age, and Slot turns such an index into a place in the vector from mNext and mCount,
 * so these two must change together. Methods that change the content also raise mVersion, by which
 * a running iterator notices the change.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <span>
#include <stdexcept>
#include <vector>

/// Keeps the newest elements: adding to a full one drops the oldest. Index 0 is the oldest. The client itself uses
/// std::deque.
template <class T>
class CircularBuffer
{
public:
    explicit CircularBuffer(std::int32_t capacity)
    {
        // A capacity of 0 would make the modulo in Add and Slot divide by zero.
        if (capacity < 1)
            throw std::invalid_argument("Must be greater than zero: capacity");
        mBuffer.resize(static_cast<std::size_t>(capacity));
    }

    std::int32_t Capacity() const { return static_cast<std::int32_t>(mBuffer.size()); }
    std::int32_t Count() const { return mCount; }
    bool IsReadOnly() const { return false; }
    const T& operator[](std::int32_t index) const
    {
        // Checked against the count and not the capacity, so the empty slots can't be reached.
        Check(index, mCount);
        return At(index);
    }
    /// Inserts an element. It does not replace the one that is there.
    void Set(std::int32_t index, T item) { Insert(index, std::move(item)); }

    void Add(T item)
    {
        // In a full buffer mNext is the slot of the oldest element, which is overwritten here.
        // With capacity 3 and A, B, C, adding D replaces A in slot 0 and mNext becomes 1, so index
        // 0 now means B.
        mBuffer[static_cast<std::size_t>(mNext)] = std::move(item);
        mNext = (mNext + 1) % Capacity();
        mCount = std::min(mCount + 1, Capacity());
        ++mVersion;
    }
    /// Inserts an element. A full buffer loses its newest one.
    void Insert(std::int32_t index, T item)
    {
        Check(index, mCount + 1);
        // Inserting at the end of a full buffer is an Add and drops the oldest element, not the
        // newest.
        if (index == mCount)
            return Add(std::move(item));
        // Shifts from the newest end down, so that no element is overwritten before it has moved.
        // In a full buffer the newest is lost: A, B, C with X inserted at 1 becomes A, X, B.
        for (std::int32_t i = std::min(mCount, Capacity() - 1); i > index; --i)
            At(i) = std::move(At(i - 1));
        At(index) = std::move(item);
        if (mCount < Capacity())
        {
            // Both grow by one, so their difference, and with it the slot of the oldest element,
            // stays the same.
            ++mCount;
            mNext = (mNext + 1) % Capacity();
        }
        ++mVersion;
    }
    void RemoveAt(std::int32_t index)
    {
        Check(index, mCount);
        for (std::int32_t i = index; i < mCount - 1; ++i)
            At(i) = std::move(At(i + 1));
        // Empties the freed slot, so that it doesn't hold on to its old value. This must come
        // before the count drops, since At depends on it.
        At(mCount - 1) = T();
        --mCount;
        mNext = (mNext + Capacity() - 1) % Capacity();
        ++mVersion;
    }
    bool Remove(const T& item)
    {
        const std::int32_t index = IndexOf(item);
        if (index != -1)
            RemoveAt(index);
        return index != -1;
    }
    void Clear()
    {
        std::fill(mBuffer.begin(), mBuffer.end(), T());
        mCount = mNext = 0;
        ++mVersion;
    }

    std::int32_t IndexOf(const T& item) const
    {
        for (std::int32_t i = 0; i < mCount; ++i)
            if (At(i) == item)
                return i;
        return -1;
    }
    bool Contains(const T& item) const { return IndexOf(item) != -1; }
    void CopyTo(std::span<T> target, std::int32_t start) const
    {
        for (std::int32_t i = 0; i < mCount; ++i)
        {
            // Each place is checked just before it is written, so a target that is too short has
            // already received the first elements when this throws.
            Check(start + i, static_cast<std::int32_t>(target.size()));
            target[static_cast<std::size_t>(start + i)] = At(i);
        }
    }

    /// Walks from the oldest to the newest element. After a change the next step throws.
    class Iterator
    {
    public:
        explicit Iterator(const CircularBuffer& buffer) : mBuffer(buffer), mVersion(buffer.mVersion) {}
        const T& operator*() const { return mBuffer[mIndex]; }
        void operator++()
        {
            // A step that reaches the end doesn't throw, even after a change.
            if (++mIndex < mBuffer.mCount && mVersion != mBuffer.mVersion)
                throw std::logic_error("Collection changed");
        }
        bool operator==(std::default_sentinel_t) const { return mIndex >= mBuffer.mCount; }

    private:
        // The buffer is not copied and must outlive the iterator.
        const CircularBuffer& mBuffer;
        std::int64_t mVersion;
        std::int32_t mIndex = 0;
    };
    Iterator begin() const { return Iterator(*this); }
    std::default_sentinel_t end() const { return {}; }

private:
    static void Check(std::int32_t index, std::int32_t end)
    {
        if (index < 0 || index >= end)
            throw std::out_of_range("index");
    }
    std::size_t Slot(std::int32_t index) const
    {
        // mNext - mCount can be as low as minus the capacity; adding the capacity keeps the modulo
        // from giving a negative slot.
        return static_cast<std::size_t>((mNext - mCount + index + Capacity()) % Capacity());
    }
    T& At(std::int32_t index) { return mBuffer[Slot(index)]; }
    const T& At(std::int32_t index) const { return mBuffer[Slot(index)]; }

    std::vector<T> mBuffer;
    std::int32_t mNext = 0; // the slot of the next element
    std::int32_t mCount = 0;
    std::int64_t mVersion = 0;
};
