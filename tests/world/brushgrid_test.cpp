/*
 * Moves a small grid over a row of blocks and shoots rays at them, to see which blocks the grid
 * knows. Adding a record is not enough: its brushes can be hit only after UpdateCenter, and only
 * while they lie in the cells around the centre.
 */
#include "shapes.h"
#include "world/collision/zocdbrushman.h"

#include <gtest/gtest.h>

using engine::vec3;
using namespace shapes;

namespace
{

/// A grid of 3 x 3 cells of 10 units, and blocks of one unit every 10 units along x.
class BrushGrid : public testing::Test
{
protected:
    BrushGrid()
    {
        grid.Init(10, 3, 3);
        for (int i = 0; i < 8; ++i)
        {
            const float x = static_cast<float>(i) * 10 + 5;
            blocks->AddConvexHullData(BoxHull({x, 0, 5}, {x + 1, 1, 6}));
        }
        blocks->Transform();
        grid.AddCollide(blocks);
    }

    // The ray starts at y = 5 and goes down 10, so a hit has to be on the block's top at y = 1
    // with an upward normal.
    bool Hits(int block)
    {
        vec3 position, normal;
        float fraction;
        const float x = static_cast<float>(block) * 10 + 5.5f;
        return grid.RayTrace({x, 5, 5.5f}, {0, -10, 0}, position, fraction, normal) && normal == vec3(0, 1, 0) &&
               std::abs(position.y - 1) < 1e-3f;
    }

    ZoCDBrushMan grid;
    engine::Ref<ZoCollide> blocks = engine::Make<ZoCollide>();
};

TEST_F(BrushGrid, KnowsWhatIsNearItsCentre)
{
    EXPECT_FALSE(Hits(0));
    EXPECT_FALSE(grid.AddCDBrush(blocks->GetCDBrush(0)));
    // The three cells around x = 15 span 0 to 30 and hold blocks 0 to 2.
    grid.UpdateCenter({15, 0, 5});
    EXPECT_TRUE(Hits(0) && Hits(1) && Hits(2));
    EXPECT_FALSE(Hits(3));
    grid.UpdateCenter({25, 0, 5});
    EXPECT_TRUE(Hits(1) && Hits(2) && Hits(3));
    EXPECT_FALSE(Hits(0));
}

TEST_F(BrushGrid, LetsRecordsGo)
{
    EXPECT_TRUE(grid.RemoveCollide(blocks));
    grid.UpdateCenter({15, 0, 5});
    EXPECT_FALSE(Hits(1));
    grid.AddCollide(blocks);
    grid.UpdateCenter({15, 0, 5});
    EXPECT_TRUE(Hits(1));
    grid.RemoveCollide(blocks);
    grid.UpdateCenter({45, 0, 5});
    for (int i = 0; i < 8; ++i)
        EXPECT_FALSE(Hits(i));
}

} // namespace
