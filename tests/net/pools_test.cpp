/*
 * Checks which capacity a requested stream is sorted under, and when released streams and protocol
 * records come back from their pools. Comparing references shows whether an object is reused, and
 * the holder count shows whether a pool kept one. The pools are reached through static calls, so a
 * stream left by one test can be handed out in the next that asks for the same capacity.
 */
#include "net/octets/octetsstreampool.h"

#include <gtest/gtest.h>

#include <thread>

namespace
{

using namespace YELK::Common;

TEST(OctetsStreamPool, ChoosesTheClassWithTheHeader)
{
    // Type 5 counts as one byte, so 127 + 1 just fills 128 while 128 + 1 needs 256.
    const std::tuple<std::uint32_t, int, int> cases[] = {
        {97, 1, 128}, {97, 200, 256}, {5, 127, 128}, {5, 128, 256}, {0x20000000, 0, 128}};
    for (const auto& [type, size, expected] : cases)
        EXPECT_EQ(OctetsStreamPool::GetOctetsStreamLength(type, size), expected) << type << " " << size;
}

TEST(OctetsStreamPool, GivesAStreamBackOnceAndFromItsStart)
{
    const engine::Ref<OctetsStream> stream = OctetsStreamPool::Get(5, 1000);
    EXPECT_EQ(stream->get_capacity(), 128); // a new one, whatever the class
    // Growing to 1024 puts the stream in the class that a request for 1000 looks in.
    stream->reserve(1024).resize(10);
    stream->set_position(7);
    // Begin marks position 7, and the Rollback below must not return there once the stream was
    // reused.
    stream->Begin();
    OctetsStreamPool::Release(stream);
    // The second release must not add a second entry, or two callers would share one stream.
    OctetsStreamPool::Release(stream);

    EXPECT_EQ(OctetsStreamPool::Get(5, 1000), stream);
    EXPECT_EQ(stream->get_size(), 0);
    EXPECT_EQ(stream->position(), 0);
    EXPECT_EQ(stream->Rollback().position(), 0);
    EXPECT_NE(OctetsStreamPool::Get(5, 1000), stream);
}

TEST(OctetsStreamPool, KeepsOnlyWhatFits)
{
    const engine::Ref<OctetsStream> grown = OctetsStreamPool::Get(5, 1);
    grown->reserve(1 << 20); // no class of that size exists
    OctetsStreamPool::Release(grown);
    EXPECT_EQ(grown->Holders(), 1);

    const auto own = engine::Make<OctetsStream>();
    OctetsStreamPool::Release(own);
    EXPECT_EQ(own->Holders(), 1);
}

TEST(OctetsStreamPool, GivesAStreamToOneThreadAtATime)
{
    const auto use = [](int mark)
    {
        for (int round = 0; round < 100000; ++round)
        {
            const engine::Ref<OctetsStream> stream = OctetsStreamPool::Get(5, 1);
            // Another thread writing to the same stream would show here as a foreign mark.
            ASSERT_EQ(stream->marshal(mark).unmarshal_int(), mark);
            OctetsStreamPool::Release(stream);
        }
    };
    const std::jthread first(use, 1), second(use, 2), third(use, 3);
}

TEST(ProtocolDataPool, ReturnsTheStreamToo)
{
    const engine::Ref<ProtocolData> record = ProtocolDataPool::Get();
    const engine::Ref<OctetsStream> stream = OctetsStreamPool::Get(5, 1);
    record->prtclID = 5;
    record->prtclStream = stream;
    // Releasing a record empties it and passes its stream on to the stream pool.
    ProtocolDataPool::Release(record);
    EXPECT_EQ(record->prtclID, 0u);
    EXPECT_FALSE(record->prtclStream);
    EXPECT_EQ(OctetsStreamPool::Get(5, 1), stream);
}

} // namespace
