/*
 * Checks how the editor lists the fields of a record and converts lists to text. The fields come
 * from Describe, while labels, flags and order come from entries made with Enter, and a derived
 * type also uses the entries of its base.
 */
#include "foundation/editing/zopropertyutil.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using Properties = ZoPropertyUtil;

namespace
{

struct Area : engine::Object
{
    float width = 0;
    std::string title;
    void Describe(engine::Fields& f) override
    {
        f("Width", width);
        f("Title", title);
    }
};
struct NpcArea : Area
{
    std::vector<std::int32_t> ids;
    std::int32_t count = 0; // without an entry
    void Describe(engine::Fields& f) override
    {
        Area::Describe(f);
        // Described a second time after the base has done so, yet listed only once.
        f("Width", width);
        f("Ids", ids);
        f("Count", count);
    }
};
// Initialised from top to bottom before the tests run, so the types are registered and entered by
// then.
const auto registered = engine::Register<NpcArea>("Test.NpcArea").Base<Area>();
const bool areaEntered = Properties::Enter<Area>({{"Title"}, {"Width", "宽"}});
const bool npcAreaEntered = Properties::Enter<NpcArea>({{"Ids", "", ZoEditorFieldTypes::ControlIdsType}});

TEST(PropertyUtil, ListsWhatARecordDescribes)
{
    NpcArea area;
    std::vector<std::string> names;
    for (const ZoProperty& property : Properties::GetProperties(area))
        names.push_back(property.name);
    // Entered fields come first in the order of their entries, those of the base leading, although
    // Describe names Width before Title. Count has no entry and comes last.
    EXPECT_THAT(names, ElementsAre("Title", "Width", "Ids", "Count"));
    EXPECT_EQ(*Properties::GetPropertyType(area, "Width"), typeid(float));
    EXPECT_EQ(Properties::GetZoArributeNameOnProperty(area, "Width"), "宽");
    // Without a label the field name stands in, while an unknown field gives an empty text.
    EXPECT_EQ(Properties::GetZoArributeNameOnProperty(area, "Title"), "Title");
    EXPECT_EQ(Properties::GetZoArributeNameOnProperty(area, "Height"), "");
    EXPECT_EQ(Properties::GetFieldFlag(area, "Ids"), ZoEditorFieldTypes::ControlIdsType);
    EXPECT_EQ(Properties::GetFieldFlag(area, "Width"), ZoEditorFieldTypes::Null);
    // Fixes the number of the enumerator, which an insertion before it would shift.
    EXPECT_EQ(static_cast<int>(ZoEditorFieldTypes::FlockProcessType), 66);
}

TEST(PropertyUtil, WritesAndReadsLists)
{
    EXPECT_EQ(Properties::ArrayToString(std::vector<std::int32_t>{1, 2, 3}), "1|2|3");
    EXPECT_EQ(Properties::ArrayToString(std::vector<float>{0.1f, 1e-5f}), "0.1|1E-05");
    EXPECT_EQ(Properties::ArrayToString(std::vector<float>()), "");
    EXPECT_THAT(Properties::StringToStringArray("a||b"), ElementsAre("a", "", "b"));
    // An empty text is an empty list, not a list with one empty part.
    EXPECT_THAT(Properties::StringToStringArray(""), ElementsAre());
    EXPECT_THAT(Properties::StringToArray<std::int32_t>("1|2"), ElementsAre(1, 2));
    // The bar at the end leaves an empty last part, which is not a number.
    EXPECT_ANY_THROW(Properties::StringToArray<std::int32_t>("1|"));
}

} // namespace
