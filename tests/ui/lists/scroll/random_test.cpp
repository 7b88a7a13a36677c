/*
 * Drives a scrolling list with random pulls, jumps, removals and refreshes, and checks after each
 * round that the right cells stand in the right places. A Lua script holds the model: items are
 * serial numbers, and it notes which item each node was last bound to. The C++ side sends input or
 * calls act, lets the list settle, then asks the script for the place of each shown cell and
 * compares it with the geometry. In half of the cases the callbacks of the list also act on it or
 * close the dialog. One seed feeds both random generators, so a failing round can be repeated.
 */
#include "ui/lists/scroll/scrollgame.h"

#include "engine/widgets/uiwidget.h"

#include <random>

namespace
{

/// A script that keeps its items as a game would, and does anything to its list, also from inside its cells' callbacks.
constexpr char RANDOM_SCRIPT[] = R"lua(
    local items, removed, shown, serial, depth = {}, {}, {}, 0, 0
    local random = math.random
    faults, deeds = {}, {}

    local function new() serial = serial + 1 return serial end
    local function live()
        local found = {}
        for i, item in ipairs(items) do if not removed[i] then found[#found + 1] = item end end
        return found
    end
    local function recount()
        local count = ({0, random(8), random(30), random(400)})[math.min(random(8), 4)]
        items, removed = live(), {}
        for i = #items + 1, count do items[i] = new() end
        for i = #items, count + 1, -1 do items[i] = nil end
        return count
    end
    local function any() return random(#items + 1) - 1 end
    local function flip() return random(2) == 1 end
    local function update(count)
        items, removed = live(), {}
        list:SetCellCount(count or #items)
        if flip() then list:UpdateViewOnly(-1) else list:UpdateView(flip() and any() or -1) end
    end

    local actions = {
        {"jump", function() list:ScrollToCell(any(), flip()) end},
        {"bottom", function() list:ScrollToBottom(false) end},
        {"progress", function() list:SetProgress(random() * 1.2 - 0.1) end},
        {"reposition", function() list:Reposition() end},
        {"add", function() items[#items + 1] = new() list:AddCell() end},
        {"update", update},
        {"recount", function() update(recount()) end},
        {"remove", function()
            local index = any()
            for _ = 1, flip() and 50 or 0 do if not list:IsCellExist(index) then index = any() end end
            if removed[index + 1] or index >= #live() then return end
            removed[index + 1] = true
            list:RemoveCell(index)
        end},
    }
    function act()
        local name, action = unpack(actions[random(#actions)])
        table.insert(deeds, ("."):rep(depth) .. name)
        if #deeds > 12 then table.remove(deeds, 1) end
        action()
    end

    local function meddle(chance)
        if depth >= 2 or closed or random() >= chance then return end
        depth = depth + 1
        if random(20) == 1 then closed = true dialog:Close() else act() end
        depth = depth - 1
    end
    function note() meddle(mischief) end -- selections and alignments
    local events = {__index = function() return function() meddle(mischief / 5) end end}
    hotfix("ZoDlgObject.NewLuaTable", 3, function(object)
        return setmetatable({}, object.name:find("Cell") and events or {__index = function() return function() end end})
    end)

    function heightOf(item) return 100 + item * 37 % 4 * 50 end
    function create(cell)
        local item = not removed[cell.Index + 1] and items[cell.Index + 1]
        if not item then return table.insert(faults, "asked for " .. cell.Index) end
        shown[cell:GetStelletInstanceID()] = item
        if varies then ZoDialog.ZoDlgWidget(cell, "#SELF").height = heightOf(item) end
        meddle(mischief)
    end
    function begin() closed = false fill(recount()) end
    function placeOf(node)
        for place, item in ipairs(live()) do if item == shown[node] then return place - 1 end end
        return -1
    end
    function count() heard = {} return #live() end
    function isClosed() return closed end
    function report() return table.concat(faults, ", ") end
    function story() return table.concat(deeds, " ") end)lua";

struct RandomCase
{
    const char* name;
    bool isHorizontal;
    // Cells side by side across the scrolling direction. Places are divided by it, so it must be
    // at least 1.
    int rows;
    // The extent of the view along the scrolling direction, in the same units as the cells, which
    // are 100 long unless varies is set.
    float length;
    const char* bar;
    // With varies the script gives each item a height of 100, 150, 200 or 250, and the test uses
    // the view and grid that measure their cells.
    bool aligns, varies = false;

    // GoogleTest finds this friend through its argument and prints the name instead of the bytes
    // of the struct.
    friend void PrintTo(const RandomCase& kind, std::ostream* out) { *out << kind.name; }
};

struct RandomLists : ScrollGame, testing::WithParamInterface<std::tuple<RandomCase, double>>
{
    template <class R, class... A>
    static R Ask(const char* name, A... arguments)
    {
        return script::State::Main()->Globals().GetFunction(name).Call<R>(arguments...);
    }

    // Keys each visible cell by the place of its item among the items that are left. A multimap
    // keeps two cells that show the same item, so that the checks can see the duplicate; cells
    // whose item is gone gather under -1.
    std::multimap<int, DlgCellSetting*> CellsByPlace() const
    {
        std::multimap<int, DlgCellSetting*> cells;
        for (const auto& cell : view->GetCellList())
            if (cell->IsShowInHierarchy())
                cells.emplace(Ask<int>("placeOf", cell->GetNode()->InstanceId()), cell);
        return cells;
    }

    void CheckEqualCells(const RandomCase& kind) const
    {
        const auto cells = CellsByPlace();
        const int count = Ask<int>("count");
        ASSERT_EQ(cells.count(-1), 0u) << "a cell shows an item that is gone";
        for (int place = 0; place < count; ++place)
        {
            // Places fill a line across before the next line begins. With 4 rows and axis set,
            // place 6 is the third of the second line: (2, -1), which is (200, -100) after
            // scaling.
            const vec2 slot =
                axis ? vec2(place % kind.rows, -(place / kind.rows)) : vec2(place / kind.rows, -(place % kind.rows));
            // The integer division comes first, so all cells of a line get the same start.
            const float start = place / kind.rows * 100.0f - Scrolled();
            // A line with less than one unit inside the view may lack its cells, which leaves room
            // for rounding at both edges.
            if (start > kind.length - 1 || start + 100 < 1)
                continue;
            ASSERT_EQ(cells.count(place), 1u)
                << "place " << place << " of " << count << " at " << Scrolled() << ": " << Bound();
            ASSERT_EQ(vec2(cells.find(place)->second->GetTransform().LocalPosition()), slot * 100.0f) << place;
        }
    }

    /// The view is full of items, unless they are too few.
    void CheckAtRest(const RandomCase& kind) const
    {
        // The infinities make the first cell set both ends. Without a cell they would stay and
        // fail the first check, so the caller must skip an empty list.
        float start = INFINITY, end = -INFINITY;
        for (const auto& cell : view->GetCellList())
        {
            const float half = kind.varies ? cell->Get<engine::UIWidget>()->height() / 2.0f : 50;
            start = std::min(start, Depth(cell) - half), end = std::max(end, Depth(cell) + half);
        }
        ASSERT_LT(start, 1) << Bound();
        // If the cells together are shorter than the view, the limit is their own length, and the
        // check then means that start is above -1. Three cells of 100 must thus begin within one
        // unit of the view's start, while a long list in a view of 430 must reach past 429.
        ASSERT_GT(end, std::min(kind.length, end - start) - 1) << Bound();
    }

    /// The cells follow each other without a gap, and reach each edge of the view unless the list ends there.
    void CheckVaryingCells(const RandomCase& kind) const
    {
        const auto cells = CellsByPlace();
        const int count = Ask<int>("count");
        ASSERT_EQ(cells.empty(), count == 0);
        if (cells.empty())
            return;
        // Side -1 gives the edge where the cell begins and side 1 the one where it ends, as Depth
        // measures to its middle.
        const auto edge = [&](const DlgCellSetting* cell, float side)
        { return Depth(cell) + side * cell->Get<engine::UIWidget>()->height() / 2.0f; };
        int place = cells.begin()->first;
        float reached = edge(cells.begin()->second, -1);
        // A cell that shows a removed item has place -1, comes first in the map and fails here.
        ASSERT_TRUE(place == 0 || (place > 0 && reached < 1)) << place << " at " << reached;
        for (const auto& [shown, cell] : cells)
        {
            // The map is sorted by place, so a skipped place and a doubled one both break the
            // count.
            ASSERT_EQ(shown, place++) << Bound();
            ASSERT_NEAR(edge(cell, -1), reached, 0.5) << shown;
            reached = edge(cell, 1);
        }
        // After the loop place is one past the last shown item, so it equals count just when the
        // list ends there.
        ASSERT_TRUE(place == count || reached > kind.length - 1) << place << " at " << reached;
    }
};

// Five kinds, each without and with a chance of 0.03 for mischief, make ten cases, with names such
// as Row and RowWithMischief.
INSTANTIATE_TEST_SUITE_P(
    Kinds, RandomLists,
    testing::Combine(testing::Values(RandomCase{"Column", false, 1, 430, "Display", true},
                                     RandomCase{"Row", true, 1, 500, "NotDisplay", false},
                                     RandomCase{"Rows", false, 4, 250, "WhenDragging", false},
                                     RandomCase{"Columns", true, 3, 430, "NotDisplay", true},
                                     RandomCase{"Heights", false, 1, 430, "NotDisplay", false, true}),
                     testing::Values(0.0, 0.03)),
    [](const auto& info)
    { return std::get<0>(info.param).name + std::string(std::get<1>(info.param) ? "WithMischief" : ""); });

TEST_P(RandomLists, EveryItemInViewHasItsCell)
{
    const auto& [kind, mischief] = GetParam();
    // Without shuffling the seed is 0 and each run is the same; with it the seed of the test
    // program gives other rounds.
    const int seed = testing::UnitTest::GetInstance()->random_seed() * GTEST_FLAG_GET(shuffle);
    Show({.view = kind.varies ? "DlgRecycleFitContentScrollView" : "DlgRecycleScrollView",
          .grid = kind.varies ? "DlgGridRecycleFitContent" : "DlgGridRecycle",
          .fields = {{"_scrollBarType", kind.bar}, {"_autoAlign", kind.aligns}, {"UseResPool", kind.rows == 4}},
          .slidesFrom = kind.rows == 3 ? Json{0, 200, 0}
                        : kind.varies  ? Json{200, 0, 0}
                                       : Json(),
          .isHorizontal = kind.isHorizontal,
          .rows = kind.rows,
          .length = kind.length},
         "DlgRecycleScrollView");
    Lua(RANDOM_SCRIPT);
    // The chance must be set before begin, because filling the list calls create, which compares a
    // random number with it. For equal cells varies stays nil, which Lua takes as false.
    Lua("math.randomseed(" + std::to_string(seed) + ") mischief = " + std::to_string(mischief) +
        (kind.varies ? " varies = true" : "") + " begin()");
    std::mt19937 random(seed);
    // The upper bound is included: upTo(7) gives eight values, of which four fall to the default
    // case, so half of the rounds are actions of the script.
    const auto upTo = [&](int most) { return static_cast<int>(random() % (most + 1)); };

    // A failed ASSERT in a helper leaves just that helper, so the loop itself has to look for
    // failures.
    for (int round = 0; round < 1500 && !HasFailure(); ++round)
    {
        SCOPED_TRACE("seed " + std::to_string(seed) + ", round " + std::to_string(round));
        switch (upTo(7))
        {
        case 0:
            Pull(static_cast<float>(upTo(60) - 30), 1 + upTo(4));
            break;
        case 1:
            Pull(static_cast<float>(upTo(1600) - 800), 1), Lift(); // a fling of more than a block a frame
            break;
        case 2:
            Lift(1 + upTo(20));
            break;
        case 3:
            Step();
            break;
        default:
            Lua("act()"), Step();
        }
        const bool rests = round % 25 == 0;
        // The new filling can run into mischief that closes the dialog again, so this is a loop.
        while (Ask<bool>("isClosed"))
            Lift(3), Reopen(), Lua("begin()"), Step();
        // Settling and checking need a list that is left alone. Lua evaluates the right side
        // first, so was receives the old chance.
        Lua("was, mischief = mischief, 0");
        if (rests)
            Lift(150);
        else if (mischief > 0) // what a cell does at the very end of a frame is made good in the next
            Step();
        Lua("mischief = was");
        // The story holds the last twelve actions at most; leading dots show how deep inside
        // callbacks one was run.
        SCOPED_TRACE(Ask<std::string>("story"));
        // The report is not empty if create was called for an index without a live item.
        ASSERT_EQ(Ask<std::string>("report"), "");
        ASSERT_EQ(Complaints(), 0) << log.Lines().back().text;
        // The hold lives to the end of the round, so that it spans all the checks of positions
        // below.
        const DlgGridBase::SlideHold arrived(view->_uiGridBase);
        if (kind.varies)
            CheckVaryingCells(kind);
        else
            CheckEqualCells(kind);
        if (rests && view->GetCellCount() > 0)
            CheckAtRest(kind);
    }
}

} // namespace
