#pragma once

#include "ui/lists/scroll/dlgscrollview.h"

#include <optional>

class DlgGridFitContent;

/// One line of cells of different sizes, on a DlgGridFitContent.
class DlgFitContentScrollView : public DlgScrollView
{
public:
    bool TestRandomBg = true; // for the layout's preview

    /// Scrolls only as far as it takes to show the whole cell.
    void ScrollToCell(int index, bool withAnim = false) override;
    /// Leaves a view alone that springs back from beyond an end.
    void RecenterCell() override;
    // Both go by the cell's widgets. The corners lie in the world, a little inside those.
    bool IsCellVisibleInView(DlgCellSetting* cell) override;
    DlgCellSetting::Corners GetCellCorners(const DlgCellSetting* cell) const;

    engine::vec2 GetViewCenterPosition() const override;
    float GetViewHeight() const override;
    float GetViewWidth() const override;
    void ChangeView() override;
    void Describe(engine::Fields& f) override;

private:
    DlgGridFitContent* FitGrid() const;

    /// What the layout says of the bar. Each Init shows that, though the view then counts as one without a bar.
    std::optional<ScrollBarShowType> mLayoutsBarType;
};
