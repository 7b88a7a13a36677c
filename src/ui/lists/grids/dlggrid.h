#pragma once

#include "engine/widgets/uiwidget.h"
#include "ui/lists/grids/dlgfixedgrid.h"

/// Cells in lines of at most `maxPerLine`.
class DlgGrid : public DlgFixedGrid
{
public:
    /// Which point of the whole block of slots lies on the node.
    engine::UIWidget::Pivot pivot = engine::UIWidget::Pivot::TopLeft;
    bool centerAlign = false, directToLeft = false;
    vec2 lineOffset{0};
    vec2 evenlineOffset{0}; // for the second, fourth ... line

    /// Places the children. The first one starts the line in which the cell of that index would be.
    void ResetChildPositions(int firstChildIndex = 0, bool refresh = true) override;
    void Describe(engine::Fields& f) override;

protected:
    int LineOf(int firstChildIndex) const;
    /// The place of a slot, with centring and line offset, but without the offset of even lines.
    vec2 SlotPosition(Slot slot, const vec2& cellSize, bool toLeft) const;
    /// Moves a child, which keeps its z, and counts its place for the view's measures.
    void Place(Transform& child, const vec2& position);
    /// Moves all children of the node, given the largest line and the largest position of the layout.
    void ShiftToPivot(Slot largest);
};
