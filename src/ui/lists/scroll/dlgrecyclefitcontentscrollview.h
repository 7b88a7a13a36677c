#pragma once

#include "ui/lists/scroll/dlgrecyclescrollview.h"

/// One column of cells of different heights, of which `_cellSize` is the least. Only the items that have a cell can be
/// measured; the others count with that least height.
class DlgRecycleFitContentScrollView : public DlgRecycleScrollView
{
public:
    bool TestRandomBg = true; // for the layout's preview

    void ScrollToCell(int index, bool withAnim = false) override;
    /// Scrolls until the cell's own edge is where that of a cell of the least height would be.
    void CenterOnCell(engine::Transform* target, const engine::vec3& worldPos, bool withAnim) override;
    void SetToPos(float pos) override;
    float GetProgress() const override;
    /// How many of the last items fit whole.
    int GetMaxPerRow() const override;

    void ChangeView() override;
    void Describe(engine::Fields& f) override;

protected:
    DlgCellSetting::Corners CornersOf(const DlgCellSetting& cell) const override;

private:
    void StackCells();
    /// How far up a cell's lower and upper edge lie from those of a cell that has the least height around its node; 0
    /// in a horizontal view, whose cells are all alike.
    engine::vec2 Excess(const engine::Transform* cell) const;
};
