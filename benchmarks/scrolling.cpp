/*
 * Times two kinds of list on a stage of widgets: a recycling list that scrolls, and a column of
 * groups that makes room while one of them folds. ScrollList fills its cells through a Lua
 * function and compares a very long list with a short one; with WEIGHS it reports heap growth in
 * place of time. FoldGroup runs the same frames with the grid at work or with its groups measured
 * by hand. Each run changes something and then steps the frame itself.
 */
#include "ratio.h"
#include "widgets/stage.h"

#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/controls/uislider.h"
#include "script/stack.h"
#include "script/state.h"
#include "ui/anim/tweens/valuetweens.h"
#include "ui/dialog/dlgroot.h"
#include "ui/lists/cells/dlgscrollcellsetting.h"
#include "ui/lists/grids/dlggridfitcontent.h"
#include "ui/lists/grids/dlggridrecycle.h"
#include "ui/lists/scroll/dlgrecyclescrollview.h"
#include "ui/lists/scroll/wrappers/zodlgrecyclescrollview.h"
#include "ui/toolkit/uicenteronposition.h"

#include <malloc.h>

namespace
{

/// Nine lines of a sprite and a label in view, with a bar.
DlgRecycleScrollView* LongList(const Stage& stage)
{
    auto* const view = stage.Add<DlgRecycleScrollView>();
    view->_scrollView = stage.Add<engine::UIPanel>(view)->GetNode()->Add<engine::UIScrollView>();
    view->_vScrollBar = stage.Add<engine::UIScrollBar>(view);
    view->_vScrollBar->foregroundWidget(stage.Sprite("plain", view->_vScrollBar));
    view->_scrollView->verticalScrollBar(view->_vScrollBar);
    view->_scrollBound = stage.Add<engine::UIWidget>(view);
    view->_background = &stage.Add<engine::UIWidget>(view)->GetTransform();
    view->_uiGridBase = stage.Add<DlgGridRecycle>(view->_scrollView);
    view->_uiGridBase->GetNode()->Add<UICenterOnPosition>();
    // The pattern cell of the list. Its label must be called "Text", as the Lua function in
    // ScrollList finds it by that name.
    const auto* const cell = stage.Sprite("plain", view->_uiGridBase)->GetNode()->Add<DlgScrollCellSetting>();
    engine::UILabel* const label = stage.Label("", cell);
    label->Name("Text");
    label->depth(1);
    view->_sourceCellObj = cell->GetNode();
    view->_direction = DlgScrollView::ViewDirection::Vertical;
    view->_cellSize = {100, 100};
    // At 100 a cell, a height of 830 shows eight whole lines and part of a ninth.
    view->_viewSize = {100, 830};
    // Half the view less half a cell, 415 - 50 = 365, puts the first cell against the upper edge.
    view->_firstCellPos = {0, 365};
    return view;
}

/// Up and down over the forty items after its middle, with a new cell in every fourth frame. For the memory, the bytes
/// that filling it takes stand in for the time.
template <int ITEMS, bool WEIGHS = false>
void ScrollList(benchmark::State& state)
{
    const Stage stage;
    script::State& lua = script::State::Create();
    lua.Start();
    DlgRecycleScrollView* const view = LongList(stage);
    lua.Globals().Set("list", MakeWrapper<ZoDlgRecycleScrollView>(nullptr, view));
    // The number is padded to six digits, so the labels are equally long in a list of 100 and in
    // one of 100000. Starting at the middle leaves room to scroll on.
    lua.Run("function Fill(count) list:InitView(count, function(cell) "
            "ZoDialog.ZoDlgLabel(cell, 'Text').text = ('Item %06d'):format(cell.Index) end, nil) "
            "list:UpdateView(count / 2) end");
    // Large blocks are mapped on their own and missing from uordblks, so hblkhd is added to count
    // them too.
    const auto heap = [] { return static_cast<double>(mallinfo2().uordblks + mallinfo2().hblkhd); };
    const double heapBefore = heap();
    lua.Globals().GetFunction("Fill").Call(ITEMS);
    if (WEIGHS)
        state.counters[Ratio::OWN_TIME] = heap() - heapBefore;

    int frame = 0;
    for (auto _ : state)
    {
        // Frames 0 to 159 move by 25 each, 4000 in all or forty cells, and frames 160 to 319 move
        // back. The list therefore stays near its middle however many runs there are.
        view->_scrollView->MoveRelative({0, frame++ / 160 % 2 ? -25 : 25, 0});
        engine::Frame::Run(0.02);
        DlgRoot::UpdateDlgRoot();
        DlgRoot::LateUpdateDlgRoot();
    }
    script::State::Close();
}
const Ratio longList("scrolling a long list", "a list of a thousandth of the length", ScrollList<100000>,
                     ScrollList<100>);
const Ratio longListMemory("the memory of a long list", "a list of a thousandth of the length",
                           ScrollList<100000, true>, ScrollList<100, true>);

/// Frames in which one of twenty groups with ten lines each grows or shrinks, and the others make room.
template <bool IS_GRID>
void FoldGroup(benchmark::State& state)
{
    const Stage stage;
    auto* const grid = stage.Add<DlgGridFitContent>();
    grid->maxPerLine = 1;
    grid->arrangement = DlgGridBase::Arrangement::Vertical;
    std::vector<engine::UISprite*> groups;
    for (int i = 0; i < 20; ++i)
    {
        groups.push_back(stage.Sprite("plain", grid));
        for (int line = 0; line < 10; ++line)
            stage.Label("A line of a group", groups.back())->GetTransform().LocalPosition({0, -line * 20, 0});
    }
    auto* const fold = groups[5]->GetNode()->Add<TweenScaleForFitContent>();
    fold->from = {1, 0, 1};
    engine::Frame::Run(0.02);

    int frame = 0;
    for (auto _ : state)
    {
        // The factor climbs in steps of 0.02 to 0.98 and is 0 again in every fiftieth frame. The
        // cast comes before the division, which would otherwise give whole numbers.
        fold->Sample(static_cast<float>(++frame % 50) / 50, false);
        // With the grid off, the twenty groups are measured once by hand instead. The tween and
        // the frame run on both sides.
        grid->Enable(IS_GRID);
        if (!IS_GRID)
            for (const engine::UISprite* const group : groups)
                benchmark::DoNotOptimize(grid->MeasureWidgets(&group->GetTransform(), true));
        engine::Frame::Run(0.02);
    }
}
const Ratio foldingGroup("folding a group", "measuring its list once", FoldGroup<true>, FoldGroup<false>);

} // namespace
