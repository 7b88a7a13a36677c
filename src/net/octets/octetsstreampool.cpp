/*
 * Hands out streams and protocol records and takes them back for another use. Big-endian streams
 * are kept in one pool for each power of two: Get rounds the frame's size up to find the pool, and
 * Release finds it from the capacity the stream has by then. isFromPool is set while a stream is
 * out and cleared on its return, so a second return does nothing. Little-endian streams and
 * records have a single pool each.
 */
#include "net/octets/octetsstreampool.h"

#include "diagnostics/zologman.h"
#include "net/octets/objectpool.h"
#include "script/hook.h"

#include <array>
#include <atomic>

namespace YELK::Common
{

namespace
{

constexpr int SMALLEST_CLASS = 128;

/// The pool for one capacity. It exists once somebody has asked for a stream of that capacity.
struct Class
{
    // Set by Get and not cleared again; Release and Dump pass over a class without it.
    std::atomic<bool> exists = false;
    ObjectPool<OctetsStream> pool;
};

// Kept for the whole run: the network's worker may outlive the statics.
std::array<Class, 31>& Classes()
{
    static auto& classes = *new std::array<Class, 31>;
    return classes;
}

/// The pool for a capacity, which may be any number: a script may have replaced GetOctetsStreamLength.
Class& ClassOf(int capacity)
{
    // The index is the capacity's logarithm rounded down: 128 has a bit width of 8 and gives 7,
    // and so does 200. Without the lower limit of 1, a capacity of 0 would give -1. The largest
    // int has 31 bits and gives 30, the last entry.
    return Classes()[std::bit_width(static_cast<unsigned>(std::max(capacity, 1))) - 1];
}

ObjectPool<OctetsStreamLE>& LittleEndianPool()
{
    static auto& pool = *new ObjectPool<OctetsStreamLE>;
    return pool;
}

ObjectPool<ProtocolData>& RecordPool()
{
    static auto& pool = *new ObjectPool<ProtocolData>;
    return pool;
}

} // namespace

int OctetsStreamPool::GetOctetsStreamLength(std::uint32_t type, int minSize)
{
    HOOK(type, minSize);
    std::uint8_t header[script::LARGEST_COMPACT];
    // With a type that takes one byte, a minSize of 127 makes 128 and stays there, while 128 makes
    // 129 and is rounded up to 256.
    const std::size_t size =
        static_cast<std::size_t>(std::max(minSize, 0)) + script::WriteCompactUnsigned(header, type);
    // 2^30 is the largest power of two that an int can hold.
    if (size > 1u << 30)
        throw std::length_error("a buffer cannot grow that large");
    return static_cast<int>(std::max<std::size_t>(std::bit_ceil(size), SMALLEST_CLASS));
}

engine::Ref<OctetsStream> OctetsStreamPool::Get(std::uint32_t type, int minSize)
{
    HOOK(type, minSize);
    Class& entry = ClassOf(GetOctetsStreamLength(type, minSize));
    entry.exists.store(true, std::memory_order_relaxed);
    engine::Ref<OctetsStream> stream = entry.pool.Get();
    stream->reset(false);
    stream->isFromPool = true;
    return stream;
}

void OctetsStreamPool::Release(engine::Ref<OctetsStream> stream)
{
    HOOK_VOID(stream);
    if (!stream || !stream->isFromPool)
        return;
    stream->isFromPool = false;
    const int capacity = stream->get_capacity();
    // A stream may have grown since Get. One that went from 128 to 512 is kept with the 512s if
    // such a stream was ever asked for, and otherwise dropped. A capacity of 0 has no single bit
    // and is dropped too.
    if (!std::has_single_bit(static_cast<unsigned>(capacity)) || !ClassOf(capacity).exists)
        return;
    stream->clear();
    ClassOf(capacity).pool.Release(std::move(stream));
}

void OctetsStreamPool::Dump()
{
    HOOK_VOID();
    std::string text = "----------OctetsStreamPoolInfo----------\n";
    std::int64_t bytes = 0;
    for (std::size_t i = 0; i < Classes().size(); ++i)
        if (const Class& entry = Classes()[i]; entry.exists)
        {
            const int count = entry.pool.Size();
            text += "size:" + std::to_string(1 << i) + "\tcount:" + std::to_string(count) + " \n";
            // Two buffers of the largest class already exceed an int, hence 64 bits.
            bytes += (std::int64_t{1} << i) * count;
        }
    ZoLogMan::LogError({text, "\n PoolMemorySize : ", bytes / 1024, "kb"});
}

engine::Ref<OctetsStreamLE> OctetsStreamLEPool::Get()
{
    HOOK();
    engine::Ref<OctetsStreamLE> stream = LittleEndianPool().Get();
    stream->reset(false);
    stream->isFromPool = true;
    return stream;
}

void OctetsStreamLEPool::Release(const engine::Ref<OctetsStreamLE>& stream)
{
    HOOK_VOID(stream);
    if (!stream || !stream->isFromPool)
        return;
    stream->isFromPool = false;
    stream->clear();
    LittleEndianPool().Release(stream);
}

engine::Ref<ProtocolData> ProtocolDataPool::Get()
{
    HOOK();
    return RecordPool().Get();
}

void ProtocolDataPool::Release(engine::Ref<ProtocolData> record)
{
    HOOK_VOID(record);
    if (!record)
        return;
    // A record without a stream may come back as well, since Release returns at once on null.
    OctetsStreamPool::Release(std::move(record->prtclStream));
    record->prtclID = 0;
    RecordPool().Release(std::move(record));
}

} // namespace YELK::Common
