/*
 * Puts areas into a record map, lets the manager build its tree from them and asks which ones hold
 * a point. The manager answers through one result set and two callbacks, which the fixture turns
 * into a list of ids left and the last footstep id. ResetAreaTree has to follow a change of the
 * records before points are asked for. Random areas are also compared with a plain count over the
 * records.
 */
#include "engine/core/frame.h"
#include "engine/rendering/renderers/ribbonrenderer.h"
#include "scene/data/zoscndataarea.h"
#include "shapes.h"
#include "world/zoareasman.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <limits>

using engine::vec3;

namespace
{

class Areas : public testing::Test
{
protected:
    // Ids count up from 0 in the order of adding, which the expected lists rely on. The height
    // range reaches one radius above and below the position.
    engine::Ref<ZoScnDataArea> Add(AREA_TYPE type, const vec3& position, float radius)
    {
        auto area = engine::Make<ZoScnDataArea>();
        area->ID = static_cast<std::uint32_t>(records.size());
        area->RegionType = type;
        area->CurEvent = ZoScnAreaEvent::CreateEvent(type);
        area->CurEvent->Position(position);
        area->CurEvent->MinHeight(position.y - radius);
        area->CurEvent->MaxHeight(position.y + radius);
        area->CurEvent->Radius(radius);
        records[area->ID] = area;
        return area;
    }
    // Sorts, so that tests don't depend on the order of the callbacks, and empties the list, so
    // that the next call shows only what was left since.
    std::vector<std::uint32_t> Left()
    {
        std::ranges::sort(left);
        return std::exchange(left, {});
    }

    ZoAreasMan::Records records;
    std::vector<std::uint32_t> left;
    std::int32_t footStep = 0;
    // Declared last because it is built from the members above.
    ZoAreasMan areas{records, [this](ZoScnDataArea* area) { left.push_back(area->ID); },
                     [this](std::int32_t id) { footStep = id; }};
};

TEST_F(Areas, TellWhatHoldsAPoint)
{
    Add(AREA_TYPE::TYPE_SHADOW, {10, 1, 10}, 5);
    Add(AREA_TYPE::TYPE_AUDIO, {10, 1, 10}, 6);
    Add(AREA_TYPE::TYPE_AUDIO, {12, 1, 10}, 6);
    auto water = Add(AREA_TYPE::TYPE_WATER, {30, 2, 10}, 5);
    engine::Cast<ZoSAEWater>(water->CurEvent)->EffectPath = "splash";
    areas.ResetAreaTree();

    // A reference to the manager's own set: the second query below refills it, and the later
    // checks read the new answer through it.
    const AreaTraceInfoSet& found = areas.IsPointInArea({10, 1, 10});
    EXPECT_TRUE(found.ShadowOrWater.IsInArea(0));
    EXPECT_FALSE(found.ShadowOrWater.IsInArea(1));
    EXPECT_EQ(found.Audios.size(), 2u);
    // The water was never entered, yet the first query reports it as left once.
    EXPECT_EQ(Left(), std::vector<std::uint32_t>{3});

    areas.IsPointInArea({30, 2, 10});
    // The types are bits: water is type 1 and sets 1 << 1 = 2, and the shadow's bit 0 is gone. The
    // water height is the y of the position, not the top of the range at 7.
    EXPECT_EQ(found.ShadowOrWater.RegionTypes, 2u);
    EXPECT_EQ(found.ShadowOrWater.WaterHeight, 2);
    EXPECT_EQ(found.ShadowOrWater.EffectPath(), "splash");
    EXPECT_TRUE(found.Audios.empty());
    EXPECT_EQ(Left(), (std::vector<std::uint32_t>{0, 1, 2}));
}

TEST_F(Areas, NeedNoHeights)
{
    auto pond = Add(AREA_TYPE::TYPE_WATER, {30, 1, 10}, 5);
    pond->CurEvent->MinHeight(0);
    pond->CurEvent->MaxHeight(0);
    areas.ResetAreaTree();
    // A range from 0 to 0 means no limit; taken literally, it would shut out y = 1.
    EXPECT_TRUE(areas.IsPointInArea({30, 1, 10}).ShadowOrWater.IsIn);
}

TEST_F(Areas, AreLeftHoweverOneGoes)
{
    auto hall = Add(AREA_TYPE::TYPE_AUDIO, {10, 1, 10}, 5);
    hall->CurEvent->ActSpecialSoundId = 7;
    areas.ResetAreaTree();
    areas.IsPointInArea({10, 1, 10});
    EXPECT_EQ(footStep, 7);
    areas.IsPointInArea({10000, 1, 10}); // far outside of everything
    EXPECT_EQ(footStep, 0);
    EXPECT_EQ(Left(), std::vector<std::uint32_t>{0});
    areas.IsPointInArea({10000, 1, 10});
    EXPECT_TRUE(Left().empty());

    areas.IsPointInArea({10, 1, 10});
    records.clear(); // another data set without areas
    areas.ResetAreaTree();
    EXPECT_TRUE(areas.IsPointInArea({10, 1, 10}).Audios.empty());
    EXPECT_EQ(footStep, 0);
    // The area has gone from the records, but it was entered before and still has to be reported
    // as left.
    EXPECT_EQ(Left(), std::vector<std::uint32_t>{0});
}

TEST_F(Areas, AreFoundAsIfEachWereAsked)
{
    shapes::Dice dice(2);
    for (int i = 0; i < 400; ++i)
        Add(AREA_TYPE::TYPE_AUDIO, dice.Vector({-200, 0, -200}, {200, 5, 200}), dice.Number(1, 30));
    // A position that isn't finite must not upset the building of the tree for the other areas.
    Add(AREA_TYPE::TYPE_AUDIO, vec3(std::numeric_limits<float>::infinity()), 5);
    for (int i = 0; i < 20; ++i) // too many for any leaf
        Add(AREA_TYPE::TYPE_AUDIO, {50, 0, 50}, 1e30f);
    areas.ResetAreaTree();
    for (int i = 0; i < 300; ++i)
    {
        // The points reach 50 units beyond the area centres, so that some lie where few or no
        // areas are.
        const vec3 point = dice.Vector({-250, -5, -250}, {250, 10, 250});
        const auto expected = std::ranges::count_if(
            records, [&](const auto& record)
            { return engine::Cast<ZoScnDataArea>(record.second)->IsPointIn(point.x, point.y, point.z); });
        ASSERT_EQ(areas.IsPointInArea(point).Audios.size(), static_cast<std::size_t>(expected)) << i;
    }
}

TEST_F(Areas, ShowTheirOutline)
{
    auto pond = Add(AREA_TYPE::TYPE_WATER, {0, 2, 0}, 5);
    pond->CurEvent->LstPoints({{1, 2}, {3, 4}, {5, 0}});
    pond->DebugRender(true);
    areas.Update();
    const auto lines = engine::Node::FindAllInWorld<engine::LineRenderer>();
    ASSERT_EQ(lines.size(), 1u);
    // The points of the outline are x and z; the line is drawn half a unit above the position's y
    // of 2.
    EXPECT_EQ(lines[0]->Points(), (std::vector<vec3>{{1, 2.5f, 2}, {3, 2.5f, 4}, {5, 2.5f, 0}}));
    pond->DebugRender(false);
    engine::Frame::Run();
    EXPECT_TRUE(engine::Node::FindAllInWorld<engine::LineRenderer>().empty());
}

} // namespace
