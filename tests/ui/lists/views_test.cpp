/*
 * Drives the list views mostly through Lua, the way a dialog's script would. A test describes its
 * layout as JSON and opens it with ShowGrid or Show; Fill then makes the Lua global `list` with a
 * cell count and the callbacks make and choose, and updates it. After that the test runs more
 * script, lets time pass with Step, and checks names, places and markers on the nodes themselves.
 * Show has to come before Fill, since it sets `node` and the Lua globals that Fill relies on.
 */
#include "ui/dialog/dialoggame.h"

#include "engine/widgets/tween/transformtweens.h"
#include "ui/controls/widgets/zodlglabel.h"
#include "ui/dialog/object/zodlgstellet.h"
#include "ui/lists/views/dlgtabview.h"
#include "ui/lists/wrappers/zodlggridview.h"

namespace
{

/// A dialog with one view, "List". Its cells are 100 x 50, slide in from the right, and share a tick and a highlight.
/// Views under `dlg` give their cells script tables, those under `plain` don't.
class Views : public DialogGame
{
protected:
    static Json Link(const std::string& path) { return {{"node", path}}; }
    static Json SourceCell(const std::string& type)
    {
        const Json changes = {{{"_selectType", "ActiveObj"}, {"_target", Link("List/Grid/Cell/Tick")}},
                              {{"_selectType", "TweenSelect"}, {"_target", Link("List/Grid/Cell/Glow")}}};
        Json cell = {{"_selectChanges", changes},
                     {"_animDiffTime", 0.05},
                     {"AvoidFastClick", false},
                     {"_cellComponents", Json::array({Link("List/Grid/Cell/Text")})}};
        cell[type == "DlgTabCellSetting" ? "_name" : "IndexLabel"] = Link("List/Grid/Cell/Text");
        // The tween is disabled so that it doesn't play before the list starts it. Glow's start of
        // (7, 7, 0) is off the cell's centre, so a highlight left there fails the later check for
        // a local position of 0.
        const auto tween = [](int group, const Json& from) {
            return Of("TweenPosition", {{"tweenGroup", group}, {"from", from}, {"duration", 0.1}, {"enabled", false}});
        };
        Json tick = Of("UISprite");
        // Relative 0 at the bottom and 1 at the top stretch the tick over its cell's height. An
        // anchor that still held to the former cell would pull the tick out of the new one.
        for (const char* const edge : {"bottomAnchor", "topAnchor"})
            tick[edge] = {{"target", Link("List/Grid/Cell")}, {"relative", edge[0] == 't' ? 1 : 0}};
        return Part("Cell", {Of("UIWidget", {{"width", 100}, {"height", 50}}), Of(type, cell), tween(-1, {200, 0, 0})},
                    {Part("Tick", Json::array({tick, Of("TweenScale", {{"enabled", false}})})),
                     Part("Glow", Json::array({tween(-3, {7, 7, 0})})), Part("Text", Json::array({Of("UILabel")})),
                     Part("Inner", Json::array({Of("UIPanel", {{"depth", 1}})}))});
    }

    void Show(const Json& list)
    {
        AddDialog("DlgA", Json::object(), {list});
        Begin();
        // `made` gets a wrapper for each cell at each filling, so it grows with every update,
        // while `chosen` gets names only. Lua counts from 1: after the first filling made[1] is
        // cell 0. `same` stops the script with both values in its message.
        Lua(R"(hotfix("DlgButton.LoadDefaultClickChanges", 3, function() end) -- this game has no tables
               dlg = open "DlgA"
               made, chosen = {}, {}
               function make(cell) table.insert(made, cell) end
               function choose(cell) table.insert(chosen, cell.name) end
               function same(a, b) assert(a == b, tostring(a) .. " is not " .. tostring(b)) end)");
        node = UI().GetDlgPanel("DlgA")->GetStellet()->Find("List");
        script::State::Main()->Globals().Set("plain", ZoDlgStellet::Of(nullptr, node->Parent()));
    }
    void ShowGrid(Json view = Json::object(), const std::string& type = "DlgGridView",
                  const std::string& cell = "DlgCellSetting", const std::string& grid = "DlgGrid")
    {
        view["_sourceCellObj"] = Link("List/Grid/Cell");
        // emplace keeps a direction that the caller has given, such as Horizontal for the tabs.
        view.emplace("_direction", "Vertical");
        if (grid == "DlgGrid")
            view["_cellSize"] = {100, 50};
        Show(Part("List", Json::array({Of(type, view)}),
                  {Part("Grid", Json::array({Of(grid)}), Json::array({SourceCell(cell)})),
                   Part("Back", Json::array({Of("UIWidget")}))}));
    }
    // The count is passed on unchecked, so a test can give a wrong one. A `selected` of -1 chooses
    // no cell. Each call puts a new wrapper for the same view into `list`.
    void Fill(int count, int selected, const std::string& parent = "plain")
    {
        Lua("list = ZoDialog.ZoDlgGridView(" + parent + ", 'List') list:InitView(" + std::to_string(count) +
            ", make, choose) list:UpdateView(" + std::to_string(selected) + ")");
    }

    std::string CellNames() const
    {
        std::vector<std::string> names;
        for (const auto& child : node->Find("Grid")->Children())
            names.push_back(child->Name());
        return engine::Join(names, " ");
    }
    // Inactive nodes are searched too, because a marker that no cell holds is switched off but
    // must still exist. Null means that it is no longer below the list, which Holder reports as
    // "lost".
    engine::Node* Marker(const std::string& name) const
    {
        const auto all = node->GetAllBelow<engine::Transform>(true);
        const auto found = std::ranges::find_if(all, [&](const auto* part) { return part->Name() == name; });
        return found == all.end() ? nullptr : (*found)->GetNode();
    }
    /// The cell in which a marker is seen.
    std::string Holder(const std::string& name) const
    {
        return !Marker(name) ? "lost" : Marker(name)->IsActive() ? Marker(name)->Parent()->Name() : "none";
    }
    engine::vec2 Place(const std::string& cell) const
    {
        return node->Find("Grid/" + cell)->GetTransform().LocalPosition();
    }

    // The list under test, set by Show. CellNames, Marker, Holder and Place look below it, so a
    // test that turns it to a copy has to set it back before checking the original again.
    engine::Node* node = nullptr;
};

TEST_F(Views, GrowShrinkAndReuseTheirCells)
{
    ShowGrid({{"UseResPool", true},
              {"_viewBackground", {{"_background", Link("List/Back")}, {"_gap", {10, 5}}, {"_min", {150, 40}}}}});
    node->Find("Grid/Cell")->Get<DlgCellSetting>()->SurroundProperty.AddEffectOnStart = true;
    node->GetTransform().LocalScale(engine::vec3(0)); // its window is about to grow
    Fill(3, 1, "dlg");
    node->GetTransform().LocalScale(engine::vec3(1));
    EXPECT_EQ(CellNames(), "0_Cell 1_Cell 2_Cell");
    EXPECT_EQ(node->Find("Grid/2_Cell/Text")->Get<engine::UILabel>()->text(), "2");
    // Three cells cover 100 x 150. The gap counts on both sides, so the height is 150 + 2 * 5 =
    // 160; the width of 100 + 2 * 10 = 120 is below the minimum and becomes 150. With cells at 0,
    // -50 and -100 the middle is at -50.
    const auto* const back = node->Find("Back")->Get<engine::UIWidget>();
    EXPECT_EQ(engine::vec2(back->width(), back->height()), engine::vec2(150, 160));
    EXPECT_TRUE(engine::Near(back->GetTransform().LocalPosition() / 100.0f, {0, -0.5f, 0}));
    EXPECT_TRUE(HasHeard("0_Cell.Selected(f) 2_Cell.Selected(f) 1_Cell.Selected(t)"));

    const engine::Node* const third = node->Find("Grid/2_Cell");
    // made[4] is cell 0 of the second filling, and being the same as made[1] it shows that a cell
    // that stays keeps its wrapper. Updating with -1 drops the choice without calling choose, so
    // `chosen` still has one entry.
    Lua("list:SetCellCount(2) list:UpdateView(-1) same(list.CurSelectIndex, -1) same(#chosen, 1) same(made[4], "
        "made[1])");
    const std::string heard = Heard();
    EXPECT_NE(heard.find("2_Cell.Release"), heard.npos);
    EXPECT_NE(heard.find("0_Cell.IsShowChanged(tt) 0_Cell.ResetCell"), heard.npos);
    const Panel dialog = UI().GetDlgPanel("DlgA");
    // The depth changes while 2_Cell lies in the pool, so its inner panel must be raised above the
    // dialog when the cell is taken out again.
    dialog->ChangeDepth(UIDepthType::Top);
    // The fillings so far made 3 + 2 wrappers, so this one adds made[6] to made[9]. The node of
    // 2_Cell comes back from the pool, but its old wrapper was released, so made[8] is a new one.
    Lua("list:SetCellCount(4) list:UpdateView(3) same(list:GetSelectedCell(), made[9]) assert(made[8] ~= made[3])");
    EXPECT_EQ(node->Find("Grid/2_Cell"), third);
    EXPECT_TRUE(third->Get<DlgCellSetting>()->HasEffect());
    EXPECT_GT(third->Find("Inner")->Get<engine::UIPanel>()->depth(), dialog->UIPanelDepth());

    // The cell goes into the pool locked, gray and disabled and must come out fresh: it takes a
    // click, is enabled, and can be made gray anew.
    Lua("list:GetCell(3):LockClick(DlgButton.LockType.Gray) list:GetCell(3):SetEnable(false)"
        "list:SetCellCount(3) list:UpdateView(-1) list:SetCellCount(4) list:UpdateView(3)"
        "local cell = list:GetCell(3) cell:SimulateClick() assert(cell:IsEnable()) cell:SetGray(true)");
    EXPECT_TRUE(HasHeard("3_Cell.ClickCell"));
    EXPECT_TRUE(node->Find("Grid/3_Cell/Text")->Get<engine::UILabel>()->IsGray());

    Lua("list:Hide() list:GetCell(3):ShowRedPoint(true) list:ClearCellList() list:UpdateView(3) list:Show()"
        "assert(not list:GetCell(3):IsRedPointNodeShow())");

    // With a script table a click is the script's affair.
    Lua("list:GetCell(2):SimulateClick() same(list.CurSelectIndex, 3)");
    EXPECT_TRUE(HasHeard("2_Cell.ClickCell"));
    EXPECT_EQ(Complaints(), 0);
}

TEST_F(Views, TheFrameFollowsTheCellsThatComeAndGoBetweenUpdates)
{
    ShowGrid({{"_viewBackground", {{"_background", Link("List/Back")}}}});
    Fill(2, -1);
    const auto* const frame = node->Find("Back")->Get<engine::UIWidget>();
    // The frame's top edge stays at 25, half a cell above the middle of the first cell. Three
    // cells give a height of 150 and a middle of 25 - 75 = -50. A hidden cell takes no room, so
    // two cells with one hidden give 50.
    for (const auto& [script, height] : {std::pair("list:AddCell()", 150),
                                         {"list:RemoveCell(list:GetCell(0)) list:RemoveCell(list:GetCell(0))", 50},
                                         {"list:AddCell() list:GetCell(0):Hide() list:Reposition()", 50},
                                         {"list:GetCell(0):Show() list:Reposition()", 100}})
    {
        Lua(script), Step();
        EXPECT_EQ(frame->height(), height) << script;
        EXPECT_NEAR(frame->GetTransform().LocalPosition().y, 25 - height / 2.0f, 0.1) << script;
    }
}

TEST_F(Views, CellsSlideInToTheirOwnPlaces)
{
    ShowGrid();
    Lua("function make(cell) cell:CreateChild(ZoDialog.ZoDlgStellet(plain, 'List/Tick')) end"); // which has a tween
    // The second round fills a list whose cells have already slid in. If the offset were added to
    // a start that already contains it, `from` would have an x of 400 there.
    for (int round = 0; round < 2; ++round)
    {
        Fill(5, 1);
        // The start is the cell's own place plus the tween's offset: (0, -200) and (200, 0) give
        // (200, -200). The delay grows by _animDiffTime with each cell, here 4 * 0.05 = 0.2.
        const auto* const slide = node->Find("Grid/4_Cell")->Get<engine::TweenPosition>();
        EXPECT_EQ(slide->from, engine::vec3(200, -200, 0));
        EXPECT_FLOAT_EQ(slide->delay, 0.2f);
        Step(25);
        EXPECT_EQ(Place("4_Cell"), engine::vec2(0, -200));
    }
    Lua("list:UpdateViewOnly(0)");
    EXPECT_EQ(Place("4_Cell"), engine::vec2(0, -200));
    Lua("list:AddCell() list:RemoveCell(list:GetCell(0)) list:Hide() list:Show()");
    Step(25);
    EXPECT_EQ(Place("5_Cell"), engine::vec2(0, -200));
    // Each entry goes on from the list that the one before has left. The first begins with cells 1
    // to 5 and removes one, so 5_Cell is fourth, at 3 * -50 = -150. The last of seven cells is at
    // 6 * -50 = -300, which is also where 0_Cell goes when it is moved to the end.
    const std::tuple<const char*, const char*, int> steps[] = {
        {"list:Hide() list:RemoveCell(list:GetCell(0)) list:Show()", "5_Cell", -150},
        {"list:SetCellCount(7) list:UpdateViewOnly(0) list:Reposition() list:PlayCellTween()", "6_Cell", -300},
        {"list:MoveFirstCellToEnd() list:Reposition() list:Hide() list:Show()", "0_Cell", -300},
        {"list:UpdateView(0) list:PlayViewTween(-1, true, function() played = true end)", "6_Cell", -300},
    };
    for (const auto& [script, cell, y] : steps)
    {
        Lua(script), Step(35);
        EXPECT_EQ(Place(cell), engine::vec2(0, y)) << script;
    }
    Lua("assert(played)");
}

TEST_F(Views, ACopiedListHasOnlyItsOwnCells)
{
    ShowGrid();
    Fill(4, 1);
    const std::string cells = CellNames();
    for (const bool isPooled : {false, true})
    {
        engine::Node* const original = node;
        original->Get<DlgGridView>()->UseResPool = isPooled;
        // The list is cloned when it is already filled, yet the copy's view has to start with a
        // count of 0 and end up with just the two cells of its own filling.
        Lua("copied = ZoDialog.ZoDlgStellet(plain, 'List'):Clone() copied.name = 'Copy'"
            "copy = ZoDialog.ZoDlgGridView(plain, 'Copy') same(copy:GetCellCount(), 0)"
            "copy:InitView(2, make, choose) copy:UpdateView(0)");
        Step();
        EXPECT_EQ(CellNames() + Holder("Tick"), cells + "1_Cell");
        node = node->Parent()->Find("Copy");
        EXPECT_EQ(CellNames() + Holder("Tick") + Holder("Glow"), "0_Cell 1_Cell0_Cell0_Cell");
        // Renamed so that Find gets the next round's copy and not this one.
        Lua("copied.name = 'Done'");
        node = original;
    }
    // This copy is cleared without having been filled, so the cells that came along from the
    // original must go as well.
    Lua("ZoDialog.ZoDlgStellet(plain, 'List'):Clone().name = 'Copy'"
        "ZoDialog.ZoDlgGridView(plain, 'Copy'):ClearCellList()");
    Step();
    EXPECT_TRUE(node->Parent()->Find("Copy/Grid")->Children().empty());
    EXPECT_EQ(Complaints(), 0);
}

TEST_F(Views, TheHighlightSlidesAndIsNeverLost)
{
    ShowGrid({{"PlayTweenOnUpdateView", false}});
    Fill(5, 0);
    EXPECT_EQ(Holder("Glow"), "0_Cell");
    Lua("list:GetCell(0):SetGray(true, false)");
    EXPECT_FALSE(Marker("Tick")->Get<engine::UISprite>()->IsGray());       // or it would stay gray in the next cell
    node->Find("Grid/0_Cell")->GetTransform().LocalScale(engine::vec3(2)); // as in the middle of a centred list
    Lua("list:GetCell(2):SimulateClick()");
    // After three steps the tick has already changed cells, while the highlight is still under
    // 0_Cell on its way down to 2_Cell, hence its negative y. The tick must not bring the scale of
    // 2 along from the cell it left.
    Step(3);
    EXPECT_EQ(Holder("Tick") + Holder("Glow"), "2_Cell0_Cell");
    EXPECT_LT(Marker("Glow")->GetTransform().LocalPosition().y, -10);
    EXPECT_EQ(Marker("Tick")->GetTransform().LocalScale(), engine::vec3(1));
    Step(10);

    // Each entry starts from the state that the last one left. Removing the chosen 2_Cell passes
    // the choice to 0_Cell, and removing that passes it to 1_Cell, the first one left. Without a
    // choice the markers are switched off but kept, so Holder says "none" and not "lost".
    const std::pair<const char*, const char*> steps[] = {
        {"", "2_Cell"},
        {"list:SelectCell(1, true, false)", "1_Cell"},
        {"list:SelectCell(4) list:SelectCell(3)", "3_Cell"},
        {"list:SelectCell(4) list:SelectCell(-1)", "none"},
        {"list:SelectCell(4)", "4_Cell"},
        {"list:Hide() list:SelectCell(3) list:Show()", "3_Cell"},
        {"list:SetCellCount(3) list:UpdateView(1)", "1_Cell"},
        {"list:SelectCell(2) list:RemoveCell(list:GetCell(2))", "0_Cell"},
        {"list:RemoveCell(list:GetCell(0))", "1_Cell"},
        {"list:ClearCellList()", "none"},
        {"list:UpdateView(0)", "0_Cell"},
    };
    for (const auto& [script, holder] : steps)
    {
        Lua(script);
        Step(10);
        // A lost highlight would make Marker return null below, so the test stops here.
        ASSERT_EQ(Holder("Glow"), holder) << script;
        EXPECT_EQ(Holder("Tick"), holder) << script;
        if (Marker("Glow")->IsActive())
        {
            EXPECT_EQ(Marker("Glow")->GetTransform().LocalPosition(), engine::vec3(0)) << script;
            EXPECT_EQ(Marker("Tick")->GetTransform().LocalPosition(), engine::vec3(0)) << script;
        }
    }
}

TEST_F(Views, CellsKeepTheirIndicesWhenOthersAreRemoved)
{
    ShowGrid();
    Fill(5, -1);
    // made[3] is removed twice, and the second call must change nothing. SelectCell goes by index,
    // so 4 finds 4_Cell; GetCell goes by position, and with cells 0, 3 and 4 left, position 2 is
    // that same cell.
    Lua(R"(list:RemoveCell(made[2]) list:RemoveCell(made[3]) list:RemoveCell(made[3])
           list:SelectCell(4)
           same(chosen[1], "4_Cell") same(list:GetSelectedCell(), made[5]) same(list:GetCell(2), made[5])
           list:UnSelectCell(-1) same(made[5].Selected, false) same(list.CurSelectIndex, -1))");
    EXPECT_EQ(CellNames(), "0_Cell 3_Cell 4_Cell");
    auto* const view = node->Get<DlgGridView>();
    std::string held;
    view->SetOnLongPressCallback([&](DlgCellSetting* cell, int index) { held = cell->Name() + std::to_string(index); });
    view->GetCell(1)->SimulateLongPress();
    EXPECT_EQ(held, "3_Cell3");
    // The moved cell keeps the name 0_Cell but takes the index of its new place, 2, as the last of
    // three.
    Lua("list:MoveFirstCellToEnd() same(list:GetCell(2), made[1]) same(made[1].Index, 2)");
    EXPECT_EQ(CellNames(), "3_Cell 4_Cell 0_Cell");
    Lua("list:ClearCellList() same(list:AddCell().name, '0_Cell') same(#list:GetCellList(), 1)");
}

TEST_F(Views, ACellWhoseChoiceRefreshesTheListStillLooksSelected)
{
    ShowGrid();
    // choose refreshes the list from within the click, and mark runs during that refresh.
    // CurSelectIndex therefore has to be 1 before choose is called, or mark wouldn't see the new
    // choice.
    Lua(R"(list = ZoDialog.ZoDlgGridView(plain, "List")
           local function mark(cell) if cell.Index == list.CurSelectIndex then marked = cell.Index end end
           list:InitView(3, mark, function() list:UpdateViewOnly() end) list:UpdateView()
           list:GetCell(1):SimulateClick() same(marked, 1) assert(list:GetCell(1).Selected))");
}

TEST_F(Views, ACellThatComesAfterTheSelectedOneHasGoneIsNotSelected)
{
    ShowGrid();
    Fill(1, 0);
    // Both ways empty the list, one by removal and one by an update. A choice that outlived its
    // cell could fall on the cell that is added next.
    for (const char* const end : {"list:RemoveCell(list:GetCell(0))", "list:SetCellCount(0) list:UpdateView(-1)"})
    {
        Lua(std::string("list:SelectCell(0)") + end +
            " same(list.CurSelectIndex, -1) assert(not list:AddCell().Selected)");
        EXPECT_EQ(Holder("Tick"), "none") << end;
    }
}

TEST_F(Views, AHiddenListThatLosesItsOnlyCellSelectsTheFirstOfThoseToCome)
{
    ShowGrid();
    Fill(1, 0);
    // Four cells are announced and one is removed before any of them is shown, which leaves three.
    Lua("list:Hide() list:SetCellCount(4) list:UpdateView(0) list:RemoveCell(list:GetCell(0)) list:Show()");
    Lua("same(list:GetCellCount(), 3) same(list.CurSelectIndex, 0)");
}

TEST_F(Views, AListThatHasShrunkGivesOnlyTheCellsThatAreLeft)
{
    ShowGrid();
    Fill(5, -1);
    // The counts go down, up, to none and up again, so cells left over from a longer filling would
    // show. The last valid position is count - 1.
    Lua(R"(for _, count in ipairs {2, 4, 0, 3} do
               list:SetCellCount(count) list:UpdateView(-1)
               same(#list:GetCellList(), count) same(list:GetCell(count), nil)
           end)");
}

TEST_F(Views, AHiddenViewBuildsOnceWhenItIsShown)
{
    ShowGrid({{"PlayTweenOnUpdateView", false}, {"PlayTweenOnEnable", false}});
    node->Activate(false);
    Fill(3, 0);
    // While the list is hidden, updates and choices are only noted. Show then fills it once: make
    // runs three times for three cells, and choose runs only for the last choice, 2.
    Lua("list:UpdateViewOnly(1) list:SelectCell(2) same(#made, 0) list:Show() same(#made, 3)"
        "same(table.concat(chosen), '2_Cell')");
    EXPECT_EQ(Place("2_Cell"), engine::vec2(0, -100));
    Lua("list:Hide() list:SetCellCount(4) list:UpdateViewOnly(-1) list:Reposition() list:Show()");
    EXPECT_EQ(Place("3_Cell"), engine::vec2(0, -150));
    // Adding and removing work on the count that the hidden update announced: 5 + 1 - 1 + 1 = 6.
    // Clearing drops that count, so one AddCell gives 1. Finally a list of five is hidden and set
    // to two, so the added cell gets index 2 and not 5.
    Lua("list:Hide() list:SetCellCount(5) list:UpdateView(-1) list:AddCell() list:RemoveCell(list:GetCell(0))"
        "list:AddCell() list:Show() same(list:GetCellCount(), 6)"
        "list:Hide() list:UpdateView(-1) list:ClearCellList() list:AddCell() list:Show() same(list:GetCellCount(), 1)"
        "list:SetCellCount(5) list:UpdateView(-1) list:Hide()"
        "list:SetCellCount(2) list:UpdateView(-1) same(list:AddCell().Index, 2)");
}

TEST_F(Views, TheChoiceOfAHiddenUpdateIsTheOneThatIsSelectedAnew)
{
    ShowGrid();
    node->Activate(false);
    Fill(3, 1);
    // Choosing again before the list is built must merge with the choice made at Show, so 1_Cell
    // is reported once. In the second case it must keep the 2 of the hidden update and not fall
    // back to 1.
    Lua("list:ReselectCurCell() list:Show() same(table.concat(chosen), '1_Cell')"
        "list:Hide() list:UpdateView(2) list:ReselectCurCell() list:Show() same(list.CurSelectIndex, 2)");
}

TEST_F(Views, CellsThatAScriptHidesWhileTheirViewIsHiddenLeaveNoGap)
{
    ShowGrid();
    // `closed` is nil during the first filling, so no cell hides itself. Later cell 0 does so
    // while Show fills the list, and the two cells after it move up to 0 and -50.
    Lua(R"(list = ZoDialog.ZoDlgGridView(plain, "List")
           list:InitView(3, function(cell) if cell.Index == closed then cell:Hide() end end) list:UpdateView(-1)
           closed = 0 list:Hide() list:UpdateViewOnly(-1) list:Reposition() list:Show())");
    Step(25);
    EXPECT_EQ(Place("1_Cell"), engine::vec2(0));
    EXPECT_EQ(Place("2_Cell"), engine::vec2(0, -50));

    // also when an earlier cell has the list laid out as it is filled
    Lua(R"(list:InitView(3, function(cell)
               if cell.Index == 0 then list:Reposition() end
               if cell.Index == closed then cell:Hide() end
           end)
           closed = nil list:UpdateView(-1)
           closed = 1 list:Hide() list:UpdateViewOnly(-1) list:Reposition() list:Show())");
    // Cell 1 is the closed one now, so cell 2 moves up to -50, although cell 0 asked for a layout
    // before cell 1 was hidden.
    Step(25);
    EXPECT_EQ(Place("2_Cell"), engine::vec2(0, -50));
}

TEST_F(Views, AReplacedWrapperIsReleasedAndTheCellStillAnswers)
{
    ShowGrid();
    Fill(3, -1);
    // With Fill there are 51 updates of three cells. If replaced wrappers stayed behind, the list
    // could end up with 153 child objects instead of 3.
    Lua("for _ = 1, 50 do list:UpdateView(-1) end made[#made]:SimulateClick() same(chosen[1], '2_Cell')");
    const auto* const list = dynamic_cast<ZoDlgGridView*>(node->Get<DlgGridView>()->GetObject());
    EXPECT_EQ(list->ChildObjects().size(), 3u);

    ZoDlgCell* const cell = list->GetCell(1);
    EXPECT_EQ(cell->GetCellComponent<ZoDlgLabel>(0, true)->text(), "1");
    EXPECT_FALSE(cell->GetCellComponent<ZoDlgStellet>(0, true));
    EXPECT_FALSE(cell->GetCellComponent<ZoDlgLabel>(1, true));
    // The upper left corner of a 100 x 50 cell is at (-50, 25); the expected point lies 2.5 inside
    // it on both axes.
    EXPECT_EQ(cell->mCellSetting()->GetCorners(true)[1], engine::vec2(-47.5f, 22.5f));
    EXPECT_EQ(Complaints(), 0);
}

/// Each event of a cell does each thing to its list, once.
TEST_F(Views, ACallbackMayDoAnythingToItsList)
{
    ShowGrid({{"PlayTweenOnUpdateView", false}, {"PlayTweenOnEnable", false}});
    // `number` picks the deed by its remainder and the event by its quotient: 20 gives 20 % 9 + 1
    // = 3, ClearCellList, and floor(20 / 9) + 1 = 3, Create. Nine deeds and eight events make 72
    // attempts, and at 72 there is no event, so try returns false. once clears `deed` before
    // calling it, so an event set off by the deed can't start it again, and the remaining
    // provocations are skipped.
    Lua(R"(
        local deeds = {
            function() list:SetCellCount(2) list:UpdateView(0) end,
            function() list:SetCellCount(6) list:UpdateViewOnly(5) list:Reposition() end,
            function() list:ClearCellList() end,
            function() list:RemoveCell(list:GetCell(0)) end,
            function() list:AddCell() end,
            function() list:SelectCell(3) end,
            function() list:Hide() end,
            function() list = ZoDialog.ZoDlgGridView(dlg, "List") list:InitView(3) list:UpdateView(0) end,
            function() dlg:Close() end,
        }
        local events = {"make", "choose", "Create", "Selected", "ResetCell", "Release", "Hide", "ClickCell"}
        function try(number)
            local deed, event = deeds[number % #deeds + 1], events[math.floor(number / #deeds) + 1]
            if not event then return false end
            local function once() local now = deed deed = nil if now then now() end end
            dlg:Close()
            dlg = open "DlgA"
            list = ZoDialog.ZoDlgGridView(dlg, "List")
            on["1_Cell"] = {[event] = once}
            list:InitView(4, function(cell) if event == "make" and cell.Index == 1 then once() end end,
                          event == "choose" and once or nil)
            list:UpdateView(1)
            if deed then list:UpdateView(1) end
            if deed then list:GetCell(1):SimulateClick() end
            if deed then list:SetCellCount(1) list:UpdateView(0) list:ClearCellList() end
            on["1_Cell"] = nil
            return true
        end)");
    const script::Function attempt = script::State::Main()->Globals().GetFunction("try");
    for (int number = 0; attempt.Call<bool>(number); ++number)
    {
        Step(2);
        // A deed may have closed the dialog. Then there is no panel, and the loop over the cells
        // is skipped.
        const Panel panel = UI().GetDlgPanel("DlgA");
        const auto* const view = panel ? panel->GetStellet()->GetBelow<DlgGridView>() : nullptr;
        int selected = 0;
        for (int i = 0; view && i < view->GetCellCount(); ++i)
        {
            // Whatever the deed was, each cell that is left must be visible, have its script table
            // and lie without a gap, cell i at -50 * i.
            DlgCellSetting* const cell = view->GetCell(i);
            ASSERT_TRUE(cell && cell->IsShowSelf() && cell->GetObject()->GetLuaTable()) << number;
            EXPECT_EQ(cell->GetCenterPos(), engine::vec2(0, -50 * i)) << number;
            selected += cell->Selected();
        }
        EXPECT_LE(selected, 1) << number;
        ASSERT_EQ(Complaints(), 0) << number;
    }
}

TEST_F(Views, MistakesAreLoggedAndBuildNothing)
{
    ShowGrid();
    // A huge count and a negative one are each refused with one message before a cell is built.
    Fill(INT_MAX, 0);
    Fill(-3, 0);
    EXPECT_EQ(log.Count("_cellCount != _cellList.Count"), 2);
    EXPECT_EQ(CellNames(), "");
    node->Find("Back")->Add<DlgGridView>();
    Lua("list = ZoDialog.ZoDlgGridView(plain, 'List/Back') list:InitView(2) list:UpdateView(0)");
    EXPECT_EQ(log.Count("_sourceCellObj == null !"), 1);
    EXPECT_EQ(log.Count("_UpdateView error : mCellList == null"), 1);
}

TEST_F(Views, TabsAreNamedAndIgnoreTheSelectedOne)
{
    ShowGrid({{"_direction", "Horizontal"}}, "DlgTabView", "DlgTabCellSetting");
    // UpdateView(0) reports the first choice. Clicking the chosen tab 0 adds nothing, clicking tab
    // 1 does, and ReselectCurCell reports tab 1 once more although it is already chosen.
    Lua(R"(tabs = ZoDialog.ZoDlgTabView(plain, "List")
           tabs:InitTabView({"a", "b", "c"}, choose) tabs:UpdateView(0)
           same(tabs:GetCell(2)._name.text, "c")
           tabs:GetCell(0):SimulateClick() tabs:GetCell(1):SimulateClick() tabs:ReselectCurCell()
           same(table.concat(chosen, " "), "0_Cell 1_Cell 1_Cell") assert(tabs.NotSelectIfIndexSame))");
    Step(20);
    EXPECT_EQ(Place("2_Cell"), engine::vec2(200, 0));
    // The callback empties and refills the list from inside the choice that called it. If that
    // filling called it again, it would never end.
    Lua(R"(local choices = 0
           local function refill() choices = choices + 1 tabs:ClearCellList() tabs:UpdateView(tabs.CurSelectIndex) end
           tabs:InitTabView({"a", "b"}, refill) tabs:UpdateView(1) same(choices, 1))");

    auto* const view = node->Get<DlgTabView>();
    // Even when the caller gives no callback, the cells must still have one for their clicks.
    view->Init({"x", "y", "z", "w"}, nullptr);
    view->UpdateView(0);
    EXPECT_TRUE(view->GetCell(3)->GetOnClickCallback());
}

TEST_F(Views, ACircleViewHandsItsArcToItsGrid)
{
    // The expected places count the angle from straight up, positive to the left: cell 0 at 90
    // lies at (-300, 0), and cell 1 at 90 - 90 = 0 lies at (0, 300).
    ShowGrid({{"radius", 300}, {"startAngle", 90}, {"deltaAngle", -90}}, "DlgCircleView", "DlgCellSetting",
             "DlgGridCircle");
    script::State::Main()->Globals().Set("setting", engine::Ref<engine::Component>(node->Get<DlgCellViewBase>()));
    Lua("list = ZoDialog.ZoDlgDynGridViewBase(dlg, setting) list:InitView(3, make) list:UpdateView(0) same(#made, 3)");
    Step(20);
    EXPECT_LT(glm::distance(Place("0_Cell"), engine::vec2(-300, 0)), 0.01f);
    EXPECT_LT(glm::distance(Place("1_Cell"), engine::vec2(0, 300)), 0.01f);
}

TEST_F(Views, FreeViewsTakeTheCellsOfTheLayout)
{
    const auto tab = [](const std::string& name) {
        return Part(name, Json::array({Of("DlgCellSetting", {{"AvoidFastClick", false}})}));
    };
    // Cells are found by name at any depth, and the prefix needn't begin the name. They are
    // ordered by number and not by layout: MyTab1 is cell 0 and Tab3 is cell 1. Tab0 lies below
    // the first index of 1 and is left out, and the absent Tab2 leaves no hole.
    const Json byName = {
        {"_manualSelectCell", true}, {"_cellNamePre", "Tab"}, {"_cellNamePost", ""}, {"_FirstCellIndex", 1}};
    Show(Part("List", Json::array({Of("DlgFreeTabView", byName)}),
              {tab("Tab3"), Part("Corner", Json::array(), Json::array({tab("MyTab1")})), tab("Tab0"),
               Part("Grid", {Of("DlgGrid"), Of("DlgFreeView", {{"_uiGrid", Link("List/Grid")}})},
                    {tab("A"), Part("Stray", Json::array()), tab("B")})}));
    // The second click on the chosen tab isn't reported. Unlike in the grid view, UpdateView(-1)
    // keeps the choice here, so 1 followed by -1 still shows tab 1.
    Lua(R"(tabs = ZoDialog.ZoDlgFreeTabView(plain, "List")
           tabs:InitFreeTabView(choose) tabs:UpdateView(0) tabs:UpdateView(-1) same(tabs:GetCellCount(), 2)
           tabs:GetCell(1):SimulateClick() tabs:GetCell(1):SimulateClick()
           same(table.concat(chosen, " "), "MyTab1 Tab3")
           tabs:Hide() tabs:UpdateView(1) tabs:SelectCell(0) tabs:Show() same(tabs.CurSelectIndex, 0)
           tabs:Hide() tabs:UpdateView(1) tabs:UpdateView(-1) tabs:Show() same(tabs.CurSelectIndex, 1) chosen = {}

           free = ZoDialog.ZoDlgFreeView(plain, "List/Grid")
           free:InitFreeView(make, choose))");
    // Stray has no DlgCellSetting and is logged as the second cell, but it keeps its position, so
    // B is cell 2 in the update below.
    EXPECT_EQ(log.Count("cellList[i] is null. 第2个cell"), 1);
    EXPECT_FALSE(node->Find("Grid/B")->IsActive());
    Lua("free:UpdateView(2) free:UpdateView(-1) same(#made, 4) same(#chosen, 2) same(chosen[2], 'B')");
    EXPECT_TRUE(node->Find("Grid/B")->IsActive());
}

} // namespace
