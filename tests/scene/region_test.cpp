/*
 * Checks how a region gets through saving and loading when the client leaves its events to a
 * script hook. The fixture fills `region`, `Saved` turns it into client bytes, and the tests load
 * these into `loaded` with different hooks, damaged event types or the layouts of older versions.
 * The hook is a static member, so it is shared by all regions and has to be set before the load.
 */
#include "records.h"

#include "frame/zoengineroot.h"
#include "scene/data/events/gameplayevents.h"
#include "scene/data/zoscndataregion.h"

#include <gtest/gtest.h>

using engine::Make;
using namespace records;

namespace
{

/// Regions as the running client reads them.
class RegionFile : public testing::Test
{
protected:
    RegionFile()
    {
        ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_NO, false);
        region.ID = 3;
        region.DatSet = {0, 2};
        region.IsControlledBySequencer = true;
        region.LstEnterRegionEvent = {Make<ZoSRETask>(), Make<ZoSRETeleport>()};
        region.LstStayRegionEvent = {Make<ZoSREOpenClientLink>()};
    }
    ~RegionFile()
    {
        // The hook is static and would otherwise still be called in the next test.
        ZoScnDataRegion::luaLoadRegionEvent = nullptr;
        ZoEngineRoot::DestroyRoot();
    }

    Bytes Saved()
    {
        return Written([&](ZoBinaryFile* file) { EXPECT_TRUE(region.SaveClient(file)); });
    }

    ZoScnDataRegion region, loaded;
};

TEST_F(RegionFile, LeavesTheEventsToTheScripts)
{
    ZoScnDataRegion::luaLoadRegionEvent = [](std::uint32_t id, ZoBinaryFile* file, std::uint32_t version)
    {
        EXPECT_EQ(id, 3u);
        EXPECT_EQ(version, 23u);
        // The file stands at the start of the events when the hook is called: the first number is
        // the count of enter events, two in the fixture.
        EXPECT_EQ(file->ReadInt32(), 2);
        // A hook that returns true has to have read the events itself, here simply all that is
        // left.
        file->Reader()->ReadBytes(file->Reader()->Remaining());
        return true;
    };
    Reading file(Saved());
    ASSERT_TRUE(loaded.LoadClient(&file.file, 23));
    EXPECT_EQ(loaded.DatSet, region.DatSet);
    EXPECT_TRUE(loaded.IsControlledBySequencer);
    EXPECT_TRUE(loaded.LstEnterRegionEvent.empty());
}

TEST_F(RegionFile, FindsTheNextRegionAfterAFailedScript)
{
    // The plus turns the lambda into a plain function pointer, so that both entries of the list
    // have one type. The first script stops after the count, the second is no script at all.
    for (const auto script : {+[](std::uint32_t, ZoBinaryFile*file, std::uint32_t)
                              {
                                  file->ReadInt32();
                                  return false;
                              },
                              static_cast<bool (*)(std::uint32_t, ZoBinaryFile*, std::uint32_t)>(nullptr)})
    {
        ZoScnDataRegion::luaLoadRegionEvent = script;
        Reading file(Saved());
        ASSERT_TRUE(loaded.LoadClient(&file.file, 23));
        // The load itself has to get past the events, wherever the script stopped. Otherwise the
        // next region in a map file would be read from the wrong place.
        EXPECT_EQ(file.Left(), 0u);
        EXPECT_TRUE(loaded.LstEnterRegionEvent.empty());
    }
}

TEST_F(RegionFile, WithAnUnknownEventFails)
{
    // The values just below and just above the range of event types, 1 to 16.
    for (const int event : {0, 17})
    {
        ZoScnDataRegion empty;
        Bytes bytes = Written([&](ZoBinaryFile* file) { empty.SaveClient(file); });
        // An empty region ends with three counts of four bytes each. With the first set to 1, the
        // low byte of the next number, 8 from the end, is read as the type of that event.
        bytes[bytes.size() - 12] = std::byte{1}; // one enter event
        bytes[bytes.size() - 8] = static_cast<std::byte>(event);
        for (const bool isEditor : {false, true})
        {
            ZoEngineRoot::SetEditor(isEditor);
            Reading file(bytes);
            EXPECT_FALSE(loaded.LoadClient(&file.file, 23));
        }
    }
}

TEST_F(RegionFile, OfOlderVersions)
{
    const Bytes bytes = Written([&](ZoBinaryFile* file) { ZoScnDataRegion().Save(file); });
    const std::string newest = engine::Hex(bytes);
    // Two digits a byte, so 24 digits are the 12 bytes of three numbers.
    const std::string afterSets = newest.substr(24); // id, name and a count of none
    {
        Reading file(FromHex("0000000000000000"
                             "05000000" +
                             afterSets));
        ASSERT_TRUE(loaded.Load(&file.file, 12));
        // At version 12 the number is a single data set: 5 means set 5.
        EXPECT_EQ(loaded.DatSet, (std::vector<std::uint32_t>{5}));
    }
    {
        Reading file(FromHex("0000000000000000"
                             "05000000" +
                             afterSets));
        ASSERT_TRUE(loaded.LoadClient(&file.file, 16)); // without the cut-scene flag
        EXPECT_EQ(file.Left(), 0u);
        // At version 16 the same number is a mask: 5 is binary 101, so bits 0 and 2 give the sets
        // 0 and 2.
        EXPECT_EQ(loaded.DatSet, (std::vector<std::uint32_t>{0, 2}));
    }
    {
        // Eight digits fewer are four bytes, the last of the three event counts.
        Reading file(FromHex("0000000000000000"
                             "05000000" +
                             afterSets.substr(0, afterSets.size() - 8)));
        ASSERT_TRUE(loaded.Load(&file.file, 1)); // without events for those who stay
        EXPECT_EQ(file.Left(), 0u);
    }
}

} // namespace
