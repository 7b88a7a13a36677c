#pragma once

#include "engine/widgets/uiwidget.h"
#include "ui/lists/views/dlgdyngridviewbase.h"

class DlgGrid;

/// A list on a DlgGrid, with a background that fits its cells and a highlight that slides to the selected one.
class DlgGridView : public DlgDynGridViewBase
{
public:
    struct ViewBackground
    {
        engine::Ref<engine::UIWidget> _background;
        engine::vec2 _gap{0}; // on each side
        engine::vec2 _min{0};

        /// Sizes the widget to go around that much, and centres it on a point of the node's space.
        void Surround(const engine::vec2& size, const engine::Transform& node, const engine::vec2& centre) const;
        void Describe(engine::Fields& f);
    };

    engine::vec2 _cellSize{0};
    bool _isUpForward = false, _isCenterAlign = false, _directToLeft = false;
    engine::vec2 _lineOffset{0}, _evenLineOffset{0};
    ViewBackground _viewBackground;

    virtual void UpdateViewBackground();
    // The area that the cells take, in the grid's space.
    virtual engine::vec2 GetViewCenterPosition() const;
    virtual float GetViewHeight() const;
    virtual float GetViewWidth() const;

    void OnSelectChange(int lastIndex, int curIndex, bool isTweenChange) override;
    void OnFinishSelectChangeTween();
    void OnUpdateView() override;
    void Reposition() override;
    void Describe(engine::Fields& f) override;

protected:
    void ChangeCellContainer() override;
    void PlaceHighlight(DlgCellSetting& cell) override;
    /// Brings the highlight to its goal when the cell that it leaves has been switched off, and the slide with it.
    void FinishHiddenSlide();
    void Dead() override;

private:
    DlgGrid* Grid() const;
    void StopHighlight();

    engine::Ref<DlgCellSetting> mLastSelectCell, mNextSelectCell; // while the highlight slides
};
