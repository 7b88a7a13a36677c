/*
 * Checks a box that stores its bounds twice, as minimum and maximum and as centre and extents.
 * Changing one pair leaves the other stale until the matching Complete call.
 */
#include "world/geometry/aabb.h"

#include <gtest/gtest.h>

using engine::vec3;

namespace
{

TEST(AABB, KeepsThePairsApartUntilTheyAreCompleted)
{
    AABB box({0, 0, 0}, {1, 2, 3});
    box.AddVertex({4, 0, 0});
    EXPECT_EQ(box.Center(), vec3(0.5f, 1, 1.5f));
    box.Clear();
    EXPECT_EQ(box.Center(), vec3(0.5f, 1, 1.5f));
    // A cleared box is inside out, from 999999 down to -999999, so even this tolerance leaves its
    // minimum at 1, above the point.
    EXPECT_FALSE(box.IsPointIn(vec3(0), 999998));
    box.CompleteCenterExts();
    EXPECT_EQ(box.Center(), vec3(0));
    EXPECT_EQ(box.Extents(), vec3(-999999));
    box.Merge({{0, 0, 0}, {1, 2, 3}});
    EXPECT_EQ(box.Extents(), vec3(0.5f, 1, 1.5f));
    box.Center(vec3(10));
    // The containment test reads minimum and maximum, which still describe the old place.
    EXPECT_TRUE(box.IsPointIn(vec3(1)));
    box.CompleteMinsMaxs();
    EXPECT_FALSE(box.IsPointIn(vec3(1)));
}

TEST(AABB, CountsFacesAsInside)
{
    const AABB box({0, 0, 0}, {1, 1, 1});
    EXPECT_TRUE(box.IsPointIn({1, 0, 1}));
    EXPECT_FALSE(box.IsPointIn({1.5f, 0, 1}));
    EXPECT_TRUE(box.IsPointIn({1.5f, 0, 1}, 0.5f));
    EXPECT_TRUE(box.IsAABBIn(&box));
    const AABB wide({0, 0, 0}, {1, 1, 1.1f});
    EXPECT_FALSE(box.IsAABBIn(&wide));
    EXPECT_FALSE(box.IsAABBIn(nullptr));
}

} // namespace
