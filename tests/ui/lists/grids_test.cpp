/*
 * Fills grids with plain sprites, asks for a layout and compares the places of the children.
 * NewGrid makes one cell for each height it is given, and PlacesIn reads every child in order,
 * hidden ones too, so an index means the same cell throughout a test. Some layouts happen at once
 * and others wait for a frame or for the node to become active, so it matters where a test runs
 * its frames.
 */
#include "input/touchstage.h"

#include "ui/anim/tweens/valuetweens.h"
#include "ui/lists/grids/dlggrid.h"
#include "ui/lists/grids/dlggridcircle.h"
#include "ui/lists/grids/dlggridfitcontent.h"

namespace
{

struct Grids : TouchStage
{
    using Places = std::vector<vec2>;

    /// With a cell of 100 units' width for each height.
    template <class Grid>
    Grid* NewGrid(const std::vector<int>& heights)
    {
        const Ref<engine::Node> node = engine::Node::New("Grid");
        node->Parent(panel->GetNode(), false);
        Grid* const grid = node->Add<Grid>();
        for (const int height : heights)
            Sprite("plain", grid)->SetDimensions(100, height);
        return grid;
    }
    static Places PlacesIn(const DlgGridBase* grid)
    {
        Places places;
        // Rounding to thousandths allows exact comparison. Adding zero turns -0 into 0, which
        // compares equal anyway but prints differently.
        for (const auto& child : grid->GetNode()->Children())
            places.push_back(glm::round(vec2(child->GetTransform().LocalPosition()) * 1000.0f) / 1000.0f + 0.0f);
        return places;
    }
};

TEST_F(Grids, PlaceCellsByTheirSettings)
{
    using Pivot = engine::UIWidget::Pivot;
    const auto vertical = [](DlgGrid& grid) { grid.arrangement = DlgGrid::Arrangement::Vertical; };
    const std::pair<std::function<void(DlgGrid&)>, Places> cases[] = {
        {[](DlgGrid&) {}, {{0, 0}, {0, -50}, {0, -100}, {100, 0}}},
        {[&](DlgGrid& g) { vertical(g), g.pivot = Pivot::Center; },
         {{-100, 50}, {0, 50}, {100, 50}, {-100, 0}, {0, 0}, {100, 0}, {-100, -50}}},
        {[&](DlgGrid& g) { vertical(g), g.maxPerLine = 0; }, {{0, 0}, {100, 0}, {200, 0}, {300, 0}}},
        {[&](DlgGrid& g) { vertical(g), g.maxPerLine = 1, g.pivot = Pivot::BottomLeft; }, {{0, 100}, {0, 50}, {0, 0}}},
        {[](DlgGrid& g) {
             // Every second line is shifted, here the cells at 100 and 300, which become (101,2)
             // and (301,2).
             g.maxPerLine = 1, g.evenlineOffset = {1, 2};
         },
         {{0, 0}, {101, 2}, {200, 0}, {301, 2}}},
        {[](DlgGrid& g) {
             // The x part grows with the place in the line and the y part with the line. The
             // second cell of the second line is thus (100 + 3, -50 + 7).
             g.maxPerLine = 2, g.lineOffset = {3, 7};
         },
         {{0, 0}, {3, -50}, {100, 7}, {103, -43}}},
        {[](DlgGrid& g) { g.maxPerLine = 2, g.centerAlign = true; }, {{-50, 25}, {-50, -25}, {50, 25}}},
        {[](DlgGrid& g) { g.maxPerLine = 1, g.directToLeft = true, g.pivot = Pivot::TopRight; },
         {{-100, 0}, {-200, 0}}},
    };
    for (const auto& [change, places] : cases)
    {
        DlgGrid* const grid = NewGrid<DlgGrid>(std::vector(places.size(), 50));
        // These are common defaults, set first so that a case can override them.
        grid->cellWidth = 100, grid->cellHeight = 50, grid->maxPerLine = 3;
        change(*grid);
        grid->TryReposition();
        EXPECT_EQ(PlacesIn(grid), places) << &places - &cases[0].second;
    }
}

TEST_F(Grids, MeasureTheirCellsAndSkipHiddenOnes)
{
    DlgGrid* const grid = NewGrid<DlgGrid>({9, 9, 9, 9, 9, 9});
    grid->arrangement = DlgGrid::Arrangement::Vertical;
    grid->cellWidth = 100, grid->cellHeight = 50, grid->maxPerLine = 2;
    // There is no size to report before the first layout.
    EXPECT_EQ(grid->GetViewWidth(), -INFINITY);
    grid->GetNode()->Child(1)->Activate(false);
    grid->Reposition();
    EXPECT_EQ(PlacesIn(grid)[2], vec2(100, 0));
    // With two cells in a line, index 4 is the first place of the third line.
    EXPECT_EQ(grid->GetNextPos(4), engine::vec3(0, -100, 4));
    // Five visible cells fill three lines of two, which makes 2 * 100 by 3 * 50.
    EXPECT_EQ(vec2(grid->GetViewWidth(), grid->GetViewHeight()), vec2(200, 150));
    EXPECT_EQ(grid->GetViewCenterPosition(), vec2(50, -50));

    // The first cell moves to the seventh place, which begins the fourth line.
    grid->ResetChildPositions(7);
    EXPECT_EQ(PlacesIn(grid)[0], vec2(0, -150));
    EXPECT_FALSE(grid->RemoveChild(&grid->GetNode()->Child(1)->GetTransform()));
    EXPECT_TRUE(grid->RemoveChild(grid->GetChild(0)));
    // The removed cell stays a child of the node, so index 2 is still the same cell, now the first
    // in the layout.
    EXPECT_EQ(PlacesIn(grid)[2], vec2(0, 0));
}

TEST_F(Grids, LayOutOnlyWhenAskedAndAsSoonAsTheyAreActive)
{
    DlgGrid* const grid = NewGrid<DlgGrid>({9, 9});
    int layouts = 0;
    grid->onReposition = [&] { ++layouts; };
    grid->repositionNow(true); // dropped by the start
    Frames(2);
    EXPECT_EQ(layouts, 0);
    grid->repositionNow(true);
    Frames(3);
    EXPECT_EQ(layouts, 1);

    grid->GetNode()->Activate(false);
    // The request is kept while the node is inactive. Activating it lays out at once, and the
    // later frames must not repeat it.
    grid->TryReposition();
    EXPECT_EQ(layouts, 1);
    grid->GetNode()->Activate(true);
    EXPECT_EQ(layouts, 2);
    Frames(3);
    EXPECT_EQ(layouts, 2);
}

TEST_F(Grids, ACircleSpreadsAroundItsStartAngle)
{
    DlgGridCircle* const circle = NewGrid<DlgGridCircle>({9, 9, 9});
    circle->Reposition();
    // The places lie on a circle of radius 100 in steps of 30 degrees, with the middle cell
    // straight below the centre.
    EXPECT_EQ(PlacesIn(circle), (Places{{-50, -86.603f}, {0, -100}, {50, -86.603f}}));
    EXPECT_NEAR(circle->GetViewWidth(), 300, 0.01);
}

TEST_F(Grids, FitContentGivesEachCellItsRoomAndFollowsATween)
{
    DlgGridFitContent* const grid = NewGrid<DlgGridFitContent>({40, 60, 20});
    grid->arrangement = DlgGrid::Arrangement::Vertical;
    grid->maxPerLine = 1, grid->padding = {8, 5};
    grid->Reposition();
    // The grid has not had a frame yet, so its cells are still where they were made.
    EXPECT_EQ(PlacesIn(grid)[2], vec2(0, 0));
    Frames();
    // Neighbours are half of each height plus twice the padding apart: 20 + 30 + 10 = 60, then 30
    // + 10 + 10 = 50.
    EXPECT_EQ(PlacesIn(grid), (Places{{0, 5}, {0, -55}, {0, -105}}));
    EXPECT_NEAR(grid->GetViewHeight(), 140, 0.01);

    auto* const growth = grid->GetNode()->Child(2)->Add<TweenScaleForFitContent>();
    growth->to = {1, 2, 1}, growth->duration = 0.1f;
    Frames(10);
    // The last cell is now 40 high, so its distance grows from 50 to 60.
    EXPECT_EQ(PlacesIn(grid)[2], vec2(0, -115));

    grid->arrangement = DlgGrid::Arrangement::Horizontal;
    grid->Reposition();
    // The step is 100 + 2 * 8 = 116. The heights remain from the vertical layout.
    EXPECT_EQ(PlacesIn(grid), (Places{{8, 5}, {124, -55}, {240, -115}}));
}

TEST_F(Grids, MayKeepWithinTheirPanel)
{
    panel->clipping(engine::UIPanel::Clipping::SoftClip);
    panel->baseClipRegion({0, 0, 300, 600});
    auto* const grid = NewGrid<DlgGrid>({100, 100});
    grid->keepWithinPanel = true;
    grid->GetTransform().LocalPosition({400, -500, 0});
    grid->Reposition();
    // The cells' right edge is at 96 + 50 = 146, 4 units inside the clip region's edge at 150.
    EXPECT_LT(glm::distance(vec2(grid->GetTransform().LocalPosition()), vec2(96, -46)), 0.1)
        << "clear of the soft border";
}

} // namespace
