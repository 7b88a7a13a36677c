/*
 * Tests a recycling list through its Lua interface and through simulated fingers: which items its
 * few objects are bound to, where the view stands, and what is left in an object from the item it
 * showed before. Most tests build a dialog with Show, run a line of Lua, let frames pass with Step
 * and compare the numbers noted by the script or the depths of cells. Heard returns the notes and
 * empties them, so each call covers what happened since the last one. By default cells are 100
 * long in a view of 430, which six objects cover, and 100 items thus end at 10000 - 430 = 9570.
 */
#include "ui/lists/scroll/scrollgame.h"

#include "engine/widgets/controls/uiinput.h"
#include "engine/widgets/controls/uislider.h"
#include "engine/widgets/sprites/uisprite.h"
#include "engine/widgets/sprites/uitexture.h"
#include "script/reference.h"
#include "ui/lists/grids/dlggridrecycle.h"
#include "ui/lists/scroll/dlgrecyclescrollview.h"
#include "web/httpserver.h"

namespace
{

struct RecycleList : ScrollGame
{
    // The cast is unchecked, so it may be used only after Show has built a view of this class or
    // one derived from it.
    DlgRecycleScrollView& List() const { return static_cast<DlgRecycleScrollView&>(*view); }
    // The last call throws away the notes of the filling, so a test begins with nothing heard.
    void Fill(const Kind& kind = {}) { Show(kind), Lua("fill(100)"), Step(), Heard(); }
};

// The numbers are heard in the order of the objects, not of the places. From 95 the sixth object
// would need item 100, which does not exist, so it takes 94, six before. The starts 96 and 500
// both end with the last six items, 94 to 99.
TEST_F(RecycleList, ARefreshNearTheEndFoldsTheObjectsBack)
{
    Show({});
    Lua("fill(100)");
    EXPECT_EQ(Heard(), "0 1 2 3 4 5");
    for (const auto& [index, items] : std::map<int, std::string>{{10, "10 11 12 13 14 15"},
                                                                 {95, "95 96 97 98 99 94"},
                                                                 {96, "99 94 95 96 97 98"},
                                                                 {500, "99 94 95 96 97 98"}})
    {
        List().RefreshOutsideCells(index);
        EXPECT_EQ(Heard(), items);
    }
    // The name joins the number of the object, 1, with that of the item it shows, 94.
    EXPECT_EQ(view->GetCell(1)->Name(), "1_94_Cell");

    Lua("list:UpdateView(97)");
    EXPECT_EQ(Heard(), "99 94 95 96 97 98 aligned97 selected97");
    // Item 97 would begin at 9700, beyond the end, so the view stops at 9570.
    EXPECT_NEAR(Scrolled(), 9570, 0.1);
    Lua("list:UpdateView(40)"); // from a view that is not at its start
    EXPECT_EQ(Heard(), "40 41 42 43 44 45 aligned40 selected40");
    Step(3);
    // The frames after a refresh must not bind anything a second time.
    EXPECT_EQ(Heard(), "");
    EXPECT_NEAR(Scrolled(), 4000, 0.1);
    EXPECT_EQ(Complaints(), 0);
}

// The parameters are whether the list is horizontal and the type of its scroll bar.
struct RecycleProgress : RecycleList, testing::WithParamInterface<std::tuple<bool, std::string>>
{
};
INSTANTIATE_TEST_SUITE_P(Ways, RecycleProgress,
                         testing::Combine(testing::Bool(), testing::Values("Display", "NotDisplay")));

TEST_P(RecycleProgress, ItIsSetInOneFrameAndReadBack)
{
    Show({.fields = {{"_scrollBarType", std::get<1>(GetParam())}}, .isHorizontal = std::get<0>(GetParam())});
    Lua("fill(100) told() list:SetProgress(0.5)");
    // Six numbers of two digits and five spaces make 17 characters; an object bound twice would
    // add to them.
    EXPECT_EQ(Heard().size(), 17u); // each object is bound once
    EXPECT_EQ(Bound(), "47 48 49 50 51 52");
    // Half of the way of 9570, which lies inside item 47.
    EXPECT_NEAR(Scrolled(), 4785, 0.1);
    EXPECT_NEAR(view->GetProgress(), 0.5, 1e-4);
    Step();
    EXPECT_TRUE(IsShown("Head") && IsShown("Tail"));

    // A progress above 1 stops at the end, and one that is not a number, as 0 / 0 below, leads to
    // the start.
    Lua("list:SetProgress(7)"), Step();
    EXPECT_EQ(Bound(), "94 95 96 97 98 99");
    EXPECT_TRUE(IsShown("Head") && !IsShown("Tail"));
    Lua("list:SetProgress(0 / 0)"), Step();
    EXPECT_EQ(Bound(), "0 1 2 3 4 5");
    EXPECT_TRUE(!IsShown("Head") && IsShown("Tail"));

    Lua("list:SetCellCount(200) list:UpdateView(190)");
    Drag(500), Drag(500);
    // Two drags of 500 from item 190 at 19000 would reach 20000, but 200 items end at 20000 - 430.
    EXPECT_NEAR(Scrolled(), 19570, 0.2);
    EXPECT_EQ(Bound(), "194 195 196 197 198 199");
    // Four cells need 400 of the 430 units, so nothing is left to scroll and the progress is 0
    // rather than a division by zero.
    Lua("list:SetCellCount(4) list:UpdateView() assert(list:GetProgress() == 0 and list:IsFitContent())");
    EXPECT_EQ(Complaints(), 0);
}

// A removal closes the gap on the screen but leaves the indices alone, so a script can go on using
// those it holds; the next update numbers the items anew.
TEST_F(RecycleList, ItemsKeepTheirNumbersFromARemovalToTheNextUpdate)
{
    Fill();
    Lua("list:ScrollToCell(10) list:RemoveCell(12)"), Step();
    EXPECT_EQ(Bound(), "10 11 13 14 15 16");
    EXPECT_NEAR(Scrolled(), 1000, 0.1);
    Lua("assert(not list:GetCell(12) and list:GetCell(13).Index == 13) list:UpdateViewOnly(-1)");
    // After the update 99 items are left, and the former item 13 is now 12.
    EXPECT_EQ(Bound(), "10 11 12 13 14 15");

    Lua("list:RemoveCell(list:GetCell(11)) list:ScrollToBottom(false)"), Step();
    // Of these 98 items the last still has index 98, because item 11 went without an update.
    EXPECT_EQ(Bound(), "93 94 95 96 97 98");
    Lua("list:RemoveCell(list:GetCell(98))"), Step(); // the view follows the end
    // With 97 items the end lies at 9700 - 430.
    EXPECT_NEAR(Scrolled(), 9270, 0.1);

    // By number the second removal of 2 counts as well, so 97 items become 95.
    Lua("list:ScrollToTop(false) list:RemoveCell(2) list:RemoveCell(2) list:UpdateView()");
    EXPECT_EQ(Bound(), "0 1 2 3 4 5");
    EXPECT_EQ(view->GetLogicCellCount(), 95);
    EXPECT_EQ(Complaints(), 0);
}

// AddCell hands out an object as long as one of the six is free. The sixth call returns nothing,
// yet it still raises the count, so 1 + 6 makes 7, and each of the six calls logs its message.
TEST_F(RecycleList, AShortListGainsAndLosesObjects)
{
    Show({});
    Lua("fill(3) list:RemoveCell(1) list:RemoveCell(2)");
    EXPECT_EQ(Bound(), "0");
    Lua("list:UpdateView() for i = 1, 5 do assert(list:AddCell().Index == i) end assert(not list:AddCell())");
    EXPECT_EQ(Bound(), "0 1 2 3 4 5");
    EXPECT_EQ(view->GetLogicCellCount(), 7);
    EXPECT_EQ(log.Count("Only use for cell not full fill view"), 6);

    Lua("list:MoveFirstCellToEnd() assert(list:GetCell(0).Index == 0)");
    EXPECT_EQ(log.Count("Recycle shuold not support this function"), 1);
    // Eight created rows are all bound though there are just 3 items, so create must cope with
    // indices past the last item.
    Lua("list:SetcustomCreateRow(8) told() fill(3) assert(list:GetCreateCellCount() == 8)");
    EXPECT_EQ(Heard(), "0 1 2 3 4 5 6 7");
    // After ClearCellList an added cell starts at index 0 again. In the hidden list the count of 3
    // outlives the clearing, and the added cell makes it 4.
    Lua("list:SetCellCount(2) assert(#list:GetCellList() == 2 and list:GetCell(1) and not list:GetCell(2))"
        "list:SetcustomCreateRow(0) list:SetCellCount(50) list:UpdateViewOnly(-1) list:ClearCellList()"
        "assert(list:AddCell().Index == 0)"
        "list:Hide() list:SetCellCount(3) list:UpdateView() list:ClearCellList() list:UpdateView() list:AddCell()"
        "list:Show() assert(list:GetCellCount() == 4)");
}

// The shared row table notes each call of _CS_OnSelected. Each row hears that it is not selected
// before create binds it, also the two that were there before the third joined.
TEST_F(RecycleList, TheRowsOfAShortListHearWhetherTheyAreSelectedAsOneJoins)
{
    Show({});
    Lua("local row = setmetatable({_CS_OnSelected = function(_, isSelected) note(isSelected) end},"
        "                         {__index = function() return function() end end})"
        "hotfix('ZoDlgObject.NewLuaTable', 3, function() return row end)"
        "fill(2) told() list:SetCellCount(3) list:UpdateViewOnly()");
    EXPECT_EQ(Heard(), "false 0 false 1 false 2");
}

// Three items fill 300 of 430, so aligning to the last one, which has the badge, must not move the
// view.
TEST_F(RecycleList, AShortListStaysInPlaceWhenItsBadgesAreSetAnew)
{
    Show({.fields = {{"_scrollBarType", "NotDisplay"}}});
    Lua("create = function(cell) cell:ShowRedPoint(cell.Index == 2) end fill(3, 2)"), Step();
    Lua("list:UpdateView(2)"), Step();
    EXPECT_NEAR(Scrolled(), 0, 0.1);
}

// The script reads the progress, refreshes the list and sets the progress again. Three rounds
// would reveal a refresh that leaves the view near the badges of items 0 and 1, or an error that
// grows each time.
TEST_F(RecycleList, ALongListIsPutBackWhereItWasWhenItsFirstItemsHaveBadges)
{
    Show({});
    Lua("create = function(cell) cell:ShowRedPoint(cell.Index < 2) end fill(100) list:ScrollToCell(40)"), Step();
    for (int i = 0; i < 3; ++i)
        Lua("local place = list:GetProgress() list:UpdateView() list:SetProgress(place)"), Step();
    EXPECT_NEAR(Scrolled(), 4000, 0.1);
}

// Item 24 stands at 2400, but eight items end at 800 - 430 = 370. The glide has to begin there at
// the latest, and a value above 0 after one frame shows that it does glide.
TEST_F(RecycleList, AFilteredListGlidesToItsStartFromItsOwnEnd)
{
    Show({});
    Lua("fill(30) list:ScrollToCell(24)"), Step();
    Lua("list:SetCellCount(8) list:UpdateViewOnly() list:ScrollToTop(true)"), Step();
    EXPECT_LE(Scrolled(), 370); // else the view would be blank on the way
    EXPECT_GT(Scrolled(), 0);
    Step(100);
    EXPECT_NEAR(Scrolled(), 0, 0.1);
}

// The list shrinks in the middle of a glide to the end of 31 items. It must stand at 1200 - 430 =
// 770 in the next frame, and the old glide must not carry it away afterwards.
TEST_F(RecycleList, AChatThatGlidesToANewLineShowsAQuieterChannelAtOnce)
{
    Show({});
    Lua("fill(30) list:ScrollToBottom() list:SetCellCount(31) list:UpdateViewOnly() list:ScrollToBottom(true)"),
        Step(5);
    Lua("list:SetCellCount(12) list:UpdateViewOnly()"), Step();
    EXPECT_NEAR(Scrolled(), 770, 0.1);
    Step(100);
    EXPECT_NEAR(Scrolled(), 770, 0.1);
}

// Here the movement under way is first a spring back to the end of 30 items and then a glide to
// item 16. Neither target exists among 12 items, so the view goes straight to 770.
TEST_F(RecycleList, AFilteredListShowsItsRowsAtOnceThoughItWasGlidingUp)
{
    Show({});
    Lua("fill(30) list:ScrollToBottom()"), Pull(20, 10), Lift();
    Lua("list:SetCellCount(12) list:UpdateViewOnly()"), Step();
    EXPECT_NEAR(Scrolled(), 770, 0.1) << "to its former end";
    Lua("fill(30) list:ScrollToBottom() list:ScrollToCell(16, true)"), Step(5);
    Lua("list:SetCellCount(12) list:UpdateViewOnly()"), Step();
    EXPECT_NEAR(Scrolled(), 770, 0.1) << "to a row that has gone";
}

// A pull beyond the start remains valid when the list shrinks, unlike a position beyond the new
// end. The view must still be on its way after four frames and reach 0 later.
TEST_F(RecycleList, AListThatIsPulledToRefreshItSpringsBackThoughItHasBecomeShort)
{
    Show({});
    Lua("fill(12)"), Pull(-20, 10), Lift();
    Lua("list:SetCellCount(3) list:UpdateViewOnly()"), Step(4);
    EXPECT_LT(Scrolled(), -50);
    Step(100);
    EXPECT_NEAR(Scrolled(), 0, 0.1);
}

// SetGray runs after LockClick and covers the whole row. For item 2 it is called with false, which
// must not take the gray from the padlock that was shown just before.
TEST_F(RecycleList, APadlockIsGrayWhateverItsRowHasShownBefore)
{
    Show({});
    Lua(R"lua(
        function create(cell)
            if cell.Index % 2 == 0 then cell:LockClick(DlgButton.LockType.ShowLock) else cell:UnlockClick() end
            cell:SetGray(cell.Index % 5 == 1)
        end
        fill(60))lua");
    for (const float progress : {0.0f, 0.05f, 0.1f, 0.3f})
    {
        Lua("list:SetProgress(" + std::to_string(progress) + ")"), Step(2);
        for (const auto& cell : view->GetCellList())
        {
            const auto* const badge = cell->GetNode()->Find("RedPointNode");
            // The badge of an unlocked row may be absent or inactive; both count as not shown.
            ASSERT_EQ(badge && badge->IsActive(), cell->Index() % 2 == 0);
            EXPECT_TRUE(cell->Index() % 2 || badge->Get<engine::UISprite>()->IsGray()) << cell->Index();
        }
    }
}

// The selection is kept as an index of an item, so it outlives the object that showed it. It is
// reported at once, while the view still glides.
TEST_F(RecycleList, TheSelectionBelongsToTheItem)
{
    Fill();
    Lua("list:SelectAndScrollToCell(60, true, true)"), Step();
    EXPECT_TRUE(HasHeard("aligned60 selected60"));
    EXPECT_TRUE(List().IsCellExist(static_cast<int>(Scrolled() / 100))) << "the view is blank on its way";
    Step(100);
    // With item 60 out of view UnSelectCell(-1) finds no selected object and leaves the index at
    // 60. At item 59 the selected row is in view again, and the same call clears the index to -1.
    Lua("assert(list:GetCell(60).Selected and list:GetSelectedCell() == list:GetCell(60) and not list:GetCell(3))"
        "list:SetProgress(0) list:UnSelectCell(-1) assert(list.CurSelectIndex == 60 and not list:GetSelectedCell())"
        "for i = 0, 5 do assert(not list:GetCell(i).Selected) end "
        "list:ScrollToCell(59) list:UnSelectCell(-1) assert(list.CurSelectIndex == -1)"
        "list:SelectAndScrollToCell(100)");
    EXPECT_EQ(log.Count("nIndex >= logicCellCount , index = 100"), 1);
}

// The weak keys let the wrappers be collected, so the table counts those that something else still
// holds. After 200 jumps from end to end that must be one for each of the six objects.
TEST_F(RecycleList, RebindingLeavesNoWrapperBehind)
{
    Fill();
    Lua(R"lua(
        wrappers = setmetatable({}, {__mode = "k"})
        function create(cell) wrappers[cell:GetLuaTable()] = true end
        for i = 1, 200 do list:SetProgress(i % 2) end)lua");
    // The sweep comes before the collection, since a table that C++ still refers to cannot be
    // collected.
    script::References::Sweep();
    Lua(R"lua(
        collectgarbage() collectgarbage()
        local tables = 0
        for _ in pairs(wrappers) do tables = tables + 1 end
        assert(tables == 6, tables))lua");
}

// What is asked of a hidden list is done when it is shown, and the last position wins.
TEST_F(RecycleList, AHiddenListCanBeFilledAndScrolled)
{
    Fill();
    Lua("list:Hide() list:SetProgress(1) list:Reposition() list:ScrollToCell(30) list:Show()"), Step();
    EXPECT_EQ(Bound(), "30 31 32 33 34 35");
    EXPECT_NEAR(Depth(view->FindCell(30)), 50, 0.1);
    Lua("list:Hide() list:SetCellCount(20) list:UpdateView(12) list:SetProgress(1) told() list:Show()"), Step();
    // Showing the list repeats the calls in order: the update binds 12 to 17, aligns and selects
    // 12, and the progress of 1 then needs just 18 and 19 as new items.
    EXPECT_EQ(Heard(), "12 13 14 15 16 17 aligned12 selected12 18 19");
    Lua("list:Hide() list:UpdateViewOnly() list:SelectAndScrollToCell(3) list:Show()"), Step();
    EXPECT_EQ(view->CurSelectIndex(), 3);
    EXPECT_NEAR(Depth(view->GetSelectedCell()), 50, 0.1);

    // A dialog scaled to nothing is another way to be unseen; the request must hold until the
    // scale is back.
    Lua("dialog.localScale = vec3(0, 0, 1) fill(100) list:SelectAndScrollToCell(50)"), Step();
    Lua("dialog.localScale = vec3(1, 1, 1)"), Step(2);
    EXPECT_EQ(view->CurSelectIndex(), 50);
    EXPECT_NEAR(Scrolled(), 5000, 0.1);
}

// The settings would give zero as a divisor for rows and for cells. The count is the largest
// 32-bit integer, so adding a cell or multiplying by the cell size could overflow; a negative
// count at the end must be taken as 0.
TEST_F(RecycleList, WildSettingsDivideByNothing)
{
    Show({.fields = {{"_rowCount", 0}, {"_cellSize", {0, 0}}}});
    Lua("fill(2147483647) list:ScrollToCell(2147483646, true) list:SetProgress(0.5) list:RemoveCell(5) list:AddCell()"
        "assert(list:GetCreateCellCount() == 1 and list:GetProgress() == 0)");
    Drag(200);
    Lua("list.cellSize = vec2(100, 100) fill(2147483647, 2147483647) list:AddCell() list:ScrollToBottom(true)");
    Step(20);
    Lua("fill(-5, 3) list:ScrollToBottom(false) list:SetProgress(1)"), Step();
    EXPECT_EQ(view->GetCellCount(), 0);
}

// At 100000 items the offsets pass ten million, where a float can hold just whole units. If
// positions were built up from the ones before, the jumps would leave errors; after the return to
// the start each cell must be within 0.01 of its computed place.
TEST_F(RecycleList, CellsOfAnOddSizeDoNotDrift)
{
    Show({.fields = {{"_cellSize", {100, 100.3}}}});
    Lua("fill(100000) function create() end for i = 1, 3000 do list:SetProgress(i * 0.618 % 1) end "
        "list:SetProgress(0)");
    EXPECT_EQ(Bound(), "0 1 2 3 4 5");
    for (const auto& cell : view->GetCellList())
        EXPECT_NEAR(cell->GetTransform().LocalPosition().y, -100.3 * cell->Index(), 0.01);
}

// Four children stand for the indices 8 to 11, but 9 is the last. Thus 10 and 11 step back by the
// number of children to 6 and 7, which lie one line higher, at (400, -200) and (600, -200).
TEST(RecycleGrid, CellsPastTheLastItemGoBeforeTheFirstOne)
{
    const engine::Ref<engine::Node> node = engine::Node::New();
    auto* const grid = node->Add<DlgGridRecycle>();
    grid->arrangement = DlgGridBase::Arrangement::Vertical;
    grid->maxPerLine = 4, grid->maxIndex = 9, grid->directToLeft = true;
    for (int i = 0; i < 4; ++i)
        engine::Node::New()->Parent(node);
    grid->GetChildList();
    grid->ResetChildPositions(8);
    const engine::vec2 places[] = {{0, -400}, {200, -400}, {400, -200}, {600, -200}};
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(engine::vec2(node->Child(i)->GetTransform().LocalPosition()), places[i]);
    engine::Frame::End();
}

// Each step interrupts or restarts the slide. After 30 frames the cells must be at the places of
// their items, with no part of the slide's offset left in them.
TEST_F(RecycleList, CellsSlideInToThePlacesOfTheirItems)
{
    Show({.cellFields = {{"_animDiffTime", 0.02}}, .slidesFrom = {200, -300, 0}});
    const std::pair<const char*, const char*> steps[] = {
        {"fill(1000)", "0 1 2 3 4 5"},
        {"list:UpdateView() list:UpdateView()", "0 1 2 3 4 5"},
        {"list:UpdateView() list:SetProgress(1)", "994 995 996 997 998 999"},
        {"list:UpdateView() list:ScrollToCell(300)", "300 301 302 303 304 305"},
        {"list:ScrollToCell(500) list:Hide() list:Show()", "500 501 502 503 504 505"},
        {"list:UpdateView(700)", "700 701 702 703 704 705"},
    };
    for (const auto& [script, items] : steps)
    {
        Lua(script), Step(30);
        EXPECT_EQ(Bound(), items) << script;
        // The conversion reads just the first number of the text. The tolerance covers the end of
        // the list, where item 994 would begin at 99400 while the view stops at 99570.
        EXPECT_NEAR(Scrolled(), std::stoi(items) * 100, 171) << script;
        for (const auto& cell : view->GetCellList())
            EXPECT_EQ(cell->GetCenterPos(), vec2(0, -100 * cell->Index())) << script;
    }
    // A slide begins 200 to the side, so the sixth cell is still more than 100 away after three
    // frames. Without this the checks above would also pass if nothing slid.
    Lua("list:UpdateView()"), Step(3);
    EXPECT_GT(view->GetCell(5)->GetCenterPos().x, 100) << "they no longer slide";
}

// Four rows of two make eight objects for three items. The spare ones go on counting from 3 to 7
// and get places of their own, though create calls Reposition in the middle of the binding.
TEST_F(RecycleList, SpareObjectsFollowTheLastItem)
{
    Show({.rows = 2});
    Lua("function create(cell) note(cell.Index) list:Reposition() end list:SetcustomCreateRow(4) fill(3)"), Step();
    EXPECT_TRUE(HasHeard("1 2 3 4 5 6 7"));
    for (int i = 0; i < 8; ++i)
        EXPECT_EQ(view->FindCell(i)->GetCenterPos(), vec2(i % 2, -(i / 2)) * 100.0f) << i;
}

TEST_F(RecycleList, ACellThatAScriptHasMovedReturnsToItsPlace)
{
    Fill();
    Lua("list:ScrollToCell(30) list:GetCell(31).localPosition = vec3(30, 30, 0) list:Reposition() list:SelectCell(31)");
    Step();
    ASSERT_TRUE(view->FindCell(31));
    EXPECT_EQ(view->FindCell(31)->GetCenterPos(), vec2(0, -3100));
    EXPECT_TRUE(view->FindCell(31)->Selected());
}

// The finger lands on item 2 and drags it out of view, so its object is bound to item 8 while the
// press still belongs to it. From then on the movement must neither set the slider nor select the
// field.
TEST_F(RecycleList, AFingerThatDragsASliderAndAFieldOutOfViewLeavesTheNextItemAlone)
{
    Fill({.cellParts = {Part(
              "Bar",
              Json::array({Of("UIWidget", {{"depth", 1}}), Of("BoxCollider", {{"size", {100, 100, 0}}}),
                           Of("UISlider", {{"backgroundWidget", At("List/View/Grid/Cell/Bar")}}), Of("UIInput")}))}});
    // The reference follows the object, not the item, so its index changes below.
    const engine::Ref<DlgCellSetting> cell = view->FindCell(2);
    Pull(50, 8);
    EXPECT_EQ(cell->Index(), 8);
    auto* const slider = cell->GetNode()->Find("Bar")->Get<engine::UISlider>();
    // A value set by hand shows whether the next movement of the finger overwrites it.
    slider->value(0.3f);
    Pull(50, 1);
    EXPECT_EQ(slider->value(), 0.3f);
    EXPECT_FALSE(slider->Get<engine::UIInput>()->isSelected());
}

// Four targets are pressed while five scripts run between press and release. A click counts only
// if the same item is under the finger at the end, even if its row was bound to others in between.
TEST_F(RecycleList, APressDoesNotClickAnotherItemThatComesUnderTheFinger)
{
    const Json buy =
        Part("Buy", Json::array({Of("UIWidget", {{"depth", 1}}), Of("DlgButton", {{"AvoidFastClick", false}}),
                                 Of("BoxCollider", {{"size", {100, 50, 0}}})}));
    const Json gift = Part("Gift", Json::array({Of("UIWidget", {{"depth", 1}, {"width", 20}, {"height", 20}}),
                                                Of("DlgCellSetting", {{"AvoidFastClick", false}}),
                                                Of("BoxCollider", {{"size", {20, 20, 0}}})}));
    Json gifts = Part("Gifts",
                      Json::array({Of("DlgGridView", {{"_sourceCellObj", At("List/View/Grid/Cell/Gifts/Grid/Gift")},
                                                      {"_direction", "Horizontal"}})}),
                      Json::array({Part("Grid", Json::array({Of("DlgGrid")}), Json::array({gift}))}));
    // The middle of the view is at depth 215, which is 35 above the middle of item 2. The gift and
    // the check box sit at that height, 30 to either side, and between them the press meets the
    // bare row.
    gifts["position"] = {-30, 35, 0};
    Json choose = Part("Choose", Json::array({Of("UIWidget", {{"depth", 1}, {"width", 20}, {"height", 20}}),
                                              Of("DlgCheckBox"), Of("BoxCollider", {{"size", {20, 20, 0}}})}));
    choose["position"] = {30, 35, 0};
    Show({.cellParts = {buy, gifts, choose}, .cellFields = {{"AvoidFastClick", false}}});
    Lua(R"lua(function create(cell)
        cell.name = "Friend"
        cell:SetOnClickCallback(function() note("row" .. cell.Index) end)
        ZoDialog.ZoDlgButton(cell, "Buy"):SetOnClickCallback(function() note("bought" .. cell.Index) end)
        ZoDialog.ZoDlgCheckBox(cell, "Choose"):SetOnCheckCallback(function() note("chosen" .. cell.Index) end)
        local gifts = ZoDialog.ZoDlgGridView(cell, "Gifts")
        gifts:InitView(1, function(gift) gift:SetOnClickCallback(function() note("gift" .. cell.Index) end) end)
        gifts:UpdateView()
    end
    fill(100) list:SetAutoAlignFinishCallback(nil))lua");
    // A press 40 higher is at depth 175, inside item 1, whose Buy button reaches from 125 to 175.
    for (const auto& [place, heard] :
         {std::pair(vec2(0), "row2"), {vec2(0, 40), "bought1"}, {vec2(-30, 0), "gift2"}, {vec2(30, 0), "chosen2"}})
        for (const char* const script :
             {"", "list:UpdateViewOnly()", "list:ScrollToBottom(false) list:ScrollToTop(false)", "list:RemoveCell(1)",
              "list:ScrollToCell(50)"})
        {
            // The count is set anew because one script removes an item; the last call drops what
            // the refresh has noted.
            Lua("list:SetCellCount(100) list:UpdateView()"), Step(30), Heard();
            engine::InputFeed::FingerDown(0, engine::Screen::Size() / 2.0f + place), Step(2);
            Lua(script), Step(2);
            engine::InputFeed::FingerUp(0), Step(2);
            // The text Cell( occurs just in the scripts that remove item 1 or scroll to 50. These
            // put another item under the finger, so nothing may be heard.
            const bool stays = std::string(script).find("Cell(") == std::string::npos;
            EXPECT_EQ(Heard(), stays ? heard : "") << script;
        }
}

// The field is that of one object throughout. Removing item 0 turns item 2 into item 1 in the same
// row, so typing goes on; UpdateView(1) gives the row another item and ends it, and the same call
// again changes nothing.
TEST_F(RecycleList, OnlyARefreshThatGivesTheRowAnotherItemEndsTheTypingInIt)
{
    Show({.cellParts = {Part("Name", Json::array({Of("UIInput")}))}});
    Lua("fill(4)"), Step();
    auto* const field = view->FindCell(2)->GetNode()->GetBelow<engine::UIInput>();
    const std::pair<const char*, bool> refreshes[] = {{"list:UpdateViewOnly(2)", true},
                                                      {"list:RemoveCell(0) list:UpdateViewOnly(-1)", true},
                                                      {"list:UpdateView(1)", false}, // the row shows item 0 now
                                                      {"list:UpdateView(1)", true}};
    for (const auto& [refresh, goesOn] : refreshes)
    {
        field->isSelected(true);
        Lua(refresh), Step();
        EXPECT_EQ(field->isSelected(), goesOn) << refresh;
    }
}

// The second call passes a wrapper whose cell has gone. It must not take the item that moved up
// into the place, so only 2 is missing.
TEST_F(RecycleList, AReleasedWrapperRemovesNothing)
{
    Fill();
    Lua("local cell = list:GetCell(2) list:RemoveCell(cell) list:RemoveCell(cell)");
    EXPECT_EQ(Bound(), "0 1 3 4 5 6");
}

// A highlight belongs to the selected item, whichever object shows it, and effects are on just for
// rows that are wholly in view: of the five that 430 units touch, the fifth shows 30 units and has
// none.
TEST_F(RecycleList, TheHighlightAndTheEffectsFollowTheirItems)
{
    const Json glow = At("List/View/Grid/Cell/Glow"), sparks = At("List/View/Grid/Cell/Sparks");
    Fill({.cellParts = {Part("Glow", Json::array()), Part("Sparks", Json::array())},
          .cellFields = {{"_selectChanges", Json::array({{{"_selectType", "TweenSelect"}, {"_target", glow}}})},
                         {"HideOutofViewEffect", true},
                         {"EffectNodes", Json::array({sparks})}}});
    // Adds up the indices of the cells whose part is active, so that one number stands for the
    // set: 0 + 1 + 2 + 3 for the first four items.
    const auto itemsWith = [&](const char* part)
    {
        int sum = 0;
        for (const auto& cell : view->GetCellList())
            if (const engine::Node* const node = cell->GetNode()->Find(part); node && node->IsActive())
                sum += cell->Index();
        return sum;
    };
    // Item 2 stays selected while the list is at 50, where no cell glows, and glows again when it
    // is back in view.
    for (const auto& [script, glowing, sparkling] : {std::tuple("list:SelectCell(2)", 2, 0 + 1 + 2 + 3),
                                                     {"list:ScrollToCell(50)", 0, 50 + 51 + 52 + 53},
                                                     {"list:ScrollToCell(1, true)", 2, 1 + 2 + 3 + 4},
                                                     {"list:SelectAndScrollToCell(20)", 20, 20 + 21 + 22 + 23}})
    {
        Lua(script), Step(100);
        EXPECT_EQ(itemsWith("Glow"), glowing) << script;
        EXPECT_EQ(itemsWith("Sparks"), sparkling) << script;
    }
}

// The same objects show gray and highlighted items, then plain ones, then the first again. Both
// effects must be undone and applied anew on each change.
TEST_F(RecycleList, APartLosesTheLookThatItHadForAnotherItem)
{
    Show({.cellParts = {Part("Icon", Json::array({Of("UISprite")}))}});
    Lua(R"(
        function create(cell)
            local icon, isFirst = ZoDialog.ZoDlgStellet(cell, "Icon"), cell.Index < 6
            icon:SetGray(isFirst)
            icon:SetHighlight(isFirst)
        end
        fill(100))");
    for (const bool isFirst : {true, false, true})
    {
        Lua(isFirst ? "list:ScrollToCell(0)" : "list:ScrollToCell(50)");
        for (const auto& cell : view->GetCellList())
        {
            const auto* const icon = cell->GetNode()->Find("Icon")->Get<engine::UISprite>();
            EXPECT_EQ(icon->IsGray(), isFirst);
            EXPECT_EQ(icon->IsHighlight(), isFirst);
        }
    }
}

// The row takes the gray from all its parts before the button is disabled. The button must turn
// gray again even though, for the same item, it was disabled already.
TEST_F(RecycleList, ADisabledButtonInARowIsGrayAfterEachRefresh)
{
    Show({.cellParts = {Part("Buy", Json::array({Of("UISprite"), Of("BoxCollider"), Of("DlgButton")}))}});
    Lua(R"(
        function create(cell)
            cell:SetGray(false)
            ZoDialog.ZoDlgButton(cell, "Buy"):SetEnable(cell.Index % 2 == 0, true)
        end
        fill(100))");
    // The list is refreshed in the loop's last expression, so the checks see the filling and two
    // refreshes.
    for (int refresh = 0; refresh < 3; ++refresh, Lua("list:UpdateView(-1)"))
        for (const auto& cell : view->GetCellList())
            EXPECT_EQ(cell->GetNode()->Find("Buy")->Get<engine::UISprite>()->IsGray(), cell->Index() % 2 == 1);
}

// Only item 1 makes its button gray, and no other item resets it. The object that showed it must
// lose the gray when it is bound to one of the items from 40 on.
TEST_F(RecycleList, AButtonInARowIsNotGrayForTheItemBefore)
{
    Show({.cellParts = {Part("Buy", Json::array({Of("UISprite"), Of("DlgButton")}))}});
    Lua(R"(
        function create(cell)
            cell:SetGray(false)
            local buy = ZoDialog.ZoDlgButton(cell, "Buy")
            if cell.Index == 1 then buy:SetGray(true) end
            buy:SetCustomState(0)
        end
        fill(100) list:UpdateView(40))");
    for (const auto& cell : view->GetCellList())
        EXPECT_FALSE(cell->GetNode()->Find("Buy")->Get<engine::UISprite>()->IsGray()) << cell->Index();
}

// The gift is gray by itself, the row only while isRead is set. Going from false to true and back
// shows that ungraying the row does not wipe out the gray of the gift.
TEST_F(RecycleList, AGrayGiftInARowIsGrayAlsoAfterTheWholeRowWas)
{
    const Json gift = Part("Gift", Json::array({Of("UISprite"), Of("DlgCellSetting")}));
    const Json gifts =
        Part("Gifts",
             Json::array({Of("DlgGridView", {{"_sourceCellObj", At("List/View/Grid/Cell/Gifts/Grid/Gift")},
                                             {"_direction", "Horizontal"}})}),
             Json::array({Part("Grid", Json::array({Of("DlgGrid")}), Json::array({gift}))}));
    Show({.cellParts = {gifts}});
    Lua(R"(
        function create(cell)
            cell:SetGray(isRead)
            local gifts = ZoDialog.ZoDlgGridView(cell, "Gifts")
            gifts:InitView(1, function(gift) gift:SetGray(true) end)
            gifts:UpdateView()
        end)");
    for (const char* const refresh :
         {"isRead = false fill(4)", "isRead = true list:UpdateViewOnly()", "isRead = false list:UpdateViewOnly()"})
    {
        Lua(refresh), Step();
        for (const auto& cell : view->GetCellList())
            EXPECT_TRUE(cell->GetNode()->Find("Gifts/Grid")->GetBelow<engine::UISprite>()->IsGray()) << refresh;
    }
}

// Six downloads start for items 0 to 5, and the list jumps to 50 before they are awaited. A
// picture that arrives late must not appear in the row that now shows another item, while without
// the jump it must appear.
TEST_F(RecycleList, APictureFromTheWebStaysWithItsItemWhenTheListJumps)
{
    const HttpServer server;
    Show({.cellParts = {Part("Face", Json::array({Of("UITexture")}))}});
    Lua("address, running = '" + server.At("/p?body=%00%00%02%00%00%00%00%00%00%00%00%00%01%00%01%00%18%00xxx") +
        R"lua(', 0
        function create(cell)
            local face = ZoDialog.ZoDlgTexture(cell, "Face")
            face:LoadTexture("nobody.png", nil)
            if cell.Index >= 6 then return end
            running = running + 1
            local picture = face:GetUITexture()
            ZoEngine.ZoEngineUtil.StartThrowingCoroutine(picture, ZoDialog.ZoUITools.LoadTextureFromUrl(address, picture),
                                                         function() running = running - 1 end)
        end)lua");
    for (const int first : {50, 0})
    {
        Lua("fill(100) list:ScrollToCell(" + std::to_string(first) + ")");
        // Each download raises running and its end lowers it, so 0 means that no late picture can
        // still come.
        EXPECT_TRUE(RunUntil([] { return script::State::Main()->Globals().Get<int>("running") == 0; }));
        EXPECT_EQ(view->FindCell(first)->GetNode()->Find("Face")->Get<engine::UITexture>()->mainTexture() != nullptr,
                  first == 0);
    }
}

// Cells are 200 high, so one aligned to the start has its middle at 100 and the last one at the
// end has it at 430 - 100 = 330. Scrolling to item 18 ends there as well, because 18 and 19 fill
// just 400 units.
TEST_F(RecycleList, TallCellsAreAlignedByTheirOwnHeights)
{
    Show({.view = "DlgRecycleFitContentScrollView",
          .grid = "DlgGridRecycleFitContent",
          .fields = {{"_scrollBarType", "NotDisplay"}}},
         "DlgRecycleScrollView");
    Lua("function create(cell) ZoDialog.ZoDlgWidget(cell, '#SELF').height = 200 end");
    const struct
    {
        const char* script;
        int item;
        float depth;
        bool hasHead, hasTail;
    } steps[] = {{"fill(20)", 0, 100, false, true},
                 {"list:ScrollToCell(10)", 10, 100, true, true},
                 {"list:ScrollToBottom(false)", 19, 330, true, false},
                 {"list:ScrollToTop(true)", 0, 100, false, true},
                 {"list:ScrollToCell(16, true)", 16, 100, true, true},
                 {"list:ScrollToCell(18, true)", 19, 330, true, false},
                 {"list:UpdateView(16)", 16, 100, true, true},
                 {"fill(4) list:ScrollToBottom(false)", 3, 330, true, false}};
    for (const auto& step : steps)
    {
        SCOPED_TRACE(step.script);
        Lua(step.script), Step(120);
        ASSERT_TRUE(view->FindCell(step.item));
        EXPECT_NEAR(Depth(view->FindCell(step.item)), step.depth, 0.5);
        EXPECT_EQ(IsShown("Head"), step.hasHead);
        EXPECT_EQ(IsShown("Tail"), step.hasTail);
    }
}

// The depth is read without a frame in between, so the scroll must have measured the new lines
// itself. Item 50 is 220 high, as 50 * 7 % 4 is 2, and its middle belongs at 430 - 110 = 320.
TEST_F(RecycleList, AChatTellsAtOnceWhereTheLineIsThatItHasScrolledTo)
{
    Show({.view = "DlgRecycleFitContentScrollView", .grid = "DlgGridRecycleFitContent"}, "DlgRecycleScrollView");
    Lua("function create(cell) ZoDialog.ZoDlgWidget(cell, '#SELF').height = 100 + cell.Index * 7 % 4 * 60 end "
        "fill(50) list:SetCellCount(51) list:UpdateViewOnly() list:ScrollToCell(50)");
    const float place = Depth(view->FindCell(50));
    EXPECT_NEAR(place, 430 - view->FindCell(50)->Get<engine::UIWidget>()->height() / 2.0f, 1);

    // What is placed in a line after the scroll still counts.
    Lua("ZoDialog.ZoDlgWidget(list:GetCell(49), '#SELF').height = 400"), Step(2);
    EXPECT_NEAR(Depth(view->FindCell(50)) - Depth(view->FindCell(49)),
                200 + view->FindCell(50)->Get<engine::UIWidget>()->height() / 2.0f, 1);
}

// The text hangs down from the middle of its cell, so Depth gives the top of the text. A last text
// of 180 that ends with the view thus begins at 430 - 180 = 250.
TEST_F(RecycleList, AChatThatSpringsBackToItsEndGoesOnToALongerLine)
{
    Show({.view = "DlgRecycleFitContentScrollView",
          .grid = "DlgGridRecycleFitContent",
          .cellParts = {Part("Text", Json::array({Of("UIWidget", {{"pivot", "Top"}})}))}},
         "DlgRecycleScrollView");
    Lua("function create(cell) ZoDialog.ZoDlgWidget(cell, 'Text').height = cell.Index == 19 and height or 100 end "
        "height = 100 fill(20) list:ScrollToBottom()");
    // Two frames after the finger is lifted the list is still springing back to the end of the
    // shorter line, which the next scroll must replace.
    Pull(30, 10), Lift(), Step(2);
    Lua("height = 180 list:UpdateViewOnly() list:ScrollToBottom(true)"), Step(100);
    EXPECT_NEAR(Depth(view->FindCell(19)), 430 - 180, 1);
    Lua("list:ScrollToTop()"), Pull(-10, 10), Lift(), Lua("list:ScrollToBottom(true)"), Step(5);
    EXPECT_NEAR(Depth(view->FindCell(19)), 430 - 180, 1) << "without a gap below it on the way";
}

TEST_F(RecycleList, AChatStaysAtItsLineWhenAnotherOneGoesWhileTheLinesSlideIn)
{
    Show({.view = "DlgRecycleFitContentScrollView", .grid = "DlgGridRecycleFitContent", .slidesFrom = {0, -300, 0}},
         "DlgRecycleScrollView");
    Lua("function create(cell) ZoDialog.ZoDlgWidget(cell, '#SELF').height = 100 + cell.Index * 7 % 4 * 60 end");
    for (const int frames : {0, 1, 5})
    {
        Lua("fill(50) list:ScrollToCell(20)"), Step(frames), Lua("list:RemoveCell(20)"), Step(60);
        ASSERT_TRUE(view->FindCell(21)) << frames << ": " << Bound();
        EXPECT_NEAR(Depth(view->FindCell(21)), view->FindCell(21)->Get<engine::UIWidget>()->height() / 2.0f, 1)
            << frames;
    }
}

// Texts are 100, 200 and 300 high in turn, and a cell adds 50 above its text. From one cell to the
// next it is thus 150, 250 or 350, though create asks for a Reposition while the grid is still
// binding.
TEST_F(RecycleList, BubblesThatGrowDownWithTheirTextsFollowEachOther)
{
    const Json text = At("List/View/Grid/Cell/Text");
    Show({.view = "DlgRecycleFitContentScrollView",
          .grid = "DlgGridRecycleFitContent",
          .fields = {{"_scrollBarType", "NotDisplay"}},
          .cellParts = {Part("Text", Json::array({Of("UIWidget", {{"pivot", "Top"}})})),
                        Part("Bubble",
                             Json::array({Of("UIWidget", {{"bottomAnchor", {{"target", text}}},
                                                          {"topAnchor", {{"target", text}, {"relative", 1}}}})})),
                        Part("Frame", Json::array({Of("UIWidget", {}), Of("DlgBgContent", {{"targetRoot", text}})}))}},
         "DlgRecycleScrollView");
    Lua(R"lua(function create(cell)
        ZoDialog.ZoDlgWidget(cell, 'Text').height = cell.Index % 3 * 100 + 100
        list:Reposition()
    end
    fill(50))lua");
    const auto middle = [this](int item) { return Depth(view->FindCell(item)); };
    const auto check = [&](int first) // each cell begins 50 above its text
    {
        for (int item = first; item < first + 2; ++item)
            EXPECT_NEAR(middle(item + 1) - middle(item), item % 3 * 100 + 150, 0.1) << item;
    };
    // Three cells in a row take 150 + 250 + 350 = 750, so each drag brings the third next item to
    // the start.
    for (const int first : {0, 3, 6, 9})
        check(first), Drag(750);
    Lua("list:ScrollToCell(20)"), check(20);
    EXPECT_NEAR(middle(20), 50, 0.1);
    Lua("list:ScrollToBottom()"), check(47), Step();
    // The text of item 49 is 200 high, as 49 % 3 is 1, and ends with the view: 430 - 200 = 230.
    EXPECT_NEAR(middle(49), 230, 0.1);
}

// A frame encloses parts that depend on each other: Last hangs below Other, and Other on Name.
// They are listed in the opposite order, so one pass over the children would measure old places.
TEST_F(RecycleList, FramesAroundSeveralPartsFollowEachOther)
{
    const std::string texts = "List/View/Grid/Cell/Texts";
    const Json name = At(texts + "/Name"), frame = {{"targetRoot", At(texts)}, {"padBottom", -20}};
    // Anchors a part to the lower edge of another and makes it 100 high.
    const auto below = [](const Json& part) {
        return Json{{"topAnchor", {{"target", part}}}, {"bottomAnchor", {{"target", part}, {"absolute", -100}}}};
    };
    const Json bubble = {{"targetRoot", name}, {"padBottom", -10}};
    // The height is what lies below Name: two parts of 100, or a bubble that reaches 10 below Name
    // and one part of 100.
    for (const auto& [other, height] : {std::pair(Json::array({Of("UIWidget", below(name))}), 200),
                                        std::pair(Json::array({Of("UIWidget"), Of("DlgBgContent", bubble)}), 110)})
        for (const std::string kind : {"", "Recycle"})
        {
            Show({.view = "Dlg" + kind + "FitContentScrollView",
                  .grid = "DlgGrid" + kind + "FitContent",
                  .cellParts = {Part("Frame", Json::array({Of("UIWidget"), Of("DlgBgContent", frame)})),
                                Part("Texts", Json::array(),
                                     {Part("Last", Json::array({Of("UIWidget", below(At(texts + "/Other")))})),
                                      Part("Other", other),
                                      Part("Name", Json::array({Of("UIWidget", {{"pivot", "Top"}})}))})}},
                 kind.empty() ? "" : "DlgRecycleScrollView");
            for (const int text : {100, 200, 50})
            {
                view->GetNode()->Activate(text != 50); // the last ones come while the list is hidden
                Lua("function create(cell) ZoDialog.ZoDlgWidget(cell, 'Texts/Name').height = " + std::to_string(text) +
                    " end fill(4)");
                view->GetNode()->Activate(true);
                Step(2);
                // The step is 50 above the text, the text, what lies below it and 20 of padding.
                // With a text of 100 and two parts below it, this is 50 + 100 + 200 + 20 = 370.
                EXPECT_NEAR(Depth(view->FindCell(1)) - Depth(view->FindCell(0)), 50 + text + height + 20, 0.1)
                    << kind << other;
            }
        }
}

// The measuring grid here works in a horizontal view. Each drag moves by whole cells, as from 50
// back by 300 to 47, so five cells must stand at 50, 150 and so on up to 450.
TEST_F(RecycleList, AMeasuringGridRecyclesARowToo)
{
    Fill({.grid = "DlgGridRecycleFitContent", .isHorizontal = true});
    for (const auto& [script, way, first] :
         {std::tuple("", 800, 8), {"list:ScrollToCell(50)", -300, 47}, {"list:UpdateView(95)", -500, 90}})
    {
        Lua(script), Step(), Drag(way);
        for (int i = 0; i < 5; ++i)
        {
            ASSERT_TRUE(view->FindCell(first + i)) << script << Bound();
            EXPECT_NEAR(Depth(view->FindCell(first + i)), 50 + i * 100, 0.1) << script;
        }
    }
}

} // namespace
