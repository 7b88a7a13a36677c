/*
 * Drives the scroll lists of the dialogs through their script interface and a simulated finger,
 * and checks where cells stand, what callbacks report and what is logged. A test shows one kind of
 * list, fills it, acts on it, steps some frames and then measures with Depth() or Scrolled(). The
 * numbers come from the geometry: cells are 100 long and the view 430, so n cells end at a scroll
 * of n * 100 - 430, the last one's middle is then at 380, and the middle of the view is at 215.
 * Several tests run the same steps over more than one list class, since these differ in how they
 * measure and reuse cells. The order of steps matters within a test, as later ones start from the
 * state that earlier ones left.
 */
#include "ui/lists/scroll/scrollgame.h"

#include "engine/widgets/controls/uidragdropitem.h"
#include "engine/widgets/controls/uislider.h"
#include "engine/widgets/sprites/uisprite.h"
#include "engine/widgets/text/uilabel.h"
#include "ui/lists/scroll/dlgcenterscrollview.h"

namespace
{

struct ScrollViews : ScrollGame
{
    /// A frame that is fitted around the cells.
    static inline const Json FRAMED = {{"_viewBackground", {{"_background", At("List/Back")}}},
                                       {"_autoDragArea", false}};
};

// Twenty cells make 2000, so the furthest scroll is 2000 - 430 = 1570. Cells up to 15 can reach
// the start edge, while a cell from 16 on would need 1600 or more and is shown by going to the
// end.
TEST_F(ScrollViews, ACellComesToTheStartEdgeUnlessItIsInTheLastPage)
{
    Show({.view = "DlgScrollView", .grid = "DlgGrid"});
    // Four cells take 400 of the 430, so there is nothing to scroll and no alignment to report.
    Lua("fill(4) told() list:ScrollToCell(3) assert(list:IsFitContent())"), Step(2);
    EXPECT_EQ(Heard(), "");
    EXPECT_FALSE(IsShown("Tail"));

    Lua("list:SetCellCount(20) list:UpdateView() told()");
    // The rows run one after the other, each from where the last one ended. Cell 17 lies at 1700
    // to 1800 and is in view from 1500, so nothing moves or is told; cell 19 is not, and the list
    // goes to 1570. The last row asks for an item past the end, which is logged once and leaves
    // the list at 785.
    const struct
    {
        const char *call, *heard;
        float scrolled;
    } steps[] = {{"ScrollToCell(15)", "aligned15", 1500},
                 {"ScrollToCell(17)", "", 1500},
                 {"ScrollToCell(19)", "aligned19", 1570},
                 {"ScrollToTop(false)", "aligned0", 0},
                 {"ScrollToCell(16, true)", "aligned19", 1570},
                 {"ScrollToTop(true) list:ScrollToCell(19, true)", "aligned0 selected0 aligned19", 1570},
                 {"ScrollToBottom(true) list:ScrollToCell(19, true)", "selected19", 1570},
                 {"ScrollToTop(true)", "aligned0 selected0", 0},
                 {"SetProgress(0.5)", "", 785},
                 {"SelectAndScrollToCell(20)", "", 785}};
    for (const auto& step : steps)
    {
        Lua(std::string("list:") + step.call), Step(80);
        EXPECT_EQ(Heard(), step.heard) << step.call;
        EXPECT_NEAR(Scrolled(), step.scrolled, 0.1) << step.call;
        EXPECT_NEAR(view->GetProgress(), step.scrolled / 1570, 1e-3) << step.call;
    }
    EXPECT_EQ(log.Count("nIndex >= mCellCount , index = 20"), 1);

    // At 0.95 the list stands at 1491.5, with 78.5 left below, for which the tip at the end does
    // not show.
    Lua("list:SetProgress(0.95)"), Step();
    EXPECT_TRUE(IsShown("Head") && !IsShown("Tail"));
    Lua("list:ClearCellList()"), Step(2);
    EXPECT_FALSE(IsShown("Head") || IsShown("Tail"));
    // Calls on a hidden list have to take effect by the time it is shown again.
    Lua("list:Hide() list:UpdateView() list:ScrollToCell(15) list:Show()"), Step(2);
    EXPECT_NEAR(Scrolled(), 1500, 0.1);
    Lua("list:Hide() list:SetProgress(0.5) list:Show()"), Step(2);
    EXPECT_NEAR(Scrolled(), 785, 0.1);
    // A view of 630 ends the list at 1370. Cell 13 lies at 1300 to 1400 and is cut by the edge, so
    // it does not count as visible, while cell 14 starts at 1400 and does. The index given here
    // scrolls but does not select.
    Lua("list:ResizeScrollView(vec2(100, 630), vec3(0, 0, 0), 19) assert(list.CurSelectIndex == -1)"), Step(2);
    Lua("assert(list:GetCell(14):IsVisibleInView() and not list:GetCell(13):IsVisibleInView())");
}

// With a scale of 0 in x and y the world corners of all widgets in the dialog fall together, so
// lengths taken from them would be 0. The list is filled in that state and has to stand right once
// the scale is back.
TEST_F(ScrollViews, AListThatIsFilledWhileItsDialogGrowsFromNothingStartsAtItsTop)
{
    Show({.view = "DlgFitContentScrollView", .grid = "DlgGridFitContent"});
    Lua("dialog.localScale = vec3(0, 0, 1) fill(12)"), Step(2);
    Lua("dialog.localScale = vec3(1, 1, 1)"), Step(2);
    EXPECT_NEAR(Scrolled(), 0, 0.1);
    EXPECT_NEAR(Depth(view->FindCell(11)), 1150, 3);

    // Here the script asks for the end while nothing has a size in the world: twelve cells end at
    // 1200 - 430 = 770.
    Lua("dialog.localScale = vec3(0, 0, 1) fill(12) list:ScrollToBottom(false)"), Step(2);
    Lua("dialog.localScale = vec3(1, 1, 1)"), Step(2);
    EXPECT_NEAR(Scrolled(), 770, 3) << "unless a script has scrolled it";
}

// The bar's size is the share of the content that is in view, 430 of 3000, though the dialog had
// no extent when the list was filled.
TEST_F(ScrollViews, ARecyclingListThatIsFilledWhileItsDialogGrowsFromNothingHasItsBar)
{
    Show({});
    Lua("dialog.localScale = vec3(0, 0, 1) fill(30)"), Step(2);
    Lua("dialog.localScale = vec3(1, 1, 1)"), Step(2);
    EXPECT_NEAR(view->GetNode()->Find("Bar")->Get<engine::UIScrollBar>()->barSize(), 430.0f / 3000, 1e-3f);
}

// The menu unfolds from a height of 0 in 0.2 s, and the fill comes in the same script call, before
// the first frame of it. Entry 20 starts at 2000, which is less than the end at 2570, so it can
// come to the start edge.
TEST_F(ScrollViews, AMenuThatDropsDownShowsItsSelectedEntry)
{
    Show({});
    Lua("menu = ZoDialog.ZoDlgStellet(dialog, 'List')"
        "menu:StartChangeScale(vec3(1, 0, 1), vec3(1, 1, 1), menu, 0.2, 0, true) fill(30, 20)");
    Step(30);
    EXPECT_NEAR(Scrolled(), 2000, 3);
}

// The cells go into a dialog of scale 0, and the dialog gets its size back without a frame in
// between. A change of scale that belongs to the press keeps a scale to go back to, which must be
// the cell's own local one and not one worked out from its parents.
TEST_F(ScrollViews, PooledCellsOfADialogThatGrowsFromNothingKeepTheirSizeAfterAPress)
{
    const Json shrinks = {{"_selectType", "ChangeScale"}, {"_target", At("List/View/Grid/Cell")}};
    Show({.view = "DlgScrollView",
          .grid = "DlgGrid",
          .fields = {{"UseResPool", true}},
          .cellFields = {{"ClickChanges", Json::array({shrinks})}}});
    Lua("dialog.localScale = vec3(0, 0, 1) fill(3) dialog.localScale = vec3(1, 1, 1)");
    Lua("list:Hide() list:Show()"); // which ends presses
    EXPECT_EQ(view->GetCell(1)->GetTransform().LocalScale(), engine::vec3(1));
}

// One cell object goes through four states: gray, not gray, put away by a count of 0, and taken
// again by a count of 1. The button is disabled anew by `create` each time and has to show it in
// the last state, whatever the object remembers of the first.
TEST_F(ScrollViews, ADisabledButtonIsGrayInAPooledCellThatWasGrayOnce)
{
    Show({.view = "DlgScrollView",
          .grid = "DlgGrid",
          .fields = {{"UseResPool", true}},
          .cellParts = {Part("Buy", Json::array({Of("UISprite"), Of("BoxCollider"), Of("DlgButton")}))}});
    Lua(R"(
        function create(cell)
            cell:SetGray(isOffline)
            ZoDialog.ZoDlgButton(cell, "Buy"):SetEnable(false, true)
        end
        isOffline = true fill(1)
        isOffline = false list:UpdateView()
        list:SetCellCount(0) list:UpdateView()
        list:SetCellCount(1) list:UpdateView())");
    EXPECT_TRUE(view->GetCell(0)->GetNode()->Find("Buy")->Get<engine::UISprite>()->IsGray());
}

// Two sources of gray meet on one sprite, the row's and the button's. `create` switches the button
// off first and then sets the row's gray, so taking the row's gray away on the second fill must
// leave that of the button.
TEST_F(ScrollViews, ADisabledOrLockedButtonStaysGrayWhenItsRowNoLongerIs)
{
    Show({.view = "DlgScrollView",
          .grid = "DlgGrid",
          .cellParts = {Part("Buy", Json::array({Of("UISprite"), Of("BoxCollider"), Of("DlgButton")}))}});
    for (const std::string off : {"SetEnable(false)", "LockClick(DlgButton.LockType.Gray)"})
    {
        Lua("function create(cell) ZoDialog.ZoDlgButton(cell, 'Buy'):" + off +
            " cell:SetGray(isSoldOut) end"
            " isSoldOut = true fill(1) isSoldOut = false list:UpdateView()");
        EXPECT_FALSE(view->GetCell(0)->IsGray());
        EXPECT_TRUE(view->GetCell(0)->GetNode()->Find("Buy")->Get<engine::UISprite>()->IsGray()) << off;
        // The next way of switching off then begins with a list without cells.
        Lua("list:ClearCellList()");
    }
}

// The finger comes down three frames after the fill, while the cells are still below their places
// on a slide of 200. Content that is measured by where the cells are at that moment would seem to
// have moved, and the release would shift the list to make up for it.
TEST_F(ScrollViews, ATapWhileTheCellsRiseLeavesTheListInPlace)
{
    Show({.view = "DlgScrollView", .grid = "DlgGrid", .slidesFrom = {0, -200, 0}});
    Lua("fill(3)"), Step(3);
    engine::InputFeed::FingerDown(0, engine::Screen::Size() / 2.0f), Step(3);
    engine::InputFeed::FingerUp(0), Step(100);
    EXPECT_NEAR(Scrolled(), 0, 0.1);
}

// The view is as long as one row, and the press halves the row at once. The list must not take the
// smaller row for shorter content and move to fit it, neither while the finger is down nor after
// it has gone.
TEST_F(ScrollViews, ATapOnARowThatShrinksUnderTheFingerLeavesTheListInPlace)
{
    const Json shrinks = {
        {"_selectType", "ChangeScale"}, {"_target", At("List/View/Grid/Cell")}, {"_selectedScale", {0.5, 0.5, 1}}};
    Show({.view = "DlgScrollView",
          .grid = "DlgGrid",
          .cellFields = {{"ClickChanges", Json::array({shrinks})}},
          .length = 100});
    Lua("fill(3)"), Step(3);
    engine::InputFeed::FingerDown(0, engine::Screen::Size() / 2.0f), Step(3);
    EXPECT_EQ(view->GetCell(0)->GetTransform().LocalScale().y, 0.5f);
    engine::InputFeed::FingerUp(0), Step(100);
    EXPECT_NEAR(Scrolled(), 0, 0.1);
}

// Opening, filling and restricting happen in one script call, so no frame has placed the cells or
// run their slide when the bounds are asked for.
TEST_F(ScrollViews, AListThatIsRestrictedBeforeItWasSeenStaysInPlace)
{
    Show({.view = "DlgScrollView", .grid = "DlgGrid", .slidesFrom = {0, -200, 0}});
    UI().CloseDialog("Lists", true), Step(2);
    Lua("dialog = open('Lists') list = wrapper(dialog, 'List') fill(3) list:RestrictWithinBounds(true)"), Step(30);
    // The first view went with its dialog; Reopen() is not used here, so the new one has to be
    // fetched by hand.
    view = DlgRoot::Instance().GetNode()->GetBelow<DlgScrollView>();
    EXPECT_NEAR(Scrolled(), 0, 0.1);
}

// A cell that is scaled to 0 or turned by 90 degrees about x has no height in the plane of the
// list. Heights have to be those of the finished cells nonetheless: five make 500 three frames
// into the growth.
TEST_F(ScrollViews, WhatHappensWhileTheCellsGrowInFindsThemInFullSize)
{
    Show({.view = "DlgFitContentScrollView",
          .grid = "DlgGridFitContent",
          .cellTweens = {
              Of("TweenScale", {{"tweenGroup", -1}, {"from", {0, 0, 1}}, {"duration", 0.2}, {"enabled", false}}),
              Of("TweenRotation", {{"tweenGroup", -1}, {"from", {90, 0, 0}}, {"duration", 0.2}, {"enabled", false}})}});
    // Each script causes a new measurement or a new start of the tweens. The first five rows are
    // checked, also after AddCell has made a sixth.
    for (const char* const script : {"list:UpdateView()", "list:AddCell()", "list:Hide() list:Show()"})
    {
        Lua("fill(5)"), Step(3);
        EXPECT_NEAR(view->GetViewHeight(), 500, 0.1);
        Lua(script), Step(100);
        for (int i = 0; i < 5; ++i)
            EXPECT_NEAR(Depth(view->GetCell(i)), 50 + i * 100, 0.1) << i << " after " << script;
    }
}

// Unlike a plain TweenScale, this tween is meant to count in the layout: the third cell starts
// higher and is pushed down to 250 as the two above it reach their full height.
TEST_F(ScrollViews, CellsMakeRoomForThoseThatPushThemAsTheyGrowIn)
{
    Show({.view = "DlgFitContentScrollView",
          .grid = "DlgGridFitContent",
          .cellTweens = {Of("TweenScaleForFitContent",
                            {{"tweenGroup", -1}, {"from", {1, 0, 1}}, {"duration", 0.2}, {"enabled", false}})}});
    Lua("fill(3)"), Step(5);
    EXPECT_LT(Depth(view->GetCell(2)), 200);
    Step(20);
    EXPECT_NEAR(Depth(view->GetCell(2)), 250, 0.1);
    // The cells are far from full height when one more comes and the list is sent to its start.
    // The first cell must end with its middle at 50, although the content has grown since.
    Lua("fill(12)"), Step(3), Lua("list:AddCell() list:SetProgress(0)"), Step(30);
    EXPECT_NEAR(Depth(view->GetCell(0)), 50, 0.1) << "the list begins where it did";
}

// The cell reaches from 50 above its middle to the end of what hangs in it. The text starts at the
// middle and becomes 300 high, and the part below goes 50 further, to -350; so the next cell has
// to be 400 away.
TEST_F(ScrollViews, CellsMakeRoomForATextThatComesOnceTheyHaveGrownIn)
{
    const Json text = At("List/View/Grid/Cell/Text");
    Show({.view = "DlgFitContentScrollView",
          .grid = "DlgGridFitContent",
          .cellParts = {Part("Text", Json::array({Of("UIWidget", {{"pivot", "Top"}})})),
                        Part("Below",
                             Json::array({Of("UIWidget", {{"topAnchor", {{"target", text}}},
                                                          {"bottomAnchor", {{"target", text}, {"absolute", -50}}}})}))},
          .cellTweens = {Of("TweenScaleForFitContent",
                            {{"tweenGroup", -1}, {"from", {1, 0, 1}}, {"duration", 0.2}, {"enabled", false}})}});
    // All cells get this one table as their script, and the end of the entry tween calls the
    // function in it. The height thus changes when the growth is over and no tween is left that
    // would cause a layout by itself.
    Lua(R"lua(
        local row = setmetatable({}, {__index = function() return function() end end})
        hotfix("ZoDlgObject.NewLuaTable", 3, function() return row end)
        function row._CS_OnDefaultTweenFinish() ZoDialog.ZoDlgWidget(list:GetCell(0), "Text").height = 300 end
        fill(3))lua");
    Step(30);
    EXPECT_NEAR(Depth(view->GetCell(1)) - Depth(view->GetCell(0)), 400, 0.1);
}

// A tween that a script starts on one row is not part of the cell's setup. Reposition() has to
// take the row as high as it is at that moment: the third cell is above 200 while row 1 is low,
// and at 250 when it has unfolded.
TEST_F(ScrollViews, CellsMakeRoomForOneThatItsScriptUnfolds)
{
    Show({.view = "DlgFitContentScrollView", .grid = "DlgGridFitContent"});
    Lua("fill(3)"), Step(3);
    Lua("row = list:GetCell(1) row:StartChangeScale(vec3(1, 0, 1), vec3(1, 1, 1), row, 0.2, 0, true)"), Step(4);
    Lua("list:Reposition()");
    EXPECT_LT(Depth(view->GetCell(2)), 200);
    Step(20), Lua("list:Reposition()");
    EXPECT_NEAR(Depth(view->GetCell(2)), 250, 0.1);
}

// The bar's tween sits on the cell beside the ones that move it. An update in the middle of the
// entry must not run this tween to its end to measure the cell, since the slider would then report
// a change and show full for a moment.
TEST_F(ScrollViews, ABarThatFillsAsItsCellEntersIsNotFullBefore)
{
    Show({.view = "DlgFitContentScrollView",
          .grid = "DlgGridFitContent",
          .cellTweens = {Of("UISlider"),
                         Of("TweenUISlider",
                            {{"tweenGroup", -1}, {"from", 0}, {"to", 1}, {"duration", 0.2}, {"enabled", false}})}});
    Lua("fill(3)"), Step(3);
    auto* const bar = view->GetCell(0)->GetNode()->Get<engine::UISlider>();
    int reports = 0;
    // Counts from here on, so that changes by the tween in the frames before do not matter; no
    // frame passes until the check.
    bar->onChange.Set([&] { ++reports; });
    Lua("list:UpdateViewOnly()");
    EXPECT_EQ(reports, 0);
    EXPECT_LT(bar->value(), 1);
}

// Two scale tweens in a row make the bounce: 0 to 1.2 in the first 0.2 s, then 1.2 to 1 after a
// delay of the same length. Both are on one cell, so a measurement that sets the full size has to
// put back what the running one had reached.
TEST_F(ScrollViews, CellsThatGrowInWithABounceDoSoWhileTheListIsMeasured)
{
    const auto grow = [](double from, double to, double delay)
    {
        Json fields = {{"tweenGroup", -1}, {"duration", 0.2}, {"delay", delay}, {"enabled", false}};
        fields["from"] = {from, from, 1}, fields["to"] = {to, to, 1};
        return Of("TweenScale", fields);
    };
    Show({.view = "DlgScrollView", .grid = "DlgGrid", .cellTweens = {grow(0, 1.2, 0), grow(1.2, 1, 0.2)}});
    Lua("fill(5)"), Step(5);
    const float size = view->GetCell(0)->GetTransform().LocalScale().y;
    Lua("list:UpdateViewOnly()");
    // Compared exactly, as no frame has passed. That the size is below 1 shows that the growth was
    // still under way.
    EXPECT_EQ(view->GetCell(0)->GetTransform().LocalScale().y, size);
    EXPECT_LT(size, 1);
}

TEST_F(ScrollViews, AChatThatMovesItsFirstLineToTheEndLeavesTheOthersPressed)
{
    Show({.view = "DlgFitContentScrollView", .grid = "DlgGridFitContent", .cellFields = {{"AvoidFastClick", false}}});
    // The name is taken when the cell is filled, so the notes tell which object was pressed even
    // if its index changes later.
    Lua(R"lua(function create(cell)
        local line = "line" .. cell.Index
        cell:SetOnClickCallback(function() note(line) end)
        cell:SetOnLongPressCallback(function() note("held " .. line) end)
    end
    fill(8))lua");
    Step(30), Heard();
    engine::InputFeed::FingerDown(0, engine::Screen::Size() / 2.0f), Step(2);
    Lua("list:MoveFirstCellToEnd()"), Step(100);
    engine::InputFeed::FingerUp(0), Step(2);
    EXPECT_EQ(Heard(), "held line2 line2");
}

// Runs once for each pair of a view class and the grid class it needs.
struct HiddenLists : ScrollGame, testing::WithParamInterface<std::pair<std::string, std::string>>
{
};
// The view's class name becomes the name of the case.
INSTANTIATE_TEST_SUITE_P(Kinds, HiddenLists,
                         testing::Values(std::pair("DlgScrollView", "DlgGrid"),
                                         std::pair("DlgRecycleScrollView", "DlgGridRecycle"),
                                         std::pair("DlgFitContentScrollView", "DlgGridFitContent"),
                                         std::pair("DlgRecycleFitContentScrollView", "DlgGridRecycleFitContent")),
                         [](const auto& info) { return info.param.first; });

// What is asked of a hidden list must give the same result as on a shown one, in the order in
// which it was asked. The number of cells grows through the steps, so each check looks at the last
// one of that moment, at 430 - 50 = 380.
TEST_P(HiddenLists, AreLaidOutAndScrolledLikeOthers)
{
    const auto& [kind, grid] = GetParam();
    const bool recycles = kind.find("Recycle") != kind.npos;
    // Both recycling kinds are driven through the same script class; the others have one of their
    // own name.
    Show({.view = kind, .grid = grid}, recycles ? "DlgRecycleScrollView" : "");
    const auto* const bar = view->GetNode()->Find("Bar")->Get<engine::UIScrollBar>();
    // Twelve cells and one more make 1300, so the last index is 12 and the bar shows 430 of 1300.
    Lua("fill(12) list:Hide() list:AddCell() list:ScrollToTop() list:ScrollToBottom() list:Show()"), Step(2);
    EXPECT_NEAR(Depth(view->FindCell(12)), 380, 3);
    EXPECT_NEAR(bar->barSize(), 430 / 1300.0, 0.01);
    Lua("list:AddCell() list:Hide() list:SetProgress(1) list:Show()"), Step(2);
    EXPECT_NEAR(Depth(view->FindCell(13)), 380, 3);

    // The pull takes the list 250 past its end. It is hidden with the finger down and the finger
    // leaves while it is hidden, so the release alone cannot be what brings it back.
    Pull(50, 5), Lua("list:Hide() list:Show() list:Hide()"), Lift(), Lua("list:Show()"), Step(60);
    EXPECT_NEAR(Depth(view->FindCell(13)), 380, 3) << "it was held past its end";
    for (const int frames : {7, 12}) // the second takes all cells out of view
        for (const bool isHeld : {false, true})
        {
            // Seven frames pull by 350 and twelve by 600, which is more than the view's length.
            // With `isHeld` the finger is still down when the cell is added and the scroll to the
            // end starts.
            Pull(50, frames), isHeld ? void() : Lift();
            Lua("list:AddCell() list:ScrollToBottom(true)"), Lift(), Step(60);
            // The logical count is used because recycling lists have fewer cell objects than
            // items.
            EXPECT_NEAR(Depth(view->FindCell(view->GetLogicCellCount() - 1)), 380, 3) << "it was past its end";
        }

    Lua("list:Hide() list:UpdateView(1) list:ClearCellList() list:Show()"), Step(2);
    EXPECT_EQ(view->GetCellCount(), 0) << "the update came before the clearing";
    // Going through a count of 0 leaves no old place behind: three cells fit, and the first has to
    // be at the start edge although the list is updated without being sent there.
    Lua("list:UpdateView() list:SetCellCount(0) list:UpdateView() list:SetCellCount(3) list:UpdateViewOnly()"), Step(2);
    EXPECT_NEAR(Depth(view->FindCell(0)), 50, 3) << "it was empty";
}

// A horizontal list, so scrolling on means a finger that goes left. The callbacks are checked with
// their order, as scripts may rely on the alignment being told before the end of the drag.
TEST_F(ScrollViews, ADragIsToldAndAligned)
{
    Show({.view = "DlgScrollView",
          .grid = "DlgGrid",
          .fields = {{"_scrollBarType", "NotDisplay"}},
          .isHorizontal = true});
    Lua(R"lua(fill(20) told()
        assert(list:GetLatestCenterIndex() == -1)
        for _, event in ipairs {"DragStarted", "DragFinished", "DraggedToStartPosition", "DraggedToEndPosition"} do
            list["SetOn" .. event .. "Callback"](list, function() note(event) end)
        end)lua");
    // A way of 270 ends nearest to cell 3, and the list moves on to 300. The way back of 400 goes
    // 100 past the start, which is told as such, and ends at 0.
    Drag(270);
    EXPECT_EQ(Heard(), "DragStarted aligned3 DragFinished");
    EXPECT_NEAR(Scrolled(), 300, 0.1);
    Drag(-400);
    EXPECT_EQ(Heard(), "DragStarted DraggedToStartPosition aligned0 DragFinished");
    // Without the drag effect there is no going past the end: a pull of 100 from there leaves the
    // list at 1570.
    Lua("list:SetProgress(1) list:EnableDragEffect(false)");
    Pull(20, 5);
    EXPECT_NEAR(Scrolled(), 1570, 0.1);
    Lift(), Lua("list:EnableDrag(false) told()"), Drag(-300);
    EXPECT_EQ(Heard(), "");

    // Without cells there, the background takes the finger.
    Lua("list:EnableDrag(true) list:GetCell(17):Hide() list:GetCell(18):Hide()"), Drag(-300);
    EXPECT_TRUE(HasHeard("DragStarted"));
    EXPECT_EQ(Complaints(), 0);
}

// A glide to a cell that is already in view must not add a movement or a report of its own, but
// must not stop the movement under way either.
TEST_F(ScrollViews, AGlidingListIsLedOnlyToWhatWouldGoOutOfView)
{
    Show({.view = "DlgScrollView", .grid = "DlgGrid"});
    // At the end, 15 further is out of bounds and springs back to 1570, with cell 18 in view. From
    // 1300 it is a small offset that aligns back to cell 13; cell 16 ends at 1700, before the
    // view's end at 1730.
    for (const auto& [first, item, scrolled] :
         {std::tuple(19, 18, 1570), {13, 16, 1300}}) // springs back, aligns itself
    {
        Lua("fill(20) list:ScrollToCell(" + std::to_string(first) + ")"), Step();
        // Twenty frames of holding still take the speed away, so that after the release nothing
        // but the spring or the alignment moves the list.
        Pull(15, 1), Step(20), Lift();
        EXPECT_GT(Scrolled(), scrolled + 5);
        Lua("told() list:ScrollToCell(" + std::to_string(item) + ", true)"), Step(80);
        EXPECT_EQ(Heard(), "");
        EXPECT_NEAR(Scrolled(), scrolled, 0.1);
    }
}

// The scripts of the rows stop all tweens as they are filled, the entry slide included, and play a
// group that the cell does not have. A slide that is cut off must not leave the row at some x
// between 300 and 0.
TEST_F(ScrollViews, RowsSlideInToTheirPlacesThoughScriptsStopTheirTweens)
{
    Show({.slidesFrom = Json{300, 0, 0}});
    Lua("function create(cell) cell:StopAllTween(false) cell:PlayTween(5, true, nil) end");
    for (const char* const script : {"list:UpdateView(0)", "dialog:StopAllTween(false) list:Hide() list:Show()"})
    {
        Lua("fill(4)"), Step(3), Lua(script), Step(60);
        for (const auto& cell : view->GetCellList())
            EXPECT_NEAR(cell->GetTransform().LocalPosition().x, 0, 0.1) << script;
    }
}

// Hiding 8 to 11 leaves eight rows, which end at 800 - 430 = 370. The objects of the hidden rows
// still exist, so the end has to be found from the rows that are shown.
TEST_F(ScrollViews, AFilteredListEndsAtItsLastShownRow)
{
    Show({.view = "DlgScrollView", .grid = "DlgGrid"});
    Lua("fill(12) for i = 8, 11 do list:GetCell(i):Hide() end list:Reposition()"), Drag(900);
    EXPECT_NEAR(Scrolled(), 370, 0.1);
    // Cell 9 is one of the hidden ones; asking for it leads to the end like the others.
    for (const char* const scroll : {"Bottom()", "Cell(7)", "Cell(9)"})
    {
        Lua("list:SetProgress(0) list:ScrollTo" + std::string(scroll));
        EXPECT_NEAR(Scrolled(), 370, 0.1) << scroll;
    }
    // Rows 0 and 1 are followed by 6 and 7, so row 7 starts at 300. A drag by 310 ends nearest to
    // it, and the callback tells the row's own index, not its place.
    Lua("fill(12) for i = 2, 5 do list:GetCell(i):Hide() end list:Reposition()"), Drag(310);
    EXPECT_TRUE(Heard().ends_with(" aligned7")) << "which is in the place that row 3 had";
    EXPECT_NEAR(Scrolled(), 300, 0.1);

    // Now the hidden and the shown rows change without a Reposition(), so row 19 is still at 1900
    // and the list has to reach 2000 - 430.
    Lua("fill(20) for i = 8, 19 do list:GetCell(i):Hide() end list:Reposition()");
    Lua("for i = 8, 19 do list:GetCell(i):Show() end for i = 2, 7 do list:GetCell(i):Hide() end"), Drag(2000);
    EXPECT_NEAR(Depth(view->GetCell(19)), 380, 0.1) << "without a layout the others stay in their places";
}

// Two of twelve rows stay and take 200 of the 430, so there is a single right place, 0. The list
// starts from the old end at 770, far from where the two rows now are.
TEST_F(ScrollViews, AListThatWasFilteredToAFewRowsScrollsBackToThem)
{
    Show({.view = "DlgScrollView", .grid = "DlgGrid"});
    for (const char* const scroll : {"Top()", "Top(true)", "Bottom()", "Cell(11, true)"})
    {
        Lua("fill(12) list:ScrollToBottom() for i = 0, 9 do list:GetCell(i):Hide() end list:Reposition()");
        Lua("list:ScrollTo" + std::string(scroll)), Step(100);
        EXPECT_NEAR(Scrolled(), 0, 0.1) << scroll;
    }
    // With 3 rows left the content fits and the goal is 0; with 5 it ends at 500 - 430 = 70.
    // Before the filter the list stood at 100 and at 300.
    for (const auto& [rows, scrolled] : {std::pair(3, 0), {5, 70}}) // of which the last one is in view
    {
        Lua("rows = " + std::to_string(rows) + " fill(12) list:ScrollToCell(rows - 2)");
        Lua("for i = rows, 11 do list:GetCell(i):Hide() end list:Reposition() list:ScrollToBottom()");
        EXPECT_NEAR(Scrolled(), scrolled, 0.1);
    }
}

// With no row shown there are no bounds to restrict the list to, and a touch in that state must
// not carry it away from its start. Four rows fit into the view and twelve do not, so both ways of
// coming back are covered.
TEST_F(ScrollViews, AListOfWhichNothingWasShownBeginsAtItsStartThoughItWasTouched)
{
    Show({.view = "DlgScrollView", .grid = "DlgGrid"});
    for (const int rows : {4, 12})
    {
        Lua("rows = " + std::to_string(rows) + " fill(rows) list:ScrollToBottom()");
        Lua("function all(act) for i = 0, rows - 1 do local cell = list:GetCell(i) cell[act](cell) end "
            "list:Reposition() end");
        // A pull by 0 is a touch without movement, which still runs what follows a release.
        Lua("all('Hide')"), Pull(0, 1), Lift(60), Lua("all('Show')");
        EXPECT_NEAR(Scrolled(), 0, 0.1);
    }
    // The recycling views use this part, the view here does not, so it is free to stand in. At 265
    // it is one place above the first cell's 165, and so it comes to the start edge at a scroll of
    // -100.
    engine::Node* const header = view->GetNode()->Find("Bound"); // the field of a search that finds nothing
    header->Parent(view->_scrollView->GetNode());
    header->GetTransform().LocalPosition({0, 265, 0});
    Lua("list:SetProgress(0) all('Hide')"), Pull(0, 1), Lift(60);
    EXPECT_NEAR(Scrolled(), -100, 0.1);
}

TEST_F(ScrollViews, AFilteredChatShowsItsLastLines)
{
    Show({.view = "DlgFitContentScrollView", .grid = "DlgGridFitContent"});
    for (const auto& [kind, scrolled] : {std::pair(2, 570), {5, 0}}) // 10 lines and 4
        for (const char* const scroll : {"Bottom()", "Bottom(true)", "Cell(19)"})
        {
            Lua("fill(20) list:ScrollToBottom()");
            Lua("for i = 0, 19 do if i % " + std::to_string(kind) + " > 0 then list:GetCell(i):Hide() end end");
            Lua("list:Reposition() list:ScrollTo" + std::string(scroll)), Step(100);
            EXPECT_NEAR(Scrolled(), scrolled, 3) << scroll;
        }
}

// Eight rounds replace two lines each, sixteen in all, so at the end none of the twelve first ones
// is left. The last twelve lines together are 600 long, and the newest is 60 high, which puts its
// middle at 430 - 30 when the list is at its end.
TEST_F(ScrollViews, AChatThatDropsItsOldestLinesEndsAtItsNewest)
{
    Show({.view = "DlgFitContentScrollView", .grid = "DlgGridFitContent"});
    for (const char* const withAnim : {"false", "true"})
    {
        Lua("fill(12) list:ScrollToBottom()");
        for (const int height : {30, 70, 50, 30, 90, 40, 30, 60}) // for lines of 100, and two at a time
        {
            Lua("for i = 1, 2 do list:RemoveCell(list:GetCell(0)) list:AddCell() end");
            for (const int line : {10, 11})
                view->GetCell(line)->GetNode()->Get<engine::UIWidget>()->height(height);
            // Three frames are less than a glide needs, so with the animation the next lines come
            // and the oldest go while the list is on its way, and its goal has to move with them.
            Lua(std::string("list:Reposition() list:ScrollToCell(11, ") + withAnim + ")"), Step(3);
        }
        Step(100);
        EXPECT_NEAR(Depth(view->GetCell(11)), 430 - 30, 3) << withAnim;
    }
}

// Rows go from the front, so those that stay move up while the list is at the old end. Nine rows
// end at 900 - 430 = 470 and three fit, which gives 0.
TEST_F(ScrollViews, AListThatHasLostRowsScrollsToItsLastOne)
{
    Show({.view = "DlgScrollView", .grid = "DlgGrid"});
    for (const char* const left : {"9", "3"})
    {
        Lua("fill(12) list:ScrollToBottom()");
        Lua(std::string("while list:GetCellCount() > ") + left + " do list:RemoveCell(list:GetCell(0)) end");
        Lua("list:ScrollToBottom()"), Step(2);
        EXPECT_NEAR(Scrolled(), *left == '9' ? 470 : 0, 0.1);
    }
}

// Three ways to lose the rows from 10 on: removed one by one, by a smaller count, or hidden. In
// each case the ten that stay end at 1000 - 430 = 570, while the list stood at 1570 or 785, and
// row 9 has to come down to 380 without a scroll from the script.
TEST_F(ScrollViews, AListWhoseRowsInViewGoOrAreHiddenShowsThoseThatAreLeft)
{
    const char* const ways[] = {"for i = 19, 10, -1 do list:RemoveCell(list:GetCell(i)) end",
                                "list:SetCellCount(10) list:UpdateViewOnly()",
                                "for i = 10, 19 do list:GetCell(i):Hide() end list:Reposition()"};
    for (const Kind& kind : {Kind{.view = "DlgScrollView", .grid = "DlgGrid"},
                             Kind{.view = "DlgFitContentScrollView", .grid = "DlgGridFitContent"}})
    {
        Show(kind);
        for (const std::string way : ways)
        {
            Lua("fill(20) list:ScrollToBottom() " + way), Step();
            EXPECT_NEAR(Depth(view->GetCell(9)), 380, 3) << way;
            // Half of 1570 is 785, still past the new end. The finger is down when the rows go,
            // and a list that waits for it has to correct itself after the release.
            Lua("fill(20) list:SetProgress(0.5)");
            engine::InputFeed::FingerDown(0, engine::Screen::Size() / 2.0f), Step();
            Lua(way), Step(2);
            engine::InputFeed::FingerUp(0), Step(2);
            EXPECT_NEAR(Depth(view->GetCell(9)), 380, 3) << way << " under a finger";
            // The dialog is at scale 0 when the rows go, so the correction cannot rely on sizes in
            // the world.
            Lua("fill(20) list:ScrollToBottom() dialog.localScale = vec3(0, 0, 1) " + way), Step(2);
            Lua("dialog.localScale = vec3(1, 1, 1)"), Step(2);
            EXPECT_NEAR(Depth(view->GetCell(9)), 380, 3) << way << " as its dialog grows";
        }
        // Hiding all rows leaves nothing to measure for two frames; the ten that then appear have
        // to be found from wherever the list stood.
        Lua("fill(20) list:ScrollToBottom() for i = 0, 19 do list:GetCell(i):Hide() end list:Reposition()"), Step(2);
        Lua("for i = 0, 9 do list:GetCell(i):Show() end list:Reposition()"), Step();
        EXPECT_NEAR(Depth(view->GetCell(9)), 380, 3) << "after a search that has found nothing";
    }
}

// The background is sized and placed around the cells. After the scroll to the end one of five
// cells goes, and the four left fit into the view; frame and cells then have to move together, so
// that the frame starts where the first cell does.
TEST_F(ScrollViews, TheFrameOfAListThatHasBecomeShortStandsAroundIt)
{
    const Json centred = {{"_isCenterAlign", true}, {"_firstCellPos", {0, 0}}};
    for (Kind kind : {Kind{.view = "DlgScrollView", .grid = "DlgGrid"},
                      Kind{.view = "DlgScrollView", .grid = "DlgGrid", .fields = centred},
                      Kind{.view = "DlgFitContentScrollView", .grid = "DlgGridFitContent"}, Kind(),
                      Kind{.view = "DlgCenterScrollView"}})
    {
        // Adds the frame to the kind's own fields, which is why the kind is taken as a copy.
        kind.fields.update(FRAMED);
        Show(kind);
        Lua("fill(5) list:ScrollToBottom() list:RemoveCell(list:GetCell(4)) list:UpdateViewOnly()"), Step();
        const auto* const frame = view->GetNode()->Find("Back")->Get<engine::UIWidget>();
        const auto* const first = view->FindCell(0)->Get<engine::UIWidget>();
        EXPECT_NEAR(frame->worldCorners()[1].y, first->worldCorners()[1].y, 1e-4f) << kind.view;
        EXPECT_EQ(frame->height(), 400) << kind.view;
        // Growing from two to three cells in a list that still fits has to widen the frame too.
        Lua("fill(2)"), Step(), Lua("list:AddCell()"), Step();
        EXPECT_EQ(frame->height(), 300) << kind.view;
    }
}

// A wheel keeps the selected cell in its middle, so three cells do not start at the edge although
// they would fit. Placing the frame around them must not pull them there: cell 2 stays at 430 / 2
// = 215, also after an update without a scroll.
TEST_F(ScrollViews, AShortWheelWithAFrameStaysOnItsSelectedCell)
{
    for (const Kind& kind : {Kind{.view = "DlgCenterScrollView", .fields = FRAMED},
                             Kind{.view = "DlgEndlessCenterScrollView", .grid = "DlgGridEndless", .fields = FRAMED}})
    {
        Show(kind);
        Lua("fill(3, 2)"), Step(60);
        EXPECT_NEAR(Depth(view->FindCell(2)), 215, 0.1) << kind.view;
        Lua("list:UpdateViewOnly()"), Step(60);
        EXPECT_NEAR(Depth(view->FindCell(2)), 215, 0.1) << kind.view;
    }
}

// The selected cell 25 vanishes when 17 are left, so the wheel has to settle on 16, the last one.
// The three frame counts catch it before, during and after the turn to 25.
TEST_F(ScrollViews, AWheelThatGetsShorterStopsAtItsLastCell)
{
    Show({.view = "DlgCenterScrollView"});
    for (const int frames : {0, 6, 60}) // before it turns, as it does so, and once it has
    {
        Lua("fill(30) list:SelectCell(25)"), Step(frames);
        Lua("list:SetCellCount(17) list:UpdateViewOnly()"), Step(100);
        EXPECT_NEAR(Depth(view->FindCell(16)), 215, 0.1) << frames;
    }
    Lua("fill(30) list:SelectCell(27)"), Step(60);
    // Two changes come without a frame in between. A correction for 10 cells that is still to come
    // must not win over the one for 15, whose last cell is 14.
    Lua("for _, count in ipairs({10, 15}) do list:SetCellCount(count) list:UpdateViewOnly() end"), Step(100);
    // A recycling view has no object for an item that is far out of view, so this is checked
    // before the object is used.
    ASSERT_TRUE(view->FindCell(14));
    EXPECT_NEAR(Depth(view->FindCell(14)), 215, 0.1) << "twice at once";
}

// The cells become 80 high but keep their places 100 apart, which leaves 10 free at each edge. The
// plain scroll and the animated one must agree on what counts as the edge, or the second call
// would move a list that is already there.
TEST_F(ScrollViews, ARepeatedScrollLeavesRowsAtRestThatHaveSpaceBetweenThem)
{
    Show({.view = "DlgScrollView", .grid = "DlgGrid"});
    Lua("fill(12)");
    for (const auto& cell : view->GetCellList())
        cell->GetNode()->Get<engine::UIWidget>()->SetDimensions(80, 80);
    for (const std::string scroll : {"list:ScrollToTop", "list:ScrollToBottom"})
    {
        Lua(scroll + "()");
        const float place = Scrolled();
        Lua(scroll + "(true)"), Step(2);
        EXPECT_NEAR(Scrolled(), place, 0.1) << scroll;
    }
}

// The glide starts at 0 and is five frames on its way when the script restricts the list to its
// bounds. As the list is within them, that call has nothing to correct and must not end the glide.
TEST_F(ScrollViews, AGlideToAFarRowArrivesThoughAScriptKeepsTheListInItsBounds)
{
    for (const Kind& kind : {Kind{.fields = {{"_scrollBarType", "NotDisplay"}}},
                             Kind{.view = "DlgEndlessScrollView", .grid = "DlgGridEndless"}})
    {
        Show(kind);
        Lua("fill(20) list:ScrollToCell(12, true)"), Step(5);
        Lua("list:RestrictWithinBounds(true)"), Step(100);
        EXPECT_NEAR(Scrolled(), 1200, 0.1) << kind.view;
    }
}

// Row 8 is in view when it is asked for, which by itself needs no scroll. But the list is gliding
// to row 15, and without a new goal it would carry row 8 out at the start edge.
TEST_F(ScrollViews, AFitContentViewLeavesItsGoalForALaterOne)
{
    Show({.view = "DlgFitContentScrollView", .grid = "DlgGridFitContent"});
    Lua("fill(20) list:ScrollToCell(15, true)"), Step(5);
    Lua("assert(list:GetCell(8):IsVisibleInView()) list:ScrollToCell(8, true)"), Step(80);
    EXPECT_NEAR(Depth(view->GetCell(8)), 50, 3);
}

// Ten rows shrink from 100 to 80, so the end moves from 570 to 800 - 430 = 370, and the last row's
// middle to 430 - 40. The change comes one frame after the start of the glide, and again late in
// it or after it.
TEST_F(ScrollViews, AListThatGetsShorterWhileItGlidesToItsEndComesToTheNewOne)
{
    Show({.view = "DlgFitContentScrollView", .grid = "DlgGridFitContent"});
    for (const int frames : {1, 20})
    {
        Lua("height = 100 function create(cell) ZoDialog.ZoDlgWidget(cell, '#SELF').height = height end fill(10)");
        Step(2);
        Lua("list:ScrollToBottom(true)"), Step(frames);
        // The update calls `create` for the rows once more, and that reads the new `height`.
        Lua("height = 80 list:UpdateViewOnly() list:Reposition() list:RestrictWithinBounds(true)"), Step(100);
        EXPECT_NEAR(Depth(view->GetCell(9)), 430 - 40, 0.6) << frames;
    }
}

// Thirty positions of the view and 21 lengths of the list are tried. The sums of positions differ
// in their rounding from case to case, and the last row, which ends right at the view's edge, has
// to count as visible in each.
TEST_F(ScrollViews, TheRowToWhichAFitContentViewHasScrolledIsInView)
{
    Show({.view = "DlgFitContentScrollView", .grid = "DlgGridFitContent"});
    for (int place = 0; place < 30; ++place)
    {
        view->GetTransform().LocalPosition({0, place, 0});
        Lua("for count = 5, 25 do fill(count) list:ScrollToBottom() "
            "assert(list:GetCell(count - 1):IsVisibleInView(), count) end");
    }
}

// Takes one needed part away at a time. The three calls on the incomplete view have to be
// harmless, the view must not count as set up, and the log has to name the part once rather than
// with each call.
TEST_F(ScrollViews, AMissingPartIsNamed)
{
    Show({.view = "DlgCenterScrollView"});
    auto& centre = static_cast<DlgCenterScrollView&>(*view);
    // Takes the field by reference and puts the old value back at the end, so that the next case
    // lacks just its own part.
    const auto expectRefusal = [&](auto& part, const char* text)
    {
        const auto had = std::exchange(part, nullptr);
        Lua("list:InitView(5, nil, nil) list:ScrollToCell(3, true) list:SetProgress(1)"), Step();
        EXPECT_EQ(log.Count(text), 1) << text;
        EXPECT_FALSE(view->IsInited());
        part = had;
    };
    expectRefusal(centre.CenterTarget, "CenterTarget == null");
    expectRefusal(centre._background, "_background == null");
    expectRefusal(centre._vScrollBar, "VerticalScrollBar is null, but ScrollBarType is WhenDragging");
    expectRefusal(centre._scrollView, "_scrollView == null");
    expectRefusal(centre._scrollBound, "_scrollBound == null");
}

// The first cell's place is the middle of the view here, so cell n is centred at a scroll of n *
// 100, and the first and last cells can get there as well. The steps build on each other up to the
// end.
TEST_F(ScrollViews, TheCentreViewSelectsAndEnlargesTheCellInItsMiddle)
{
    Show({.view = "DlgCenterScrollView",
          .cell = "DlgCenterScrollCell",
          .fields = {{"_firstCellPos", {0, 0}}},
          .isHorizontal = true,
          .length = 500});
    Lua("fill(50, 20)"), Step(100);
    EXPECT_NEAR(Scrolled(), 2000, 0.1);
    const auto scaleOf = [&](int item) { return view->FindCell(item)->GetTransform().LocalScale().y; };
    EXPECT_NEAR(scaleOf(20), 1.5, 1e-3);
    Lua("told() list:GetCell(21):SetOnTrigerCenterOffsetCallback(function(share) nearness = share end)");
    // The content goes 25 to the right, so cell 21 is 125 from the middle. That is half of the 250
    // from the middle to the view's edge, and the callback gets 0.5.
    view->_scrollView->MoveRelative({25, 0, 0}), Step();
    EXPECT_NEAR(scaleOf(21), 1.1875, 1e-3);
    Lua("assert(math.abs(nearness - 0.5) < 1e-3)");

    // From about 2000 a way of 310 ends nearest to 2300, and the cell that is centred by the drag
    // becomes the selected one.
    Drag(310);
    EXPECT_TRUE(HasHeard("selected23"));
    EXPECT_NEAR(Scrolled(), 2300, 0.1);
    for (const int end : {49, 0})
    {
        Lua("list:SelectAndScrollToCell(" + std::to_string(end) + ")"), Step(100);
        EXPECT_NEAR(Scrolled(), end * 100, 0.1);
        EXPECT_EQ(view->CurSelectIndex(), end);
    }
    Lua("list:SelectCell(30) assert(list.CurSelectIndex == 30)"), Step(100); // which had no cell
    EXPECT_NEAR(Scrolled(), 3000, 0.1);
    // The callback of one selection makes another, from inside the first. The scroll to 32 must
    // not go on after it and undo the one to 31.
    Lua("local say = note function note(what) say(what) if what == 'selected32' then list:SelectCell(31) end end "
        "list:SelectCell(32)");
    Step(100);
    EXPECT_NEAR(Scrolled(), 3100, 0.1) << "the callback has selected another one";
    // Item 3 is in front of the selected one, whose index falls from 31 to 30, so the scroll has
    // to follow by one cell.
    Lua("list:RemoveCell(3)"), Step(100);
    EXPECT_NEAR(Scrolled(), 3000, 0.1) << "it has moved up";
    // The list stood near 3000, further than the new lists are long. A tap in the middle
    // afterwards must not wake an old goal.
    for (const int count : {1, 20}) // after a longer list
    {
        Lua("list:SetCellCount(" + std::to_string(count) + ") list:UpdateView(0)"), Step(100);
        EXPECT_NEAR(Scrolled(), 0, 0.1);
        engine::InputFeed::FingerDown(0, engine::Screen::Size() / 2.0f), Step(3);
        engine::InputFeed::FingerUp(0), Step(100);
        EXPECT_NEAR(Scrolled(), 0, 0.1);
    }
    // With a view no longer than a cell the smallest scale is 1, so no cell is shrunk.
    view->_viewSize.x = 100;
    EXPECT_EQ(static_cast<DlgCenterScrollView&>(*view).GetCellNormalMinScale(), 1);
    EXPECT_EQ(Complaints(), 0);
}

// Ten cells in a ring: going back by 300 from 0 brings 7 to the start edge, then 4, then 1. The
// indices of the cells that follow wrap with the count, as 7, 8, 9, 0, 1.
TEST_F(ScrollViews, AnEndlessViewGoesRoundAndItsCulledCellsComeBack)
{
    Show({.view = "DlgEndlessScrollView", .grid = "DlgGridEndless", .fields = {{"_scrollBarType", "NotDisplay"}}});
    Lua("fill(10) told()");
    for (const int top : {7, 4, 1})
    {
        Drag(-300);
        EXPECT_EQ(Heard(), "aligned" + std::to_string(top));
        for (int i = 0; i < 5; ++i)
        {
            const DlgCellSetting* const cell = view->GetCell((top + i) % 10);
            EXPECT_TRUE(cell->IsShowInHierarchy());
            EXPECT_NEAR(Depth(cell), 50 + i * 100, 0.1);
        }
        // The cell seven places on is well outside the view of 430 and has to be switched off; a
        // round later it is among those that are checked as shown.
        EXPECT_FALSE(view->GetCell((top + 7) % 10)->IsShowInHierarchy());
    }
    EXPECT_EQ(Complaints(), 0);
}

// The highlight slides over from the old entry to the new one. Entry 10 starts far outside the
// view, where the cells of an endless list are switched off, and a tween on such a cell does not
// run by itself.
TEST_F(ScrollViews, TheHighlightOfAnEndlessViewReachesAFarEntry)
{
    const Json slide = Of("TweenPosition", {{"tweenGroup", -3}, {"duration", 0.2}, {"enabled", false}});
    const Json glow = {{"_selectType", "TweenSelect"}, {"_target", At("List/View/Grid/Cell/Glow")}};
    Show({.view = "DlgEndlessScrollView",
          .grid = "DlgGridEndless",
          .fields = {{"_scrollBarType", "NotDisplay"}},
          .cellParts = {Part("Glow", Json::array({slide}))},
          .cellFields = {{"_selectChanges", Json::array({glow})}}});
    Lua("fill(20, 0) list:SelectAndScrollToCell(10, true)"), Step(60);
    const engine::Node* const found = view->GetCell(10)->GetNode()->Find("Glow");
    EXPECT_TRUE(found && found->IsActive());
}

// Going back by 180 from entry 0 ends nearest to two places before it, which is entry 8 of ten. It
// moves to 215 and is told as selected, without a report of an alignment.
TEST_F(ScrollViews, AnEndlessCentreViewSelectsWhatADragLeavesInItsMiddle)
{
    Show(
        {.view = "DlgEndlessCenterScrollView", .grid = "DlgGridEndless", .fields = {{"_scrollBarType", "NotDisplay"}}});
    Lua("fill(10, 0)"), Step(100), Heard();
    EXPECT_NEAR(Depth(view->GetCell(0)), 215, 0.1);
    Drag(-180);
    EXPECT_EQ(Heard(), "selected8");
    EXPECT_NEAR(Depth(view->GetCell(8)), 215, 0.1);
}

// The ring has been turned to 7 when the count changes, so the objects stand in a rotated order.
// UpdateView() has to bring item 0 back to the start edge, also when there are fewer cells than
// the view has room for.
TEST_F(ScrollViews, AnEndlessViewIsFilledAnewFromItsStart)
{
    Show({.view = "DlgEndlessScrollView", .grid = "DlgGridEndless", .fields = {{"_scrollBarType", "NotDisplay"}}});
    for (const int count : {1, 3, 10})
    {
        Lua("fill(10) list:ScrollToCell(7) list:SetCellCount(" + std::to_string(count) + ") list:UpdateView()");
        Step(2);
        // At most four cells are checked, as a view of 430 holds no more of them whole.
        for (int i = 0; i < std::min(count, 4); ++i)
            EXPECT_NEAR(Depth(view->GetCell(i)), 50 + i * 100, 0.1) << i << " of " << count;
    }
    // Four are left and need 400 of 430, so there is nothing to turn, and the list starts with the
    // first one.
    Lua("fill(5) list:ScrollToCell(4) list:RemoveCell(list:GetCell(1))"), Step(2);
    EXPECT_NEAR(Depth(view->GetCell(0)), 50, 0.1) << "the view has room for all that are left";
}

// With entry 0 in the middle, the last entry has to stand right before it, at 215 - 100 = 115.
// That shows the ring closed at the seam where the entry came or went.
TEST_F(ScrollViews, AnEndlessViewAtRestStaysFullWhenAnEntryComesOrGoes)
{
    Show(
        {.view = "DlgEndlessCenterScrollView", .grid = "DlgGridEndless", .fields = {{"_scrollBarType", "NotDisplay"}}});
    for (const int count : {4, 10})
        for (const char* const change : {"list:AddCell()", "list:RemoveCell(list:GetCell(1))",
                                         "list:SetCellCount(3) list:UpdateViewOnly(0)", "list:Reposition()"})
        {
            Lua("fill(" + std::to_string(count) + ", 0)"), Step(100);
            Lua(change), Step(100);
            EXPECT_NEAR(Depth(view->GetCell(0)), 215, 0.1) << count << change;
            EXPECT_NEAR(Depth(view->GetCell(view->GetCellCount() - 1)), 115, 0.1) << count << change;
        }

    // Twelve single steps go round the ring of five more than twice and end on 12 % 5 = 2. The
    // offsets of the cells by whole rounds have built up by then, and a change of the count makes
    // a round longer or shorter.
    Lua("fill(5, 0)"), Step(100);
    for (int turn = 1; turn <= 12; ++turn)
        Lua("list:SelectCell(" + std::to_string(turn % 5) + ")"), Step(60);
    for (const char* const change : {"list:AddCell() list:AddCell()", "list:SetCellCount(6) list:UpdateViewOnly(2)",
                                     "list:Hide() list:SetCellCount(5) list:UpdateViewOnly(2) list:Reposition() "
                                     "list:Show()"})
    {
        // One frame has to be enough. Entry 2 is in the middle at 215, so entry i is at 15 + i *
        // 100.
        Lua(change), Step();
        for (int i = 0; i < 4; ++i)
            EXPECT_NEAR(Depth(view->GetCell(i)), 15 + i * 100, 0.1) << i << " after some rounds and " << change;
    }
}

// One banner fills the view of 100, and its middle is at 50. When the others go, the ring stands
// at a place that the last banner does not have, and it has to come into view by itself.
TEST_F(ScrollViews, TheOnlyBannerThatIsLeftInACarouselIsInView)
{
    for (const char* const kind : {"DlgEndlessScrollView", "DlgEndlessCenterScrollView"})
    {
        Show({.view = kind, .grid = "DlgGridEndless", .isHorizontal = true, .length = 100});
        Lua("fill(3) list:ScrollToCell(1)"), Step(2);
        Lua("list:SetCellCount(1) list:UpdateViewOnly()"), Step(2);
        EXPECT_NEAR(Depth(view->GetCell(0)), 50, 0.1) << kind;
        // Going back by 70 from banner 0 ends nearest to the one before it, which is banner 1 on
        // the far side of the seam. It is then removed, so the place left is a negative one.
        Lua("fill(2)"), Drag(-70), Lua("list:RemoveCell(list:GetCell(1))"), Step(60);
        EXPECT_NEAR(Depth(view->GetCell(0)), 50, 0.1) << kind << " that was turned backwards";
    }
}

// The heights 100, 200, 300, 600 and 50 put the rows' starts at 0, 100, 300, 600 and 1200. A row
// that is in view stays, one below comes up until its end shows, and one above comes down until
// its start does.
TEST_F(ScrollViews, AFitContentViewScrollsNoFurtherThanItMust)
{
    Show(
        {.view = "DlgFitContentScrollView", .grid = "DlgGridFitContent", .fields = {{"_scrollBarType", "NotDisplay"}}});
    Lua("function create(cell) ZoDialog.ZoDlgWidget(cell, '#SELF').height = ({100, 200, 300, 600, 50})[cell.Index + 1] "
        "end "
        "fill(5) assert(list:GetViewHeight() == 1250)");
    Step(2);
    const float start = Scrolled();
    // Row 2 ends at 600, which needs 170; the list stops 2.5 short of that. Row 3 is longer than
    // the view: it comes by its end first, at 1200 - 430 less 2.5, and when it is asked for again
    // by its start, at 600 and 2.5. The last two are no rows and change nothing.
    const struct
    {
        int cell;
        float scrolled;
    } steps[] = {{1, 0}, {2, 167.5}, {0, 2.5}, {3, 767.5}, {3, 602.5}, {3, 602.5}, {-1, 602.5}, {5, 602.5}};
    for (const auto& step : steps)
    {
        view->ScrollToCell(step.cell, false), Step(2);
        EXPECT_NEAR(Scrolled() - start, step.scrolled, 0.1) << step.cell;
    }
    // Row 1 was in view and is not told, while the repeated calls for row 3 are.
    EXPECT_EQ(Heard(), "aligned2 aligned0 aligned3 aligned3 aligned3");
    Lua("list:Hide() list:ScrollToCell(0) list:Show()"), Step(2);
    EXPECT_NEAR(Scrolled() - start, 2.5, 0.1);
    // Two drags are used since one need not cover the whole way; the end is at 1250 - 430 = 820.
    for (int i = 0; i < 2; ++i)
        Drag(1000);
    EXPECT_NEAR(Scrolled() - start, 820, 0.1);
    // A single row of 600 ends at 600 - 430 = 170. Start and end are different places within the
    // same row, so it is not enough to know that the row is in view.
    Lua("function create(cell) ZoDialog.ZoDlgWidget(cell, '#SELF').height = 600 end fill(1)");
    for (const auto& [scroll, scrolled] : {std::pair("list:ScrollToTop()", 0),
                                           {"list:ScrollToBottom()", 170},
                                           {"list:Hide() list:UpdateView() list:ScrollToBottom() list:Show()", 170},
                                           {"fill(0) list:ScrollToBottom(true) fill(1) list:ScrollToCell(0)", 0}})
        for (int i = 0; i < 2; ++i)
        {
            Lua(scroll), Step(2);
            EXPECT_NEAR(Scrolled() - start, scrolled, 3) << scroll;
        }
}

// A second fill goes through the same steps as the first with a bar that already exists, and must
// leave it switched on and opaque.
TEST_F(ScrollViews, AFitContentViewKeepsItsBarWhenItIsFilledAgain)
{
    Show({.view = "DlgFitContentScrollView", .grid = "DlgGridFitContent", .fields = {{"_scrollBarType", "Display"}}});
    for (const char* time : {"first", "second"})
    {
        Lua("fill(10)"), Step(2);
        EXPECT_TRUE(view->_vScrollBar->GetNode()->IsActive()) << time;
        EXPECT_EQ(view->_vScrollBar->alpha(), 1) << time;
    }
}

// A cached dialog keeps its objects when it is closed, so its list comes back as it was. What the
// list still had to do for its last users, a fill, a scroll or a glide, must not be carried out
// for the next ones.
TEST_F(ScrollViews, ACachedListOwesNothingToThoseWhoHaveClosedIt)
{
    const Kind kind{.view = "DlgScrollView", .grid = "DlgGrid"};
    AddDialog("Cached", {{"UseCache", true}}, {Layout(kind)});
    Show(kind);
    const std::string begin = "list = wrapper(open('Cached'), 'List') list:Hide() ";
    // The list is hidden throughout, so both the fill and the scroll are still waiting when the
    // dialog closes.
    Lua(begin + "fill(30) list:ScrollToCell(12) ui:CloseDialog('Cached', true)"), Step(2);
    Lua(begin + "list:Show()"), Step(2);
    view = UI().GetDlgPanel("Cached")->GetStellet()->GetBelow<DlgScrollView>();
    EXPECT_EQ(view->GetCellCount(), 0) << "its script still waits for the items";
    for (const char* const time : {"at rest", "gliding"})
    {
        // UpdateViewOnly() does not scroll by itself. The list therefore stands at 0 only if the
        // old place was dropped when the dialog closed or opened.
        Lua("list:InitView(30, create, note) list:UpdateViewOnly(-1)"), Step(2);
        EXPECT_EQ(Scrolled(), 0) << "it was closed " << time;
        Lua("list:ScrollToCell(12, true)"), Step(2);
        Lua("ui:CloseDialog('Cached', true)"), Step(2);
        Lua("list = wrapper(open('Cached'), 'List')");
    }
}

// The rows have an entry slide and the list gets no UpdateView(), which would lay it out from the
// start. On the second opening the cached cells must not be left on top of each other or beside
// the list.
TEST_F(ScrollViews, ACachedListThatIsOnlyUpdatedInPlaceKeepsItsCellsApart)
{
    const Kind kind{.view = "DlgScrollView", .grid = "DlgGrid", .slidesFrom = {200, 0, 0}};
    AddDialog("Cached", {{"UseCache", true}}, {Layout(kind)});
    Show(kind);
    for (const char* const time : {"first", "second"})
    {
        Lua("list = wrapper(open('Cached'), 'List') list:InitView(4, create, note) list:UpdateViewOnly(-1)"), Step(20);
        view = UI().GetDlgPanel("Cached")->GetStellet()->GetBelow<DlgScrollView>();
        for (int i = 0; i < 4; ++i)
            EXPECT_NEAR(Depth(view->GetCell(i)), 50 + i * 100, 0.1) << i << " at the " << time << " opening";
        Lua("ui:CloseDialog('Cached', true)"), Step(2);
    }
}

// The rows enter one after the other, 0.05 s apart, from 200 at the side. Scrolling has handed the
// cell objects to other items, and the turns must go by items: at no time may a later row be
// nearer to its place than an earlier one.
TEST_F(ScrollViews, TheRowsOfACachedRecycledListEnterInTheirOrderWhereverItWasScrolled)
{
    const Kind kind{.cellFields = {{"_animDiffTime", 0.05}}, .slidesFrom = {200, 0, 0}};
    AddDialog("Cached", {{"UseCache", true}}, {Layout(kind)});
    Show(kind);
    const std::string begin = "list = wrapper(open('Cached'), 'List') list:InitView(40, create, note) ";
    Lua(begin + "list:UpdateView(-1)"), Step(30);
    Lua("list:ScrollToCell(3, true)"), Step(60);
    Lua("ui:CloseDialog('Cached', true)"), Step(2);
    // Eight frames in, the slides are still under way, so their order can be seen in x.
    Lua(begin + "list:UpdateViewOnly(-1)"), Step(8);
    view = UI().GetDlgPanel("Cached")->GetStellet()->GetBelow<DlgScrollView>();
    for (int item = 1; item < 4; ++item)
        EXPECT_GE(view->FindCell(item)->GetTransform().LocalPosition().x,
                  view->FindCell(item - 1)->GetTransform().LocalPosition().x)
            << item;
}

// The slide starts one place below the row's own. If the end of it were taken from where the row
// happens to be, instead of from its place in the list, row 1 would end a row too low or too high
// instead of at 150.
TEST_F(ScrollViews, ARowThatHasJoinedAListEntersToItsPlace)
{
    const Json fromTheNextPlace = {0, -100, 0};
    for (const Kind& kind : {Kind{.view = "DlgScrollView", .grid = "DlgGrid", .slidesFrom = fromTheNextPlace},
                             Kind{.slidesFrom = fromTheNextPlace}})
    {
        Show(kind);
        for (const char* const enter : {"dialog:Hide() dialog:Show()", "list:GetCell(1):PlayTween(-1, true, nil)"})
        {
            Lua("fill(1)"), Step(20);
            // The row joins by an update that lays out without entering; then the tweens of the
            // whole dialog or of that row start again.
            Lua("list:SetCellCount(2) list:UpdateViewOnly(-1)"), Lua(enter), Step(20);
            EXPECT_NEAR(Depth(view->GetCell(1)), 150, 0.1) << kind.view << ' ' << enter;
        }
    }
}

// The new row is the last in turn and has to wait at the start of its slide, at x = 300. Standing
// in its place at first and then jumping out would show as 0 here.
TEST_F(ScrollViews, ARowThatJoinsAListWhileItsRowsSlideInWaitsForItsTurnBesideIt)
{
    Show({.view = "DlgScrollView",
          .grid = "DlgGrid",
          .cellFields = {{"_animDiffTime", 0.05}},
          .slidesFrom = {300, 0, 0}});
    for (const char* const join : {"list:SetCellCount(4) list:UpdateViewOnly(-1)", "list:AddCell()"})
    {
        Lua("fill(3)"), Step(3);
        Lua(join), Step(2);
        EXPECT_NEAR(view->GetCell(3)->GetTransform().LocalPosition().x, 300, 0.1) << join;
        Step(60);
        EXPECT_NEAR(view->GetCell(3)->GetTransform().LocalPosition().x, 0, 0.1) << join;
    }
}

// Three slides meet four things that may happen two frames later, with and without the pool. The
// tweens give y = 0 for both ends, but the row's own place counts: row n has to end at y = -100 *
// n, also if a row before it has gone.
TEST_F(ScrollViews, RowsThatAScriptLetsSlideInComeToTheirPlacesWhateverHappensMeanwhile)
{
    const Json comes =
        Of("TweenPosition", {{"tweenGroup", 2}, {"from", {900, 0, 0}}, {"duration", 0.5}, {"enabled", false}});
    const Json leaves = Of("TweenPosition", {{"tweenGroup", 3}, {"to", {-900, 0, 0}}, {"enabled", false}});
    for (const bool usesPool : {false, true})
    {
        Show({.view = "DlgScrollView", .grid = "DlgGrid", .cellTweens = Json::array({comes, leaves})});
        view->UseResPool = usesPool;
        for (const char* const slide :
             {"(2, true, nil)", "(3, false, nil)", "(3, true, nil) list:PlayViewTween(2, true, nil)"})
            for (const char* const meanwhile : {"list:SetCellCount(3) list:UpdateView(-1)", "list:AddCell()",
                                                "list:RemoveCell(list:GetCell(0))", "list:PlayViewTween(2, true, nil)"})
            {
                Lua("fill(2) list:PlayViewTween" + std::string(slide)), Step(2);
                Lua(meanwhile), Step(60);
                // The count is read anew, as the steps in between add and remove rows.
                for (int row = 0; row < view->GetCellCount(); ++row)
                    EXPECT_LT(glm::distance(view->GetCell(row)->GetCenterPos(), {0, -100 * row}), 0.1)
                        << slide << meanwhile;
            }
    }
}

// The rows are on their way out when the list is filled. One of the two slides in has a fixed end,
// while the other takes its end from where the row is when it starts, which must not be the place
// it had reached on the way out.
TEST_F(ScrollViews, RowsThatAScriptLetsSlideOutAreBackWhenTheirListIsFilledAnew)
{
    const Json comes = Of("TweenPosition", {{"tweenGroup", 2}, {"from", {900, 0, 0}}, {"enabled", false}});
    const Json comesToItsPlace =
        Of("TweenPosition", {{"tweenGroup", 2}, {"from", {900, 0, 0}}, {"toUseCurrent", true}, {"enabled", false}});
    const Json leaves = Of("TweenPosition", {{"tweenGroup", 3}, {"to", {-900, 0, 0}}, {"enabled", false}});
    for (const Json& way : {comes, comesToItsPlace})
    {
        Show({.view = "DlgScrollView", .grid = "DlgGrid", .cellTweens = Json::array({way, leaves})});
        Lua("fill(2) list:PlayViewTween(3, true, nil)"), Step(10);
        const float place = view->GetCell(1)->GetCenterPos().x;
        // An update in place leaves the slide running: the row is still further out a frame later.
        Lua("list:UpdateViewOnly(-1)"), Step();
        EXPECT_LT(view->GetCell(1)->GetCenterPos().x, place);
        for (const char* const next : {"list:UpdateView(-1)", "list:PlayViewTween(2, true, nil)",
                                       "list:PlayViewTween(3, true, function() list:UpdateView(-1) end)"
                                       " list:PlayViewTween(2, true, nil)"})
        {
            Lua(next), Step(70);
            EXPECT_LT(glm::distance(view->GetCell(1)->GetCenterPos(), {0, -100}), 0.1) << next;
            // Sends the rows out again, so that the next script starts from the same state.
            Lua("list:PlayViewTween(3, true, nil)"), Step(10);
        }
    }
}

// Here the way out is finished, and the row rests at -900. The ways back are the same slide in
// reverse, another slide, and an update whose `create` resets the slide. Positions are compared
// exactly, so no rest of an offset may stay.
TEST_F(ScrollViews, RowsThatHaveLeftComeBackOnTheSameWayOrOnAnotherOneOrWithAnotherItem)
{
    const Json comes = Of("TweenPosition", {{"tweenGroup", 2}, {"from", {900, 0, 0}}, {"enabled", false}});
    const Json leaves = Of("TweenPosition", {{"tweenGroup", 3}, {"to", {-900, 0, 0}}, {"enabled", false}});
    for (const auto& [kind, grid] :
         {std::pair("DlgScrollView", "DlgGrid"), std::pair("DlgFitContentScrollView", "DlgGridFitContent"),
          std::pair("DlgRecycleScrollView", "DlgGridRecycle")})
    {
        Show({.view = kind, .grid = grid, .cellTweens = Json::array({comes, leaves})});
        // The script that replaces `create` comes last, since its version stays until the next
        // Show().
        for (const char* const back :
             {"list:PlayViewTween(3, false, nil)", "list:PlayViewTween(2, true, nil)",
              "function create(cell) cell:ResetTween(3, true) end list:SetCellCount(2) list:UpdateViewOnly(-1)"})
        {
            Lua("fill(3) list:PlayViewTween(3, true, nil)"), Step(60);
            EXPECT_EQ(view->GetCell(1)->GetCenterPos(), vec2(-900, -100)) << kind << back;
            Lua(back), Step(60);
            EXPECT_EQ(view->GetCell(1)->GetCenterPos(), vec2(0, -100)) << kind << back;
        }
    }
}

// The cells are anchored to both sides of the list, so their x is set by the anchors as well as by
// the slide. Both must agree on 0 in the end, for rows that were there and for one that comes
// later, at the start, in the middle or after the end of the first slide.
TEST_F(ScrollViews, RowsThatSlideAndStretchWithTheirListStandInItWheneverTheyCome)
{
    const Json leaves = Of("TweenPosition", {{"tweenGroup", 3}, {"to", {-900, 0, 0}}, {"enabled", false}});
    const char* const steps[] = {
        "", "list:ResizeScrollView(vec2(200, 430), vec3(0, 0, 0), -1)",
        "local row = list:GetCell(0) row:PlayTween(3, true, function() list:RemoveCell(row) end)",
        "list:PlayViewTween(3, true, function() list:UpdateView(-1) end)",
        "list:AddCell() list:RemoveCell(list:GetCell(1)) list:PlayCellTween()"};
    for (const auto& [kind, grid] :
         {std::pair("DlgScrollView", "DlgGrid"), std::pair("DlgFitContentScrollView", "DlgGridFitContent")})
        for (const char* const before : steps)
            for (const int frames : {0, 3, 60})
            {
                // The comparison is one of pointers into `steps`: the case without a script runs
                // without the pool, the other four with it.
                Show({.view = kind,
                      .grid = grid,
                      .fields = {{"UseResPool", before != steps[0]}},
                      .cellTweens = Json::array({leaves}),
                      .slidesFrom = {900, 0, 0}});
                // Anchoring the source cell before the first fill gives the anchors to the cells
                // that are made from it.
                for (const int edge : {engine::UIRect::LEFT, engine::UIRect::RIGHT})
                    view->_sourceCellObj->Get<engine::UIRect>()->SetAnchor(
                        engine::UIRect::Edge(edge),
                        {view->_background->GetNode(), edge == engine::UIRect::RIGHT ? 1.0f : 0.0f});
                Lua("fill(1) " + std::string(before)), Step(frames);
                Lua("list:SetCellCount(2) list:UpdateViewOnly(-1)"), Step(60);
                for (const auto& row : view->GetCellList())
                    EXPECT_EQ(row->GetCenterPos().x, 0) << kind << before << frames;
            }
}

// The script gives a target in the list's coordinates, while the row stands at y = -100; the slide
// must end at 50, -100 and not add the place twice. The next fill and slide must forget that
// target again.
TEST_F(ScrollViews, AScriptSendsTheSlideOfARowToAPositionInItsList)
{
    const Json slide = Of("TweenPosition", {{"tweenGroup", 2}, {"from", {900, 0, 0}}, {"enabled", false}});
    Show({.view = "DlgScrollView", .grid = "DlgGrid", .cellTweens = Json::array({slide})});
    Lua(R"(fill(3) local row = list:GetCell(1)
           slide = ZoDialog.ZoDlgTweenPosition(list, row)
           slide:SetDurationAndTargetPosInPlaying(0.1, row.localPosition + vec3(50, 0, 0)))");
    Step(10);
    EXPECT_EQ(view->GetCell(1)->GetCenterPos(), vec2(50, -100));
    Lua("list:UpdateView(-1) list:PlayViewTween(2, true, nil)"), Step(10);
    EXPECT_EQ(view->GetCell(1)->GetCenterPos(), vec2(0, -100));
}

// One slide gives its start in world units, the other in local ones. A recycling list decides by
// the position of its cells which items to show, so a start that is read in the wrong space would
// make it hand cells to other items; all six have to be there.
TEST_F(ScrollViews, RowsEnterToTheirPlacesAlsoInWorldSpaceAndAfterAScriptHasUsedTheirSlide)
{
    for (const bool worldSpace : {true, false})
    {
        const Json slide =
            Of("TweenPosition",
               {{"tweenGroup", -1}, {"from", {1, 0, 0}}, {"method", "EaseOut"}, {"worldSpace", worldSpace}});
        Show({.cellTweens = Json::array({slide})});
        Lua("fill(6)"), Step(90);
        EXPECT_EQ(Bound(), "0 1 2 3 4 5");
    }
    // This uses the list of the last round. The script borrows the entry slide to move the row by
    // 50, puts the row back by hand and lets it enter again; the borrowed target must be gone.
    Lua(R"(row = list:GetCell(1) place = row.localPosition
           ZoDialog.ZoDlgTweenPosition(list, row):SetDurationAndTargetPosInPlaying(0.1, place + vec3(50, 0, 0)))");
    Step(10), Lua("row.localPosition = place list:Hide() list:Show()"), Step(10);
    EXPECT_EQ(view->GetCell(1)->GetCenterPos(), vec2(0, -100));
    // Stopping the entry leaves the row part of the way, and the next start must not take that for
    // its place.
    Lua("list:PlayCellTween()"), Step(3), Lua("list:StopTween(-1) list:PlayCellTween()"), Step(10);
    EXPECT_EQ(view->GetCell(1)->GetCenterPos(), vec2(0, -100));
    // Here the row is left at 50 by its script when the entry begins, and so this is the place it
    // enters to. The two lines that follow take it back to its place by playing the slide in
    // reverse, after which it enters to 0 again.
    Lua("slide = ZoDialog.ZoDlgTweenPosition(list, row) slide.to = place + vec3(50, 0, 0) slide:PlayForward()");
    Step(10), Lua("list:PlayCellTween()"), Step(10);
    EXPECT_EQ(view->GetCell(1)->GetCenterPos(), vec2(50, -100)) << "it stood out";
    Lua("slide.from = place slide:Play(false)"), Step(10), Lua("list:PlayCellTween()"), Step(10);
    EXPECT_EQ(view->GetCell(1)->GetCenterPos(), vec2(0, -100));
}

// One row is away from its place, or moved by its script, while the whole list is refreshed in
// place. The refresh must neither fix the offset as the row's place nor disturb the slide that
// follows.
TEST_F(ScrollViews, RowsThatAScriptSendsAwayOrMovesItselfComeBackWhenTheirListWasRefreshedMeanwhile)
{
    const Json comes = Of("TweenPosition", {{"tweenGroup", 2}, {"from", {900, 0, 0}}, {"enabled", false}});
    const Json leaves = Of("TweenPosition", {{"tweenGroup", 3}, {"to", {-900, 0, 0}}, {"enabled", false}});
    Show({.view = "DlgScrollView", .grid = "DlgGrid", .cellTweens = Json::array({comes, leaves})});
    Lua("fill(3) row = list:GetCell(1)");
    for (const char* const moves :
         {"row:PlayTween(3, true, nil)",
          "local p = row.localPosition row:StartChangePosition(p + vec3(50, 0, 0), p, true, row, 1, 0, true, nil)"})
    {
        Lua(moves), Step(20), Lua("list:UpdateViewOnly(-1)"), Step(60);
        Lua("row:PlayTween(2, true, nil)"), Step(10);
        // Ten frames into a slide from 900 the row must still be far out, which shows that it
        // starts from there and not from its place.
        EXPECT_GT(view->GetCell(1)->GetCenterPos().x, 300) << moves;
        Step(60);
        EXPECT_LT(glm::distance(view->GetCell(1)->GetCenterPos(), {0, -100}), 0.1) << moves;
    }
}

// The script's movement is under way when the slide in of the whole list starts, and both set the
// position of row 1. The row has to end at 0, -100, neither at the script's goal of 30, -70 nor at
// what it had reached by then.
TEST_F(ScrollViews, ARowThatItsScriptStillMovesWhenAllSlideInComesToItsPlace)
{
    const Json comes = Of("TweenPosition", {{"tweenGroup", 2}, {"from", {900, 0, 0}}, {"enabled", false}});
    for (const bool stretches : {false, true})
    {
        Show({.view = "DlgScrollView", .grid = "DlgGrid", .cellTweens = Json::array({comes})});
        if (stretches)
            StretchCells();
        Lua("fill(3) local row = list:GetCell(1) local p = row.localPosition"
            " row:StartChangePosition(p, p + vec3(30, 30, 0), true, row, 0.3, 0, true, nil)");
        Step(10), Lua("list:PlayViewTween(2, true, nil)"), Step(70);
        EXPECT_LT(glm::distance(view->GetCell(1)->GetCenterPos(), {0, -100}), 0.1) << stretches;
    }
}

// Handing a cell to the pool ends its press, which switches the light off; the component on the
// light then destroys the whole row at once. The list is in the middle of putting rows away and
// must not go on using that one.
TEST_F(ScrollViews, ARowThatIsDestroyedAsItLeavesForThePoolHoldsNothingUp)
{
    struct EndOfRow : engine::Component
    {
        void Disabled() { engine::DestroyNow(GetNode()->Parent()); }
    };
    const Json lights = {{"_selectType", "ActiveObj"}, {"_target", At("List/View/Grid/Cell/Light")}};
    Show({.view = "DlgScrollView",
          .grid = "DlgGrid",
          .fields = {{"UseResPool", true}},
          .cellParts = {Part("Light", Json::array())},
          .cellFields = {{"ClickChanges", Json::array({lights})}}});
    Lua("fill(3)");
    // The light has to be on first, or there would be nothing to switch off and no call to
    // Disabled().
    view->GetCell(2)->GetNode()->Find("Light")->Activate(true);
    view->GetCell(2)->GetNode()->Find("Light")->Add<EndOfRow>();
    Lua("list:SetCellCount(1) list:UpdateView()");
    EXPECT_EQ(view->GetCellCount(), 1);
    EXPECT_EQ(Complaints(), 0);
}

// Three things set the row's x here: the anchors, a slide that starts in world space, and the fill
// that comes five frames into it. After the fill the row has to be at its place in the list.
TEST_F(ScrollViews, RowsThatStretchWithTheirListAndSlideThroughTheWorldAreBackWhenItIsFilledAnew)
{
    const Json comes =
        Of("TweenPosition", {{"tweenGroup", 2}, {"from", {1, 0, 0}}, {"worldSpace", true}, {"enabled", false}});
    Show({.view = "DlgScrollView", .grid = "DlgGrid", .cellTweens = Json::array({comes})});
    StretchCells();
    Lua("fill(2) list:PlayViewTween(2, true, nil)"), Step(5);
    Lua("list:UpdateView(-1)"), Step(70);
    EXPECT_LT(glm::distance(view->GetCell(1)->GetCenterPos(), {0, -100}), 0.1);
}

// The script of each row sets an x of its own, 40 further for each row, and leaves y to the
// layout. The second fill comes while the rows slide in from 300; the x that the script has set
// counts, not the one the slide has reached.
TEST_F(ScrollViews, RowsThatTheirScriptPutsAsideKeepThatWhenTheyAreFilledAnewWhileTheyEnter)
{
    Show({.view = "DlgFitContentScrollView", .grid = "DlgGridFitContent", .slidesFrom = {300, 0, 0}});
    Lua("function create(cell) cell.localPosition = vec3(cell.Index * 40, 0, 0) end fill(3)");
    Step(5), Lua("list:UpdateView(-1)"), Step(60);
    for (const int row : {0, 1, 2})
        EXPECT_LT(glm::distance(view->GetCell(row)->GetCenterPos(), {40 * row, -100 * row}), 0.1) << row;
}

// This slide ends where the row is when it starts. It is started five frames into the way out, and
// the callback of the way out asks for it as well; a second start must not take a point on the way
// for the end.
TEST_F(ScrollViews, RowsThatEndTheirSlideWhereTheyAreDoSoAlsoWhenItIsStartedTwice)
{
    const Json comes =
        Of("TweenPosition", {{"tweenGroup", 2}, {"from", {900, 0, 0}}, {"toUseCurrent", true}, {"enabled", false}});
    const Json leaves = Of("TweenPosition", {{"tweenGroup", 3}, {"to", {-900, 0, 0}}, {"enabled", false}});
    Show({.view = "DlgScrollView", .grid = "DlgGrid", .cellTweens = Json::array({comes, leaves})});
    Lua(R"(fill(2) list:PlayViewTween(3, true, function() list:UpdateView(-1) list:PlayViewTween(2, true, nil) end))");
    Step(5), Lua("list:PlayViewTween(2, true, nil)"), Step(70);
    EXPECT_LT(glm::distance(view->GetCell(1)->GetCenterPos(), {0, -100}), 0.1);
}

// This tween is enabled from the start and swings without end, so there is no finished state to
// wait for. Its y is 0 at both ends, and the row nevertheless has to stay at its own y of -100
// while x swings.
TEST_F(ScrollViews, RowsThatTheirLayoutKeepsSwayingDoSoInTheirPlaces)
{
    const Json sways = Of("TweenPosition", {{"to", {30, 0, 0}}, {"style", "PingPong"}});
    Show({.view = "DlgScrollView", .grid = "DlgGrid", .cellTweens = Json::array({sways})});
    Lua("fill(2)"), Step(25);
    EXPECT_GT(view->GetCell(1)->GetCenterPos().x, 1);
    EXPECT_NEAR(view->GetCell(1)->GetCenterPos().y, -100, 0.1);
}

// The slide is started from inside `create`, at a time when the cell may not have its place yet.
// The loops go over three grids, two kinds of slide end, six ways to fill and three things that
// may come five frames later.
TEST_F(ScrollViews, RowsThatTheirScriptLetsSlideInAsItFillsThemComeToTheirPlaces)
{
    for (const auto& [kind, grid] :
         {std::pair("DlgScrollView", "DlgGrid"), std::pair("DlgFitContentScrollView", "DlgGridFitContent"),
          std::pair("DlgRecycleScrollView", "DlgGridRecycle")})
        for (const bool endsWhereItIs : {false, true})
        {
            const Json comes =
                Of("TweenPosition",
                   {{"tweenGroup", 2}, {"from", {900, 0, 0}}, {"toUseCurrent", endsWhereItIs}, {"enabled", false}});
            // The pool is used together with the slide that ends where the row is, so that cells
            // with a used slide come back for other rows.
            Show({.view = kind,
                  .grid = grid,
                  .fields = {{"UseResPool", endsWhereItIs}},
                  .cellTweens = Json::array({comes})});
            Lua("function create(cell) cell:PlayTween(2, true, nil) end");
            for (const char* const fill : {"fill(4)", "list:UpdateView(-1)", "list:UpdateViewOnly(-1)",
                                           "list:SetCellCount(1) list:UpdateView(-1)", "list:AddCell() list:AddCell()",
                                           "list:SetCellCount(12) list:UpdateView(-1) list:ScrollToBottom()"})
                for (const char* const meanwhile : {"", "list:UpdateViewOnly(-1)", "list:UpdateView(-1)"})
                {
                    Lua(fill), Step(5), Lua(meanwhile), Step(60);
                    // The place is worked out from the item, as the order of cell objects in a
                    // recycling list is a different one.
                    for (const auto& cell : view->GetCellList())
                        EXPECT_LT(glm::distance(cell->GetCenterPos(), {0, -100 * cell->Index()}), 0.1)
                            << kind << endsWhereItIs << fill << meanwhile;
                }
        }
}

// The slide starts beside the list by its whole width, 100 for one row and 200 for two. A
// recycling list that went by the moving position would take a cell for one of the next column, or
// for one out of view, and give it another item.
TEST_F(ScrollViews, ARecycledListThatAScriptLetsSlideInFromTheSideKeepsItsItems)
{
    for (const bool isHorizontal : {false, true})
        for (const int rows : {1, 2})
        {
            const Json from = isHorizontal ? Json{0, -100 * rows, 0} : Json{100 * rows, 0, 0};
            const Json slide = Of("TweenPosition", {{"tweenGroup", 2}, {"from", from}, {"enabled", false}});
            Show({.cellTweens = Json::array({slide}), .isHorizontal = isHorizontal, .rows = rows});
            for (const int pulled : {0, 5})
            {
                Lua("fill(30) list:PlayViewTween(2, true, nil)"), Step(2);
                if (pulled > 0)
                    Pull(60, pulled), Lift();
                Step(60);
                for (const auto& cell : view->GetCellList())
                    EXPECT_NEAR(Depth(cell) + Scrolled(), 50 + cell->Index() / rows * 100, 0.1) << cell->Index();
            }
        }
}

// Places are 110 apart and the cells 100 long, so there is a gap between them. Three cells fit
// into the view, and the list must start at 0 though they have no size in the first frame of their
// growth.
TEST_F(ScrollViews, AShorterPageThatAScriptLetsGrowInBeginsAtItsStart)
{
    const Json grows =
        Of("TweenScale", {{"tweenGroup", 2}, {"from", {0, 0, 1}}, {"duration", 0.2}, {"enabled", false}});
    const Json spaced = {{"_scrollBarType", "NotDisplay"}, {"_cellSize", {110, 110}}};
    for (const auto& [kind, grid] :
         {std::pair("DlgScrollView", "DlgGrid"), std::pair("DlgFitContentScrollView", "DlgGridFitContent"),
          std::pair("DlgRecycleScrollView", "DlgGridRecycle"),
          std::pair("DlgRecycleFitContentScrollView", "DlgGridRecycleFitContent")})
        for (const char* const way : {"list:PlayViewTween(2, true, nil)",
                                      "for i = 0, 2 do local c = list:GetCell(i) c:StartChangeScale(vec3(0, 0, 1), "
                                      "vec3(1, 1, 1), c, 0.2, 0, true) end"})
        {
            // The common script class is used for the four kinds, as the scripts here need nothing
            // that is special to one of them.
            Show({.view = kind, .grid = grid, .fields = spaced, .cellTweens = {grows}}, "DlgScrollView");
            Lua("fill(12)"), Step(2);
            for (const int frames : {3, 30}) // the next page comes while the first one grows
                Lua(std::string("list:SetCellCount(3) list:UpdateView(-1) ") + way), Step(frames);
            EXPECT_NEAR(Scrolled(), 0, 0.1) << kind << way;
        }
}

// The new line has no height when the list is sent to its end, so the end is still to come. Once
// the line has grown there are thirteen lines, and the last one has to be at 380.
TEST_F(ScrollViews, ATalkWhoseNewestLineGrowsInEndsWithThatLine)
{
    Show({.view = "DlgScrollView", .grid = "DlgGrid"});
    Lua("fill(12) line = list:AddCell() line:StartChangeScale(vec3(1, 0, 1), vec3(1, 1, 1), line, 0.2, 0, true)");
    Lua("list:SetProgress(1)"), Step(30);
    EXPECT_NEAR(Depth(view->FindCell(12)), 380, 0.1);
}

// Here the list measures the height of each row. Rows that start at a scale of 0 would all seem to
// be 0 high and fall onto each other; they have to be 100 apart in the end.
TEST_F(ScrollViews, RecycledRowsWithHeightsOfTheirOwnThatAScriptLetsGrowInStandBelowEachOther)
{
    Show({.view = "DlgRecycleFitContentScrollView",
          .grid = "DlgGridRecycleFitContent",
          .cellTweens = {Of("TweenScale", {{"tweenGroup", 2}, {"from", {0, 0, 1}}, {"enabled", false}})}},
         "DlgRecycleScrollView");
    Lua("fill(12) list:PlayViewTween(2, true, nil)"), Step(80);
    for (int row = 0; row < 3; ++row)
        EXPECT_NEAR(Depth(view->FindCell(row)), 50 + 100 * row, 0.1);
}

// Group 0 is open and its list is filled again, so the rows enter from x = 300. Three frames later
// the next fill closes the group, and folding must not stop the slide on its way.
TEST_F(ScrollViews, AGroupThatARefreshClosesWhileTheRowsSlideInComesToItsPlace)
{
    Show({.view = "DlgFoldingFitContentScrollView",
          .grid = "DlgGridFitContent",
          .cell = "DlgFoldingFitContentScrollCellSetting",
          .slidesFrom = {300, 0, 0}});
    Lua("fill(3, 0)"), Step(60);
    Lua("list:UpdateView(0)"), Step(3);
    Lua("list:UpdateView(-1)"), Step(60);
    EXPECT_NEAR(view->GetCell(0)->GetTransform().LocalPosition().x, 0, 0.1);
}

// The rows fade in one after the other, and the fourth still waits at an alpha of 0. A change of
// colour for the selection sets a colour with an alpha of its own, which would show the row too
// early.
TEST_F(ScrollViews, ARowThatWaitsToFadeInIsNotSeenBeforeWhenAnotherOneIsSelected)
{
    const Json golden = {{"_selectType", "ChangeColor"}, {"_target", At("List/View/Grid/Cell")}};
    Show({.cellFields = {{"_animDiffTime", 0.1}, {"_selectChanges", Json::array({golden})}},
          .cellTweens = Json::array({Of("TweenAlpha", {{"tweenGroup", -1}, {"from", 0}, {"enabled", false}})})});
    // This is called for each row as it is filled, so the change of colour meets the waiting fade
    // already at the first fill.
    Lua("function create(cell) cell:ApplySelectChange(false) end"); // as the script of a row hears of its selection
    const auto alpha = [this] { return view->GetCell(3)->GetNode()->Get<engine::UIWidget>()->alpha(); };
    for (const char* const select : {"list:UpdateViewOnly(0)", "list:GetCell(3):ApplySelectChange(false)"})
    {
        Lua("fill(4)"), Step(5);
        Lua(select);
        EXPECT_EQ(alpha(), 0) << select;
        Step(90);
        EXPECT_NEAR(alpha(), 1, 0.01) << select;
    }
}

// Two sets of changes share the same targets: the selection makes the row 1.5 times as large and
// its icon yellow, a press makes it 0.5 and blue. When the press ends, what comes back must be the
// state of the selection at that time, not what was there when the press was first set up.
TEST_F(ScrollViews, ASelectedRowIsStillLargerAndGoldenWhenItWasPressedOrHidden)
{
    const auto changes = [](float scale, const Json& color)
    {
        return Json{
            {{"_selectType", "ChangeScale"},
             {"_target", At("List/View/Grid/Cell")},
             {"_selectedScale", {scale, scale, 1}}},
            {{"_selectType", "ChangeColor"}, {"_target", At("List/View/Grid/Cell/Icon")}, {"_selectedColor", color}}};
    };
    Show({.view = "DlgScrollView",
          .grid = "DlgGrid",
          .cellParts = {Part("Icon", Json::array({Of("UISprite")}))},
          .cellFields = {{"_selectChanges", changes(1.5f, {1, 1, 0, 1})},
                         {"ClickChanges", changes(0.5f, {0, 0, 1, 1})}}});
    Lua("fill(2)"), Step(2);
    DlgCellSetting *const row = view->GetCell(0), *const other = view->GetCell(1);
    other->ApplySelectChange(false);
    // The other row has a scale that neither set knows about, and it has to keep it through the
    // presses.
    other->GetTransform().LocalScale(engine::vec3(1.2f)); // as a script shows what is new
    const auto* const icon = row->GetNode()->Find("Icon")->Get<engine::UISprite>();
    row->ApplySelectChange(true);
    for (DlgCellSetting* const cell : {row, other}) // the default changes also come after the first selection
    {
        cell->ClickChanges[0] = cell->ClickChanges[0]->Clone();
        cell->ClickChanges[0]->SetTarget(&cell->GetTransform());
    }
    for (const bool isSelected : {true, false})
    {
        // Selected first and then not, so the values to go back to change between the rounds.
        row->ApplySelectChange(isSelected);
        for (const bool isHidden : {false, true, false})
        {
            // Gray goes on and off again over the three rounds. It lies over the colour: the
            // icon's own colour stays that of the selection, and just the colour that is shown is
            // gray.
            row->SetGray(isHidden);
            for (DlgCellSetting* const pressed : {row, other})
                isHidden ? Lua("list:Hide() list:Show()") : (pressed->OnPress(true), pressed->OnPress(false));
            EXPECT_EQ(other->GetTransform().LocalScale().x, 1.2f);
            EXPECT_EQ(row->GetTransform().LocalScale().x, isSelected ? 1.5f : 1) << isHidden;
            EXPECT_EQ(icon->OwnColor(), isSelected ? engine::Color(1, 1, 0, 1) : engine::WHITE) << isHidden;
            EXPECT_EQ(icon->IsGrayColor(icon->color()), isHidden);
        }
    }
}

// Each row holds a grid of icons, which are cells as well and have an entry slide of their own.
// When the outer list is shown again the inner slides restart too, and have to end at the places
// that the inner grid has given by then.
TEST_F(ScrollViews, AListInARowKeepsItsCellsInPlaceWhenTheRowsEnterAgain)
{
    const Json slide = Of("TweenPosition", {{"tweenGroup", -1}, {"from", {0, 60, 0}}, {"enabled", false}});
    const Json icon = Part("Icon", Json::array({Of("UIWidget"), Of("DlgCellSetting"), slide}));
    const Json fields = {{"_sourceCellObj", At("List/View/Grid/Cell/Icons/Grid/Icon")}, {"_cellSize", {20, 20}}};
    const Json icons = Part("Icons", Json::array({Of("DlgGridView", fields)}),
                            Json::array({Part("Grid", Json::array({Of("DlgGrid")}), Json::array({icon}))}));
    Show({.view = "DlgScrollView", .grid = "DlgGrid", .cellParts = Json::array({icons})});
    Lua("fill(1) icons = ZoDialog.ZoDlgGridView(list:GetCell(0), 'Icons')");
    Lua("icons:InitView(2, function() end, nil) icons:UpdateView(-1)"), Step(2);
    const auto* const row = view->GetCell(0)->GetNode()->GetBelow<DlgGridView>();
    const auto place = [row](int position) { return row->GetCell(position)->GetTransform().LocalPosition(); };

    // Icons are 20 apart, so the fourth is at x = 60. It was added without a new start of the
    // slides and enters for the first time with the outer list.
    Lua("icons:SetCellCount(4) icons:UpdateViewOnly(-1) list:Hide() list:Show()"), Step(100);
    EXPECT_EQ(place(3), engine::vec3(60, 0, 0)) << "a new one";
    // Without the first icon the fourth stands in the third place, at x = 40.
    Lua("icons:GetCell(0):Hide() icons:Reposition() list:UpdateView(-1)"), Step(100);
    EXPECT_EQ(place(3), engine::vec3(40, 0, 0)) << "one that has moved up";
}

// The icon being dragged is a copy that hangs in the list's hierarchy far from its row. The
// callback updates the list at the moment of the release, and the copy must not count as part of a
// row's height then.
TEST_F(ScrollViews, AListMakesNoRoomForTheItemInThePlayersHand)
{
    const Json icon = Part("Icon", Json::array({Of("UIWidget"), Of("BoxCollider", {{"size", {100, 100, 0}}}),
                                                Of("UIDragDropItemToMouseSetting", {{"cloneOnDrag", true}}),
                                                Of("UIDragDropTargetObjSetting")}));
    Show({.view = "DlgFitContentScrollView", .grid = "DlgGridFitContent", .cellParts = {icon}});
    Lua("function create(cell) ZoDialog.ZoDlgDragDropTargetObj(cell, 'Icon'):SetDragReleaseCallback(function()"
        "    note('dropped' .. cell.Index) list:UpdateView(-1) end) end fill(10)");
    Step(2), Heard();
    const vec2 middle = engine::Screen::Size() / 2.0f;
    // At 40 above the middle the finger is 175 from the start edge, in cell 1; the last move takes
    // it to 15, in cell 0, which is where the drop is told.
    engine::InputFeed::FingerDown(0, middle + vec2(0, 40)), Step();
    for (const float height : {100, 150, 200}) // from the second cell to the upper part of the first
        engine::InputFeed::FingerMove(0, middle + vec2(0, height)), Step();
    engine::InputFeed::FingerUp(0), Step(60);
    EXPECT_EQ(Heard().substr(0, 8), "dropped0");
    for (const int row : {0, 1, 2})
        EXPECT_NEAR(Depth(view->GetCell(row)), 50 + 100 * row, 0.1);
}

// The cell itself is what is carried, as a copy. A new cell shifts the others in a list that grows
// upwards, but the one in the hand has to stay under the finger, and the new one must leave no
// space for it.
TEST_F(ScrollViews, ACellThatJoinsAListWhileAnotherIsCarriedLeavesNoGapAndTheOtherInTheHand)
{
    const Json carried = Of("UIDragDropItemToMouseSetting", {{"cloneOnDrag", true}});
    for (const bool isUpForward : {false, true})
    {
        Show({.view = "DlgScrollView",
              .grid = "DlgGrid",
              .fields = {{"_isUpForward", isUpForward}},
              .cellTweens = Json::array({carried})});
        Lua("fill(2)"), Step(2);
        const vec2 middle = engine::Screen::Size() / 2.0f;
        // With two cells a list that grows upwards has the first at 280 from the start edge, 65
        // below the middle; otherwise the first is at 50, which is 165 above it.
        const float toFirst = isUpForward ? -65 : 165;
        engine::InputFeed::FingerDown(0, middle + vec2(0, toFirst)), Step();
        for (const float way : {35, 65})
            engine::InputFeed::FingerMove(0, middle + vec2(0, toFirst - way)), Step();
        // The copy is not among the list's cells, so it is found as the item that says it is being
        // dragged.
        const auto items = view->GetNode()->GetAllBelow<engine::UIDragDropItem>();
        const auto inHand = std::ranges::find_if(items, &engine::UIDragDropItem::IsDragging);
        ASSERT_NE(inHand, items.end());
        const float height = (*inHand)->GetTransform().Position().y;
        Lua("list:AddCell()"), Step();
        EXPECT_NEAR((*inHand)->GetTransform().Position().y, height, 1e-3) << isUpForward;
        engine::InputFeed::FingerUp(0), Step(2);
        // The third cell is the lowest in both cases: at the view's end in the list that grows
        // upwards, and as the third from the start in the other.
        EXPECT_NEAR(Depth(view->GetCell(2)), isUpForward ? 380 : 250, 0.1);
    }
}

// A list in which the mark of the selected cell slides from the old one to the new one in 0.2 s.
struct SlidingHighlight : ScrollGame
{
    void Show(const std::string& view, const std::string& grid, int rows = 1)
    {
        const Json slide = Of("TweenPosition", {{"tweenGroup", -3}, {"duration", 0.2}, {"enabled", false}});
        const Json change = {{"_selectType", "TweenSelect"}, {"_target", At("List/View/Grid/Cell/Glow")}};
        ScrollGame::Show({.view = view,
                          .grid = grid,
                          .cellParts = Json::array({Part("Glow", Json::array({Of("UIWidget"), slide}))}),
                          .cellFields = {{"_selectChanges", Json::array({change})}},
                          .rows = rows});
    }
    // The item needs a cell object at the time, so the tests ask for items that are in view.
    bool Has(int item) const { return view->FindCell(item)->GetNode()->Find("Glow"); }
};

// The mark is a widget and hangs between two rows while it slides. The fill comes two frames into
// that, and a list that measures its rows by what is in them must not take the mark for a part of
// one.
TEST_F(SlidingHighlight, LeavesNoGapInAListThatIsFilledMeanwhile)
{
    Show("DlgFitContentScrollView", "DlgGridFitContent");
    Lua("fill(6, 0)"), Step(2);
    Lua("list:SelectCell(2)"), Step(2);
    Lua("list:UpdateView(2)"), Step(20);
    for (int i = 0; i < 6; ++i)
        EXPECT_NEAR(Depth(view->GetCell(i)), 50 + i * 100, 0.1) << i;
}

// Going to item 15 of an endless list takes the old cell out of view, where it is switched off
// together with what is in it. The mark has to arrive nonetheless.
TEST_F(SlidingHighlight, ArrivesThoughAnEndlessListSwitchesItsCellOff)
{
    Show("DlgEndlessScrollView", "DlgGridEndless");
    Lua("fill(30, 0)"), Step(20);
    Lua("list:SelectAndScrollToCell(15, true)"), Step(100);
    EXPECT_TRUE(Has(15));
}

TEST_F(SlidingHighlight, ArrivesThoughARecycledListScrollsMeanwhile)
{
    Show("DlgRecycleScrollView", "DlgGridRecycle", 3);
    Lua("fill(30, 18)"), Step(20);
    Lua("list:UpdateView(9)"), Step(2);
    Lua("list:ScrollToCell(0)"), Step(20);
    EXPECT_TRUE(Has(9));
}

// Both 12 and 11 items take four lines, which fit into the view, so the list has no reason to
// move. One cell loses its item while the mark is under way from item 7 to item 1.
TEST_F(SlidingHighlight, ArrivesInARecycledListThatGetsShorterMeanwhile)
{
    Show("DlgRecycleScrollView", "DlgGridRecycle", 3);
    Lua("fill(12, 7)"), Step(20);
    Lua("list:SelectCell(1)"), Step(2);
    Lua("list:SetCellCount(11) list:UpdateView(1)"), Step(20);
    EXPECT_TRUE(Has(1));
    EXPECT_NEAR(Scrolled(), 0, 0.1);
}

// The text is set without a fill; the first text makes the cell, and the second has to go into the
// same one.
TEST_F(ScrollViews, ATextViewHasOneCellWithItsText)
{
    Show({.view = "DlgScrollTextView",
          .grid = "DlgGrid",
          .cellParts = Json::array({Part("Text", Json::array({Of("UILabel")}))})});
    Lua("list.text = 'first' list.text = 'second' list:ScrollToTop(true)"), Step();
    ASSERT_EQ(view->GetCellCount(), 1);
    EXPECT_EQ(view->GetCell(0)->GetNode()->GetBelow<engine::UILabel>()->text(), "second");
    EXPECT_EQ(Complaints(), 0);
}

// Shares one list of groups that fold. A closed group is 100 long and an open one 300, so ten
// groups end at 570 when closed and at 770 with one open.
struct FoldingList : ScrollGame
{
    /// Ten groups, whose content of 200 hangs below the header.
    FoldingList()
    {
        Json content = Part("Tween", Json::array({Of("UIWidget", {{"height", 200}, {"pivot", "Top"}}),
                                                  Of("TweenScaleForFitContent",
                                                     {{"from", {1, 0, 1}}, {"to", {1, 1, 1}}, {"enabled", false}})}));
        content["position"] = {0, -50, 0};
        const Kind kind{.view = "DlgFoldingFitContentScrollView",
                        .grid = "DlgGridFitContent",
                        .cell = "DlgFoldingFitContentScrollCellSetting",
                        .fields = {{"_foldingTime", 0.2}, {"_foldingCellEndPos", {0, -85}}},
                        .cellParts = Json::array({content})};
        // A copy of the same list in a dialog that is kept when closed.
        AddDialog("Cached", {{"UseCache", true}}, {Layout(kind)});
        Show(kind);
        // Setting the callback to nil leaves the first one in place, as the "true" and "false"
        // that the tests hear come from it. For each change the list's callback speaks before that
        // of the group.
        Lua(R"lua(
            function create(cell) cell:SetOnExtendCallback(function(opens) note(cell.Index .. (opens and "opens" or "closes")) end) end
            list:SetOnStartExtendCallback(function(opens) note(opens) end)
            list:SetOnStartExtendCallback(nil)
            fill(10))lua");
        Step(2);
    }
    bool MayDrag() const { return view->_scrollView->enableDrag; }
};

// Follows a list through opening, changing over and closing. Selecting a group turns it over, so a
// second selection of the same one closes it; another one closes the first and opens the second.
TEST_F(FoldingList, OneGroupIsOpenAtATime)
{
    EXPECT_FALSE(view->GetCell(1)->GetNode()->Find("Tween")->IsActive());
    Lua("list:SelectCell(1, false)");
    EXPECT_EQ(Heard(), "true 1opens");
    // Dragging is off while the group unfolds and has to be on again when it is done.
    EXPECT_FALSE(MayDrag());
    Lua("assert(not list:GetCell(1).IsFolding and not list:GetCell(1).IsFoldingFinished)"), Step(100);
    Lua("assert(list:GetCell(1).IsFoldingFinished)");
    EXPECT_EQ(Heard(), "aligned1");
    EXPECT_TRUE(MayDrag());
    EXPECT_NEAR(Depth(view->GetCell(1)), 50, 0.1);
    // The next header comes after 100 of header and 200 of content: 50 + 300 = 350.
    EXPECT_NEAR(Depth(view->GetCell(2)), 350, 0.1);

    Lua("list:SelectCell(9, false)");
    EXPECT_EQ(Heard(), "false 1closes true 9opens");
    Step(100);
    EXPECT_FALSE(view->GetCell(1)->GetNode()->Find("Tween")->IsActive());
    // At the end of the list the open group takes the last 300 of the view, so its header's middle
    // is at 430 - 200 - 50 = 180.
    EXPECT_NEAR(Depth(view->GetCell(9)), 180, 0.1); // its content ends with the view
    Lua("told() list:SelectCell(9, false)"), Step(100);
    EXPECT_EQ(Heard(), "false 9closes");
    EXPECT_NEAR(Depth(view->GetCell(9)), 380, 0.1);

    // Without folding the group is selected and scrolled to like a plain cell. The index -1 is
    // refused with a note in the log, and group 4 stays as it is.
    Lua("list:GetCell(4).EnableFolding = false list:SelectAndScrollToCell(4) list:SelectAndScrollToCell(-1)"), Step(20);
    EXPECT_EQ(Heard(), "selected4 aligned4");
    EXPECT_EQ(log.Count("nIndex >= _cellList.Count , index = -1"), 1);
}

// The callback plays tweens on the header in the middle of the folding, which must not replace the
// step that switches the content off at the end. Six frames in, the content is still there and
// shrinks; twenty later it is off.
TEST_F(FoldingList, AGroupFoldsAlsoWhenItsScriptPlaysATweenOnIt)
{
    Lua("header = list:GetCell(1) header:SetOnExtendCallback(function(opens) header:PlayTween(2, opens, nil) end)");
    Lua("list:SelectCell(1)"), Step(100), Lua("list:SelectCell(1)"), Step(6);
    EXPECT_TRUE(view->GetCell(1)->GetNode()->Find("Tween")->IsActive());
    Step(20);
    EXPECT_FALSE(view->GetCell(1)->GetNode()->Find("Tween")->IsActive());
}

// Turning the groups directly opens five at once, which makes the list 1000 + 5 * 200 = 2000 long.
// Closing them at the end of the list shortens it by 1000 above the view, and the last header has
// to follow to 380.
TEST_F(FoldingList, ClosingLongGroupsTakesNothingOutOfView)
{
    Lua("function turn() for i = 0, 4 do list:GetCell(i):ChangeFoldState() end end turn()"), Step(100);
    Lua("list:ScrollToBottom() turn()"), Step(100);
    EXPECT_NEAR(Depth(view->GetCell(9)), 380, 3);
}

// Group 9 is opened from both ends of the list and with contents of three lengths. If the group
// fits, its end comes to the end of the view: 430 - 200 - 50 = 180 and 430 - 60 - 50 = 320. With
// 900 it does not fit, and its header goes to the start edge.
TEST_F(FoldingList, AnOpenedGroupIsInViewAndNoGapBelowTheLast)
{
    const DlgCellSetting* const last = view->GetCell(9);
    const struct
    {
        std::string from;
        int content;
        float depth;
    } groups[] = {{"ScrollToBottom", 200, 180}, {"ScrollToTop", 60, 320}, {"ScrollToBottom", 900, 50}};
    for (const auto& group : groups)
    {
        last->GetNode()->Find("Tween")->Get<engine::UIWidget>()->height(group.content);
        Lua("list:" + group.from + "() list:SelectCell(9)"), Step(100);
        EXPECT_NEAR(Depth(last), group.depth, 0.1) << group.content;
        // Closes the group, so the next case starts with all groups closed.
        Lua("list:SelectCell(9)"), Step(100);
    }

    Lua("list:SelectCell(1)"), Step(100), Lua("list:ScrollToBottom()"), Drag(-10);
    EXPECT_NEAR(Depth(last), 380, 0.1) << "the open one is above";
    // The glide to group 7 starts while group 1 is open, and the list becomes 200 shorter on the
    // way. The goal has to shrink with it, or the list would end past its end.
    Lua("list:ScrollToTop() list:ScrollToCell(7, true) list:SelectCell(1)"), Step(100);
    EXPECT_NEAR(Depth(last), 380, 0.1) << "it has closed on the way";
    last->GetNode()->Find("Tween")->Get<engine::UIWidget>()->height(200);
    // The finger is not lifted until the end, so the scroll to the opened group has to get its way
    // against it.
    Pull(-6, 10), Lua("list:SelectCell(9)"), Step(100);
    EXPECT_NEAR(Depth(last), 180, 0.1) << "a finger holds the list";
}

// With 7 to 9 hidden, group 6 is the last that counts and has to behave like one: at 180 when it
// is open and at 380 when it has closed.
TEST_F(FoldingList, HiddenGroupsLeaveNoGap)
{
    Lua("for i = 7, 9 do list:GetCell(i):Hide() end list:Reposition() list:SelectCell(6)"), Step(100);
    EXPECT_NEAR(Depth(view->GetCell(6)), 180, 0.1);
    Lua("list:SelectCell(6)"), Step(100); // which closes it
    EXPECT_NEAR(Depth(view->GetCell(6)), 380, 0.1);
    Lua("list:ScrollToTop() list:SelectCell(1)"), Step(100);
    Lua("function all(act) for i = 0, 9 do local cell = list:GetCell(i) cell[act](cell) end list:Reposition() end");
    // The group closes with all headers hidden, so there is no layout to keep it in view. When
    // they return the list must not remember the length of the open group.
    Lua("list:SelectCell(1) all('Hide')"), Step(100), Lua("all('Show')");
    EXPECT_NEAR(Depth(view->GetCell(1)), 50, 0.1) << "none was shown when it had closed";
}

// The open group is among those hidden, and its 200 of content must go with it. Six groups are
// left, which end at 600 - 430 = 170, and the drag by 200 comes back to that.
TEST_F(FoldingList, AHiddenOpenGroupTakesNoRoom)
{
    Lua("list:SelectCell(1)"), Step(100);
    Lua("for i = 0, 3 do list:GetCell(i):Hide() end list:Reposition()"), Drag(200);
    EXPECT_NEAR(Depth(view->GetCell(9)), 380, 0.1);
}

// One header and 500 of content make 600, which can be scrolled by 170. The drag stops at 150 in
// the middle of the content; aligning to the header, the only one shown, would make the text's end
// unreadable.
TEST_F(FoldingList, ALongGroupIsReadToItsEndAlsoWhenTheOthersAreHidden)
{
    Lua("for i = 1, 9 do list:GetCell(i):Hide() end list:Reposition()");
    view->GetCell(0)->GetNode()->Find("Tween")->Get<engine::UIWidget>()->height(500);
    Lua("list:SelectCell(0)"), Step(100), Drag(150);
    EXPECT_NEAR(Scrolled(), 150, 0.1);
}

// The list does not move to align, but it still has to note which group the drag ended at.
TEST_F(FoldingList, ADragOfItsOnlyGroupIsNoted)
{
    Lua("fill(1)"), view->GetCell(0)->GetNode()->Find("Tween")->Get<engine::UIWidget>()->height(500);
    Lua("list:SelectCell(0)"), Step(100), Drag(150);
    EXPECT_NEAR(Scrolled(), 150, 0.1);
    EXPECT_EQ(view->GetLatestCenterIndex(), 0);
}

// With frames of 0.1 s the folding time of 0.2 is over after very few of them. The length of the
// list has to be that of the finished group even so, which shows in the progress at its end and in
// the tip that is gone.
TEST_F(FoldingList, ItKnowsItsLengthAlsoOnASlowDevice)
{
    for (const int group : {1, 9})
        Lua("list:SelectCell(" + std::to_string(group) + ")"), Step(30, 0.1);
    EXPECT_NEAR(view->GetProgress(), 1, 1e-3);
    EXPECT_FALSE(IsShown("Tail"));
}

// An UpdateView() closes the groups and starts the list over. The steps go through states in which
// a group is open, opening or already closed again, and none may scroll the list afterwards or
// open a group.
TEST_F(FoldingList, FilledAnewItStaysAtItsStart)
{
    Lua("list:SelectCell(9)"), Step(100);
    Lua("list:UpdateView(-1)"), Step(100); // which closes the last group
    EXPECT_NEAR(Scrolled(), 0, 0.1);
    // The scroll to group 4 is still to come when the fill does away with its reason.
    Lua("list:SelectCell(4) list:UpdateView(-1)"), Step(100);
    EXPECT_NEAR(Scrolled(), 0, 0.1);
    Lua("list:SelectCell(1)"), Step(100);
    // A scroll that the script asks for after the fill does count: group 5 starts at 500, less
    // than the end at 570.
    Lua("list:UpdateView(-1) list:ScrollToCell(5)"), Step(100); // or where it is scrolled at once
    EXPECT_NEAR(Depth(view->GetCell(5)), 50, 0.1);
    Lua("list:SelectCell(1) list:SetCellCount(0) list:UpdateView() list:SetCellCount(10) list:UpdateView()");
    Lua("assert(list:GetCell(1).IsFolding, 'it was empty in between')");
    // Two selections in a row open and close the group before a frame has passed; the fill must
    // not take the first for the last word.
    Lua("list:SelectCell(2) list:SelectCell(2) list:UpdateView(-1) assert(list:GetCell(2).IsFolding)");
    Lua("list:SelectCell(2) list:SelectCell(2) told() list:UpdateView(4)");
    EXPECT_FALSE(HasHeard("2opens")) << "it was closed";
}

// The first round has group 1 open and the second one closed, as the selection turns it over. The
// update in place has to keep that state and must not play the folding again, so the last header
// is checked in each of 100 frames.
TEST_F(FoldingList, RefreshedItStaysAsThePlayerHasIt)
{
    for (const bool isOpen : {true, false})
    {
        Lua("list:ScrollToCell(0) list:SelectCell(1)"), Step(100);
        Lua("list:ScrollToCell(9)"), Step(100);
        const float place = Depth(view->GetCell(9));
        engine::Node* const content = view->GetCell(1)->GetNode()->Find("Tween");
        // What the group contains gets shorter while it is above the view, so the list has to
        // adjust without the visible part moving.
        content->Get<engine::UIWidget>()->height(100); // half of it is done
        Lua("list:UpdateViewOnly(list.CurSelectIndex)");
        EXPECT_TRUE(MayDrag());
        for (int frame = 0; frame < 100; ++frame)
        {
            Step(1);
            ASSERT_NEAR(Depth(view->GetCell(9)), place, 0.1) << isOpen << ' ' << frame;
        }
        EXPECT_EQ(content->IsActive(), isOpen);
    }
    // The update comes before the first frame of the unfolding and must not cut it short.
    Lua("list:SelectCell(2) list:UpdateViewOnly(2)"), Step(2); // as the choice of a group may do
    Lua("assert(not list:GetCell(2).IsFoldingFinished, 'it does not unfold')");
}

// Two switches act on the same flag: the lock during the folding and the script's own. Hiding the
// list ends the folding and its lock, which gives back what the script wants, true in the first
// case and false after EnableDrag(false).
TEST_F(FoldingList, TheLockLeavesTheScriptsSwitchAlone)
{
    Lua("list:SelectCell(1) list:Hide()");
    EXPECT_TRUE(MayDrag());
    Lua("list:Show() list:EnableDrag(false) list:SelectCell(2)"), Step(20);
    EXPECT_FALSE(MayDrag());
    Lua("list:Hide()");
    EXPECT_FALSE(MayDrag());
}

// No tween runs in a hidden list, so a group that is turned there has to be finished at once and
// has to look like it when the list is shown.
TEST_F(FoldingList, GroupsThatChangeWhileTheyAreHiddenShowIt)
{
    // Lists the groups whose content is switched on and at full height, so one that is half
    // unfolded is not counted.
    const auto openContents = [&]
    {
        std::string open;
        for (const auto& cell : view->GetCellList())
            if (const auto* const content = cell->GetNode()->Find("Tween");
                content->IsActive() && content->GetTransform().LocalScale().y == 1)
                open += std::to_string(cell->Index());
        return open;
    };
    Lua("list:SelectCell(1)"), Step(30);
    EXPECT_EQ(openContents(), "1");
    Lua("list:Hide() list:SelectCell(3) assert(list:GetCell(3).IsFoldingFinished) list:Show()"), Step(30);
    EXPECT_EQ(openContents(), "3");
    // Four headers and 200 of content make 600, more than the view holds, so the tip at the end
    // has to show.
    Lua("fill(4) list:SelectCell(2)"), Step(30);
    EXPECT_TRUE(IsShown("Tail"));

    // Group 9 is gone when the scroll to it would come. The list of three groups with one open is
    // 500 long, and it has to stay at its start, where group 1 ends at 400.
    Lua("fill(10) list:SelectCell(9) fill(3)"), Step(10); // the scroll to that group is still to come
    Lua("list:SelectCell(1)"), Step(100);
    EXPECT_NEAR(Depth(view->GetCell(0)), 50, 0.1);
}

// The scroll to an opened group waits for the group to unfold and so may come after the list was
// hidden. The three cases hide it before the selection, fill it anew while hidden, or hide it
// right after. Group 5 goes to the start edge; the last one ends with the view, at 180.
TEST_F(FoldingList, AGroupThatOpensWhileTheListIsHiddenIsInViewOnceItShows)
{
    Lua("list:SelectCell(1)"), Step(30);
    for (const std::string before : {"list:Hide()", "list:Hide() list:ClearCellList() fill(10, 0)", ""})
        for (const auto& [group, depth] : {std::pair(5, 50), {9, 180}}) // the last one's content ends with the view
        {
            Lua(before + " list:SelectAndScrollToCell(" + std::to_string(group) + ") list:Hide()"), Step(30);
            Lua("list:Show()"), Step(100);
            EXPECT_EQ(view->CurSelectIndex(), group);
            EXPECT_NEAR(Depth(view->GetCell(group)), depth, 0.1) << before;
        }
    // That scroll has been carried out already, so showing the list again must leave it where the
    // script has put it since.
    Lua("list:ScrollToCell(0)"), Step(2), Lua("list:Hide() list:Show()"), Step(100);
    EXPECT_NEAR(Scrolled(), 0, 0.1) << "it has been there";

    Lua("list:Hide() fill(10, 5) list:Show() told()"), Step(100);
    EXPECT_EQ(Heard(), "aligned5") << "once";
    // The scroll to group 8 is under way when group 3 is selected and the list is hidden. The
    // later one counts once it shows.
    Lua("list:SelectCell(8)"), Step(6), Lua("list:SelectCell(3)"), Step(10); // the first one's scroll has begun
    Lua("list:Hide() list:Show()"), Step(100);
    EXPECT_NEAR(Depth(view->GetCell(3)), 50, 0.1);
}

// The first opening ends two frames after group 9 was selected, so the group is unfolding and the
// list is about to scroll when the dialog goes into the cache. The second opening must find none
// of it.
TEST_F(FoldingList, ACachedOneOpensAtItsStartWithClosedGroups)
{
    for (int opening = 0; opening < 2; ++opening)
    {
        Lua("list = wrapper(open('Cached'), 'List') list:InitView(10, create, note) list:UpdateViewOnly(-1)"), Step(60);
        view = UI().GetDlgPanel("Cached")->GetStellet()->GetBelow<DlgScrollView>();
        EXPECT_NEAR(Scrolled(), 0, 0.1) << opening;
        Lua("assert(list:GetCell(9).IsFolding) list:SelectCell(9)"), Step(2);
        Lua("ui:CloseDialog('Cached', true)"), Step(2);
    }
}

// The callback comes in the middle of the change of a group. In the first case it fills the list
// anew, which closes the group that is just opening; in the second it closes the dialog that the
// list is in. The code after the callback has to cope with both.
TEST_F(FoldingList, ItsCallbackMayUpdateOrCloseIt)
{
    Lua("list:SetOnStartExtendCallback(function(opens) if opens then list:UpdateView() end end) list:SelectCell(1)"),
        Step(30);
    Lua("assert(list:GetCell(1).IsFolding)"
        "list:SetOnStartExtendCallback(function() dialog:Close() end) list:SelectCell(2)");
    Step(30);
    EXPECT_EQ(Complaints(), 0);
}

// The height is asked for in the same script call as the fill, so it has to be known before the
// first frame. A cell is then added while the others are still sliding in, and none of them may
// end beside its place or leave a gap.
TEST_F(ScrollViews, AFitContentViewIsLaidOutByItsFirstUpdate)
{
    Show({.view = "DlgFitContentScrollView",
          .grid = "DlgGridFitContent",
          .fields = {{"_scrollBarType", "NotDisplay"}},
          .slidesFrom = {200, 0, 0}});
    Lua("fill(10) assert(list:GetViewHeight() == 1000)"), Step(3);
    Lua("list:AddCell()"), Step(30); // while the others are on their way
    for (const auto& cell : view->GetCellList())
        EXPECT_LT(glm::distance(cell->GetCenterPos(), vec2(0, -100 * cell->Index())), 0.2) << cell->Index();
}

// The view's middle is at -200, so its first cell belongs at -200 + 165 = -35. Four cells fit
// whole into the 430 and the fifth is cut at 400 to 500, which does not count as visible.
TEST_F(ScrollViews, AViewOffItsOriginKnowsWhatItShows)
{
    Show({.view = "DlgScrollView",
          .grid = "DlgGrid",
          .fields = {{"_viewCenter", {80, -200}}, {"_firstCellPos", {80, -35}}}});
    Lua("fill(10) for i = 0, 9 do assert(list:GetCell(i):IsVisibleInView() == (i < 4), i) end");
}

// The rich label may have labels below it for its pieces, so all labels in the cell are searched.
// Exactly one may carry the second text, which also shows that it is not written twice.
TEST_F(ScrollViews, ATextViewMayHaveARichLabel)
{
    Show({.view = "DlgScrollTextView",
          .grid = "DlgGrid",
          .fields = {{"useRichLabel", true}},
          .cellParts = Json::array({Part("Text", Json::array({Of("UILabel"), Of("DlgRichLabel")}))})});
    Lua("list.text = 'first' list.text = 'second'"), Step();
    const auto labels = view->GetCell(0)->GetNode()->GetAllBelow<engine::UILabel>();
    EXPECT_EQ(std::ranges::count_if(labels, [](const auto* label) { return label->text() == "second"; }), 1);
}

} // namespace
