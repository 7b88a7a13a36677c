/*
 * Builds a dialog from JSON around one scroll list, opens it through the script wrapper and plays
 * a finger on it, so that a test can read off where cells stand. Show() lays out the dialog,
 * defines the script helpers and hands over to Reopen(), which sets `view` and `axis`; the
 * measuring and finger methods read these two, so Show() has to run first. Pull(), Lift() and
 * Drag() share one finger, whose place and state last from call to call.
 */
#pragma once

#include "ui/dialog/dialoggame.h"

#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/uipanel.h"
#include "ui/lists/scroll/dlgscrollview.h"

/// A dialog with one list of cells of 100 x 100 in a view that is 430 long, in the middle of the screen. Scripts know
/// it as `list`; `fill(count, selected)` builds it, and its callbacks note what they get.
class ScrollGame : public DialogGame
{
protected:
    using vec2 = engine::vec2;

    // What a test may vary; the rest of the dialog is the same for each kind. `fields`,
    // `gridFields` and `cellFields` go to the components of the view, the grid and the cell,
    // `cellParts` become children of the cell, and `cellTweens` are further components on it.
    struct Kind
    {
        std::string view = "DlgRecycleScrollView", grid = "DlgGridRecycle", cell = "DlgScrollCellSetting";
        Json fields = Json::object(), gridFields = Json::object();
        Json cellParts = Json::array(), cellFields = Json::object(), cellTweens = Json::array();
        Json slidesFrom = nullptr; // an offset, from which the cells enter in 0.2 s
        bool isHorizontal = false;
        int rows = 1;
        float length = 430;
    };

    static Json At(const std::string& path) { return {{"node", path}}; }

    // Works out the places from the sizes: with a length of 430 the first cell's middle is 430 / 2
    // - 50 = 165 from the view's middle, and with 3 rows it is 300 / 2 - 50 = 100 to the side.
    static Json Layout(const Kind& kind)
    {
        const float across = 100.0f * kind.rows, toFirst = kind.length / 2 - 50, toSide = across / 2 - 50;
        const char* const bar = kind.isHorizontal ? "horizontalScrollBar" : "verticalScrollBar";
        Json fields = {{"_sourceCellObj", At("List/View/Grid/Cell")},
                       {"_direction", kind.isHorizontal ? "Horizontal" : "Vertical"},
                       {"_rowCount", kind.rows},
                       {"_cellSize", {100, 100}},
                       {"_viewSize", kind.isHorizontal ? Json{kind.length, across} : Json{across, kind.length}},
                       {"_firstCellPos", kind.isHorizontal ? Json{-toFirst, toSide} : Json{-toSide, toFirst}},
                       {"_background", At("List/Back")},
                       {"_scrollView", At("List/View")},
                       {kind.isHorizontal ? "_hScrollBar" : "_vScrollBar", At("List/Bar")},
                       {"_scrollTipObj", At("List/Tail")},
                       {"_scrollTipObjHead", At("List/Head")},
                       {"_isShowScrollTip", true}};
        if (kind.grid.starts_with("DlgGridRecycle"))
            fields["_scrollBound"] = At("List/Bound");
        if (kind.view.find("Center") != std::string::npos)
            fields["CenterTarget"] = At("List");
        // The kind's own fields come after the defaults and replace those of the same name. The
        // bar type is read after that, since a kind with "NotDisplay" must leave the scroll view
        // without a bar.
        fields.update(kind.fields);
        const bool hasBar = fields.value("_scrollBarType", "") != "NotDisplay";

        const Json box = Of("BoxCollider", {{"size", {100, 100, 0}}}), widget = Of("UIWidget");
        Json cellFields = kind.cellFields;
        if (kind.view == "DlgScrollTextView")
            cellFields["_cellComponents"] = Json::array({At("List/View/Grid/Cell/Text")});
        Json cell = Part("Cell", Json::array({widget, box, Of(kind.cell, cellFields)}), kind.cellParts);
        if (!kind.slidesFrom.is_null())
            cell["components"].push_back(
                Of("TweenPosition",
                   {{"tweenGroup", -1}, {"from", kind.slidesFrom}, {"duration", 0.2}, {"enabled", false}}));
        for (const Json& tween : kind.cellTweens)
            cell["components"].push_back(tween);
        const Json grid =
            Part("Grid", Json::array({Of(kind.grid, kind.gridFields), Of("UICenterOnPosition")}), Json::array({cell}));
        const Json scroll = Of("UIScrollView", hasBar ? Json{{bar, At("List/Bar")}} : Json::object());
        return Part(
            "List", Json::array({Of(kind.view, fields)}),
            Json::array({Part("View", Json::array({Of("UIPanel", {{"depth", 1}}), scroll}), Json::array({grid})),
                         Part("Back", Json::array({widget, box})), Part("Bound", Json::array({widget})),
                         Part("Bar", Json::array({Of("UIScrollBar")})), Part("Head", Json::array()),
                         Part("Tail", Json::array())}));
    }

    /// Less those of each button that this game has no click configuration.
    int Complaints() const { return DialogGame::Complaints() - log.Count("default_click_conf"); }

    // `wrapper` names the script class when it differs from that of the view; the "Zo" is put
    // before it here.
    void Show(const Kind& kind, const std::string& wrapper = "")
    {
        AddDialog("Lists", Json::object(), {Layout(kind)});
        Begin();
        Lua("wrapper = ZoDialog.Zo" + (wrapper.empty() ? kind.view : wrapper));
        // `fill` looks up `create` when a cell is filled, so a test may define another `create`
        // before or after a fill. The table that stands in for a row's script answers to whatever
        // name it is asked for with a function that does nothing.
        Lua(R"lua(
            local quiet = {__index = function() return function() end end}
            hotfix("ZoDlgObject.NewLuaTable", 3, function() return setmetatable({}, quiet) end)
            function note(what) table.insert(heard, tostring(what)) end
            function create(cell) note(cell.Index) end
            function fill(count, selected)
                list:InitView(count, function(cell) create(cell) end, function(cell) note("selected" .. cell.Index) end)
                list:SetAutoAlignFinishCallback(function(index) note("aligned" .. index) end)
                list:UpdateView(selected or -1)
            end)lua");
        Reopen();
    }
    // Notes from the opening are dropped at the end, so a test hears what it causes itself.
    void Reopen()
    {
        Lua("dialog = open('Lists') list = wrapper(dialog, 'List')");
        Step(2);
        view = DlgRoot::Instance().GetNode()->GetBelow<DlgScrollView>();
        ASSERT_TRUE(view);
        axis = view->_direction == DlgScrollView::ViewDirection::Vertical;
        Heard();
    }

    /// Anchors the cells that come from now on to both sides of the list.
    void StretchCells() const
    {
        auto* const cell = view->_sourceCellObj->Get<engine::UIRect>();
        cell->SetAnchor(engine::UIRect::LEFT, {view->_background->GetNode(), 0.0f});
        cell->SetAnchor(engine::UIRect::RIGHT, {view->_background->GetNode(), 1.0f});
    }

    /// How far the content has moved from its start.
    float Scrolled() const { return view->_scrollView->GetTransform().LocalPosition()[axis] * (axis ? 1 : -1); }
    /// From the view's start edge to the cell's middle.
    float Depth(const DlgCellSetting* cell) const
    {
        const float place = cell->GetTransform().LocalPosition()[axis] * (axis ? -1 : 1);
        return place - Scrolled() + 50;
    }
    /// The items of all cell objects, in order.
    std::string Bound() const
    {
        std::vector<int> items;
        for (const auto& cell : view->GetCellList())
            items.push_back(cell->Index());
        std::ranges::sort(items);
        std::string text;
        for (const int item : items)
            text += (text.empty() ? "" : " ") + std::to_string(item);
        return text;
    }
    bool IsShown(const std::string& part) const { return view->GetNode()->Find(part)->IsActive(); }

    /// A finger goes towards the start edge by that much a frame, and stays down.
    void Pull(float step, int frames)
    {
        const vec2 way = axis ? vec2(0, step) : vec2(-step, 0);
        // A later Pull goes on with the same finger until Lift.
        if (!std::exchange(mIsDown, true))
        {
            engine::InputFeed::FingerDown(0, mFinger = engine::Screen::Size() / 2.0f), Step();
            // The detour of 60 and back starts the drag without a net way, so that the frames
            // below alone count. With a step of 0 the sign is 0 too, and the finger merely
            // touches.
            for (const float begins : {60.0f, 0.0f})
                engine::InputFeed::FingerMove(0, mFinger + glm::sign(way) * begins), Step();
        }
        while (frames-- > 0)
            engine::InputFeed::FingerMove(0, mFinger += way), Step();
    }
    // Steps the frames even if no finger is down.
    void Lift(int frames = 1)
    {
        if (std::exchange(mIsDown, false))
            engine::InputFeed::FingerUp(0);
        Step(frames);
    }
    /// Without a fling, and until all is at rest.
    void Drag(float way) { Pull(way / 10, 10), Step(60), Lift(100); }

    engine::Ref<DlgScrollView> view;
    // Index into a position: 1 is y, 0 is x.
    int axis = 1;

private:
    vec2 mFinger{0};
    bool mIsDown = false;
};
